using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Creatures;

/// <summary>The stats that grow with level and rank.</summary>
public enum GrowingStat { Hp, Attack, Defense }

public readonly record struct Growth(float Hp, float Attack, float Defense)
{
    public float this[GrowingStat stat] => stat switch { GrowingStat.Hp => Hp, GrowingStat.Attack => Attack, _ => Defense };
}

[Table("rankUpConstantsDefinitions")]
public sealed record RankGrowth(
    string Sku, int MaxLevelByRank,
    [WhenEmpty(1)] float RankUpMultiplierHp, [WhenEmpty(1)] float RankUpMultiplierAtk, [WhenEmpty(1)] float RankUpMultiplierDef,
    [WhenEmpty(1)] float RankUpReductorHp, [WhenEmpty(1)] float RankUpReductorAtk, [WhenEmpty(1)] float RankUpReductorDef,
    [WhenEmpty(0)] int RankUpSC = int.MaxValue);

/// <summary>The experience with which a level is reached, in each of the ranks that end. The rows are the levels, lowest first.</summary>
[Table("xpNeededDefinitions")]
public sealed record LevelExperience([Numbered(1, 5), WhenEmpty(1)] IReadOnlyList<float?> Rank);

/// <summary>One of the ranks that end: its level cap, and how much a creature grows in it.</summary>
public sealed class TRank
{
    private readonly float[] mXPToLevelUp;

    internal TRank(RankGrowth row)
    {
        MaxLevelByRank = row.MaxLevelByRank;
        RankUpMultiplier = new Growth(row.RankUpMultiplierHp, row.RankUpMultiplierAtk, row.RankUpMultiplierDef);
        RankUpReductor = new Growth(row.RankUpReductorHp, row.RankUpReductorAtk, row.RankUpReductorDef);
        RankUpPrice = row.RankUpSC;
        mXPToLevelUp = new float[MaxLevelByRank];
    }

    public int MaxLevelByRank { get; }

    /// <summary>How much stronger a creature is at the level cap than at level 1.</summary>
    public Growth RankUpMultiplier { get; }

    /// <summary>What a creature gives back when it rises from this rank.</summary>
    public Growth RankUpReductor { get; }

    /// <summary>In soft currency.</summary>
    public int RankUpPrice { get; }

    /// <summary>The experience, gathered within the rank, with which the level is reached.</summary>
    public float getMaxXPForLevel(int level) => level >= 1 && level <= mXPToLevelUp.Length ? mXPToLevelUp[level - 1] : 0;

    internal void setXPForLevel(float xp, int level)
    {
        if (level >= 1 && level <= mXPToLevelUp.Length) mXPToLevelUp[level - 1] = xp;
    }

    /// <summary>Growth from level 1 to this level: a curve that reaches the multiplier at the cap.</summary>
    internal Growth AtLevel(int level)
    {
        var share = (level - 1) / (float)(MaxLevelByRank - 1);
        return new Growth(Grown(RankUpMultiplier.Hp), Grown(RankUpMultiplier.Attack), Grown(RankUpMultiplier.Defense));

        float Grown(float multiplier) => (float)Math.Pow(multiplier, share);
    }
}
