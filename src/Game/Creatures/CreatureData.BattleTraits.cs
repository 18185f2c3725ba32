using System.Globalization;

namespace Stonewake.Game.Creatures;

/// <summary>What a level gives a creature beside its stats, by the keywords of effects.</summary>
public sealed partial class CreatureData
{
    private Dictionary<string, float>? mDamageVariations, mResistances;
    private string[]? mImmunities;

    /// <summary>Factors for the damage of effects, like "poison=0.5"; none takes them all away.</summary>
    public void SetDamageVariations(string[]? variations) => mDamageVariations = ReadValues(variations);
    public void SetResistances(string[]? resistances) => mResistances = ReadValues(resistances);

    public void SetImmunities(string[]? immunities)
    {
        if (immunities is { Length: > 0 }) mImmunities = immunities;
    }

    public float GetDamageVariationsFrom(string ingredient) =>
        mDamageVariations is not null && mDamageVariations.TryGetValue(ingredient, out var factor) ? factor : 1;

    public float GetResistanceFrom(string ingredient) => mResistances?.GetValueOrDefault(ingredient) ?? 0;
    public bool GetImminityTo(string ingredient) => mImmunities?.Contains(ingredient) ?? false;

    /// <summary>The effects that share a value, for the enemy's description.</summary>
    public Dictionary<float, List<string>> GetResistancesListByPercentage() => ByValue(mResistances);
    public Dictionary<float, List<string>> GetDamageVariationsByPercentage() => ByValue(mDamageVariations);

    public bool HasAnyResistanceOrImmunityOrDamageVariation() =>
        mResistances is { Count: > 0 } || mDamageVariations is { Count: > 0 } || GetPassiveImmunities().Count > 0;

    /// <summary>Those of its passive spells, then those that the level gave.</summary>
    public List<string> GetPassiveImmunities()
    {
        var found = new List<string>();
        foreach (var entry in PassiveSpells)
        {
            if (SpellManager.Instance.getCreatureSpellCloned(entry.Sku) is not { } spell) continue;
            spell.configureIngredients(entry.Params, entry.Level);
            foreach (var effect in spell.OriginalSpellIngredients)
                if (effect is { Type: ISpellIngredient.eType.E_IMMUNE_TO_X, Ingredients: { } names }) found.AddRange(names.Split('/'));
        }
        found.AddRange(mImmunities ?? []);
        return found;
    }

    private static Dictionary<string, float>? ReadValues(string[]? entries)
    {
        if (entries is not { Length: > 0 }) return null;
        var values = new Dictionary<string, float>();
        foreach (var entry in entries)
            if (entry.Split('=') is [var name, var number, ..] && float.TryParse(number, CultureInfo.InvariantCulture, out var value)) values[name] = value;
        return values;
    }

    private static Dictionary<float, List<string>> ByValue(Dictionary<string, float>? values) =>
        (values ?? []).GroupBy(static entry => entry.Value, static entry => entry.Key).ToDictionary(static group => group.Key, static group => group.ToList());
}
