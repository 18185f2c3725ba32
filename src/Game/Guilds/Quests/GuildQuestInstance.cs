using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>A quest that the guild has chosen, as the server last described it.</summary>
public sealed class GuildQuestInstance
{
    public enum QuestInstanceState
    {
        /// <summary>Its price is being put together.</summary>
        PENDING,
        STARTED, CANCELLED, COMPLETED, EXPIRED,
    }

    private readonly long[] counts;
    private readonly HashSet<string> granted;
    private readonly long purchasedAt, startedAt;

    internal GuildQuestInstance(JsonNode json, GuildQuest quest)
    {
        var (chosen, progress) = (json.Members("gameData"), json.Members("progress"));
        (Quest, Id, Slot, PurchasedBy) = (quest, json.Text("questId"), chosen.Int("slot"), chosen.Text("purchasedBy"));
        State = Enum.TryParse<QuestInstanceState>(json.Text("status"), out var state) ? state : QuestInstanceState.EXPIRED;
        (purchasedAt, startedAt, FinishedAt) = (chosen.Long("purchasedAt"), json.Long("startedAt"), json.Long("finishedAt"));
        counts = [.. (progress.Items("missionProgress") ?? []).Select(static count => count.AsLong())];
        granted = [.. (progress.Items("rewardedProgress") ?? []).Select(static step => step.AsText())];
        Ranking = Read(progress.Items("ranking"), "score");
        Contributions = Read(json.Items("contributions"), "amount");

        static IReadOnlyList<(string, long)> Read(JsonArray? list, string value) => [.. (list ?? []).Select(entry => (entry.Text("uid"), entry.Long(value)))];
    }

    public string Id { get; }
    public GuildQuest Quest { get; }
    public QuestInstanceState State { get; }

    /// <summary>From 1.</summary>
    public int Slot { get; }
    public string PurchasedBy { get; }

    /// <summary>Milliseconds since 1970.</summary>
    public long FinishedAt { get; }

    /// <summary>Who did most comes first.</summary>
    public IReadOnlyList<(string UserId, long Score)> Ranking { get; }
    public IReadOnlyList<(string UserId, long Amount)> Contributions { get; }

    public bool IsOpen => State is QuestInstanceState.PENDING or QuestInstanceState.STARTED;
    public bool IsOver => State is QuestInstanceState.COMPLETED or QuestInstanceState.EXPIRED;
    public double Percentage => Quest.Percentage(counts);

    /// <summary>What still has to be put in before it begins.</summary>
    public int Missing => (int)Math.Max(0, Quest.Activation.Amount - Contributions.Sum(static giver => giver.Amount));

    public int OwnContribution => (int)Contributions.Where(static giver => giver.UserId == ManagerGuilds.OwnId).Sum(static giver => giver.Amount);

    /// <summary>From 1; 0 for somebody who did nothing.</summary>
    public int OwnPlace =>
        1 + Ranking.Index().Where(static helper => helper.Item.UserId == ManagerGuilds.OwnId).Select(static helper => helper.Index).DefaultIfEmpty(-1).First();

    /// <summary>Until its price, its goals or its rewards are out of reach.</summary>
    public double SecondsLeft => State switch
    {
        QuestInstanceState.PENDING => purchasedAt / 1000.0 + Quest.SecondsToActivate,
        QuestInstanceState.STARTED => startedAt / 1000.0 + Quest.SecondsToComplete,
        _ => FinishedAt / 1000.0 + ManagerGuilds.getThis().TimeRewardableAfterExpired,
    } - TimeUtils.NowServerDouble;

    public long CountOf(int objective) => counts[objective];
    public bool IsGranted(int objective, int step) => granted.Contains($"{objective}_{step}");
    public bool CanBeGranted(int objective, int step) => counts[objective] >= Quest.Objectives[objective].Steps[step].Amount && !IsGranted(objective, step);

    public bool HasMissionsRewards =>
        Quest.Objectives.Index().Any(objective => objective.Item.Steps.Index().Any(step => CanBeGranted(objective.Index, step.Index)));

    public bool HasPlaceReward => IsOver && OwnPlace > 0 && !IsPlaceRewarded && PlaceReward.Length > 0;
    public bool IsPlaceRewarded => granted.Contains("place");

    /// <summary>What the player would get now.</summary>
    public string PlaceReward => DefinitionsManager.SharedInstance.PrizeOf(Quest, Percentage, OwnPlace, Ranking.Count);
}
