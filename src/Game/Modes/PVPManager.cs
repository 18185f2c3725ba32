namespace Stonewake.Game.Modes;

/// <summary>The arena.</summary>
public sealed class PVPManager
{
    public static PVPManager Instance => SingletonManager.Get<PVPManager>();

    public void update() { }
}
