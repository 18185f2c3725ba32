using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Modes.DungeonContent;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;
using static Stonewake.Game.Economy.Currency.eType;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>Clears a level without a fight, several times if the player likes. Its parameter is the difficulty level.</summary>
public sealed class PopupTickets : IPopup
{
    [Part("Availables")] private SceneObject mGOAvailables = null!;
    [Part("NoResources")] private SceneObject mGONoResources = null!;
    [Part("TimeLeft")] private SceneObject mGOTimeLeft = null!;
    [Part("Slider")] private ValueSlider mGOSlider = null!;
    [Part("Data2")] private TextView mGOMaxData = null!;
    [Part("PotionsAmount")] private TextView mGOPotionsAmount = null!;
    [Part("AmountInstantTickets")] private TextView mGOAmountInstantTickets = null!;
    [Part("AmountEnergy")] private TextView mGOAmountEnergy = null!;
    [Part("IconEnergy")] private SceneObject mGOIconEnergy = null!;
    [Part("ButtonOk")] private PushButton mGOPlayButton = null!;
    [Part("InfoText")] private TextView mGOInfoText = null!;
    [Part("TimeLeftData")] private Countdown mGOTimeLeftData = null!;
    [Part("ResetPrice")] private TextView resetPrice = null!;

    private TDifficultyLevel? mDifficultyLevel;
    private eDifficultyLevel difficulty;
    private TSingleReward? price;
    private (SceneObject? Panel, int Most, int Tickets) shown;
    private int mValueSelected = 1;
    private bool isPaying;

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_TICKETS, INavBar.eItem.E_CURRENCY_ENERGY];

    private static LimitationsManager Limits => LimitationsManager.Instance;
    private static int Tickets => (int)PlayerProfile.Instance.getCurrency(E_TICKETS);

    /// <summary>As often as slips, price and the day's limit allow.</summary>
    private int Most => Math.Min(Math.Min(Tickets, Limits.getTickets(difficulty)),
        price is { Amount: > 0 } ? (int)PlayerProfile.Instance.getCurrency(E_ENERGY) / price.Amount : int.MaxValue);

    public override void configure(string parameters)
    {
        mDifficultyLevel = LevelManager.Instance.getDifficultyLevel(parameters);
        difficulty = LevelManager.Instance.DifficultyOf(parameters);
        price = RewardsParser.getRewards(mDifficultyLevel?.Price ?? "").getRewardAt(0);
        price?.loadIconInGO(mGOIconEnergy);
        mGOSlider.Changed += __sliderChanged;
        mGOTimeLeftData.follow(() => Limits.getTimeStampNextUse(difficulty) - TimeUtils.NowUTCDouble);
        reconfigure();
    }

    public override void translate() =>
        mGOInfoText.Text = TranslationsManager.Instance.get(Tickets > 0 ? "TID_POPUP_INSTANT_TICKET_NO_PEP" : "TID_POPUP_INSTANT_TICKET_NOT_RESOURCES_DESC",
            Text(Tickets > 0 ? price?.Amount ?? 0 : 1));

    /// <summary>What the player has may change while he looks.</summary>
    public override void update()
    {
        if (!isPaying && shown != (Wanted, Most, Tickets)) reconfigure();
    }

    public void reconfigure()
    {
        shown = (Wanted, Most, Tickets);
        foreach (var panel in new[] { mGOAvailables, mGONoResources, mGOTimeLeft }) panel.SetActive(panel == shown.Panel);
        resetPrice.Text = Text(Limits.getPriceToUnlock(difficulty));
        var most = Math.Max(1, shown.Most);
        mGOSlider.Largest = most;
        mGOSlider.Interactable = most > 1;
        mGOMaxData.Text = Text(most);
        mValueSelected = Math.Min(mValueSelected, most);
        mGOSlider.Value = mValueSelected;
        __sliderChanged(mValueSelected);
        translate();
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_MAP_DETAIL, close);

    private SceneObject Wanted => Tickets < 1 || price?.hasEnough() == false ? mGONoResources : TimeUtils.NowUTCDouble < Limits.getTimeStampNextUse(difficulty) ? mGOTimeLeft : mGOAvailables;

    private void __sliderChanged(float value)
    {
        mValueSelected = Math.Max(1, (int)MathF.Round(value));
        mGOPotionsAmount.Text = mGOAmountInstantTickets.Text = Text(mValueSelected);
        mGOAmountEnergy.Text = Text(mValueSelected * (price?.Amount ?? 0));
    }

    /// <summary>What it brings is known before anything is spent: a level that brings nothing costs nothing.</summary>
    [Tap("ButtonOk")]
    private void __playInstant()
    {
        if (isPaying || mDifficultyLevel is not { } level || price is null) return;
        var (times, amount) = (mValueSelected, price.Amount * mValueSelected);
        var rewards = RewardsParser.getRewards(level.RewardsInstant, times);
        if (rewards.Count == 0) return;
        Pay(true);
        ManagerGameFlow.getThis().spend(level.Sku, () =>
        {
            new TRewardPack([TSingleReward.createReward(price.Type, amount)!, TSingleReward.createReward(TSingleReward.eRewardType.instantTicket, times)!])
                .trackSpendRewards(TrackingStatesManager.eWhere.Dungeon, level.Sku, preSpent: true);
            __playInstantDone(level, times, rewards);
        }, () => Pay(false), [new(E_ENERGY, amount), new(E_TICKETS, times)]);
    }

    private void __playInstantDone(TDifficultyLevel level, int times, TRewardPack rewards)
    {
        ManagerGameFlow.getThis().addActionDungeonInstant(level.Sku, times, ref rewards, null, () =>
        {
            ManagerGameFlow.getThis().changeState(E_PLAY_INSTANT_TICKETS_REWARDS, null, rewards.ToText());
            if (ScreenManager.Instance.get<ScreenMapDetail>("MapDetail").Exists(out var map)) map.reloadMapLoot();
            close();
        });
    }

    private void Pay(bool begins)
    {
        isPaying = begins;
        mGOPlayButton.Interactable = !begins;
    }

    [Tap("ButtonCancel")] private void __close() => forceClose();
    [Tap("ButtonGoToShop")] private void __goToShop() => ManagerGameFlow.getThis().openShop("ButtonGoToShop", (Tickets < 1 ? E_TICKETS : E_ENERGY).ToString());

    [Tap("ButtonResetTimer")]
    private void __payToUnlock()
    {
        var cost = Limits.getPriceToUnlock(difficulty);
        ManagerGameFlow.getThis().spend(mDifficultyLevel?.Sku ?? "", "DialogConfirmResetTimer", () =>
        {
            // Behind the question the time may have run out.
            if (TimeUtils.NowUTCDouble >= Limits.getTimeStampNextUse(difficulty))
            {
                ManagerGameFlow.giveBack(E_HARD, cost);
                return;
            }
            var left = (int)PlayerProfile.Instance.getCurrency(E_HARD);
            TrackingStatesManager.Instance.TrackStwkEcoSpent(E_HARD, TrackingStatesManager.eWhere.Dungeon, mDifficultyLevel?.Sku ?? "", left + cost, left);
            ManagerGameFlow.getThis().addActionDungeonUnlockTickets(LevelManager.Difficulties[(int)difficulty], null);
            Limits.resetTickets(difficulty);
        }, null, [new(E_HARD, cost)]);
    }
}

/// <summary>What the cleared levels have brought. Its parameter is that as text.</summary>
public sealed class PopupTicketsReward : LootPopup
{
    [Part("RuneTooltipAnchor")] private SceneObject tooltipAnchor = null!;

    public override void configure(string parameters)
    {
        var rewards = TRewardPack.FromString(parameters);
        Show(UIScrollListFilterClass.idInstantLoot(tooltipAnchor, rewards));
    }

    protected override void Collect() => ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_MAP_DETAIL, close);
}
