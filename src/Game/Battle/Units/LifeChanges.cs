namespace Stonewake.Game.Battle.Units;

/// <summary>The one road by which a unit's life changes.</summary>
public static class LifeChanges
{
    extension(Creature unit)
    {
        public float changeLife(ISpellIngredient? source, float life, Creature.eLifeAddType type, bool tint, bool critical, float ignoreDefense, bool registerStats) => throw new NotImplementedException();
        public Creature.sLifeChanged changeLifeDeltaSimulation(float life, Creature.eLifeAddType type, float ignoreDefense) => throw new NotImplementedException();
        public float consumeLifeDelta(Creature.sLifeChanged delta, bool tint, bool critical) => throw new NotImplementedException();
        public bool tryGetCurseAmount(out float amount) => throw new NotImplementedException();
        public bool hasReverse() => throw new NotImplementedException();
        public bool hasAvoidDamage() => throw new NotImplementedException();
        public bool hasAvoidLifeChange() => throw new NotImplementedException();
        public bool hasInvincible() => throw new NotImplementedException();
        public bool hasImmune() => throw new NotImplementedException();
        public bool hasImmune(string ingredient) => throw new NotImplementedException();
        public bool tryGetReflectDamageAmount(out float amount) => throw new NotImplementedException();
        public bool hasHumanShield() => throw new NotImplementedException();
        public Creature? getHumanShieldTarget() => throw new NotImplementedException();
        public ISpellIngredient? getReflectHealIngredient() => throw new NotImplementedException();
        public bool tryGetReflectHealIngredientAmount(Creature target, float damage, out float amount) => throw new NotImplementedException();
    }
}
