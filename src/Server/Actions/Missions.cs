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
        whole["levelWhenStartedDailyMissions"] = player.State("dailyMissions").Int("level", player.State("profile").Int("level", 1));
        var daily = State(player, "dailyMissions");
        daily["timeLeft"] = Calendar.Until(Period.DayOf(player.UtcNow).End, player);
        whole["dailyMissions"] = daily;
        whole["achievements"] = State(player, "achievements");
        var weekly = State(player, "weeklyMissions");
        weekly["timeLeft"] = Calendar.Until(Period.WeekOf(player.UtcNow).End, player);
        whole["weeklyMissions"] = weekly;
        whole["monthlyMissions"] = player.State("monthlyMissions").DeepClone();
    }

    [GameAction("achievement/grant")]
    public static JsonObject? GrantAchievement(ServerPlayer player, JsonObject arguments) => Grant<Achievement>(player, "achievements", "achievement/grant", arguments.Text("sku"));

    [GameAction("daily/grant")]
    public static JsonObject? GrantDaily(ServerPlayer player, JsonObject arguments) => Grant<DailyMission>(player, "dailyMissions", "daily/grant", arguments.Text("sku"));

    [GameAction("daily/reload")]
    public static JsonObject Reload(ServerPlayer player, JsonObject arguments)
    {
        Calendar.Begin(player);
        return [];
    }

    [GameAction("bubbles/status")]
    public static JsonObject Bubbles(ServerPlayer player, JsonObject arguments)
    {
        var state = player.State("bubbles");
        if (state.Text("currentTask").Length == 0) MoveOn(player, state);
        return new() { ["bubbles"] = state.DeepClone() };
    }

    [GameAction("bubbles/task/claim")]
    public static JsonObject? ClaimTask(ServerPlayer player, JsonObject arguments)
    {
        var (sku, state) = (arguments.Text("task"), player.State("bubbles"));
        if (player.Content.Table<BubbleTask>()[sku] is not { } task || !Add(Group(state, "completedTasks", task.ChapterSku), sku)) return null;
        Claims.Open(player, "bubbles/task/claim", task.Rewards, "ach");
        MoveOn(player, state);
        return null;
    }

    [GameAction("bubbles/gauge/claim")]
    public static JsonObject? ClaimGauge(ServerPlayer player, JsonObject arguments)
    {
        var sku = arguments.Text("gauge");
        if (player.Content.Table<BubbleGauge>()[sku] is { } gauge && Add(Group(player.State("bubbles"), "claimedGauges", gauge.ChapterSku), sku)) Claims.Open(player, "bubbles/gauge/claim", gauge.Rewards, "ach");
        return null;
    }

    private static JsonObject? Grant<T>(ServerPlayer player, string group, string action, string sku) where T : Mission
    {
        if (player.Content.Table<T>()[sku] is not { } mission || !Add(player.List(group, "completed"), sku)) return null;
        if (mission.Goal.Type == "completeAllDaily") player.Counting.Add(MissionCounters.CompleteAllDailies());
        Claims.Open(player, action, mission.Rewards, group == "achievements" ? "ach" : "dmi");
        return null;
    }

    /// <summary>The first task that is not claimed, along the chains of chapters and tasks.</summary>
    private static void MoveOn(ServerPlayer player, JsonObject state)
    {
        var (chapters, tasks) = (player.Content.Table<BubbleChapter>(), player.Content.Table<BubbleTask>());
        for (var chapter = After(""); chapter is not null; chapter = After(chapter.Sku))
        {
            var done = Group(state, "completedTasks", chapter.Sku);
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

    private static JsonArray Group(JsonObject state, string key, string group)
    {
        if (state[key] is not JsonObject groups) state[key] = groups = [];
        if (groups[group] is not JsonArray list) groups[group] = list = [];
        return list;
    }

    private static JsonObject State(ServerPlayer player, string group) => new()
    {
        ["progress"] = player.State(group).Members("progress")?.DeepClone() ?? new JsonObject(),
        ["completed"] = new JsonArray(player.List(group, "completed").Select(sku => sku?.DeepClone()).ToArray()),
    };

    private static bool Add(JsonArray list, string sku)
    {
        if (Holds(list, sku)) return false;
        list.Add(sku);
        return true;
    }

    private static bool Holds(JsonArray list, string sku) => list.Any(entry => entry.AsText() == sku);
}
