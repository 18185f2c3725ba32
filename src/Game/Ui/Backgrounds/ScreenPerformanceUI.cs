namespace Stonewake.Game.Ui.Backgrounds;

/// <summary>The title, while the first start makes the device ready.</summary>
public sealed class ScreenPerformanceUI : IScreen
{
    public override Action? BackCallback => null;
}
