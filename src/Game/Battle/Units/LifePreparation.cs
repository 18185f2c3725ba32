namespace Stonewake.Game.Battle.Units;

/// <summary>Prepares effects that change lives at once.</summary>
public static class LifePreparation
{
    extension(CharacterActions launcher)
    {
        public bool prepareCastHeal(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastRevive(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastZombieCall(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastSacrifice(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastDuplicateHP(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastMatchHP(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastExchangeHP(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastBalanceHP(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastDamageCopy(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastDeath(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastLifeStealInstant(List<Creature>? targets, ISpellIngredient? spell, string action, ReceiverQueue receivers) => throw new NotImplementedException();
    }
}
