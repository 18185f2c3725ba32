using Stonewake.Engine.Ui;

namespace Stonewake.Game.Runes;

/// <summary>Asks before runes are sold. Its parameters are the state to go back to and the runes' ids, with a ";" between them.</summary>
public sealed class PopupDialogConfirmRuneSell : IPopup
{
    [Part("Count")] private TextView count = null!;
    [Part("Amount")] private TextView amount = null!;

    private ManagerGameFlow.eGameState prevState = ManagerGameFlow.eGameState.E_CHARACTER_MANAGEMENT_RUNES;
    private string[] mRuneIDs = [];
    private Action? mActionWhenDone;

    public override Action? BackCallback => __no;

    public void setCallbackWhenDone(Action? callback) => mActionWhenDone = callback;

    public override void configure(string parameters)
    {
        var parts = parameters.Split(';');
        if (parts.Length < 2) return;
        if (Enum.TryParse<ManagerGameFlow.eGameState>(parts[0], out var state)) prevState = state;
        mRuneIDs = [.. parts.Skip(1).Where(RuneManager.Instance.Obtained.ContainsKey)];
        UIUtils.setText(count, UIUtils.formatWhole(mRuneIDs.Length));
        UIUtils.setText(amount, UIUtils.formatWhole(mRuneIDs.Sum(RuneManager.Instance.getSCPriceForSellingRune)));
    }

    public override void forceClose() => __no();

    [Tap("ButtonContinue")]
    private void __yes()
    {
        // First out of the way, so that a second tap sells nothing more.
        __no();
        if (mRuneIDs.Length == 0) return;
        // A creature must not go on wearing what is sold.
        var isOpen = ScreenCharacterRunes.Open.Exists(out var screen);
        foreach (var id in mRuneIDs)
            if (isOpen) screen!.ungraveDone(id, notifServer: false);
        ManagerGameFlow.getThis().addActionRuneSell(mRuneIDs, mActionWhenDone);
        if (isOpen) screen!.reload();
    }

    [Tap("ButtonCancel")]
    private void __no()
    {
        // From a list of many runes it was opened without a way.
        if (ManagerGameFlow.getThis().CurrentState != prevState) ManagerGameFlow.getThis().changeState(prevState);
        close();
    }
}
