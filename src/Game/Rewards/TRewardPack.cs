namespace Stonewake.Game.Rewards;

/// <summary>Rewards handled as one: a battle's loot, the contents of an item, a price. Packs share their reward objects.</summary>
public sealed partial class TRewardPack
{
    private readonly List<TSingleReward> mRewards = [];

    public TRewardPack() { }

    public TRewardPack(TRewardPack? pack) => addReward(pack);

    public TRewardPack(IEnumerable<TSingleReward> rewards) => mRewards.AddRange(rewards);

    public int Count => mRewards.Count;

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
        if (pack is not null) mRewards.AddRange(pack.mRewards);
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

    public bool hasEnough() => mRewards.TrueForAll(reward => reward.hasEnough());

    /// <summary>False, and nothing is taken, when the player lacks something.</summary>
    public bool spend(TrackingStatesManager.eWhere where, string sku)
    {
        if (!hasEnough()) return false;
        foreach (var reward in mRewards) reward.spend(where, sku);
        return true;
    }

    /// <summary>Grants every reward. The pack keeps them.</summary>
    public void collectRewards(TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source, bool excludeAvatarXP)
    {
        foreach (var reward in mRewards.ToArray())
            if (reward.Amount > 0) reward.collect(where, source, excludeAvatarXP);
    }
}
