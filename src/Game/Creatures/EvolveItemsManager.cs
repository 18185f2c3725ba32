using Stonewake.Rules.Altar;
using Stonewake.Rules.Economy;

namespace Stonewake.Game.Creatures;

/// <summary>What creatures need to evolve: items of an element and a size, and books.</summary>
public sealed class EvolveItemsManager
{
    public sealed record TEvolveItem(string Sku, string Name, TEvolveItem.eSize Size, TEvolveItem.eType Type, string TypeStr)
    {
        public enum eType { E_FIRE, E_WATER, E_AIR, E_EARTH, E_LIGHT, E_DARK, E_CHIMERA, E_ANIMA, E_MATERIA }
        public enum eSize { E_SMALL, E_BIG }
    }

    /// <summary>What a new player has before the server has said it.</summary>
    [Table("defaultObtainedEvolveItemsDefinitions")]
    private sealed record FirstItem(string ReferenceSku);

    private static readonly string[] Elements = ["fire", "water", "air", "earth", "light", "dark", "chimera", "anima", "materia"];

    private Stock? mObtainedItems;
    private ContentData<OrderedDictionary<string, TEvolveItem>> mEvolveItems = null!;
    private ContentData<Dictionary<string, TEvolveItemPattern>> mEvolveItemPatterns = null!;
    private ContentData<List<string>> defaultItems = null!;

    public static EvolveItemsManager Instance => SingletonManager.Get<EvolveItemsManager>();

    public int ObtainedBook { get; private set; }
    public int ObtainedLightBook { get; private set; }
    public int ObtainedDarkBook { get; private set; }
    public IReadOnlyList<string> Skus => mEvolveItems.Data.Keys;

    public int CountObtained => Held.Total;

    /// <summary>One of each default item until the server tells what there really is.</summary>
    private Stock Held
    {
        get
        {
            if (mObtainedItems is not null) return mObtainedItems;
            mObtainedItems = new Stock();
            foreach (var sku in defaultItems.Data) mObtainedItems.Add(sku, 1);
            return mObtainedItems;
        }
    }

    public void addContentCategories()
    {
        var content = GameContentManager.Instance;
        mEvolveItems = content.addContent<OrderedDictionary<string, TEvolveItem>>(Fill, "Content/evolveItemsDefinitions");
        mEvolveItemPatterns = content.addContent<Dictionary<string, TEvolveItemPattern>>(
            static (string category, ref Dictionary<string, TEvolveItemPattern> patterns) =>
                patterns = DefinitionsManager.SharedInstance.Records<EvolutionPrice>(category)
                    .ToDictionary(static row => row.Sku, static row => new TEvolveItemPattern(row.Price)), "Content/evolveItemsPatternsDefinitions");
        defaultItems = content.addContent<List<string>>(
            static (string category, ref List<string> skus) => skus = [.. DefinitionsManager.SharedInstance.Records<FirstItem>(category)
                .Select(static row => row.ReferenceSku)],
            "Content/defaultObtainedEvolveItemsDefinitions");
    }

    public bool existsPattern(string sku) => getPattern(sku) is not null;
    public TEvolveItemPattern? getPattern(string sku) => mEvolveItemPatterns.Data.GetValueOrDefault(sku);

    public bool existsItem(string sku) => getItem(sku) is not null;
    public TEvolveItem? getItem(string sku) => mEvolveItems.Data.GetValueOrDefault(sku);
    public TEvolveItem.eSize getSizeBySku(string sku) => getItem(sku)?.Size ?? TEvolveItem.eSize.E_SMALL;
    public TEvolveItem.eType getTypeBySku(string sku) => getItem(sku)?.Type ?? TEvolveItem.eType.E_AIR;
    public List<TEvolveItem> getBySize(TEvolveItem.eSize size) => [.. mEvolveItems.Data.Values.Where(item => item.Size == size)];
    public string getSkuBySize(TEvolveItem.eSize size) => Find(item => item.Size == size);
    public string getSkuByTypeAndSize(TEvolveItem.eType type, TEvolveItem.eSize size) => Find(item => item.Type == type && item.Size == size);

    public void addBook(int amount) => ObtainedBook += amount;
    public void addLightBook(int amount) => ObtainedLightBook += amount;
    public void addDarkBook(int amount) => ObtainedDarkBook += amount;

    public int countObtainedItem(string sku) => Held.Count(sku);
    public void removeObtainedItem(string sku, int amount) => Held.Remove(sku, amount);

    public void addObtainedItem(string sku, int amount)
    {
        if (existsItem(sku)) Held.Add(sku, amount);
    }

    public void loadPersistence(JsonNode? items, JsonNode? books, JsonNode? lightBooks, JsonNode? darkBooks)
    {
        Held.Load(items as JsonObject);
        ObtainedBook = books.AsInt(ObtainedBook);
        ObtainedLightBook = lightBooks.AsInt(ObtainedLightBook);
        ObtainedDarkBook = darkBooks.AsInt(ObtainedDarkBook);
    }

    private string Find(Predicate<TEvolveItem> fits) => mEvolveItems.Data.Values.FirstOrDefault(item => fits(item))?.Sku ?? "";

    private static void Fill(string category, ref OrderedDictionary<string, TEvolveItem> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<EvolutionItem>(category))
        {
            var type = Array.IndexOf(Elements, row.Type);
            if (type < 0 || row.Size is not ("small" or "big")) continue;
            content.Add(row.Sku,
                new(row.Sku, row.Name, row.Size == "big" ? TEvolveItem.eSize.E_BIG : TEvolveItem.eSize.E_SMALL, (TEvolveItem.eType)type, row.Type));
        }
    }
}
