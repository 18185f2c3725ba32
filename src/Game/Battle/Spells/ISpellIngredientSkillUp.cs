using System.Globalization;
using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Battle.Spells;

/// <summary>One step by which a spell or an aura grows.</summary>
/// <param name="Index">The effect that grows, or -1 for the spell or the aura itself.</param>
/// <param name="Amount">What is added to the value.</param>
/// <param name="HeroicRank">Steps of an aura wait for their holder to have so many heroic stars.</param>
public sealed record ISpellIngredientSkillUp(ISpellIngredientSkillUp.eType Type, int Index, float Amount, string TID, string RawSuffix, int HeroicRank = 0)
{
    public enum eType { E_AMOUNT, E_SEC_AMOUNT, E_PERCENTAGE, E_AURA_PROBABILITY, E_PROBABILITY, E_TURNS, E_SPELL_TURNS, E_SPELL_COOLDOWN }

    /// <summary>Stands behind the amount where it is shown.</summary>
    public string Suffix => RawSuffix.Replace("%", TranslationsManager.Instance.get("TID_PERCENT"));

    public static List<ISpellIngredientSkillUp> addSpellSkillUps(SpellIngredientSkillUp row) =>
        [.. row.Steps.Select(static step => addSpellSkillUp(step.Ability, step.Tid, step.Suffix)).OfType<ISpellIngredientSkillUp>()];

    /// <summary>The steps of an aura, each for the part whose number stands first. One comes with each heroic star from the second on.</summary>
    public static List<(int Part, ISpellIngredientSkillUp Step)> addAuraSkillUps(AuraSkillUp row)
    {
        var steps = new List<(int, ISpellIngredientSkillUp)>();
        var rank = 2;
        foreach (var (text, tid, suffix) in row.Steps)
        {
            if (text.Split(',', 2) is not [var part, var ability]) throw new FormatException($"{row.Sku}: \"{text}\" names no part of the aura.");
            if (addSpellSkillUp(ability, tid, suffix, rank++) is { } step) steps.Add((int.Parse(part, CultureInfo.InvariantCulture), step));
        }
        return steps;
    }

    /// <param name="text">The number of an effect, a value and what is added to it: "0,amount:0.1". Without a number the spell itself is meant.</param>
    public static ISpellIngredientSkillUp? addSpellSkillUp(string text, string tid, string suffix, int heroicRank = 0)
    {
        var parts = text.Split(',');
        var index = parts.Length == 2 ? int.Parse(parts[0], CultureInfo.InvariantCulture) : -1;
        if ((parts.Length == 2 ? parts[1] : parts[0]).Split(':') is not [var key, var value]) return null;
        eType? type = key switch
        {
            "amount" => eType.E_AMOUNT,
            "amount2" => eType.E_SEC_AMOUNT,
            "percentage" => eType.E_PERCENTAGE,
            "prob" => index < 0 ? eType.E_AURA_PROBABILITY : eType.E_PROBABILITY,
            "turns" => index < 0 ? eType.E_SPELL_TURNS : eType.E_TURNS,
            _ => null
        };
        return type is { } known ? new ISpellIngredientSkillUp(known, index, float.Parse(value, CultureInfo.InvariantCulture), tid, suffix, heroicRank) : null;
    }
}
