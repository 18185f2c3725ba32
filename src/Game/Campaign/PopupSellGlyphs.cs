using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>The runes that a battle has brought, each with a button that sells it.</summary>
public sealed class PopupSellGlyphs : IPopup
{
    [Part("Amount")] private TextView mGORunesAmount = null!;
    [Part("ParticlesHolder")] private SceneObject mGOParticlesAnchor = null!;

    private readonly List<string> mSelledRunes = [];
    private UIScrollList? mScrollList;
    private bool mChanged;

    public override bool IsFullyLoaded => mScrollList?.Loaded != false;
    public override Action? BackCallback => __no;

    private static PopupVictoryDefeatNavNew? Result => PopupManager.Instance.get("VictoryNavNew").Exists(out var popup) ? popup.Get<PopupVictoryDefeatNavNew>() : null;

    public override void configure(string parameters)
    {
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mGOParticlesAnchor, "ui_godrays");
        if (Result.Exists(out var result)) mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, true, true, false, "", "Loot", new UIScrollListFilterClass(new UIScrollListFilterTypeSellGlyphs(TRewardPack.FromString(result.Rewards).OnlyRunes(), Sold)));
    }

    public override void translate() => mGORunesAmount.Text = LimitationsManager.Instance.textFree(0);

    /// <summary>It wants an answer.</summary>
    public override void forceClose() { }

    public override void update()
    {
        if (mChanged || LimitationsManager.Instance.isFreeUnderLimit(0) || !ManagerGameFlow.getThis().CanChangeState) return;
        mChanged = true;
        ManagerGameFlow.getThis().changeState(E_SIM_ITEM_REWARD_RUNE_EXCEEDED);
    }

    private void Sold(string id)
    {
        mSelledRunes.Add(id);
        translate();
    }

    [Tap("ButtonCollect")]
    private void __no()
    {
        if (mSelledRunes.Count > 0 && Result.Exists(out var result)) result.rechargeRewards(mSelledRunes);
        ManagerGameFlow.getThis().changeState(E_VICTORY);
        close();
    }
}

/// <summary>Cards of runes that can be sold.</summary>
public sealed class UIScrollListFilterTypeSellGlyphs(TRewardPack runes, Action<string> sold) : IUIScrollListFilterType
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
    }
}
