using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Missions.MissionsManager;

namespace Stonewake.Game.Missions;

/// <summary>The tasks of the first weeks: their chapters, the tasks of one, and the prizes for its points.</summary>
public sealed class ScreenBubbleTask : IScreen
{
    [Part("BarFill")] private ImageView mBarFill = null!;
    [Part("TextNextReward")] private TextView mTextNextReward = null!;
    [Part("TextTotal")] private TextView mTextTotal = null!;
    [Part("AnchorRewards")] private SceneObject mAnchorRewards = null!;

    private UIScrollList mBubbleChapters = null!, mBubbleTasks = null!;
    private string mCurrentChapterSku = "";

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
    public override Action? HomeCallback => BackCallback;

    private static MissionsManager Missions => MissionsManager.Instance;

    /// <summary>The chapter with the current task; the last one when all are done. Content may have none.</summary>
    private static string Current => Missions.getCurrentBubbleChapterSku() is { Length: > 0 } sku ? sku
        : Missions.getBubbleChapters() is [.., var last] ? last.Sku : "";

    public override void configure(string parameters)
    {
        __setTitleTID("TID_BUBBLES_TASK_TITLE");
        // The hint in the town that explains the tasks is no longer needed.
        PersistenceManager.Instance.BubbleTaskInfo = false;
        mBubbleChapters = List("BubbleChapters", center: true, UIScrollListFilterClass.idBubbleChapters());
        mBubbleChapters.setCallbackTapElement(tab =>
        {
            if (tab.Get<ListBubbleChapterItem>()!.ChapterSku is var sku && sku != mCurrentChapterSku) Show(sku);
        });
        mBubbleChapters.setCallbackLoaded(Mark);
        Show(Current);
    }

    public override void translate()
    {
        var (points, most) = (Missions.getBubbleCurrentPointsPerChapter(mCurrentChapterSku), Missions.getBubbleGaugeMaxPointsPerChapterSku(mCurrentChapterSku));
        var next = Missions.getBubbleGaugesByChapterSku(mCurrentChapterSku)?.FirstOrDefault(gauge => gauge.Points > points)?.Points ?? most;
        UIUtils.setText(mTextNextReward, TranslationsManager.Instance.get("TID_BUBBLES_TASK_NEXT_REWARD", Text(points), most == 0 ? "--" : Text(next)));
        UIUtils.setText(mTextTotal, TranslationsManager.Instance.get("TID_BUBBLES_TASK_TOTAL_COUNTER", Text(points), Text(most)));
    }

    public override void update()
    {
        mBubbleTasks.update();
        // A claimed task is no longer the current one, and its card says so first.
        if (shown.Task == Missions.getCurrentBubbleTaskSku() && shown != Progress) reload();
        if (mBarFill.FillAmount != share)
            mBarFill.FillAmount += Math.Clamp(share - mBarFill.FillAmount, -World.Current.Clock.GameDelta, World.Current.Clock.GameDelta);
    }

    /// <summary>A task was claimed, or has come further. Who stands before a prize that waits for him stays there.</summary>
    public void reload()
    {
        if (Current != mCurrentChapterSku && !Missions.gaugesCompletedByChapter(mCurrentChapterSku))
        {
            Show(Current);
            return;
        }
        shown = Progress;
        for (var i = 0; i < mBubbleTasks.Count; i++) mBubbleTasks.getAt(i)!.Get<ListBubbleTaskItem>()!.refresh();
        // From what is seen to where a new list would begin.
        var seen = mBubbleTasks.ScrollPosition;
        mBubbleTasks.CenterAt(Missions.getCurrentBubbleTaskSku());
        var next = mBubbleTasks.ScrollPosition;
        mBubbleTasks.scrollTo(seen);
        mBubbleTasks.animateCenterList(next);
        ShowGauges();
    }

    private float share;
    private (string Task, int Count) shown;

    /// <summary>How far the current task is.</summary>
    private static (string Task, int Count) Progress
    {
        get
        {
            var task = Missions.getCurrentBubbleTaskSku();
            return (task, Missions.getBubbleMissionsByTaskSku(task).Sum(static mission => Missions.getCurrent(mission.Sku)));
        }
    }

    private void Show(string chapterSku)
    {
        (mCurrentChapterSku, shown) = (chapterSku, Progress);
        mBubbleTasks = List("BubbleTasks", center: false, UIScrollListFilterClass.idBubbleTasks(chapterSku));
        mBubbleTasks.setCallbackLoaded(() => mBubbleTasks.CenterAt(Missions.getCurrentBubbleTaskSku()));
        Mark();
        ShowGauges();
    }

    private UIScrollList List(string place, bool center, UIScrollListFilterClass content) =>
        new(ScrollBox.eScrollType.E_HORIZONTAL, Owner.FindBelow(place)!, multiple: false, center, canPick: false, "", "Box", content);

    /// <summary>The chapter that is seen.</summary>
    private void Mark()
    {
        for (var i = 0; i < mBubbleChapters.Count; i++)
            if (mBubbleChapters.getAt(i).Exists(out var tab) && tab.Get<ListBubbleChapterItem>().Exists(out var chapter))
                chapter.select(chapter.ChapterSku == mCurrentChapterSku);
    }

    private void ShowGauges()
    {
        mAnchorRewards.Node.DestroyChildren();
        var most = Missions.getBubbleGaugeMaxPointsPerChapterSku(mCurrentChapterSku);
        share = most == 0 ? 0 : (float)Missions.getBubbleCurrentPointsPerChapter(mCurrentChapterSku) / most;
        foreach (var gauge in Missions.getBubbleGaugesByChapterSku(mCurrentChapterSku) ?? [])
            mAnchorRewards.Node.Make<BubbleTaskRewardItem>("UI/Screens/ScreenBubbleTask Items/BubbleTaskRewardItem")
                .configure(gauge, (float)gauge.Points / most, () => Claim(gauge));
        translate();
    }

    /// <summary>The chapter stays as long as more of its prizes wait.</summary>
    private void Claim(TBubbleGauge gauge) =>
        ManagerGameFlow.getThis().changeState(E_BUBBLE_TASK_REWARD,
            () => ManagerGameFlow.getThis().addActionBubblesGaugeClaim(gauge.ChapterSku, gauge.Sku, reload),
            "E_BUBBLES_TASKS", gauge.ChapterSku, gauge.Sku);

    [Tap("ButtonInfo")] private void __actionInfo() => ManagerGameFlow.getThis().changeState(E_BUBBLE_INFO);

    private static string Text(int number) => UIUtils.formatWhole(number);
}

/// <summary>A prize above its place on the bar.</summary>
public sealed class BubbleTaskRewardItem : Component
{
    [Part("ItemImage")] private SceneObject image = null!;
    [Part("ItemAmount")] private TextView amount = null!;
    [Part("Beside")] private SceneObject beside = null!;
    [Part("BesideImage")] private SceneObject besideImage = null!;
    [Part("BesideAmount")] private TextView besideAmount = null!;
    [Part("Rays")] private SceneObject rays = null!;
    [Part("Face")] private ImageView face = null!;
    [Part("Claim")] private SceneObject claim = null!;
    [Part("BtnClaim")] private PushButton button = null!;
    [Part("Plate")] private ImageView plate = null!;
    [Part("Claimed")] private SceneObject claimed = null!;

    /// <param name="place">Its share of the bar.</param>
    public void configure(TBubbleGauge gauge, float place, Action take)
    {
        RectNode.AnchorMin = RectNode.AnchorMax = new Vector2(place, 0);
        Show(gauge.Rewards.getRewardAt(0), image, amount);
        beside.SetActive(gauge.Rewards.Count > 1);
        if (gauge.Rewards.Count > 1) Show(gauge.Rewards.getRewardAt(1), besideImage, besideAmount);
        var status = MissionsManager.Instance.getBubbleGaugeStatus(gauge.ChapterSku, gauge.Sku);
        var isReady = status == eBubbleStatus.E_COMPLETED;
        claim.SetActive(status != eBubbleStatus.E_CLAIMED);
        button.Interactable = isReady;
        if (!isReady) plate.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Button@steel");
        rays.SetActive(isReady);
        if (isReady) face.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Round@gold");
        // Later prizes are better, and larger.
        face.Node.LocalScale = new Vector3(0.85f + 0.25f * place);
        claimed.SetActive(status == eBubbleStatus.E_CLAIMED);
        button.Clicked += take;
        button.Owner.Add<GreyPress>().Heard += () => UIUtils.showFeedbackText(TranslationsManager.Instance.get("TID_BUBBLES_TASK_NEXT_REWARD",
            UIUtils.formatWhole(MissionsManager.Instance.getBubbleCurrentPointsPerChapter(gauge.ChapterSku)), UIUtils.formatWhole(gauge.Points)));
    }

    private static void Show(TSingleReward? reward, SceneObject image, TextView amount)
    {
        if (reward is null) return;
        reward.loadIconInGO(image);
        UIUtils.setText(amount, "X" + UIUtils.formatWhole(reward.Amount));
    }
}
