using System.Text.Json.Nodes;
using Stonewake.Rules.Altar;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>How creatures grow. The client has applied it already. What cannot be true changes nothing and costs nothing.</summary>
internal static class Altar
{
    [GameAction("creature/rankup")]
    public static JsonObject? RankUp(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("rankedCreature")) is not { } creature || player.Content.Ranks.getRank(creature.Int("rank")) is not { } rank)
            return null;
        if (Helpers(player, creature, arguments.Items("otherCreatures"), creature.Int("rank")) is not { } helpers) return null;
        PayClinks(player, rank.RankUpPrice);
        Sacrifice(player, helpers);
        Rise(player, creature);
        return null;
    }

    /// <summary>Ranks without end.</summary>
    [GameAction("creature/boost")]
    public static JsonObject? Boost(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("rankedCreature")) is not { } creature
            || Helpers(player, creature, [arguments.Text("sacrifiedCreature")], 1) is not { } helpers) return null;
        var rank = player.Content.Creature(creature.Text("sku"))?.Rank;
        player.Purse.Pay(player.Content.Table<InfiniteRank>().FirstOrDefault(row => row.Rank == rank)?.Price ?? "");
        Sacrifice(player, helpers);
        Rise(player, creature);
        return null;
    }

    [GameAction("creature/skillup")]
    public static JsonObject? SkillUp(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("skilledUpCreature")) is not { } creature || player.Content.Creature(creature.Text("sku")) is not { } row)
            return null;
        var (spells, prices) = (row.SpellsByLevel.ToList(), Lessons(player, row));
        var spell = spells.IndexOf(arguments.Text("spell"));
        if (spell < 0 || Helpers(player, creature, arguments.Items("otherCreatures"), prices?.SkillUpCreatures ?? 0) is not { } helpers) return null;
        player.Purse.Pay(prices?.Price ?? "");
        player.Counting.Spent(prices?.Price ?? "", "sc");
        Sacrifice(player, helpers);
        var levels = creature.EnsureItems("spells");
        while (levels.Count < spells.Count) levels.Add(0);
        levels[spell] = levels[spell].AsInt() + 1;
        player.Counting.Add(MissionCounters.UpgradeSpell());
        player.Counting.Creature(row.Sku, static (kind, _) => MissionCounters.incUpgradeCreatureSpell(kind));
        if (spells.Zip(levels).All(entry => entry.Second.AsInt() >= player.Content.SkillUpsOf(entry.First)))
            player.Counting.Add(MissionCounters.UpgradeAllSpells());
        return null;
    }

    [GameAction("creature/heroic")]
    public static JsonObject? Heroic(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("rankedCreature")) is not { } creature) return null;
        var (star, stat) = (creature.Int("heroicRank") + 1, arguments.Text("stat"));
        if (player.Content.Table<HeroicStar>().FirstOrDefault(row => row.Star == star) is not { } price
            || player.Content.Table<HeroicItem>().FirstOrDefault(row => row.Stat == stat) is not { } item) return null;
        if (Helpers(player, creature, arguments.Items("otherCreatures"), star) is not { } helpers) return null;
        PayClinks(player, price.RankUpSC);
        player.Purse.Take(item.Item, price.Item);
        Sacrifice(player, helpers);
        creature["heroicRank"] = star;
        creature["heroicStat"] = stat;
        return null;
    }

    [GameAction("creature/evolve")]
    public static JsonObject? Evolve(ServerPlayer player, JsonObject arguments)
    {
        var next = arguments.Text("newCreature");
        if (player.Creature(arguments.Text("oldCreature")) is not { } creature || player.Content.Creature(creature.Text("sku")) is not { } row
            || !EvolutionTargets.Skus(row.EvolvesTo).Contains(next)) return null;
        var price = player.Content.Table<EvolutionPrice>()[row.EvolvePattern]?.Price ?? "";
        player.Purse.Pay(price);
        player.Counting.Spent(price, "sc");
        player.Counting.Creature(row.Sku, static (kind, _) => MissionCounters.incEvolveCreature(kind));
        player.BecomeCreature(creature, next);
        creature.Remove("skin");
        return null;
    }

    [GameAction("creature/retryevolve")]
    public static JsonObject? RetryEvolve(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("oldCreature")) is not { } creature || player.Content.Creature(creature.Text("sku")) is not { } row) return null;
        var (prices, next, isOther) = (Lessons(player, row), arguments.Text("newCreature"), arguments.Flag("success"));
        if (isOther
            && new EvolutionTree(player.Content.Creatures.Select(static kind => (kind.Sku, kind.EvolvesTo))).Find(row.Sku)
                ?.Generation.Any(sibling => sibling.Sku == next) != true) return null;
        player.Purse.Pay(prices?.RerollPrice ?? "");
        player.Counting.Spent(prices?.RerollPrice ?? "", "crimsonStone");
        if (isOther) player.BecomeCreature(creature, next);
        else Claims.Roll(player, prices?.RerollCompensation ?? "");
        return null;
    }

    [GameAction("creature/potion/consume")]
    public static JsonObject? Drink(ServerPlayer player, JsonObject arguments)
    {
        var amount = arguments.Int("quantity");
        if (amount < 1 || player.Creature(arguments.Text("creatureId")) is not { } creature
            || player.Content.Table<Potion>()[arguments.Text("sku")] is not { } potion) return null;
        player.Purse.Take(potion.Type + "Potion", amount);
        player.Counting.Add(MissionCounters.incPotions(potion.Type, amount));
        player.Counting.Add(MissionCounters.incUseItemInSameCreature(arguments.Text("creatureId"), potion.Type, amount));
        player.Purse.Take("sc", potion.Clinks * amount);
        AddXP(player, creature, potion.Xp * amount);
        return null;
    }

    public static void AddXP(ServerPlayer player, JsonObject creature, float xp)
    {
        var level = creature.Int("level", 1);
        Store(creature, Progress(creature).Gain(player.Content.Ranks, xp));
        foreach (var reached in MissionCounters.incReachCreatureLevel(creature.Int("rank"), level, creature.Int("level"))) player.Counting.Add(reached);
    }

    private static void Rise(ServerPlayer player, JsonObject creature)
    {
        player.Counting.Creature(creature.Text("sku"), (kind, _) => MissionCounters.incRankElementNode("rankUpCreature", kind, creature.Int("rank", 1) + 1));
        Store(creature, Progress(creature).RankUp(player.Content.Ranks));
    }

    private static LessonPrices? Lessons(ServerPlayer player, CreatureRow creature) =>
        player.Content.Table<LessonPrices>().FirstOrDefault(row => row.Element == creature.Element);

    /// <summary>None if they are too few, or not the player's, or the creature itself.</summary>
    private static string[]? Helpers(ServerPlayer player, JsonObject creature, JsonArray? ids, int needed)
    {
        string[] helpers = [.. (ids ?? []).Select(static id => id.AsText()).Distinct()];
        return helpers.Length >= needed
            && Array.TrueForAll(helpers,
                id => id != creature.Text("id") && player.Documents.Find("creature", id) is not null && !Whereabouts.IsAway(player, id))
            ? helpers
            : null;
    }

    private static void Sacrifice(ServerPlayer player, string[] helpers)
    {
        foreach (var id in helpers) player.RemoveCreature(id);
    }

    /// <summary>Missions count them.</summary>
    private static void PayClinks(ServerPlayer player, int amount)
    {
        player.Purse.Take("sc", amount);
        player.Counting.Add(MissionCounters.incSpendCurrency("sc", amount));
    }

    private static CreatureProgress Progress(JsonObject creature) => new(creature.Int("rank", 1), creature.Int("level", 1), (float)creature.Number("xp"));

    private static void Store(JsonObject creature, CreatureProgress progress) =>
        (creature["rank"], creature["level"], creature["xp"]) = (progress.Rank, progress.Level, progress.XP);
}
