using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Chat;

/// <summary>Three digits for the number of a table.</summary>
public sealed class PopupChatChangeChannel : IPopup
{
    private const int Digits = 3;

    [Part("btnNumpad")] private SceneObject mGONumPad = null!;
    [Part("Number")] private TextView number = null!;

    private string mChannel = "";

    public override Action? BackCallback => forceClose;

    public override void configure(string parameters)
    {
        foreach (var key in mGONumPad.GetAllBelow<PushButton>())
            if (key.Owner.Name.Split('_') is ["btnpad", [var sign]]) key.Clicked += () => Type(sign);
        Show();
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_NEW_CHAT, close);

    [Tap("ButtonOk")] private void __ok() => ManagerGameFlow.getThis().changeState(E_NEW_CHAT, close, Channel);

    /// <summary>A keyboard does the same as the buttons.</summary>
    public override void update()
    {
        var input = InputState.Current;
        foreach (var sign in input.Typed.Where(char.IsAsciiDigit)) Type(sign);
        if (input.WasKeyTyped(Key.Backspace) && mChannel.Length > 0)
        {
            mChannel = mChannel[..^1];
            Show();
        }
        if (input.WasKeyPressed(Key.Enter)) __ok();
    }

    private string Channel => mChannel.PadLeft(Digits, '0');

    private void Type(char sign)
    {
        if (sign == 'X') mChannel = "";
        else if (mChannel.Length < Digits) mChannel += sign;
        Show();
    }

    private void Show() => number.Text = Channel;
}

/// <summary>
/// What can be done about somebody's words. Parameters: the mode, the sender's id and his
/// name; ";" between them. "E_EDIT_HEADER" alone edits what is pinned up in the guild's room.
/// </summary>
public sealed class PopupChatOptions : IPopup
{
    private static readonly Colour COLOR_OK = Colour.White, COLOR_FAIL = Colour.FromBytes(244, 96, 63);

    [Part("TabOptions")] private SceneObject mGOTabOptions = null!;
    [Part("TabResult")] private SceneObject mGOTabResult = null!;
    [Part("Body")] private TextView body = null!;
    [Part("TabEditGuildMessage")] private SceneObject mGOTabEditGuildMessage = null!;
    [Part("InputField")] private TextField input = null!;
    [Part("CharsCount")] private TextView count = null!;
    [Part("ErrorIcon")] private SceneObject error = null!;
    [Part("InfoText")] private TextView info = null!;

    private string mUserID = "", mUserNick = "";

    public override void configure(string parameters)
    {
        if (parameters.Split(';', 3) is [_, var id, var nick]) (mUserID, mUserNick) = (id, nick);
        mGOTabResult.SetActive(false);
        var edits = parameters == "E_EDIT_HEADER";
        mGOTabOptions.SetActive(!edits);
        mGOTabEditGuildMessage.SetActive(edits);
        if (!edits) return;
        __setTitleTID("TID_CHAT_PINNED");
        input.CharacterLimit = Guilds.MaxGuildWelcomeMessage;
        input.Changed += _ => Count();
        input.Text = Guilds.Guild?.m_strChatWelcomeMessage ?? "";
        Count();
    }

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    private void Count()
    {
        UIUtils.setText(count, string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{input.Text.Length}/{Guilds.MaxGuildWelcomeMessage}"));
        count.Colour = input.Text.Length >= Guilds.MinGuildWelcomeMessage && input.Text.Length <= Guilds.MaxGuildWelcomeMessage ? COLOR_OK : COLOR_FAIL;
        error.SetActive(!ManagerGuilds.IsClean(input.Text));
        UIUtils.setText(info, !error.ActiveSelf ? "" : TranslationsManager.Instance.get("TID_GUILDS_CREATION_DIALOG_FAIL_TEXT_DESC"));
    }

    [Tap("ButtonSave")]
    private void __save()
    {
        if (Guilds.IsBlocked || !ManagerGuilds.IsClean(input.Text)) return;
        if (!Guilds.editWelcomeMessage(input.Text.Trim(), forceClose, static error =>
        {
            if (error is ManagerGuilds.eError.E_GUILD_INVALID_CONFIG) Refuse();
        })) Refuse();

        static void Refuse() => UIUtils.showGuildConfirmationPopup("TID_GUILDS_QUESTS_CREATION_DIALOG_FAIL_TEXT_TITLE",
            "TID_GUILDS_QUESTS_CREATION_DIALOG_FAIL_TEXT_DESC", "UI/Assets/Icons/cross-red", null, null);
    }

    public override void translate()
    {
        body.ReadsTags = false;
        body.Text = $"{TranslationsManager.Instance.get("TID_CHAT_OPTIONS_BODY")}\n[{mUserNick}]";
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_NEW_CHAT, close);

    [Tap("ButtonReport")]
    private void __report()
    {
        TrackingStatesManager.Instance.TrackChatUserReport();
        ManagerChat.getThis().BanUser(mUserID);
        mGOTabOptions.SetActive(false);
        mGOTabResult.SetActive(true);
    }

    [Tap("ButtonIgnore")]
    private void __ignore()
    {
        ManagerChat.getThis().BanUser(mUserID);
        forceClose();
    }

    [Tap("ButtonOk")] private void __done() => forceClose();
}
