using Stonewake.Engine.Ui;

namespace Stonewake.Game.Arena;

/// <summary>Who has played against the home team while the player was out.</summary>
public sealed class ScreenPVPMainBattleLogTab : Component
{
    [Part("NoBattles")] private SceneObject mGONoBattles = null!;

    private UIScrollList? mScrollList;
    private float? goal;

    public void configure()
    {
        PVPManager.Instance.BattleLogDirty = false;
        mGONoBattles.SetActive(PVPManager.Instance.BattleLog is not { Count: > 0 });
        // Somebody new has come: the player stays where he is.
        if (mScrollList is not null) mScrollList.refillCurrent();
        else
            mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, false,
                false, false, "Filter", "Box", true, UIScrollListFilterClass.idBattleLog());
    }

    public void update()
    {
        if (PVPManager.Instance.BattleLogDirty) configure();
        if (!Owner.ActiveInTree || mScrollList is null || mScrollList.Count != PVPManager.Instance.BattleLog?.Count) return;
        if (goal is { } place) mScrollList.scrollTo(place);
        goal = null;
        PVPManager.Instance.PlaceInLog = mScrollList.ScrollPosition;
    }

    /// <summary>As soon as the list is full.</summary>
    public void GoTo(float place) => goal = place;
}

/// <summary>A visitor, how the home team did, and the way to a contest against him.</summary>
public sealed class ScreenPVPMainHistoricItem : IScrollBoxItem
{
    [Part("VictoryBG")] private SceneObject mGOVictoryBG = null!;
    [Part("DefeatBG")] private SceneObject mGODefeatBG = null!;
    [Part("LevelValue")] private TextView mGOLevelValue = null!;
    [Part("Username")] private TextView mGOUsername = null!;
    [Part("Score")] private TextView score = null!;
    [Part("When")] private TextView when = null!;
    [Part("Result")] private TextView result = null!;
    [Part("RankingPointsObtained")] private TextView obtained = null!;
    [Part("Timer")] private SceneObject mGOTimer = null!;
    [Part("TimerAmount")] private TextView mGOTimerAmount = null!;
    [Part("ButtonChallenge")] private PriceButton mGOButtonChallenge = null!;
    [Part("IconWarning")] private SceneObject mGOWarning = null!;

    private TPVPBattleLogEntry mEntry = null!;

    public void configure(TPVPBattleLogEntry entry)
    {
        mEntry = entry;
        var won = entry.Result == TPVPBattleLogEntry.eResult.E_WIN;
        mGOVictoryBG.SetActive(won);
        mGODefeatBG.SetActive(!won);
        mGOWarning.SetActive(!entry.RevengeAvailable);
        mGOButtonChallenge.setUp($"pvpEnergy:{PVPManager.PVPBattleEnergyPrice}", __revengePressed);
        translate();
        ShowWait();
    }

    public override void translate()
    {
        var texts = TranslationsManager.Instance;
        var won = mEntry.Result == TPVPBattleLogEntry.eResult.E_WIN;
        UIUtils.setText(mGOLevelValue, ArenaTexts.Number(mEntry.Level));
        UIUtils.setText(mGOUsername, mEntry.AttackerName);
        UIUtils.setText(score, ArenaTexts.Number(mEntry.Score));
        UIUtils.setText(result, texts.get(won ? "TID_PVP_VISITOR_BEATEN" : "TID_PVP_VISITOR_WON"));
        UIUtils.setText(obtained, (mEntry.DeltaScore > 0 ? "+" : "") + ArenaTexts.Number(mEntry.DeltaScore));
        UIUtils.setText(when, texts.get("TID_PVP_AGO", TimeUtils.getShortTime(Math.Max(0, (long)TimeUtils.NowServerDouble - mEntry.Time)).TrimEnd()));
    }

    protected override void OnFrame() => ShowWait();

    private void ShowWait()
    {
        if (mEntry is null) return;
        var isOpen = mEntry.CanRevenge;
        mGOButtonChallenge.Owner.SetActive(isOpen);
        mGOTimer.SetActive(mEntry.RevengeAvailable && !isOpen);
        if (!isOpen) UIUtils.setText(mGOTimerAmount, mEntry.RemainingTimeUntilRevengeText);
    }

    /// <summary>A team that this game does not know yet can only be played against with a newer one.</summary>
    private void __revengePressed()
    {
        var flow = ManagerGameFlow.getThis();
        if (mEntry.RevengeAvailable)
            flow.check("", () => ArenaWays.ToSelection(ScreenCharacterSelectionPVP.eType.E_REVENGE, mEntry.EnemyId),
                null, new Currency.TCurrency(Currency.eType.E_PVP_ENERGY, PVPManager.PVPBattleEnergyPrice));
        else flow.openConfirmPopup(flow.openRateUs, null, "TID_GAME_VERSION_NOT_COMPATIBLE_DESC", "TID_GAME_VERSION_NOT_COMPATIBLE_TITLE");
    }
}
