using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Runes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Runes: engraved, taken off, sold and powered up.</summary>
internal static class Runes
{
    private const int SetSize = 3;

    [GameAction("creature/rune/couple")]
    public static JsonObject? Engrave(ServerPlayer player, JsonObject arguments)
    {
        var id = arguments.Text("creatureId");
        if (player.Rune(arguments.Text("runeId")) is not { } rune || player.Creature(id) is not { } creature) return null;
        rune["creature"] = arguments.Long("creatureId");
        player.Counting.Creature(creature.Text("sku"), (kind, _) => MissionCounters.EquipRune(kind, Kind(player, rune)));
        var type = Kind(player, rune).Type;
        if (player.Documents.All("rune").Count(other => other.Value.Text("creature") == id && Kind(player, other.Value).Type == type) % SetSize == 0)
            player.Counting.Creature(creature.Text("sku"), (kind, _) => MissionCounters.CompleteRuneSet(type, kind.Class));
        return null;
    }

    [GameAction("creature/rune/decouple")]
    public static JsonObject? TakeOff(ServerPlayer player, JsonObject arguments)
    {
        if (player.Rune(arguments.Text("runeId")) is not { } rune || !rune.Remove("creature")) return null;
        player.Purse.Take("sc", player.Content.Table<RuneRarity>()[RarityOf(player, rune)]?.UngraveSC ?? 0);
        return null;
    }

    [GameAction("creature/rune/destroy")]
    public static JsonObject? Destroy(ServerPlayer player, JsonObject arguments)
    {
        player.Documents.Remove("rune", arguments.Text("runeId"));
        return null;
    }

    [GameAction("rune/sell")]
    public static JsonObject? Sell(ServerPlayer player, JsonObject arguments)
    {
        foreach (var id in arguments.Items("id") ?? [])
        {
            if (player.Documents.Find("rune", id.AsText()) is not { } rune) continue;
            player.Grant([new JsonObject { ["type"] = "sc", ["quantity"] = player.RunePrice(rune.Text("sku")) }]);
            player.Counting.Add(MissionCounters.SellRune(Kind(player, rune)));
            player.Documents.Remove("rune", id.AsText());
        }
        return null;
    }

    /// <summary>The rune's own seed has decided on the device.</summary>
    [GameAction("rune/upgrade/single")]
    [GameAction("rune/upgrade/repeat")]
    public static JsonObject? PowerUp(ServerPlayer player, JsonObject arguments)
    {
        if (player.Rune(arguments.Text("id")) is not { } rune) return null;
        var (level, rarity) = (rune.Int("level", 1), RarityOf(player, rune));
        // At its highest level there is no next step to pay for.
        if (player.Content.Table<RuneStep>().FirstOrDefault(row => row.Level == level && row.Rarity == rarity) is not { } step) return null;
        player.Purse.Pay(step.Price, arguments.Int("times", 1));
        if (arguments.Items("debug2") is [_, { } seed]) rune["seed"] = seed.AsLong();
        if (!arguments.Flag("success")) return null;
        rune["level"] = level + 1;
        if (arguments.Text("statName") is not { Length: > 0 } stat) return null;
        if (rune["stats"] is not JsonObject stats) rune["stats"] = stats = [];
        if (stats[stat] is not JsonArray values) stats[stat] = values = [];
        values.Add(arguments.Number("statValue"));
        return null;
    }

    private static RuneKind Kind(ServerPlayer player, JsonObject rune) =>
        player.Content.Rune(rune.Text("sku")) is { } row ? new(row.Type, row.Shape, row.Rarity, row.MainStat) : new("", "", "", "");

    private static string RarityOf(ServerPlayer player, JsonObject rune) => player.Content.Rune(rune.Text("sku"))?.Rarity ?? "";
}
