namespace Stonewake.Game.Net;

/// <summary>Keeps the session alive while the player does nothing that the server hears of.</summary>
public sealed class ManagerKeepSessionActive : Component
{
    private const double SECONDS_TO_SEND_ACTION = 1800;

    private DateTime? mLastTime;

    public static ManagerKeepSessionActive getThis() => GameContext.Manager<ManagerKeepSessionActive>("KeepSessionActiveManager");

    protected override void OnFrame()
    {
        var now = World.Current.Clock.UtcNow;
        // Also if the clock was set back: what the player waits for may have become far too long.
        if (mLastTime is { } last && (now - last).Duration().TotalSeconds <= SECONDS_TO_SEND_ACTION) return;
        mLastTime = now;
        ManagerGameFlow.getThis().addActionTimeSync(true);
    }
}
