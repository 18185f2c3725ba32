namespace Stonewake.Game.Graphics.ScreenEffects;

/// <summary>Whatever moves leaves a trace in the next pictures.</summary>
public sealed class MotionBlur : ScreenEffect
{
    private PictureTarget? before;

    /// <summary>How much of the picture before is still seen.</summary>
    [TemplateField] public float Amount { get; set; } = 0.8f;

    public override void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target)
    {
        if (!MaterialFor("Stonewake/FX/MotionBlur").Exists(out var mix))
        {
            device.Pass(source, target);
            return;
        }
        if (before == null || before.Width != source.Width || before.Height != source.Height)
        {
            Forget();
            before = new PictureTarget(source.Width, source.Height);
            device.Pass(source, before);
        }
        var now = device.TakeTarget(source.Width, source.Height);
        mix.Set("_Before", before);
        mix.Set("_Amount", Amount);
        device.Pass(source, now, mix);
        device.Pass(now, before);
        device.Pass(now, target);
        device.GiveBack(now);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Forget();
    }

    private void Forget()
    {
        if (before != null) before.Release();
        before = null;
    }
}
