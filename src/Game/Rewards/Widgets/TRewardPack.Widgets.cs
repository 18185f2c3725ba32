using static Stonewake.Game.Ui.Tooltips.TooltipManager;

namespace Stonewake.Game.Rewards;

public sealed partial class TRewardPack
{
    /// <summary>Fills a layout with one widget for each reward, instead of what it held.</summary>
    public void addLoot(SceneObject? parent, SceneObject? goTooltipAnchor, RewardsParser.eUIType type)
    {
        if (parent == null) return;
        joinRewards();
        sortRewards();
        parent.Node.DestroyChildren();
        for (var i = Count - 1; i >= 0; i--) addLoot(mRewards[i], parent, goTooltipAnchor, type);
    }

    /// <summary>Shows what the player keeps; runes that are sold at once are left out, and this pack stays as it is.</summary>
    public void addLoot(SceneObject? goLayout, RewardsParser.eUIType type) =>
        new TRewardPack(mRewards.Where(static reward => reward is not TSingleReward_Rune { AutoSell: true }).Select(static reward => reward.Cloned))
            .addLoot(goLayout, null, type);

    public static void addLoot(TSingleReward reward, SceneObject parent, SceneObject? goTooltipAnchor, RewardsParser.eUIType type)
    {
        if (!reward.createUI(type, parent).Exists(out var made)) return;
        Reward.configureExternal(made, reward, false);
        AddTooltip(reward, made, goTooltipAnchor);
    }

    /// <summary>Fills a list over several frames.</summary>
    public IEnumerator<Wait?> addRewardsToBox(ScrollBox box, RewardsParser.eUIType uiType, SceneObject? goTooltipAnchor)
    {
        if (uiType != RewardsParser.eUIType.E_BIG) joinRewards();
        return Steps().Paced();

        IEnumerable<Wait?> Steps()
        {
            for (var i = 0; i < Count; i++)
            {
                var reward = mRewards[i];
                if (!reward.createUI(uiType).Exists(out var made)) continue;
                box.add(made);
                var says = uiType is RewardsParser.eUIType.E_INLINE or RewardsParser.eUIType.E_GRID
                    || uiType == RewardsParser.eUIType.E_GRID_AMOUNT && reward is not TSingleReward_Rune;
                if (says) AddTooltip(reward, made, goTooltipAnchor);
                yield return null;
            }
        }
    }

    /// <summary>What they are, in lists whose other rewards say it themselves.</summary>
    public static void LetRunesTell(ScrollBox box, SceneObject? goTooltipAnchor)
    {
        foreach (var element in box.Objects)
            if (element.Get<Reward>().Exists(out var reward) && reward.NewType == TSingleReward.eRewardType.rune)
                TooltipManager.Instance.add(element, goTooltipAnchor, eAnchorType.E_CENTER, eTooltipType.RUNES, Vector3.Zero, reward.ID);
    }

    private static void AddTooltip(TSingleReward reward, SceneObject target, SceneObject? anchor)
    {
        if (reward is TSingleReward_Rune && target.Get<Reward>().Exists(out var widget))
            TooltipManager.Instance.add(target, anchor, eAnchorType.E_CENTER, eTooltipType.RUNES, eOffsetType.E_LIST, null, widget.ID);
        else TooltipManager.Instance.add(target, anchor, eAnchorType.E_CENTER, eTooltipType.E_SHORT_DESC, eOffsetType.E_LIST, null, reward.TID);
    }
}
