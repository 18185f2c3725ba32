using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Avatars;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Server.Actions;

/// <summary>Events that run for some days, by the calendar and the clock.</summary>
internal static class Events
{
    private const string Memory = "customised", Goals = "goals";

    private static readonly TimeSpan LongestBattle = TimeSpan.FromHours(3);

    /// <summary>What is different today, and which events there are. Until the client asks again, the server's tables differ in the same way.</summary>
    public static JsonObject Customise(ServerPlayer player)
    {
        var (now, events) = (player.UtcNow, player.Content.Events);
        var runs = events.Around(now, player.Created).ToArray();
        var customisations = new JsonArray();
        if (Today(player, now) is { } today)
            customisations.Add((JsonNode)new JsonObject
            {
                ["code"] = Period.DayOf(now).Number, ["timeToEnd"] = Seconds(Period.DayOf(now).End, now),
                ["content"] = new JsonArray(new JsonObject { ["rules"] = today }),
            });
        foreach (var run in runs)
            if (run.IsRunning(now) && Popups.Greet(player, run) is { } popup)
                customisations.Add((JsonNode)new JsonObject { ["code"] = run.Code, ["popups"] = new JsonArray(popup) });
        Settle(player);
        player.State(Memory)["at"] = player.Now;
        Recall(player);
        return new()
        {
            ["configs"] = new JsonObject { ["isOnline"] = true }, ["customizations"] = customisations,
            ["liveEvents"] = new JsonArray([.. runs.Select(run => Announce(run, now))])
        };
    }

    /// <summary>Lets the tables differ as the client was last told.</summary>
    public static void Recall(ServerPlayer player)
    {
        var rules = new List<JsonObject>();
        if (player.Documents.Find("state", Memory) is { } memory)
        {
            var then = DateTimeOffset.FromUnixTimeMilliseconds(memory.Long("at")).UtcDateTime;
            rules.AddRange(player.Content.Events.Around(then, player.Created)
                .Where(run => run.IsRunning(then))
                .Select(static run => run.Event.Rules)
                .OfType<JsonObject>());
            if (Today(player, then) is { } today) rules.Add(today);
        }
        player.Content.Customise(rules);
    }

    private static JsonObject? Today(ServerPlayer player, DateTime now) =>
        player.Content.Events.Weekday(now) is { } missions ? new() { ["dailyMissionsDefinitions"] = missions.DeepClone() } : null;

    [PlayerRequest("/api/geventm/detail", Failure = 500)]
    public static Answer Details(ServerPlayer player, JsonObject arguments)
    {
        var codes = arguments.Text("codes").Split(',');
        return new JsonArray([.. player.Content.Events.Around(player.UtcNow, player.Created)
            .Where(run => codes.Contains(Key(run)))
            .Select(run => (JsonNode)Describe(player, run))]);
    }

    [GameAction("event/mission/grant")]
    public static JsonObject? Grant(ServerPlayer player, JsonObject arguments)
    {
        var (code, id) = (arguments.Long("eventId"), arguments.Int("missionId"));
        // What was collected in the last moment may come after it. Once its letters are written, an event pays no more.
        if (player.Content.Events.Find(code, player.Created) is not { } run || !player.State("events").At(Key(run)).Has("progress")) return null;
        var goals = GoalsOf(player, run);
        if (goals.FirstOrDefault(goal => goal.Id == id) is { } goal && IsReady(player, run, goals, goal) && Complete(player, run, id))
            Claims.Open(player, "event/mission/grant", goal.Prize, "evs");
        return null;
    }

    /// <summary>Something has happened that events may ask for.</summary>
    /// <param name="since">It may have been as long ago: the server hears a little later of what is done, and of a battle when it is over.</param>
    public static void Count(ServerPlayer player, in Progress progress, DateTime since)
    {
        var now = player.UtcNow;
        foreach (var run in player.Content.Events.Around(now, player.Created))
            if (run.IsRunning(now) || now - since < LongestBattle && run.IsRunning(since)) progress.AddTo(TreeOf(StateOf(player, run)));
    }

    /// <summary>As <see cref="Missions.Keep"/>.</summary>
    public static void Keep(ServerPlayer player)
    {
        foreach (var run in player.Content.Events.Around(player.UtcNow, player.Created))
        {
            if (!player.State("events").At(Key(run)).Has("progress")) continue;
            var (goals, ready) = (GoalsOf(player, run), ReadyOf(StateOf(player, run)));
            foreach (var goal in goals.Where(goal => goal.Goal.IsOfHaving && !Holds(ready, goal.Id) && IsReady(player, run, goals, goal)))
                ready.Add((JsonNode)Text(goal.Id));
        }
    }

    /// <summary>What was ready when an event went away comes by letter.</summary>
    public static void Settle(ServerPlayer player)
    {
        var (now, all) = (player.UtcNow, player.State("events"));
        foreach (var (code, state) in all.ToArray())
        {
            if (!state.Has("progress") || player.Content.Events.Find(long.Parse(code, CultureInfo.InvariantCulture), player.Created) is not { } run
                || now < run.Gone) continue;
            var goals = GoalsOf(player, run);
            // The last errand is to finish the others.
            foreach (var goal in goals)
                if (IsReady(player, run, goals, goal) && Complete(player, run, goal.Id))
                    foreach (var good in ServerContent.Goods(goal.Prize)) Letters.Add(player, "evs", good.Good, good.Amount);
            // Its payments are remembered: a clock may go back.
            foreach (var done in new[] { "progress", "ready", Goals }) ((JsonObject)state!).Remove(done);
        }
    }

    private static JsonNode Announce(EventRun run, DateTime now)
    {
        var told = new JsonObject
        {
            ["code"] = run.Code, ["name"] = run.Event.Name, ["priority"] = run.IsWelcome ? 0 : run.IsFestival ? 1 : 2,
            ["timeToStart"] = Seconds(run.Begin, now), ["timeToEnd"] = Seconds(run.End, now), ["timeToExpire"] = Seconds(run.Gone, now),
        };
        if (run.Event.Rules is { } rules) told["content"] = new JsonArray(new JsonObject { ["rules"] = rules.DeepClone() });
        return told;
    }

    private static JsonObject Describe(ServerPlayer player, EventRun run)
    {
        var (told, state, goals, texts) = (run.Event, StateOf(player, run), new JsonObject(), player.Content.Texts);
        foreach (var goal in GoalsOf(player, run))
        {
            var words = (JsonObject)goal.Words.DeepClone();
            words["tab"] = "errands";
            words["rewards"] = new JsonObject(ServerContent.Goods(goal.Prize)
                .Select(static good => KeyValuePair.Create<string, JsonNode?>(good.Good, good.Amount)));
            goals[Text(goal.Id)] = words;
        }
        return new()
        {
            ["code"] = run.Code, ["goals"] = goals,
            ["progressData"] = new JsonObject { ["progress"] = TreeOf(state).DeepClone(), ["completed"] = PaidOf(state).DeepClone(), ["ready"] = ReadyOf(state).DeepClone() },
            ["gameData"] = new JsonObject { ["eventType"] = run.IsWelcome ? "TRIGGERED" : "NONE" },
            ["eventDisplayName"] = texts.InAll(told.Name),
            ["images"] = new JsonObject { [ServerTexts.English] = Pictures.AddressOf(player.Address, told.Picture) },
            ["image"] = new JsonObject { ["titles"] = texts.InAll(told.Name) },
            ["teasingText"] = texts.InAll(told.Teaser),
            ["tabs"] = texts.InAll(code => new JsonObject
            {
                ["errands"] = new JsonObject { ["tabName"] = texts.Say(code, told.Tab), ["text"] = texts.Say(code, told.Text) },
                ["story"] = new JsonObject
                {
                    ["tabName"] = texts.Say(code, "The story"), ["title"] = texts.Say(code, told.Name), ["text"] = texts.Say(code, told.Story)
                },
            }),
        };
    }

    /// <summary>They stay as they were when the player first saw the event, also if the game is updated on its days.</summary>
    private static EventGoal[] GoalsOf(ServerPlayer player, EventRun run)
    {
        var state = StateOf(player, run);
        if (state[Goals] is not JsonArray goals)
        {
            var level = state.Int("level");
            var seen = DateTimeOffset.FromUnixTimeMilliseconds(state.Long("seen")).UtcDateTime;
            state[Goals] = goals =
            [
                .. run.GoalsFor(seen, level, feature => player.Content.Table<TFeatureUnlock>()
                        .FirstOrDefault(row => row.Feature == feature) is { } unlock && unlock.UnlockAt <= level)
                    .Select(static goal => new JsonObject { ["id"] = goal.Id, ["words"] = goal.Words, ["prize"] = goal.Prize })
            ];
        }
        return [.. goals.Select(static goal => new EventGoal(goal.Int("id"), goal.Members("words")!, goal.Text("prize")))];
    }

    private static bool IsReady(ServerPlayer player, EventRun run, EventGoal[] goals, EventGoal goal)
    {
        var state = StateOf(player, run);
        return Holds(ReadyOf(state), goal.Id) || player.Content.CountOf(goal.Goal) is { } count
            && (count.CountsOthers ? PaidOf(state).Count >= goals.Length - 1 : count.Count(TreeOf(state), new MissionPlayer(player)) >= count.Total);
    }

    private static bool Complete(ServerPlayer player, EventRun run, int id)
    {
        var paid = PaidOf(StateOf(player, run));
        if (Holds(paid, id)) return false;
        paid.Add((JsonNode)Text(id));
        return true;
    }

    private static JsonObject StateOf(ServerPlayer player, EventRun run)
    {
        var all = player.State("events");
        if (all[Key(run)] is not JsonObject state)
            all[Key(run)] = state = new() { ["level"] = player.Level, ["seen"] = player.Now };
        return state;
    }

    private static JsonObject TreeOf(JsonObject state) => state.EnsureMembers("progress");

    private static JsonArray PaidOf(JsonObject state) => state.EnsureItems("completed");
    private static JsonArray ReadyOf(JsonObject state) => state.EnsureItems("ready");
    private static bool Holds(JsonArray list, int id) => list.Any(one => one.AsInt() == id);

    private static long Seconds(DateTime moment, DateTime now) => (long)Math.Ceiling((moment - now).TotalSeconds);
    private static string Key(EventRun run) => Text(run.Code);
}
