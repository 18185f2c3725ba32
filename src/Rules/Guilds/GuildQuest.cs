using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;

namespace Stonewake.Rules.Guilds;

public enum eQuestType { GENERAL, CREATURES, COLLECTION, CURRENCIES, BATTLE }

public readonly record struct QuestPrice(string Currency, int Amount);

/// <param name="Amount">From when on it is paid.</param>
public sealed record QuestStep(int Amount, string Rewards);

/// <param name="Weight">What one of it counts in the whole quest.</param>
public sealed record QuestObjective(MissionGoal Goal, double Weight, IReadOnlyList<QuestStep> Steps)
{
    public int Total => Steps[^1].Amount;
}

/// <summary>A task for a whole guild, as the guild service describes it.</summary>
public sealed class GuildQuest
{
    private const string English = "en", OnlyTab = "0";

    private readonly JsonNode json;

    public GuildQuest(JsonNode json)
    {
        var data = json.At("gameData");
        this.json = json;
        Type = Enum.TryParse<eQuestType>(data.Text("questType"), out var type) ? type : eQuestType.GENERAL;
        (Purchase, Activation, Cancel) = (Price("purchase"), Price("activation"), Price("cancel"));
        (SecondsToActivate, SecondsToComplete) = (Seconds("activation"), Seconds("completion"));
        (GuildLevel, MinMembers) = (Condition("guildLevel"), Condition("minMembers"));
        if (data.At("purchaseRange") is var range && range.Has("from") && range.Has("until"))
            (BuyFrom, BuyUntil) = (DateTime.UnixEpoch.AddMilliseconds(range.Long("from")), DateTime.UnixEpoch.AddMilliseconds(range.Long("until")));
        Objectives = [.. (json.At("goals").Items("objectives") ?? []).Select(static objective => Read(objective!))];

        QuestPrice Price(string what) => new(data.At("prices").At(what).Text("currency"), data.At("prices").At(what).Int("amount"));
        int Seconds(string what) => data.At("times").At(what).Int("days") * 86400 + data.At("times").At(what).Int("hours") * 3600;
        int Condition(string what) =>
            (data.Items("conditions") ?? [])
                .Where(condition => condition.Text("conditionId") == what)
                .Select(static condition => condition.Int("value"))
                .LastOrDefault();
    }

    /// <summary>As the service sent it.</summary>
    public JsonNode Definition => json;
    public int Code => json.Int("code");
    public eQuestType Type { get; }

    /// <summary>The sku of its picture.</summary>
    public string Icon => (json.Members("icons")?.FirstOrDefault().Value).AsText();

    /// <summary>What it costs to choose it, what the members have to put together before it begins, and what it costs to call it off before that.</summary>
    public QuestPrice Purchase { get; }
    public QuestPrice Activation { get; }
    public QuestPrice Cancel { get; }

    public int SecondsToActivate { get; }
    public int SecondsToComplete { get; }

    /// <summary>Between these moments a guild can choose it; without them always.</summary>
    public DateTime? BuyFrom { get; }
    public DateTime? BuyUntil { get; }

    /// <summary>It is there for some days only.</summary>
    public bool IsLimited => BuyFrom > DateTime.UnixEpoch && BuyUntil > DateTime.UnixEpoch;

    public double Sort => json.At("gameData").Number("sort");

    /// <summary>What a guild needs for it; 0 if it needs nothing.</summary>
    public int GuildLevel { get; }
    public int MinMembers { get; }

    public IReadOnlyList<QuestObjective> Objectives { get; }

    /// <summary>Everything that its steps pay.</summary>
    public string AllRewards => string.Join(';', Objectives.SelectMany(static objective => objective.Steps).Select(static step => step.Rewards));

    /// <summary>In English for those to whom nobody has translated it.</summary>
    public string Name(string language) => json.At("eventDisplayName") is var names && names.Has(language) ? names.Text(language) : names.Text(English);

    public string Text(string language) => Page(language).Text("text");

    /// <summary>Where a button below its text leads; empty if there is none.</summary>
    /// <param name="action">"OPEN_URL" or "GAME_LINK".</param>
    public string Link(string language, string action) =>
        (Page(language).Items("buttons") ?? []).LastOrDefault(button => button.Text("action") == action).Text("param");

    /// <summary>Empty if that place gets nothing.</summary>
    /// <param name="bracket">How much of the quest was done, by its sku.</param>
    public string PrizeOf(string bracket, string tier) => json.At("goals").At("progression").At(bracket).Text(tier);

    /// <summary>A guild can choose it now.</summary>
    public bool IsAvailable(DateTime now) => !(now < BuyFrom || now > BuyUntil);

    public bool IsDone(IReadOnlyList<long> counts) => Objectives.Index().All(objective => counts[objective.Index] >= objective.Item.Total);

    /// <summary>How much of it is done, in percent.</summary>
    public double Percentage(IReadOnlyList<long> counts) =>
        100 * Objectives.Index().Sum(objective => Math.Min(counts[objective.Index],
            objective.Item.Total) * objective.Item.Weight) / Objectives.Sum(static objective => objective.Total * objective.Weight);

    private JsonNode? Page(string language) => json.At("tabs") is var tabs && tabs.Has(language) ? tabs.At(language).At(OnlyTab) : tabs.At(English).At(OnlyTab);

    private static QuestObjective Read(JsonNode json)
    {
        var steps = (json.Items("steps") ?? []).Select(static step => new QuestStep(step.Int("amount"), step.Text("rewards"))).ToArray();
        return new(MissionGoal.Read(json.Members("goal")!) with { Amount = steps[^1].Amount }, json.Number("weight", 1), steps);
    }
}

[Table("guildsQuestIconDefinitions")]
public sealed record QuestIcon(string Sku, string Icon);
