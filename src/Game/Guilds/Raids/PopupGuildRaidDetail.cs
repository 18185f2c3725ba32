using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.Raids.RaidsManager.eRefreshType;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>One raid: how it goes, who waits, who did most, and what it pays. Its parameter is the raid's region.</summary>
public sealed class PopupGuildRaidDetail : IPopup
{
    private const int Waves = 0, Team = 1, Helpers = 2, Prizes = 3;
    private const float WaveWidth = 476;

    [Part("HeaderRaid")] private PopupGuildRaidDetailHeader header = null!;
    [Part("ButtonGroup")] private SceneObject buttons = null!;
    [Part("RaidCurrencyAmount")] private TextView orders = null!;
    [Part("InfoRaid")] private SceneObject waves = null!;
    [Part("WavesRow")] private SceneObject wavesRow = null!;
    [Part("PanelSetBehavior")] private PopupBattleEnemiesPanelSetBehavior mGOPanelSetBehavior = null!;
    [Part("LabelTapInfo")] private SceneObject mGOLabelTapInfo = null!;
    [Part("TeamRaid")] private SceneObject team = null!;
    [Part("InfoBody")] private TextView teamRule = null!;
    [Part("EmptyStateMessage")] private SceneObject nobody = null!;
    [Part("TimerRooster")] private SceneObject restTimer = null!;
    [Part("TimerText")] private Countdown restedIn = null!;
    [Part("ParticipationRaid")] private PopupGuildRaidDetailParticipationTab helpers = null!;
    [Part("RewardsRaid")] private SceneObject prizes = null!;

    private readonly List<PopupBattleEnemiesWaveInfo> shown = [];
    private DungeonContent.TRegion? mRegion;
    private UIScrollList? mTeamList;
    private bool mRefreshPending, isDone;

    private RaidInstance? mRaid => RaidsManager.Instance.getRaidInstanceByRegionId(mRegion?.Sku ?? "");

    public override Action? BackCallback => mGOPanelSetBehavior.BackCallback ?? base.BackCallback;

    public override void configure(string parameters)
    {
        mRegion = RaidsManager.Instance.getRegion(parameters);
        var ladder = prizes.Node.Make("UI/Popups/PopupGuildRaidDetail Items/RewardLadder");
        UIUtils.configureRaidRewardsPanel(ladder, parameters, -1);
        mGOPanelSetBehavior.configure(shown, __OnSetBehaviour);
        new ButtonGroup(__setTab, buttons, "", autoClickFirst: false).forceClick(Waves);
        refresh();
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, close);

    /// <summary>The raid is over. Whoever looks at one of his creatures sees the hall after that.</summary>
    public void leave() => isDone = true;

    public override void update()
    {
        if (isDone && ManagerGameFlow.getThis().CurrentState == E_GUILDS_RAID_DETAIL) forceClose();
    }

    public void refresh()
    {
        if (mRegion is not { } region || DefinitionsManager.SharedInstance.Table<RaidRegion>()[region.Sku] is not { } row) return;
        header.configure(region, mayAct: true);
        RaidTexts.ShowOrders(orders);
        __refreshWaves(region);
        __refreshTeam(region, row, mRaid is { IsHeld: true } held ? held : null);
        helpers.configure(region.Sku, mRaid);
    }

    /// <summary>Not while the player changes his plans for them.</summary>
    private void __refreshWaves(DungeonContent.TRegion region)
    {
        mRefreshPending = mGOPanelSetBehavior.IsInConfigureBehaviorMode;
        if (mRefreshPending) return;
        wavesRow.Node.DestroyChildren();
        shown.Clear();
        foreach (var (number, wave) in RaidsManager.Instance.getWavesOfRaid(region).Index())
        {
            shown.Add(PopupBattleEnemiesWaveInfo.Make(wavesRow.Node, number + 1, mRaid));
            // Beasts of raids have long names.
            shown[^1].RectNode.SetSize(shown[^1].RectNode.Rect.Size with { X = WaveWidth });
            shown[^1].configure(wave, ColorPathManager.Instance.getPathColor(region.Levels.First().Path), number + 1, isRaid: true, mRaid);
        }
        mGOPanelSetBehavior.Owner.SetActive(AvatarManager.Instance.IsFeatureObtained("autofocus") && shown.Exists(static wave => wave.HasAutofocusID));
    }

    private void __OnSetBehaviour(bool editing)
    {
        buttons.SetActive(!editing);
        mGOLabelTapInfo.SetActive(!editing);
        header.SetNavigationEnabled(!editing);
        if (!editing && mRefreshPending) __refreshWaves(mRegion!);
    }

    private void __refreshTeam(DungeonContent.TRegion region, RaidRegion row, RaidInstance? raid)
    {
        UIUtils.setText(teamRule, TranslationsManager.Instance.get(row.Roster > 0 ? "TID_GUILDS_RAID_ROOSTER_REFRESH" : "TID_GUILDS_RAID_ROSTER_NO_REFRESH"));
        restTimer.SetActive(raid is not null && row.Roster > 0);
        if (restTimer.ActiveSelf) restedIn.follow(() => raid!.TimeRefresh);
        else restedIn.stop();
        mTeamList?.clean();
        mTeamList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: true, center: false, canPick: false, "",
            "Creatures", UIScrollListFilterClass.idObtainedAll(CreatureStats.eMode.E_CLASS_LEVEL, region.Filter, raid?.RaidId ?? ""));
        mTeamList.setCallbackLoaded(() => nobody.SetActive(mTeamList.Count == 0));
        mTeamList.setCallbackTapElement(__creaturePressed);
        mTeamList.setCallbackTapDisabledElement(__creaturePressed);
    }

    private void __creaturePressed(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card))
            ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, card.Sku,
                nameof(PopupCharacterDetail.eCharacterDetailType.OWN_RAIDS), mRaid?.RaidId ?? "");
    }

    private void __setTab(int tab, bool forced)
    {
        UIUtils.setGOVisible(waves, tab == Waves);
        UIUtils.setGOVisible(team, tab == Team);
        UIUtils.setGOVisible(helpers.Owner, tab == Helpers);
        UIUtils.setGOVisible(prizes, tab == Prizes);
    }
}

/// <summary>A raid's name, how it goes, and what can be done about it now.</summary>
public sealed class PopupGuildRaidDetailHeader : Component
{
    [Part("RaidName")] private TextView raidName = null!;
    [Part("Difficulty")] private SceneObject difficulty = null!;
    [Part("ButtonRaidDetails")] private SceneObject details = null!;
    [Part("ActiveState")] private SceneObject active = null!;
    [Part("ProgressBarForegroundActive")] private ImageView bar = null!;
    [Part("AmountProgressionActive")] private TextView progress = null!;
    [Part("AnchorTimer")] private SceneObject timer = null!;
    [Part("TimeLeft")] private Countdown timeLeft = null!;
    [Part("AnchorTimerCooldown")] private SceneObject pause = null!;
    [Part("CooldownLeft")] private Countdown pauseLeft = null!;
    [Part("Tries")] private TextView tries = null!;
    [Part("Info")] private TextView info = null!;
    [Part("BattleButton")] private SceneObject battle = null!;
    [Part("ActivateButton")] private PriceButton activate = null!;

    private DungeonContent.TRegion? mRegion;
    private RaidInstance? mInstance;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private RaidRegion Row => DefinitionsManager.SharedInstance.Table<RaidRegion>()[mRegion!.Sku]!;

    /// <param name="mayAct">False where a raid is only remembered.</param>
    public void configure(DungeonContent.TRegion region, bool mayAct)
    {
        if (mRegion is null)
            TooltipManager.Instance.add(details, null, TooltipManager.eAnchorType.E_RIGHT, TooltipManager.eTooltipType.RAID_DETAIL, Vector3.Zero, region.Sku);
        var (texts, raids) = (TranslationsManager.Instance, RaidsManager.Instance);
        var last = raids.getLastRaid();
        (mRegion, mInstance) = (region, raids.getRaidInstanceByRegionId(region.Sku) ?? (!mayAct && last?.Region == region.Sku ? last : null));
        UIUtils.setText(raidName, texts.get(region.Name));
        RaidTexts.ShowDifficulty(difficulty, region.Difficulty);

        var isOn = mInstance is { IsOver: false };
        active.SetActive(mInstance is not null);
        bar.FillAmount = (mInstance?.Progress ?? 0) / 100;
        UIUtils.setText(progress, RaidTexts.Percent(mInstance));
        timer.SetActive(isOn);
        if (isOn) timeLeft.follow(() => mInstance!.TimeLeft);
        else timeLeft.stop();
        battle.SetActive(mInstance is { IsHeld: true } && mayAct);

        var mayBegin = mayAct && raids.CountInstances == 0;
        pause.SetActive(mayBegin && last?.TimeCooldownLeft > 0);
        if (pause.ActiveSelf) pauseLeft.follow(() => last!.TimeCooldownLeft, static () => RaidsManager.Instance.handleRefresh(E_PROGRESS));
        else pauseLeft.stop();
        activate.Owner.SetActive(mayBegin && !pause.ActiveSelf && Guilds.IsLeaderOrOfficer);
        activate.setUp(Row.Price, () => Raiding.activateRaid(region));
        UIUtils.setText(tries, texts.get(mInstance switch
        {
            null => "",
            { IsOver: false } raid => raid.HasLimit ? "TID_GUILDS_RAID_ATTEMPTS" : "TID_GUILDS_RAID_TOOLTIP_UNLIMITED",
            { Progress: >= 100 } => "TID_GUILDS_RAID_WON",
            _ => "TID_GUILDS_RAID_FINISHED",
        }, RaidTexts.Number(mInstance?.Attempts ?? 0), RaidTexts.Number(Row.Attempts)));
        UIUtils.setText(info, texts.get(mInstance is not null ? ""
            : raids.CountInstances > 0 ? "TID_GUILDS_RAID_OTHER_ACTIVE"
            : Guilds.IsLeaderOrOfficer ? "" : "TID_GUILDS_RAID_NOT_LEADER"));
    }

    /// <summary>Greys the way into the battle.</summary>
    public void SetNavigationEnabled(bool enabled) => battle.GetOrAdd<UIImageModifier>()
        .SetState(enabled ? UIImageModifier.EImageState.E_IMAGE_NORMAL : UIImageModifier.EImageState.E_IMAGE_DISABLED, false, false);

    [Tap("BattleButton")] private void __battlePressed() => Raiding.Fight(mRegion!);
}

/// <summary>Who did most to the beast, and the player's own place among them.</summary>
public sealed class PopupGuildRaidDetailParticipationTab : Component
{
    [Part("SelfPosition")] private SceneObject ownPlace = null!;
    [Part("AmountSelfPosition")] private TextView place = null!;
    [Part("AmountSelfScore")] private TextView score = null!;
    [Part("RewardsList")] private SceneObject rewards = null!;
    [Part("TextCollected")] private TextView note = null!;

    private UIScrollList? mScrollList;

    /// <param name="raid">Before there is one the list shows what places would pay.</param>
    public void configure(string regionSku, RaidInstance? raid)
    {
        var own = raid?.getPositionOfCurrentUser() ?? -1;
        ownPlace.SetActive(own > 0);
        if (own > 0)
        {
            UIUtils.setText(place, RaidTexts.Number(own));
            UIUtils.setText(score, RaidTexts.Number(raid!.OwnScore));
            RaidsManager.getVisualRewards(regionSku, own, raid.Leaderboard.Count).addLoot(rewards, RewardsParser.eUIType.E_INLINE);
        }
        UIUtils.setText(note, raid switch
        {
            { IsOver: false, Attackers.Count: > 0 } => RaidTexts.WhoFights(raid),
            { Rewarded: true } when own > 0 => TranslationsManager.Instance.get("TID_GUILDS_QUESTS_REWARD_COLLECTED"),
            _ => ""
        });
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false,
            canPick: false, "", "Helpers", UIScrollListFilterClass.idGuildRaidLeaderboards(regionSku, raid));
    }
}
