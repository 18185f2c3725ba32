using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Runes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What a summoning good holds. Bad luck raises the chance of rare creatures, and those summoned last don't come again at once.</summary>
internal static class SummonRolls
{
    private const int Ranks = 5;
    private const int ChestPlaces = 5;

    /// <summary>No table has the chest of the raids.</summary>
    private const string DarkChest = "runePattern:pattern_rune_dark:2";

    public static JsonArray Roll(ServerPlayer player, string kind, DefinitionNode good)
    {
        if (kind == "chest") return Chest(player, good.Get("chestType"));
        var candidates = Candidates(player, kind, good);
        var chances = Enumerable.Range(1, Ranks).Select(rank => Chance(player, kind, good, rank)).ToArray();
        var recent = player.List("summons", "lastSummonedCreatures").Select(static sku => sku.AsText()).ToHashSet();
        var rank = Draw(chances);
        var ofRank = candidates.Where(row => row.GetAsInt("rank") == rank).DefaultIfEmpty(candidates.FirstOrDefault()).OfType<DefinitionNode>().ToArray();
        var fresh = ofRank.Where(row => !recent.Contains(row.sku)).ToArray();
        if (fresh.Length == 0) fresh = ofRank;
        return fresh.Length == 0 ? [] : [new JsonObject { ["type"] = "creature", ["sku"] = fresh[Random.Shared.Next(fresh.Length)].sku, ["amount"] = 1 }];
    }

    /// <summary>The creatures of this week's or this month's stone.</summary>
    public static DefinitionNode? CurrentDrop(ServerPlayer player, string stone)
    {
        var drops = player.Content.Rows("exclusiveDrop").Where(row => row.Get("stone") == stone).ToArray();
        if (drops.Length == 0) return null;
        var number = drops[0].Has("week") ? ISOWeek.GetWeekOfYear(player.UtcNow) : player.UtcNow.Month;
        return drops[(number - 1) % drops.Length];
    }

    /// <summary>Counts how long each rank has not come, and who came last.</summary>
    public static void Remember(ServerPlayer player, string kind, DefinitionNode good, string creature)
    {
        var recent = player.List("summons", "lastSummonedCreatures");
        recent.Add(creature);
        while (recent.Count > (player.Content.Rows("gatchaBuffer").FirstOrDefault()?.GetAsInt("size") ?? 0)) recent.RemoveAt(0);
        if (kind != "stone") return;
        var counters = Counters(player, good.Get("stoneType"));
        var came = player.Content.Creature(creature)?.GetAsInt("rank") ?? 1;
        for (var rank = 1; rank <= Ranks; rank++) counters[rank - 1] = rank == came ? 0 : counters[rank - 1].AsInt() + 1;
    }

    private static JsonArray Counters(ServerPlayer player, string stone)
    {
        var summons = player.State("summons");
        if (summons["gatchaNotOpenedCounters"] is not JsonObject all) summons["gatchaNotOpenedCounters"] = all = [];
        if (all[stone] is not JsonArray counters) all[stone] = counters = [0, 0, 0, 0, 0];
        return counters;
    }

    private static double Chance(ServerPlayer player, string kind, DefinitionNode good, int rank)
    {
        var column = "chanceRank" + rank.ToString(CultureInfo.InvariantCulture);
        var chance = good.GetAsDouble(column);
        if (kind != "stone") return chance;
        var (stone, counters) = (good.Get("stoneType"), Counters(player, good.Get("stoneType")));
        return chance + player.Content.Rows("gatchaCreaturesDynamicProb")
            .Where(row => row.Get("stoneType") == stone && counters[row.GetAsInt("rank") - 1].AsInt() >= row.GetAsInt("numNotOpened")).Sum(row => row.GetAsDouble(column));
    }

    /// <summary>1 to the number of chances, which need not add up to 1.</summary>
    private static int Draw(double[] chances)
    {
        var drawn = Random.Shared.NextDouble() * chances.Sum();
        for (var index = 0; index < chances.Length; index++)
            if ((drawn -= chances[index]) < 0) return index + 1;
        return 1;
    }

    private static DefinitionNode[] Candidates(ServerPlayer player, string kind, DefinitionNode good)
    {
        var all = player.Content.Creatures.Where(static row => row.GetAsBool("getInGatcha"));
        if (kind == "exclusive") return Named(player, CurrentDrop(player, good.sku)?.Get("content").Split(';') ?? []);
        if (kind == "joker") return good.Get("creatures") is "*" or "" ? [.. all] : Named(player, good.Get("creatures").Split(',', ';'));
        var stone = good.Get("stoneType");
        var limited = player.Content.Rows("gatchaLimitation").FirstOrDefault()?.Get(stone + "StoneCreatures") ?? "";
        if (stone is "darkLight" or "minorDarkLight") return [.. all.Where(static row => IsRare(row))];
        if (stone is "fire" or "water" or "air" or "earth") return [.. all.Where(row => row.Get("element") == stone)];
        // The list says what a stone gives of the ranks that it names; other ranks come from everywhere.
        var listed = Named(player, limited.Split(',', StringSplitOptions.RemoveEmptyEntries));
        var ranks = listed.Select(static row => row.GetAsInt("rank")).ToHashSet();
        return [.. listed, .. all.Where(row => !IsRare(row) && !ranks.Contains(row.GetAsInt("rank")))];
    }

    private static bool IsRare(DefinitionNode creature) => creature.Get("element") is "dark" or "light";

    private static DefinitionNode[] Named(ServerPlayer player, IEnumerable<string> skus) => [.. skus.Select(player.Content.Creature).OfType<DefinitionNode>()];

    /// <summary>One good for each place of the chest, out of the rows that have something for it.</summary>
    private static JsonArray Chest(ServerPlayer player, string size)
    {
        if (size == "dark") return Goods(player, DarkChest);
        var formulas = new List<string>();
        for (var place = 1; place <= ChestPlaces; place++)
        {
            var number = place.ToString(CultureInfo.InvariantCulture);
            var choices = player.Content.Rows(size + "ChestRewards").Where(row => row.Has("reward" + number)).ToArray();
            if (choices.Length > 0) formulas.Add(choices[Draw([.. choices.Select(row => row.GetAsDouble("proba" + number))]) - 1].Get("reward" + number));
        }
        return Goods(player, string.Join(';', formulas));
    }

    /// <summary>Rolls a formula and describes what comes out, runes with their stats, so that it can be shown before it is granted.</summary>
    public static JsonArray Goods(ServerPlayer player, string formula)
    {
        var dice = new ServerDice(player.Content);
        return [.. new PrizeEvaluation(dice, PrizePurpose.Default).Evaluate(formula, player.Log).Select(prize => Describe(player, prize, dice))];
    }

    private static JsonObject Describe(ServerPlayer player, Prize prize, ServerDice dice)
    {
        var good = new JsonObject { ["type"] = prize.Good, ["amount"] = prize.Amount };
        if (prize.Sku.Length > 0) good["sku"] = prize.Sku;
        if (prize.Good != "rune" || player.Content.Rune(prize.Sku) is not { } rune) return good;
        good["stats"] = player.Content.RollStats(rune, dice.Draw);
        good["seed"] = Random.Shared.NextInt64(10_000_000);
        return good;
    }
}
