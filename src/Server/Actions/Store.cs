using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Shops;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;

namespace Stonewake.Server.Actions;

/// <summary>Plays the store of a platform that has none. Nobody pays: every month brings play money, and what is left is kept.</summary>
internal static class Store
{
    /// <summary>In hundredths, like all money here.</summary>
    private const int Monthly = 500;

    [PlayerRequest("/api/store/products")]
    public static Answer Products(ServerPlayer player, JsonObject arguments) => new JsonObject
    {
        ["money"] = Money(player).Int("money") / 100.0,
        ["products"] = new JsonArray([.. player.Content.Table<ShopItem>().Where(item => IsSold(player, item)).Select(static item => new JsonObject
        {
            ["sku"] = item.Sku, ["price"] = item.Price, ["localisedPrice"] = item.Price,
            ["localisedPriceStr"] = item.Price.ToString("0.00", CultureInfo.InvariantCulture), ["currencySymbol"] = "", ["currencyCode"] = "XTS",
        })]),
    };

    /// <summary>The player agrees to the price. It is taken when the order comes back.</summary>
    [PlayerRequest("/api/store/order")]
    public static Answer Order(ServerPlayer player, JsonObject arguments)
    {
        var product = arguments.Text("productId");
        if (player.Content.Table<ShopItem>()[product] is not { } item || !IsSold(player, item)) return new(404);
        var order = Guid.NewGuid().ToString("N");
        return new JsonObject
        {
            ["purchaseData"] = new JsonObject { ["productId"] = product, ["orderId"] = order }.ToJsonString(), ["signature"] = Sign(player, product, order)
        };
    }

    /// <summary>Checks an order, takes its price and books its goods, all of it or nothing. An order counts once.</summary>
    [PlayerRequest("/api/googlePayment/apply")]
    public static Answer Verify(ServerPlayer player, JsonObject arguments)
    {
        var (product, order) = (arguments.Text("productId"), arguments.Text("orderId"));
        var isOurs = CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Sign(player, product, order)),
            Encoding.UTF8.GetBytes(arguments.Text("signature")));
        if (order.Length == 0 || !isOurs || player.Content.Table<ShopItem>()[product] is not { } item || !IsSold(player, item)) return new(404);
        if (player.List("shop", "orders").Any(known => known.AsText() == order)) return new(409);
        if (Shop.IsSoldOut(player, item)) return new(406);
        var (purse, price) = (Money(player), (int)Math.Round(item.Price * 100));
        if (purse.Int("money") < price) return new(402);
        purse["money"] = purse.Int("money") - price;
        player.List("shop", "orders").Add(order);
        Season.Bought(player, product);
        Shop.Book(player, item, order);
        return Answer.Empty;
    }

    private static bool IsSold(ServerPlayer player, ShopItem item) => item.PriceType == "real" && item.IsSold(player.Content.Tables);

    private static JsonObject Money(ServerPlayer player)
    {
        var purse = player.State("store");
        if (Calendar.IsFirstSeenIn(Period.MonthOf(player.UtcNow), player, "playMoney")) purse["money"] = purse.Int("money") + Monthly;
        return purse;
    }

    /// <summary>With a key that is made for the first order and never leaves the server. It is the player's own, so nobody else's order fits.</summary>
    private static string Sign(ServerPlayer player, string product, string order)
    {
        var store = player.State("store");
        if (!store.Has("key")) store["key"] = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        return Convert.ToHexString(HMACSHA256.HashData(Convert.FromHexString(store.Text("key")), Encoding.UTF8.GetBytes($"{order}\n{product}")));
    }
}
