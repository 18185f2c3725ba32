namespace Stonewake.Game.Guilds;

/// <summary>The player's guild.</summary>
public sealed class ManagerGuilds : Component
{
    public static ManagerGuilds getThis() => GameContext.Manager<ManagerGuilds>("ManagerGuilds");
}
