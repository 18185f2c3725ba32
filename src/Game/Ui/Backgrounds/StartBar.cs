using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Backgrounds;

/// <summary>How far the start is, in one bar: a device that is made ready first has then half of the way behind it.</summary>
public sealed class StartBar : Component
{
    [Part("ProgressBarForeground")] private ImageView bar = null!;
    [Part("Progress")] private TextView percent = null!;
    private float shown = -1;

    protected override void OnFrame()
    {
        var ready = ManagerFirstInitialization.getThis().CurrentProgress / 2;
        var done = ready + (1 - ready) * ManagerLogin.getThis().Progress;
        if (done == shown) return;
        shown = bar.FillAmount = done;
        percent.Text = UIUtils.formatPercentage(done * 100);
    }
}
