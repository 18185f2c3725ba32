namespace Stonewake.Game.Guilds;

/// <summary>The player's guild.</summary>
public sealed class ManagerGuilds : Component
{
    public static ManagerGuilds getThis() => GameContext.Manager<ManagerGuilds>("ManagerGuilds");

    /// <summary>As the whole state at login names it; empty without a guild.</summary>
    public string UniverseGuildId { get; set; } = "";
    public bool WasKicked { get; private set; }

    public void kicked() => WasKicked = true;

    /// <summary>A player without a guild has no bank and earns nothing for it.</summary>
    public long getGuildBattleCommands() => 0;
    public void addBattleCommandsToGuild(long amount) { }
    public void addXPToGuild(long amount) { }
}
