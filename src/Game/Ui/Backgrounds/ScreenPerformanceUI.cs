using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Backgrounds;

/// <summary>Shows at the first start how far the device is made ready.</summary>
public sealed class ScreenPerformanceUI : IScreen
{
    private const float Cycle = 4;

    [Part("ProgressBarForeground")] private ImageView bar = null!;
    [Part("DotsText")] private TextView mDotsText = null!;
    private float mTime;

    public override Action? BackCallback => null;

    public override void update()
    {
        var progress = ManagerFirstInitialization.getThis().CurrentProgress;
        bar.FillAmount = progress;
        mTime += World.Current.Clock.RealDelta;
        var dots = new string('.', (int)MathF.Ceiling(mTime % Cycle));
        mDotsText.Text = string.Create(CultureInfo.InvariantCulture, $"{(int)(progress * 100)}%\n{dots}");
    }
}
