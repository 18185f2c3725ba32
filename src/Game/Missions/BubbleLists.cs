using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Missions.MissionsManager;

namespace Stonewake.Game.Missions;

public static class BubbleLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idBubbleChapters() => new(new UIScrollListFilterTypeBubbleChapters());
        public static UIScrollListFilterClass idBubbleTasks(string chapterSku) => new(new UIScrollListFilterTypeBubbleTasks(chapterSku));
    }
}

public sealed class UIScrollListFilterTypeBubbleChapters : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var chapters = MissionsManager.Instance.getBubbleChapters();
        for (var i = 0; i < chapters.Count; i++)
        {
            var tab = box.Content.Make<ListBubbleChapterItem>($"UI/Prefabs/Lists/BubbleChapter{(i == 0 ? "Start" : i == chapters.Count - 1 ? "End" : "")}Tab");
            tab.setUp(i, chapters[i].Sku);
            box.add(tab.Owner);
        }
        yield break;
    }
}

public sealed class UIScrollListFilterTypeBubbleTasks(string chapterSku) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var task in MissionsManager.Instance.getBubbleTasksByChapterSku(chapterSku) ?? [])
        {
            var card = box.Content.Make<ListBubbleTaskItem>("UI/Screens/ScreenBubbleTask Items/BubbleTaskMissionsItem");
            card.setUp(task);
            box.add(card.Owner);
            yield return null;
        }
    }
}

/// <summary>The number of a chapter.</summary>
public sealed class ListBubbleChapterItem : IScrollBoxItem
{
    [Part("Active")] private SceneObject mActive = null!;
    [Part("Deactivate")] private SceneObject mDeactivate = null!;
    [Part("ActiveText")] private TextView mActiveText = null!;
    [Part("DeactivateText")] private TextView mDeactivateText = null!;
    [Part("Notification")] private SceneObject mNotification = null!;

    public string ChapterSku { get; private set; } = "";
    public override string Id => ChapterSku;

    public void setUp(int index, string chapterSku)
    {
        ChapterSku = chapterSku;
        var number = (index + 1).ToString(CultureInfo.InvariantCulture);
        UIUtils.setText(mActiveText, number);
        UIUtils.setText(mDeactivateText, number);
        select(false);
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE, mNotification,
            () => MissionsManager.Instance.areBubbleNotificationsByChapter(chapterSku), null, GameNotificationsManager.NotificationGlobeType.RED);
    }

    public void select(bool selected)
    {
        mActive.SetActive(selected);
        mDeactivate.SetActive(!selected);
    }
}

/// <summary>A task: what it asks for, what it pays, and the way to where it can be done.</summary>
public sealed class ListBubbleTaskItem : IScrollBoxItem
{
    private const double EffectTime = 1;

    [Part("ActiveLockState")] private SceneObject mActiveLockState = null!;
    [Part("ClaimedState")] private SceneObject mClaimedState = null!;
    [Part("Lock")] private SceneObject mLock = null!;
    [Part("Check")] private SceneObject mCheck = null!;
    [Part("Inside")] private SceneObject inside = null!;
    [Part("Number")] private TextView number = null!;
    [Part("Layout1Mision")] private SceneObject mLayout1Mision = null!;
    [Part("Layout1Text")] private TextView mLayout1Text = null!;
    [Part("Picture")] private ImageView picture = null!;
    [Part("Progress")] private SceneObject progress = null!;
    [Part("LayoutMoreMisions")] private SceneObject mLayoutMoreMisions = null!;
    [Part("Rewards")] private SceneObject rewards = null!;
    [Part("ShortcutButton")] private PushButton mShortcutButton = null!;
    [Part("ShortcutText")] private TextView mShortcutText = null!;
    [Part("ClaimButton")] private PushButton mClaimButton = null!;
    [Part("Notification")] private SceneObject mNotification = null!;

    private TBubbleTask mBubbleTask = null!;
    private bool mLeads;

    public override string Id => mBubbleTask.Sku;

    private static MissionsManager Missions => MissionsManager.Instance;

    /// <param name="isInBattle">No way leads out of it.</param>
    public void setUp(TBubbleTask task, bool isInBattle = false)
    {
        mBubbleTask = task;
        var status = Missions.getBubbleTaskStatus(task.ChapterSku, task.Sku);
        var (isLocked, isClaimed) = (status == eBubbleStatus.E_LOCKED, status == eBubbleStatus.E_CLAIMED);
        mActiveLockState.SetActive(!isClaimed && !isLocked);
        mClaimedState.SetActive(isClaimed);
        mCheck.SetActive(isClaimed);
        mLock.SetActive(isLocked);
        UIUtils.setAlpha(inside, isClaimed || isLocked ? 0.75f : 1);
        var place = 1 + (Missions.getBubbleTasksByChapterSku(task.ChapterSku) ?? []).TakeWhile(other => other.Sku != task.Sku).Count();
        UIUtils.setText(number, isInBattle ? TranslationsManager.Instance.get("TID_BUBBLES_TASK_TITLE") : place.ToString(CultureInfo.InvariantCulture));
        task.Rewards.addLoot(rewards, RewardsParser.eUIType.E_INLINE);
        foreach (var amount in rewards.GetAllBelow<TextView>()) UIUtils.setText(amount, "X" + amount.Text);
        if (Missions.getBubbleChapterStatus(task.ChapterSku) == eBubbleStatus.E_LOCKED)
            foreach (var rune in rewards.GetAllBelow<RunePicture>())
                rune.Owner.GetOrAdd<UIImageModifier>().SetState(UIImageModifier.EImageState.E_IMAGE_DISABLED, false, false);
        var (tid, way) = ("", status == eBubbleStatus.E_IN_PROGRESS && !isInBattle ? Missions.CurrentMissionOf(task.Sku)?.Shortcut ?? "" : "");
        mLeads = ManagerGameFlow.getThis().validateShortcut(way, ref tid);
        mShortcutButton.Owner.SetActive(tid.Length > 0);
        mShortcutButton.Owner.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Button@" + (mLeads ? "plum" : "steel"));
        UIUtils.setText(mShortcutText, TranslationsManager.Instance.get(tid));
        mClaimButton.Owner.SetActive(status == eBubbleStatus.E_COMPLETED);
        mClaimButton.Interactable = true;
        if (!isInBattle && mNotification.Node.Children.Count == 0)
            GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE, mNotification,
                () => Missions.areBubbleNotificationsByTask(task.ChapterSku, task.Sku), null, GameNotificationsManager.NotificationGlobeType.RED);
        translate();
    }

    public void refresh() => setUp(mBubbleTask);

    public override void translate()
    {
        var missions = Missions.getBubbleMissionsByTaskSku(mBubbleTask.Sku);
        var isCurrent = mBubbleTask.ChapterSku == Missions.getCurrentBubbleChapterSku();
        mLayout1Mision.SetActive(missions.Count == 1);
        mLayoutMoreMisions.SetActive(missions.Count > 1);
        if (missions is [var only])
        {
            UIUtils.setText(mLayout1Text, only.Text);
            picture.Sprite = MissionIcons.Of(only.Goal);
            var (count, total) = Count(only);
            progress.SetActive(isCurrent);
            progress.FindBelow("Fill")!.Get<ImageView>()!.FillAmount = total == 0 ? 0 : (float)count / total;
            UIUtils.setText(progress.FindBelow("Value"), $"{UIUtils.formatWhole(count)}/{UIUtils.formatWhole(total)}");
        }
        else
            foreach (var (row, mission) in mLayoutMoreMisions.Node.Children.Zip(missions))
            {
                UIUtils.setText(row.Owner.GetBelow<TextView>(), Words(mission));
                row.Children[0].Owner.Get<ImageView>()!.Sprite = MissionIcons.Of(mission.Goal);
            }

        static (int Done, int All) Count(IMission mission) => ((int)Math.Min(Missions.getCurrent(mission.Sku), mission.TotalAsInt), mission.TotalAsInt);

        string Words(IMission mission)
        {
            var (count, total) = Count(mission);
            return isCurrent
                ? $"{mission.Text} <color={(count == total ? "leaf" : "sky.light")}>{UIUtils.formatWhole(count)}/{UIUtils.formatWhole(total)}</color>"
                : mission.Text;
        }
    }

    [Tap("ShortcutButton")]
    private void __shortcutPressed()
    {
        PersistenceManager.Instance.addSeenBubbleMission(mBubbleTask.Sku);
        GameNotificationsManager.Instance.forceExecute();
        if (Missions.CurrentMissionOf(mBubbleTask.Sku) is not { } mission) return;
        if (mLeads) ManagerGameFlow.getThis().executeShortcut(mission.Shortcut);
        else UIUtils.showFeedbackText(ClosedPlaces.Reason(mission.Shortcut));
    }

    [Tap("ClaimButton")]
    private void __claimPressed()
    {
        mClaimButton.Interactable = false;
        var level = AvatarManager.Instance.Level;
        // The card may leave the view meanwhile.
        var place = Owner.GetAbove<UIBase>()!;
        ManagerGameFlow.getThis().addActionBubblesTaskClaim(mBubbleTask.ChapterSku, mBubbleTask.Sku, () => place.Run(Effect()), () =>
        {
            if (AvatarManager.Instance.Level != level)
                ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_AVATAR_LEVEL_UP, null, "E_BUBBLE_TASK");
        });

        IEnumerator<Wait?> Effect()
        {
            UIUtils.showFeedbackText(string.Join("   ", mBubbleTask.Rewards.Rewards.Select(static reward => reward.AmountTID)));
            // Beside a battle the next task takes its place at once.
            if (!Owner.GetAbove<ScreenBubbleTask>().Exists(out var screen)) yield break;
            mClaimButton.Owner.SetActive(false);
            mCheck.SetActive(true);
            UIUtils.uiTrigger("Claim", Owner);
            yield return Wait.Seconds(EffectTime);
            if (screen.Exists()) screen.reload();
        }
    }
}
