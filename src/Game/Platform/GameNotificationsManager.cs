namespace Stonewake.Game.Platform;

/// <summary>Counts what waits for the player behind each badge.</summary>
public sealed class GameNotificationsManager
{
    public static GameNotificationsManager Instance => SingletonManager.Get<GameNotificationsManager>();

    public void update() { }
}
