using System.Text.Json.Nodes;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Dungeons beside the campaign.</summary>
internal static class Dungeons
{
    /// <summary>The client names the level here, not its difficulty.</summary>
    [GameAction("dungeon/special/start")]
    public static JsonObject? SpecialStart(ServerPlayer player, JsonObject arguments)
    {
        var difficultyLevel = player.Content.Table<SpecialLevel>()[arguments.Text("dungeonLevel")]?.DifficultyLevel ?? "";
        Battles.Begin(player, arguments, player.Content.Table<SpecialFight>()[difficultyLevel], difficultyLevel);
        return null;
    }

    /// <summary>In a dungeon beside the campaign.</summary>
    [GameAction("dungeon/special/end")]
    public static JsonObject? SpecialEnd(ServerPlayer player, JsonObject arguments)
    {
        var sku = arguments.Text("dungeonLevel");
        var success = Battles.End(player, arguments, player.Content.Table<SpecialFight>()[sku], sku, "specialDungeonsLevels");
        if (success && player.Counting.Place(sku) is { } place) player.Counting.Completed(place);
        return null;
    }
}
