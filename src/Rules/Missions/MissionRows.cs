using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Missions;

/// <summary>Something to do, and what it pays.</summary>
/// <param name="Group">Missions of a group are shown one after the other.</param>
/// <param name="Trigger">What the player needs before he sees it, like "minAvatarLevel:10,regionUnlocked:region_0001".</param>
public abstract record Mission(string Sku, string Group, int Order, MissionGoal Goal, string Rewards, string Shortcut, string Trigger)
{
    public int MinAvatarLevel => Needs("minAvatarLevel").Select(static level => DefinitionNode.ParseValue(level, 0)).DefaultIfEmpty().Max();

    /// <summary>All of them have to be open. It belongs to the first one.</summary>
    public IReadOnlyList<string> Regions => [.. Needs("regionUnlocked")];

    private IEnumerable<string> Needs(string what) =>
        Trigger.Split(',').Select(static one => one.Split(':')).Where(one => one.Length == 2 && one[0] == what).Select(static one => one[1]);
}

[Table("achievementsGameDefinitions")]
public sealed record Achievement(string Sku, string Group, int Order, MissionGoal Goal,
    string Rewards, [Names("shortcut")] string Shortcut = "", string Trigger = "", bool Tutorial = false)
    : Mission(Sku, Group, Order, Goal, Rewards, Shortcut, Trigger);

/// <param name="AvatarLevel">For players from one level to another, like "1-9".</param>
[Table("dailyMissionsDefinitions")]
public sealed record DailyMission(string Sku, string Group, int Order, MissionGoal Goal, string Rewards,
    [Names("shortcut")] string Shortcut = "", string Trigger = "", string AvatarLevel = "", bool Tutorial = false)
    : Mission(Sku, Group, Order, Goal, Rewards, Shortcut, Trigger)
{
    /// <summary>The day's errands are chosen by the level at which the player began it.</summary>
    public bool IsFor(int level) =>
        AvatarLevel.Split('-') is not [var from, var to] || DefinitionNode.ParseValue(from, 0) <= level && level <= DefinitionNode.ParseValue(to, int.MaxValue);
}

/// <summary>A part of a task of the first weeks, which is paid as a whole.</summary>
[Table("bubblesMissionsDefinitions")]
public sealed record BubbleMission(string Sku, [Column("taskSku"), Names(typeof(BubbleTask))] string Group, int Order, MissionGoal Goal,
    [Names("shortcut")] string Shortcut = "", string Trigger = "")
    : Mission(Sku, Group, Order, Goal, "", Shortcut, Trigger);

/// <summary>The tasks of the first weeks stand in chapters, one after the other.</summary>
[Table("bubblesChaptersDefinitions")]
public sealed record BubbleChapter(string Sku, [Names(typeof(BubbleChapter))] string Prev = "", [Names(typeof(BubbleChapter))] string Next = "");

[Table("bubblesTasksDefinitions")]
public sealed record BubbleTask(string Sku, [Names(typeof(BubbleChapter))] string ChapterSku, int Points, string Rewards,
    [Names(typeof(BubbleTask))] string Prev = "", [Names(typeof(BubbleTask))] string Next = "");

[Table("bubblesGaugesDefinitions")]
public sealed record BubbleGauge(string Sku, [Names(typeof(BubbleChapter))] string ChapterSku, int Points, string Rewards);

public static class BubbleTasks
{
    /// <summary>The tasks of a chapter, one after the other. What the chain does not reach is left out.</summary>
    public static IEnumerable<BubbleTask> Chain(this Table<BubbleTask> tasks, string chapter)
    {
        var left = tasks.Count;
        for (var task = After(""); task is not null && left-- > 0; task = After(task.Sku)) yield return task;

        BubbleTask? After(string sku) => tasks.FirstOrDefault(row => row.ChapterSku == chapter && row.Prev == sku);
    }
}
