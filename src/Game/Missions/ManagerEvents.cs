namespace Stonewake.Game.Missions;

/// <summary>Brings the popups that the server sends before the player.</summary>
public sealed class ManagerEvents : Component
{
    public static ManagerEvents getThis() => GameContext.Manager<ManagerEvents>("ManagerEvents");
}
