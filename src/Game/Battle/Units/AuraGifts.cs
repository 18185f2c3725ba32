/*
 * Lets callers ask a unit what its auras give without naming the unit twice: each call goes to
 * `unit.Auras` with the unit itself as the receiver, so `Auras` must be set. Nothing is stored
 * here.
 */
namespace Stonewake.Game.Battle.Units;

/// <summary>What the auras of the battle give to a unit.</summary>
internal static class AuraGifts
{
    extension(Creature unit)
    {
        public float AuraAmount(ISpellIngredient.eType type) => unit.Auras.GetAmountForIngredient(type, unit);
        public float AuraSecAmount(ISpellIngredient.eType type) => unit.Auras.GetSecAmountForIngredient(type, unit);
        public float AuraPercentage(ISpellIngredient.eType type, Creature? other = null) => unit.Auras.GetPercentageForIngredient(type, unit, other);
        public ISpellIngredient? StrongestFromAuras(ISpellIngredient.eType type) => unit.Auras.GetActiveIngredientWithHighestAmount(type, unit);
    }
}
