using System.Text.Json.Nodes;
using Stonewake.Rules.Collection;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What else the player does with his creatures.</summary>
internal static class Collection
{
    [GameAction("creature/favourite")]
    public static JsonObject Favourite(ServerPlayer player, JsonObject arguments)
    {
        var (id, favourites) = (arguments.Text("id"), player.List("collection", "favourites"));
        var known = favourites.FirstOrDefault(entry => entry.AsText() == id);
        if (known is null && player.Documents.Find("creature", id) is null) return [];
        if (known is null) favourites.Add(id);
        else favourites.Remove(known);
        return new() { ["favourite"] = known is null };
    }

    [GameAction("creature/sell")]
    public static JsonObject? Sell(ServerPlayer player, JsonObject arguments)
    {
        string[] ids = [.. (arguments.Items("creatureIds") ?? []).Select(static id => id.AsText()).Distinct()];
        // The last creature can't go.
        if (ids.Length >= player.Documents.All("creature").Count() || ids.Any(id => player.Creature(id) is null || Whereabouts.IsAway(player, id))) return null;
        var prizes = ids.Select(id => player.Content.Creature(player.Creature(id).Text("sku")))
            .Select(row => player.Content.Table<CreatureSale>().FirstOrDefault(sale => sale.Element == row?.Element && sale.Rank == row.Rank)?.Reward ?? "");
        Claims.Open(player, "creature/sell", string.Join(';', prizes.Where(static prize => prize.Length > 0)), "sct");
        foreach (var id in ids) player.RemoveCreature(id);
        return null;
    }

    [GameAction("skin/purchase")]
    public static JsonObject? BuySkin(ServerPlayer player, JsonObject arguments)
    {
        var (sku, owned) = (arguments.Text("skin"), player.List("profile", "skins"));
        if (player.Content.Table<Skin>()[sku] is not { } skin || !skin.IsOnSale(player.UtcNow) || owned.Any(entry => entry.AsText() == sku)
            || !player.Purse.Covers(skin.Price)) return null;
        player.Purse.Pay(skin.Price);
        owned.Add(sku);
        return null;
    }

    /// <summary>Only what is owned, and only on those whom it fits.</summary>
    [GameAction("skin/dress")]
    public static JsonObject? Dress(ServerPlayer player, JsonObject arguments)
    {
        if (player.Content.Table<Skin>()[arguments.Text("skin")] is { } skin && player.List("profile", "skins").Any(owned => owned.AsText() == skin.Sku))
            Wear(player, arguments, skin.Sku, skin.CreatureSku.Contains);
        return null;
    }

    [GameAction("skin/undress")]
    public static JsonObject? Undress(ServerPlayer player, JsonObject arguments)
    {
        Wear(player, arguments, "", static _ => true);
        return null;
    }

    private static void Wear(ServerPlayer player, JsonObject arguments, string skin, Func<string, bool> fits)
    {
        foreach (var id in arguments.Items("creatureIds") ?? [])
            if (player.Creature(id.AsText()) is { } creature && fits(creature.Text("sku"))) creature["skin"] = skin;
    }
}
