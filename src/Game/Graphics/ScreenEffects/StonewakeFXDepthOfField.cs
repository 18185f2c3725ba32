namespace Stonewake.Game.Graphics.ScreenEffects;

/// <summary>Softens what lies far from the middle of the picture's depth. All cameras share the values that were set last.</summary>
public sealed class StonewakeFXDepthOfField : ScreenEffect
{
    private const string ShaderH = "Stonewake/FX/DepthOfFieldH", ShaderV = "Stonewake/FX/DepthOfFieldV";

    private sealed class Shared
    {
        public float Power, Scale, Smoothness;
    }

    [TemplateField] public float Power { get; set; } = 0.01f;
    [TemplateField] public float Scale { get; set; } = 1;
    [TemplateField] public float Smoothness { get; set; } = 0.5f;

    public void Push(float power, float scale, float smoothness)
    {
        (Power, Scale, Smoothness) = (power, scale, smoothness);
        var shared = SingletonManager.Get<Shared>();
        (shared.Power, shared.Scale, shared.Smoothness) = (power, scale, smoothness);
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        Push(Power, Scale, Smoothness);
    }

    public override void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target)
    {
        if (!MaterialFor(ShaderH).Exists(out var across) || !MaterialFor(ShaderV).Exists(out var along))
        {
            device.Pass(source, target);
            return;
        }
        var shared = SingletonManager.Get<Shared>();
        foreach (var material in new[] { across, along })
        {
            material.Set("_FXPower", shared.Power);
            material.Set("_FXScale", shared.Scale);
            material.Set("_FXSmoothness", shared.Smoothness);
        }
        var between = device.TakeTarget(source.Width, source.Height);
        device.Pass(source, between, across);
        device.Pass(between, target, along);
        device.GiveBack(between);
    }
}
