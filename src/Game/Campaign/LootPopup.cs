using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Campaign;

/// <summary>What battles have brought, as a row of cards. If the runes among it are too many, the player hears it here.</summary>
public abstract class LootPopup : IPopup
{
    [Part("Amount")] private TextView mGORunesAmount = null!;
    [Part("ParticlesHolder")] private SceneObject mGOParticlesAnchor = null!;
    [Part("ButtonCollect")] private PushButton collect = null!;

    private UIScrollList? mScrollList;
    private bool mChanged;

    public override bool IsFullyLoaded => mScrollList?.Loaded != false;
    public override Action? BackCallback => Collect;

    protected void Show(UIScrollListFilterClass? loot)
    {
        // It lies where the shortcut was taken.
        collect.IsAnswer = true;
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mGOParticlesAnchor, "ui_godrays");
        if (loot is not null) mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, true, true, false, "", "Loot", loot);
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

    protected abstract void Collect();

    [Tap("ButtonCollect")]
    private void Take()
    {
        FlyingPrize.From(Owner);
        Collect();
    }
}
