namespace Stonewake.Game.Battle.Units;

/// <summary>The numbers and words over a unit. Without an overlay nothing is shown.</summary>
public static class BattleFeedback
{
    extension(Creature unit)
    {
        public bool LifeBarVisible { set => Show(unit, canvas => canvas.LifeBarVisible = value); }
        public bool DamagePointsVisible { set => Show(unit, canvas => canvas.DamagePointsVisible = value); }
        public bool LifeBarNeedsUpdates => unit.Canvas is var canvas && canvas != null && canvas.LifeBarNeedsUpdates;

        public void generateDamagePoints(float points, bool critical, bool immediate) => Show(unit, canvas => canvas.generateDamagePoints(points, critical, immediate));
        public void generateShieldPoints(float points) => Show(unit, canvas => canvas.generateShieldPoints(points));
        public void generateReflectPoints(float points, bool immediate) => Show(unit, canvas => canvas.generateReflectPoints(points, immediate));
        public void generateInvinciblePoints() => Show(unit, static canvas => canvas.generateInvinciblePoints());
        public void generateResistedText() => Show(unit, static canvas => canvas.generateResistedPoints());
        public void generateImmuneText(string tid) => Show(unit, canvas => canvas.generateImmunePoints(tid));
        public void generateMissText() => Show(unit, static canvas => canvas.generateMissPoints());
        public void generateTauntText() => Show(unit, static canvas => canvas.generateTauntPoints());
        public void generateCharmText() => Show(unit, static canvas => canvas.generateCharmPoints());
        public void generateIngredientFeedbackText(string text, bool positive) => Show(unit, canvas => canvas.generateIngredientFeedbackText(text, positive));

        public void showCounterArrow(CreatureCounterArrowsManager.eCounterType type) => Show(unit, canvas => canvas.showCounterArrow(type));
        public void disableCounterArrow() => Show(unit, static canvas => canvas.disableCounterArrow());

        /// <summary>The moving lights of the model's materials.</summary>
        public void turnAnimatedFXs(bool on) => unit.Anim?.TurnAnimatedFXs(on);
        public void removeAllParticleSpells() => unit.Anim?.RemoveAllPermanentParticles();
    }

    private static void Show(Creature unit, Action<CreatureCanvas> what)
    {
        if (unit.Canvas is var canvas && canvas != null) what(canvas);
    }
}
