using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Game.Guilds.Quests;
using Stonewake.Game.Presentation.BattleScreen;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>One raid: how it goes, who waits, who did most, and what it pays. Its parameter is the raid's region.</summary>
public sealed class PopupGuildRaidDetail : IPopup
{
    private const int Waves = 0, Team = 1, Helpers = 2, Prizes = 3;

    [Part("RaidName")] private TextView raidName = null!;
    [Part("Difficulty")] private SceneObject difficulty = null!;
    [Part("ActiveState")] private SceneObject active = null!;
    [Part("ProgressBarForegroundActive")] private ImageView bar = null!;
    [Part("AmountProgressionActive")] private TextView progress = null!;
    [Part("AnchorTimer")] private SceneObject timer = null!;
    [Part("TimeLeft")] private Countdown timeLeft = null!;
    [Part("Info")] private TextView info = null!;
    [Part("BattleButton")] private SceneObject battle = null!;
    [Part("ButtonCollect")] private SceneObject collect = null!;
    [Part("ActivateButton")] private PriceButton activate = null!;
    [Part("ButtonGroup")] private SceneObject buttons = null!;
    [Part("RaidCurrencyAmount")] private TextView orders = null!;
    [Part("InfoRaid")] private SceneObject waves = null!;
    [Part("WavesRow")] private SceneObject wavesRow = null!;
    [Part("TeamRaid")] private SceneObject team = null!;
    [Part("InfoBody")] private TextView teamRule = null!;
    [Part("TimerRooster")] private SceneObject restTimer = null!;
    [Part("TimerText")] private Countdown restedIn = null!;
    [Part("ParticipationRaid")] private SceneObject helpers = null!;
    [Part("RewardsRaid")] private SceneObject prizes = null!;

    private DungeonContent.TRegion? mRegion;
    private RaidInstance? mRaid;
    private UIScrollList? mScrollList, mTeamList;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    public override void configure(string parameters)
    {
        mRegion = RaidsManager.Instance.getRegion(parameters);
        var ladder = prizes.Node.Make("UI/Popups/PopupGuildRaidDetail Items/RewardLadder");
        UIUtils.configureRaidRewardsPanel(ladder, parameters, -1);
        new ButtonGroup(__setTab, buttons, "", autoClickFirst: false).forceClick(Waves);
        refresh();
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, close);

    public void refresh()
    {
        if (mRegion is not { } region || DefinitionsManager.SharedInstance.Table<RaidRegion>()[region.Sku] is not { } row) return;
        var texts = TranslationsManager.Instance;
        var current = RaidsManager.Instance.Current;
        mRaid = current?.RegionSku == region.Sku ? current : null;
        UIUtils.setText(raidName, texts.get(region.Name));
        RaidTexts.ShowDifficulty(difficulty, region.Difficulty);
        UIUtils.setText(orders, RaidTexts.Number(Guilds.getGuildBattleCommands()));

        var isOn = mRaid is { IsOver: false };
        active.SetActive(mRaid is not null);
        bar.FillAmount = mRaid?.Progress ?? 0;
        UIUtils.setText(progress, RaidTexts.Percent(mRaid?.Progress ?? 0));
        timer.SetActive(isOn);
        // The server knows how it has ended.
        if (isOn) timeLeft.follow(() => mRaid!.TimeLeft, Guilds.raidStatus);
        else timeLeft.stop();
        battle.SetActive(isOn);
        collect.SetActive(mRaid?.CanBeCollected == true);
        activate.Owner.SetActive(!isOn && !collect.ActiveSelf && current is null or { IsOver: true } && Guilds.IsLeaderOrOfficer);
        activate.setUp(row.Price, __activatePressed);
        UIUtils.setText(info, isOn ? texts.get("TID_GUILDS_RAID_ATTEMPTS", mRaid!.Attempts.ToString(CultureInfo.InvariantCulture), row.Attempts.ToString(CultureInfo.InvariantCulture))
            : texts.get(mRaid is { Progress: >= 1 } ? "TID_GUILDS_RAID_WON" : mRaid is not null ? "TID_GUILDS_RAID_FINISHED" : current is { IsOver: false } ? "TID_GUILDS_RAID_OTHER_ACTIVE" : Guilds.IsLeaderOrOfficer ? "" : "TID_GUILDS_RAID_NOT_LEADER"));

        foreach (var old in wavesRow.Node.Children.ToArray()) old.Owner.DestroyNow();
        foreach (var (number, wave) in region.Levels.SelectMany(static level => level.DifficultyLevels).SelectMany(RaidsManager.Instance.getWaves).Index())
            wavesRow.Node.Make<PopupBattleEnemiesWaveInfo>("UI/Popups/PopupBattleEnemies Items/PopupBattleEnemiesWaveInfo").configure(wave, number + 1, isRaid: true, mRaid);

        __refreshTeam(region, row, isOn ? mRaid : null);
        var content = DefinitionsManager.SharedInstance;
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false, canPick: false, "", "Helpers", new UIScrollListFilterClass(new UIScrollListFilterTypeHelpers(
            content.RaidTiersOf(region.Sku), mRaid?.Leaderboard ?? [], (place, total) => content.RaidTierOf(region.Sku, place, total), HelperTiers.RaidPrizeOf)));
    }

    private void __refreshTeam(DungeonContent.TRegion region, RaidRegion row, RaidInstance? raid)
    {
        UIUtils.setText(teamRule, TranslationsManager.Instance.get(row.Roster > 0 ? "TID_GUILDS_RAID_ROOSTER_REFRESH" : "TID_GUILDS_RAID_ROSTER_NO_REFRESH"));
        restTimer.SetActive(raid is not null && row.Roster > 0);
        if (restTimer.ActiveSelf) restedIn.follow(() => raid!.TimeRefresh);
        else restedIn.stop();
        mTeamList?.clean();
        mTeamList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: true, center: false, canPick: false, "", "Creatures", UIScrollListFilterClass.idObtainedAll(CreatureStats.eMode.E_CLASS_LEVEL, region.Filter, raid?.RaidId ?? ""));
        mTeamList.setCallbackTapElement(__creaturePressed);
        mTeamList.setCallbackTapDisabledElement(__creaturePressed);
    }

    private void __creaturePressed(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card)) ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, card.Sku, nameof(PopupCharacterDetail.eCharacterDetailType.OWN_RAIDS), mRaid?.RaidId ?? "");
    }

    private void __setTab(int tab, bool forced)
    {
        UIUtils.setGOVisible(waves, tab == Waves);
        UIUtils.setGOVisible(team, tab == Team);
        UIUtils.setGOVisible(helpers, tab == Helpers);
        UIUtils.setGOVisible(prizes, tab == Prizes);
    }

    [Tap("BattleButton")]
    private void __battlePressed()
    {
        if (mRaid is not { IsOver: false } raid || mRegion!.Levels.FirstOrDefault() is not { } level) return;
        if (raid.Attempts >= DefinitionsManager.SharedInstance.Table<RaidRegion>()[raid.RegionSku]!.Attempts) RaidTexts.Refuse(ManagerGuilds.eError.E_429_TOO_MANY_REQUESTS);
        else ManagerGameFlow.getThis().changeState(E_TEAM_SELECTION, null, level.Sku, level.DifficultyLevels[0], raid.RaidId, "True", "False");
    }

    [Tap("ButtonCollect")]
    private void __collectPressed()
    {
        if (!Guilds.IsBlocked) Guilds.raidRewardGather(mRaid!, () => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, () =>
        {
            close();
            ManagerGameFlow.getThis().changeState(E_GUILD_RAID_LOOT);
        }), RaidTexts.Refuse);
    }

    private void __activatePressed()
    {
        if (Guilds.IsBlocked) return;
        if (Guilds.getGuildBattleCommands() < DefinitionsManager.SharedInstance.Table<RaidRegion>()[mRegion!.Sku]!.Orders) RaidTexts.Refuse(ManagerGuilds.eError.E_412_PRECONDITION_FAILED);
        else Guilds.kickoff(mRegion.Sku, DefinitionsManager.SharedInstance.Table<RaidRegion>()[mRegion.Sku]?.Orders ?? 0, static () => UIUtils.showGuildConfirmationPopup("TID_GUILDS_RAID_ACTIVATED", "TID_GUILDS_RAID_ACTIVATED_DESC", "UI/Assets/Icons/call-green", null, null), RaidTexts.Refuse);
    }
}
