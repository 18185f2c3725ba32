namespace Stonewake.Game.Creatures;

/// <summary>Other looks for creatures.</summary>
public sealed class SkinsManager
{
    public static SkinsManager Instance => SingletonManager.Get<SkinsManager>();

    public void update() { }
}
