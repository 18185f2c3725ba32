using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Backgrounds;

/// <summary>How far the start is: first a new device is made ready, then the player logs in.</summary>
public sealed class StartBar : Component
{
    [Part("ProgressBarForeground")] private ImageView bar = null!;
    [Part("Progress")] private TextView percent = null!;
    private float shown = -1;

    protected override void OnFrame()
    {
        var done = Owner.GetAbove<ScreenPerformanceUI>().Exists() ? ManagerFirstInitialization.getThis().CurrentProgress : ManagerLogin.getThis().Progress;
        if (done == shown) return;
        shown = bar.FillAmount = done;
        percent.Text = UIUtils.formatPercentage(done * 100);
    }
}
