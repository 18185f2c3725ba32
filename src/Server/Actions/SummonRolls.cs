using System.Text.Json.Nodes;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Summoning;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What a summoning good holds. Bad luck raises the chance of rare creatures, and those summoned last don't come again at once.</summary>
internal static class SummonRolls
{
    private const int Ranks = 5;
    private const int ChestPlaces = 5;

    public static JsonArray Roll(ServerPlayer player, string kind, Sealed sealedGood)
    {
        if (sealedGood is Trunk trunk) return Chest(player, trunk.ChestType);
        if (kind == "tutorialStone" && Limits(player) is { } limits) return One(limits.FirstCreature);
        if (sealedGood is not CreatureHolder good) return [];
        var candidates = Candidates(player, good);
        var chances = Enumerable.Range(1, Ranks).Select(rank => Chance(player, kind, good, rank)).ToArray();
        var recent = player.List("summons", "lastSummonedCreatures").Select(static sku => sku.AsText()).ToHashSet();
        var rank = Draw(chances);
        // Where nobody has that many stars, the next best comes.
        var nearest = candidates.Select(static row => row.Rank)
            .Where(held => held <= rank)
            .DefaultIfEmpty(candidates.Select(static row => row.Rank).DefaultIfEmpty().Min())
            .Max();
        var ofRank = candidates.Where(row => row.Rank == nearest).ToArray();
        var isFirst = IsFirst(player, kind, good);
        var fresh = ofRank.Where(row => !recent.Contains(row.Sku) && !(isFirst && player.HasMet(row.Sku))).ToArray();
        if (fresh.Length == 0) fresh = ofRank;
        return fresh.Length == 0 ? [] : One(fresh[Random.Shared.Next(fresh.Length)].Sku);
    }

    /// <summary>The player has not opened a stone of this type yet. Somebody new sleeps in it.</summary>
    public static bool IsFirst(ServerPlayer player, string kind, Sealed good) =>
        kind == "stone" && good is Napstone stone && Counters(player, stone.StoneType).All(static count => count.AsInt() == 0);

    private static TGatcha? Limits(ServerPlayer player) => player.Content.Table<TGatcha>().FirstOrDefault();

    private static JsonArray One(string creature) => [new JsonObject { ["type"] = "creature", ["sku"] = creature, ["amount"] = 1 }];

    /// <summary>The creatures of this week's or this month's stone.</summary>
    public static IDrop? CurrentDrop(ServerPlayer player, string stone) =>
        IDrop.At(player.Content.Table<IDrop>(), stone, player.UtcNow);

    /// <summary>Counts how long each rank has not come, and who came last.</summary>
    public static void Remember(ServerPlayer player, string kind, Sealed good, string creature)
    {
        var recent = player.List("summons", "lastSummonedCreatures");
        recent.Add(creature);
        while (recent.Count > (player.Content.Table<SummonMemory>().FirstOrDefault()?.Size ?? 0)) recent.RemoveAt(0);
        if (kind != "stone" || good is not Napstone stone) return;
        var counters = Counters(player, stone.StoneType);
        var came = player.Content.Creature(creature)?.Rank ?? 1;
        for (var rank = 1; rank <= Ranks; rank++) counters[rank - 1] = rank == came ? 0 : counters[rank - 1].AsInt() + 1;
    }

    private static JsonArray Counters(ServerPlayer player, string stone)
    {
        var all = player.State("summons").EnsureMembers("gatchaNotOpenedCounters");
        if (all[stone] is not JsonArray counters) all[stone] = counters = [0, 0, 0, 0, 0];
        return counters;
    }

    private static double Chance(ServerPlayer player, string kind, CreatureHolder good, int rank)
    {
        var chance = good.ChanceRank[rank - 1];
        if (kind != "stone" || good is not Napstone stone) return chance;
        var counters = Counters(player, stone.StoneType);
        return chance
            + player.Content.Table<TProbabilityModifier>()
                .Where(row => row.StoneType == stone.StoneType && row.Rank is >= 1 and <= Ranks && counters[row.Rank - 1].AsInt() >= row.NumNotOpened)
                .Sum(row => row.ChanceRank[rank - 1]);
    }

    /// <summary>1 to the number of chances, which need not add up to 1.</summary>
    private static int Draw(double[] chances)
    {
        var drawn = Random.Shared.NextDouble() * chances.Sum();
        for (var index = 0; index < chances.Length; index++)
            if ((drawn -= chances[index]) < 0) return index + 1;
        return 1;
    }

    private static CreatureRow[] Candidates(ServerPlayer player, CreatureHolder good)
    {
        var all = player.Content.Creatures.Where(static row => row.GetInGatcha);
        return good switch
        {
            TExclusiveStone => Named(player, CurrentDrop(player, good.Sku)?.Content ?? []),
            CallingCard { Creatures: "*" or "" } => [.. all],
            CallingCard card => Named(player, card.Creatures.Split(',', ';')),
            Napstone { StoneType: "darkLight" or "minorDarkLight" } => [.. all.Where(IsRare)],
            Napstone { StoneType: "fire" or "water" or "air" or "earth" } stone => [.. all.Where(row => row.Element == stone.StoneType)],
            Napstone stone => Common(stone.StoneType),
            _ => [],
        };

        // The list says what a stone gives of the ranks that it names; other ranks come from everywhere.
        CreatureRow[] Common(string size)
        {
            var limits = Limits(player);
            var listed = Named(player, (size == "small" ? limits?.SmallStoneCreatures : size == "medium" ? limits?.MediumStoneCreatures : null) ?? []);
            var ranks = listed.Select(static row => row.Rank).ToHashSet();
            return [.. listed, .. all.Where(row => !IsRare(row) && !ranks.Contains(row.Rank))];
        }
    }

    private static bool IsRare(CreatureRow creature) => creature.Element is "dark" or "light";

    private static CreatureRow[] Named(ServerPlayer player, IEnumerable<string> skus) => [.. skus.Select(player.Content.Creature).OfType<CreatureRow>()];

    /// <summary>One good for each place of the chest, out of the rows that have something for it.</summary>
    private static JsonArray Chest(ServerPlayer player, string size)
    {
        if (size == "dark") return Goods(player, Limits(player)?.DarkChest ?? "");
        IReadOnlyList<TChestReward> rows = size switch
        {
            "small" => player.Content.Table<SmallTrunk>(),
            "medium" => player.Content.Table<MediumTrunk>(),
            _ => player.Content.Table<BigTrunk>(),
        };
        var formulas = new List<string>();
        for (var place = 0; place < ChestPlaces; place++)
        {
            var choices = rows.Where(row => row.Reward[place].Length > 0).ToArray();
            if (choices.Length > 0) formulas.Add(choices[Draw([.. choices.Select(row => row.Proba[place])]) - 1].Reward[place]);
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
