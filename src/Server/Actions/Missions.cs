using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Missions that the player has completed and claimed.</summary>
internal static class Missions
{
    public static void AddTo(JsonObject whole, ServerPlayer player)
    {
        whole["levelWhenStartedDailyMissions"] = player.State("dailyMissions").Int("level", player.Level);
        var daily = State(player, "dailyMissions");
        daily["timeLeft"] = Left(Period.Length.Day, "dailyReset");
        whole["dailyMissions"] = daily;
        whole["achievements"] = State(player, "achievements");
        var weekly = State(player, "weeklyMissions");
        weekly["timeLeft"] = Left(Period.Length.Week, "weeklyReset");
        whole["weeklyMissions"] = weekly;
        var monthly = (JsonObject)player.State("monthlyMissions").DeepClone();
        monthly["timeLeft"] = Left(Period.Length.Month, "monthlyReset");
        whole["monthlyMissions"] = monthly;

        // What has begun stays until its end if the clock is set back.
        long Left(Period.Length kind, string reset) => Calendar.Until(Calendar.LastSeen(kind, player, reset).End, player);
    }

    /// <summary>What is ready when the day ends comes by letter, one for each good. Newcomers don't know of errands yet.</summary>
    public static void Settle(ServerPlayer player)
    {
        if (!player.HasFeature("dailyMissions")) return;
        var (paid, prizes) = (player.List("dailyMissions", "completed"), new List<string>());
        // The last errand is to finish the others.
        foreach (var errand in player.Content.Table<DailyMission>().OrderBy(errand => player.Content.CountOf(errand.Goal)?.CountsOthers))
        {
            if (Holds(paid, errand.Sku) || !IsReady(player, errand)) continue;
            paid.Add((JsonNode)errand.Sku);
            if (errand.Goal.Type == "completeAllDaily") player.Counting.Add(MissionCounters.CompleteAllDailies());
            prizes.Add(errand.Rewards);
        }
        Letters.AddAll(player, "dmi", prizes);
    }

    /// <summary>The player is about to give something away. What he was ready with stays ready, as in the game.</summary>
    public static void Keep(ServerPlayer player)
    {
        Note(player.Content.Table<Achievement>(), _ => player.State("achievements"));
        Note(player.Content.Table<DailyMission>(), _ => player.State("dailyMissions"));
        Events.Keep(player);
        Note(player.Content.Table<BubbleMission>(), mission => player.State("bubbles").EnsureMembers("tasksProgress").EnsureMembers(mission.Group));

        void Note(IEnumerable<Mission> missions, Func<Mission, JsonObject> stateOf)
        {
            foreach (var mission in missions.Where(static mission => mission.Goal.IsOfHaving))
                if (stateOf(mission) is var state && IsDone(player, mission, state)) Add(state.EnsureItems("ready"), mission.Sku);
        }
    }

    [GameAction("achievement/grant")]
    public static JsonObject? GrantAchievement(ServerPlayer player, JsonObject arguments) =>
        Grant<Achievement>(player, "achievements", "achievement/grant", arguments.Text("sku"),
            mission => IsDone(player, mission, player.State("achievements")));

    [GameAction("daily/grant")]
    public static JsonObject? GrantDaily(ServerPlayer player, JsonObject arguments) =>
        Grant<DailyMission>(player, "dailyMissions", "daily/grant", arguments.Text("sku"), mission => IsReady(player, mission));

    [GameAction("daily/reload")]
    public static JsonObject Reload(ServerPlayer player, JsonObject arguments)
    {
        // The battle that goes on was paid on the day that is over.
        Battles.CountPrice(player);
        Calendar.Begin(player);
        return [];
    }

    [GameAction("bubbles/status")]
    public static JsonObject Bubbles(ServerPlayer player, JsonObject arguments)
    {
        var state = player.State("bubbles");
        // Newer content may have left the current task out, or put another one before it.
        MoveOn(player, state);
        return new() { ["bubbles"] = state.DeepClone() };
    }

    [GameAction("bubbles/task/claim")]
    public static JsonObject? ClaimTask(ServerPlayer player, JsonObject arguments)
    {
        var (sku, state) = (arguments.Text("task"), player.State("bubbles"));
        if (player.Content.Table<BubbleTask>()[sku] is not { } task || !IsOpen(player, state, task)
            || !IsDone(player, task) || !Add(state.EnsureMembers("completedTasks").EnsureItems(task.ChapterSku), sku)) return null;
        Claims.Open(player, "bubbles/task/claim", task.Rewards, "ach");
        MoveOn(player, state);
        return null;
    }

    [GameAction("bubbles/gauge/claim")]
    public static JsonObject? ClaimGauge(ServerPlayer player, JsonObject arguments)
    {
        var (sku, state) = (arguments.Text("gauge"), player.State("bubbles"));
        if (player.Content.Table<BubbleGauge>()[sku] is not { } gauge) return null;
        var done = state.EnsureMembers("completedTasks").EnsureItems(gauge.ChapterSku);
        var points = player.Content.Table<BubbleTask>().Where(task => Holds(done, task.Sku)).Sum(static task => task.Points);
        if (points >= gauge.Points && Add(state.EnsureMembers("claimedGauges").EnsureItems(gauge.ChapterSku), sku))
            Claims.Open(player, "bubbles/gauge/claim", gauge.Rewards, "ach");
        return null;
    }

    private static JsonObject? Grant<T>(ServerPlayer player, string group, string action, string sku, Func<T, bool> isReady) where T : Mission
    {
        if (player.Content.Table<T>()[sku] is not { } mission || !isReady(mission) || !Add(player.List(group, "completed"), sku)) return null;
        if (mission.Goal.Type == "completeAllDaily") player.Counting.Add(MissionCounters.CompleteAllDailies());
        Claims.Open(player, action, mission.Rewards, group == "achievements" ? "ach" : "dmi");
        return null;
    }

    /// <summary>It stands on today's list and is done. One of them asks for all others.</summary>
    private static bool IsReady(ServerPlayer player, DailyMission mission)
    {
        var (today, level) = (player.State("dailyMissions"), player.Level);
        var first = today.Int("level", level);
        if (!mission.IsFor(first) || mission.MinAvatarLevel > level) return false;
        if (player.Content.CountOf(mission.Goal) is not { CountsOthers: true }) return IsDone(player, mission, today);
        var paid = player.List("dailyMissions", "completed");
        var others = player.Content.Table<DailyMission>()
            .Where(other => player.Content.CountOf(other.Goal) is not null)
            .GroupBy(static other => other.Group)
            .Where(group => group.Key != mission.Group)
            .Select(static group => group.MaxBy(static other => other.Order)!)
            .Where(other => other.Regions.Count == 0 && other.MinAvatarLevel <= level && other.IsFor(first))
            .ToArray();
        return others.Length > 0 && Array.TrueForAll(others, other => Holds(paid, other.Sku));
    }

    private static bool IsDone(ServerPlayer player, BubbleTask task) =>
        player.Content.Table<BubbleMission>().Where(mission => mission.Group == task.Sku && player.Content.CountOf(mission.Goal) is not null)
            .All(mission => IsDone(player, mission, player.State("bubbles").Members("tasksProgress").Members(task.Sku)));

    private static bool IsDone(ServerPlayer player, Mission mission, JsonObject? counted) => Holds(counted.Items("ready") ?? [], mission.Sku)
        || player.Content.CountOf(mission.Goal) is { Total: > 0 } count && count.Count(counted.At("progress"), new MissionPlayer(player)) >= count.Total;

    /// <summary>The one before it is claimed, and before the first one of a chapter the whole chapter before.</summary>
    private static bool IsOpen(ServerPlayer player, JsonObject state, BubbleTask task)
    {
        var claimed = state.EnsureMembers("completedTasks");
        if (task.Prev.Length > 0) return Holds(claimed.EnsureItems(task.ChapterSku), task.Prev);
        var before = player.Content.Table<BubbleChapter>()[task.ChapterSku]?.Prev ?? "";
        return player.Content.Table<BubbleTask>().Chain(before).All(one => Holds(claimed.EnsureItems(before), one.Sku));
    }

    /// <summary>The first task that is not claimed, along the chains of chapters and tasks.</summary>
    private static void MoveOn(ServerPlayer player, JsonObject state)
    {
        var (chapters, tasks) = (player.Content.Table<BubbleChapter>(), player.Content.Table<BubbleTask>());
        for (var chapter = After(""); chapter is not null; chapter = After(chapter.Sku))
        {
            var done = state.EnsureMembers("completedTasks").EnsureItems(chapter.Sku);
            foreach (var task in tasks.Chain(chapter.Sku))
            {
                if (Holds(done, task.Sku)) continue;
                state["currentChapter"] = chapter.Sku;
                state["currentTask"] = task.Sku;
                return;
            }
        }
        state["currentChapter"] = "";
        state["currentTask"] = "";

        BubbleChapter? After(string sku) => chapters.FirstOrDefault(row => row.Prev == sku);
    }

    private static JsonObject State(ServerPlayer player, string group) => new()
    {
        ["progress"] = player.State(group).Members("progress")?.DeepClone() ?? new JsonObject(),
        ["completed"] = new JsonArray(player.List(group, "completed").Select(sku => sku?.DeepClone()).ToArray()),
        ["ready"] = player.State(group)["ready"]?.DeepClone(),
    };

    private static bool Add(JsonArray list, string sku)
    {
        if (Holds(list, sku)) return false;
        list.Add(sku);
        return true;
    }

    private static bool Holds(JsonArray list, string sku) => list.Any(entry => entry.AsText() == sku);
}
