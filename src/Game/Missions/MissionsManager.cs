namespace Stonewake.Game.Missions;

/// <summary>What the player is asked to do, and how far it is done.</summary>
public sealed partial class MissionsManager
{
    public static MissionsManager Instance => SingletonManager.Get<MissionsManager>();

    public void update() { }

    public void resetMissions(bool login) { }
    public void resetAchievements() { }
    public void loadPersistence(JsonObject state) { }
    public void loadPersistenceBubbles(JsonObject? state) { }
}
