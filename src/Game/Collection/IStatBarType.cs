using Stonewake.Rules.Runes;
using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Collection;

/// <summary>Which stat a bar shows, and what of it.</summary>
public abstract class IStatBarType(IStatBarType.eStatBarType type, string stat)
{
    public enum eStatBarType
    {
        /// <summary>One value, with what is added behind it.</summary>
        E_SINGLE,
        /// <summary>One value, an arrow, and what it becomes.</summary>
        E_SINGLE_2,
        /// <summary>The values of two creatures.</summary>
        E_DOUBLE,
    }

    public enum eIncrementType
    {
        E_NONE,
        /// <summary>What the next rank makes of it.</summary>
        E_NEXT_RANK,
        /// <summary>The runes are part of the value.</summary>
        E_RUNE_ADDED,
        /// <summary>The same, and what they add is said.</summary>
        E_RUNE_AS_INCREMENT,
        /// <summary>At the highest level of this rank, and then in the next one.</summary>
        E_MAX_LEVEL,
    }

    protected StatsManager.UIData? mData { get; set; } = StatsManager.Instance.getCreatureStatByName(stat);

    public eStatBarType Type => type;
    public float Value { get; protected set; }
    public float Increment { get; protected set; }
    public virtual bool IsValid => true;

    /// <summary>Else only the increment is shown.</summary>
    public virtual bool MainValueShowable => true;

    public string StatName => mData is null ? "" : TranslationsManager.Instance.get(mData.TID);
    public Sprite? Icon => mData is null ? null : World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + mData.Icon);
    public float Multiplier => mData?.Multiplier ?? 0;
    public string With(string value) => mData?.With(value) ?? value;

    public abstract void calculateValues(CreatureData? creature, eIncrementType increment);
}

/// <summary>A stat that every creature has.</summary>
public abstract class StatBarTypeStat(IStatBarType.eStatBarType type, string name, eStatType stat) : IStatBarType(type, name)
{
    public override void calculateValues(CreatureData? creature, eIncrementType increment)
    {
        if (creature is null) return;
        (Value, Increment) = increment switch
        {
            eIncrementType.E_NEXT_RANK => (WithRunes(creature), WithRunes(NextRank(creature))),
            eIncrementType.E_RUNE_ADDED => (WithRunes(creature), 0),
            eIncrementType.E_RUNE_AS_INCREMENT => (WithRunes(creature), Read(WithRunes(creature)) - Read(creature.getStat(stat))),
            eIncrementType.E_MAX_LEVEL => (Grown(creature).getStat(stat), NextRank(creature).getStat(stat)),
            _ => (creature.getStat(stat), 0),
        };
    }

    private float WithRunes(CreatureData creature)
    {
        float value = creature.getStat(stat), share = creature.getStatIncrement(stat, true);
        // Shares of what is a share already are points.
        return value + creature.getStatIncrement(stat, false) + (stat is eStatType.criticalChance or eStatType.criticalDamage ? share : share * value * 0.01f);
    }

    /// <summary>Whole, as it is shown: who takes off a rune sees the value fall by just what stood behind it.</summary>
    private float Read(float value) => Multiplier > 0 ? MathF.Round(Multiplier * value) / Multiplier : value;

    private static CreatureData NextRank(CreatureData creature)
    {
        var next = creature.clone();
        next.rankUp();
        return next;
    }

    private static CreatureData Grown(CreatureData creature)
    {
        var grown = creature.clone();
        grown.Level = creature.MaxLevel;
        return grown;
    }
}

public sealed class StatBarTypeLife(IStatBarType.eStatBarType type) : StatBarTypeStat(type, "hp", eStatType.hp);
public sealed class StatBarTypeAttack(IStatBarType.eStatBarType type) : StatBarTypeStat(type, "attack", eStatType.attack);
public sealed class StatBarTypeDefense(IStatBarType.eStatBarType type) : StatBarTypeStat(type, "defense", eStatType.defense);
public sealed class StatBarTypeSpeed(IStatBarType.eStatBarType type) : StatBarTypeStat(type, "speed", eStatType.speed);
public sealed class StatBarTypeCriticalProbability(IStatBarType.eStatBarType type) : StatBarTypeStat(type, "criticalChance%", eStatType.criticalChance);
public sealed class StatBarTypeCriticalDamage(IStatBarType.eStatBarType type) : StatBarTypeStat(type, "criticalDamage%", eStatType.criticalDamage);
public sealed class StatBarTypeAccuracy(IStatBarType.eStatBarType type) : StatBarTypeStat(type, "accuracy", eStatType.accuracy);
public sealed class StatBarTypeResistance(IStatBarType.eStatBarType type) : StatBarTypeStat(type, "resistance", eStatType.resistance);

/// <summary>What a whole set of runes brings.</summary>
public abstract class IStatBarTypeBonus(IStatBarType.eStatBarType type) : IStatBarType(type, "")
{
    private TRuneType? mType;

    public override bool IsValid => mType is not null;
    public override bool MainValueShowable => false;

    public override void calculateValues(CreatureData? creature, eIncrementType increment)
    {
        mType = creature is null ? null : RuneManager.Instance.getType(SetOf(creature));
        if (mType is null) return;
        mData = StatsManager.Instance.getCreatureStatByName(mType.ComboBonus);
        Increment = mType.ComboBonusValue + (DarkSetOf(creature!).Length > 0 ? mType.ExtraBonusValue : 0);
    }

    protected abstract string SetOf(CreatureData creature);
    protected abstract string DarkSetOf(CreatureData creature);
}

public sealed class StatBarTypeFirstBonus(IStatBarType.eStatBarType type) : IStatBarTypeBonus(type)
{
    protected override string SetOf(CreatureData creature) => creature.FirstBonusSku;
    protected override string DarkSetOf(CreatureData creature) => creature.FirstExtraBonusSku;
}

public sealed class StatBarTypeSecondBonus(IStatBarType.eStatBarType type) : IStatBarTypeBonus(type)
{
    protected override string SetOf(CreatureData creature) => creature.SecondBonusSku;
    protected override string DarkSetOf(CreatureData creature) => creature.SecondExtraBonusSku;
}
