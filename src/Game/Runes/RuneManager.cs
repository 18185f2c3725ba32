using System.Globalization;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

/// <summary>The runes that creatures wear: which there are, and which the player owns.</summary>
public sealed partial class RuneManager
{
    private readonly OrderedDictionary<string, TRune> mObtained = [];
    private ContentData<OrderedDictionary<string, TRune>> mRunes = null!;
    private ContentData<OrderedDictionary<string, TRuneRarity>> mRarities = null!;
    private ContentData<OrderedDictionary<string, TRuneType>> mTypes = null!;
    private ContentData<OrderedDictionary<string, TRuneShape>> mShapes = null!;
    private ContentData<Dictionary<(string Rarity, int Stars), int>> mSales = null!;

    public RuneManager() => IDManager.Instance.setOwned(IDManager.eKeyType.E_RUNES, () => mObtained.Keys);

    public static RuneManager Instance => SingletonManager.Get<RuneManager>();

    public int CountRarities => mRarities.Data.Count;
    public int CountSecStats => SecondaryStats.Count;
    public IReadOnlyDictionary<string, TRune> Obtained => mObtained;

    /// <summary>The owned rune with this id, or the opponent's; else the definition with this sku.</summary>
    public TRune? getRune(string key) => mObtained.GetValueOrDefault(key) ?? PVPManager.Instance.EnemyInfo?.getRune(key) ?? mRunes.Data.GetValueOrDefault(key);
    /// <summary>The picture that stands for several runes of one rarity.</summary>
    public static string getMultiIconPath(string raritySku) => "UI/Assets/Icons/glyphs-" + raritySku switch
    {
        "rune_rarity_0001" => "common",
        "rune_rarity_0002" => "uncommon",
        "rune_rarity_0003" => "rarity",
        "rune_rarity_0004" => "epic",
        "rune_rarity_0006" => "dark",
        _ => "legendary",
    };

    public TRuneRarity? getRarity(string sku) => mRarities.Data.GetValueOrDefault(sku);
    public TRuneRarity? getRarityAt(int index) => mRarities is not null && (uint)index < (uint)CountRarities ? mRarities.Data.GetAt(index).Value : null;
    public TRuneType? getType(string sku) => mTypes.Data.GetValueOrDefault(sku);
    public TRuneType? getTypeAt(int index) => (uint)index < (uint)mTypes.Data.Count ? mTypes.Data.GetAt(index).Value : null;
    public int CountShapes => mShapes.Data.Count;
    public TRuneShape? getShapeAt(int index) => (uint)index < (uint)CountShapes ? mShapes.Data.GetAt(index).Value : null;
    public TRuneShape? getShape(string sku) => mShapes.Data.GetValueOrDefault(sku);
    public IReadOnlyList<TRuneSecondaryStat> SecondaryStats => DefinitionsManager.SharedInstance.Table<TRuneSecondaryStat>();
    public static TRuneStatConfiguration? getStatByName(string name) =>
        DefinitionsManager.SharedInstance.Table<TRuneStatConfiguration>().FirstOrDefault(stat => stat.Name == name);
    public TRuneSecondaryStat? getSecondaryStatAt(int index) => SecondaryStats.ElementAtOrDefault(index);
    public int countNotEngraved => mObtained.Keys.Count(id => !mEquippedRunesToCreature.ContainsKey(id));
    public bool isRuneEngraved(string id) => mEquippedRunesToCreature.ContainsKey(id);
    public int countBaseObtained(string sku) => mObtained.Values.Count(rune => rune.Sku == sku);
    public int getSCPriceForUngravingRune(string key) => getRarity(getRune(key)?.RaritySku ?? "")?.UngraveSC ?? 0;
    public int getSCPriceForSellingRune(string key) => getRune(key) is { } rune ? mSales.Data.GetValueOrDefault((rune.RaritySku, rune.Stars)) : 0;

    public List<TRune> getRunesByTypeRarityAndShape(IReadOnlyList<string> types,
        IReadOnlyList<string> rarities, IReadOnlyList<string> shapes, IReadOnlyList<int> stars) =>
        [.. mRunes.Data.Values
            .SelectMany(rune => Enumerable.Repeat(rune,
                RunePattern.Count(types, rarities, shapes, stars, (rune.TypeSku, rune.RaritySku, rune.ShapeSku, rune.Stars))))
            .OrderBy(rune => rune.Sku, StringComparer.Ordinal)];

    /// <summary>Empty for a sku without a definition.</summary>
    public string addRune(string id, string sku, IEnumerable<(string Stat, float Value)>? stats, bool isNew)
    {
        if (mRunes.Data.GetValueOrDefault(sku) is not { } definition) return "";
        var rune = definition.clone();
        rune.ID = id;
        rune.IsNew = isNew;
        rune.SecondaryStats.AddRange(stats ?? []);
        mObtained[id] = rune;
        if (isNew) RememberNew();
        LimitationsManager.Instance.runesDirty();
        return id;
    }

    public void removeRune(string id)
    {
        mObtained.Remove(id);
        onRuneUnengraved(id);
        LimitationsManager.Instance.runesDirty();
    }

    public void replaceRune(string id, TRune? rune)
    {
        if (rune is not null) mObtained[id] = rune;
    }

    public void runesViewed(IEnumerable<string> ids)
    {
        var seen = false;
        foreach (var id in ids)
        {
            if (!mObtained.TryGetValue(id, out var rune) || !rune.IsNew) continue;
            rune.IsNew = false;
            seen = true;
        }
        if (seen) RememberNew();
    }

    private void RememberNew() => PersistenceManager.Instance.NewRunes = [.. mObtained.Values.Where(static rune => rune.IsNew).Select(static rune => rune.ID)];

    /// <summary>Replaces the owned runes by those of the server. If it names none, those that are here go back to their creatures, which may be new.</summary>
    public void loadPersistence(JsonArray? runes)
    {
        if (runes is null)
        {
            Engrave([.. mEquippedRunesToCreature]);
            return;
        }
        mObtained.Clear();
        var places = new List<KeyValuePair<string, string>>();
        var unseen = PersistenceManager.Instance.NewRunes ?? [];
        foreach (var record in runes)
        {
            if (Read(record) is not { } rune) continue;
            mObtained[rune.ID] = rune;
            IDManager.Instance.useIDFromContent(IDManager.eKeyType.E_RUNES, record.Int("id"));
            rune.IsNew = unseen.Contains(rune.ID);
            if (rune.CreatureID != "0") places.Add(new(rune.ID, rune.CreatureID));
        }
        Engrave(places);
    }

    /// <param name="places">Runes and the creatures that wear them.</param>
    private void Engrave(IReadOnlyCollection<KeyValuePair<string, string>> places)
    {
        mEquippedRunesToCreature.Clear();
        var creatures = CreatureManager.Instance.Obtained;
        foreach (var slot in creatures.items().SelectMany(static creature => creature.RuneHoles)) slot.RuneSku = "";
        foreach (var (rune, creature) in places) creatures.getById(creature)?.addRuneSku(rune);
        LimitationsManager.Instance.runesDirty();
    }

    /// <summary>A rune as the server describes it. None without an id or for an unknown sku.</summary>
    public TRune? Read(JsonNode? record)
    {
        if (record.Text("id").Length == 0 || mRunes.Data.GetValueOrDefault(record.Text("sku")) is not { } definition) return null;
        var rune = definition.clone();
        (rune.ID, rune.CreatureID, rune.Place, rune.seed, rune.Level) = (record.Text("id"),
            record.Text("creature", "0"), record.Int("place", -1), record.Long("seed"), Math.Max(1, record.Int("level", 1)));
        foreach (var (stat, values) in record.Members("stats") ?? [])
            foreach (var value in values as JsonArray ?? []) rune.SecondaryStats.Add((stat, (float)value.AsNumber()));
        return rune;
    }

    public void addContentCategories()
    {
        var content = GameContentManager.Instance;
        addStatCategories();
        mShapes = content.addContent<OrderedDictionary<string, TRuneShape>>(static (string category, ref OrderedDictionary<string, TRuneShape> shapes) =>
            shapes = Table<TRuneShape, TRuneShape>(category, static row => row.Sku, static row => row), "Content/runeShapesDefinitions");
        mRarities = content.addContent<OrderedDictionary<string, TRuneRarity>>(static (string category, ref OrderedDictionary<string, TRuneRarity> rarities) =>
            rarities = Table<TRuneRarity, TRuneRarity>(category, static row => row.Sku, static row => row), "Content/runeRaritiesDefinitions");
        mSales = content.addContent<Dictionary<(string, int), int>>((string category, ref Dictionary<(string, int), int> sales) =>
        {
            sales = [];
            foreach (var row in DefinitionsManager.SharedInstance.Records<TRuneSell>(category)) sales.TryAdd((row.RaritySku, row.NumStars), row.Clinks);
        }, "Content/sellRunesDefinitions");
        mTypes = content.addContent<OrderedDictionary<string, TRuneType>>(static (string category, ref OrderedDictionary<string, TRuneType> types) =>
            types = Table<TRuneType, TRuneType>(category, static row => row.Sku, static row => row), "Content/runeTypesDefinitions");
        mRunes = content.addContent<OrderedDictionary<string, TRune>>(static (string category, ref OrderedDictionary<string, TRune> runes) =>
            runes = Table<RuneRow, TRune>(category, static row => row.Sku, static row => new TRune(row)),
            [.. Enumerable.Range(0, 8).Select(part => "Content/runeDefinitions" + (part == 0 ? "" : part.ToString(CultureInfo.InvariantCulture)))]);
    }

    private static OrderedDictionary<string, T> Table<TRow, T>(string category, Func<TRow, string> sku, Func<TRow, T> make) where TRow : class =>
        new(DefinitionsManager.SharedInstance.Records<TRow>(category).Select(row => KeyValuePair.Create(sku(row), make(row))));
}
