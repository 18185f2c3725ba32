using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>Asks a question. Its parameters are the ids of its text and of its title, with a "," between them.</summary>
public class PopupDialogConfirm : IPopup, IConfirmationPopup
{
    [Part("Title")] private TextView title = null!;
    [Part("Body")] private TextView body = null!;

    private Action? mYesCallback, mNoCallback;
    private string parameters = "";

    public override Action? BackCallback => () => Answer(TurnedAway ?? mNoCallback);

    /// <summary>Where "No" would lose something, whoever turns away from the question has answered nothing.</summary>
    public Action? TurnedAway { private get; set; }

    /// <summary>Another question has its own words and answers.</summary>
    public override bool standsFor(string parameters) => parameters == this.parameters;

    public void setCallbacks(Action? yes, Action? no) => (mYesCallback, mNoCallback) = (yes, no);

    public override void configure(string parameters) => this.parameters = parameters;

    public override void translate()
    {
        if (parameters.Split(',') is not [var bodyTID, var titleTID]) return;
        UIUtils.setText(body, TranslationsManager.Instance.get(bodyTID));
        UIUtils.setText(title, TranslationsManager.Instance.get(titleTID));
    }

    /// <summary>A question wants an answer.</summary>
    public override void forceClose() { }

    [Tap("ButtonYes")] private void __yes() => Answer(mYesCallback);
    [Tap("ButtonNo")] private void __no() => Answer(mNoCallback);

    private void Answer(Action? callback)
    {
        // First out of the way: the answer may lead to the next question.
        close();
        callback?.Invoke();
    }
}

/// <summary>Tells something; what its template says, or the title and the text in its parameters.</summary>
public abstract class ClosingDialog : IPopup
{
    private bool told;

    public Action? CloseCallback { private get; set; }

    public override void forceClose()
    {
        close();
        if (told) return;
        told = true;
        CloseCallback?.Invoke();
    }
}

public class PopupSimpleInformation : ClosingDialog
{
    public override string NavBar => "PopupPointNavigationBar";

    public void setCloseCallback(Action? callback) => CloseCallback = callback;

    [Tap("ButtonContinue")] private void __ok() => forceClose();
}

/// <summary>Its parameters are title and text, ready to be shown: see <see cref="Parameters"/>.</summary>
public sealed class PopupDialogInformative : ClosingDialog
{
    [Part("Title")] private TextView title = null!;
    [Part("Body")] private TextView body = null!;

    private string parameters = "";

    public static string Parameters(string title, string body) => Uri.EscapeDataString(title) + ";" + Uri.EscapeDataString(body);

    public override bool standsFor(string parameters) => parameters == this.parameters;

    public override void configure(string parameters)
    {
        this.parameters = parameters;
        if (parameters.Split(';') is not [var first, var second]) return;
        UIUtils.setText(title, Uri.UnescapeDataString(first));
        UIUtils.setText(body, Uri.UnescapeDataString(second));
    }

    [Tap("ButtonOk")] private void __ok() => forceClose();
}

/// <summary>Asks whether the player wants to leave the game, and says what that would cost him on a full disk.</summary>
public sealed class PopupDialogExit : IPopup
{
    [Part("Body")] private TextView body = null!;

    public override void configure(string parameters)
    {
        if (KeptGameManager.IsDiskFull) GameSessionManager.SharedInstance.KeepUnconfirmed();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var texts = TranslationsManager.Instance;
        UIUtils.setText(body, KeptGameManager.IsDiskFull && GameSessionManager.SharedInstance.AtRiskSince is { } since
            ? texts.get("TID_EXIT_GAME_LOSES", $"{TimeUtils.Local(since):H:mm}")
            : texts.get("TID_EXIT_GAME_BODY"));
    }

    [Tap("ButtonContinue")] private void Stay() => close();
    [Tap("ButtonExit")] private void Leave() => ManagerGameFlow.ExitApp();
}

/// <summary>Brings the game back to the state in its parameters, or to the one that it was opened in.</summary>
public class PopupSimple : IPopup
{
    private ManagerGameFlow.eGameState mPrevState;

    public override void configure(string parameters) =>
        mPrevState = Enum.TryParse<ManagerGameFlow.eGameState>(parameters, out var state) && Enum.IsDefined(state)
            ? state
            : ManagerGameFlow.getThis().CurrentState;

    public override void forceClose()
    {
        ManagerGameFlow.getThis().changeState(mPrevState);
        close();
    }
}
