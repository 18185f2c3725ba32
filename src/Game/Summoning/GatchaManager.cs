using System.Globalization;
using Stonewake.Rules.Summoning;

namespace Stonewake.Game.Summoning;

/// <summary>The summoning goods: chests and their keys, stones, jokers, and the parts that make them. Which there are, and how many the player holds.</summary>
public sealed partial class GatchaManager
{
    public enum eRewardSize { E_SMALL, E_MEDIUM, E_BIG, E_DARK, E_FIRE, E_WATER, E_EARTH, E_AIR, E_DARKLIGHT, E_MINORDARKLIGHT }
    public enum eJokerType { E_1ST, E_2ND, E_3RD, E_4TH, E_5TH, E_6TH, E_7TH, E_8TH, E_9TH, E_10TH }
    public enum eExclusiveType { E_EXCLUSIVE, E_HEROOFTHEMONTH, E_ALLSTAR }

    /// <summary>A good of the table: its size, its template folder and its icon in it.</summary>
    public abstract record TGood(eRewardSize Size, string Prefab, string Icon);
    public sealed record TItem(eRewardSize ChestType, string Prefab, string Icon) : TGood(ChestType, Prefab, Icon);

    public sealed record TCreature(eRewardSize StoneType, string Prefab, string Icon, int BP, int SC, int HC, string TrackingName)
        : TGood(StoneType, Prefab, Icon);

    public sealed record TCreaturePart(eRewardSize StonePartType, string Prefab, string Icon, int Amount, string TrackingPartName)
        : TGood(StonePartType, Prefab, Icon);

    public sealed record TJokerGatcha(eJokerType JokerType, bool Enabled, string Prefab, string Icon, string PriceStr, string TrackingName);
    public sealed record TJokerGatchaPart(eJokerType JokerType, bool Enabled, string Prefab, string Icon, int Amount, string TrackingPartName);

    private static readonly string[] SizeNames = ["small", "medium", "big", "dark", "fire", "water", "earth", "air", "darkLight", "minorDarkLight"];
    private static readonly string[] KeyNames = ["smallKey", "mediumKey", "bigKey", "darkKey"];
    private static readonly string[] JokerNames =
    [
        "firstJokerGatcha", "secondJokerGatcha", "thirdJokerGatcha", "fourthJokerGatcha", "fifthJokerGatcha",
        "sixthJokerGatcha", "seventhJokerGatcha", "eighthJokerGatcha", "ninthJokerGatcha", "tenthJokerGatcha",
    ];

    private ContentData<OrderedDictionary<string, TCreature>> mStones = null!;
    private ContentData<OrderedDictionary<string, TCreaturePart>> mStonePart = null!;
    private ContentData<OrderedDictionary<string, TItem>> mChests = null!;
    private ContentData<Dictionary<eRewardSize, Dictionary<eRewardSize, int>>> mChestPrices = null!;
    private ContentData<OrderedDictionary<string, (TJokerGatcha Joker, TJokerGatchaPart Part)>> mJokers = null!;
    private ContentData<TSingleTypeEncapsulator<int>> mRepeatedCreaturesBuffer = null!;

    public static GatchaManager Instance => SingletonManager.Get<GatchaManager>();

    public IReadOnlyList<string> ChestsSkus => mChests.Data.Keys;
    public IReadOnlyList<string> StonesSkus => mStones.Data.Keys;
    public IReadOnlyList<string> StonePartsSkus => mStonePart.Data.Keys;
    public IReadOnlyList<string> JokerGatchaSkus => mJokers.Data.Keys;

    public static bool validKey(string name) => Array.IndexOf(KeyNames, name) >= 0;
    public static eRewardSize keyStrToEnum(string name) => (eRewardSize)Math.Max(0, Array.IndexOf(KeyNames, name));
    public static string keyEnumToStr(eRewardSize size) => KeyNames.ElementAtOrDefault((int)size) ?? KeyNames[0];
    public static string jokerEnumToStr(eJokerType type) => JokerNames.ElementAtOrDefault((int)type) ?? JokerNames[0];
    public static string jokerPartEnumToStr(eJokerType type) => jokerEnumToStr(type) + "Part";

    public static string exclusiveEnumToStr(eExclusiveType type) => type switch
    {
        eExclusiveType.E_HEROOFTHEMONTH => "heroOfTheMonthStone",
        eExclusiveType.E_ALLSTAR => "allStarStone",
        _ => "exclusiveStone"
    };

    public static string exclusivePartEnumToStr(eExclusiveType type) => exclusiveEnumToStr(type) + "Part";

    public TItem? getChest(string sku) => mChests.Data.GetValueOrDefault(sku);
    public TCreature? getStone(string sku) => mStones.Data.GetValueOrDefault(sku);
    public TCreaturePart? getStonePart(string sku) => mStonePart.Data.GetValueOrDefault(sku);
    public TJokerGatcha? getJoker(string sku) => mJokers is not null && mJokers.Data.TryGetValue(sku, out var entry) ? entry.Joker : null;
    public TJokerGatchaPart? getJokerPart(string sku) => mJokers is not null && mJokers.Data.TryGetValue(sku, out var entry) ? entry.Part : null;

    /// <summary>The first of a size in the table; empty when nobody has written one.</summary>
    public string getChestSku(eRewardSize size) => First(mChests.Data, size);
    public string getStoneSku(eRewardSize size) => First(mStones.Data, size);
    public string getStonePartSku(eRewardSize size) => First(mStonePart.Data, size);
    public string getJokerSku(eJokerType type) => mJokers.Data.FirstOrDefault(entry => entry.Value.Joker.JokerType == type).Key ?? "";
    public string getJokerPartSku(eJokerType type) => getJokerSku(type);

    /// <summary>The keys that opening a chest takes.</summary>
    public IReadOnlyDictionary<eRewardSize, int> getChestPrice(eRewardSize size) => mChestPrices.Data.GetValueOrDefault(size) ?? [];

    /// <summary>How many parts make one stone or joker; 0 when there are none of that kind.</summary>
    public int getStonePartPrice(eRewardSize size) => getStonePart(getStonePartSku(size))?.Amount ?? 0;
    public int getJokerPartPrice(eJokerType type) => getJokerPart(getJokerSku(type))?.Amount ?? 0;

    /// <summary>Leaves price and currency alone for a stone that is not for sale.</summary>
    public void getStonePrice(eRewardSize size, ref double price, ref Currency.eType currency)
    {
        if (getStone(getStoneSku(size)) is not { } stone) return;
        if (stone.BP != 0) (price, currency) = (stone.BP, Currency.eType.E_BUDDY_POINTS);
        else if (stone.SC != 0) (price, currency) = (stone.SC, Currency.eType.E_SOFT);
        else if (stone.HC != 0) (price, currency) = (stone.HC, Currency.eType.E_HARD);
    }

    public TSingleReward? getJokerPrice(eJokerType type) =>
        getJoker(getJokerSku(type)) is { } joker ? RewardsParser.getRewards(joker.PriceStr, new RewardsParser.Option_All()).getRewardAt(0) : null;

    public void addContentCategories()
    {
        var content = GameContentManager.Instance;
        mStones = content.addContent<OrderedDictionary<string, TCreature>>(FillStones, "Content/gatchaCreatureDefinitions");
        mStonePart = content.addContent<OrderedDictionary<string, TCreaturePart>>(FillParts, "Content/gatchaCreaturePartDefinitions");
        mChests = content.addContent<OrderedDictionary<string, TItem>>(FillChests, "Content/gatchaItemDefinitions");
        mChestPrices = content.addContent<Dictionary<eRewardSize, Dictionary<eRewardSize, int>>>(FillChestPrices, "Content/gatchaChestPricesDefinitions");
        mRepeatedCreaturesBuffer = content.addContent<TSingleTypeEncapsulator<int>>(FillBuffer, "Content/gatchaBufferDefinitions");
        mJokers = content.addContent<OrderedDictionary<string, (TJokerGatcha, TJokerGatchaPart)>>(FillJokers, "Content/jokerGatchaDefinitions");
    }

    private static string First<T>(OrderedDictionary<string, T>? table, eRewardSize size) where T : TGood =>
        table?.FirstOrDefault(entry => entry.Value.Size == size).Key ?? "";

    private static IEnumerable<T> Rows<T>(string category) where T : class => DefinitionsManager.SharedInstance.Records<T>(category);

    private static bool IsSize(string name, out eRewardSize size) => (int)(size = (eRewardSize)Array.IndexOf(SizeNames, name)) >= 0;

    private static void FillStones(string category, ref OrderedDictionary<string, TCreature> content)
    {
        content = [];
        foreach (var row in Rows<Napstone>(category))
            if (row.Enabled && IsSize(row.StoneType, out var size))
                content.Add(row.Sku, new(size, row.Prefab, row.Icon, row.PriceBP, row.PriceSC, row.PriceHC, row.TrackingName));
    }

    private static void FillParts(string category, ref OrderedDictionary<string, TCreaturePart> content)
    {
        content = [];
        foreach (var row in Rows<NapstoneChip>(category))
            if (row.Enabled && IsSize(row.StonePartType, out var size)) content.Add(row.Sku, new(size, row.Prefab, row.Icon, row.Amount, row.TrackingPartName));
    }

    private static void FillChests(string category, ref OrderedDictionary<string, TItem> content)
    {
        content = [];
        foreach (var row in Rows<Trunk>(category))
            if (IsSize(row.ChestType, out var size)) content.Add(row.Sku, new(size, row.Prefab, row.Icon));
    }

    private static void FillChestPrices(string category, ref Dictionary<eRewardSize, Dictionary<eRewardSize, int>> content)
    {
        content = [];
        foreach (var row in Rows<TItemPrice>(category))
        {
            if (!IsSize(row.Size, out var size)) continue;
            var keys = new Dictionary<eRewardSize, int>();
            foreach (var entry in row.KeyPrice.Split(';').Select(text => text.Split(':')))
                if (entry.Length == 2 && validKey(entry[0]))
                    keys[keyStrToEnum(entry[0])] = keys.GetValueOrDefault(keyStrToEnum(entry[0])) + int.Parse(entry[1], CultureInfo.InvariantCulture);
            content.TryAdd(size, keys);
        }
    }

    private static void FillBuffer(string category, ref TSingleTypeEncapsulator<int> content)
    {
        if (Rows<SummonMemory>(category).FirstOrDefault() is { } row) content = new(row.Size);
    }

    private static void FillJokers(string category, ref OrderedDictionary<string, (TJokerGatcha, TJokerGatchaPart)> content)
    {
        content = [];
        foreach (var row in Rows<CallingCard>(category))
        {
            var type = (eJokerType)Array.IndexOf(JokerNames, row.Currency);
            if (type < 0) continue;
            content.Add(row.Sku, (new(type, row.Enabled, row.GatchaPrefab, row.Icon, row.Price, row.TrackingName),
                new(type, row.Enabled, row.GatchaPartPrefab, row.IconPart, row.PriceJokerGatchaPart, row.TrackingPartName)));
        }
    }
}
