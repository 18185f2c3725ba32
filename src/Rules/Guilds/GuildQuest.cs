using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;

namespace Stonewake.Rules.Guilds;

public enum eQuestType { E_GENERAL, E_CREATURES, E_COLLECTION, E_CURRENCIES, E_BATTLE }

public readonly record struct QuestPrice(string Currency, int Amount);

/// <param name="Amount">From when on it is paid.</param>
/// <param name="Prize">As the service wrote it.</param>
public sealed record QuestStep(int Amount, JsonNode? Prize)
{
    /// <summary>The same as a formula. It holds names with their amounts, or one or several goods with "type" and "amount".</summary>
    public string Rewards => string.Join(';', Prize is JsonArray goods ? goods.Select(Good)
        : Prize.Has("type") ? [Good(Prize)]
        : (Prize as JsonObject ?? []).Select(static good => $"{good.Key}:{good.Value.AsText()}"));

    private static string Good(JsonNode? good) => string.Create(CultureInfo.InvariantCulture, $"{good.Text("type")}:{good.Int("amount", 1)}");
}

/// <param name="Id">By which everybody counts it.</param>
/// <param name="Weight">What one of it counts in the whole quest.</param>
/// <param name="Steps">The smallest first.</param>
public sealed record QuestObjective(string Id, string Tab, MissionGoal Goal, int Weight, IReadOnlyList<QuestStep> Steps)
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
        Type = Enum.TryParse<eQuestType>("E_" + data.Text("questType"), out var type) ? type : eQuestType.E_GENERAL;
        (PurchasePrice, ActivationPrice, CancelPrice) = (Price("purchase"), Price("activation"), Price("cancel"));
        (SecondsToActivate, SecondsToComplete) = (Seconds("activation"), Seconds("completion"));
        (GuildLevel, MinMembers) = (Condition("guildLevel"), Condition("minMembers"));
        if (data.At("purchaseRange") is var range && range.Has("from") && range.Has("until"))
            (BuyFrom, BuyUntil) = (DateTime.UnixEpoch.AddMilliseconds(range.Long("from")), DateTime.UnixEpoch.AddMilliseconds(range.Long("until")));
        Objectives = [.. (json.At("goals").Members("objectives") ?? []).Select(static objective => Read(objective.Key, objective.Value)).OfType<QuestObjective>()];

        QuestPrice Price(string what) => new(data.At("prices").At(what).Text("currency"), data.At("prices").At(what).Int("amount"));
        int Seconds(string what) => data.At("times").At(what).Int("days") * 86400 + data.At("times").At(what).Int("hours") * 3600;
        int Condition(string what) =>
            (data.Items("conditions") ?? [])
                .Where(condition => condition.Text("conditionId") == what)
                .Select(static condition => condition.Int("value"))
                .LastOrDefault();
    }

    /// <summary>Nothing that it needs is missing.</summary>
    public bool IsWhole => Icon.Length > 0 && json.At("goals").Has("progression")
        && new[] { "purchase", "activation", "cancel" }.All(what => json.At("gameData").At("prices").At(what).Has("amount"))
        && new[] { "completion", "activation" }.All(what => json.At("gameData").At("times").At(what) is var time && time.Has("hours") && time.Has("days"));

    /// <summary>As the service sent it.</summary>
    public JsonNode Definition => json;
    public int Code => json.Int("code");
    public eQuestType Type { get; }

    /// <summary>The sku of its picture.</summary>
    public string Icon => (json.Members("icons")?.FirstOrDefault().Value).AsText();

    /// <summary>What it costs to choose it, what the members have to put together before it begins, and what it costs to call it off before that.</summary>
    public QuestPrice PurchasePrice { get; }
    public QuestPrice ActivationPrice { get; }
    public QuestPrice CancelPrice { get; }

    public IEnumerable<QuestPrice> Prices => [PurchasePrice, ActivationPrice, CancelPrice];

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

    /// <summary>In English for those to whom nobody has translated it.</summary>
    public string Name(string language) => json.At("eventDisplayName") is var names && names.Has(language) ? names.Text(language) : names.Text(English);

    public string Text(string language) => getTabForEvent(language).Text("text");

    /// <summary>Where a button below its text leads; empty if there is none.</summary>
    /// <param name="action">"OPEN_URL" or "GAME_LINK".</param>
    public string Link(string language, string action) =>
        (getTabForEvent(language).Items("buttons") ?? []).LastOrDefault(button => button.Text("action") == action).Text("param");

    /// <summary>Empty if that place gets nothing.</summary>
    /// <param name="bracket">How much of the quest was done, by its sku.</param>
    public string PrizeOf(string bracket, string tier) => json.At("goals").At("progression").At(bracket).Text(tier);

    /// <summary>A guild can choose it now.</summary>
    public bool Available(DateTime now) => !(now < BuyFrom || now > BuyUntil);

    /// <param name="counts">By the ids of the goals; none for a goal that cannot be counted, for which nobody waits.</param>
    public bool IsDone(Func<string, long?> counts) =>
        Counted(counts) is { Length: > 0 } goals && goals.All(static goal => goal.Count >= goal.Objective.Total);

    /// <summary>How much of it is done, in percent.</summary>
    public double Percentage(Func<string, long?> counts) =>
        Counted(counts) is { Length: > 0 } goals
            ? 100.0 * goals.Sum(static goal => Math.Min(goal.Count, goal.Objective.Total) * goal.Objective.Weight)
                / goals.Sum(static goal => (long)goal.Objective.Total * goal.Objective.Weight)
            : 0;

    private (QuestObjective Objective, long Count)[] Counted(Func<string, long?> counts) =>
        [.. Objectives.Select(objective => (objective, counts(objective.Id))).Where(static goal => goal.Item2 is not null).Select(static goal => (goal.objective, goal.Item2!.Value))];

    /// <summary>The goals that something which has happened moves on. Each gets the whole of it, however far it is.</summary>
    public IEnumerable<QuestObjective> TakersOf(Progress progress, Func<MissionGoal, MissionCount?> countOf) =>
        Objectives.Where(objective => countOf(objective.Goal)?.meetRequirements(progress) == true);

    private JsonNode? getTabForEvent(string language) => json.At("tabs") is var tabs && tabs.Has(language) ? tabs.At(language).At(OnlyTab) : tabs.At(English).At(OnlyTab);

    /// <summary>None for a goal that nobody can read: the others can still be reached.</summary>
    private static QuestObjective? Read(string id, JsonNode? json)
    {
        if (json is not JsonObject goal || goal.Text("tab").Length == 0 || goal.Text("type").Length == 0) return null;
        var steps = (goal.Members("rewards") ?? [])
            .Where(static step => int.TryParse(step.Key, CultureInfo.InvariantCulture, out _))
            .Select(static step => new QuestStep(int.Parse(step.Key, CultureInfo.InvariantCulture), step.Value))
            .OrderBy(static step => step.Amount)
            .ToArray();
        if (steps.Length == 0) return null;
        try
        {
            return new(id, goal.Text("tab"), MissionGoal.Read(goal) with { Amount = steps[^1].Amount }, Math.Max(1, goal.Int("weight", 1)), steps);
        }
        catch (FormatException)
        {
            return null;
        }
    }
}

[Table("guildsQuestIconDefinitions")]
public sealed record QuestIcon(string Sku, [Names("UI/Assets/Guild Quests/{0}")] string Icon);
