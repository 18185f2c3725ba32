using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Economy;

/// <summary>The scratch card. One a day is free. What three cells say alike is won.</summary>
public sealed class PopupLottery : IPopup
{
    public enum eScreenState { E_FIRST_TRY, E_PRESCRATCHING, E_SCRATCHING, E_START_ANIMS, E_SHOW_REWARD }

    private const float BeforeScratching = 1;

    [Part("StartView")] private SceneObject mGOStartView = null!;
    [Part("ScratchView")] private SceneObject mGOScratchView = null!;
    [Part("Card")] private SceneObject card = null!;
    [Part("ButtonPlayFree")] private SceneObject free = null!;
    [Part("ButtonPlayAndPay")] private PriceButton pay = null!;
    [Part("AnchorTimer")] private SceneObject timer = null!;
    [Part("TimeToBeFree")] private Countdown timeToBeFree = null!;
    [Part("ButtonClose")] private SceneObject mGOCloseButton = null!;

    private readonly List<PopupLotteryScratchImage> mImages = [];
    private UIScrollList mScrollList = null!;
    private int mScratchSoundChannel = -1;
    private bool mFirstPlay = true;

    public eScreenState ScreenState { get; private set; }
    public bool isViewScratch => ScreenState != eScreenState.E_FIRST_TRY;

    /// <summary>A card that was begun is finished first, unless a mistake in the content leaves nothing to win.</summary>
    public override bool CanClose => ScreenState is eScreenState.E_FIRST_TRY or eScreenState.E_SHOW_REWARD || Alike(mImages).Length == 0;
    public override bool IsFullyLoaded => mScrollList.Loaded;

    private static bool IsFree => FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY);
    private static Table<TLotteryReward> Cards => DefinitionsManager.SharedInstance.Table<TLotteryReward>();
    private static int Price => Cards.FirstOrDefault()?.HcToRetry ?? 0;

    public override void configure(string parameters)
    {
        TrackingStatesManager.Instance.TrackLottery(TrackingStatesManager.eLotteryAction.Open, !IsFree);
        pay.setUp($"hc:{Price}", __play);
        timeToBeFree.follow(static () => FreebiesManager.Instance.getRemainingTime(FreebiesManager.eType.E_LOTTERY));
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, multiple: false,
            center: true, canPick: false, "", "Loot", UIScrollListFilterClass.idLotteryLoot());
        lootClosed();
    }

    /// <summary>Another card can be had.</summary>
    public void lootClosed() => Enter(eScreenState.E_FIRST_TRY);

    public override void forceClose()
    {
        if (!CanClose) return;
        ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, () =>
        {
            TrackingStatesManager.Instance.TrackLottery(TrackingStatesManager.eLotteryAction.Finish, false);
            InboxManager.Instance.Timer.needCallInbox();
            close();
        });
    }

    public override void update()
    {
        free.SetActive(IsFree);
        pay.Owner.SetActive(!IsFree);
        timer.SetActive(!IsFree);
        mImages.ForEach(static cell => cell.update());
        if (ScreenState != eScreenState.E_SCRATCHING) return;
        Sound(InputState.Current.IsHeld && ((RectNode)card.Node).WorldRect.Contains(InputState.Current.Position));
        foreach (var cell in mImages) cell.scratch();
        if (Alike(mImages.Where(static cell => cell.Scratched)) is { Length: > 0 } won) Win(won);
    }

    protected override void OnDestroyed()
    {
        Sound(false);
        base.OnDestroyed();
    }

    [Tap("ButtonPlayFree")]
    private void __play()
    {
        if (ScreenState != eScreenState.E_FIRST_TRY) return;
        if (IsFree) __playDone(true);
        else ManagerGameFlow.getThis().spend("Lottery", () =>
        {
            // Behind the question a new day may have begun.
            if (IsFree) ManagerGameFlow.giveBack(Currency.eType.E_HARD, Price);
            __playDone(IsFree);
        }, null, [new(Currency.eType.E_HARD, Price)]);
    }

    private void __playDone(bool isFree)
    {
        var record = TrackingStatesManager.Instance;
        if (!isFree) record.TrackPaid(Currency.eType.E_HARD, TrackingStatesManager.eWhere.Lottery, "Lottery", Price);
        if (mFirstPlay) record.TrackLottery(TrackingStatesManager.eLotteryAction.Play, !isFree);
        else record.TrackLottery(TrackingStatesManager.eLotteryAction.Re_Play, true);
        mFirstPlay = false;
        ManagerGameFlow.getThis().addActionLotteryStart(isFree, Deal);
    }

    /// <summary>Only here is it known under which cell what lies.</summary>
    private void Deal(string sku)
    {
        foreach (var old in mImages) old.Owner.DestroyNow();
        mImages.Clear();
        var cells = Cards[sku]?.Cells.ToArray() ?? [];
        World.Current.Random.Shuffle(cells);
        foreach (var (good, amount) in cells)
        {
            if (TSingleReward.createReward(good, amount) is not { } reward) continue;
            var cell = card.Node.Make<PopupLotteryScratchImage>("UI/Popups/PopupLottery Items/PopupLotteryScratchImage");
            cell.setUp(reward);
            mImages.Add(cell);
        }
        Run(Begin());

        IEnumerator<Wait?> Begin()
        {
            Enter(eScreenState.E_PRESCRATCHING);
            yield return Wait.Seconds(BeforeScratching);
            Enter(eScreenState.E_SCRATCHING);
        }
    }

    /// <summary>Cells that say the same, if they are enough to win.</summary>
    private static PopupLotteryScratchImage[] Alike(IEnumerable<PopupLotteryScratchImage> cells) =>
        cells.GroupBy(static cell => (cell.RewardStruct.Type, cell.RewardStruct.Amount))
            .Select(static alike => alike.ToArray())
            .FirstOrDefault(static alike => alike.Length >= TLotteryReward.Needed) ?? [];

    private void Win(PopupLotteryScratchImage[] won)
    {
        Enter(eScreenState.E_START_ANIMS);
        Sound(false);
        var reward = won[0].RewardStruct;
        ManagerGameFlow.getThis().addActionLotteryEnd(reward.Word, reward.Amount, null);
        Run(Reveal());

        IEnumerator<Wait?> Reveal()
        {
            foreach (var cell in won) cell.show();
            while (won.Any(static cell => cell.Updating)) yield return null;
            foreach (var cell in won) cell.showGlow();
            foreach (var other in mImages.Except(won)) other.showAndHide();
            while (mImages.Exists(static cell => cell.Updating)) yield return null;
            foreach (var cell in won) cell.center(card.Node.Position);
            while (won.Any(static cell => cell.Updating)) yield return null;
            Enter(eScreenState.E_SHOW_REWARD);
            while (!ManagerGameFlow.getThis().changeState(E_LOTTERY_LOOT, null, reward.Word.ToString(), "", reward.AmountTID)) yield return null;
        }
    }

    private void Enter(eScreenState state)
    {
        ScreenState = state;
        mGOStartView.SetActive(!isViewScratch);
        mGOScratchView.SetActive(isViewScratch);
        mGOCloseButton.SetActive(CanClose);
    }

    private void Sound(bool plays)
    {
        if (plays == mScratchSoundChannel >= 0) return;
        var audio = GameAudioManager.SharedInstance;
        if (!plays) audio.StopSound(mScratchSoundChannel);
        mScratchSoundChannel = plays ? audio.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "scratch", bIsLooping: true, common: false) : -1;
    }
}

/// <summary>What the card has brought. Parameters: the good, its sku and the text, with "," between them.</summary>
public sealed class PopupLotteryLoot : IPopup
{
    [Part("RewardIcon")] private SceneObject mGORewardImage = null!;
    [Part("RewardText")] private TextView mGORewardText = null!;
    [Part("ParticlesHolder")] private SceneObject mGOParticlesAnchor = null!;

    /// <summary>The text may have commas of its own.</summary>
    public override void configure(string parameters)
    {
        var parts = parameters.Split(',', 3);
        if (parts.Length < 3) return;
        TSingleReward.createReward(parts[0], 1, parts[1])?.loadIconInGO(mGORewardImage);
        UIUtils.setText(mGORewardText, parts[2]);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mGOParticlesAnchor, "ui_godrays");
    }

    [Tap("TakeButton")]
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, () =>
    {
        Steps.Close("Lottery");
        close();
    });

    /// <summary>The town shows the card only while it is free, so more are bought from here.</summary>
    [Tap("ButtonAgain")]
    private void __again() => ManagerGameFlow.getThis().changeState(E_LOTTERY, close);
}

public static class LotteryLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idLotteryLoot() => new(new UIScrollListFilterTypeLotteryLoot());
    }
}

/// <summary>Everything that a card can bring.</summary>
public sealed class UIScrollListFilterTypeLotteryLoot : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var goods = DefinitionsManager.SharedInstance.Table<TLotteryReward>()
            .SelectMany(static card => card.Cells)
            .GroupBy(static cell => cell.Good)
            .Select(static good =>
            {
                var reward = TSingleReward.createReward(good.Key, good.Max(static cell => cell.Amount));
                if (reward is not null) reward.Least = good.Min(static cell => cell.Amount);
                return reward;
            });
        var adding = new TRewardPack(goods.OfType<TSingleReward>()).addRewardsToBox(box, RewardsParser.eUIType.E_GRID_NAME, null);
        while (adding.MoveNext()) yield return adding.Current;
    }
}
