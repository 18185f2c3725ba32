using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Creatures;

/// <summary>How creatures grow. The first ranks have levels; from <see cref="INFINITE_RANK_MIN"/> on a creature rises without end.</summary>
public sealed class RankTable
{
    public const int INFINITE_RANK_MIN = 6;

    /// <summary>The level of every creature of an infinite rank.</summary>
    public const int INFINITE_RANK_LEVEL_MAX = 35;

    private readonly TRank?[] ranks = new TRank?[INFINITE_RANK_MIN];
    private readonly List<Growth[]> levelFactors = [];

    /// <summary>Out of the tables that hold them. A row that cannot be read is reported and left out.</summary>
    public static RankTable Read(DefinitionTables tables, Action<string> report)
    {
        return new(
        [
            .. tables.GetDefinitionsList("rankUpConstantsDefinitions").Where(IsSound), .. tables.GetDefinitionsList("xpNeededDefinitions").Where(IsSound)
        ]);

        bool IsSound(DefinitionNode row)
        {
            try
            {
                _ = new RankTable([row]);
                return true;
            }
            catch (Exception error) when (error is FormatException or OverflowException)
            {
                report(error.Message);
                return false;
            }
        }
    }

    /// <param name="rows">Rows of ranks, and rows that give the experience for one level of every rank, lowest level first.</param>
    public RankTable(IEnumerable<DefinitionNode> rows)
    {
        var level = 1;
        foreach (var row in rows)
            for (var number = 1; number < INFINITE_RANK_MIN; number++)
                if (row.sku == $"rank_{number}") ranks[number] = new TRank(row.As<RankGrowth>());
        foreach (var steps in rows.Select(static row => row.As<LevelExperience>().Rank).Where(static steps => steps.Any(static xp => xp is not null)))
        {
            for (var number = 1; number < INFINITE_RANK_MIN; number++)
                if (steps[number - 1] is { } xp) getRank(number)?.setXPForLevel(xp, level);
            level++;
        }

        var highest = 1;
        while (getRank(highest) is not null) highest++;
        var cap = getRank(highest - 1)?.MaxLevelByRank ?? 0;
        for (var number = 1; number < highest; number++) levelFactors.Add([.. Enumerable.Range(1, cap).Select(getRank(number)!.AtLevel)]);
    }

    public int CountRanks => ranks.Count(static rank => rank is not null);

    public TRank? getRank(int rank) => (uint)rank < ranks.Length ? ranks[rank] : null;

    /// <summary>Growth from level 1 to this level of the rank; 1 outside the table.</summary>
    public float LevelFactor(GrowingStat stat, int rank, int level)
    {
        if (level < 2 || rank < 1) return 1;
        rank = Math.Min(rank, INFINITE_RANK_MIN - 1);
        return rank <= levelFactors.Count && level <= levelFactors[rank - 1].Length ? levelFactors[rank - 1][level - 1][stat] : 1;
    }

    /// <summary>Growth from one rank to another, both at level 1.</summary>
    public float RankFactor(GrowingStat stat, int from, int to)
    {
        var factor = 1f;
        for (var rank = from; rank < Math.Min(to, INFINITE_RANK_MIN - 1); rank++)
            if (getRank(rank) is { } step) factor *= step.RankUpMultiplier[stat] / step.RankUpReductor[stat];
        return factor;
    }
}
