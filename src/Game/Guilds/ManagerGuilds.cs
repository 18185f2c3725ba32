namespace Stonewake.Game.Guilds;

/// <summary>The player's guild.</summary>
public sealed class ManagerGuilds : Component
{
    public static ManagerGuilds getThis() => GameContext.Manager<ManagerGuilds>("ManagerGuilds");

    /// <summary>As the whole state at login names it; empty without a guild.</summary>
    public string UniverseGuildId { get; set; } = "";
    public bool WasKicked { get; private set; }

    /// <summary>False once the guild service has failed.</summary>
    public bool ServiceIsAvailable { get; private set; } = true;

    public void kicked() => WasKicked = true;
    public void onServiceUnaVailable() => ServiceIsAvailable = false;

    /// <summary>The service's answer to an action. That something is not allowed just now is no failure.</summary>
    public void ReadAnswer(JsonObject? response)
    {
        if (response is null || response.Int("errorCode") is not (0 or 405)) onServiceUnaVailable();
    }

    /// <summary>A player without a guild has no bank and earns nothing for it.</summary>
    public long getGuildBattleCommands() => 0;
    public void addBattleCommandsToGuild(long amount) { }
    public void addXPToGuild(long amount) { }
}
