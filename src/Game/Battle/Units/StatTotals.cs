namespace Stonewake.Game.Battle.Units;

/// <summary>A unit's stats in battle: its record, its runes, its effects and the auras that reach it.</summary>
public static class StatTotals
{
    extension(Creature unit)
    {
        public float getHPStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getAttackStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getDefenseStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getSpeedStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getAccuracyStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getResistanceStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getCriticalDamageProbabilityWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getCriticalDamageStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getLifeStealStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getIncreaseHealingDealtStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getReduceCooldownStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getImmuneAllStatWithIncrement(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalAttack(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalDefense(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalSpeed(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalCriticalChance(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalCriticalDamage(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalAccuracy(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalResistance(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalLifeStealStat(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalIncreaseHealingDealtStat(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalReduceCooldownStat(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getTotalImmuneAllStat(ISpellIngredient? ingredient = null) => throw new NotImplementedException();
        public float getIncreaseHealingEffectsValue() => throw new NotImplementedException();
        public float getStat(CreatureData.eStatType type, ISpellIngredient? ingredient) => throw new NotImplementedException();
        public float getStat(ISpellIngredient.TIngredientModifier.eBaseStat stat) => throw new NotImplementedException();
        public int getNumBuffs() => throw new NotImplementedException();
        public int getNumDebuffs() => throw new NotImplementedException();
        public float GetDamageVariationsFrom(string ingredient) => throw new NotImplementedException();
        public float GetResistanceFrom(string ingredient) => throw new NotImplementedException();
        public void CapStatMultiplier(CreatureData.eStatType stat, float maxValue) => throw new NotImplementedException();
    }
}
