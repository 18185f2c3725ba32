namespace Stonewake.Game.Battle.Units;

/// <summary>What the auras of the battle give to a unit.</summary>
internal static class AuraGifts
{
    extension(Creature unit)
    {
        public float AuraAmount(ISpellIngredient.eType type) => SceneAurasManager.Instance.GetAmountForIngredient(type, unit);
        public float AuraSecAmount(ISpellIngredient.eType type) => SceneAurasManager.Instance.GetSecAmountForIngredient(type, unit);
        public float AuraPercentage(ISpellIngredient.eType type, Creature? other = null) => SceneAurasManager.Instance.GetPercentageForIngredient(type, unit, other);
        public ISpellIngredient? StrongestFromAuras(ISpellIngredient.eType type) => SceneAurasManager.Instance.GetActiveIngredientWithHighestAmount(type, unit);
    }
}
