using System.Text.Json.Nodes;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;

namespace Stonewake.Server.Actions;

/// <summary>What the settings offer beside options.</summary>
internal static class Platform
{
    /// <summary>One for each region of the map. It is earned with its last level, and stays.</summary>
    [PlayerRequest("/api/medals/list")]
    public static Answer Medals(ServerPlayer player, JsonObject arguments) =>
        new JsonArray([.. player.Content.Table<CampaignRegion>().Where(static region => region.InGame).Select(region =>
        {
            if (Campaign.IsWonThroughout(player, region.Sku, 0)) player.Once("player", "medals", region.Sku);
            return new JsonObject { ["region"] = region.Sku, ["unlocked"] = player.List("player", "medals").Any(medal => medal.AsText() == region.Sku) };
        })]);

    [GameAction("vouchers/apply")]
    public static JsonObject Voucher(ServerPlayer player, JsonObject arguments)
    {
        var code = arguments.Text("token").Trim().ToUpperInvariant();
        // A code that was used already is as wrong as one that doesn't exist.
        if (player.Content.Voucher(code) is not { Length: > 0 } goods || !player.Once("player", "vouchers", code)) return new() { ["status"] = "INVALID" };
        foreach (var good in ServerContent.Goods(goods)) Letters.Add(player, "norv", good.Good, good.Amount);
        return new() { ["status"] = "SUCCESS" };
    }
}
