using Stonewake.Rules.Economy;

namespace Stonewake.Game.City;

/// <summary>What the town makes by itself, and how fast.</summary>
public sealed partial class CityBuildingManager
{
    private ContentData<Dictionary<string, TResourcesBuilding>> mSCBuildings = null!, mHCBuildings = null!;
    private ContentData<Dictionary<string, TResourcesBuilding>> mEnergyBuildings = null!, mPVPEnergyBuildings = null!, mExclusiveTicketBuildings = null!;

    public static CityBuildingManager Instance => SingletonManager.Get<CityBuildingManager>();

    public void addContentCategories()
    {
        mSCBuildings = Add("soft", static row => new(Currency.eType.E_SOFT, row.Max, row.CurrencyPerSecond));
        mHCBuildings = Add("hard", static row => new(Currency.eType.E_HARD, row.Max, row.CurrencyPerSecond));
        mEnergyBuildings = Add("energy", static row => new(Currency.eType.E_ENERGY, 1, row.CurrencyPerSecond), isOnlyOne: true);
        mPVPEnergyBuildings = Add("pvpEnergy", static row => new(Currency.eType.E_PVP_ENERGY, 1, row.CurrencyPerSecond), isOnlyOne: true);
        mExclusiveTicketBuildings = Add("exclusiveTicket", static row => new(Currency.eType.E_EXCLUSIVE_TICKET, 1, row.CurrencyPerSecond, row.Max), isOnlyOne: true);
    }

    public TResourcesBuilding? getSCBuilding(string sku) => mSCBuildings.Data.GetValueOrDefault(sku);
    public TResourcesBuilding? getHCBuilding(string sku) => mHCBuildings.Data.GetValueOrDefault(sku);
    public TResourcesBuilding? getEnergyBuilding(string sku) => mEnergyBuildings.Data.GetValueOrDefault(sku);
    public TResourcesBuilding? getPVPEnergyBuilding(string sku) => mPVPEnergyBuildings.Data.GetValueOrDefault(sku);
    public TResourcesBuilding? getExclusiveTicketBuilding(string sku) => mExclusiveTicketBuildings.Data.GetValueOrDefault(sku);

    /// <param name="isOnlyOne">With several rows nobody could say which of them holds.</param>
    private static ContentData<Dictionary<string, TResourcesBuilding>> Add(string good, Func<Source, TResourcesBuilding> make, bool isOnlyOne = false)
    {
        return GameContentManager.Instance.addContent<Dictionary<string, TResourcesBuilding>>(Fill, $"Content/{good}{(good is "exclusiveTicket" ? "" : "Currency")}RateDefinitions");

        void Fill(string category, ref Dictionary<string, TResourcesBuilding> content)
        {
            var (old, rows) = (content, DefinitionsManager.SharedInstance.Records<Source>(category).ToArray());
            content = isOnlyOne && rows.Length != 1 ? [] : rows.ToDictionary(static row => row.Sku, make);
            // New content takes no time away that somebody has waited for.
            foreach (var (sku, building) in content)
                if (old?.GetValueOrDefault(sku) is { } before) building.GoOnFrom(before);
        }
    }
}
