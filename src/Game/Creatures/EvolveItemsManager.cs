namespace Stonewake.Game.Creatures;

/// <summary>What creatures need to evolve: items of an element and a size, and books.</summary>
public sealed class EvolveItemsManager
{
    public sealed record TEvolveItem(string Sku, string Name, TEvolveItem.eSize Size, TEvolveItem.eType Type, string TypeStr)
    {
        public enum eType { E_FIRE, E_WATER, E_AIR, E_EARTH, E_LIGHT, E_DARK, E_CHIMERA, E_ANIMA, E_MATERIA }
        public enum eSize { E_SMALL, E_BIG }
    }

    private static readonly string[] Elements = ["fire", "water", "air", "earth", "light", "dark", "chimera", "anima", "materia"];

    private readonly Stock mObtainedItems = new();
    private ContentData<OrderedDictionary<string, TEvolveItem>>? mEvolveItems;

    public static EvolveItemsManager Instance => SingletonManager.Get<EvolveItemsManager>();

    public int ObtainedBook { get; private set; }
    public int ObtainedLightBook { get; private set; }
    public int ObtainedDarkBook { get; private set; }
    public IReadOnlyList<string> Skus => mEvolveItems?.Data.Keys ?? (IReadOnlyList<string>)[];

    public void addContentCategories() => mEvolveItems = GameContentManager.Instance.addContent<OrderedDictionary<string, TEvolveItem>>(Fill, "Content/evolveItemsDefinitions");

    public TEvolveItem? getItem(string sku) => mEvolveItems?.Data.GetValueOrDefault(sku);
    public TEvolveItem.eSize getSizeBySku(string sku) => getItem(sku)?.Size ?? TEvolveItem.eSize.E_SMALL;
    public TEvolveItem.eType getTypeBySku(string sku) => getItem(sku)?.Type ?? TEvolveItem.eType.E_AIR;
    public string getSkuBySize(TEvolveItem.eSize size) => Find(item => item.Size == size);
    public string getSkuByTypeAndSize(TEvolveItem.eType type, TEvolveItem.eSize size) => Find(item => item.Type == type && item.Size == size);

    public void addBook(int amount) => ObtainedBook += amount;
    public void addLightBook(int amount) => ObtainedLightBook += amount;
    public void addDarkBook(int amount) => ObtainedDarkBook += amount;

    public int countObtainedItem(string sku) => mObtainedItems.Count(sku);
    public void removeObtainedItem(string sku, int amount) => mObtainedItems.Remove(sku, amount);

    public void addObtainedItem(string sku, int amount)
    {
        if (getItem(sku) is not null) mObtainedItems.Add(sku, amount);
    }

    public void loadPersistence(JsonNode? items, JsonNode? books, JsonNode? lightBooks, JsonNode? darkBooks)
    {
        mObtainedItems.Load(items as JsonObject);
        ObtainedBook = books.AsInt(ObtainedBook);
        ObtainedLightBook = lightBooks.AsInt(ObtainedLightBook);
        ObtainedDarkBook = darkBooks.AsInt(ObtainedDarkBook);
    }

    private string Find(Predicate<TEvolveItem> fits) => mEvolveItems?.Data.Values.FirstOrDefault(item => fits(item))?.Sku ?? "";

    private static void Fill(string category, ref OrderedDictionary<string, TEvolveItem> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category))
        {
            var type = Array.IndexOf(Elements, row.Get("type"));
            if (type < 0 || row.Get("size") is not ("small" or "big")) continue;
            content.Add(row.sku, new(row.sku, row.Get("name"), row.Get("size") == "big" ? TEvolveItem.eSize.E_BIG : TEvolveItem.eSize.E_SMALL, (TEvolveItem.eType)type, row.Get("type")));
        }
    }
}
