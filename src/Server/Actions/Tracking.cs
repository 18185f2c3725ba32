using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Counters that the client wants to find again at the next login.</summary>
internal static class Tracking
{
    [GameAction("values/get/tracking")]
    public static JsonObject Counters(ServerPlayer player, JsonObject arguments) => (JsonObject?)player.Documents.Find("state", "counters")?.DeepClone() ?? [];

    [GameAction("values/set/tracking")]
    public static JsonObject SetCounter(ServerPlayer player, JsonObject arguments) => Set(player, "counters", arguments);

    [GameAction("values/set/shared")]
    public static JsonObject SetShared(ServerPlayer player, JsonObject arguments) => Set(player, "shared", arguments);

    private static JsonObject Set(ServerPlayer player, string group, JsonObject arguments)
    {
        player.State(group)[arguments.Text("key")] = arguments["value"]?.DeepClone();
        return [];
    }
}
