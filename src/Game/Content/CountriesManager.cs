namespace Stonewake.Game.Content;

/// <summary>The countries that a guild may be from.</summary>
public sealed class CountriesManager
{
    /// <param name="Tier">Countries of one tier stand together in the list.</param>
    /// <param name="TID">The name.</param>
    public sealed record TCountry(string Country, string ISOCode, string Tier, string TID);

    private ContentData<List<TCountry>> mCountries = null!;

    public static CountriesManager Instance => SingletonManager.Get<CountriesManager>();

    public IReadOnlyList<TCountry> Countries => mCountries.Data;

    public TCountry? getCountryByISOCode(string code) => mCountries.Data.Find(country => country.ISOCode == code);

    public void addContentCategories() => mCountries = GameContentManager.Instance.addContent<List<TCountry>>(Fill, "Content/countriesDefinitions");

    private static void Fill(string category, ref List<TCountry> countries) =>
        countries = [.. DefinitionsManager.SharedInstance.GetDefinitionsList(category)
            .Where(row => row.Has("type") && row.Has("description") && row.Has("tier") && row.Has("tid"))
            .Select(row => new TCountry(row.Get("type"), row.Get("description"), row.Get("tier"), row.Get("tid")))];
}
