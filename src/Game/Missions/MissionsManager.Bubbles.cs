using Stonewake.Rules.Missions;
using static Stonewake.Game.Missions.MissionsManager.eBubbleStatus;
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Missions;

/// <summary>The bubbles: chapters of tasks, one after the other, and gauges that fill with the points of claimed tasks.</summary>
public sealed partial class MissionsManager
{
    /// <summary>Of a chapter, a task or a gauge.</summary>
    public enum eBubbleStatus
    {
        E_IN_PROGRESS,
        /// <summary>It can be claimed.</summary>
        E_COMPLETED,
        E_CLAIMED,
        E_LOCKED,
        E_UNKNOWN,
    }

    public sealed record TBubbleChapter(string Sku, string Prev, string Next);

    public sealed record TBubbleTask(string Sku, string ChapterSku, string RewardsStr, int Points, string Prev, string Next)
    {
        public TRewardPack Rewards => field ??= ToLookAt(RewardsStr);

        /// <summary>Another pack each time: what was collected keeps the ids of its creatures and runes. Null when there are none.</summary>
        public TRewardPack? RewardsToCollect => RewardsStr.Length > 0 ? RewardsParser.getRewards(RewardsStr) : null;
    }

    public sealed record TBubbleGauge(string Sku, string ChapterSku, string RewardsStr, int Points)
    {
        public TRewardPack Rewards => field ??= ToLookAt(RewardsStr);
        public TRewardPack? RewardsToCollect => RewardsStr.Length > 0 ? RewardsParser.getRewards(RewardsStr) : null;
    }

    private readonly List<string> mClaimedBubbleTasks = [], mClaimedBubbleGauges = [];
    private ContentData<List<TBubbleChapter>> mBubblesChapters = null!;
    private ContentData<Dictionary<string, List<TBubbleTask>>> mBubblesTasks = null!;
    private ContentData<Dictionary<string, List<TBubbleGauge>>> mBubblesGauges = null!;
    private string mBubblesCurrentChapterSku = "", mBubblesCurrentTaskSku = "";
    private (object? Rows, Dictionary<string, TMissionHandler> Tasks) mBubblesMissions = (null, []);

    /// <summary>The missions of each task. Newer content brings new ones; what has been counted stays.</summary>
    private Dictionary<string, TMissionHandler> BubblesMissions
    {
        get
        {
            var rows = DefinitionsManager.SharedInstance.Table<BubbleMission>();
            if (rows == mBubblesMissions.Rows) return mBubblesMissions.Tasks;
            var before = mBubblesMissions.Tasks;
            mBubblesMissions = (rows, rows.GroupBy(static row => row.Group).ToDictionary(static task => task.Key,
                task => new TMissionHandler(task.Select(static row => IMission.Of(IMission.eMissionType.E_BUBBLE, row)))
                {
                    Progress = before.GetValueOrDefault(task.Key)?.Progress ?? []
                }));
            return mBubblesMissions.Tasks;
        }
    }

    public IReadOnlyList<string> ClaimedBubbleTasks => mClaimedBubbleTasks;
    public IReadOnlyList<string> ClaimedBubbleGauges => mClaimedBubbleGauges;

    public void addContentCategories()
    {
        mBubblesChapters = GameContentManager.Instance.addContent<List<TBubbleChapter>>(static (string category, ref List<TBubbleChapter> content) =>
            content = Chain(DefinitionsManager.SharedInstance.Records<BubbleChapter>(category)
                .Select(static row => new TBubbleChapter(row.Sku, row.Prev, row.Next)),
                static chapter => chapter.Sku, static chapter => chapter.Prev),
            "Content/bubblesChaptersDefinitions");
        mBubblesTasks = GameContentManager.Instance.addContent<Dictionary<string, List<TBubbleTask>>>(static (string category,
            ref Dictionary<string, List<TBubbleTask>> content) =>
            content = DefinitionsManager.SharedInstance.Records<BubbleTask>(category)
                .Select(static row => new TBubbleTask(row.Sku, row.ChapterSku, row.Rewards, row.Points, row.Prev, row.Next))
                .GroupBy(static task => task.ChapterSku)
                .ToDictionary(static chapter => chapter.Key, static chapter => Chain(chapter, static task => task.Sku, static task => task.Prev)),
            "Content/bubblesTasksDefinitions");
        mBubblesGauges = GameContentManager.Instance.addContent<Dictionary<string, List<TBubbleGauge>>>(static (string category,
            ref Dictionary<string, List<TBubbleGauge>> content) =>
            content = DefinitionsManager.SharedInstance.Records<BubbleGauge>(category)
                .Select(static row => new TBubbleGauge(row.Sku, row.ChapterSku, row.Rewards, row.Points))
                .GroupBy(static gauge => gauge.ChapterSku)
                .ToDictionary(static chapter => chapter.Key, static chapter => chapter.OrderBy(static gauge => gauge.Points).ToList()),
            "Content/bubblesGaugesDefinitions");
    }

    public string getCurrentBubbleChapterSku() => mBubblesCurrentChapterSku;
    public string getCurrentBubbleTaskSku() => mBubblesCurrentTaskSku;
    public IReadOnlyList<TBubbleChapter> getBubbleChapters() => mBubblesChapters.Data;
    public TBubbleChapter? getBubbleChapter(string chapterSku) => mBubblesChapters.Data.Find(chapter => chapter.Sku == chapterSku);
    public IReadOnlyList<TBubbleTask>? getBubbleTasksByChapterSku(string chapterSku) => mBubblesTasks.Data.GetValueOrDefault(chapterSku);
    public TBubbleTask? getBubbleTask(string chapterSku, string taskSku) => getBubbleTasksByChapterSku(chapterSku)?.FirstOrDefault(task => task.Sku == taskSku);
    public TBubbleTask? getCurrentBubbleTask() => getBubbleTask(mBubblesCurrentChapterSku, mBubblesCurrentTaskSku);
    public IReadOnlyList<TBubbleGauge>? getBubbleGaugesByChapterSku(string chapterSku) => mBubblesGauges.Data.GetValueOrDefault(chapterSku);

    public TBubbleGauge? getBubbleGauge(string chapterSku, string gaugeSku) =>
        getBubbleGaugesByChapterSku(chapterSku)?.FirstOrDefault(gauge => gauge.Sku == gaugeSku);

    /// <summary>The points of its claimed tasks.</summary>
    public int getBubbleCurrentPointsPerChapter(string chapterSku) =>
        getBubbleTasksByChapterSku(chapterSku)?.Where(task => mClaimedBubbleTasks.Contains(task.Sku)).Sum(static task => task.Points) ?? 0;

    /// <param name="update">Goes on to the next task.</param>
    public void setBubbleTaskClaimed(string taskSku, bool update)
    {
        if (!mClaimedBubbleTasks.Contains(taskSku)) mClaimedBubbleTasks.Add(taskSku);
        foreach (var mission in getBubbleMissionsByTaskSku(taskSku)) setStatus(E_CAN_BE_GRANTED, mission.Sku);
        if (update) __updateCurrentBubbleChapterAndBubbleTask();
    }

    public void setBubbleGaugeClaimed(string gaugeSku)
    {
        if (!mClaimedBubbleGauges.Contains(gaugeSku)) mClaimedBubbleGauges.Add(gaugeSku);
    }

    public void loadPersistenceBubbles(JsonObject? state)
    {
        if (state.Members("bubbles") is not { } bubbles) return;
        mClaimedBubbleTasks.Clear();
        mClaimedBubbleGauges.Clear();
        foreach (var (task, missions) in BubblesMissions) missions.loadPersistence(bubbles.Members("tasksProgress").Members(task));
        foreach (var sku in Skus(bubbles.Members("completedTasks"))) setBubbleTaskClaimed(sku, false);
        foreach (var sku in Skus(bubbles.Members("claimedGauges"))) setBubbleGaugeClaimed(sku);
        if (bubbles.Has("currentChapter")) mBubblesCurrentChapterSku = bubbles.Text("currentChapter");
        if (bubbles.Has("currentTask")) mBubblesCurrentTaskSku = bubbles.Text("currentTask");
        if (mBubblesCurrentTaskSku.Length == 0) mBubblesCurrentChapterSku = "";
        checkMissions(false);
        // The player has not begun yet.
        if (getBubbleChapter(mBubblesCurrentChapterSku) is { Prev: "" } && getCurrentBubbleTask() is { Prev: "" }
            && getBubbleMissionsByTaskSku(mBubblesCurrentTaskSku).All(mission => getCurrent(mission.Sku) < 1))
            TrackCurrentTask(TrackingStatesManager.eBubbleAction.Start);

        static IEnumerable<string> Skus(JsonObject? chapters) =>
            (chapters ?? []).SelectMany(static chapter => chapter.Value as JsonArray ?? []).Select(static sku => sku.AsText());
    }

    public IReadOnlyList<IMission> getBubbleMissionsByTaskSku(string taskSku) => BubblesMissions.GetValueOrDefault(taskSku)?.All ?? [];

    public eBubbleStatus getBubbleChapterStatus(string chapterSku)
    {
        if (getBubbleChapter(chapterSku) is not { } chapter) return E_UNKNOWN;
        if (chapter.Prev.Length > 0 && getBubbleChapterStatus(chapter.Prev) is not (eBubbleStatus.E_COMPLETED or E_CLAIMED)) return E_LOCKED;
        var tasks = getBubbleTasksByChapterSku(chapterSku) ?? [];
        return tasks.All(task => mClaimedBubbleTasks.Contains(task.Sku)) ? E_CLAIMED
            : tasks.All(task => IsDone(task.Sku)) ? eBubbleStatus.E_COMPLETED
            : eBubbleStatus.E_IN_PROGRESS;
    }

    /// <summary>A task opens when the one before is claimed.</summary>
    public eBubbleStatus getBubbleTaskStatus(string chapterSku, string taskSku)
    {
        if (getBubbleTask(chapterSku, taskSku) is not { } task) return E_UNKNOWN;
        var before = getBubbleChapter(chapterSku)?.Prev ?? "";
        if (task.Prev.Length > 0 ? !mClaimedBubbleTasks.Contains(task.Prev) : before.Length > 0 && getBubbleChapterStatus(before) != E_CLAIMED) return E_LOCKED;
        return mClaimedBubbleTasks.Contains(taskSku) ? E_CLAIMED : IsDone(taskSku) ? eBubbleStatus.E_COMPLETED : eBubbleStatus.E_IN_PROGRESS;
    }

    /// <summary>The first one that is not reached is in progress, those behind it are locked.</summary>
    public eBubbleStatus getBubbleGaugeStatus(string chapterSku, string gaugeSku)
    {
        var points = getBubbleCurrentPointsPerChapter(chapterSku);
        var isNext = true;
        foreach (var gauge in getBubbleGaugesByChapterSku(chapterSku) ?? [])
        {
            var status = mClaimedBubbleGauges.Contains(gauge.Sku) ? E_CLAIMED
                : points >= gauge.Points ? eBubbleStatus.E_COMPLETED
                : isNext ? eBubbleStatus.E_IN_PROGRESS
                : E_LOCKED;
            if (gauge.Sku == gaugeSku) return status;
            isNext = status is E_CLAIMED or eBubbleStatus.E_COMPLETED;
        }
        return E_UNKNOWN;
    }

    public int getBubbleGaugeMaxPointsPerChapterSku(string chapterSku) => getBubbleGaugesByChapterSku(chapterSku) is [.., var last] ? last.Points : 0;

    /// <summary>The last one that is open: for it the task's button leads somewhere.</summary>
    public IMission? CurrentMissionOf(string taskSku) =>
        getBubbleMissionsByTaskSku(taskSku).LastOrDefault(mission => getStatus(mission.Sku) == MissionStatus.eStatus.E_IN_PROGRESS);

    public bool areBubbleNotificationsByTask(string chapterSku, string taskSku) =>
        taskSku == mBubblesCurrentTaskSku && getBubbleTaskStatus(chapterSku, taskSku) == eBubbleStatus.E_IN_PROGRESS
            && PersistenceManager.Instance.SeenCurrentBubbleMission != taskSku;

    public bool areBubbleNotificationsByChapter(string chapterSku) =>
        getBubbleTaskStatus(chapterSku, mBubblesCurrentTaskSku) == eBubbleStatus.E_COMPLETED || gaugesCompletedByChapter(chapterSku);

    public bool gaugesCompletedByChapter(string chapterSku) =>
        getBubbleGaugesByChapterSku(chapterSku)?.Any(gauge => getBubbleGaugeStatus(chapterSku, gauge.Sku) == eBubbleStatus.E_COMPLETED) == true;

    /// <summary>Something can be claimed, or there is a task that the player has not seen.</summary>
    public bool areBubbleNotifications() => getBubbleChapters().Any(chapter => areBubbleNotificationsByChapter(chapter.Sku))
        || areBubbleNotificationsByTask(mBubblesCurrentChapterSku, mBubblesCurrentTaskSku);

    /// <summary>Work remains in the current chapter.</summary>
    public bool areBubbleTasksNotifications() =>
        getBubbleTasksByChapterSku(mBubblesCurrentChapterSku)
            ?.Any(task => getBubbleTaskStatus(mBubblesCurrentChapterSku, task.Sku) is eBubbleStatus.E_IN_PROGRESS or E_LOCKED) == true;

    private bool IsDone(string taskSku) => mClaimedBubbleTasks.Contains(taskSku)
        || !getBubbleMissionsByTaskSku(taskSku).Any(mission => getStatus(mission.Sku) == MissionStatus.eStatus.E_IN_PROGRESS);

    /// <summary>Only the current chapter counts, and one task after the other.</summary>
    private void CountForTasks(Progress progress)
    {
        var tasks = getBubbleTasksByChapterSku(mBubblesCurrentChapterSku)
            ?.Select(static task => task.Sku)
            .Where(sku => BubblesMissions.ContainsKey(sku) && !mClaimedBubbleTasks.Contains(sku))
            ?? [];
        foreach (var task in tasks.TakersOf(progress,
            task => getBubbleMissionsByTaskSku(task)
                .Where(mission => getStatus(mission.Sku) == MissionStatus.eStatus.E_IN_PROGRESS)
                .Select(mission => (mission.Count, getCurrent(mission.Sku)))).ToArray())
            BubblesMissions[task].Count(progress);
    }

    private static TRewardPack ToLookAt(string formula)
    {
        var rewards = RewardsParser.getRewards(formula, new RewardsParser.Option_Expanded());
        rewards.joinRewardsRuneTypes();
        return rewards;
    }

    /// <summary>The first one that is not claimed comes next, as on the server.</summary>
    private void __updateCurrentBubbleChapterAndBubbleTask()
    {
        if (getCurrentBubbleTask() is null) return;
        var next = getBubbleChapters().SelectMany(chapter => getBubbleTasksByChapterSku(chapter.Sku) ?? [])
            .FirstOrDefault(task => !mClaimedBubbleTasks.Contains(task.Sku));
        (mBubblesCurrentChapterSku, mBubblesCurrentTaskSku) = (next?.ChapterSku ?? "", next?.Sku ?? mBubblesCurrentTaskSku);
        if (next is not null) TrackCurrentTask(TrackingStatesManager.eBubbleAction.Start);
    }

    internal void TrackCurrentTask(TrackingStatesManager.eBubbleAction action, string gaugeSku = "") =>
        TrackingStatesManager.Instance.TrackBubbleTask(action, mBubblesCurrentChapterSku,
            mBubblesCurrentTaskSku, CurrentMissionOf(mBubblesCurrentTaskSku)?.Sku ?? "", gaugeSku);

    /// <summary>Each behind the one that it names. What the chain does not reach is left out.</summary>
    private static List<T> Chain<T>(IEnumerable<T> items, Func<T, string> sku, Func<T, string> prev)
    {
        var (rest, chain) = (items.ToList(), new List<T>());
        for (var at = rest.FindIndex(item => prev(item).Length == 0); at >= 0; at = rest.FindIndex(item => prev(item) == sku(chain[^1])))
        {
            chain.Add(rest[at]);
            rest.RemoveAt(at);
        }
        return chain;
    }
}
