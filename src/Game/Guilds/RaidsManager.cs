namespace Stonewake.Game.Guilds;

/// <summary>The great beasts that a whole guild fights.</summary>
public sealed class RaidsManager
{
    public static RaidsManager Instance => SingletonManager.Get<RaidsManager>();

    public void update() { }
}
