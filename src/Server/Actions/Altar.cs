using System.Text.Json.Nodes;
using Stonewake.Rules.Altar;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Economy;
using Stonewake.Rules.Json;
using Stonewake.Rules.Missions;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>How creatures grow. The client has checked and applied it already.</summary>
internal static class Altar
{
    [GameAction("creature/rankup")]
    public static JsonObject? RankUp(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("rankedCreature")) is not { } creature) return null;
        player.Purse.Take("sc", player.Content.Ranks.getRank(creature.Int("rank"))?.RankUpPrice ?? 0);
        Sacrifice(player, arguments.Items("otherCreatures"));
        Rise(player, creature);
        return null;
    }

    /// <summary>Ranks without end.</summary>
    [GameAction("creature/boost")]
    public static JsonObject? Boost(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("rankedCreature")) is not { } creature) return null;
        var rank = player.Content.Creature(creature.Text("sku"))?.Rank;
        player.Purse.Pay(player.Content.Table<InfiniteRank>().FirstOrDefault(row => row.Rank == rank)?.Price ?? "");
        player.RemoveCreature(arguments.Text("sacrifiedCreature"));
        Rise(player, creature);
        return null;
    }

    [GameAction("creature/skillup")]
    public static JsonObject? SkillUp(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("skilledUpCreature")) is not { } creature || player.Content.Creature(creature.Text("sku")) is not { } row) return null;
        player.Purse.Pay(Lessons(player, row)?.Price ?? "");
        Sacrifice(player, arguments.Items("otherCreatures"));
        var spells = row.SpellsByLevel.ToList();
        var spell = spells.IndexOf(arguments.Text("spell"));
        if (spell < 0) return null;
        if (creature["spells"] is not JsonArray levels) creature["spells"] = levels = [];
        while (levels.Count < spells.Count) levels.Add(0);
        levels[spell] = levels[spell].AsInt() + 1;
        player.Counting.Add(MissionCounters.UpgradeSpell());
        player.Counting.Creature(row.Sku, static (kind, _) => MissionCounters.UpgradeCreatureSpell(kind));
        if (spells.Zip(levels).All(entry => entry.Second.AsInt() >= player.Content.SkillUpsOf(entry.First))) player.Counting.Add(MissionCounters.UpgradeAllSpells());
        return null;
    }

    [GameAction("creature/heroic")]
    public static JsonObject? Heroic(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("rankedCreature")) is not { } creature) return null;
        var (star, stat) = (creature.Int("heroicRank") + 1, arguments.Text("stat"));
        if (player.Content.Table<HeroicStar>().FirstOrDefault(row => row.Star == star) is { } price)
        {
            player.Purse.Take("sc", price.RankUpSC);
            if (player.Content.Table<HeroicItem>().FirstOrDefault(row => row.Stat == stat) is { } item) player.Purse.Take(item.Item, price.Item);
        }
        Sacrifice(player, arguments.Items("otherCreatures"));
        creature["heroicRank"] = star;
        creature["heroicStat"] = stat;
        return null;
    }

    [GameAction("creature/evolve")]
    public static JsonObject? Evolve(ServerPlayer player, JsonObject arguments)
    {
        var next = arguments.Text("newCreature");
        if (next.Length == 0 || player.Creature(arguments.Text("oldCreature")) is not { } creature || player.Content.Creature(creature.Text("sku")) is not { } row) return null;
        var price = player.Content.Table<EvolutionPrice>()[row.EvolvePattern]?.Price ?? "";
        player.Purse.Pay(price);
        player.Counting.Spent(price, "sc");
        player.Counting.Creature(row.Sku, static (kind, _) => MissionCounters.EvolveCreature(kind));
        player.BecomeCreature(creature, next);
        creature.Remove("skin");
        return null;
    }

    [GameAction("creature/retryevolve")]
    public static JsonObject? RetryEvolve(ServerPlayer player, JsonObject arguments)
    {
        if (player.Creature(arguments.Text("oldCreature")) is not { } creature || player.Content.Creature(creature.Text("sku")) is not { } row) return null;
        var prices = Lessons(player, row);
        player.Purse.Pay(prices?.RerollPrice ?? "");
        player.Counting.Spent(prices?.RerollPrice ?? "", "crimsonStone");
        if (!arguments.Flag("success")) Claims.Roll(player, prices?.RerollCompensation ?? "");
        else if (arguments.Text("newCreature") is { Length: > 0 } next) player.BecomeCreature(creature, next);
        return null;
    }

    [GameAction("creature/potion/consume")]
    public static JsonObject? Drink(ServerPlayer player, JsonObject arguments)
    {
        var amount = arguments.Int("quantity");
        if (amount < 1 || player.Creature(arguments.Text("creatureId")) is not { } creature || player.Content.Table<Potion>()[arguments.Text("sku")] is not { } potion) return null;
        player.Purse.Take(potion.Type + "Potion", amount);
        player.Counting.Add(MissionCounters.UsePotions(potion.Type, amount));
        player.Counting.Add(MissionCounters.UsePotionsInSameCreature(arguments.Text("creatureId"), potion.Type, amount));
        player.Purse.Take("sc", potion.Clinks * amount);
        AddXP(player, creature, potion.Xp * amount);
        return null;
    }

    public static void AddXP(ServerPlayer player, JsonObject creature, float xp)
    {
        var level = creature.Int("level", 1);
        Store(creature, Progress(creature).Gain(player.Content.Ranks, xp));
        if (creature.Int("level") != level) player.Counting.Add(MissionCounters.ReachCreatureLevel(creature.Int("rank"), creature.Int("level")));
    }

    private static void Rise(ServerPlayer player, JsonObject creature)
    {
        player.Counting.Creature(creature.Text("sku"), (kind, _) => MissionCounters.RankUpCreature(kind, creature.Int("rank", 1) + 1));
        Store(creature, Progress(creature).RankUp(player.Content.Ranks));
    }

    private static LessonPrices? Lessons(ServerPlayer player, CreatureRow creature) => player.Content.Table<LessonPrices>().FirstOrDefault(row => row.Element == creature.Element);

    private static void Sacrifice(ServerPlayer player, JsonArray? ids)
    {
        foreach (var id in ids ?? []) player.RemoveCreature(id.AsText());
    }

    private static CreatureProgress Progress(JsonObject creature) => new(creature.Int("rank", 1), creature.Int("level", 1), (float)creature.Number("xp"));

    private static void Store(JsonObject creature, CreatureProgress progress) =>
        (creature["rank"], creature["level"], creature["xp"]) = (progress.Rank, progress.Level, progress.XP);
}
