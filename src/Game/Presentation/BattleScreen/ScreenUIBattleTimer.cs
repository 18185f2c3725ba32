using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Shows how long a battle has taken.</summary>
public sealed class ScreenUIBattleTimer : Component
{
    [Part("TimerText")] private TextView mGOTimerText = null!;

    private long mLastFloorTime = -1;

    /// <summary>Whose time is shown; the running battle's unless another one is set.</summary>
    public BattleTimer? Timer { get; set; }

    public static bool canShowTimers(Scene? battle) => battle is { HasTimer: true };

    public float TimerGet => (Timer ?? Scene.Current?.Timer)?.Seconds ?? 0;

    /// <summary>Shows a time that stands.</summary>
    public void TimerSet(float seconds) => Timer = new BattleTimer(seconds);

    protected override void OnFrame()
    {
        var seconds = (long)TimerGet;
        if (seconds == mLastFloorTime) return;
        mLastFloorTime = seconds;
        UIUtils.setText(mGOTimerText, TimeUtils.getShortTime(seconds));
    }
}
