using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Collection;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What the player and the townsfolk think of each creature. All forms of a creature share one entry, that of the first.</summary>
internal static class Opinions
{
    private const int Stars = 5;

    /// <summary>How much the fields speak for a kind of creature, in percent of those who voted.</summary>
    private static readonly Dictionary<string, Dictionary<string, int>> Worth = new()
    {
        ["attacker"] = new()
        {
            ["campaign"] = 45, ["raids"] = 20, ["arena"] = 20, ["towers"] = 15, ["strenght"] = 40, ["destruction"] = 30, ["frenzy"] = 20, ["lifesteal"] = 10
        },
        ["defender"] = new()
        {
            ["defence"] = 45, ["stair"] = 30, ["towers"] = 15, ["raids"] = 10, ["vitality"] = 40, ["protection"] = 30, ["resistance"] = 20, ["immunity"] = 10
        },
        ["saboteur"] = new()
        {
            ["arena"] = 40, ["kettles"] = 25, ["towers"] = 20, ["defence"] = 15, ["precision"] = 45, ["haste"] = 25, ["meditation"] = 20, ["resistance"] = 10
        },
        ["support"] = new()
        {
            ["stair"] = 35, ["raids"] = 30, ["defence"] = 20, ["arena"] = 15, ["haste"] = 35, ["vitality"] = 25, ["meditation"] = 20, ["resistance"] = 10
        },
        ["heals"] = new() { ["stair"] = 25, ["raids"] = 10, ["appeasement"] = 35 },
        ["wounds"] = new() { ["raids"] = 30, ["kettles"] = 10, ["precision"] = 20 },
        ["stops"] = new() { ["arena"] = 25, ["defence"] = 15, ["precision"] = 25 },
        ["1"] = new() { ["beginner"] = 70, ["middle"] = 15 },
        ["2"] = new() { ["beginner"] = 50, ["middle"] = 35 },
        ["3"] = new() { ["beginner"] = 20, ["middle"] = 55, ["expert"] = 10 },
        ["4"] = new() { ["middle"] = 35, ["expert"] = 50 },
        ["5"] = new() { ["middle"] = 15, ["expert"] = 75 },
    };

    private static readonly string[] Heals = ["heal", "regen", "revive", "salvation", "clean"],
        Wounds = ["poison", "bleeding", "burn", "wound", "parasite", "huntingMark"],
        Stops = ["stun", "sleep", "paralyze", "stone", "silence", "mute", "madness", "polymorph", "unfillBar", "stealBar", "decreaseSpeed"];

    [GameAction("wiki/getall")]
    public static JsonObject All(ServerPlayer player, JsonObject arguments)
    {
        var families = Families(player);
        return new()
        {
            ["entries"] = new JsonObject(player.Content.Creatures
                .Where(row => FirstOf(families, row.Sku) == row.Sku)
                .Select(row => KeyValuePair.Create<string, JsonNode?>(row.Sku, About(player, row))))
        };
    }

    [GameAction("wiki/get")]
    public static JsonObject Get(ServerPlayer player, JsonObject arguments) =>
        player.Content.Creature(FirstOf(Families(player), arguments.Text("sku"))) is { } creature ? About(player, creature) : [];

    [GameAction("wiki/vote/getall")]
    public static JsonObject Votes(ServerPlayer player, JsonObject arguments) =>
        new() { ["votes"] = new JsonArray([.. player.State("votes").Select(static vote => Vote(vote.Key, vote.Value))]) };

    [GameAction("wiki/vote/get")]
    public static JsonObject VotesFor(ServerPlayer player, JsonObject arguments) =>
        FirstOf(Families(player), arguments.Text("sku")) is var sku && player.State("votes").Members(sku) is { } vote ? Vote(sku, vote) : [];

    /// <summary>Nobody names more fields of a section than it has points.</summary>
    [GameAction("wiki/vote/choice")]
    public static JsonObject Like(ServerPlayer player, JsonObject arguments)
    {
        var named = (arguments.Items("likes") ?? []).Select(static like => like.AsText()).ToHashSet();
        var fields = player.Content.Table<TField>().Where(field => named.Contains(field.Field)).ToArray();
        if (player.Content.Table<TSection>().All(section => fields.Count(field => field.Section == section.Sku) <= section.Points))
            Change(player, arguments, "likes", new JsonArray([.. fields.Select(static field => JsonValue.Create(field.Field))]));
        return [];
    }

    [GameAction("wiki/vote/star")]
    public static JsonObject Rate(ServerPlayer player, JsonObject arguments)
    {
        if (arguments.Int("score") is var score and >= 1 and <= Stars) Change(player, arguments, "score", JsonValue.Create(score));
        return [];
    }

    /// <summary>The others look at what a creature can do; how many they are differs. The player's own vote counts with theirs.</summary>
    private static JsonObject About(ServerPlayer player, CreatureRow creature)
    {
        var people = 60 + (creature.Sku.Aggregate(17, static (sum, letter) => unchecked(sum * 31 + letter)) & int.MaxValue) % 241;
        var own = player.Documents.Find("state", "votes").At(creature.Sku);
        var ingredients = creature.Spell.SelectMany(spell => player.Content.Table<SpellRow>()[spell]?.Effects ?? [])
            .Select(static effect => effect.Keyword)
            .ToHashSet();
        var kinds = new List<string> { creature.Class, creature.Rank.ToString(CultureInfo.InvariantCulture) };
        if (ingredients.Overlaps(Heals)) kinds.Add("heals");
        if (ingredients.Overlaps(Wounds)) kinds.Add("wounds");
        if (ingredients.Overlaps(Stops)) kinds.Add("stops");

        // Most agree on one number of stars, the others are next to it.
        var (rating, usual) = (new JsonObject(), Math.Min(Stars, 3 + (creature.Rank + kinds.Count - 2) / 3));
        for (var star = 1; star <= Stars; star++)
            rating[star.ToString(CultureInfo.InvariantCulture)] = people / (2 << (2 * Math.Abs(star - usual))) + (own.Int("score") == star ? 1 : 0);
        var likes = new JsonObject();
        foreach (var name in player.Content.Table<TField>().Select(static field => field.Field))
        {
            var share = kinds.Sum(kind => Worth.GetValueOrDefault(kind)?.GetValueOrDefault(name) ?? 0);
            likes[name] = people * share / 100 + ((own.Items("likes") ?? []).Any(like => like.AsText() == name) ? 1 : 0);
        }
        return new() { ["rating"] = rating, ["likes"] = likes };
    }

    private static EvolutionTree Families(ServerPlayer player) => new(player.Content.Creatures.Select(static row => (row.Sku, row.EvolvesTo)));
    private static string FirstOf(EvolutionTree families, string sku) => families.Find(sku)?.Top.Sku ?? sku;

    private static JsonObject Vote(string sku, JsonNode? vote)
    {
        var copy = (JsonObject)vote!.DeepClone();
        copy["sku"] = sku;
        return copy;
    }

    private static void Change(ServerPlayer player, JsonObject arguments, string part, JsonNode value)
    {
        var (sku, votes) = (FirstOf(Families(player), arguments.Text("sku")), player.State("votes"));
        if (player.Content.Creature(sku) is null) return;
        votes.EnsureMembers(sku)[part] = value;
    }
}
