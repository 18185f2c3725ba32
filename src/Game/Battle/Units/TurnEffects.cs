namespace Stonewake.Game.Battle.Units;

/// <summary>What happens to a unit as its turns pass.</summary>
public static class TurnEffects
{
    extension(Creature unit)
    {
        public void updateSpells() => throw new NotImplementedException();
        public void removeObsoleteSpells() => throw new NotImplementedException();
        public void updateCooldownSpells() => throw new NotImplementedException();
        public void Canalize(int turns) => throw new NotImplementedException();
        public void ExecuteDivinity() => throw new NotImplementedException();
        public void ExecuteIncreaseAttackIncremental() => throw new NotImplementedException();
        public void ExecuteKarma() => throw new NotImplementedException();
        public void ExecutePoisonParasite() => throw new NotImplementedException();
        public void ExecuteBleeding() => throw new NotImplementedException();
        public void ExecuteFreeze() => throw new NotImplementedException();
        public void ExecuteLifeSteal() => throw new NotImplementedException();
        public void ExecuteBomb(ISpellIngredient? newBomb, ISpellIngredient? explode, bool ownTurn) => throw new NotImplementedException();
        public void ExecuteElectricField(ISpellIngredient? newField, ISpellIngredient? lightning, bool recursive) => throw new NotImplementedException();
        public void ExecuteElectricFieldPropagation(ISpellIngredient? original, bool ownTurn) => throw new NotImplementedException();
        public void onOwnAttackDealtDamage(float damage, Creature target) => throw new NotImplementedException();
    }
}
