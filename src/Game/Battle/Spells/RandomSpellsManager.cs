namespace Stonewake.Game.Battle.Spells;

/// <summary>The spells from which a random cast draws.</summary>
public sealed class RandomSpellsManager
{
    public sealed record TSpellParameters([Column("spell#")] string Sku, [Column("spell#Params")] string Params, [Column("spell#Prob")] float Probability);

    [Table("creatureCastRandomSpellsDefinitions")]
    private sealed record Candidates(string Sku, [Numbered(0)] IReadOnlyList<TSpellParameters> Spells);

    private ContentData<Dictionary<string, IReadOnlyList<TSpellParameters>>> spells = null!;

    public static RandomSpellsManager Instance => SingletonManager.Get<RandomSpellsManager>();

    public int Count => spells.Data.Count;

    public void addContentCategories() => spells = GameContentManager.Instance.addContent<Dictionary<string, IReadOnlyList<TSpellParameters>>>(Fill,
        "Content/creatureCastRandomSpellsDefinitions");

    /// <summary>None for an unknown sku.</summary>
    public IReadOnlyList<TSpellParameters>? getSpellParameters(string? sku) => sku is null ? null : spells.Data.GetValueOrDefault(sku);

    private static void Fill(string category, ref Dictionary<string, IReadOnlyList<TSpellParameters>> content) =>
        content = DefinitionsManager.SharedInstance.Records<Candidates>(category).ToDictionary(static row => row.Sku, static row => row.Spells);
}
