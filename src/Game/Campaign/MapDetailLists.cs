using static Stonewake.Game.Battle.Modes.DungeonContent;

namespace Stonewake.Game.Campaign;

public static class MapDetailLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idMapLoot(TDifficultyLevel difficultyLevel, bool normal, bool instant) =>
            new(new UIScrollListFilterTypeMapLoot(difficultyLevel, normal, instant));

        public static UIScrollListFilterClass idMapRuneReward(TRegion region) => new(new UIScrollListFilterTypeMapRuneReward(region));

        public static UIScrollListFilterClass idInstantLoot(SceneObject? tooltipAnchor, TRewardPack rewards) =>
            new(new UIScrollListFilterTypeInstantLoot(tooltipAnchor, rewards));
    }
}

/// <summary>Everything that a level can bring.</summary>
/// <param name="normal">To those who fight.</param>
/// <param name="instant">To those who clear it at once.</param>
public sealed class UIScrollListFilterTypeMapLoot(TDifficultyLevel difficultyLevel, bool normal, bool instant) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if ((normal ? difficultyLevel.Rewards : "") + (instant ? difficultyLevel.RewardsInstant : "") == "") yield break;
        var rewards = Join([.. RewardsManager.Instance.getRewards(difficultyLevel.Sku).Rewards, .. normal ? All(difficultyLevel.Rewards) : []]);
        // Prizes that fighting and clearing at once both bring are shown once.
        if (instant) rewards.addReward(new TRewardPack(Join(All(difficultyLevel.RewardsInstant)).Rewards.Where(reward => Find(rewards, reward) is null)));
        rewards.sortRewards();
        if (normal) TellLeast(rewards);
        var adding = rewards.addRewardsToBox(box, RewardsParser.eUIType.E_GRID, null);
        while (adding.MoveNext()) yield return adding.Current;
    }

    /// <summary>A lucky find isn't what usually comes.</summary>
    private void TellLeast(TRewardPack rewards)
    {
        var certain = Join(RewardsParser.getRewards(difficultyLevel.Rewards, new RewardsParser.Option_Certain()).Rewards);
        foreach (var reward in rewards.Rewards) reward.Least = Find(certain, reward)?.Amount ?? 0;
    }

    private static TRewardPack Join(IEnumerable<TSingleReward> rewards)
    {
        var pack = new TRewardPack(rewards);
        pack.joinRewardsRuneTypes();
        pack.joinRewardsCreatureParts();
        return pack;
    }

    /// <summary>The same good, whatever its amount.</summary>
    private static TSingleReward? Find(TRewardPack rewards, TSingleReward wanted) => rewards.Rewards.FirstOrDefault(reward =>
        reward.Type == wanted.Type && (reward as TSingleReward_Sku)?.Sku == (wanted as TSingleReward_Sku)?.Sku);

    /// <summary>A lost battle pays its practice in place of the victory's, never both.</summary>
    private static IEnumerable<TSingleReward> All(string formula)
    {
        var all = RewardsParser.getRewards(formula, new RewardsParser.Option_All()).getOneRuneOfEachRarity().Rewards;
        var most = all.Where(static reward => reward.Type == TSingleReward.eRewardType.xp).MaxBy(static reward => reward.Amount);
        return all.Where(reward => reward.Type != TSingleReward.eRewardType.xp || reward == most);
    }
}

/// <summary>The runes of a region, in the order in which its levels name them.</summary>
public sealed class UIScrollListFilterTypeMapRuneReward(TRegion region) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var found = region.Levels.SelectMany(static level => level.DifficultyLevels)
            .Select(LevelManager.Instance.getDifficultyLevel)
            .OfType<TDifficultyLevel>()
            .Select(static level => level.Rewards)
            .Distinct()
            .SelectMany(static formula => RewardsParser.getRewards(formula, new RewardsParser.Option_All()).Rewards)
            .OfType<TSingleReward_Rune>()
            .Select(static reward => reward.Sku)
            .Distinct();
        foreach (var rune in found.Select(RuneManager.Instance.getRune).OfType<TRune>().ToArray())
        {
            var item = box.Content.Make<ListRuneItem>("UI/Prefabs/Lists/ListRuneItem");
            item.configure(rune);
            UIUtils.setActive(item.Owner.FindBelow("BGLevel"), false);
            box.add(item.Owner);
            yield return null;
        }
    }
}

/// <summary>What was won without a fight. Runes tell what they are.</summary>
public sealed class UIScrollListFilterTypeInstantLoot(SceneObject? tooltipAnchor, TRewardPack rewards) : IUIScrollListFilterType
{
    private readonly TRewardPack mRewardsPack = new(rewards);

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var adding = mRewardsPack.addRewardsToBox(box, RewardsParser.eUIType.E_GRID_AMOUNT, null);
        while (adding.MoveNext()) yield return adding.Current;
        TRewardPack.LetRunesTell(box, tooltipAnchor);
    }
}
