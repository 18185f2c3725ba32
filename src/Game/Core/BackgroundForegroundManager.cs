namespace Stonewake.Game.Core;

/// <summary>Decides what becomes of the session when the player comes back to the game.</summary>
public sealed class BackgroundForegroundManager
{
    private static readonly TimeSpan LongestPause = TimeSpan.FromHours(2);

    private DateTime? mToBackground;

    public static BackgroundForegroundManager Instance => SingletonManager.Get<BackgroundForegroundManager>();

    public void toBackground() => mToBackground = World.Current.Clock.UtcNow;

    /// <summary>True if the player was away for too long and has been logged out.</summary>
    public bool toForeground()
    {
        if (mToBackground is not { } since) return false;
        UIManager.Instance.recreateRenderTextures();
        LoadingFunnelManager.Instance.substractTime((World.Current.Clock.UtcNow - since).TotalSeconds);
        // Nobody loses a battle, or another try, because he looked at something else: its server waits as long as he does.
        if (World.Current.Clock.UtcNow - since < LongestPause || ManagerGameFlow.IsInRealBattle() || PopupManager.Instance.exists("DefeatPrev"))
        {
            ManagerGameFlow.getThis().addActionTimeSync(sendNow: true);
            return false;
        }
        PersistenceManager.Instance.ShowOOS = false;
        GameSessionManager.SharedInstance.LogOutFromServer(loginWasFailed: false, resetUserId: false);
        return true;
    }
}
