namespace Stonewake.Game.Battle.Spells;

/// <summary>The spells from which a random cast draws.</summary>
public sealed class RandomSpellsManager
{
    private const int MaxCandidates = 99;

    public sealed record TSpellParameters(string Sku, string Params, float Probability);

    private ContentData<Dictionary<string, List<TSpellParameters>>> spells = null!;

    public static RandomSpellsManager Instance => SingletonManager.Get<RandomSpellsManager>();

    public int Count => spells.Data.Count;

    public void addContentCategories() => spells = GameContentManager.Instance.addContent<Dictionary<string, List<TSpellParameters>>>(Fill, "Content/creatureCastRandomSpellsDefinitions");

    /// <summary>None for an unknown sku.</summary>
    public IReadOnlyList<TSpellParameters>? getSpellParameters(string? sku) => sku is null ? null : spells.Data.GetValueOrDefault(sku);

    private static void Fill(string category, ref Dictionary<string, List<TSpellParameters>> content) =>
        content = DefinitionsManager.SharedInstance.GetDefinitionsList(category).ToDictionary(static row => row.sku, static row => Enumerable.Range(0, MaxCandidates)
            .Where(i => row.Has($"spell{i}") && row.Has($"spell{i}Params") && row.Has($"spell{i}Prob"))
            .Select(i => new TSpellParameters(row.Get($"spell{i}"), row.Get($"spell{i}Params"), row.GetAsFloat($"spell{i}Prob", 1))).ToList());
}
