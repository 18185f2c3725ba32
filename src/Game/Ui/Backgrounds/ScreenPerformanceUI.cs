using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Backgrounds;

/// <summary>Shows at the first start how far the device is made ready.</summary>
public sealed class ScreenPerformanceUI : IScreen
{
    [Part("ProgressBarForeground")] private ImageView? bar = null;

    public override void update()
    {
        if (bar.Exists()) bar.FillAmount = ManagerFirstInitialization.getThis().CurrentProgress;
    }
}
