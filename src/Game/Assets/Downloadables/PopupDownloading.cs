namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Shown while something is downloaded. Whoever has opened it closes it.</summary>
public sealed class PopupDownloading : IPopup
{
    public override Action? BackCallback => null;
    public override void forceClose() { }
    public override void configure(string parameters) { }
}
