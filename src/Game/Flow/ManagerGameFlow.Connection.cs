namespace Stonewake.Game.Flow;

public sealed partial class ManagerGameFlow
{
    /// <summary>Seconds after which a battle that lost its connection tries again.</summary>
    private const double RETRY_CONNECTION_HIDDEN_TIME = 5;

    private static readonly string[] BattleResults = ["VictoryLootPVP", "DefeatLootPVP", "VictoryNavNew", "DefeatPrev", "DefeatNavNew"];

    private PopupDialogSystemMessage.eType? mSystemPopupToOpen;
    private double? mRetryConnectionHiddenTimer;

    /// <summary>A message for the next frame. A newer one takes the place of one that nobody has seen yet.</summary>
    public PopupDialogSystemMessage.eType SystemPopupToOpen { set => mSystemPopupToOpen = value; }

    /// <summary>A battle is on the screen, and its result is not.</summary>
    public static bool IsInRealBattle() => ScreenManager.Instance.exists("UI") && !Array.Exists(BattleResults, PopupManager.Instance.exists);

    /// <summary>A request was given up. A battle goes on and tries again by itself; elsewhere the player decides.</summary>
    private void onConnectionLost()
    {
        // The notice of new content has no button, and would lie over those of the next popup.
        if (ReloadingContent) PopupDialogSystemMessage.TakeBack(PopupDialogSystemMessage.eType.E_CONTENT_RELOAD);
        if (IsInRealBattle()) mRetryConnectionHiddenTimer = World.Current.Clock.RealTime + RETRY_CONNECTION_HIDDEN_TIME;
        else if (PopupManager.Instance.get<PopupServerFeedback>("ServerFeedback").Exists(out var open)) open.setTab(PopupServerFeedback.eTab.E_FAILED);
        else PopupManager.Instance.open<PopupServerFeedback>(layer: UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }

    private void __updateConnection()
    {
        if (World.Current.Clock.RealTime >= mRetryConnectionHiddenTimer)
        {
            mRetryConnectionHiddenTimer = null;
            NetworkManager.SharedInstance.ReportServerDownShouldBeSolved();
            if (!GameSessionManager.SharedInstance.IsLogged()) GameSessionManager.SharedInstance.LogInToServer("");
        }
        if (mSystemPopupToOpen is not { } message) return;
        mSystemPopupToOpen = null;
        PopupDialogSystemMessage.OpenDialogSystemMessage(message, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }
}
