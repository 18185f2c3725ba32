using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Stones, cards and chests. What each holds is rolled and stored before the player sees it, and stays until he opens it.</summary>
internal static class Summoning
{
    private const string Kind = "held";

    [GameAction("rng/previsualize")]
    public static JsonObject Show(ServerPlayer player, JsonObject arguments) => new()
    {
        ["chests"] = All(player, "gatchaItem", "chest"),
        ["tutorialStones"] = All(player, "gatchaCreature", "tutorialStone"),
        ["stones"] = All(player, "gatchaCreature", "stone"),
        ["jokers"] = All(player, "jokerGatcha", "joker"),
    };

    [GameAction("gatcha/stone")]
    public static JsonObject OpenStone(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Row("gatchaCreature", arguments.Text("gatchaSKU")) is { } stone)
        {
            var type = stone.Get("stoneType");
            if (arguments.Flag("useParts")) UseParts(player, type + "GatchaStonePart", player.Content.Row("gatchaCreaturePart", ("stonePartType", type))?.GetAsInt("amount") ?? 0);
            else if (!UseOwned(player, type + "GatchaStone") && !arguments.Flag("isFree")) Pay(player, ("sc", stone.GetAsInt("priceSC")), ("hc", stone.GetAsInt("priceHC")));
            if (arguments.Flag("isFree")) Freebies.Use(player, "gatchaCreature");
            Take(player, arguments.Flag("isTutorial") ? "tutorialStone" : "stone", stone, arguments.Long("creatureId"));
            player.Counting.Add(MissionCounters.UseGatcha(chest: false, stone.sku));
        }
        // The client drops what all stones hold when one is opened. Those that stayed closed keep it: an opening is no new roll for the others.
        return With(player, "stones", All(player, "gatchaCreature", "stone"));
    }

    [GameAction("gatcha/joker")]
    public static JsonObject OpenJoker(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Row("jokerGatcha", arguments.Text("jokerSKU")) is not { } joker) return [];
        var (good, parts) = (joker.Get("currency"), joker.GetAsInt("priceJokerGatchaPart"));
        if (arguments.Flag("useParts")) UseParts(player, good + "Part", parts);
        else if (!UseOwned(player, good)) Pay(player, ("sc", joker.GetAsInt("priceSC")), ("hc", joker.GetAsInt("priceHC")), ("redEnvelope", joker.GetAsInt("priceRedEnvelope")));
        Take(player, "joker", joker, arguments.Long("creatureId"));
        player.Counting.Add(MissionCounters.UseGatcha(chest: false, joker.sku));
        return With(player, "next", Held(player, "joker", joker));
    }

    [GameAction("gatcha/chest")]
    public static JsonObject OpenChest(ServerPlayer player, JsonObject arguments)
    {
        var size = arguments.Text("size");
        if (player.Content.Row("gatchaItem", ("chestType", size)) is not { } chest) return [];
        if (arguments.Flag("isFree")) Freebies.Use(player, "gatchaItem");
        if (!UseOwned(player, size + "GatchaChest") && !arguments.Flag("isFree"))
        {
            var keys = player.Content.Row("gatchaChestPrices", ("size", size))?.Get("keyPrice") ?? "";
            player.Purse.Pay(keys);
            foreach (var key in ServerContent.Goods(keys)) player.Counting.Add(MissionCounters.SpendCurrency(key.Good, key.Amount));
        }
        var ids = new Queue<long>((arguments.Items("runeIds") ?? []).Select(static id => id.AsLong()));
        foreach (var reward in Held(player, "chest", chest))
        {
            player.Counting.Obtained(reward.Text("type"), reward.Text("sku"), reward.Int("amount"));
            if (reward.Text("type") != "rune") player.Purse.Add(reward.Text("type"), reward.Int("amount"), reward.Text("sku"));
            else if (ids.TryDequeue(out var id)) player.AddRune(reward.Text("sku"), id, reward.At("seed"), reward.At("stats"));
            else player.Purse.Add("sc", player.RunePrice(reward.Text("sku")));
        }
        player.Documents.Remove(Kind, "chest/" + chest.sku);
        player.Counting.Add(MissionCounters.UseGatcha(chest: true, chest.sku));
        return With(player, "next", Held(player, "chest", chest));
    }

    [GameAction("gatcha/exclusive/next")]
    public static JsonObject NextExclusive(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Row("exclusiveStone", arguments.Text("exclusiveSKU")) is not { } stone || SummonRolls.CurrentDrop(player, stone.sku) is not { } drop) return [];
        return new() { ["nextCreature"] = Creature(Held(player, "exclusive", stone)), ["weekInYear"] = drop.GetAsInt("week"), ["monthInYear"] = drop.GetAsInt("month") };
    }

    [GameAction("gatcha/exclusive/open")]
    public static JsonObject OpenExclusive(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Row("exclusiveStone", arguments.Text("exclusiveSKU")) is not { } stone) return [];
        if (arguments.Flag("useParts")) UseParts(player, stone.Get("currencyPart"), stone.GetAsInt("pricePart"));
        else player.Purse.Take(stone.Get("currency"), 1);
        Take(player, "exclusive", stone, arguments.Long("creatureId"));
        player.Counting.Add(MissionCounters.UseGatcha(chest: false, stone.sku));
        return With(player, "next", Creature(Held(player, "exclusive", stone)));
    }

    private static JsonObject All(ServerPlayer player, string table, string kind) =>
        new(player.Content.Rows(table).Select(row => KeyValuePair.Create<string, JsonNode?>(row.sku, Held(player, kind, row))));

    /// <summary>A copy of what the good holds; rolled when it is new, or when it held the creature of another week.</summary>
    private static JsonArray Held(ServerPlayer player, string kind, DefinitionNode good)
    {
        var id = $"{kind}/{good.sku}";
        var period = kind == "exclusive" ? SummonRolls.CurrentDrop(player, good.sku)?.sku ?? "" : "";
        if (player.Documents.Find(Kind, id) is not { } held || held.Text("period") != period)
            player.Documents.Put(Kind, id, held = new() { ["period"] = period, ["goods"] = SummonRolls.Roll(player, kind, good) });
        return (JsonArray)held["goods"]!.DeepClone();
    }

    private static void Take(ServerPlayer player, string kind, DefinitionNode good, long creatureId)
    {
        if (Creature(Held(player, kind, good)) is not { Length: > 0 } creature) return;
        player.AddCreature(creature, creatureId);
        player.Counting.Obtained("creature", creature, 1);
        player.Counting.Creature(creature, static (kind, row) => MissionCounters.SummonCreature(kind, row.GetAsInt("rank")));
        player.Counting.Add(MissionCounters.SummonCreatureBySku(good.sku, creature));
        SummonRolls.Remember(player, kind, good, creature);
        player.Documents.Remove(Kind, $"{kind}/{good.sku}");
    }

    private static string Creature(JsonArray goods) => goods.Count > 0 ? goods[0].Text("sku") : "";

    private static bool UseOwned(ServerPlayer player, string good)
    {
        if (player.Purse.Count(good) < 1) return false;
        player.Purse.Take(good, 1);
        return true;
    }

    /// <summary>Parts that are missing are bought.</summary>
    private static void UseParts(ServerPlayer player, string good, int amount)
    {
        if (player.Purse.Count(good) >= amount) player.Purse.Take(good, amount);
        else player.Purse.Take("hc", amount);
    }

    /// <summary>The first price that the good has.</summary>
    private static void Pay(ServerPlayer player, params ReadOnlySpan<(string Good, int Amount)> prices)
    {
        foreach (var (good, amount) in prices)
        {
            if (amount == 0) continue;
            player.Purse.Take(good, amount);
            return;
        }
    }

    private static JsonObject With(ServerPlayer player, string key, JsonNode value)
    {
        var reply = player.Purse.Balances();
        reply[key] = value;
        return reply;
    }
}
