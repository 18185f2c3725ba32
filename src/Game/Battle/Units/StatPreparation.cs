namespace Stonewake.Game.Battle.Units;

/// <summary>Prepares effects that help or harm by the sign of their amount.</summary>
public static class StatPreparation
{
    extension(CharacterActions launcher)
    {
        public bool prepareCastAttack(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastDefense(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastSpeed(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastCriticalChance(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastCriticalDamage(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastAccuracy(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastResistance(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareChanceReceiveCritical(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastMark(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastReverse(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
    }
}
