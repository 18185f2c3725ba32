using Stonewake.Engine.Ui;

namespace Stonewake.Game.Rewards;

/// <summary>What many things have brought together. A component of the feature that opens it fills it and knows how it ends.</summary>
public sealed class IPopupRewards : IPopup
{
    public const string MODE_SELL_CREATURES = "sellCreatures", MODE_CLAIM_BATTLE_PASS_REWARDS = "battlePassRewards", MODE_COLLECT_LAND_EXPEDITIONS = "landExpediitonsRewards";

    [Part("ButtonCollect")] private PushButton mButtonCollect = null!;
    [Part("ButtonClose")] private SceneObject mButtonClose = null!;
    [Part("TextRunesAmount")] private TextView mTextRunesAmount = null!;
    [Part("RunesTooltipAnchor")] private SceneObject mRunesTooltipAnchor = null!;
    [Part("ParticlesHolder")] private SceneObject mGOParticlesAnchor = null!;

    private Action? mCollectAction, mCloseAction;
    private bool mChanged;

    /// <summary>The loot, once a component has given it.</summary>
    public UIScrollList? mScrollList { get; set; }

    public SceneObject? ParticlesAnchor => mGOParticlesAnchor;
    public SceneObject? RunesTooltipAnchor => mRunesTooltipAnchor;
    public PushButton? ButtonCollect => mButtonCollect;

    public override bool IsFullyLoaded => mScrollList?.Loaded ?? true;
    public override Action? BackCallback => mButtonClose.ActiveSelf ? mCloseAction : null;

    public override void configure(string parameters)
    {
        if (parameters == MODE_SELL_CREATURES) Owner.GetOrAdd<PopupSellCreaturesRewardComponent>().configure();
        if (parameters == MODE_CLAIM_BATTLE_PASS_REWARDS) Owner.GetOrAdd<PopupBattlePassClaimAllComponent>().configure();
        if (parameters == MODE_COLLECT_LAND_EXPEDITIONS) Owner.GetOrAdd<PopupLandExpeditionsCollectAllComponent>().configure();
        mButtonCollect.Clicked += __collect;
    }

    public void SetCollectAction(Action? action) => mCollectAction = action;
    public void SetCloseAction(Action? action) => mCloseAction = action;

    public void SetCloseButtonVisibility(bool visible) => mButtonClose.SetActive(visible);

    /// <summary>It wants an answer.</summary>
    public override void forceClose() { }

    public override void translate() => UIUtils.setText(mTextRunesAmount, LimitationsManager.Instance.textFree(0));

    /// <summary>The runes among the loot may be more than the player can carry.</summary>
    public override void update()
    {
        if (mChanged || LimitationsManager.Instance.isFreeUnderLimit(0) || !ManagerGameFlow.getThis().CanChangeState) return;
        mChanged = true;
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_SIM_ITEM_REWARD_RUNE_EXCEEDED);
    }

    private void __collect()
    {
        FlyingPrize.From(Owner);
        mCollectAction?.Invoke();
    }
}

/// <summary>Shows what the sale of creatures has brought, and leads back to the next one.</summary>
public sealed class PopupSellCreaturesRewardComponent : Component
{
    private IPopupRewards? mPopupRewardsRef;

    public void configure()
    {
        mPopupRewardsRef = Owner.Get<IPopupRewards>();
        if (mPopupRewardsRef == null) return;
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mPopupRewardsRef.ParticlesAnchor.Exists(out var anchor) ? anchor : Owner, "ui_godrays");
        mPopupRewardsRef.mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, true, true,
            false, "", "Loot", UIScrollListFilterClass.idSellCreaturesLoot(mPopupRewardsRef.RunesTooltipAnchor));
        mPopupRewardsRef.SetCollectAction(__collect);
        mPopupRewardsRef.SetCloseAction(__collect);
        mPopupRewardsRef.SetCloseButtonVisibility(false);
    }

    private void __collect()
    {
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_SELL_CREATURES);
        mPopupRewardsRef!.close();
    }
}
