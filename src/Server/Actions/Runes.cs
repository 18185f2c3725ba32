using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Rules.Runes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Runes: engraved, taken off, sold and powered up.</summary>
internal static class Runes
{
    private const int SetSize = 3, MostTries = 10, PlacesOfShape = 2;

    [GameAction("creature/rune/couple")]
    public static JsonObject? Engrave(ServerPlayer player, JsonObject arguments)
    {
        var id = arguments.Text("creatureId");
        if (player.Rune(arguments.Text("runeId")) is not { } rune || rune.Long("creature") != 0 || player.Creature(id) is not { } creature) return null;
        var shape = Kind(player, rune).Shape;
        int[] taken = [.. player.Documents.All("rune")
            .Where(other => other.Value.Text("creature") == id && Kind(player, other.Value).Shape == shape)
            .Select(static other => other.Value.Int("place"))];
        if (taken.Length >= PlacesOfShape) return null;
        rune["creature"] = arguments.Long("creatureId");
        rune["place"] = taken.Contains(0) ? 1 : 0;
        player.Counting.Creature(creature.Text("sku"), (kind, _) => MissionCounters.incEquipRune(kind, Kind(player, rune)));
        var type = Kind(player, rune).Type;
        if (player.Documents.All("rune").Count(other => other.Value.Text("creature") == id && Kind(player, other.Value).Type == type) % SetSize == 0)
            player.Counting.Creature(creature.Text("sku"), (kind, _) => MissionCounters.incCompleteRuneSet(type, kind.Class));
        CountWorn(player, id);
        return null;
    }

    [GameAction("creature/rune/decouple")]
    public static JsonObject? TakeOff(ServerPlayer player, JsonObject arguments)
    {
        Missions.Keep(player);
        if (player.Rune(arguments.Text("runeId")) is not { } rune || !rune.Remove("creature")) return null;
        rune.Remove("place");
        CountWorn(player, arguments.Text("creatureId"));
        player.Purse.Take("sc", player.Content.Table<TRuneRarity>()[RarityOf(player, rune)]?.UngraveSC ?? 0);
        return null;
    }

    [GameAction("creature/rune/destroy")]
    public static JsonObject? Destroy(ServerPlayer player, JsonObject arguments)
    {
        Missions.Keep(player);
        player.Documents.Remove("rune", arguments.Text("runeId"));
        return null;
    }

    [GameAction("rune/sell")]
    public static JsonObject? Sell(ServerPlayer player, JsonObject arguments)
    {
        Missions.Keep(player);
        foreach (var id in arguments.Items("id") ?? [])
        {
            if (player.Documents.Find("rune", id.AsText()) is not { } rune) continue;
            player.Grant([new JsonObject { ["type"] = "sc", ["quantity"] = player.RunePrice(rune.Text("sku")) }]);
            player.Counting.Add(MissionCounters.incSellGlyph(Kind(player, rune)));
            player.Documents.Remove("rune", id.AsText());
        }
        return null;
    }

    /// <summary>The rune's own seed decides here as it did on the device.</summary>
    [GameAction("rune/upgrade/single")]
    [GameAction("rune/upgrade/repeat")]
    public static JsonObject? PowerUp(ServerPlayer player, JsonObject arguments)
    {
        if (player.Rune(arguments.Text("id")) is not { } rune) return null;
        var content = player.Content;
        var (level, rarity) = (rune.Int("level", 1), RarityOf(player, rune));
        if (RuneTry.StepFrom(content.Table<TRuneUpgrade>(), content.Table<TRuneLevelUpSuccess>(), level, rarity) is not { } step) return null;
        var stats = rune.EnsureMembers("stats");
        var chance = content.Table<TRuneLevelUpSuccess>()[step.LevelUpSuccess]?.Probability ?? 0;
        for (var left = Math.Clamp(arguments.Int("times", 1), 1, MostTries); left > 0; left--)
        {
            player.Purse.Pay(step.Price);
            var rolls = stats.SelectMany(static stat => Enumerable.Repeat(stat.Key, (stat.Value as JsonArray)?.Count ?? 0));
            var result = RuneTry.Make(rune.Long("seed"), level, rarity, chance, rolls, content.Table<TRuneSecondaryStat>());
            rune["seed"] = result.Seed;
            if (!result.Success) continue;
            Raise(player, rune, stats, level + 1, result);
            break;
        }
        if (rune.Has("creature")) CountWorn(player, rune.Text("creature"));
        return null;
    }

    /// <summary>For guild quests a creature that wears what they ask for counts once, and only the last one that was changed.</summary>
    private static void CountWorn(ServerPlayer player, string creature)
    {
        player.Halls.Count(MissionCounters.WearRunes(), restarts: true);
        player.Halls.Count(MissionCounters.WearRunes(), fits: goal => MissionCount.Wears(new MissionPlayer(player).WearerOf(creature), goal));
    }

    private static void Raise(ServerPlayer player, JsonObject rune, JsonObject stats, int level, RuneTry result)
    {
        rune["level"] = level;
        player.Counting.Add(MissionCounters.ReachRuneLevel(level));
        player.Counting.Add(MissionCounters.UpgradeRune());
        player.Counting.Add(MissionCounters.incUpgradeRune(Kind(player, rune), level));
        if (result.Stat.Length == 0) return;
        var values = stats.EnsureItems(result.Stat);
        values.Add(result.Value);
    }

    private static RuneKind Kind(ServerPlayer player, JsonObject rune) =>
        player.Content.Rune(rune.Text("sku")) is { } row ? new(row.Type, row.Shape, row.Rarity, row.MainStat) : new("", "", "", "");

    private static string RarityOf(ServerPlayer player, JsonObject rune) => player.Content.Rune(rune.Text("sku"))?.Rarity ?? "";
}
