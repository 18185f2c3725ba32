using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Missions;

/// <summary>Something to do, and what it pays.</summary>
public abstract record Mission(string Sku, string Rewards);

[Table("achievementsGameDefinitions", IsPartial = true)]
public sealed record Achievement(string Sku, string Rewards) : Mission(Sku, Rewards);

[Table("dailyMissionsDefinitions", IsPartial = true)]
public sealed record DailyMission(string Sku, string Rewards) : Mission(Sku, Rewards);

/// <summary>The tasks of the first weeks stand in chapters, one after the other.</summary>
[Table("bubblesChaptersDefinitions")]
public sealed record BubbleChapter(string Sku, string Prev = "", string Next = "");

[Table("bubblesTasksDefinitions")]
public sealed record BubbleTask(string Sku, string ChapterSku, int Points, string Rewards, string Prev = "", string Next = "");

[Table("bubblesGaugesDefinitions")]
public sealed record BubbleGauge(string Sku, string ChapterSku, int Points, string Rewards);
