namespace Stonewake.Game.Battle.Spells;

/// <summary>One step by which a spell or an aura grows.</summary>
public sealed record ISpellIngredientSkillUp(
    ISpellIngredientSkillUp.eType Type, int Index, float Amount, string TID, string Suffix, int HeroicRank)
{
    public enum eType { E_AMOUNT, E_SEC_AMOUNT, E_PERCENTAGE, E_AURA_PROBABILITY, E_PROBABILITY, E_TURNS, E_SPELL_TURNS, E_SPELL_COOLDOWN }
}
