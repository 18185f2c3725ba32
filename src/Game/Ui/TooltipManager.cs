namespace Stonewake.Game.Ui;

/// <summary>The tooltip that is open.</summary>
public sealed class TooltipManager
{
    public static TooltipManager Instance => SingletonManager.Get<TooltipManager>();

    public void update() { }
}
