namespace Stonewake.Game.Graphics.ScreenEffects;

/// <summary>Lays a soft, tinted copy of a camera's picture over it, so that what is bright shines beyond its edges.</summary>
public sealed class GlowEffect : ScreenEffect
{
    private const int Coarseness = 4;

    [TemplateField] public float Intensity { get; set; } = 0.5f;
    [TemplateField] public int BlurIterations { get; set; } = 3;
    [TemplateField] public float BlurSpread { get; set; } = 0.7f;
    [TemplateField] public Colour Tint { get; set; } = Colour.White;

    public override bool IsNeeded => Intensity > 0 && Tint is not { R: 0, G: 0, B: 0 };

    public override void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target)
    {
        if (!MaterialFor("Stonewake/FX/ReflectionRoughnessH").Exists(out var across)
            || !MaterialFor("Stonewake/FX/ReflectionRoughnessV").Exists(out var along) || !MaterialFor("Stonewake/FX/Glow").Exists(out var glow))
        {
            device.Pass(source, target);
            return;
        }
        var (soft, between) = (device.TakeTarget(source.Width / Coarseness, source.Height / Coarseness),
            device.TakeTarget(source.Width / Coarseness, source.Height / Coarseness));
        device.Pass(source, soft);
        for (var i = 0; i < BlurIterations; i++)
        {
            across.Set("_FXPower", 0.5f + i * BlurSpread);
            along.Set("_FXPower", 0.5f + i * BlurSpread);
            device.Pass(soft, between, across);
            device.Pass(between, soft, along);
        }
        glow.Set("_Glow", soft);
        glow.Set("_Tint", Tint.ToVector() * Intensity);
        device.Pass(source, target, glow);
        device.GiveBack(soft);
        device.GiveBack(between);
    }
}
