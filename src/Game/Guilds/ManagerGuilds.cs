namespace Stonewake.Game.Guilds;

/// <summary>The player's guild.</summary>
public sealed class ManagerGuilds : Component
{
    /// <summary>Why something in a guild is not possible.</summary>
    public enum eError
    {
        E_GUILD_INVALID_CONFIG, E_GUILD_NAME_CONFLICT, E_GUILD_NOT_EXISTS, E_GUILD_NOT_EMPTY, E_GUILD_ANY_SUGGESTION, E_GUILD_FULL, E_GUILD_LOCKED,
        E_GUILD_TOO_MANY_REQUESTS, E_GUILD_CHANGED, E_USER_NOT_LOGGED, E_USER_ALREADY_IN_GUILD, E_USER_UNAUTHORIZED, E_USER_HAS_NO_GUILD, E_USER_NOT_FOUND,
        E_USER_NOT_ACCEPTED, E_USER_INCORRECT_TIME, E_MEMBER_NOT_IN_USER_GUILD, E_MEMBER_NOT_FOUND, E_REQUESTS_NOT_FOUND, E_GUILD_ACTION_FORBIDDEN,
        E_SERVICE_UNAVAILABLE, E_GUILD_CONDITIONS_CHANGED, E_409_CONFLICT, E_412_PRECONDITION_FAILED, E_406_NOT_ACCEPTABLE, E_405_METHOD_NOT_ALLOWED,
        E_410_GONE, E_417_EXPECTATION_FAILED, E_425_NOT_IN_GUILD, E_401_UNAUTHORIZED, E_429_TOO_MANY_REQUESTS,
    }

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
