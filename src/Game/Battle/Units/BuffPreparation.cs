/*
 * Gives `CharacterActions` one `prepareCast` method per kind of helpful effect, with the targets,
 * the ingredient and the receiver queue as common arguments. Each call ends in a
 * `NotImplementedException` before an argument is read, so the caller gets no answer and the queue
 * stays as it was.
 */
namespace Stonewake.Game.Battle.Units;

/// <summary>Prepares lasting effects that help: they can neither be resisted nor miss.</summary>
public static class BuffPreparation
{
    extension(CharacterActions launcher)
    {
        public bool prepareCastGenericBuff(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, string action) => throw new NotImplementedException();
        public bool prepareCastAttackIncremental(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastShield(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastDivineShield(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastBufferShield(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastInvisibility(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastRegen(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastElementalAttack(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastElementalDefense(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastDodge(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastAvoidDamage(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastAvoidLifeChange(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastAvoidDeath(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastPhoenixSoul(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastImmune(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastImmuneToX(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastMirror(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastInvicible(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastPoisonMail(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastTauntMail(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastBombMail(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastBlindMail(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastFreezeMail(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastReflectDamage(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastThornMail(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastIncreaseHealingEffects(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastHumanShield(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastReflectHeal(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastSpreadDamage(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
        public bool prepareCastCounterAttack(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) => throw new NotImplementedException();
    }
}
