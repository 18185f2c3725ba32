using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Runes;

/// <summary>Asks before a rune is taken off its creature, which costs something. Its parameter is the rune's id.</summary>
public sealed class PopupDialogConfirmRuneUngrave : IPopup
{
    [Part("Amount")] private TextView amount = null!;

    private string mRuneID = "";
    private bool mPaid;

    public override Action? BackCallback => __no;

    private int Price => RuneManager.Instance.getSCPriceForUngravingRune(mRuneID);

    public override void configure(string parameters)
    {
        mRuneID = parameters;
        UIUtils.setText(amount, UIUtils.formatWhole(Price));
    }

    public override void forceClose() => __no();

    [Tap("ButtonContinue")]
    private void __yes()
    {
        if (mPaid) return;
        new TRewardPack([new TSingleReward_SC(Price)])
            .spendWithPopupWhenNotEnough(TrackingStatesManager.eWhere.Rune_Remove, RuneManager.Instance.getRune(mRuneID)?.Sku ?? "", __yesDone, null, null);
    }

    private void __yesDone()
    {
        mPaid = true;
        TrackingStatesManager.Instance.TrackStwkAction(mRuneID, TrackingStatesManager.eRuneAction.Remove);
        if (ScreenCharacterRunes.Open.Exists(out var screen)) screen.ungraveDone(mRuneID, notifServer: true);
        __no();
    }

    [Tap("ButtonCancel")]
    private void __no()
    {
        ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES);
        close();
    }
}
