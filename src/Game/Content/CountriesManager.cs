namespace Stonewake.Game.Content;

/// <summary>The countries that a guild may be from.</summary>
public sealed class CountriesManager
{
    /// <param name="Tier">Countries of one tier stand together in the list.</param>
    /// <param name="TID">The name.</param>
    [Table("countriesDefinitions")]
    public sealed record TCountry([Column("type")] string Country, [Column("description")] string ISOCode, string Tier, [Column("tid")] string TID);

    private ContentData<List<TCountry>> mCountries = null!;

    public static CountriesManager Instance => SingletonManager.Get<CountriesManager>();

    public IReadOnlyList<TCountry> Countries => mCountries.Data;

    public TCountry? getCountryByISOCode(string code) => mCountries.Data.Find(country => country.ISOCode == code);

    public void addContentCategories() => mCountries = GameContentManager.Instance.addContent<List<TCountry>>(Fill, "Content/countriesDefinitions");

    private static void Fill(string category, ref List<TCountry> countries) =>
        countries = [.. DefinitionsManager.SharedInstance.Records<TCountry>(category)];
}
