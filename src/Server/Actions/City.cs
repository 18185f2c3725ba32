using System.Text.Json.Nodes;
using Stonewake.Rules.Economy;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>The buildings of the town.</summary>
internal static class City
{
    /// <summary>What a building of the town holds when it is full.</summary>
    [GameAction("currency/sc")]
    public static JsonObject? CollectSoft(ServerPlayer player, JsonObject arguments) => Collect<ClinkMill>(player, "sc");

    [GameAction("currency/hc")]
    public static JsonObject? CollectHard(ServerPlayer player, JsonObject arguments) => Collect<StarCellar>(player, "hc");

    private static JsonObject? Collect<T>(ServerPlayer player, string good) where T : Source
    {
        player.Purse.Add(good, player.Content.Table<T>().FirstOrDefault()?.Max ?? 0);
        return null;
    }
}
