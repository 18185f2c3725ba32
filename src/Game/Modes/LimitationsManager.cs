namespace Stonewake.Game.Modes;

/// <summary>What players may carry, do and get.</summary>
public sealed class LimitationsManager
{
    public static LimitationsManager Instance => SingletonManager.Get<LimitationsManager>();

    public void update() { }
}
