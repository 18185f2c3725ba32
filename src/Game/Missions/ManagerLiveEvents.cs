namespace Stonewake.Game.Missions;

/// <summary>Follows the events that run for some days.</summary>
public sealed class ManagerLiveEvents : Component
{
    public static ManagerLiveEvents getThis() => GameContext.Manager<ManagerLiveEvents>("ManagerLiveEvents");
}
