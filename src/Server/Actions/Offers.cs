using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What is offered to this player beside the shop, each thing once.</summary>
internal static class Offers
{
    [GameAction("specialoffers/get")]
    public static JsonObject Get(ServerPlayer player, JsonObject arguments)
    {
        var reply = new JsonObject();
        foreach (var row in player.Content.Rows("specialOffers"))
        {
            if (player.Content.Row("shopItems", row.Get("shopItem"))?.GetAsBool("enabled") != true) continue;
            // "offer_glyph_01" is one of the key "glyph".
            var key = row.sku.Split('_') is [_, var kind, ..] ? kind : "normal";
            if (reply[key] is not JsonObject offers) reply[key] = offers = new() { ["specialOffers"] = new JsonArray(), ["purchased"] = new JsonArray() };
            var state = Of(player, row);
            state["lastShow"] = player.Now;
            var bought = state.Int("purchasedTimes");
            ((JsonArray)offers[bought > 0 ? "purchased" : "specialOffers"]!).Add((JsonNode)new JsonObject
            {
                ["sku"] = row.sku, ["firstShow"] = state.Long("firstShow"), ["lastShow"] = player.Now, ["purchased"] = bought > 0, ["purchasedTimes"] = bought,
                ["limit"] = 1, ["group"] = row.sku, ["tier"] = 0, ["showPopUp"] = false, ["isStarterPack"] = key == "starter",
            });
        }
        return reply;
    }

    /// <param name="item">Of the shop, offered or not.</param>
    public static void Bought(ServerPlayer player, string item)
    {
        if (player.Content.Row("specialOffers", ("shopItem", item)) is not { } row) return;
        var state = Of(player, row);
        state["purchasedTimes"] = state.Int("purchasedTimes") + 1;
    }

    private static JsonObject Of(ServerPlayer player, DefinitionNode offer)
    {
        var all = player.State("offers");
        if (all[offer.sku] is not JsonObject state) all[offer.sku] = state = new() { ["firstShow"] = player.Now };
        return state;
    }
}
