using Stonewake.Rules.Economy;

namespace Stonewake.Game.Guilds;

/// <summary>Potions that give a guild experience.</summary>
public sealed class GuildPotionsManager
{
    public sealed record TGuildPotion(string Name, string TIDSingular, string TIDPlural, string Icon, string TrackingName, long XP);

    private readonly Stock mObtained = new();
    private ContentData<OrderedDictionary<string, TGuildPotion>> mPotions = null!;

    public static GuildPotionsManager Instance => SingletonManager.Get<GuildPotionsManager>();

    public int CountPotions => mPotions.Data.Count;

    /// <summary>From the smallest on, in whatever order the table has them. Empty for a size that it lacks.</summary>
    public IReadOnlyList<string> Skus => Array.ConvertAll<string, string>(
        ["smallGuildXpPotion", "mediumGuildXpPotion", "bigGuildXpPotion", "epicGuildXpPotion", "legendaryGuildXpPotion"], getSkuForGuildPotion);

    public void addContentCategories() =>
        mPotions = GameContentManager.Instance.addContent<OrderedDictionary<string, TGuildPotion>>(Fill, "Content/guildsXpPotionsDefinitions");

    public TGuildPotion? get(string sku) => mPotions.Data.GetValueOrDefault(sku);
    public int getIndex(string sku) => Math.Max(0, mPotions.Data.IndexOf(sku));
    public string getSkuForGuildPotion(string name) => mPotions.Data.FirstOrDefault(entry => entry.Value.Name == name).Key ?? "";
    public string getTID(string sku, bool plural) => (plural ? get(sku)?.TIDPlural : get(sku)?.TIDSingular) ?? "";
    public string getIconForSku(string sku) => get(sku) is { } potion ? "UI/Assets/Icons/" + potion.Icon : "";
    public bool hasPotions() => mPotions.Data.Keys.Any(sku => countObtainedPotions(sku) > 0);
    public int countObtainedPotions(string sku) => mObtained.Count(sku);
    public void add(string sku, int amount) => mObtained.Add(sku, amount);
    public void remove(string sku, int amount) => mObtained.Remove(sku, amount);
    public void loadPersistence(JsonNode? potions) => mObtained.Load(potions as JsonObject);

    private static void Fill(string category, ref OrderedDictionary<string, TGuildPotion> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<GuildPotion>(category))
            content.Add(row.Sku, new(row.Name, row.TidSingular, row.TidPlural, row.Icon, row.TrackingName, row.Xp));
    }
}
