namespace Stonewake.Game.Net;

/// <summary>Keeps the session alive while the player does nothing that the server hears of.</summary>
public sealed class ManagerKeepSessionActive : Component
{
    private const double SECONDS_TO_SEND_ACTION = 1800;

    private static readonly TimeSpan LongestSlip = TimeSpan.FromHours(1);

    private DateTime? mLastTime;
    private DateTime mLastFrame;
    private bool mIsDayOver;

    public static ManagerKeepSessionActive getThis() => GameContext.Manager<ManagerKeepSessionActive>("KeepSessionActiveManager");

    protected override void OnFrame()
    {
        var now = World.Current.Clock.UtcNow;
        mIsDayOver |= mLastFrame - now > LongestSlip && now.Date < mLastFrame.Date;
        mLastFrame = now;
        if (mIsDayOver && GameSessionManager.SharedInstance.IsLogged() && !ScreenManager.Instance.exists("UI"))
        {
            // The clock was set back to a day that was over: only a login tells what holds now. A battle and its result come first.
            mIsDayOver = PersistenceManager.Instance.ShowOOS = false;
            GameSessionManager.SharedInstance.LogOutFromServer(loginWasFailed: false, resetUserId: false);
            return;
        }
        // Also if the clock was set back: what the player waits for may have become far too long.
        if (mLastTime is { } last && (now - last).Duration().TotalSeconds <= SECONDS_TO_SEND_ACTION) return;
        mLastTime = now;
        ManagerGameFlow.getThis().addActionTimeSync(true);
    }
}
