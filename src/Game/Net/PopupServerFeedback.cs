using Stonewake.Engine.Ui;

namespace Stonewake.Game.Net;

/// <summary>The connection is lost: the player lets the game try again and sees how that goes.</summary>
public sealed class PopupServerFeedback : IPopup
{
    public enum eTab { E_WARNING, E_LOADING, E_SUCCESS, E_FAILED }

    private const int MAX_RECONNECT_ATTEMPTS_WITH_INTERNET = 3;

    [Part("ProcessWarning")] private SceneObject warning = null!;
    [Part("ProcessLoading")] private SceneObject loading = null!;
    [Part("ProcessSuccess")] private SceneObject success = null!;
    [Part("ProcessFailed")] private SceneObject failed = null!;
    [Part("ButtonClose")] private SceneObject cross = null!;

    private int mReconnectCounter;

    /// <summary>The disk's fault is the player's to mend.</summary>
    private static string Reason(string otherwise) =>
        TranslationsManager.Instance.get(KeptGameManager.IsDiskFull ? "TID_SERVER_FEEDBACK_DISK_FULL" : otherwise);

    public eTab Tab { get; private set; }

    public override Action? BackCallback => Tab == eTab.E_SUCCESS ? close : null;

    public override ManagerBack.eBackSecondaryAction BackSecondaryAction =>
        Tab == eTab.E_SUCCESS ? ManagerBack.eBackSecondaryAction.E_NONE : ManagerBack.eBackSecondaryAction.E_EXIT_GAME;

    public override void configure(string parameters) => Show(eTab.E_WARNING);

    /// <summary>The result of a try counts only while one is under way.</summary>
    public void setTab(eTab tab)
    {
        if (tab == eTab.E_WARNING || tab == eTab.E_LOADING != Tab is eTab.E_WARNING or eTab.E_FAILED) return;
        if (tab == eTab.E_SUCCESS) mReconnectCounter = 0;
        Show(tab);
    }

    /// <summary>There is no game to go on with behind it.</summary>
    public override void forceClose()
    {
        if (Tab == eTab.E_SUCCESS) close();
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused) mReconnectCounter = 0;
    }

    [Tap("ButtonOk")] private void Done() => close();

    [Tap("ButtonTryAgain"), Tap("ButtonReconnect")]
    private void Reconnect()
    {
        NetworkManager.SharedInstance.ReportServerDownShouldBeSolved();
        if (!GameSessionManager.SharedInstance.IsLogged()) GameSessionManager.SharedInstance.LogInToServer("");
        // Without a network or room on the disk the game only has to wait. Its end would cost what could not be stored.
        if (World.Current.Device.Network != NetworkReachability.None && !KeptGameManager.IsDiskFull
            && ++mReconnectCounter > MAX_RECONNECT_ATTEMPTS_WITH_INTERNET && !ScreenManager.InGameScene())
        {
            NetworkManager.SharedInstance.CancelRequests();
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_EXCEPTION, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        }
        setTab(eTab.E_LOADING);
    }

    private void Show(eTab tab)
    {
        Tab = tab;
        cross.SetActive(tab == eTab.E_SUCCESS);
        SceneObject?[] tabs = [warning, loading, success, failed];
        for (var index = 0; index < tabs.Length; index++) UIUtils.setGOVisible(tabs[index], index == (int)tab);
        __setTitleTID(tab == eTab.E_SUCCESS ? "TID_CONNECTED" : KeptGameManager.IsDiskFull ? "TID_DISK_FULL_TITLE" : "TID_SERVER_FEEDBACK_TITLE");
        UIUtils.setText(warning.FindBelow("Reason"), Reason("TID_SERVER_FEEDBACK_LOST"));
        UIUtils.setText(failed.FindBelow("Reason"), Reason("TID_SERVER_FEEDBACK_STILL_LOST"));
    }
}
