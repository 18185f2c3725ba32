using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Levels of the campaign.</summary>
internal static class Campaign
{
    [GameAction("dungeon/start")]
    public static JsonObject? Start(ServerPlayer player, JsonObject arguments)
    {
        Battles.Begin(player, arguments, Find(player, arguments), arguments.Text("dungeonDifficultyLevel"));
        return null;
    }

    /// <summary>The client has rolled the loot. Experience has no text form, so it is worked out here.</summary>
    [GameAction("dungeon/end")]
    public static JsonObject? End(ServerPlayer player, JsonObject arguments)
    {
        Battles.End(player, arguments, Find(player, arguments), arguments.Text("dungeonDifficultyLevel"), "dungeonsDifficultyLevels");
        return null;
    }

    [GameAction("dungeon/instant")]
    public static JsonObject? Instant(ServerPlayer player, JsonObject arguments)
    {
        var (dungeon, times) = (Find(player, arguments), arguments.Int("tickets"));
        if (times < 1) return null;
        player.Purse.Pay(dungeon?.Get("price") ?? "", times);
        player.Purse.Take("instantTicket", times);
        player.Grant(arguments.Items("rewards"));
        player.Grant([Battles.AvatarXP(player, dungeon?.Get("rewardsInstant") ?? "", PrizePurpose.Default, -1, times)]);
        InstantLimits.Use(player, arguments.Text("difficulty"), times);
        return null;
    }

    [GameAction("dungeon/unlocktickets")]
    public static JsonObject? UnlockTickets(ServerPlayer player, JsonObject arguments)
    {
        InstantLimits.Unlock(player, arguments.Text("difficulty"));
        return null;
    }

    private static DefinitionNode? Find(ServerPlayer player, JsonObject arguments) =>
        player.Content.Row("difficultyLevels", arguments.Text("dungeonDifficultyLevel")) ?? player.Content.Row("tutorialDifficultyLevels", arguments.Text("dungeonDifficultyLevel"));
}

/// <summary>How often a difficulty may be cleared without a fight. A used-up one opens again after some hours, or for a price that grows.</summary>
internal static class InstantLimits
{
    private static readonly string[] Difficulties = ["easy", "medium", "hard"];

    public static JsonObject Status(ServerPlayer player) => new(Difficulties.Select(name => KeyValuePair.Create<string, JsonNode?>(name, Of(player, name).DeepClone())));

    public static void Use(ServerPlayer player, string difficulty, int times)
    {
        if (Limit(player, difficulty) is not { } limit) return;
        var state = Of(player, difficulty);
        state["spentTickets"] = state.Int("spentTickets") + times;
        if (state.Int("spentTickets") < limit.GetAsInt("max")) return;
        if (state.Long("dateNextUse") < player.Now) state["spentHc"] = new JsonArray();
        state["dateNextUse"] = player.Now + (long)(limit.GetAsDouble("hour", 1) * TimeSpan.MillisecondsPerHour);
    }

    public static void Unlock(ServerPlayer player, string difficulty)
    {
        if (Limit(player, difficulty) is not { } limit) return;
        var state = Of(player, difficulty);
        var paid = (JsonArray)state["spentHc"]!;
        var price = paid.Count == 0 ? limit.GetAsInt("resetPriceHc") : paid[^1].AsInt() * limit.GetAsInt("resetPriceMultiplier");
        player.Purse.Take("hc", price);
        paid.Add(price);
        state["spentTickets"] = 0;
    }

    private static JsonObject Of(ServerPlayer player, string difficulty)
    {
        var all = player.State("tickets");
        if (all[difficulty] is not JsonObject state) all[difficulty] = state = new JsonObject { ["spentTickets"] = 0, ["dateNextUse"] = 0, ["spentHc"] = new JsonArray() };
        var limit = Limit(player, difficulty);
        if (state.Int("spentTickets") >= (limit?.GetAsInt("max") ?? 0) && Calendar.Left(state.Long("dateNextUse"), player, (limit?.GetAsDouble("hour", 1) ?? 0) / 24) == 0) state["spentTickets"] = 0;
        return state;
    }

    private static DefinitionNode? Limit(ServerPlayer player, string difficulty) => player.Content.Row("instantTicketLimitation", ("difficulty", difficulty));
}
