/*
 * Turns a spell ingredient into receivers, the objects that carry an effect to a target. Nearly
 * all methods pass launcher.Prepare a factory that builds the fitting receiver for one target, and
 * return what Prepare returns. Where an effect can miss, the factory asks Misses, which forwards
 * to CharacterActions.WillNegativeEffectMiss, and gives the answer to the receiver. Some methods
 * first check what the launcher is and return false without calling Prepare. prepareCastChangeForm
 * goes round Prepare and fills the queue itself.
 */
namespace Stonewake.Game.Battle.Units;

/// <summary>Prepares effects that change turns, cooldowns and other effects at once.</summary>
public static class EffectPreparation
{
    /// <summary>
    /// The spell may be null on entry, yet the factories use it with a null-forgiving operator.
    /// They therefore rely on Prepare not running them without a spell.
    /// </summary>
    extension(CharacterActions launcher)
    {
        // The clone is made inside the factory, so a receiver gets an ingredient of its own
        // instead of the one the caller holds. There is no miss flag, and Misses is not asked.
        public bool prepareCastClean(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverClean(launcher, target, spell!.clone()));
        public bool prepareCastResetAffectations(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverResetAffectations(launcher, target, spell!.clone()));
        public bool prepareCastIncreaseBuffDuration(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverIncreaseBuffDuration(launcher, target, spell!.clone()));

        // With resistible: false Prepare is told that the effect can't be resisted, but the miss
        // check still runs. The two are separate: dropping the argument would fall back on
        // Prepare's default and leave the miss as it is.
        public bool prepareCastBombReduction(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers,
                target => new ReceiverBombReduction(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)), resistible: false);

        public bool prepareCastExplode(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers,
                target => new ReceiverExplode(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)), resistible: false);

        public bool prepareCastLightning(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers,
                target => new ReceiverLightning(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)), resistible: false);

        // Leaves resistible at Prepare's default, unlike the bomb, explosion and lightning methods
        // above. Misses gets the caller's spell, not the clone that the receiver holds.
        public bool prepareCastBlow(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverBlow(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)));
        public bool prepareCastPurge(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverPurge(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)));

        public bool prepareCastPurgeBuild(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers,
                target => new ReceiverPurgeBuild(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)));

        public bool prepareCastIncreaseDebuffDuration(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers,
                target => new ReceiverIncreaseDebuffDuration(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)));

        // An avatar can't launch this: the check comes first, so the result is false and Prepare
        // is not called.
        public bool prepareCastMadness(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            !launcher.IsAvatar
                && launcher.Prepare(targets, spell, receivers,
                    target => new ReceiverMadness(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)));

        // The sign picks both the action name and whether a miss is possible. With isNegative
        // false the && stops early, so Misses is not called and the receiver gets false even when
        // miss is true.
        public bool prepareCastFillBar(List<Creature>? targets, bool isNegative, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverFillUnfillBar(
                launcher, target, spell!.clone(), isNegative ? "ACTION_RECEIVE_BAR_DEBUFF" : "ACTION_RECEIVE_BAR_BUFF",
                isNegative && Misses(launcher, target, spell, miss)));

        public bool prepareCastStealBar(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers,
                target => new ReceiverStealBar(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)));

        // Only a launcher that is itself a Creature can steal. For any other launcher the result
        // is false and nothing is prepared.
        public bool prepareCastStealBuff(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher is Creature
                && launcher.Prepare(targets, spell, receivers,
                    target => new ReceiverStealBuff(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)));

        // Has the same condition as stealing: the launcher must be a Creature, or the call returns
        // false before Prepare.
        public bool prepareCastTransferDebuff(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher is Creature
                && launcher.Prepare(targets, spell, receivers,
                    target => new ReceiverTransferDebuff(launcher, target, spell!.clone(), Misses(launcher, target, spell, miss)));

        // The cooldown receivers here and below get the spell itself, not a clone. Receivers built
        // from one call thus share one ingredient, and a change made through one of them shows in
        // the others.
        public bool prepareCastActivateCooldown(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, bool miss) =>
            launcher.Prepare(targets, spell, receivers,
                target => new ReceiverActivateCooldown(launcher, target, spell!, Misses(launcher, target, spell!, miss)));

        // The number of turns comes from the caller and is passed on unchanged, along with
        // overflow; nothing here checks its range.
        public bool prepareCastIncreaseCooldown(List<Creature>? targets, ISpellIngredient? spell,
            ReceiverQueue receivers, int turns, bool miss, bool overflow) =>
            launcher.Prepare(targets, spell, receivers,
                target => new ReceiverIncreaseCooldown(launcher, target, spell!, turns, Misses(launcher, target, spell!, miss), overflow));

        // Takes no miss flag, so unlike the increase above it never asks Misses.
        public bool prepareCastDecreaseCooldown(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers, int turns) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverDecreaseCooldown(launcher, target, spell!, turns));

        public bool prepareCastResetCooldown(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverResetCooldown(launcher, target, spell!));

        public bool prepareCastReturn(List<Creature>? targets, ISpellIngredient? spell, ReceiverQueue receivers) =>
            launcher.Prepare(targets, spell, receivers, target => new ReceiverReturn(launcher, target, spell!));

        /// <summary>Changes the launcher, whoever the targets are.</summary>
        public bool prepareCastChangeForm(List<Creature>? targets, ISpellIngredient spell, ReceiverQueue receivers)
        {
            // The unit is both launcher and target, and it gets an updated copy of the spell. A
            // launcher that is not a Creature adds nothing to the queue, but the result is still
            // true, so true doesn't prove that a receiver was queued.
            if (launcher is Creature unit) receivers.Add(launcher, new ReceiverChangeForm(launcher, unit, launcher.UpdatedCopy(spell, unit)));
            return true;
        }
    }

    /// <summary>
    /// Runs when a factory builds its receiver, so the miss is settled at preparation and stored
    /// with the receiver.
    /// </summary>
    private static bool Misses(CharacterActions launcher, Creature target, ISpellIngredient spell, bool miss) =>
        CharacterActions.WillNegativeEffectMiss(launcher, target, spell, miss);
}
