namespace Stonewake.Game.Missions;

/// <summary>The bubbles: chapters of tasks, one after the other, and gauges that fill with the points of claimed tasks.</summary>
public sealed partial class MissionsManager
{
    public sealed record TBubbleChapter(string Sku, string Prev, string Next);

    public sealed record TBubbleTask(string Sku, string ChapterSku, string RewardsStr, int Points, string Prev, string Next)
    {
        /// <summary>Rolled once; null when there are none.</summary>
        public TRewardPack? RewardsToCollect => field ??= RewardsStr.Length > 0 ? RewardsParser.getRewards(RewardsStr) : null;
    }

    public sealed record TBubbleGauge(string Sku, string ChapterSku, string RewardsStr, int Points)
    {
        public TRewardPack? RewardsToCollect => field ??= RewardsStr.Length > 0 ? RewardsParser.getRewards(RewardsStr) : null;
    }

    private readonly List<string> mClaimedBubbleTasks = [], mClaimedBubbleGauges = [];
    private ContentData<List<TBubbleChapter>> mBubblesChapters = null!;
    private ContentData<Dictionary<string, List<TBubbleTask>>> mBubblesTasks = null!;
    private ContentData<Dictionary<string, List<TBubbleGauge>>> mBubblesGauges = null!;
    private string mBubblesCurrentChapterSku = "", mBubblesCurrentTaskSku = "";

    public IReadOnlyList<string> ClaimedBubbleTasks => mClaimedBubbleTasks;
    public IReadOnlyList<string> ClaimedBubbleGauges => mClaimedBubbleGauges;

    public void addContentCategories()
    {
        mBubblesChapters = GameContentManager.Instance.addContent<List<TBubbleChapter>>(static (string category, ref List<TBubbleChapter> content) =>
            content = Chain(Rows(category).Select(static row => new TBubbleChapter(row.sku, row.Get("prev"), row.Get("next"))), static chapter => chapter.Sku, static chapter => chapter.Prev), "Content/bubblesChaptersDefinitions");
        mBubblesTasks = GameContentManager.Instance.addContent<Dictionary<string, List<TBubbleTask>>>(static (string category, ref Dictionary<string, List<TBubbleTask>> content) =>
            content = Claimable(category).Select(static row => new TBubbleTask(row.sku, row.Get("chapterSku"), row.Get("rewards"), row.GetAsInt("points"), row.Get("prev"), row.Get("next")))
                .GroupBy(static task => task.ChapterSku).ToDictionary(static chapter => chapter.Key, static chapter => Chain(chapter, static task => task.Sku, static task => task.Prev)), "Content/bubblesTasksDefinitions");
        mBubblesGauges = GameContentManager.Instance.addContent<Dictionary<string, List<TBubbleGauge>>>(static (string category, ref Dictionary<string, List<TBubbleGauge>> content) =>
            content = Claimable(category).Select(static row => new TBubbleGauge(row.sku, row.Get("chapterSku"), row.Get("rewards"), row.GetAsInt("points")))
                .GroupBy(static gauge => gauge.ChapterSku).ToDictionary(static chapter => chapter.Key, static chapter => chapter.OrderBy(static gauge => gauge.Points).ToList()), "Content/bubblesGaugesDefinitions");
    }

    public string getCurrentBubbleChapterSku() => mBubblesCurrentChapterSku;
    public string getCurrentBubbleTaskSku() => mBubblesCurrentTaskSku;
    public IReadOnlyList<TBubbleChapter> getBubbleChapters() => mBubblesChapters.Data;
    public TBubbleChapter? getBubbleChapter(string chapterSku) => mBubblesChapters.Data.Find(chapter => chapter.Sku == chapterSku);
    public IReadOnlyList<TBubbleTask>? getBubbleTasksByChapterSku(string chapterSku) => mBubblesTasks.Data.GetValueOrDefault(chapterSku);
    public TBubbleTask? getBubbleTask(string chapterSku, string taskSku) => getBubbleTasksByChapterSku(chapterSku)?.FirstOrDefault(task => task.Sku == taskSku);
    public IReadOnlyList<TBubbleGauge>? getBubbleGaugesByChapterSku(string chapterSku) => mBubblesGauges.Data.GetValueOrDefault(chapterSku);
    public TBubbleGauge? getBubbleGauge(string chapterSku, string gaugeSku) => getBubbleGaugesByChapterSku(chapterSku)?.FirstOrDefault(gauge => gauge.Sku == gaugeSku);

    /// <summary>The points of its claimed tasks.</summary>
    public int getBubbleCurrentPointsPerChapter(string chapterSku) => getBubbleTasksByChapterSku(chapterSku)?.Where(task => mClaimedBubbleTasks.Contains(task.Sku)).Sum(static task => task.Points) ?? 0;

    /// <param name="update">Goes on to the next task.</param>
    public void setBubbleTaskClaimed(string taskSku, bool update)
    {
        if (!mClaimedBubbleTasks.Contains(taskSku)) mClaimedBubbleTasks.Add(taskSku);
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
        foreach (var sku in Skus(bubbles.Members("completedTasks"))) setBubbleTaskClaimed(sku, false);
        foreach (var sku in Skus(bubbles.Members("claimedGauges"))) setBubbleGaugeClaimed(sku);
        if (bubbles.Has("currentChapter")) mBubblesCurrentChapterSku = bubbles.Text("currentChapter");
        if (bubbles.Has("currentTask")) mBubblesCurrentTaskSku = bubbles.Text("currentTask");
        if (mBubblesCurrentTaskSku.Length == 0) mBubblesCurrentChapterSku = "";

        static IEnumerable<string> Skus(JsonObject? chapters) => (chapters ?? []).SelectMany(static chapter => chapter.Value as JsonArray ?? []).Select(static sku => sku.AsText());
    }

    private void __updateCurrentBubbleChapterAndBubbleTask()
    {
        if (getBubbleChapter(mBubblesCurrentChapterSku) is not { } chapter || getBubbleTask(chapter.Sku, mBubblesCurrentTaskSku) is not { } task) return;
        if (task.Next.Length > 0) mBubblesCurrentTaskSku = task.Next;
        else
        {
            mBubblesCurrentChapterSku = chapter.Next;
            if (getBubbleTasksByChapterSku(chapter.Next) is [var first, ..]) mBubblesCurrentTaskSku = first.Sku;
        }
    }

    private static List<DefinitionNode> Rows(string category) => DefinitionsManager.SharedInstance.GetDefinitionsList(category);
    private static IEnumerable<DefinitionNode> Claimable(string category) => Rows(category).Where(static row => row.Has("chapterSku") && row.Has("points") && row.Has("rewards"));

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
