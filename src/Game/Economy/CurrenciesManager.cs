using Stonewake.Rules.Altar;
using Stonewake.Rules.Economy;

namespace Stonewake.Game.Economy;

/// <summary>Content around the player's balances.</summary>
public sealed class CurrenciesManager
{
    public sealed record TPrices(string Price, int CreaturesForSkillUp, string ReRollPrice, string RerollCompensation);

    /// <param name="Amount">How many creatures the player has room for.</param>
    /// <param name="UpgradeSC">What this much room costs.</param>
    [Table("slotsUpgradesDefinitions")]
    public sealed record TSlotUpgrade(int Amount, int UpgradeSC = 0);

    private const string Tickets = "exclusive_ticket_rate_0001";

    private ContentData<Dictionary<string, TPrices>> mPrices = null!;
    private ContentData<TSlotUpgrade> mSlotUpgrade = null!;
    private ContentData<TProfile> mProfile = null!;
    private readonly Dictionary<Currency.eType, RateCurrency> mRates = [];
    private RateCurrency mHCBuilding = null!, mSCBuilding = null!;

    public static CurrenciesManager Instance => SingletonManager.Get<CurrenciesManager>();

    public int MaxPVPEnergy => TPVPEnergy.CapOf(
        DefinitionsManager.SharedInstance.Table<TPVPEnergy>().FirstOrDefault(), DefinitionsManager.SharedInstance.Table<ArenaEnergySource>().FirstOrDefault());

    public TSlotUpgrade? SlotUpgrade => mSlotUpgrade.Data;

    /// <summary>What the town makes and somebody has to collect; none without content.</summary>
    public RateCurrency? HCBuilding => mHCBuilding is { Exists: true } ? mHCBuilding : null;
    public RateCurrency? SCBuilding => mSCBuilding is { Exists: true } ? mSCBuilding : null;

    /// <summary>None for what does not come back by itself.</summary>
    public RateCurrency? RateOf(Currency.eType type) => mRates.GetValueOrDefault(type);

    /// <summary>Reward texts of an element; empty when nobody has written them.</summary>
    public string getSkillUpPrice(string element) => mPrices.Data.GetValueOrDefault(element)?.Price ?? "";
    public string getReRollPrice(string element) => mPrices.Data.GetValueOrDefault(element)?.ReRollPrice ?? "";
    public string getRerollCompensation(string element) => mPrices.Data.GetValueOrDefault(element)?.RerollCompensation ?? "";
    public int getCreaturesForSkillUp(string element) => mPrices.Data.GetValueOrDefault(element)?.CreaturesForSkillUp ?? 0;

    public void addContentCategories()
    {
        mPrices = GameContentManager.Instance.addContent<Dictionary<string, TPrices>>(FillPrices, "Content/skillUpRankUpPricesDefinitions");
        mProfile = GameContentManager.Instance.addContent<TProfile>(FillProfile, "Content/defaultPlayerProfileDefinitions");
        mSlotUpgrade = GameContentManager.Instance.addContent<TSlotUpgrade>(FillSlotUpgrade,
            "Content/defaultPlayerProfileDefinitions", "Content/slotsUpgradesDefinitions");
        var town = CityBuildingManager.Instance;
        mHCBuilding = new(Currency.eType.E_HARD, () => town.getHCBuilding(mProfile.Data.HcRate));
        mSCBuilding = new(Currency.eType.E_SOFT, () => town.getSCBuilding(mProfile.Data.ScRate));
        mRates[Currency.eType.E_ENERGY] = new(Currency.eType.E_ENERGY,
            () => town.getEnergyBuilding(mProfile.Data.EnergyRate), static () => AvatarManager.Instance.MaxRefillEnergy);
        mRates[Currency.eType.E_PVP_ENERGY] = new(Currency.eType.E_PVP_ENERGY,
            () => town.getPVPEnergyBuilding(DefinitionsManager.SharedInstance.Table<TPVPEnergy>().FirstOrDefault()?.PvpEnergyRate ?? ""), () => MaxPVPEnergy);
        mRates[Currency.eType.E_EXCLUSIVE_TICKET] = new(Currency.eType.E_EXCLUSIVE_TICKET, () => town.getExclusiveTicketBuilding(Tickets));
    }

    /// <summary>Milliseconds until the buildings are full.</summary>
    public void setFillingBuildings(JsonNode? hcFullAt, JsonNode? scFullAt)
    {
        // The first look at a building brings the balances to begin with, so it comes before the server's.
        if (HCBuilding is not { } hard || SCBuilding is not { } soft || hcFullAt is null || scFullAt is null) return;
        (hard.SecondsLeft, soft.SecondsLeft) = (hcFullAt.AsNumber() / 1000, scFullAt.AsNumber() / 1000);
    }

    /// <summary>Once a frame.</summary>
    public void update()
    {
        foreach (var rate in mRates.Values) rate.update();
    }

    private static void FillPrices(string category, ref Dictionary<string, TPrices> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<LessonPrices>(category))
            content[row.Element] = new(row.Price, row.SkillUpCreatures, row.RerollPrice, row.RerollCompensation);
    }

    private static void FillProfile(string category, ref TProfile content)
    {
        var (isFirst, profile) = (content is null, DefinitionsManager.SharedInstance.Records<TProfile>(category).FirstOrDefault());
        content = profile ?? content ?? new("", "", "", 0, 0, 0, 0, 0, 0);
        if (!isFirst || profile is null) return;
        foreach (var (type, amount) in new[]
        {
            (Currency.eType.E_BUDDY_POINTS, profile.BuddyPoint), (Currency.eType.E_ENERGY, profile.Energy), (Currency.eType.E_PVP_ENERGY, profile.PvpEnergy),
            (Currency.eType.E_SOFT, profile.Soft), (Currency.eType.E_HARD, profile.Hard), (Currency.eType.E_TICKETS, profile.InstantTicket),
        }) PlayerProfile.Instance.setCurrency(type, amount);
    }

    private static void FillSlotUpgrade(string category, ref TSlotUpgrade content)
    {
        var tables = DefinitionsManager.SharedInstance;
        if (tables.Table<TProfile>().FirstOrDefault() is { } profile && tables.GetDefinition(category, profile.SlotUpgradeSku) is { } slots)
            content = slots.As<TSlotUpgrade>();
    }
}
