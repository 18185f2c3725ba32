using System.Text.Json.Nodes;
using Stonewake.Rules.Chance;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Runes;

namespace Stonewake.Server.Players;

/// <summary>Whom somebody takes along: favourites of each class, so that he is known by them. Who grows finds new ones.</summary>
internal sealed class PersonTeam(ServerContent content, Lot taste, string house, double daysPlayed)
{
    private const int GlyphPlaces = 6, HighestGlyph = 15;

    /// <summary>Days until the first glyph, and from each to the next.</summary>
    private const double FirstGlyph = 12, NextGlyph = 13;

    private static readonly string[] Classes = ["attacker", "defender", "support", "saboteur"];

    private readonly Stage stage = content.Road.At(daysPlayed);

    public (JsonArray Creatures, JsonArray Runes) Describe()
    {
        var (creatures, runes) = (new JsonArray(), new JsonArray());
        foreach (var role in Classes)
        {
            // Content may keep all of a kind out of the arena.
            if (Favourite(role) is not { } creature) continue;
            var stars = Math.Max(stage.Stars, creature.Rank);
            var rank = content.Ranks.getRank(stars)!;
            // A star that came with the creature has not been earned by training.
            var level = stars > stage.Stars ? 1 : Math.Clamp((int)stage.CreatureLevel - taste.Of(role).Below(3), 1, rank.MaxLevelByRank);
            var id = creatures.Count + 1;
            creatures.Add((JsonNode)new JsonObject
            {
                ["id"] = id, ["sku"] = creature.Sku, ["rank"] = stars, ["level"] = level, ["xp"] = rank.getMaxXPForLevel(level)
            });
            foreach (var rune in Glyphs(role)) runes.Add((JsonNode)Wear(rune, runes.Count + 1, id));
        }
        return (creatures, runes);
    }

    private CreatureRow? Favourite(string role) => content.Creatures
        .Where(row => row.Class == role && row is { Playable: true, InPVP: true } && row.Rank <= stage.Stars)
        .MaxBy(row => taste.Of(row.Sku).Share + 0.3 * row.Rank + (row.MagicHouseSku == house ? 0.3 : 0));

    /// <summary>Two sets, as good as they come by then.</summary>
    private IEnumerable<RuneRow> Glyphs(string role)
    {
        var worn = Math.Clamp((int)((daysPlayed - FirstGlyph) / NextGlyph) + 1, 0, GlyphPlaces);
        if (daysPlayed < FirstGlyph) worn = 0;
        var stars = Math.Clamp(stage.Stars, 1, 5);
        var fitting = content.Table<RuneRow>().Where(rune => rune.Stars == stars).ToLookup(static rune => rune.Type);
        var sets = fitting.OrderBy(set => taste.Of(role).Of(set.Key).Seed).Take(2).ToArray();
        return sets.SelectMany(static set => set.DistinctBy(static rune => rune.Shape)).Take(worn);
    }

    private JsonObject Wear(RuneRow rune, int id, int creature)
    {
        var (lot, draws) = (taste.Of(rune.Sku).Of(creature), 0);
        return new()
        {
            ["id"] = id, ["sku"] = rune.Sku, ["creature"] = creature, ["seed"] = lot.Below(10_000_000),
            ["level"] = Math.Clamp((int)((daysPlayed - FirstGlyph) / NextGlyph * 1.7) + 1, 1, HighestGlyph),
            ["stats"] = content.RollStats(rune, bound => lot.Of(draws++).Below(bound)),
        };
    }
}
