namespace Stonewake.Game.Battle.Units;

/// <summary>The lasting effects that a unit holds: how they come, stay together and go.</summary>
public static class ActiveEffects
{
    extension(Creature unit)
    {
        public void removeActiveIngredient(ISpellIngredient ingredient) => throw new NotImplementedException();
        public void removeActiveIngredient(ISpellIngredient.eType type) => throw new NotImplementedException();
        public void RemoveIngredientType(ISpellIngredient.eType type) => throw new NotImplementedException();
        public void removeSpellAbilities() => throw new NotImplementedException();
        public void updatePermanentIngredients(bool reset) => throw new NotImplementedException();
        public void removeAllParticleSpells() => throw new NotImplementedException();
        public bool hasIngredient(ISpellIngredient.eType type, bool checkAuras) => throw new NotImplementedException();
        public void checkIngredientsSpecialCases() => throw new NotImplementedException();
        public bool IsTauntedByCreature(Creature? creature) => throw new NotImplementedException();
        public bool IsCharmedByCreature(Creature? creature) => throw new NotImplementedException();
        public void RemoveTaunt(Creature taunter) => throw new NotImplementedException();
        public void RemoveInvisible() => throw new NotImplementedException();
        public void RemoveCharmModifiers() => throw new NotImplementedException();
        public void RemoveSilence() => throw new NotImplementedException();
        public void feedback(ISpellIngredient? ingredient) => throw new NotImplementedException();
        public bool IsTaggedAs(string tags) => throw new NotImplementedException();
        public bool IsTaggedAs(IReadOnlyList<string>? tags) => throw new NotImplementedException();
    }
}
