using System.Text.Json.Nodes;
using Stonewake.Rules.Chance;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Actions;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Server.Players;

/// <summary>The quests of a guild: what has been put together for them, and what the player and the others have done.</summary>
internal sealed class HallQuests(ServerPlayer player, Hall hall)
{
    public const string Pending = "PENDING", Started = "STARTED", Completed = "COMPLETED", Expired = "EXPIRED", Cancelled = "CANCELLED";

    /// <summary>
    /// Hours in which the others put the whole price together, and the part of the goals that they reach. Who has half an hour a day adds
    /// about a quarter: some quests are finished, and more by whoever cares for one.
    /// </summary>
    private const double HoursToFill = 12, LeastOfOthers = 0.65, MostOfOthers = 1;

    private const string Source = "qst";

    private TimeSpan Rewardable => TimeSpan.FromSeconds(player.Content.Guilds.At("configs").Int("timeRewardableAfterExpiredSeconds"));

    private JsonObject All => hall.Group("quests");
    private Lot Lot => hall.Lot.Of("quests");

    /// <summary>How often each quest was finished.</summary>
    private JsonObject Finished => hall.Group("questsFinished");

    public JsonObject? Find(string id) => All.Members(id);
    public GuildQuest? DefinitionOf(JsonObject quest) => player.Content.Quest(quest.Int("code"));

    /// <summary>Changes with whatever members may want to see.</summary>
    public int Version => hall.Json.Members("versions").Int("QUESTS")
        + All.Sum(quest => DefinitionOf((JsonObject)quest.Value!) is { } definition ? ReachedSteps((JsonObject)quest.Value!, definition) : 0);

    public int? FreePlace => Enumerable.Range(1, player.Content.Table<TProgressionNode>().LastOrDefault(node => node.Level <= hall.Level)?.Slots ?? 1)
        .Where(place => !Open.Any(quest => quest.Int("slot") == place)).Select(static place => (int?)place).FirstOrDefault();

    private IEnumerable<JsonObject> Open =>
        All.Select(static quest => (JsonObject)quest.Value!).Where(static quest => quest.Text("status") is Pending or Started);

    public bool IsOpen(eQuestType type) => Open.Any(quest => DefinitionOf(quest)?.Type == type);
    public bool Allows(GuildQuest quest, DateTime at) => quest.IsAvailable(at) && hall.Level >= quest.GuildLevel && hall.Members.Count >= quest.MinMembers;

    /// <summary>Whoever leads from now on has chosen nothing before.</summary>
    public void ChangeLeader(DateTime at)
    {
        foreach (var place in player.Content.Table<TProgressionNode>().Select(static node => node.Slots).Distinct())
            hall.Group("questPlaces")[Text(place)] = at.Ticks;
    }

    public JsonObject Choose(GuildQuest quest, int place, long by, DateTime at)
    {
        var number = hall.Json.Int("lastQuest") + 1;
        hall.Json["lastQuest"] = number;
        var made = new JsonObject
        {
            ["id"] = $"{hall.Id}-{number}", ["code"] = quest.Code, ["status"] = Pending, ["slot"] = place, ["purchasedAt"] = at.Ticks, ["purchasedBy"] = by
        };
        All[made.Text("id")] = made;
        hall.Change("QUESTS");
        return made;
    }

    /// <returns>How much of it was still wanted.</returns>
    public int Contribute(JsonObject quest, int amount)
    {
        var taken = Math.Clamp(Missing(quest, player.UtcNow), 0, amount);
        quest["contributed"] = quest.Int("contributed") + taken;
        hall.Change("QUESTS");
        if (Missing(quest, player.UtcNow) < 1) Begin(quest, player.UtcNow);
        return taken;
    }

    /// <summary>Who has put something in gets it back by letter.</summary>
    public void Close(JsonObject quest, string status, DateTime at)
    {
        GiveBack(quest);
        quest["status"] = status;
        quest["finishedAt"] = at.Ticks;
        hall.Group("questPlaces")[quest.Text("slot")] = at.Ticks;
        hall.Change("QUESTS");
    }

    /// <summary>The player leaves. What he has put in, and what waits for him, comes by letter.</summary>
    public void SayGoodbye()
    {
        foreach (var quest in All.Select(static quest => (JsonObject)quest.Value!))
        {
            GiveBack(quest);
            SendUnclaimed(quest);
        }
    }

    /// <summary>The player has come in. What was reached without him pays those who were there.</summary>
    public void Welcome()
    {
        foreach (var quest in All.Select(static quest => (JsonObject)quest.Value!)) ClaimSteps(quest);
    }

    public void ForgetFuture(DateTime now)
    {
        foreach (var quest in All.Select(static quest => (JsonObject)quest.Value!))
            foreach (var moment in (string[])["purchasedAt", "startedAt", "finishedAt"]) Hall.Bring(quest, moment, now.Ticks);
        var places = hall.Group("questPlaces");
        foreach (var place in places.Select(static place => place.Key).ToArray()) Hall.Bring(places, place, now.Ticks);
    }

    /// <summary>What has happened until now. Where townsfolk lead, they choose quests.</summary>
    /// <param name="last">The last look.</param>
    public void LiveUntil(DateTime last, DateTime now)
    {
        // What was over before nobody can see any more.
        if (now - last > Rewardable) last = now - Rewardable;
        foreach (var quest in All.Select(static quest => (JsonObject)quest.Value!).ToArray()) Settle(quest, now);
        if (hall.LeaderId != player.Uid)
            while (FreePlace is { } place && ChooseForAll(place, last, now) is { } chosen) Settle(chosen, now);
        foreach (var (id, value) in All.ToArray())
            if (value is JsonObject quest && quest.Has("finishedAt") && now - TimeOf(quest, "finishedAt") > Rewardable)
            {
                if (ScoreOf(quest) > 0) SendUnclaimed(quest);
                All.Remove(id);
            }
    }

    /// <summary>The player has done something.</summary>
    public static void Count(JsonObject quests, in Progress progress, ServerPlayer player)
    {
        foreach (var (_, value) in quests)
            if (value is JsonObject quest && quest.Text("status") == Started && player.Content.Quest(quest.Int("code")) is { } definition
                && player.UtcNow < TimeOf(quest, "startedAt").AddSeconds(definition.SecondsToComplete))
                progress.AddTo(TreeOf(quest));
    }

    /// <summary>What a reached step pays; empty if it is not reached or was paid.</summary>
    public string Claim(JsonObject quest, int objective, int step)
    {
        if (DefinitionOf(quest) is not { } definition || definition.Objectives.ElementAtOrDefault(objective)?.Steps.ElementAtOrDefault(step) is not { } reached)
            return "";
        if (Counts(quest, definition)[objective] < reached.Amount || !Once(quest, $"{objective}_{step}")) return "";
        return reached.Rewards;
    }

    /// <summary>What the player's place pays when a quest is over; empty if he gets nothing, or has it.</summary>
    public string ClaimPlace(JsonObject quest)
    {
        if (quest.Text("status") is not (Completed or Expired) || DefinitionOf(quest) is not { } definition) return "";
        var ranking = Ranking(quest, definition);
        var place = 1 + ranking.FindIndex(helper => helper.Uid == player.Uid);
        return place > 0 && Once(quest, "place")
            ? player.Content.Tables.PrizeOf(definition, definition.Percentage(Counts(quest, definition)), place, ranking.Count)
            : "";
    }

    public JsonObject Describe() => new()
    {
        ["quests"] = new JsonArray([.. DescribeEach().Select(static quest => quest.Json)]), ["finished"] = Finished.DeepClone()
    };

    /// <summary>Lists of them, by the code of what was chosen.</summary>
    public JsonObject DescribeByCode() => new(DescribeEach().GroupBy(static quest => quest.Code, static quest => quest.Json)
        .Select(static kind => KeyValuePair.Create(Text(kind.Key), (JsonNode?)new JsonArray([.. kind]))));

    private IEnumerable<(int Code, JsonNode Json)> DescribeEach()
    {
        foreach (var (id, value) in All)
        {
            if (value is not JsonObject quest || DefinitionOf(quest) is not { } definition) continue;
            yield return (definition.Code, new JsonObject
            {
                ["questId"] = id, ["questDefinitionId"] = definition.Code, ["status"] = quest.Text("status"),
                ["startedAt"] = Milliseconds(quest, "startedAt"), ["finishedAt"] = Milliseconds(quest, "finishedAt"),
                ["gameData"] = new JsonObject
                {
                    ["slot"] = quest.Int("slot"), ["purchasedAt"] = Milliseconds(quest, "purchasedAt"), ["purchasedBy"] = quest.Text("purchasedBy")
                },
                ["progress"] = new JsonObject
                {
                    ["missionProgress"] = new JsonArray([.. Counts(quest, definition).Select(static count => (JsonNode)count)]),
                    ["rewardedProgress"] = quest["granted"]?.DeepClone() ?? new JsonArray(),
                    ["ranking"] = new JsonArray([.. Ranking(quest, definition)
                        .Select(static helper => new JsonObject { ["uid"] = Text(helper.Uid), ["score"] = helper.Score })]),
                },
                ["contributions"] = new JsonArray([.. Contributions(quest, definition)
                    .Select(static giver => new JsonObject { ["uid"] = Text(giver.Uid), ["amount"] = giver.Amount })]),
            });
        }
    }

    public int Missing(JsonObject quest, DateTime at) =>
        DefinitionOf(quest) is { } definition ? definition.Activation.Amount - quest.Int("contributed") - OthersGave(quest, definition, at) : 0;

    private void GiveBack(JsonObject quest)
    {
        if (quest.Text("status") != Pending || quest.Int("contributed") is not (> 0 and var paid) || DefinitionOf(quest) is not { } definition) return;
        Letters.Add(player, Source, definition.Activation.Currency, paid);
        quest.Remove("contributed");
    }

    private void SendUnclaimed(JsonObject quest)
    {
        if (quest.Text("status") != Cancelled)
            Claims.Roll(player, string.Join(';', ClaimSteps(quest).Append(ClaimPlace(quest)).Where(static claim => claim.Length > 0)), Source, byLetter: true);
    }

    private void Settle(JsonObject quest, DateTime now)
    {
        if (DefinitionOf(quest) is not { } definition) return;
        var chosen = TimeOf(quest, "purchasedAt");
        if (quest.Text("status") == Pending)
        {
            var full = chosen.AddHours(HoursToFill * (1 - (double)quest.Int("contributed") / definition.Activation.Amount));
            if (hall.Townsfolk.Any() && full <= now) Begin(quest, full);
            else if (chosen.AddSeconds(definition.SecondsToActivate) is var end && end <= now) Close(quest, Expired, end);
        }
        if (quest.Text("status") != Started) return;
        var over = TimeOf(quest, "startedAt").AddSeconds(definition.SecondsToComplete);
        var at = now < over ? now : over;
        var isDone = definition.IsDone(Counts(quest, definition, at));
        if (!isDone && now < over) return;
        Close(quest, isDone ? Completed : Expired, at);
        if (isDone) Finished[Text(definition.Code)] = Finished.Int(Text(definition.Code)) + 1;
        hall.Tell(at, 0, GuildMessages.QUEST_ENDED, definition.Name(player.Language));
    }

    private void Begin(JsonObject quest, DateTime at)
    {
        quest["status"] = Started;
        quest["startedAt"] = at.Ticks;
        hall.Change("QUESTS");
        hall.Tell(at, 0, GuildMessages.QUEST_STARTED);
    }

    /// <summary>The leader sleeps over it.</summary>
    private JsonObject? ChooseForAll(int place, DateTime last, DateTime now)
    {
        var lot = Lot.Of(hall.Json.Int("lastQuest"));
        var free = hall.Group("questPlaces").Has(Text(place))
            ? new DateTime(hall.Group("questPlaces").Long(Text(place)), DateTimeKind.Utc)
            : last.AddDays(-0.5 - lot.Of("before").Share);
        var at = free.AddHours(3 + 9 * lot.Of("pause").Share);
        if (at > now) return null;
        var fitting = player.Content.Quests.Where(quest => Allows(quest, at) && !IsOpen(quest.Type)).ToArray();
        return fitting.Length == 0 ? null : Choose(lot.Any(fitting), place, hall.LeaderId, at < last.AddDays(-1) ? last.AddDays(-1) : at);
    }

    private long[] Counts(JsonObject quest, GuildQuest definition) =>
        Counts(quest, definition, quest.Has("finishedAt") ? TimeOf(quest, "finishedAt") : player.UtcNow);

    /// <summary>For each goal how often it has been done, by the player and the others together.</summary>
    private long[] Counts(JsonObject quest, GuildQuest definition, DateTime at) =>
        [.. definition.Objectives.Select((objective, number) => Own(quest, objective) + (long)(objective.Total * OthersDo(quest, definition, number, at)))];

    private long Own(JsonObject quest, QuestObjective objective) =>
        player.Content.CountOf(objective.Goal)?.Count(quest["progress"], new MissionPlayer(player)) ?? 0;

    /// <summary>The part of a goal that the others have done.</summary>
    private double OthersDo(JsonObject quest, GuildQuest definition, int objective, DateTime at)
    {
        if (!quest.Has("startedAt") || !hall.Townsfolk.Any()) return 0;
        var share = LeastOfOthers + (MostOfOthers - LeastOfOthers) * Lot.Of(quest.Text("id")).Of(objective).Share;
        return share * Math.Clamp((at - TimeOf(quest, "startedAt")).TotalSeconds / definition.SecondsToComplete, 0, 1);
    }

    private int OthersGave(JsonObject quest, GuildQuest definition, DateTime at) =>
        hall.Townsfolk.Any() ? (int)(definition.Activation.Amount * Math.Clamp((at - TimeOf(quest, "purchasedAt")).TotalHours / HoursToFill, 0, 1)) : 0;

    private long ScoreOf(JsonObject quest) => DefinitionOf(quest) is { } definition
        ? (long)Math.Ceiling(definition.Objectives.Sum(objective => Math.Min(Own(quest, objective), objective.Total) * objective.Weight))
        : 0;

    private List<(long Uid, long Score)> Ranking(JsonObject quest, GuildQuest definition)
    {
        if (!quest.Has("startedAt")) return [];
        var at = quest.Has("finishedAt") ? TimeOf(quest, "finishedAt") : player.UtcNow;
        var others = definition.Objectives.Index().Sum(objective => objective.Item.Total * objective.Item.Weight * OthersDo(quest,
            definition, objective.Index, at));
        return [.. Share(quest, others)
            .Append((player.Uid, ScoreOf(quest)))
            .Where(static helper => helper.Item2 > 0)
            .OrderByDescending(static helper => helper.Item2)
            .ThenBy(static helper => helper.Item1)];
    }

    private IEnumerable<(long Uid, long Amount)> Contributions(JsonObject quest, GuildQuest definition)
    {
        var given = Math.Min(OthersGave(quest, definition, quest.Has("startedAt") ? TimeOf(quest, "startedAt") : player.UtcNow),
            definition.Activation.Amount - quest.Int("contributed"));
        return Share(quest, given)
            .Append((player.Uid, quest.Int("contributed")))
            .Where(static giver => giver.Item2 > 0)
            .OrderByDescending(static giver => giver.Item2);
    }

    /// <summary>Who likes a kind of quest does more in it.</summary>
    private IEnumerable<(long Uid, long Amount)> Share(JsonObject quest, double whole)
    {
        var people = hall.Townsfolk.Select(person => (person.Uid, Part: person.Zeal * (0.3 + person.Taste.Of(quest.Int("code")).Share))).ToArray();
        var parts = people.Sum(static person => person.Part);
        return people.Select(person => ((long)person.Uid, (long)Math.Round(whole * person.Part / parts)));
    }

    /// <summary>What all reached steps pay that were not paid before.</summary>
    private string[] ClaimSteps(JsonObject quest) =>
        [.. (DefinitionOf(quest)?.Objectives ?? []).SelectMany((objective, number) => objective.Steps.Select((_, step) => Claim(quest, number, step)))];

    private int ReachedSteps(JsonObject quest, GuildQuest definition) =>
        Counts(quest, definition).Zip(definition.Objectives).Sum(static goal => goal.Second.Steps.Count(step => goal.First >= step.Amount));

    private static bool Once(JsonObject quest, string what)
    {
        if (quest["granted"] is not JsonArray granted) quest["granted"] = granted = [];
        if (granted.Any(known => known.AsText() == what)) return false;
        granted.Add(what);
        return true;
    }

    private static JsonObject TreeOf(JsonObject quest)
    {
        if (quest["progress"] is not JsonObject tree) quest["progress"] = tree = [];
        return tree;
    }

    private static DateTime TimeOf(JsonObject quest, string what) => new(quest.Long(what), DateTimeKind.Utc);

    private static long Milliseconds(JsonObject quest, string what) =>
        quest.Has(what) ? new DateTimeOffset(TimeOf(quest, what), TimeSpan.Zero).ToUnixTimeMilliseconds() : -1;
}
