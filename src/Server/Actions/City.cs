using System.Text.Json.Nodes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>The buildings of the town.</summary>
internal static class City
{
    /// <summary>What a building of the town holds when it is full.</summary>
    [GameAction("currency/sc")]
    public static JsonObject? CollectSoft(ServerPlayer player, JsonObject arguments) => Collect(player, "sc", "softCurrencyRate");

    [GameAction("currency/hc")]
    public static JsonObject? CollectHard(ServerPlayer player, JsonObject arguments) => Collect(player, "hc", "hardCurrencyRate");

    private static JsonObject? Collect(ServerPlayer player, string good, string building)
    {
        player.Purse.Add(good, player.Content.Rows(building).FirstOrDefault()?.GetAsInt("max") ?? 0);
        return null;
    }
}
