namespace Stonewake.Game.Graphics.Reflections;

/// <summary>Makes the blurred copy of the mirrored picture, for floors that are not quite smooth.</summary>
public sealed class StonewakeFXReflectionRoughness : ScreenEffect
{
    public override bool IsNeeded => StonewakeReflectionReceiver.s_bReflectionsRoughnessActive;

    public override void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target)
    {
        device.Pass(source, target);
        if (!MaterialFor("Stonewake/FX/ReflectionRoughnessH").Exists(out var across) || !MaterialFor("Stonewake/FX/ReflectionRoughnessV").Exists(out var along))
            return;
        var power = StonewakeReflectionConfiguration.Current.Exists(out var look) ? look.m_fReflectionRoughnessPower : 1;
        across.Set("_FXPower", power);
        along.Set("_FXPower", power);
        var between = device.TakeTarget(source.Width / 2, source.Height / 2);
        device.Pass(source, between, across);
        device.Pass(between, StonewakeReflectionReceiver.RoughnessTarget, along);
        device.GiveBack(between);
    }
}
