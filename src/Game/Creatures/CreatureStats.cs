using Stonewake.Rules.Creatures;
using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Creatures;

/// <summary>A creature's stats outside battle, and what they start from inside.</summary>
public static class CreatureStats
{
    /// <summary>What a card says of its creature.</summary>
    public enum eMode { E_CLASS_ELEMENT_LEVEL, E_CLASS_ELEMENT, E_CLASS_LEVEL, E_ELEMENT_LEVEL, E_MAGIC_HOUSE, E_NONE }

    extension(CreatureData creature)
    {
        /// <param name="ingredient">An effect that may see the stat in its own way.</param>
        public float getStat(eStatType type, bool avoidHeroic = false, ISpellIngredient? ingredient = null)
        {
            var value = Grown(creature, type);
            if (!avoidHeroic && creature.HeroicStatType == type) value += HeroicBonus(creature, value);
            return ingredient?.getStatModifier(value, type) ?? value;
        }

        /// <summary>With what the engraved runes add.</summary>
        public float getStatAndIncrement(eStatType type)
        {
            var value = creature.getStat(type);
            return value + (creature.getStatIncrement(type, false) + value * creature.getStatIncrement(type, true) * 0.01f);
        }
    }

    /// <summary>Rank and level scale life, attack and defence, but not the part that evolution gave.</summary>
    private static float Grown(CreatureData creature, eStatType type)
    {
        var raw = creature.getNudeStatFloat(type);
        var times = creature.Multipliers;
        var evolution = creature.EvolutionStats;
        return type switch
        {
            eStatType.hp => Grow(GrowingStat.Hp, times.HP, evolution.Hp),
            eStatType.attack => Grow(GrowingStat.Attack, times.Attack, evolution.Attack),
            eStatType.defense => Grow(GrowingStat.Defense, times.Defense, evolution.Defense),
            eStatType.criticalChance => (raw - evolution.CriticalChance) * times.CriticalChance + evolution.CriticalChance,
            eStatType.speed => raw * times.Speed,
            eStatType.criticalDamage => raw * times.CriticalDamage,
            eStatType.accuracy => raw * times.Accuracy,
            eStatType.resistance => raw * times.Resistance,
            eStatType.lifesteal => raw * times.Lifesteal,
            _ => raw
        };

        float Grow(GrowingStat stat, float multiplier, float fromEvolution)
        {
            var ranks = RankManager.Instance;
            var growth = ranks.Table.RankFactor(stat, creature.RankBase, creature.Rank) * ranks.Table.LevelFactor(stat, creature.Rank, creature.Level);
            return (fromEvolution + (raw - fromEvolution) * growth * multiplier) * (float)ranks.getInfiniteMultiplier(stat, creature.RankBase, creature.Rank);
        }
    }

    /// <summary>A heroic stat written with "%" is a share of the stat.</summary>
    private static float HeroicBonus(CreatureData creature, float value)
    {
        var bonus = (float)HeroicStarsManager.Instance.getAccumulatedStatForLevelAndStat(creature);
        return creature.HeroicStat.Contains('%') ? value * bonus * 0.01f : bonus;
    }
}
