namespace Stonewake.Game.Missions;

/// <summary>What the player is asked to do, and how far it is done.</summary>
public sealed class MissionsManager
{
    public static MissionsManager Instance => SingletonManager.Get<MissionsManager>();

    public void update() { }
}
