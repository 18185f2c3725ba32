using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Prizes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Levels of the campaign.</summary>
internal static class Campaign
{
    private static readonly string[] Difficulties = ["easyLevel", "mediumLevel", "hardLevel"];

    /// <summary>Nobody fights where he can't be yet.</summary>
    [GameAction("dungeon/start")]
    public static JsonObject? Start(ServerPlayer player, JsonObject arguments)
    {
        if (IsOpen(player, arguments.Text("dungeonDifficultyLevel"))) Battles.Begin(player, arguments, Find(player, arguments), arguments.Text("dungeonDifficultyLevel"));
        return null;
    }

    /// <summary>The client has rolled the loot. Experience has no text form, so it is worked out here.</summary>
    [GameAction("dungeon/end")]
    public static JsonObject? End(ServerPlayer player, JsonObject arguments)
    {
        Battles.End(player, arguments, Find(player, arguments), arguments.Text("dungeonDifficultyLevel"), "dungeonsDifficultyLevels");
        return null;
    }

    /// <summary>Only where the whole region is won on that difficulty, and as often as slips and limit allow.</summary>
    [GameAction("dungeon/instant")]
    public static JsonObject? Instant(ServerPlayer player, JsonObject arguments)
    {
        var (sku, times) = (arguments.Text("dungeonDifficultyLevel"), arguments.Int("tickets"));
        if (Find(player, arguments) is not { } dungeon || LevelOf(player, sku) is not var (level, difficulty) || !IsWonThroughout(player, level.Get("region"), difficulty)) return null;
        var name = difficulty[..^"Level".Length];
        if (times < 1 || times > InstantLimits.Left(player, name) || times > player.Purse.Count("instantTicket")) return null;
        player.Purse.Pay(dungeon.Get("price"), times);
        player.Purse.Take("instantTicket", times);
        player.Grant(arguments.Items("rewards"));
        player.Grant([Battles.AvatarXP(player, dungeon.Get("rewardsInstant"), PrizePurpose.Default, -1, times)]);
        InstantLimits.Use(player, name, times);
        if (player.Counting.Place(sku) is not { } place) return null;
        player.Counting.Add(MissionCounters.SpendCurrencyDungeon(place, "instantTicket", times));
        foreach (var good in ServerContent.Goods(dungeon.Get("price"))) player.Counting.Add(MissionCounters.SpendCurrencyDungeon(place, good.Good, (int)good.Amount * times));
        return null;
    }

    [GameAction("dungeon/unlocktickets")]
    public static JsonObject? UnlockTickets(ServerPlayer player, JsonObject arguments)
    {
        InstantLimits.Unlock(player, arguments.Text("difficulty"));
        return null;
    }

    /// <summary>After the level before it, on the same difficulty. A region begins when the one before is won on easy, and on a higher difficulty when it is won on the one below.</summary>
    private static bool IsOpen(ServerPlayer player, string difficultyLevel)
    {
        if (LevelOf(player, difficultyLevel) is not var (level, difficulty)) return false;
        if (player.Content.Row("levels", level.Get("prev")) is { } before) return IsWon(player, before.Get(difficulty));
        if (difficulty != Difficulties[0]) return IsWonThroughout(player, level.Get("region"), Difficulties[Array.IndexOf(Difficulties, difficulty) - 1]);
        return player.Content.Row("regions", level.Get("region")) is { } region && (region.Get("prev") is "" || IsWonThroughout(player, region.Get("prev"), difficulty));
    }

    private static (DefinitionNode Level, string Difficulty)? LevelOf(ServerPlayer player, string difficultyLevel)
    {
        if (difficultyLevel.Length == 0) return null;
        foreach (var level in player.Content.Rows("levels"))
            if (Array.Find(Difficulties, difficulty => level.Get(difficulty) == difficultyLevel) is { } found) return (level, found);
        return null;
    }

    private static bool IsWonThroughout(ServerPlayer player, string region, string difficulty) =>
        player.Content.Rows("levels").Where(level => level.Get("region") == region).All(level => IsWon(player, level.Get(difficulty)));

    private static bool IsWon(ServerPlayer player, string difficultyLevel) => player.List("pve", "dungeonsDifficultyLevels").Any(won => won.AsText() == difficultyLevel);

    private static DefinitionNode? Find(ServerPlayer player, JsonObject arguments) =>
        player.Content.Row("difficultyLevels", arguments.Text("dungeonDifficultyLevel")) ?? player.Content.Row("tutorialDifficultyLevels", arguments.Text("dungeonDifficultyLevel"));
}

/// <summary>How often a difficulty may be cleared without a fight. A used-up one opens again after some hours, or for a price that grows.</summary>
internal static class InstantLimits
{
    private static readonly string[] Difficulties = ["easy", "medium", "hard"];

    public static JsonObject Status(ServerPlayer player) => new(Difficulties.Select(name => KeyValuePair.Create<string, JsonNode?>(name, Of(player, name).DeepClone())));

    public static int Left(ServerPlayer player, string difficulty) => (Limit(player, difficulty)?.GetAsInt("max") ?? 0) - Of(player, difficulty).Int("spentTickets");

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
