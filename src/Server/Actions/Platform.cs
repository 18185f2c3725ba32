using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What the settings offer beside options.</summary>
internal static class Platform
{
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
