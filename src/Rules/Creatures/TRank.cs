using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Creatures;

/// <summary>The stats that grow with level and rank.</summary>
public enum GrowingStat { Hp, Attack, Defense }

public readonly record struct Growth(float Hp, float Attack, float Defense)
{
    public float this[GrowingStat stat] => stat switch { GrowingStat.Hp => Hp, GrowingStat.Attack => Attack, _ => Defense };
}

/// <summary>One of the ranks that end: its level cap, and how much a creature grows in it.</summary>
public sealed class TRank
{
    private static readonly string[] Needed =
        ["rankUpReductorHp", "rankUpReductorAtk", "rankUpReductorDef", "maxLevelByRank", "rankUpMultiplierHp", "rankUpMultiplierAtk", "rankUpMultiplierDef"];

    private readonly float[] mXPToLevelUp;

    private TRank(DefinitionNode row)
    {
        MaxLevelByRank = row.GetAsInt("maxLevelByRank");
        RankUpMultiplier = new Growth(row.GetAsFloat("rankUpMultiplierHp", 1), row.GetAsFloat("rankUpMultiplierAtk", 1), row.GetAsFloat("rankUpMultiplierDef", 1));
        RankUpReductor = new Growth(row.GetAsFloat("rankUpReductorHp", 1), row.GetAsFloat("rankUpReductorAtk", 1), row.GetAsFloat("rankUpReductorDef", 1));
        RankUpPrice = row.Has("rankUpSC") ? row.GetAsInt("rankUpSC") : int.MaxValue;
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

    internal static TRank? Read(DefinitionNode row) => Array.TrueForAll(Needed, row.Has) ? new TRank(row) : null;
}
