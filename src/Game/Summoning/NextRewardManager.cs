namespace Stonewake.Game.Summoning;

/// <summary>What the summoning goods hold. The server has rolled it before; opening one only takes it out.</summary>
public sealed class NextRewardManager
{
    private readonly Dictionary<GatchaManager.eRewardSize, TRewardPack> chests = [], tutorialStones = [], stones = [];
    private readonly Dictionary<GatchaManager.eJokerType, TRewardPack> jokers = [];

    public static NextRewardManager Instance => SingletonManager.Get<NextRewardManager>();

    public TRewardPack? getRewardForChest(GatchaManager.eRewardSize size) => chests.GetValueOrDefault(size);
    public TRewardPack? getRewardForTutorialStone(GatchaManager.eRewardSize size) => tutorialStones.GetValueOrDefault(size);
    public TRewardPack? getRewardForStone(GatchaManager.eRewardSize size) => stones.GetValueOrDefault(size);
    public TRewardPack? getRewardForJoker(GatchaManager.eJokerType type) => jokers.GetValueOrDefault(type);

    public bool existsRewardForChest(GatchaManager.eRewardSize size) => chests.ContainsKey(size);
    public bool existsRewardForTutorialStone(GatchaManager.eRewardSize size) => tutorialStones.ContainsKey(size);
    public bool existsRewardForStone(GatchaManager.eRewardSize size) => stones.ContainsKey(size);
    public bool existsRewardForJoker(GatchaManager.eJokerType type) => jokers.ContainsKey(type);

    public void cleanRewardForChest(GatchaManager.eRewardSize size) => chests.Remove(size);
    public void cleanRewardForTutorialStone(GatchaManager.eRewardSize size) => tutorialStones.Remove(size);
    public void cleanRewardForJoker(GatchaManager.eJokerType type) => jokers.Remove(type);

    /// <summary>The server answers an opened stone with the contents of all of them, so no stone opens before it has.</summary>
    public void cleanRewardForStone(GatchaManager.eRewardSize size) => stones.Clear();

    public void setNextChestReward(GatchaManager.eRewardSize size, JsonNode? list) => chests[size] = RewardsParser.JSONToList(list);
    public void setNextTutorialStoneReward(GatchaManager.eRewardSize size, JsonNode? list) => tutorialStones[size] = RewardsParser.JSONToList(list);
    public void setNextStoneReward(GatchaManager.eRewardSize size, JsonNode? list) => stones[size] = RewardsParser.JSONToList(list);
    public void setNextJokerReward(GatchaManager.eJokerType type, JsonNode? list) => jokers[type] = RewardsParser.JSONToList(list);
    public void setStones(JsonObject? lists) => Read<GatchaManager.eRewardSize>(lists, GatchaManager.Instance.getStoneSku, setNextStoneReward);

    public void fromPrevisualize(JsonNode? response)
    {
        Read<GatchaManager.eRewardSize>(response.Members("chests"), GatchaManager.Instance.getChestSku, setNextChestReward);
        Read<GatchaManager.eRewardSize>(response.Members("tutorialStones"), GatchaManager.Instance.getStoneSku, setNextTutorialStoneReward);
        setStones(response.Members("stones"));
        Read<GatchaManager.eJokerType>(response.Members("jokers"), GatchaManager.Instance.getJokerSku, setNextJokerReward);
    }

    private static void Read<T>(JsonObject? lists, Func<T, string> skuOf, Action<T, JsonNode?> set) where T : struct, Enum
    {
        foreach (var size in Enum.GetValues<T>())
            if (skuOf(size) is { Length: > 0 } sku && lists.Has(sku)) set(size, lists.At(sku));
    }
}
