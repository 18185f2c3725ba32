using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>
/// The end of a battle of a raid: who did how much, how everybody is, and what it pays. Its parameter begins with "success:true" after a victory.
/// </summary>
public sealed class PopupDefeatVictoryRaid : IPopup
{
    private const string Avatar = "0";

    /// <summary>Seconds until the prizes are counted.</summary>
    private const float mMaxTTL = 1.5f;

    [Part("Body")] private SceneObject body = null!;
    [Part("LevelInfo")] private SceneObject levelInfo = null!;
    [Part("PanelHide")] private SceneObject result = null!;
    [Part("AnchorLoader")] private SceneObject loader = null!;
    [Part("YourTeam")] private SceneObject team = null!;
    [Part("AvatarLevel")] private TextView avatarLevel = null!;
    [Part("AvatarName")] private TextView avatarName = null!;
    [Part("AvatarDamage")] private SceneObject avatarDamage = null!;
    [Part("Boss")] private SceneObject boss = null!;
    [Part("Damage")] private SceneObject damage = null!;
    [Part("OtherDamage")] private SceneObject others = null!;
    [Part("DamageText")] private TextView othersDamage = null!;
    [Part("LootLayout")] private SceneObject loot = null!;
    [Part("NoLoot")] private TextView noLoot = null!;
    [Part("AttempsText")] private TextView tries = null!;
    [Part("TimerAttempts")] private SceneObject noTries = null!;
    [Part("TimeAttemptsText")] private Countdown nextTries = null!;
    [Part("TimerRoster")] private SceneObject mGONoCreatures = null!;
    [Part("TimeRosterText")] private Countdown rested = null!;
    [Part("ButtonReplay")] private SceneObject again = null!;

    private Reward[] prizes = [];
    private float mTTL;
    private Action? mShowTries;
    private (bool IsOver, int Attempts) mShown;

    public override Action? BackCallback => ResultMoment.BackOf(this, null);

    private static RaidsManager Raids => RaidsManager.Instance;

    public override void configure(string parameters)
    {
        if (Scene.Current is not { Mode: RaidMode mode } battle) return;
        var isVictory = parameters.StartsWith("success:true", StringComparison.OrdinalIgnoreCase);
        UIUtils.setRaidFlag(levelInfo);
        UIUtils.setGOVisible(result, false);
        UIUtils.showNotBlockingLoader(loader);
        if (isVictory) ResultMoment.Begin(this, body, isVictory, TranslationsManager.Instance.get("TID_BATTLE_WON"));
        mode.End(BattleReport.OfLost(battle, battle.SelectedAllies) with { IsVictory = isVictory }, () =>
        {
            if (!this.Exists()) return;
            loader.SetActive(false);
            UIUtils.setGOVisible(result, true);
            ShowTeam(battle, mode);
            ShowBoss(battle, isVictory);
            ShowRewards(mode);
            mShowTries = () => ShowTries(battle, mode, isVictory);
            mShowTries();
        });
    }

    public override void forceClose() { }

    public override void update()
    {
        // Meanwhile a new day may bring new tries, or the raid may end.
        if (mShowTries is not null && mShown != TriesNow) mShowTries();
        if (prizes.Length == 0 || mTTL >= mMaxTTL || !body.ActiveSelf) return;
        mTTL = Math.Min(mTTL + World.Current.Clock.RealDelta, mMaxTTL);
        var share = IEaseFunction.getValue(IEaseFunction.eType.E_QUART_OUT, mTTL / mMaxTTL, 1);
        foreach (var prize in prizes) prize.CountUp(share);
    }

    private void ShowTeam(Scene battle, RaidMode mode)
    {
        UIUtils.setText(avatarLevel, AvatarManager.Instance.Level.ToString(CultureInfo.InvariantCulture));
        UIUtils.setText(avatarName, AvatarManager.Instance.Name);
        var byTeam = Raids.RaidCreatureDamages.GetValueOrDefault(Avatar);
        Write(avatarDamage, byTeam);
        var raid = Raids.getRaidInstanceByRaidId(battle.RaidId);
        foreach (var id in battle.SelectedAllies)
        {
            if (CreatureManager.Instance.get(id) is not { } creature) continue;
            var place = team.Node.Make("UI/Popups/PopupRaidResult Items/Fighter");
            var card = place.FindBelow("Card")!.Node.Make<ListCreatureCircularCardLifeBar>(ListCreatureCircularCardLifeBar.Template);
            card.setUp(id, CreatureStats.eMode.E_CLASS_ELEMENT_LEVEL, creature);
            card.SetLife(!mode.IsRehearsal && raid is not null ? raid.getLife(creature)
                : battle.Units(false).Find(unit => unit.CreatureId == id).Exists(out var unit) ? unit.Life / unit.TotalLife
                : 0);
            var done = Raids.RaidCreatureDamages.GetValueOrDefault(id);
            Write(place.FindBelow("Damage")!, done);
            byTeam += done;
        }
        var rest = Raids.TotalDamageDealt - byTeam;
        UIUtils.setGOVisible(others, rest > 0);
        UIUtils.setText(othersDamage, RaidTexts.Number(rest));
        Write(damage, Raids.TotalDamageDealt);
    }

    private void ShowBoss(Scene battle, bool isVictory)
    {
        if (battle.CurrentSceneConfig is not { WaveRecord: { } wave } now
            || EnemyDescription.Of(wave)
                .FirstOrDefault(static enemy => enemy.InBattleType == CreatureData.eInBattleType.E_BOSS) is not { } beast) return;
        var card = boss.Node.Make<ListCreatureCircularCardLifeBar>(ListCreatureCircularCardLifeBar.Template);
        card.setUp(beast.Sku, CreatureStats.eMode.E_CLASS_ELEMENT_LEVEL, beast);
        card.SetLife(isVictory ? 0 : Raids.getRaidInstanceByRaidId(battle.RaidId)?.getBossLifePerWave(now.Wave) ?? 1);
    }

    private void ShowRewards(RaidMode mode)
    {
        mode.Rewards?.addLoot(loot, RewardsParser.eUIType.E_INLINE);
        prizes = [.. loot.GetAllBelow<Reward>()];
        UIUtils.setText(noLoot, mode switch
        {
            { IsRehearsal: true } => TranslationsManager.Instance.get("TID_GUILDS_RAID_PRACTISE_DESC"),
            // Enough was done, but the raid was over before the server heard of it.
            { Rewards: null } when Raids.TotalDamageDealt >= FirstRung(mode) => TranslationsManager.Instance.get("TID_GUILDS_RAID_FINISHED"),
            { Rewards: null } => TranslationsManager.Instance.get("TID_GUILDS_RAID_NO_PRIZE", RaidTexts.Number(FirstRung(mode))),
            _ => "",
        });
    }

    private static long FirstRung(RaidMode mode) => Raids.getMinDamageAtPositionForDifficultyLevel(mode.DifficultyLevelSku, 0);

    private static (bool IsOver, int Attempts) TriesNow =>
        Raids.getRaidInstanceByRaidId(Scene.Current?.RaidId ?? "") is { } raid ? (raid.IsOver, raid.Attempts) : (true, 0);

    private void ShowTries(Scene battle, RaidMode mode, bool isVictory)
    {
        mShown = TriesNow;
        var raid = isVictory ? null : Raids.getRaidInstanceByRaidId(battle.RaidId);
        if (raid is { IsOver: true }) raid = null;
        var hasTries = raid is { AttemptsLeft: > 0 } || mode.IsRehearsal;
        again.SetActive(raid is not null && hasTries && raid.hasCreatures());
        mGONoCreatures.SetActive(raid is not null && hasTries && !raid.hasCreatures());
        noTries.SetActive(raid is not null && !hasTries);
        if (mGONoCreatures.ActiveSelf) rested.follow(() => raid!.TimeRefresh);
        if (noTries.ActiveSelf) nextTries.follow(() => raid!.TimeRefresh);
        UIUtils.setText(tries, raid is { HasLimit: true }
            ? TranslationsManager.Instance.get("TID_GUILDS_RAID_ATTEMPTS", RaidTexts.Number(raid.Attempts), RaidTexts.Number(raid.Attempts + raid.AttemptsLeft))
            : "");
    }

    private static void Write(SceneObject place, long number) => UIUtils.setText(place.FindBelow("Number"), RaidTexts.Number(number));

    [Tap("ButtonReplay")]
    private void __goToTeamSelection()
    {
        if (Scene.Current is { } battle)
            ManagerGameFlow.getThis().changeState(E_TEAM_SELECTION, close, battle.LevelSku, battle.DifficultyLevelSku, battle.RaidId, "True", "False");
    }

    [Tap("ButtonSchool")] private void __goToCityBuilding() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);
    [Tap("ButtonGuildHalls")] private void __goToGuilds() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, close);

    [Tap("BtnInfo")]
    private void __onRewardsInfo()
    {
        if (Scene.Current is { } battle && Raids.getRegionWithLevel(battle.LevelSku) is { } region)
            ManagerGameFlow.getThis().changeState(E_RAID_REWARDS_INFO, null, region.Sku, ManagerGameFlow.getThis().CurrentState.ToString());
    }
}
