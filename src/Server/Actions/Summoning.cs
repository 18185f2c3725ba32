using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Summoning;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Stones, cards and chests. What each holds is rolled and stored before the player sees it, and stays until he opens it.</summary>
internal static class Summoning
{
    private const string Kind = "held";

    [GameAction("rng/previsualize")]
    public static JsonObject Show(ServerPlayer player, JsonObject arguments) => new()
    {
        ["chests"] = All<Trunk>(player, "chest"),
        ["tutorialStones"] = All<Napstone>(player, "tutorialStone"),
        ["stones"] = All<Napstone>(player, "stone"),
        ["jokers"] = All<CallingCard>(player, "joker"),
    };

    [GameAction("gatcha/stone")]
    public static JsonObject OpenStone(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Table<Napstone>()[arguments.Text("gatchaSKU")] is { } stone && IsPaid(stone.StoneType))
        {
            Take(player, arguments.Flag("isTutorial") ? "tutorialStone" : "stone", stone, arguments.Long("creatureId"), arguments.Text("creatureSKU"));
            player.Counting.Add(MissionCounters.incGatcha(chest: false, stone.Sku));
        }
        // The client drops what all stones hold when one is opened. Those that stayed closed keep it: an opening is no new roll for the others.
        return With(player, "stones", All<Napstone>(player, "stone"));

        bool IsPaid(string type) => arguments.Flag("useParts")
            ? UseParts(player, type + "GatchaStonePart", player.Content.Table<NapstoneChip>().FirstOrDefault(row => row.StonePartType == type)?.Amount ?? 0)
            : arguments.Flag("isFree") && Freebies.UseNow(player, "gatchaCreature")
                || Take(player, type + "GatchaStone", 1) || Pay(player, ("bp", stone.PriceBP), ("sc", stone.PriceSC), ("hc", stone.PriceHC));
    }

    [GameAction("gatcha/joker")]
    public static JsonObject OpenJoker(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Table<CallingCard>()[arguments.Text("jokerSKU")] is not { } joker) return [];
        var isPaid = arguments.Flag("useParts") ? UseParts(player, joker.Currency + "Part", joker.PriceJokerGatchaPart)
            : Take(player, joker.Currency, 1) || Pay(player, [.. ServerContent.Goods(joker.Price).Select(static good => (good.Good, good.Amount))]);
        if (isPaid)
        {
            Take(player, "joker", joker, arguments.Long("creatureId"));
            player.Counting.Add(MissionCounters.incGatcha(chest: false, joker.Sku));
        }
        return With(player, "next", Held(player, "joker", joker));
    }

    [GameAction("gatcha/chest")]
    public static JsonObject OpenChest(ServerPlayer player, JsonObject arguments)
    {
        var size = arguments.Text("size");
        if (player.Content.Table<Trunk>().FirstOrDefault(row => row.ChestType == size) is not { } chest) return [];
        if (!(arguments.Flag("isFree") && Freebies.UseNow(player, "gatchaItem")) && !Take(player, size + "GatchaChest", 1) && !Unlock(player, size))
            return With(player, "next", Held(player, "chest", chest));
        var ids = new Queue<long>((arguments.Items("runeIds") ?? []).Select(static id => id.AsLong()));
        foreach (var reward in Held(player, "chest", chest))
        {
            player.Counting.Obtained(reward.Text("type"), reward.Text("sku"), reward.Int("amount"));
            if (reward.Text("type") != "rune") player.Purse.Add(reward.Text("type"), reward.Int("amount"), reward.Text("sku"));
            else if (ids.TryDequeue(out var id)) player.AddRune(reward.Text("sku"), id, reward.At("seed"), reward.At("stats"));
            else player.Purse.Add("sc", player.RunePrice(reward.Text("sku")));
        }
        player.Documents.Remove(Kind, "chest/" + chest.Sku);
        player.Counting.Add(MissionCounters.incGatcha(chest: true, chest.Sku));
        return With(player, "next", Held(player, "chest", chest));
    }

    [GameAction("gatcha/exclusive/next")]
    public static JsonObject NextExclusive(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Table<TExclusiveStone>()[arguments.Text("exclusiveSKU")] is not { } stone) return [];
        return new()
        {
            ["nextCreature"] = Creature(Held(player, "exclusive", stone)),
            ["weekInYear"] = ISOWeek.GetWeekOfYear(player.UtcNow), ["monthInYear"] = player.UtcNow.Month
        };
    }

    [GameAction("gatcha/exclusive/open")]
    public static JsonObject OpenExclusive(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Table<TExclusiveStone>()[arguments.Text("exclusiveSKU")] is not { } stone) return [];
        if (arguments.Flag("useParts") ? UseParts(player, stone.CurrencyPart, stone.PricePart) : Take(player, stone.Currency, 1))
        {
            Take(player, "exclusive", stone, arguments.Long("creatureId"));
            player.Counting.Add(MissionCounters.incGatcha(chest: false, stone.Sku));
        }
        return With(player, "next", Creature(Held(player, "exclusive", stone)));
    }

    /// <summary>The client learns what each of them holds.</summary>
    private static JsonObject All<T>(ServerPlayer player, string kind) where T : Sealed => new(player.Content.Table<T>().Select(row =>
    {
        var held = Held(player, kind, row);
        // Since the first one was rolled, the player has met him elsewhere. Only somebody new is worth the change.
        if (SummonRolls.IsFirst(player, kind, row) && player.HasMet(Creature(held))
            && SummonRolls.Roll(player, kind, row) is var goods && !player.HasMet(Creature(goods)))
        {
            player.Documents.Put(Kind, $"{kind}/{row.Sku}", new() { ["period"] = "", ["goods"] = goods.DeepClone(), ["before"] = Creature(held) });
            held = goods;
        }
        return KeyValuePair.Create<string, JsonNode?>(row.Sku, held);
    }));

    /// <summary>A copy of what the good holds; rolled when it is new, or when it held the creature of another week.</summary>
    /// <param name="isOpened">What the player was shown comes out, also if another week has begun since.</param>
    private static JsonArray Held(ServerPlayer player, string kind, Sealed good, bool isOpened = false)
    {
        var id = $"{kind}/{good.Sku}";
        var period = kind == "exclusive" ? SummonRolls.CurrentDrop(player, good.Sku)?.Sku ?? "" : "";
        if (player.Documents.Find(Kind, id) is not { } held || held.Text("period") != period && !isOpened
            // Newer content may have left out who slept there, or know somebody where nobody was.
            || held.Items("goods")!.All(inside => inside.Text("type") == "creature" && player.Content.Creature(inside.Text("sku")) is null))
            player.Documents.Put(Kind, id, held = new() { ["period"] = period, ["goods"] = SummonRolls.Roll(player, kind, good) });
        return (JsonArray)held["goods"]!.DeepClone();
    }

    /// <param name="shown">Whoever opens a stone before he hears of a change gets whom he saw.</param>
    private static void Take(ServerPlayer player, string kind, Sealed good, long creatureId, string shown = "")
    {
        if (Creature(Held(player, kind, good, isOpened: true)) is not { Length: > 0 } creature) return;
        if (shown.Length > 0 && shown == player.Documents.Find(Kind, $"{kind}/{good.Sku}").Text("before")) creature = shown;
        player.AddCreature(creature, creatureId);
        player.Counting.Obtained("creature", creature, 1);
        player.Counting.Creature(creature, static (kind, row) => MissionCounters.incElementClassRankNode("summonCreature", kind, row.Rank));
        player.Counting.Add(MissionCounters.incSummonCreatureBySku(good.Sku, creature));
        SummonRolls.Remember(player, kind, good, creature);
        player.Documents.Remove(Kind, $"{kind}/{good.Sku}");
    }

    private static string Creature(JsonArray goods) => goods.Count > 0 ? goods[0].Text("sku") : "";

    /// <summary>False, and nothing changes, if there is less.</summary>
    private static bool Take(ServerPlayer player, string good, int amount)
    {
        if (player.Purse.Count(good) < amount) return false;
        player.Spend(good, amount);
        return true;
    }

    /// <summary>Parts that are missing are bought.</summary>
    private static bool UseParts(ServerPlayer player, string good, int amount) => amount > 0 && (Take(player, good, amount) || Take(player, "hc", amount));

    /// <summary>The first price that the good has. Without one it can't be bought.</summary>
    private static bool Pay(ServerPlayer player, params ReadOnlySpan<(string Good, int Amount)> prices)
    {
        foreach (var (good, amount) in prices)
            if (amount > 0) return Take(player, good, amount);
        return false;
    }

    private static bool Unlock(ServerPlayer player, string size)
    {
        var keys = ServerContent.Goods(player.Content.Table<TItemPrice>().FirstOrDefault(row => row.Size == size)?.KeyPrice ?? "").ToArray();
        if (keys.Length == 0 || keys.Any(key => player.Purse.Count(key.Good) < key.Amount)) return false;
        foreach (var key in keys)
        {
            player.Purse.Take(key.Good, key.Amount);
            player.Counting.Add(MissionCounters.incSpendCurrency(key.Good, key.Amount));
        }
        return true;
    }

    private static JsonObject With(ServerPlayer player, string key, JsonNode value)
    {
        var reply = player.Purse.Balances();
        reply[key] = value;
        return reply;
    }
}
