/*
 * Looks up, removes and settles the effects in unit.Effects. updatePermanentIngredients keeps the
 * gifts of passive spells in step with the unit: on a reset, WouldComeBackAlike compares the list
 * from its end, and only if it differs does RemovePermanent clear the gifts for the loop to give
 * again. EndEffect takes one effect away early and plays the action that FinishAction names.
 * checkIngredientsSpecialCases settles invisibility, taunt and charm against each other, which can
 * change other units too.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Units;

/// <summary>The lasting effects that a unit holds: how they come, stay together and go.</summary>
public static class ActiveEffects
{
    extension(Creature unit)
    {
        public void removeActiveIngredient(ISpellIngredient ingredient) => unit.Effects.Remove(ingredient);
        public void removeActiveIngredient(eType type) => unit.Effects.RemoveAll(type);
        public void RemoveIngredientType(eType type) => unit.Effects.RemoveAll(type);
        public void RemoveSleepModifiers() => unit.Effects.RemoveAll(eType.E_SLEEP);
        public void RemoveCharmModifiers() => unit.Effects.RemoveAll(eType.E_CHARM);
        public void RemoveSilence() => unit.Effects.RemoveAll(eType.E_SILENCE);

        // Taunts that bind the unit to somebody else stay.
        public void RemoveTaunt(Creature taunter) =>
            unit.Effects.RemoveAll(effect => effect.Type == eType.E_TAUNT && ReferenceEquals(effect.TargetCharacter, taunter));

        // Auras are asked only if the unit itself holds no such effect.
        public bool hasIngredient(eType type, bool checkAuras) =>
            unit.Effects.Has(type) || checkAuras && unit.Auras.GetActiveIngredient(type, unit) is not null;

        /// <summary>Withdraws every effect that has an end, with what the unit plays when it goes.</summary>
        public void removeSpellAbilities()
        {
            unit.removeAllParticleSpells();
            // Walks a copy, because EndEffect removes from the list.
            foreach (var effect in unit.Effects.ToArray())
                if (!effect.Permanent) unit.EndEffect(effect);
        }

        /// <summary>Removes an effect before its time. Its pose or form ends with it.</summary>
        internal void EndEffect(ISpellIngredient effect)
        {
            unit.Effects.Remove(effect);
            // A type with neither a form nor a finishing action takes the return below, so no idle
            // action is queued for it.
            if (effect.Type == eType.E_POLYMORPH) unit.setPolymorph(null);
            else if (FinishAction(effect.Type) is { } finish)
            {
                unit.playAction(null, finish, false, 1, 0, killPreviousActions: true);
                unit.turnAnimatedFXs(true);
            }
            else return;
            // The dead, those whose DeadState is not E_DONE, and statues must not go back to
            // idling.
            if (unit.IsDead || unit.DeadState != Creature.EDeadState.E_DONE || unit.isStatue()) return;
            // Not all in step. Whoever has begun to attack by then is not disturbed.
            unit.playAction(null, unit.getIdleActionName(), false, unit.getTimeForType(CharacterActions.eTimmingType.eIdle),
                World.Current.Random.Range(10f, 1000f), onlyIfNothingIsPlayed: true);
        }

        /// <summary>The effects that passive spells give for good follow the state of the unit.</summary>
        public void updatePermanentIngredients(bool reset)
        {
            // Without reset nothing is cleared, and the loop below only corrects single gifts.
            if (reset && unit.Effects.HasPermanent)
            {
                // The loop can be skipped too: a list that would come back alike already holds
                // each gift that is due.
                if (WouldComeBackAlike(unit)) return;
                RemovePermanent(unit);
            }
            for (var i = 0; i < unit.PassiveSpells.Count; i++)
            {
                if (!unit.PassiveSpells[i].GivesForGood) continue;
                var usable = unit.canUsePassiveSpellAt(i);
                foreach (var ingredient in unit.PassiveSpells[i].SpellIngredients)
                {
                    if (!ingredient.Permanent) continue;
                    // Takes back a gift whose spell or own condition no longer holds. Otherwise it
                    // is added only if absent, so repeated calls don't stack it.
                    if (!usable || !ingredient.appliesTo(unit)) unit.Effects.Remove(ingredient);
                    else if (!unit.Effects.Contains(ingredient)) unit.addActiveIngredient(ingredient);
                }
            }
        }

        /// <summary>Invisible units taunt nobody, taunters are seen, and a charmed unit follows its charmer.</summary>
        public void checkIngredientsSpecialCases()
        {
            if (!unit.Effects.Has(eType.E_INVISIBILITY) && !unit.Effects.Has(eType.E_TAUNT) && !unit.Effects.Has(eType.E_CHARM)) return;
            // Walks a copy, since RemoveTaunt below changes this list. An effect removed on the
            // way is therefore still visited.
            foreach (var effect in unit.Effects.ToArray())
            {
                var other = effect.TargetCharacter;
                // Hiding acts on the opposing side, a taunt on the other creature, and a charm on
                // this unit, which drops its taunt by the same creature.
                if (effect.Type == eType.E_INVISIBILITY) unit.HideFromAll();
                else if (effect.Type == eType.E_TAUNT && other != null) other.RemoveInvisible();
                else if (effect.Type == eType.E_CHARM && other != null && unit.IsTauntedByCreature(other)) unit.RemoveTaunt(other);
            }
        }

        private void HideFromAll()
        {
            if (Scene.Current is not { } scene) return;
            // Even if the team loses its invisibility here, the loop below still frees those whom
            // this unit taunts.
            if (scene.checkInvisibilityNotValidForTeam(unit.IsEnemy)) scene.removeInvisibilityToTeam(unit.IsEnemy);
            // Opponents of an enemy are the allies, and the reverse. Each of them must have a
            // Creature.
            foreach (var thing in unit.IsEnemy ? scene.Allies : scene.Enemies)
                if (thing.Get<Creature>()!.IsTauntedByCreature(unit)) thing.Get<Creature>()!.RemoveTaunt(unit);
        }

        public bool IsTauntedByCreature(Creature? creature) => IsBoundTo(unit, eType.E_TAUNT, creature);
        public bool IsCharmedByCreature(Creature? creature) => IsBoundTo(unit, eType.E_CHARM, creature);

        public void RemoveInvisible()
        {
            foreach (var effect in unit.Effects.All(eType.E_INVISIBILITY))
            {
                // Invisibility given for good survives, so the unit can still be invisible
                // afterwards.
                if (effect.Permanent) continue;
                unit.playAction(null, "ACTION_FINISH_INVISIBLE", false, 1, 0);
                unit.Effects.Remove(effect);
            }
        }

        /// <summary>Shows over the unit that an effect reached it.</summary>
        public void feedback(ISpellIngredient? ingredient)
        {
            if (ingredient is null || unit.IsDead || unit.Canvas == null || ingredient.TIDFeedbackText == "") return;
            // An effect that is both positive and negative is not shown as a positive one.
            unit.generateIngredientFeedbackText(TranslationsManager.Instance.get(ingredient.TIDFeedbackText), ingredient.IsPositive && !ingredient.IsNegative);
        }

        // "a|b" is passed on as the two tags "a" and "b".
        public bool IsTaggedAs(string tags) => unit.IsTaggedAs(tags.Split('|'));
        // A unit without Data has no tags.
        public bool IsTaggedAs(IReadOnlyList<string>? tags) => unit.Data?.IsTaggedAs(tags) ?? false;
    }

    /// <summary>What a unit plays when such an effect ends early.</summary>
    internal static string? FinishAction(eType type) => type switch
    {
        eType.E_FROST => "ACTION_FINISH_FROST",
        eType.E_STONE => "ACTION_FINISH_STONE",
        eType.E_INVISIBILITY => "ACTION_FINISH_INVISIBLE",
        eType.E_HEROISM => "ACTION_RECEIVE_HEROISM_FINISH",
        _ => null
    };

    /// <summary>
    /// What passive spells give stands last among the effects, all of it and nothing else, as it would after it was taken away and given again.
    /// </summary>
    private static bool WouldComeBackAlike(Creature unit)
    {
        // Compares backwards. If passive spells give A then B, the list X, A, B matches B and A
        // and leaves X, which is fine unless permanent. A, X, B fails, because X stands where A is
        // expected.
        var last = unit.Effects.Count - 1;
        for (var i = unit.PassiveSpells.Count - 1; i >= 0; i--)
        {
            if (!unit.PassiveSpells[i].GivesForGood || !unit.canUsePassiveSpellAt(i)) continue;
            var gifts = unit.PassiveSpells[i].SpellIngredients;
            for (var n = gifts.Count - 1; n >= 0; n--)
            {
                if (!gifts[n].Permanent || !gifts[n].appliesTo(unit)) continue;
                // An OnlyIfNew gift rules out the shortcut at once. The index moves down with each
                // comparison, so the next gift meets the effect before it.
                if (gifts[n].OnlyIfNew || last < 0 || unit.Effects[last--] != gifts[n]) return false;
            }
        }
        // Any permanent effect left over counts, even one that RemovePermanent would spare; the
        // reset then takes the full way.
        for (; last >= 0; last--)
            if (unit.Effects[last].Permanent) return false;
        return true;
    }

    /// <summary>
    /// Spares effects cast as permanent and those in CanalizationIngredients, which the loop over
    /// passive spells is not there to give back.
    /// </summary>
    private static void RemovePermanent(Creature unit) =>
        unit.Effects.RemoveAll(effect => effect.Permanent && !effect.CastAsPermanent && !unit.CanalizationIngredients.Contains(effect));

    private static bool IsBoundTo(Creature unit, eType bond, Creature? other)
    {
        // A dead creature binds nobody, even while the effect is still held.
        if (!unit.Effects.Has(bond) || other == null || other.IsDead) return false;
        foreach (var effect in unit.Effects)
            if (effect.Type == bond && effect.TargetCharacter == other) return true;
        return false;
    }
}
