using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>What the system tells the player whatever he is doing. There is one at a time: a new message takes the place of the old one.</summary>
public sealed partial class PopupDialogSystemMessage : IPopup
{
    public enum eType
    {
        E_OOS, E_SHOP_NOT_AVAILABLE, E_MERGE_CONFIRM, E_MERGE_LOCAL_CONFIRM, E_MERGE_DIFFERENT_ACCOUNT_WITHOUT_PROGRESS, E_ACCOUNT_CONFLICT_AND_EXIT,
        E_ANDROID_PERMISSION, E_ANDROID_PERMISSION_EXIT, E_PERFORM_AN_ACTION, E_MAINTENANCE_MODE, E_GAMECENTER_SETTINGS, E_NEW_VERSION_NEEDED,
        E_GAMECENTER_AUTH_FAILED, E_PVP_DISABLED, E_SPECIAL_DUNGEON_EXPIRED, E_SESSION_EXPIRED, E_GGP_LOGOUT, E_PROFANITY_ERROR, E_NAME_TOO_SHORT,
        E_NAME_TAKEN, E_USER_BANNED, E_EXCEPTION, E_CONTENT_RELOAD, E_CAMERA_PERMISSION_REQUEST, E_CAMERA_PERMISSION_SETTINGS,
        E_CAMERA_PERMISSION_SETTINGS_NO_BUTTON, E_GUILDS_NOT_AVAILABLE, E_GUILDS_NOT_INITIALIZED,
        E_DISK_FULL, E_SPECIAL_DUNGEON_RENEWED, E_GAME_CLOSED, E_PLACE_MISSING, E_CONTEST_GIVEN_UP, E_SERVER_DISK_FULL,
    }

    public enum ePopupButton { E_BUTTON_POSITIVE, E_BUTTON_NEGATIVE }

    [Part("Title")] private TextView title = null!;
    [Part("Body")] private TextView body = null!;
    [Part("Body")] private Countdown banned = null!;
    [Part("ButtonOk")] private PushButton ok = null!;
    [Part("ButtonCancel")] private PushButton cancel = null!;
    [Part("ButtonClose")] private SceneObject cross = null!;
    [Part("IconExpiredSession")] private SceneObject sign = null!;

    /// <summary>Seconds. What goes by itself has mostly gone by then, and nobody could have read it.</summary>
    private const double Unseen = 0.6;

    private eType mType;
    private double? appears;
    private Action? mYesToo, mNoToo, mCallbackWhenAndroidPermissions;

    private Message Now => Messages[mType];

    public override Action? BackCallback => mCallbackWhenAndroidPermissions ?? (Now.BackSaysYes ? () => Answer(Now.Yes) : () => Answer(Now.No));
    public override ManagerBack.eBackSecondaryAction BackSecondaryAction =>
        mType == eType.E_MERGE_CONFIRM ? ManagerBack.eBackSecondaryAction.E_PERFORM_AN_ACTION : ManagerBack.eBackSecondaryAction.E_NONE;

    /// <summary>Opens the message, or shows another one in the open popup. Null without a template.</summary>
    public static SceneObject? OpenDialogSystemMessage(eType type, UIManager.eUILayer layer)
    {
        var popup = PopupManager.Instance.enqueue("DialogSystemMessage", "DialogSystemMessage", "", layer);
        if (popup.Exists() && popup.Get<PopupDialogSystemMessage>().Exists(out var dialog)) dialog.setTab(type);
        return popup;
    }

    /// <summary>Its time is over. Another message stays.</summary>
    public static void TakeBack(eType type)
    {
        if (PopupManager.Instance.get<PopupDialogSystemMessage>("DialogSystemMessage").Exists(out var popup) && popup.mType == type)
            PopupManager.Instance.close(popup.Owner);
    }

    public void setTab(eType type)
    {
        (mType, mYesToo, mNoToo, mCallbackWhenAndroidPermissions) = (type, null, null, null);
        banned.stop();
        if (Now.Body.Length == 0) setText("");
        appears = type == eType.E_CONTENT_RELOAD ? World.Current.Clock.RealTime + Unseen : null;
        ShowFrame();
        translate();
    }

    public override float Shade => appears is null ? 1 : 0;

    /// <summary>Until it is seen it keeps touches away, too.</summary>
    public override void update()
    {
        if (appears is not { } moment || World.Current.Clock.RealTime < moment) return;
        appears = null;
        ShowFrame();
    }

    private void ShowFrame()
    {
        UIUtils.setAlpha(title.Node.Parent!.Parent!.Owner, appears is null ? 1 : 0);
        PopupManager.Instance.refreshVeil();
    }

    public void setText(string text) => UIUtils.setText(body, text);

    /// <summary>Gives a button words of its own and something more to do, as long as this message is shown.</summary>
    /// <param name="forceOnClose">The cross and the back key do it too.</param>
    public void setButtonTextAndDelegate(ePopupButton button, string label, Action? action, bool forceOnClose = false)
    {
        var chosen = button == ePopupButton.E_BUTTON_POSITIVE ? ok : cancel;
        if (chosen == null) return;
        SetLabel(chosen, label);
        if (chosen == ok) mYesToo = action;
        else mNoToo = action;
        if (action is null || !forceOnClose) return;
        mCallbackWhenAndroidPermissions = action;
        cross.SetActive(true);
    }

    /// <summary>For a ban: it ends that long from now.</summary>
    public void setMillis(long milliseconds)
    {
        if (mType != eType.E_USER_BANNED) return;
        banned.Words = time => TranslationsManager.Instance.get(Now.Body) + "\n" + time;
        banned.start(milliseconds / 1000);
    }

    public override void configure(string parameters)
    {
        ok.Clicked += () => Answer(Now.Yes, mYesToo);
        cancel.Clicked += () => Answer(Now.No, mNoToo);
    }

    public override void translate()
    {
        var texts = TranslationsManager.Instance;
        UIUtils.setText(title, texts.get(Now.Title));
        if (Now.Body.Length > 0) UIUtils.setText(body, texts.get(Now.Body, ConnectedService));
        SetLabel(ok, texts.get(Now.YesText));
        SetLabel(cancel, texts.get(Now.NoText));
        cross.SetActive(Now.CanBeClosed);
        sign.SetActive(Now.ShowsSign);
    }

    /// <summary>Only its own buttons close it.</summary>
    public override void forceClose() { }

    private void Answer(Action<PopupDialogSystemMessage>? action, Action? more = null)
    {
        if (State == eState.E_DISAPPEARING) return;
        action?.Invoke(this);
        more?.Invoke();
    }

    /// <summary>A button without words is not there.</summary>
    private static void SetLabel(PushButton? button, string text)
    {
        if (button == null) return;
        button.Owner.SetActive(text.Length > 0);
        UIUtils.setText(button.Owner.FindBelow("Text"), text);
    }
}
