using Stonewake.Rules.Economy;

namespace Stonewake.Game.Creatures;

/// <summary>Potions that give creatures experience.</summary>
public sealed class PotionsManager
{
    public enum eSize { E_SMALL, E_MEDIUM, E_BIG }

    public sealed record TPotionUsage(eSize Size, int SC, float XP);

    private static readonly string[] Sizes = ["small", "medium", "big"];

    private readonly Stock mObtainedItems = new();
    private ContentData<OrderedDictionary<string, TPotionUsage>> mPotionUsages = null!;

    public static PotionsManager Instance => SingletonManager.Get<PotionsManager>();

    public IReadOnlyList<string> Skus => mPotionUsages.Data.Keys;
    public int CountObtained => mObtainedItems.Total;

    public void addContentCategories() =>
        mPotionUsages = GameContentManager.Instance.addContent<OrderedDictionary<string, TPotionUsage>>(Fill, "Content/xpPotionsDefinitions");

    public bool existsItem(string sku) => get(sku) is not null;
    public TPotionUsage? get(string sku) => mPotionUsages.Data.GetValueOrDefault(sku);
    public string getSkuForSize(eSize size) => mPotionUsages.Data.FirstOrDefault(entry => entry.Value.Size == size).Key ?? "";
    public eSize getSizeForSku(string sku) => get(sku)?.Size ?? eSize.E_SMALL;
    public int countObtained(string sku) => mObtainedItems.Count(sku);

    public void removeObtainedItem(string sku, int amount)
    {
        MissionsManager.Instance.usePotions(sku, amount);
        mObtainedItems.Remove(sku, amount);
    }

    public void addForSize(eSize size, int amount) => addObtainedItem(getSkuForSize(size), amount);
    public static eSize getSizeByName(string name) => (eSize)Math.Max(Array.IndexOf(Sizes, name), 0);
    public static string getIconForSize(eSize size) => "UI/Assets/Icons/potion-l" + ((int)size + 1);
    public static string getFullTIDForSize(eSize size, bool plural) => $"TID_{size.ToString()[2..]}_POTION_{(plural ? "PLURAL" : "SINGULAR")}";

    public void addObtainedItem(string sku, int amount)
    {
        if (existsItem(sku)) mObtainedItems.Add(sku, amount);
    }

    public void loadPersistence(JsonNode? potions)
    {
        if (potions is JsonObject counts) mObtainedItems.Load(counts);
    }

    private static void Fill(string category, ref OrderedDictionary<string, TPotionUsage> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<Potion>(category))
            if (Array.IndexOf(Sizes, row.Type) is >= 0 and var size) content.Add(row.Sku, new((eSize)size, row.Clinks, row.Xp));
    }
}
