using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Goods that gather while nobody plays. They begin with the first question.</summary>
internal static class IdleRewards
{
    [GameAction("afkrewards/status")]
    public static JsonObject? Status(ServerPlayer player, JsonObject arguments)
    {
        var state = player.State("idle");
        if (!state.Has("lastCollect") || state.Long("lastCollect") > player.Now) state["lastCollect"] = player.Now;
        return new() { ["rewards"] = new JsonObject { ["lastCollect"] = state.Long("lastCollect") } };
    }
}
