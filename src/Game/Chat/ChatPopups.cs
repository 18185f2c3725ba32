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

    private string Channel => mChannel.PadLeft(Digits, '0');

    private void Type(char sign)
    {
        if (sign == 'X') mChannel = "";
        else if (mChannel.Length < Digits) mChannel += sign;
        Show();
    }

    private void Show() => number.Text = Channel;
}

/// <summary>What can be done about somebody's words. Parameters: the mode, the sender's id and his name; ";" between them.</summary>
public sealed class PopupChatOptions : IPopup
{
    [Part("TabOptions")] private SceneObject mGOTabOptions = null!;
    [Part("TabResult")] private SceneObject mGOTabResult = null!;
    [Part("Body")] private TextView body = null!;

    private string mUserID = "", mUserNick = "";

    public override void configure(string parameters)
    {
        if (parameters.Split(';', 3) is [_, var id, var nick]) (mUserID, mUserNick) = (id, nick);
        mGOTabResult.SetActive(false);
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
