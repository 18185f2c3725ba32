namespace Stonewake.Game.Summoning;

public sealed partial class GatchaManager
{
    private const int Ranks = 5;

    private readonly Dictionary<eRewardSize, int> mObtainedKeys = [];
    private readonly Stock mObtainedGatchaItems = new(), mObtainedJokers = new(), mObtainedJokerParts = new();
    private readonly int[][] mCreaturesNotOpened = Array.ConvertAll(Enum.GetValues<eRewardSize>(), _ => new int[Ranks]);
    private readonly List<string> mCreaturesBuffer = [];

    /// <summary>The creatures summoned last, oldest first.</summary>
    public IReadOnlyList<string> BufferedCreatures => mCreaturesBuffer;

    public int obtainedKeys(eRewardSize size) => mObtainedKeys.GetValueOrDefault(size);
    public void addKey(eRewardSize size, int amount) => mObtainedKeys[size] = obtainedKeys(size) + amount;
    public bool hasEnoughKeys(eRewardSize chest) => getChestPrice(chest).All(key => obtainedKeys(key.Key) >= key.Value);

    public void addGatcha(string sku, int amount) => mObtainedGatchaItems.Add(sku, amount);
    public void removeGatcha(string sku, int amount = 1) => mObtainedGatchaItems.Remove(sku, amount);
    public int countObtainedChest(string sku) => getChest(sku) is null ? 0 : mObtainedGatchaItems.Count(sku);
    public int countObtainedStonePart(string sku) => getStonePart(sku) is null ? 0 : mObtainedGatchaItems.Count(sku);

    public int countObtainedStone(string sku, bool checkNotElemental) =>
        getStone(sku) is { } stone && !(checkNotElemental && stone.StoneType is >= eRewardSize.E_FIRE and <= eRewardSize.E_AIR)
            ? mObtainedGatchaItems.Count(sku)
            : 0;

    public void addJoker(string sku, int amount) => mObtainedJokers.Add(sku, amount);
    public void removeJoker(string sku, int amount = 1) => mObtainedJokers.Remove(sku, amount);
    public int getNumObtainedJoker(string sku) => mObtainedJokers.Count(sku);

    /// <summary>A joker's parts are held under its own sku.</summary>
    public void addJokerPart(string sku, int amount) => mObtainedJokerParts.Add(sku, amount);
    public void removeJokerPart(string sku, int amount = 1) => mObtainedJokerParts.Remove(sku, amount);
    public int getNumObtainedJokerPart(string sku) => mObtainedJokerParts.Count(sku);

    /// <summary>Some card, or a corner of one, is on offer or in the player's hand.</summary>
    public bool availableJokers() =>
        mJokers.Data.Any(entry => entry.Value.Joker.Enabled || getNumObtainedJoker(entry.Key) > 0 || getNumObtainedJokerPart(entry.Key) > 0);

    public int getNotOpened(eRewardSize size, int rank) => mCreaturesNotOpened[(int)size][rank - 1];

    public void addBufferedCreature(string sku)
    {
        mCreaturesBuffer.Add(sku);
        var size = mRepeatedCreaturesBuffer.Data.Data;
        if (mCreaturesBuffer.Count > size) mCreaturesBuffer.RemoveRange(0, mCreaturesBuffer.Count - size);
    }

    public void addBufferedCreatures(JsonArray? skus)
    {
        mCreaturesBuffer.Clear();
        foreach (var sku in skus ?? []) addBufferedCreature(sku.AsText());
    }

    public void setNotOpenedCreatures(JsonObject? counters)
    {
        foreach (var (name, counts) in counters ?? [])
        {
            var size = Array.FindIndex(SizeNames, known => known != "dark" && known.Equals(name, StringComparison.OrdinalIgnoreCase));
            if (size < 0 || counts is not JsonArray list) continue;
            for (var rank = 0; rank < Math.Min(list.Count, Ranks); rank++)
                if (list[rank] is { } count) mCreaturesNotOpened[size][rank] = count.AsInt();
        }
    }

    /// <summary>Takes the goods from the player's profile. Groups that come in pairs are read only together.</summary>
    public void loadPersistence(JsonNode? profile)
    {
        if (profile.Has("gatchas") && profile.Has("gatchaCreatureParts"))
        {
            mObtainedGatchaItems.Load(profile.Members("gatchas"));
            foreach (var (sku, count) in profile.Members("gatchaCreatureParts") ?? []) addGatcha(sku, count.AsInt());
        }
        if (profile.Members("keys") is { } keys)
        {
            mObtainedKeys.Clear();
            foreach (var (name, count) in keys)
                if (validKey(name)) mObtainedKeys[keyStrToEnum(name)] = count.AsInt();
        }
        if (!profile.Has("joker") || !profile.Has("jokerParts")) return;
        mObtainedJokers.Load(profile.Members("joker"));
        mObtainedJokerParts.Load(profile.Members("jokerParts"));
    }
}
