namespace Stonewake.Game.Rewards;

public static class LootLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idSellCreaturesLoot(SceneObject? tooltipAnchor) =>
            new(new UIScrollListFilterTypeSellCreaturesLoot(tooltipAnchor));
    }
}

/// <summary>What many sales, claims or expeditions have brought together. Runes tell what they are.</summary>
public sealed class UIScrollListFilterTypeSellCreaturesLoot(SceneObject? tooltipAnchor) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if (ManagerGameFlow.getThis().sTempRewardPack is not { } rewards) yield break;
        var adding = rewards.addRewardsToBox(box, RewardsParser.eUIType.E_GOLDEN_CHANCE, null);
        while (adding.MoveNext()) yield return adding.Current;
        TRewardPack.LetRunesTell(box, tooltipAnchor);
    }
}
