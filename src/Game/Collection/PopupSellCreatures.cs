using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>Creatures leave for what others give for them. Its parameters are the ids of creatures that are chosen already, with ";" between them.</summary>
public sealed class PopupSellCreatures : PopupOfHelpers
{
    private const int Places = 6;

    [Part("Price")] private RewardPanel brings = null!;

    [Part("LimitationInfo")] private SceneObject mGOLimitationInfo = null!;

    public override string NavBar => "";
    protected override int CountHoles => Places;
    protected override bool IsAvailable => true;
    protected override bool IsReady => Chosen.Count > 0;
    protected override TRewardPack Prices { get; } = new();
    protected override TrackingStatesManager.eWhere Where => TrackingStatesManager.eWhere.Selling_Creatures;
    protected override string InfoText => TranslationsManager.Instance.get("TID_SELLING_CREATURES_CHOOSE");
    protected override string FullTID => "TID_SELLING_CREATURES_MAX_CREATURES";
    protected override string FilterName => "SellCreatures";
    protected override bool ShowsRunes => true;

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static CreatureManager Creatures => CreatureManager.Instance;

    public override void configure(string parameters)
    {
        Begin(null, null);
        SetFilters(showRank: true, showElement: true, canOpen: true);
        foreach (var id in parameters.Split(';').Where(Creatures.isObtained).Take(Places)) Place(id);
    }

    protected override UIScrollListFilterClass List(TLevelFilter? restriction) =>
        UIScrollListFilterClass.idObtainedAll(true, true, CreatureStats.eMode.E_ELEMENT_LEVEL,
            UIScrollListFilterTypeCreature.eScreenFilter.SELL_CREATURES, null, null);

    protected override void Changed()
    {
        brings.show(RewardsOf(Chosen, new RewardsParser.Option_Expanded()));
        UIUtils.setLimitationInfo(mGOLimitationInfo);
    }

    protected override bool MayDo
    {
        get
        {
            if (RewardsOf(Chosen, new RewardsParser.Option_All()).hasRuneRewards()
                && LimitationsManager.Instance.GameRunesFree > LimitationsManager.Instance.SoftRunesInventory)
                Flow.changeState(E_SELL_CREATURES_RUNE_LIMIT, null, string.Join(';', Chosen));
            else if (Creatures.willEmpty([.. Chosen])) UIUtils.showFeedbackText("TID_SELLING_CREATURES_ALL_DENIED");
            else return true;
            return false;
        }
    }

    protected override void __no() => Flow.changeState(E_CHARACTER_MANAGEMENT, close);

    /// <param name="option">None when they are granted: only then does chance decide.</param>
    private static TRewardPack RewardsOf(IEnumerable<string> ids, RewardsParser.IOption? option = null)
    {
        var all = new TRewardPack();
        foreach (var id in ids) all.join(RewardsParser.getRewards(Creatures.getRewardsForSellingCreature(id), option));
        return all;
    }

    protected override void Do()
    {
        string[] ids = [.. Chosen];
        var rewards = RewardsOf(ids);
        rewards.trackRewards(InboxTray.Letter.eSource.sct, TrackingStatesManager.eWhere.Selling_Creatures, null);
        rewards.collectRewards(TrackingStatesManager.eWhere.Selling_Creatures, InboxTray.Letter.eSource.sct, false);
        foreach (var id in ids)
        {
            TrackingStatesManager.Instance.TrackStwkMonsterSold(id, TrackingStatesManager.eNewCreature.Sold);
            Creatures.removeCreature(id);
        }
        Flow.sTempRewardPack = rewards;
        Flow.addActionCreatureSell(ids, null);
        rewards.noteOutcome("creature/sell", InboxTray.Letter.eSource.sct);
        // At once: full shelves for glyphs may close this window before the player does.
        if (ScreenManager.Instance.get<ScreenCharacterManagement>("CharacterManagement").Exists(out var screen)) screen.refresh();
        Clear();
        Flow.changeState(E_SELL_CREATURES_REWARD);
    }

    [Tap("ButtonInfo")] private void __info() => PopupManager.Instance.open<PopupSellCreaturesInfoRewards>();
}

/// <summary>What creatures bring, by the rank with which they were found.</summary>
public sealed class PopupSellCreaturesInfoRewards : IPopup
{
    private const int MAX_NAT = 4;

    public override void configure(string parameters)
    {
        for (var rank = 1; rank <= MAX_NAT; rank++)
        {
            var rewards = CreatureManager.Instance.getRewardsForSellingCreature(rank);
            rewards.sortRewards();
            if (Owner.FindBelow("Rewards" + rank).Exists(out var place)) place.Get<RewardPanel>()!.show(rewards);
        }
    }
}
