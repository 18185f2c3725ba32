namespace Stonewake.Game.Ui.Widgets;

/// <summary>Turns as long as it is seen.</summary>
public sealed class Turning : Component
{
    /// <summary>Degrees a second, clockwise.</summary>
    [TemplateField] public float Speed { get; set; } = 160;

    protected override void OnFrame() => Node.LocalAngles = new Vector3(0, 0, -Speed * (float)World.Current.Clock.RealTime % 360);
}
