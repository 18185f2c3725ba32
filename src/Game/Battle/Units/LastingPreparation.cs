namespace Stonewake.Game.Battle.Units;

/// <summary>Prepares effects that stay on their target.</summary>
public static class LastingPreparation
{
    extension(CharacterActions launcher)
    {
        /// <summary>For effects that help: they can neither be resisted nor miss.</summary>
        public bool prepareCastGenericBuff(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, string action) =>
            launcher.Prepare(targets, spell, receivers,
                target => new ReceiverBuffDebuff(launcher, target, launcher.LastingCopy(spell!, target), action, false, false));

        /// <summary>For effects that harm.</summary>
        /// <param name="miss">The launcher is blinded.</param>
        /// <param name="needsTargetCharacter">The effect binds the target to the launcher.</param>
        public bool prepareCastGenericDebuff(
            List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers,
            string action, bool miss, bool needsTargetCharacter, bool cleanPreviousActions) =>
            launcher.Prepare(targets, spell, receivers, target =>
            {
                var copy = launcher.LastingCopy(spell!, target);
                if (needsTargetCharacter) copy.TargetCharacter = launcher as Creature;
                return new ReceiverBuffDebuff(launcher, target, copy, action,
                    CharacterActions.WillNegativeEffectMiss(launcher, target, copy, miss), cleanPreviousActions);
            });
    }
}
