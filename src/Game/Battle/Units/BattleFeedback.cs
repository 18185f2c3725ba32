/*
 * Passes battle feedback for a unit on to its canvas. Each canvas member first asks
 * `Canvas.Exists` and does nothing, or answers false, when there is none, so battle logic can call
 * them without a check of its own. The lights and lasting particles at the end go through `Anim`
 * instead, and are skipped when the unit has no animator.
 */
namespace Stonewake.Game.Battle.Units;

/// <summary>The numbers and words over a unit. Without an overlay nothing is shown.</summary>
public static class BattleFeedback
{
    extension(Creature unit)
    {
        // The value is not kept here: what is set while there is no canvas is lost and must be set
        // again once one exists.
        public bool LifeBarVisible { set { if (unit.Canvas.Exists(out var canvas)) canvas.LifeBarVisible = value; } }
        public bool DamagePointsVisible { set { if (unit.Canvas.Exists(out var canvas)) canvas.DamagePointsVisible = value; } }
        // A unit without a canvas never asks for an update.
        public bool LifeBarNeedsUpdates => unit.Canvas.Exists(out var canvas) && canvas.LifeBarNeedsUpdates;

        public void generateDamagePoints(float points, bool critical, bool immediate)
        {
            if (unit.Canvas.Exists(out var canvas)) canvas.generateDamagePoints(points, critical, immediate);
        }

        public void showCast(Spell spell) { if (unit.Canvas.Exists(out var canvas)) canvas.showCast(unit, spell); }
        public void generateShieldPoints(float points) { if (unit.Canvas.Exists(out var canvas)) canvas.generateShieldPoints(points); }

        public void generateReflectPoints(float points, bool immediate)
        {
            if (unit.Canvas.Exists(out var canvas)) canvas.generateReflectPoints(points, immediate);
        }

        public void generateInvinciblePoints() { if (unit.Canvas.Exists(out var canvas)) canvas.generateInvinciblePoints(); }
        public void generateResistedText() { if (unit.Canvas.Exists(out var canvas)) canvas.generateResistedPoints(); }
        // Resisted, shielded and failed escape share one canvas call and differ only in the text
        // id; the plain resisted text relies on that call's default.
        public void generateShieldedText() { if (unit.Canvas.Exists(out var canvas)) canvas.generateResistedPoints("TID_DIVINE_SHIELDED"); }
        public void generateFailedEscapeText() { if (unit.Canvas.Exists(out var canvas)) canvas.generateResistedPoints("TID_BATTLE_TEXT_ESCAPE_FAILED"); }
        public void generateImmuneText(string tid) { if (unit.Canvas.Exists(out var canvas)) canvas.generateImmunePoints(tid); }
        public void generateMissText() { if (unit.Canvas.Exists(out var canvas)) canvas.generateMissPoints(); }
        public void generateTauntText() { if (unit.Canvas.Exists(out var canvas)) canvas.generateTauntPoints(); }
        public void generateCharmText() { if (unit.Canvas.Exists(out var canvas)) canvas.generateCharmPoints(); }

        public void generateIngredientFeedbackText(string text, bool positive)
        {
            if (unit.Canvas.Exists(out var canvas)) canvas.generateIngredientFeedbackText(text, positive);
        }

        public void showCounterArrow(CreatureCounterArrowsManager.eCounterType type) { if (unit.Canvas.Exists(out var canvas)) canvas.showCounterArrow(type); }
        public void disableCounterArrow() { if (unit.Canvas.Exists(out var canvas)) canvas.disableCounterArrow(); }

        /// <summary>The moving lights of the model's materials.</summary>
        public void turnAnimatedFXs(bool on) => unit.Anim?.TurnAnimatedFXs(on);

        /// <summary>What shows an effect that the unit still holds stays.</summary>
        public void removeAllParticleSpells()
        {
            // In an unwatched battle the search through the effects is skipped altogether.
            if (!unit.IsUnseen) RemoveEndedParticles(unit);
        }
    }

    /// <summary>
    /// Particles and effects are matched by the name of the reaction. If two held effects share a
    /// reaction and one ends, the other still matches, so the particles remain until both are gone.
    /// </summary>
    private static void RemoveEndedParticles(Creature unit) =>
        unit.Anim?.RemovePermanentParticles(action => !unit.Effects.Any(effect => effect.Reaction == action));
}
