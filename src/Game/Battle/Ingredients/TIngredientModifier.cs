namespace Stonewake.Game.Battle.Ingredients;

public abstract partial class ISpellIngredient
{
    /// <summary>Makes a stat grow with something of the launcher or the target.</summary>
    public sealed partial class TIngredientModifier
    {
        public enum eBaseStat { defense, maxHP, remainingHP, lostHP, attack, critDmg, speed, buildPoints, woundPoints, numBuffs, numDebuffs }
    }
}
