using System.Globalization;

namespace Stonewake.Game.Battle.Spells;

/// <summary>One step by which a spell or an aura grows.</summary>
/// <param name="Index">The effect that grows, or -1 for the spell or the aura itself.</param>
/// <param name="Amount">What is added to the value.</param>
/// <param name="HeroicRank">Steps of an aura wait for their holder to have so many heroic stars.</param>
public sealed record ISpellIngredientSkillUp(ISpellIngredientSkillUp.eType Type, int Index, float Amount, string TID, string RawSuffix, int HeroicRank = 0)
{
    public enum eType { E_AMOUNT, E_SEC_AMOUNT, E_PERCENTAGE, E_AURA_PROBABILITY, E_PROBABILITY, E_TURNS, E_SPELL_TURNS, E_SPELL_COOLDOWN }

    private const int MaxSteps = 999;

    /// <summary>Stands behind the amount where it is shown.</summary>
    public string Suffix => RawSuffix.Replace("%", TranslationsManager.Instance.get("TID_PERCENT"));

    /// <summary>The steps of a spell, up to the first gap: "0,amount:0.1" or, for the spell itself, "turns:1".</summary>
    public static List<ISpellIngredientSkillUp> ReadSpell(DefinitionNode definition) =>
        [.. Entries(definition).Select(entry => Parse(entry.Text, entry.TID, entry.Suffix, 0)).OfType<ISpellIngredientSkillUp>()];

    /// <summary>The steps of an aura, each for the part whose number stands first. One comes with each heroic star from the second on.</summary>
    public static List<(int Part, ISpellIngredientSkillUp Step)> ReadAura(DefinitionNode definition)
    {
        var steps = new List<(int, ISpellIngredientSkillUp)>();
        var rank = 2;
        foreach (var (text, tid, suffix) in Entries(definition))
        {
            if (text.Split(',', 2) is not [var part, var ability]) throw new FormatException($"{definition}: \"{text}\" names no part of the aura.");
            if (Parse(ability, tid, suffix, rank++) is { } step) steps.Add((int.Parse(part, CultureInfo.InvariantCulture), step));
        }
        return steps;
    }

    private static IEnumerable<(string Text, string TID, string Suffix)> Entries(DefinitionNode definition)
    {
        for (var n = 0; n < MaxSteps && definition.Has($"skillUp{n}") && definition.Has($"skillUp{n}TID"); n++)
            yield return (definition.Get($"skillUp{n}"), definition.Get($"skillUp{n}TID"), definition.Get($"skillUp{n}Suffix"));
    }

    /// <param name="text">The number of an effect, a value and what is added to it: "0,amount:0.1". Without a number the spell itself is meant.</param>
    public static ISpellIngredientSkillUp? Parse(string text, string tid, string suffix, int heroicRank = 0)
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
