using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>The runes that a battle has brought, each with a button that sells it.</summary>
public sealed class PopupSellGlyphs : LootPopup
{
    [Part("RuneTooltipAnchor")] private SceneObject tooltipAnchor = null!;

    private readonly List<string> mSelledRunes = [];

    private static PopupVictoryDefeatNavNew? Result => PopupManager.Instance.get<PopupVictoryDefeatNavNew>("VictoryNavNew");

    public override void configure(string parameters) =>
        Show(Result.Exists(out var result)
            ? new UIScrollListFilterClass(new UIScrollListFilterTypeSellGlyphs(TRewardPack.FromString(result.Rewards).OnlyRunes(), tooltipAnchor, Sold))
            : null);

    private void Sold(string id)
    {
        mSelledRunes.Add(id);
        translate();
    }

    protected override void Collect()
    {
        if (mSelledRunes.Count > 0 && Result.Exists(out var result)) result.rechargeRewards(mSelledRunes);
        ManagerGameFlow.getThis().changeState(E_VICTORY);
        close();
    }
}

/// <summary>Cards of runes that can be sold. A sale is final, so they tell what they are.</summary>
public sealed class UIScrollListFilterTypeSellGlyphs(TRewardPack runes, SceneObject tooltipAnchor, Action<string> sold) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var rune in runes.Rewards)
        {
            var card = box.Content.Make<RewardCard>("UI/Prefabs/Rewards/RewardCard");
            card.configure((done, _) =>
            {
                ((RewardCard)done).markSold();
                sold(done.ID);
            }, rune, sold: false);
            box.add(card.Owner);
            yield return null;
        }
        TRewardPack.LetRunesTell(box, tooltipAnchor);
    }
}
