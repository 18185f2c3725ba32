namespace Stonewake.Game.Rewards;

/// <summary>Rewards handled as one: a battle's loot, the contents of an item, a price. Packs share their reward objects.</summary>
public sealed partial class TRewardPack
{
    private readonly List<TSingleReward> mRewards = [];

    public TRewardPack() { }

    public TRewardPack(TRewardPack? pack) => addReward(pack);

    public TRewardPack(IEnumerable<TSingleReward> rewards) => mRewards.AddRange(rewards);

    public int Count => mRewards.Count;
    public IReadOnlyList<TSingleReward> Rewards => mRewards;

    public TSingleReward? getRewardAt(int index) => (uint)index < (uint)mRewards.Count ? mRewards[index] : null;

    public TRewardPack getCloned() => new(mRewards.Select(reward => reward.Cloned));

    public void Clear() => mRewards.Clear();

    public void removeAt(int index)
    {
        if ((uint)index < (uint)mRewards.Count) mRewards.RemoveAt(index);
    }

    public void addReward(TSingleReward? reward)
    {
        if (reward is not null) mRewards.Add(reward);
    }

    public void addReward(TRewardPack? pack)
    {
        if (pack is not null) mRewards.AddRange(pack.mRewards.ToArray());
    }

    public void join(TRewardPack? pack)
    {
        addReward(pack);
        joinRewards();
    }

    /// <summary>Folds like rewards into the earliest of them.</summary>
    public void joinRewards()
    {
        for (var keeper = 0; keeper < mRewards.Count; keeper++)
            for (var i = keeper + 1; i < mRewards.Count; i++)
                if (mRewards[keeper].joinReward(mRewards[i])) mRewards.RemoveAt(i--);
    }

    public void removeByRewardType(TSingleReward.eRewardType type)
    {
        joinRewards();
        mRewards.RemoveAll(reward => reward.Type == type);
    }

    /// <summary>For display: one reward for all runes of a rarity, behind the others.</summary>
    public void joinRewardsRuneTypes()
    {
        var runes = mRewards.OfType<TSingleReward_Rune>().ToArray();
        mRewards.RemoveAll(reward => reward is TSingleReward_Rune);
        foreach (var group in runes.Where(static rune => !rune.AutoSell && RuneManager.Instance.getRune(rune.Sku) is not null)
            .GroupBy(rune => RuneManager.Instance.getRune(rune.Sku)!.RaritySku))
            mRewards.Add(new TSingleReward_MultiRune(group.Key) { Amount = group.Sum(rune => rune.Amount) });
        joinRewards();
    }

    /// <summary>Of the runes that may come, one stands for all of its rarity.</summary>
    public TRewardPack getOneRuneOfEachRarity() =>
        new(mRewards.DistinctBy(static reward => reward is TSingleReward_Rune rune ? RuneManager.Instance.getRune(rune.Sku)?.RaritySku : (object)reward));

    /// <summary>For display: one reward for all creature parts, behind the others.</summary>
    public void joinRewardsCreatureParts()
    {
        var parts = mRewards.OfType<TSingleReward_CreaturePart>().ToArray();
        mRewards.RemoveAll(reward => reward is TSingleReward_CreaturePart);
        if (parts.Length > 0) mRewards.Add(new TSingleReward_CreaturePart_Generic(parts.Sum(part => part.Amount)));
    }

    // These queries merge the pack.
    public int maxAmountByRewardType(TSingleReward.eRewardType type) => Merged().Where(reward => reward.Type == type).Sum(reward => reward.Amount);
    public int maxAmount() => Merged().Sum(reward => reward.Amount);
    public int countRunesByRuneType(string typeSku) => RunesOf(typeSku).Count();
    public int maxRunesByRuneType(string typeSku) => RunesOf(typeSku).Sum(rune => rune.Amount);

    public TRewardPack OnlyRunes() => new(mRewards.Where(static reward => reward is TSingleReward_Rune && reward.Amount > 0));
    public bool hasRuneRewards() => mRewards.Exists(reward => reward is TSingleReward_Rune or TSingleReward_MultiRune);

    /// <summary>Each creature of a battle gets the same share, and the avatar 30 % of one and its own experience.</summary>
    /// <param name="fighters">The creatures and the avatar.</param>
    public void getXPReward(out long xpPerCreature, out long xpPerAvatar, long fighters)
    {
        xpPerCreature = fighters == 1 ? 0 : SumOf(TSingleReward.eRewardType.xp) / (fighters - 1);
        xpPerAvatar = (long)(xpPerCreature * 0.3) + SumOf(TSingleReward.eRewardType.xpAvatar);
    }

    public void getEvolveItemsReward(IDictionary<string, int> amounts)
    {
        foreach (var item in mRewards.OfType<TSingleReward_EvolutionItem>())
            amounts[item.Sku] = (amounts.TryGetValue(item.Sku, out var before) ? before : 0) + item.Amount;
    }

    public void getPotionsReward(IDictionary<string, int> amounts)
    {
        foreach (var potion in mRewards.OfType<TSingleReward_Potion>())
            if (PotionsManager.Instance.getSkuForSize(potion.Size) is { Length: > 0 } sku)
                amounts[sku] = (amounts.TryGetValue(sku, out var before) ? before : 0) + potion.Amount;
    }

    public JsonArray getRuneIDs() => [.. mRewards.OfType<TSingleReward_Rune>().Where(rune => !rune.AutoSell).Select(rune => JsonValue.Create(rune.ID))];
    public JsonArray getCreatureIDs() => [.. mRewards.OfType<TSingleReward_Creature>().Select(creature => JsonValue.Create(creature.ID))];

    /// <summary>Runes that would find no room are sold when they are granted.</summary>
    public void autoSellRunes()
    {
        if (LimitationsManager.Instance.isFreeUnderLimit(0)) return;
        foreach (var rune in mRewards.OfType<TSingleReward_Rune>()) rune.AutoSell = true;
    }

    /// <summary>The reward stays, but grants nothing any more.</summary>
    public void removeRunesRewardById(int id)
    {
        foreach (var rune in mRewards.OfType<TSingleReward_Rune>().Where(rune => rune.ID == id)) rune.Amount = 0;
    }

    /// <summary>The text in which packs travel between screens.</summary>
    public string ToText() => Nodes().ToJsonString();

    public static TRewardPack FromString(string? text)
    {
        var pack = new TRewardPack();
        foreach (var node in JsonReading.Parse(text) as JsonArray ?? []) pack.addReward(Read(node));
        return pack;
    }

    /// <summary>One object for each reward, null for those that have no text form.</summary>
    public JsonArray Nodes()
    {
        separateRewards();
        return new([.. mRewards.Select(static reward => reward.Node)]);
    }

    /// <summary>Runes and creatures may have been joined before anybody owned them. Each of them is granted and written for itself.</summary>
    public void separateRewards()
    {
        if (!mRewards.Exists(static reward => reward is TSingleReward_Sku { Amount: > 1 })) return;
        var all = mRewards.SelectMany(static reward => reward is TSingleReward_Sku thing ? thing.Separate() : [reward]).ToArray();
        mRewards.Clear();
        mRewards.AddRange(all);
    }

    private static TSingleReward? Read(JsonNode? node)
    {
        if (node is not JsonObject) return null;
        var name = node.Text("type");
        if (name == "creature") return node.Has("sku") && node.Has("id") ? new TSingleReward_Creature(node.Text("sku"), node.Int("id")) : null;
        if (name == "rune") return TSingleReward_Rune.fromNode(node);
        if (!node.Has("quantity") || name is "evolutionItem" or "guildPotion" && !node.Has("sku")) return null;
        var reward = TSingleReward.createReward(name, node.Int("quantity"), node.Text("sku"));
        return reward is SingleReward_Gatcha && !node.Has("sku") ? null : reward;
    }

    private List<TSingleReward> Merged()
    {
        joinRewards();
        return mRewards;
    }

    private IEnumerable<TSingleReward_Rune> RunesOf(string typeSku) =>
        Merged().OfType<TSingleReward_Rune>().Where(rune => RuneManager.Instance.getRune(rune.Sku)?.TypeSku == typeSku);

    private long SumOf(TSingleReward.eRewardType type) => mRewards.Where(reward => reward.Type == type).Sum(reward => (long)reward.Amount);
}
