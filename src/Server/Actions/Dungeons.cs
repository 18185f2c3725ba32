using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Prizes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Battles of the campaign.</summary>
internal static class Dungeons
{
    /// <summary>What the avatar gets of the experience of one creature.</summary>
    private const double AvatarShare = 0.3;

    private static readonly string[] Reported = ["duration", "time", "durationChecksum", "battleChecksum", "battleStats"];

    [GameAction("dungeon/start")]
    public static JsonObject? Start(ServerPlayer player, JsonObject arguments)
    {
        Start(player, arguments, Find(player, arguments), arguments.Text("dungeonDifficultyLevel"));
        return null;
    }

    /// <summary>The client names the level here, not its difficulty.</summary>
    [GameAction("dungeon/special/start")]
    public static JsonObject? SpecialStart(ServerPlayer player, JsonObject arguments)
    {
        var difficultyLevel = player.Content.Row("specialDungeonLevels", arguments.Text("dungeonLevel"))?.Get("level") ?? "";
        Start(player, arguments, player.Content.Row("specialDungeonDifficultyLevels", difficultyLevel), difficultyLevel);
        return null;
    }

    /// <summary>The client has rolled the loot. Experience has no text form, so it is worked out here.</summary>
    [GameAction("dungeon/end")]
    public static JsonObject? End(ServerPlayer player, JsonObject arguments)
    {
        End(player, arguments, Find(player, arguments), arguments.Text("dungeonDifficultyLevel"), "dungeonsDifficultyLevels");
        return null;
    }

    /// <summary>In a dungeon beside the campaign.</summary>
    [GameAction("dungeon/special/end")]
    public static JsonObject? SpecialEnd(ServerPlayer player, JsonObject arguments)
    {
        var sku = arguments.Text("dungeonLevel");
        End(player, arguments, player.Content.Row("specialDungeonDifficultyLevels", sku), sku, "specialDungeonsLevels");
        if (arguments.Flag("success") && player.Counting.Place(sku) is { } place) player.Counting.Completed(place);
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
        player.Grant([AvatarXP(player, dungeon?.Get("rewardsInstant") ?? "", PrizePurpose.Default, -1, times)]);
        InstantLimits.Use(player, arguments.Text("difficulty"), times);
        return null;
    }

    [GameAction("dungeon/unlocktickets")]
    public static JsonObject? UnlockTickets(ServerPlayer player, JsonObject arguments)
    {
        InstantLimits.Unlock(player, arguments.Text("difficulty"));
        return null;
    }

    /// <summary>Shared among the creatures; the avatar gets something beside.</summary>
    public static void GiveXP(ServerPlayer player, JsonArray creatures, long xp)
    {
        if (creatures.Count == 0) return;
        var share = xp / creatures.Count;
        foreach (var id in creatures)
            if (player.Creature(id.AsText()) is { } creature) Creatures.AddXP(player, creature, share);
        player.AddAvatarXP((long)(share * AvatarShare));
    }

    private static void Start(ServerPlayer player, JsonObject arguments, DefinitionNode? dungeon, string difficultyLevel)
    {
        if (arguments.Flag("retry")) player.Purse.Take("hc", player.Content.Rows("prices").FirstOrDefault()?.GetAsInt("hcLevelRetry") ?? 0);
        else player.Purse.Pay(dungeon?.Get("price") ?? "");
        if (player.Counting.Place(difficultyLevel) is { } place) player.Counting.Add(MissionCounters.Fight(place));
    }

    /// <param name="won">Where the player's state lists what is won.</param>
    private static void End(ServerPlayer player, JsonObject arguments, DefinitionNode? dungeon, string difficultyLevel, string won)
    {
        var success = arguments.Flag("success");
        var place = player.Counting.Place(difficultyLevel);
        var report = player.State("lastBattle");
        foreach (var key in Reported) report[key] = arguments[key]?.DeepClone();
        player.Counting.Killed(arguments.Items("killed"), place);
        if (arguments.Items("rewards") is { } rewards)
        {
            player.Grant(rewards, place);
            GiveXP(player, arguments.Items("creatures") ?? [], rewards.Where(static reward => reward.Text("type") == "xp").Sum(static reward => (long)Math.Max(0, reward.Int("quantity"))));
            player.Grant([AvatarXP(player, dungeon?.Get("rewards") ?? "", success ? PrizePurpose.Victory : PrizePurpose.Wave, arguments.Int("wave"))], place);
        }
        if (success && dungeon is not null) Won(player, dungeon.sku, won);
        Count(player, place, success, arguments.Items("creatures")?.Count ?? 0);
    }

    private static JsonObject AvatarXP(ServerPlayer player, string formula, PrizePurpose purpose, int wave, int times = 1)
    {
        var prizes = new PrizeEvaluation(new ServerDice(player.Content), purpose, wave).Evaluate(formula);
        return new() { ["type"] = "xpAvatar", ["quantity"] = times * prizes.Where(static prize => prize.Good == "xpAvatar").Sum(static prize => prize.Amount) };
    }

    private static void Count(ServerPlayer player, BattlePlace? battle, bool success, int creatures)
    {
        if (battle is not { } place) return;
        var pve = player.State("pve");
        if (pve["currentWinStreak"] is not JsonObject streaks) pve["currentWinStreak"] = streaks = [];
        if (!success)
        {
            streaks.Members(place.Type)?.Remove(place.Region);
            return;
        }
        new Progress(place.Type, place.Region).AddTo(streaks);
        player.Counting.Add(MissionCounters.Win(place));
        player.Counting.Add(MissionCounters.WinStreak(place, Progress.Count(streaks, place.Type, place.Region)));
        player.Counting.Add(MissionCounters.WinWithCreatures(place, creatures));
    }

    private static void Won(ServerPlayer player, string sku, string list)
    {
        var won = player.List("pve", list);
        if (!won.Any(level => level.AsText() == sku)) won.Add(sku);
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
