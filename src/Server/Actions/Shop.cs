using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Shops;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What the player buys with the game's own currencies, and what the store brings.</summary>
internal static class Shop
{
    private const string Transactions = "transaction";

    [GameAction("shop/purchase")]
    public static JsonObject? Buy(ServerPlayer player, JsonObject arguments) => Sell(player, arguments.Text("itemSku"), "shop/purchase");

    [GameAction("guild/shop/purchase")]
    public static JsonObject? BuyInHall(ServerPlayer player, JsonObject arguments)
    {
        var sku = arguments.Text("itemSku");
        // A smaller guild does not see it, and who has no guild is not there.
        if (player.Content.Table<ShopItem>()[sku] is not { } item || player.Halls.Own is not { } own
            || own.Level < item.GuildLevel || player.Purse.Count(item.PriceType) < item.Price) return null;
        return Sell(player, sku, "guild/shop/purchase");
    }

    private static JsonObject? Sell(ServerPlayer player, string sku, string action)
    {
        if (player.Content.Table<ShopItem>()[sku] is not { PriceType: not "real" } item || !item.IsSold(player.Content.Tables)) return null;
        player.Spend(item.PriceType, (int)item.Price);
        Sold(player, item, action);
        player.Counting.Add(MissionCounters.incPurchaseShop(sku, 1, "purchaseShop"));
        return null;
    }

    /// <summary>Purchases of the store and gifts of popups that the player has not got yet.</summary>
    [GameAction("transaction")]
    public static JsonObject Deliver(ServerPlayer player, JsonObject arguments)
    {
        var pending = new JsonArray();
        foreach (var (id, transaction) in player.Documents.All(Transactions))
        {
            player.Documents.Remove(Transactions, id);
            pending.Add(transaction.DeepClone());
            if (player.Content.Table<ShopItem>()[transaction.Text("productId")] is { } item) Claims.Open(player, "transaction", item.Goodies, "shp");
        }
        return new() { ["txs"] = pending };
    }

    /// <summary>The store has sold something, which now waits until the player asks for it.</summary>
    public static void Book(ServerPlayer player, ShopItem item, string order)
    {
        player.Documents.Put(Transactions, order, new() { ["source"] = "transaction", ["productId"] = item.Sku });
        player.Counting.Add(MissionCounters.incPurchaseShop(item.Sku, 1, "purchaseShop"));
        NoteSale(player, item);
    }

    /// <summary>Waits with the purchases, and costs nothing.</summary>
    public static void Give(ServerPlayer player, string item, string order) =>
        player.Documents.Put(Transactions, order, new() { ["source"] = "reward/custo", ["productId"] = item });

    /// <summary>A limited item has been bought as often as it can be for now.</summary>
    public static bool IsSoldOut(ServerPlayer player, ShopItem item) => item.Limit is not null && Limits(player).Items(item.Sku)?.Count >= item.Amount;

    private static void Sold(ServerPlayer player, ShopItem item, string action)
    {
        Claims.Open(player, action, item.Goodies, "shp");
        NoteSale(player, item);
    }

    private static void NoteSale(ServerPlayer player, ShopItem item)
    {
        Offers.Bought(player, item.Sku);
        if (item.Limit is not { } limit) return;
        Limits(player).EnsureItems(item.Sku).Add(player.Now + Calendar.Until(limit.EndFor(player.UtcNow), player));
    }

    /// <summary>Until when limited items stay sold out, in milliseconds.</summary>
    public static JsonObject Limits(ServerPlayer player)
    {
        var all = player.State("shop").EnsureMembers("soldOutUntil");
        foreach (var (sku, moments) in all.ToArray())
        {
            // Nothing that is bought now would stay sold out for longer: then the clock was set back.
            var longest = player.Content.Table<ShopItem>()[sku]?.Limit is { } limit ? player.Now + Calendar.Until(limit.EndFor(player.UtcNow), player) : 0;
            var left = moments!.AsArray().Select(moment => Math.Min(moment.AsLong(), longest)).Where(moment => moment > player.Now).ToArray();
            if (left.Length == 0) all.Remove(sku);
            else all[sku] = new JsonArray([.. left.Select(static moment => JsonValue.Create(moment))]);
        }
        return all;
    }
}

/// <summary>What is offered to this player beside the shop, each thing once.</summary>
internal static class Offers
{
    [GameAction("specialoffers/get")]
    public static JsonObject Get(ServerPlayer player, JsonObject arguments)
    {
        var reply = new JsonObject();
        var comes = arguments.Text("trigger") == "GAME_ENTER" && Calendar.IsFirstSeenIn(Period.DayOf(player.UtcNow), player, "offers");
        foreach (var row in player.Content.Table<SpecialOffer>())
        {
            if (row.Level > player.Level || player.Content.Table<ShopItem>()[row.ShopItem]?.IsSold(player.Content.Tables) != true) continue;
            if (reply[row.Key] is not JsonObject offers)
                reply[row.Key] = offers = new() { ["specialOffers"] = new JsonArray(), ["purchased"] = new JsonArray() };
            var state = Of(player, row);
            state["lastShow"] = player.Now;
            var (first, bought) = (state.Long("firstShow"), state.Int("purchasedTimes"));
            // Whoever comes hears of one offer a day: of each while it is new to him, and once more in its last days.
            var left = first + row.Days * TimeSpan.MillisecondsPerDay - player.Now;
            var call = left < 2 * TimeSpan.MillisecondsPerDay ? "called" : "announced";
            var calls = comes && row.Days > 0 && left > 0 && bought == 0 && !state.Flag(call);
            if (calls) (state[call], comes) = (true, false);
            var offer = new JsonObject
            {
                ["sku"] = row.Sku, ["firstShow"] = first, ["lastShow"] = player.Now,
                ["purchased"] = bought > 0, ["purchasedTimes"] = bought, ["limit"] = row.Limit,
                ["group"] = row.Group, ["tier"] = row.Tier, ["showPopUp"] = calls,
                ["isStarterPack"] = row.Key == "starter", ["discount"] = row.Discount, ["icon"] = row.Icon,
            };
            if (row.Days > 0) offer["expiresIn"] = first + row.Days * TimeSpan.MillisecondsPerDay;
            ((JsonArray)offers[bought > 0 ? "purchased" : "specialOffers"]!).Add((JsonNode)offer);
        }
        return reply;
    }

    /// <param name="item">Of the shop, offered or not.</param>
    public static void Bought(ServerPlayer player, string item)
    {
        if (player.Content.Table<SpecialOffer>().FirstOrDefault(offer => offer.ShopItem == item) is not { } row) return;
        var state = Of(player, row);
        state["purchasedTimes"] = state.Int("purchasedTimes") + 1;
    }

    private static JsonObject Of(ServerPlayer player, SpecialOffer offer)
    {
        var all = player.State("offers");
        if (all[offer.Sku] is not JsonObject state) all[offer.Sku] = state = new() { ["firstShow"] = player.Now };
        return state;
    }
}

/// <summary>A stall whose goods change every few hours. The offer is rolled with its goods, so everybody sees what he buys.</summary>
internal static class MagicalShop
{
    /// <summary>In Clinks, what anybody has who can come here.</summary>
    private const int EverydayPrice = 1000;

    [GameAction("magicalshop/get")]
    public static JsonObject Show(ServerPlayer player, JsonObject arguments)
    {
        var period = (player.Content.Table<StallSettings>().FirstOrDefault()?.ResetTime ?? 0) * 1000L;
        var stall = player.State("magicalShop");
        var age = player.Now - stall.Long("resetTime");
        if (!stall.Has("items") || age >= period) Fill(player, stall);
        // The clock was set back: that brings no new goods.
        else if (age < 0) stall["resetTime"] = player.Now;
        return new()
        {
            ["resetTime"] = stall.Long("resetTime"), ["slots"] = Slots(player, stall),
            ["items"] = stall["items"]!.DeepClone(), ["purchased"] = stall["purchased"]!.DeepClone()
        };
    }

    [GameAction("magicalshop/refresh")]
    public static JsonObject Refresh(ServerPlayer player, JsonObject arguments)
    {
        player.Spend("hc", player.Content.Table<StallSettings>().FirstOrDefault()?.RefillPrice ?? 0);
        Fill(player, player.State("magicalShop"));
        return Show(player, arguments);
    }

    [GameAction("magicalshop/purchaseitem")]
    public static JsonObject? Buy(ServerPlayer player, JsonObject arguments)
    {
        var (stall, slot) = (player.State("magicalShop"), arguments.Int("slot"));
        if (stall.Items("items")?.ElementAtOrDefault(slot - 1) is not { } item || stall["purchased"]!.AsArray().Any(bought => bought.AsInt() == slot))
            return null;
        stall["purchased"]!.AsArray().Add(slot);
        player.Spend(item.At("cost").Text("currency"), item.At("cost").Int("amount"));
        var good = (JsonObject)item.At("reward")![0]!.DeepClone();
        good["quantity"] = good.Int("amount", 1);
        good["id"] = arguments.Long("nextEntityId");
        player.Grant([good]);
        var type = good.Text("type");
        player.Counting.Add(MissionCounters.incPurchaseShop(type.EndsWith("EvolutionItem", StringComparison.Ordinal) ? "evolutionItem"
            : type.EndsWith("GuildXpPotion", StringComparison.Ordinal) ? "guildPotion" : type,
            good.Int("quantity"), "purchaseMagicalShop"));
        player.Counting.Add(MissionCounters.incMagicalShopPurchaseShop());
        return null;
    }

    [GameAction("magicalshop/purchaseslot")]
    public static JsonObject? BuySlot(ServerPlayer player, JsonObject arguments)
    {
        var stall = player.State("magicalShop");
        var next = Slots(player, stall) + 1;
        if (player.Content.Table<StallPlace>().FirstOrDefault(place => place.Number == next)?.Price is not { } price) return null;
        player.Spend(price.Good, price.Amount);
        stall["slots"] = next;
        return null;
    }

    private static int Slots(ServerPlayer player, JsonObject stall) =>
        stall.Int("slots", (player.Content.Table<StallPlace>().FirstOrDefault()?.Number ?? 1) - 1);

    private static void Fill(ServerPlayer player, JsonObject stall)
    {
        var choices = player.Content.Stall.ToArray();
        Random.Shared.Shuffle(choices);
        // An errand asks everybody to take something home each day.
        var first = Array.FindIndex(choices,
            static choice => ServerContent.Goods(choice.Text("price")).All(static price => price is { Good: "sc", Amount: <= EverydayPrice }));
        if (first > 0) (choices[0], choices[first]) = (choices[first], choices[0]);
        var places = player.Content.Table<StallPlace>().LastOrDefault()?.Number ?? 0;
        var items = new JsonArray();
        foreach (var choice in choices.Take(places))
        {
            if (SummonRolls.Goods(player, choice.Text("goods")) is not [{ } good, ..]) continue;
            var price = ServerContent.Goods(choice.Text("price")).First();
            items.Add((JsonNode)new JsonObject
            {
                ["itemSku"] = choice.Text("sku"), ["cost"] = new JsonObject { ["currency"] = price.Good, ["amount"] = price.Amount },
                ["reward"] = new JsonArray(good.DeepClone())
            });
        }
        (stall["resetTime"], stall["items"], stall["purchased"]) = (player.Now, items, new JsonArray());
    }
}
