/*
 * Holds, for each sku, the spells that a random cast can choose from, with their parameters and
 * probabilities. addContentCategories registers the table, Fill turns its rows into lists, and
 * getSpellParameters hands them out. The drawing itself is left to the caller.
 */
namespace Stonewake.Game.Battle.Spells;

/// <summary>The spells from which a random cast draws.</summary>
public sealed class RandomSpellsManager
{
    /// <summary>
    /// Its place in the list is not the column number: if only the columns 0 and 2 are filled, the
    /// second spell stands at 1.
    /// </summary>
    public sealed record TSpellParameters(string Sku, string Params, float Probability);

    /// <summary>
    /// Sku becomes the key through ToDictionary, so two rows with the same sku make Fill throw.
    /// </summary>
    [Table("creatureCastRandomSpellsDefinitions")]
    private sealed record Candidates(string Sku, [Numbered(0, 98)] IReadOnlyList<Candidate?> Spells);

    private sealed record Candidate([Column("spell#")] string Sku, [Column("spell#Params")] string Params, [Column("spell#Prob"), WhenEmpty(1)] float Probability);

    /// <summary>
    /// Null until addContentCategories has run; Count and lookups by a sku need it.
    /// </summary>
    private ContentData<Dictionary<string, IReadOnlyList<TSpellParameters>>> spells = null!;

    public static RandomSpellsManager Instance => SingletonManager.Get<RandomSpellsManager>();

    public int Count => spells.Data.Count;

    public void addContentCategories() => spells = GameContentManager.Instance.addContent<Dictionary<string, IReadOnlyList<TSpellParameters>>>(Fill,
        "Content/creatureCastRandomSpellsDefinitions");

    /// <summary>None for an unknown sku.</summary>
    public IReadOnlyList<TSpellParameters>? getSpellParameters(string? sku) => sku is null ? null : spells.Data.GetValueOrDefault(sku);

    /// <summary>Places may be empty; who lacks a column is passed over.</summary>
    private static void Fill(string category, ref Dictionary<string, IReadOnlyList<TSpellParameters>> content) =>
        content = DefinitionsManager.SharedInstance.Records<Candidates>(category).ToDictionary(static row => row.Sku,
            static IReadOnlyList<TSpellParameters> (row) =>
                [.. row.Spells.OfType<Candidate>().Select(static spell => new TSpellParameters(spell.Sku, spell.Params, spell.Probability))]);
}
