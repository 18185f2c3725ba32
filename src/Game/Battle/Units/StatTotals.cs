using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Battle.Units;

/// <summary>A unit's stats in battle: its record, its runes, its effects and the auras that reach it.
/// Effects that take something away carry negative values, so an increase and its decrease are simply added.</summary>
public static class StatTotals
{
    private const float LowestSpeedFactor = 0.5f;

    extension(Creature unit)
    {
        public float getHPStatWithIncrement(ISpellIngredient? ingredient = null) => Multiplied(unit, eStatType.hp, ingredient);
        public float getAttackStatWithIncrement(ISpellIngredient? ingredient = null) => Multiplied(unit, eStatType.attack, ingredient);
        public float getDefenseStatWithIncrement(ISpellIngredient? ingredient = null) => Multiplied(unit, eStatType.defense, ingredient);
        public float getSpeedStatWithIncrement(ISpellIngredient? ingredient = null) => Multiplied(unit, eStatType.speed, ingredient);
        public float getAccuracyStatWithIncrement(ISpellIngredient? ingredient = null) => Multiplied(unit, eStatType.accuracy, ingredient);
        public float getResistanceStatWithIncrement(ISpellIngredient? ingredient = null) => Multiplied(unit, eStatType.resistance, ingredient);

        public float getCriticalDamageProbabilityWithIncrement(ISpellIngredient? ingredient = null) => Added(unit, eStatType.criticalChance, ingredient);
        public float getCriticalDamageStatWithIncrement(ISpellIngredient? ingredient = null) => Added(unit, eStatType.criticalDamage, ingredient);
        public float getLifeStealStatWithIncrement(ISpellIngredient? ingredient = null) => Added(unit, eStatType.lifesteal, ingredient);
        public float getIncreaseHealingDealtStatWithIncrement(ISpellIngredient? ingredient = null) => Added(unit, eStatType.increaseHealing, ingredient);
        public float getReduceCooldownStatWithIncrement(ISpellIngredient? ingredient = null) => Added(unit, eStatType.reduceCooldown, ingredient);
        public float getImmuneAllStatWithIncrement(ISpellIngredient? ingredient = null) => Added(unit, eStatType.immuneAll, ingredient);

        public float getTotalLifeStealStat(ISpellIngredient? ingredient = null) => unit.getLifeStealStatWithIncrement(ingredient);
        public float getTotalIncreaseHealingDealtStat(ISpellIngredient? ingredient = null) => unit.getIncreaseHealingDealtStatWithIncrement(ingredient);
        public float getTotalReduceCooldownStat(ISpellIngredient? ingredient = null) => unit.getReduceCooldownStatWithIncrement(ingredient);
        public float getTotalImmuneAllStat(ISpellIngredient? ingredient = null) => unit.getImmuneAllStatWithIncrement(ingredient);

        public float getTotalAttack(ISpellIngredient? ingredient = null) =>
            (unit.getAttackStatWithIncrement(ingredient) * unit.getSpellAbilityMultiplierAttack()
                + unit.Effects.Amounts(eType.E_INCREASE_ATTACK, eType.E_DECREASE_ATTACK))
            * (1 + unit.AuraPercentage(eType.E_INCREASE_ATTACK) + unit.AuraPercentage(eType.E_DECREASE_ATTACK));

        public float getTotalDefense(ISpellIngredient? ingredient = null) =>
            (unit.getDefenseStatWithIncrement(ingredient) * unit.__getSpellAbilityMultiplierDefense()
                + unit.Effects.Amounts(eType.E_INCREASE_DEFENSE, eType.E_DECREASE_DEFENSE))
            * (1 + unit.AuraPercentage(eType.E_INCREASE_DEFENSE) + unit.AuraPercentage(eType.E_DECREASE_DEFENSE));

        public float getTotalSpeed(ISpellIngredient? ingredient = null) =>
            (unit.getSpeedStatWithIncrement(ingredient) * unit.getSpellAbilityMultiplierSpeed()
                + unit.Effects.Amounts(eType.E_INCREASE_SPEED, eType.E_DECREASE_SPEED))
            * (1 + unit.AuraPercentage(eType.E_INCREASE_SPEED) + unit.AuraPercentage(eType.E_DECREASE_SPEED));

        /// <summary>In percent.</summary>
        public float getTotalCriticalChance(ISpellIngredient? ingredient = null) =>
            unit.getCriticalDamageProbabilityWithIncrement(ingredient)
            + 100 * (unit.Effects.Amounts(eType.E_INCREASE_CRITICAL_CHANCE, eType.E_DECREASE_CRITICAL_CHANCE)
                + unit.AuraAmount(eType.E_INCREASE_CRITICAL_CHANCE) + unit.AuraAmount(eType.E_DECREASE_CRITICAL_CHANCE));

        /// <summary>In percent.</summary>
        public float getTotalCriticalDamage(ISpellIngredient? ingredient = null) =>
            unit.getCriticalDamageStatWithIncrement(ingredient)
            * (1 + unit.Effects.Percentages(eType.E_INCREASE_CRITICAL_DAMAGE, eType.E_DECREASE_CRITICAL_DAMAGE)
                + HeroismAndCorruption(unit, eStatType.criticalDamage))
            + 100 * (unit.Effects.Amounts(eType.E_INCREASE_CRITICAL_DAMAGE, eType.E_DECREASE_CRITICAL_DAMAGE)
                + unit.AuraAmount(eType.E_INCREASE_CRITICAL_DAMAGE) + unit.AuraAmount(eType.E_DECREASE_CRITICAL_DAMAGE));

        public float getTotalAccuracy(ISpellIngredient? ingredient = null) =>
            unit.getAccuracyStatWithIncrement(ingredient)
            + unit.Effects.Amounts(eType.E_INCREASE_ACCURACY, eType.E_DECREASE_ACCURACY) + HeroismAndCorruption(unit, eStatType.accuracy)
            + unit.AuraAmount(eType.E_INCREASE_ACCURACY) + unit.AuraAmount(eType.E_DECREASE_ACCURACY);

        public float getTotalResistance(ISpellIngredient? ingredient = null) =>
            unit.getResistanceStatWithIncrement(ingredient) + unit.Effects.Amounts(eType.E_INCREASE_RESISTANCE, eType.E_DECREASE_RESISTANCE)
            + unit.AuraAmount(eType.E_INCREASE_RESISTANCE) + unit.AuraAmount(eType.E_DECREASE_RESISTANCE);

        /// <summary>Share by which the unit gains more from heals.</summary>
        public float getIncreaseHealingEffectsValue() =>
            unit.Effects.Amounts(eType.E_INCREASE_HEALING_EFFECTS) + unit.AuraAmount(eType.E_INCREASE_HEALING_EFFECTS);

        public float getSpellAbilityMultiplierAttack() =>
            1 + unit.Effects.Percentages(eType.E_INCREASE_ATTACK, eType.E_DECREASE_ATTACK)
            + unit.Effects.Sum(eType.E_INCREASE_ATTACK_INCREMENTAL, eType.E_ERROR,
                static effect => effect.Percentage + effect.SecAmount * ((SpellIngredientBuffPositiveIncreaseAttackIncremental)effect).TurnsActive)
            + HeroismAndCorruption(unit, eStatType.attack);

        public float __getSpellAbilityMultiplierDefense() => 1 + unit.Effects.Percentages(eType.E_INCREASE_DEFENSE, eType.E_DECREASE_DEFENSE);

        public float getSpellAbilityMultiplierSpeed() =>
            Math.Max(1 + unit.Effects.Percentages(eType.E_INCREASE_SPEED, eType.E_DECREASE_SPEED), LowestSpeedFactor);

        /// <param name="ingredient">An effect that may see the stat in its own way.</param>
        public float getStat(eStatType type, ISpellIngredient? ingredient) => Seen(unit.RecordStat(type).Value, type, ingredient);

        /// <summary>What an effect's own modifier grows with. Effects and auras on the unit don't count.</summary>
        public float getStat(TIngredientModifier.eBaseStat stat) => stat switch
        {
            TIngredientModifier.eBaseStat.defense => unit.getDefenseStatWithIncrement(),
            TIngredientModifier.eBaseStat.maxHP => unit.TotalLife,
            TIngredientModifier.eBaseStat.remainingHP => unit.Life,
            TIngredientModifier.eBaseStat.lostHP => unit.TotalLife - unit.Life,
            TIngredientModifier.eBaseStat.attack => unit.getAttackStatWithIncrement(),
            TIngredientModifier.eBaseStat.critDmg => unit.getCriticalDamageStatWithIncrement(),
            TIngredientModifier.eBaseStat.speed => unit.getSpeedStatWithIncrement(),
            TIngredientModifier.eBaseStat.buildPoints => unit.getBuildPoints(),
            TIngredientModifier.eBaseStat.woundPoints => unit.getWoundPoints(),
            TIngredientModifier.eBaseStat.numBuffs => unit.getNumBuffs(),
            TIngredientModifier.eBaseStat.numDebuffs => unit.getNumDebuffs(),
            _ => 0
        };

        public int getNumBuffs() => unit.Effects.Timed(static effect => effect.Family == eFamily.E_BUFF_POSITIVE);
        public int getNumDebuffs() => unit.Effects.Timed(static effect => effect.Family == eFamily.E_BUFF_NEGATIVE);

        public float GetDamageVariationsFrom(string ingredient) => unit.Data?.GetDamageVariationsFrom(ingredient) ?? 1;
        public float GetResistanceFrom(string ingredient) => unit.Data?.GetResistanceFrom(ingredient) ?? 0;
    }

    private static float Seen(float value, eStatType type, ISpellIngredient? ingredient) => ingredient?.getStatModifier(value, type) ?? value;

    private static float Multiplied(Creature unit, eStatType type, ISpellIngredient? ingredient)
    {
        var stat = unit.RecordStat(type);
        return stat.Runes + (stat.RunePercentage * 0.01f + 1) * Seen(stat.Value, type, ingredient);
    }

    /// <summary>For stats that are percentages already.</summary>
    private static float Added(Creature unit, eStatType type, ISpellIngredient? ingredient)
    {
        var stat = unit.RecordStat(type);
        return stat.Runes + (stat.RunePercentage + Seen(stat.Value, type, ingredient));
    }

    private static float HeroismAndCorruption(Creature unit, eStatType stat)
    {
        var sum = 0f;
        if (!unit.Effects.Has(eType.E_HEROISM) && !unit.Effects.Has(eType.E_CORRUPTION)) return sum;
        foreach (var effect in unit.Effects)
        {
            if (effect.Type == eType.E_HEROISM) sum += BattleManager.Instance.IngredientConstants.GetHeroicParam(CreatureData.enumToStrType(stat));
            else if (effect.Type == eType.E_CORRUPTION) sum += BattleManager.Instance.IngredientConstants.GetCorruptionParam(CreatureData.enumToStrType(stat));
        }
        return sum;
    }
}
