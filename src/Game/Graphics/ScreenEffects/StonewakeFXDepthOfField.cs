namespace Stonewake.Game.Graphics.ScreenEffects;

/// <summary>Softens what lies far behind the stage.</summary>
public sealed class StonewakeFXDepthOfField : ScreenEffect
{
    private const string ShaderH = "Stonewake/FX/DepthOfFieldH", ShaderV = "Stonewake/FX/DepthOfFieldV";

    [TemplateField] public float Power { get; set; } = 0.01f;
    [TemplateField] public float Scale { get; set; } = 1;
    [TemplateField] public float Smoothness { get; set; } = 0.5f;
    /// <summary>Shows how soft each point becomes instead.</summary>
    [TemplateField] public bool Visualize { get; set; }

    protected override (string Name, float Value)[] OwnValues =>
    [
        ("_FXPower", Power), ("_FXScale", Scale), ("_FXSmoothness", Smoothness), ("_FXVisualize", Visualize ? 1 : 0)
    ];

    public void Push(float power, float scale, float smoothness)
    {
        (Power, Scale, Smoothness) = (power, scale, smoothness);
        Share();
    }

    public override void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target)
    {
        if (!MaterialFor(ShaderH).Exists(out var across) || !MaterialFor(ShaderV).Exists(out var along))
        {
            device.Pass(source, target);
            return;
        }
        Send(across);
        Send(along);
        var (first, second) = (device.TakeTarget(source.Width, source.Height), device.TakeTarget(source.Width, source.Height));
        device.Pass(source, first, across);
        device.Pass(first, second, across);
        // Only this one may draw into the target, which bears the depths that the others read.
        device.Pass(second, target, along);
        device.GiveBack(first);
        device.GiveBack(second);
    }
}
