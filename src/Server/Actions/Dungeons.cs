using System.Text.Json.Nodes;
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
        var difficultyLevel = player.Content.Row("specialDungeonLevels", arguments.Text("dungeonLevel"))?.Get("level") ?? "";
        Battles.Begin(player, arguments, player.Content.Row("specialDungeonDifficultyLevels", difficultyLevel), difficultyLevel);
        return null;
    }

    /// <summary>In a dungeon beside the campaign.</summary>
    [GameAction("dungeon/special/end")]
    public static JsonObject? SpecialEnd(ServerPlayer player, JsonObject arguments)
    {
        var sku = arguments.Text("dungeonLevel");
        var success = Battles.End(player, arguments, player.Content.Row("specialDungeonDifficultyLevels", sku), sku, "specialDungeonsLevels");
        if (success && player.Counting.Place(sku) is { } place) player.Counting.Completed(place);
        return null;
    }
}
