namespace Stonewake.Game.Net;

/// <summary>Keeps the session alive while the player does nothing that the server hears of.</summary>
public sealed class ManagerKeepSessionActive : Component
{
    public static ManagerKeepSessionActive getThis() => GameContext.Manager<ManagerKeepSessionActive>("KeepSessionActiveManager");
}
