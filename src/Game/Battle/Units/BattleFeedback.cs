namespace Stonewake.Game.Battle.Units;

/// <summary>The numbers and words over a unit. Without an overlay nothing is shown.</summary>
public static class BattleFeedback
{
    extension(Creature unit)
    {
        public void generateDamagePoints(float points, bool critical, bool immediate) => throw new NotImplementedException();
        public void generateResistedText(string text) => throw new NotImplementedException();
        public void generateImmuneText(string tid) => throw new NotImplementedException();
        public void generateMissText() => throw new NotImplementedException();
        public void generateTauntText() => throw new NotImplementedException();
        public void generateCharmText() => throw new NotImplementedException();
        public void generateIngredientFeedbackText(string text, bool positive) => throw new NotImplementedException();
        public void turnAnimatedFXs(bool on) => throw new NotImplementedException();
    }
}
