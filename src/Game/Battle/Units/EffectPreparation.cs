namespace Stonewake.Game.Battle.Units;

/// <summary>Prepares effects that change turns, cooldowns and other effects at once.</summary>
public static class EffectPreparation
{
    extension(CharacterActions launcher)
    {
        public bool prepareCastClean(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastResetAffectations(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastIncreaseBuffDuration(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastResetCooldown(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastReturn(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastChangeForm(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastMadness(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastBombReduction(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastExplode(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastLightning(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastBlow(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastActivateCooldown(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastTransferDebuff(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastStealBuff(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastPurge(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastPurgeBuild(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastIncreaseDebuffDuration(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastStealBar(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastDecreaseCooldown(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, int turns) => throw new NotImplementedException();
        public bool prepareCastIncreaseCooldown(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, int turns, bool miss, bool overflow) => throw new NotImplementedException();
        public bool prepareCastFillBar(List<Creature>? targets, bool isNegative, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
    }
}
