/*
 * Gives CharacterActions a set of extension methods for harmful effects, one for each kind of
 * effect plus a generic one. They share a shape: possible targets, the spell ingredient, the queue
 * for receivers and a miss flag go in, and a bool comes out. The bodies are expression-bodied
 * throws of NotImplementedException, so a call ends in that exception before the queue or the
 * targets are touched, and no bool reaches the caller. No state is kept here and no method calls
 * another.
 */
namespace Stonewake.Game.Battle.Units;

/// <summary>Prepares lasting effects that harm.</summary>
public static class DebuffPreparation
{
    /// <summary>
    /// The launcher is the object before the dot, so callers write these as if they were members of
    /// CharacterActions, provided that this namespace is in scope.
    /// </summary>
    extension(CharacterActions launcher)
    {
        // LastingPreparation has a member with this name and the same parameter types, and that
        // one builds a ReceiverBuffDebuff. A change to either signature has to be weighed against
        // the other.
        public bool prepareCastGenericDebuff(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, string action, bool miss, bool needsTargetCharacter, bool cleanPreviousActions) => throw new NotImplementedException();
        public bool prepareCastConfuse(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastCharm(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastTaunt(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastPoison(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastBleeding(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastParasite(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastBlind(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastBomb(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastBlockBuff(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastBlockFillBar(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastBlockHeal(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastBlockRevive(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastMute(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastSilence(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastPolymorph(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        public bool prepareCastCurse(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
        // The string stands before the queue here, while the generic method takes its string after
        // the queue. The two trailing flags are both bool, so swapped arguments still compile;
        // named arguments avoid that.
        public bool prepareCastFreeze(List<Creature>? targets, ISpellIngredient? spell, string animation, ReceiverQueue receivers, bool miss, bool cleanPreviousActions) => throw new NotImplementedException();
        // Takes its string before the queue as the freeze method does, but has no
        // cleanPreviousActions flag.
        public bool prepareCastLifeSteal(List<Creature>? targets, ISpellIngredient? spell, string action, ReceiverQueue receivers, bool miss) => throw new NotImplementedException();
    }
}
