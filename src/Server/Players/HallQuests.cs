using System.Text.Json.Nodes;
using Stonewake.Rules.Chance;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Actions;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Server.Players;

/// <summary>The quests of a guild: what has been put together for them, and what players and townsfolk have done.</summary>
internal sealed class HallQuests(ServerPlayer player, Hall hall)
{
    public const string Pending = "PENDING", Started = "STARTED", Completed = "COMPLETED", Expired = "EXPIRED", Cancelled = "CANCELLED";

    /// <summary>
    /// Hours in which the others put the whole price together, and the part of the goals that they reach. Who has half an hour a day finishes
    /// two of five quests along the way, and nearly each for which he cares.
    /// </summary>
    private const double HoursToFill = 12, LeastOfOthers = 0.85, MostOfOthers = 1;

    private const string Source = "qst";

    /// <summary>The part of a collection after which the others say that it goes on.</summary>
    private const double ToldOfCollection = 0.1;

    private TimeSpan Rewardable => TimeSpan.FromSeconds(player.Content.Guilds.At("configs").Int("timeRewardableAfterExpiredSeconds"));

    private JsonObject All => hall.Group("quests");
    private Lot Lot => hall.Lot.Of("quests");

    /// <summary>How often each quest was finished.</summary>
    private JsonObject Finished => hall.Group("questsFinished");

    public GuildQuest? DefinitionOf(JsonObject quest) => player.Content.Quest(quest.Int("code"));

    /// <summary>As it is now: the player may just have reached its last step.</summary>
    public JsonObject? Find(string id)
    {
        if (All.Members(id) is not { } quest) return null;
        Settle(quest, player.UtcNow);
        return quest;
    }

    /// <summary>Changes with whatever members may want to see.</summary>
    public int Version => hall.Json.Members("versions").Int("QUESTS");

    /// <summary>How often the quests have gone on, by their slots.</summary>
    public JsonObject Progress => hall.Group("questProgress");

    public int? FreePlace => Enumerable.Range(1, player.Content.Table<TProgressionNode>().LastOrDefault(node => node.Level <= hall.Level)?.Slots ?? 1)
        .Where(place => !Open.Any(quest => quest.Int("slot") == place)).Select(static place => (int?)place).FirstOrDefault();

    private IEnumerable<JsonObject> Open =>
        All.Select(static quest => (JsonObject)quest.Value!).Where(static quest => quest.Text("status") is Pending or Started);

    public bool IsOpen(eQuestType type) => Open.Any(quest => DefinitionOf(quest)?.Type == type);
    public bool Allows(GuildQuest quest, DateTime at) => quest.Available(at) && hall.Level >= quest.GuildLevel && hall.Members.Count >= quest.MinMembers;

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
        if (by != player.Uid) TellUpdate(at, made, GuildMessages.INTERNAL_COM_QUEST_UPDATED_ON_PURCHASE);
        return made;
    }

    /// <param name="amount">No more than is still wanted.</param>
    public void Contribute(JsonObject quest, int amount)
    {
        var own = hall.PartIn(quest);
        own["contributed"] = own.Int("contributed") + amount;
        hall.Change("QUESTS");
        // The player's own game tells the others.
        if (Missing(quest, player.UtcNow) < 1) Begin(quest, player.UtcNow);
    }

    /// <summary>Who has put something in gets it back by letter.</summary>
    public void Close(JsonObject quest, string status, DateTime at)
    {
        foreach (var member in hall.Players) member.Quests.GiveBack(quest);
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

    /// <summary>
    /// Once everything that happened was written down, and each goal looked for itself in it; and each paid step was noted, not only the last one.
    /// </summary>
    public void ReadOldCounts()
    {
        foreach (var quest in All.Select(static quest => (JsonObject)quest.Value!))
        {
            if (DefinitionOf(quest) is not { } definition) continue;
            var own = hall.PartIn(quest);
            if (own["progress"] is JsonObject tree)
                foreach (var goal in definition.Objectives)
                    CountsOf(quest)[goal.Id] = CountsOf(quest).Long(goal.Id) + (player.Content.CountOf(goal.Goal)?.Count(tree, new MissionPlayer(player)) ?? 0);
            own.Remove("progress");
            if (own["granted"] is not JsonArray granted) continue;
            own.Remove("granted");
            var paid = granted.Select(static step => step.AsText()).ToHashSet();
            if (paid.Contains("place")) own["placeRewarded"] = true;
            foreach (var (number, goal) in definition.Objectives.Index())
            {
                var last = goal.Steps.Index().LastOrDefault(step => paid.Contains($"{Text(number)}_{Text(step.Index)}"), (-1, null!)).Index;
                if (last < 0) continue;
                Rewarded(quest)[goal.Id] = goal.Steps[last].Amount;
                foreach (var (step, left) in goal.Steps.Take(last).Index())
                    if (!paid.Contains($"{Text(number)}_{Text(step)}")) Claims.Roll(player, left.Rewards, Source, byLetter: true);
            }
        }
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
        if (!hall.IsLedByPlayer)
            while (FreePlace is { } place && ChooseForAll(place, last, now) is { } chosen) Settle(chosen, now);
        foreach (var (id, value) in All.ToArray())
            if (value is JsonObject quest && quest.Has("finishedAt") && now - TimeOf(quest, "finishedAt") > Rewardable)
            {
                foreach (var member in hall.Players)
                    if (member.Quests.ScoreOf(quest) > 0) member.Quests.SendUnclaimed(quest);
                All.Remove(id);
            }
    }

    /// <summary>The player has done something. Each goal that it fits gets the whole of it.</summary>
    /// <param name="restarts">It has to be done anew.</param>
    /// <param name="fits">Asks more of a goal than that it waits for this.</param>
    public void Count(in Progress progress, bool restarts, Func<MissionGoal, bool>? fits)
    {
        foreach (var (_, value) in All)
        {
            if (value is not JsonObject quest || quest.Text("status") != Started || DefinitionOf(quest) is not { } definition
                || player.UtcNow >= TimeOf(quest, "startedAt").AddSeconds(definition.SecondsToComplete)) continue;
            foreach (var goal in definition.TakersOf(progress, player.Content.CountOf).Where(goal => fits?.Invoke(goal.Goal) != false).ToArray())
            {
                var counts = CountsOf(quest);
                counts[goal.Id] = restarts ? 0 : counts.Long(goal.Id) + progress.Step;
                if (restarts) continue;
                hall.Change("QUESTS");
                Raise(Progress, quest.Text("slot"));
                hall.TellOthers(GuildMessages.INTERNAL_COM_QUEST_PROGRESS_UPDATED, quest.Text("id"));
            }
        }
    }

    /// <summary>What a reached step pays; empty if it is not reached or was paid.</summary>
    /// <param name="amount">From when on the step is paid.</param>
    public string Claim(JsonObject quest, string goal, long amount)
    {
        if (DefinitionOf(quest) is not { } definition || definition.Objectives.FirstOrDefault(known => known.Id == goal) is not { } objective
            || objective.Steps.FirstOrDefault(step => step.Amount == amount) is not { } reached
            || Counts(quest, definition)(goal) is not { } done || done < amount || Rewarded(quest).Long(goal) >= amount) return "";
        // Steps are paid one after the other. What was left out is not lost.
        foreach (var skipped in objective.Steps.Where(step => step.Amount < amount && step.Amount > Rewarded(quest).Long(goal)))
            Claims.Roll(player, skipped.Rewards, Source, byLetter: true);
        Rewarded(quest)[goal] = amount;
        return reached.Rewards;
    }

    /// <summary>What all reached steps of a quest that is over pay, if they were not paid before.</summary>
    public string ClaimRemaining(JsonObject quest) => quest.Text("status") is Completed or Expired ? Join(ClaimSteps(quest)) : "";

    /// <summary>What the player's place pays when a quest is over; empty if he gets nothing, or has it.</summary>
    public string ClaimPlace(JsonObject quest)
    {
        if (quest.Text("status") is not (Completed or Expired) || hall.PartIn(quest).Flag("placeRewarded") || DefinitionOf(quest) is not { } definition) return "";
        var ranking = Ranking(quest, definition);
        var place = 1 + ranking.FindIndex(helper => helper.Uid == player.Uid);
        if (place < 1) return "";
        hall.PartIn(quest)["placeRewarded"] = true;
        return player.Content.Tables.getRewards(definition, definition.Percentage(Counts(quest, definition)), place, ranking.Count);
    }

    /// <summary>All of them, and which of them has which place.</summary>
    public JsonObject Describe() => new()
    {
        ["quests"] = new JsonArray([.. Known.Select(known => (JsonNode)new JsonObject
        {
            ["questId"] = known.Quest.Text("id"), ["questDefinitionId"] = known.Definition.Code, ["status"] = known.Quest.Text("status"),
            ["startedAt"] = Milliseconds(known.Quest, "startedAt"), ["finishedAt"] = Milliseconds(known.Quest, "finishedAt"),
            ["purchasedAt"] = Milliseconds(known.Quest, "purchasedAt"), ["purchasedBy"] = known.Quest.Long("purchasedBy"),
            ["rankingRewarded"] = hall.PartIn(known.Quest).Flag("placeRewarded"),
        })]),
        ["slots"] = new JsonObject(Open.Select(static quest => KeyValuePair.Create(quest.Text("slot"), (JsonNode?)quest.Text("id")))),
    };

    /// <summary>Lists of them, by the code of what was chosen.</summary>
    public JsonObject DescribeByCode() => new(Known.GroupBy(static known => known.Definition.Code)
        .Select(kind => KeyValuePair.Create(Text(kind.Key), (JsonNode?)new JsonArray([.. kind.Select(known => DescribeWhole(known.Quest, known.Definition))]))));

    /// <summary>How far everybody has come with it.</summary>
    public JsonObject DescribeProgress(JsonObject quest, GuildQuest definition)
    {
        var counts = Counts(quest, definition);
        return new()
        {
            ["missionProgress"] = new JsonObject(definition.Objectives.Select(goal => KeyValuePair.Create(goal.Id, (JsonNode?)(counts(goal.Id) ?? 0)))),
            ["rewardedProgress"] = Rewarded(quest).DeepClone(), ["rankingRewarded"] = hall.PartIn(quest).Flag("placeRewarded"),
            ["ranking"] = new JsonArray([.. Ranking(quest, definition)
                .Select(static helper => new JsonObject { ["uid"] = Text(helper.Uid), ["score"] = helper.Score })]),
        };
    }

    /// <summary>What everybody has put in, by their ids.</summary>
    public JsonObject DescribeContributions(JsonObject quest, GuildQuest definition) => new(Contributions(quest, definition)
        .Select(giver => KeyValuePair.Create(Text(giver.Uid), (JsonNode?)new JsonObject
        {
            ["currency"] = definition.ActivationPrice.Currency, ["amount"] = giver.Amount
        })));

    /// <summary>How often each quest was finished, by their codes.</summary>
    public JsonObject DescribeFinished() => (JsonObject)Finished.DeepClone();

    private IEnumerable<(JsonObject Quest, GuildQuest Definition)> Known => All.Select(static quest => (JsonObject)quest.Value!)
        .Where(quest => DefinitionOf(quest) is not null)
        .Select(quest => (quest, DefinitionOf(quest)!));

    private JsonNode DescribeWhole(JsonObject quest, GuildQuest definition)
    {
        var chosen = new JsonObject { ["purchasedAt"] = Milliseconds(quest, "purchasedAt"), ["purchasedBy"] = quest.Long("purchasedBy") };
        // What is over has left its place to others.
        if (quest.Text("status") is Pending or Started) chosen["slot"] = quest.Int("slot");
        return new JsonObject
        {
            ["questId"] = quest.Text("id"), ["status"] = quest.Text("status"), ["startedAt"] = Milliseconds(quest, "startedAt"),
            ["finishedAt"] = Milliseconds(quest, "finishedAt"), ["gameData"] = chosen, ["progress"] = DescribeProgress(quest, definition),
        };
    }

    public int Missing(JsonObject quest, DateTime at) =>
        DefinitionOf(quest) is { } definition ? definition.ActivationPrice.Amount - Contributed(quest) - OthersGave(quest, definition, at) : 0;

    /// <summary>By all players together.</summary>
    private static int Contributed(JsonObject quest) => (int)Hall.Sum(quest, static part => part.Long("contributed"));

    private void GiveBack(JsonObject quest)
    {
        var own = hall.PartIn(quest);
        if (quest.Text("status") != Pending || own.Int("contributed") is not (> 0 and var paid) || DefinitionOf(quest) is not { } definition) return;
        Letters.Add(player, Source, definition.ActivationPrice.Currency, paid);
        own.Remove("contributed");
    }

    private void SendUnclaimed(JsonObject quest)
    {
        if (quest.Text("status") != Cancelled)
            Claims.Roll(player, Join(ClaimSteps(quest).Append(ClaimPlace(quest))), Source, byLetter: true);
    }

    private void Settle(JsonObject quest, DateTime now)
    {
        if (DefinitionOf(quest) is not { } definition) return;
        var chosen = TimeOf(quest, "purchasedAt");
        if (quest.Text("status") == Pending)
        {
            var full = chosen.AddHours(HoursToFill * (1 - (double)Contributed(quest) / definition.ActivationPrice.Amount));
            if (hall.Townsfolk.Any() && full <= now)
            {
                Begin(quest, full);
                hall.Tell(full, 0, GuildMessages.QUEST_STARTED);
                TellUpdate(full, quest, GuildMessages.INTERNAL_COM_QUEST_UPDATED_ON_STARTED);
            }
            else if (chosen.AddSeconds(definition.SecondsToActivate) is var end && end <= now) Close(quest, Expired, end);
            else if (OthersGave(quest, definition, now) is var given && given - quest.Int("told") > ToldOfCollection * definition.ActivationPrice.Amount)
            {
                quest["told"] = given;
                TellUpdate(now, quest, GuildMessages.INTERNAL_COM_QUEST_UPDATED_ON_CONTIBUTED);
            }
        }
        if (quest.Text("status") != Started) return;
        var over = TimeOf(quest, "startedAt").AddSeconds(definition.SecondsToComplete);
        var at = now < over ? now : over;
        var isDone = definition.IsDone(Counts(quest, definition, at));
        if (!isDone && now < over)
        {
            TellSteps(quest, definition, now);
            return;
        }
        Close(quest, isDone ? Completed : Expired, at);
        if (isDone) Finished[Text(definition.Code)] = Finished.Int(Text(definition.Code)) + 1;
        hall.Tell(at, 0, GuildMessages.QUEST_ENDED, quest.Text("id"));
        if (isDone) TellUpdate(at, quest, GuildMessages.INTERNAL_COM_QUEST_UPDATED_ON_COMPLETED);
    }

    private void Begin(JsonObject quest, DateTime at)
    {
        quest["status"] = Started;
        quest["startedAt"] = at.Ticks;
        hall.Change("QUESTS");
    }

    /// <summary>The others have reached a step, too.</summary>
    private void TellSteps(JsonObject quest, GuildQuest definition, DateTime now)
    {
        var steps = definition.Objectives.Index()
            .Sum(goal => goal.Item.Steps.Count(step => goal.Item.Total * OthersDo(quest, definition, goal.Index, now) >= step.Amount));
        if (steps <= quest.Int("steps")) return;
        quest["steps"] = steps;
        hall.Change("QUESTS");
        Raise(Progress, quest.Text("slot"));
        hall.Tell(now, 0, GuildMessages.INTERNAL_COMM, GuildMessages.INTERNAL_COM_QUEST_PROGRESS_UPDATED, quest.Text("id"));
    }

    private void TellUpdate(DateTime at, JsonObject quest, string change) =>
        hall.Tell(at, 0, GuildMessages.INTERNAL_COMM, GuildMessages.INTERNAL_COM_QUEST_UPDATED, quest.Text("id"), change);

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

    private Func<string, long?> Counts(JsonObject quest, GuildQuest definition) =>
        Counts(quest, definition, quest.Has("finishedAt") ? TimeOf(quest, "finishedAt") : player.UtcNow);

    /// <summary>For each goal how often it has been done, by players and townsfolk together. None for one that cannot be counted.</summary>
    private Func<string, long?> Counts(JsonObject quest, GuildQuest definition, DateTime at) => goal =>
        definition.Objectives.Index().FirstOrDefault(known => known.Item.Id == goal) is (var number, { } objective)
            && player.Content.CountOf(objective.Goal) is not null
            ? Hall.Sum(quest, part => part.Members("counts").Long(goal)) + (long)(objective.Total * OthersDo(quest, definition, number, at))
            : null;

    /// <summary>What the player has done for each goal.</summary>
    private JsonObject CountsOf(JsonObject quest) => hall.PartIn(quest).EnsureMembers("counts");

    /// <summary>The part of a goal that the others have done.</summary>
    private double OthersDo(JsonObject quest, GuildQuest definition, int objective, DateTime at)
    {
        if (!quest.Has("startedAt") || !hall.Townsfolk.Any()) return 0;
        var share = LeastOfOthers + (MostOfOthers - LeastOfOthers) * Lot.Of(quest.Text("id")).Of(objective).Share;
        return share * Math.Clamp((at - TimeOf(quest, "startedAt")).TotalSeconds / definition.SecondsToComplete, 0, 1);
    }

    private int OthersGave(JsonObject quest, GuildQuest definition, DateTime at) =>
        hall.Townsfolk.Any() ? (int)(definition.ActivationPrice.Amount * Math.Clamp((at - TimeOf(quest, "purchasedAt")).TotalHours / HoursToFill, 0, 1)) : 0;

    private long ScoreOf(JsonObject quest) => DefinitionOf(quest) is { } definition
        ? definition.Objectives.Sum(goal => CountsOf(quest).Long(goal.Id))
        : 0;

    private List<(long Uid, long Score)> Ranking(JsonObject quest, GuildQuest definition)
    {
        if (!quest.Has("startedAt")) return [];
        var at = quest.Has("finishedAt") ? TimeOf(quest, "finishedAt") : player.UtcNow;
        var others = definition.Objectives.Index().Sum(goal => goal.Item.Total * OthersDo(quest, definition, goal.Index, at));
        return [.. Share(quest, others)
            .Concat(hall.Players.Select(member => (member.Player.Uid, member.Quests.ScoreOf(quest))))
            .Where(static helper => helper.Item2 > 0)
            .OrderByDescending(static helper => helper.Item2)
            // As the game does, for which ids are texts.
            .ThenBy(static helper => Text(helper.Item1), StringComparer.Ordinal)];
    }

    private IEnumerable<(long Uid, long Amount)> Contributions(JsonObject quest, GuildQuest definition)
    {
        var given = Math.Min(OthersGave(quest, definition, quest.Has("startedAt") ? TimeOf(quest, "startedAt") : player.UtcNow),
            definition.ActivationPrice.Amount - Contributed(quest));
        return Share(quest, given)
            .Concat(hall.Players.Select(member => (member.Player.Uid, member.PartIn(quest).Long("contributed"))))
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
    private string[] ClaimSteps(JsonObject quest)
    {
        if (DefinitionOf(quest) is not { } definition) return [];
        var (counts, paid) = (Counts(quest, definition), Rewarded(quest));
        var claims = new List<string>();
        foreach (var goal in definition.Objectives)
            foreach (var step in goal.Steps.Where(step => step.Amount <= counts(goal.Id) && step.Amount > paid.Long(goal.Id)).ToArray())
            {
                claims.Add(step.Rewards);
                paid[goal.Id] = step.Amount;
            }
        return [.. claims];
    }

    /// <summary>The last step of each goal for which the player was paid.</summary>
    private JsonObject Rewarded(JsonObject quest) => hall.PartIn(quest).EnsureMembers("rewarded");

    private static string Join(IEnumerable<string> claims) => string.Join(';', claims.Where(static claim => claim.Length > 0));
    private static void Raise(JsonObject counters, string which) => counters[which] = counters.Int(which) + 1;

    private static DateTime TimeOf(JsonObject quest, string what) => new(quest.Long(what), DateTimeKind.Utc);

    private static long Milliseconds(JsonObject quest, string what) =>
        quest.Has(what) ? new DateTimeOffset(TimeOf(quest, what), TimeSpan.Zero).ToUnixTimeMilliseconds() : -1;
}
