/*
 * Sends guild requests to the game server as actions of the game flow. The extension methods build
 * an action from a name, a type and arguments and post it to the flow. When the reply comes,
 * __process hands it to the callback given at the start. Changes of role go through ChangeRole,
 * which turns the reply into an error or null.
 */
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds;

public static class GuildActions
{
    extension(ManagerGameFlow flow)
    {
        // The callback gets the reply as it is and has to look for errors itself.
        public void addActionGuildConfig(Action<JsonObject> answered) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGuild("guild/configs", E_GUILD_CONFIG, "guild config", null, answered));

        // The reply is dropped, so the caller does not learn how it went.
        public void addActionGuildAcknowledge() =>
            flow.__postAction(new ManagerGameFlowActionGameActionGuild("guild/kickedacknowledge", E_GUILD_KICKED_ACKNOWLEDGE, "guild kicked acknowledge",
                null, static _ => { }));

        /// <param name="guildId">Empty for the player's own.</param>
        public void addActionGuildVersioning(string guildId, Action<JsonObject> answered) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGuild("guild/versioning", E_GUILD_VERSIONING, "guild versioning",
                guildId.Length > 0 ? new() { ["guildId"] = guildId } : null, answered));

        // The callback gets null on success and an error otherwise, as it does for demoting and
        // switching the leader.
        public void addActionGuildPromote(string userId, Action<ManagerGuilds.eError?> answered) =>
            flow.__postAction(ChangeRole("guild/member/promote", E_GUILD_MEMBER_PROMOTE, "guild member promote", userId, answered));

        public void addActionGuildDemote(string userId, Action<ManagerGuilds.eError?> answered) =>
            flow.__postAction(ChangeRole("guild/member/demote", E_GUILD_MEMBER_DEMOTE, "guild member demote", userId, answered));

        public void addActionGuildSwitchLeader(string userId, Action<ManagerGuilds.eError?> answered) =>
            flow.__postAction(ChangeRole("guild/member/switchleader", E_GUILD_MEMBER_SWITCH_LEADER, "guild member switch leader", userId, answered));

        public void addActionGuildPotionConsume(string potionSku, int amount) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGuild("guild/potion/consume",
                E_GUILD_POTION_CONSUME, "guild/potion consume", new() { ["sku"] = potionSku, ["quantity"] = amount }, static _ => { }));
    }

    /// <summary>
    /// Success is 0 here but 200 in ChangeRole, so the two tables cannot be exchanged: this one
    /// would turn 200 into E_SERVICE_UNAVAILABLE, as it does with codes it does not list.
    /// </summary>
    internal static ManagerGuilds.eError? ErrorOf(int code) => code switch
    {
        0 => null,
        401 => E_401_UNAUTHORIZED,
        405 => E_405_METHOD_NOT_ALLOWED,
        406 => E_406_NOT_ACCEPTABLE,
        409 => E_409_CONFLICT,
        410 => E_410_GONE,
        412 => E_412_PRECONDITION_FAILED,
        417 => E_417_EXPECTATION_FAILED,
        425 => E_425_NOT_IN_GUILD,
        429 => E_429_TOO_MANY_REQUESTS,
        _ => E_SERVICE_UNAVAILABLE,
    };

    /// <summary>
    /// Translates the code before the caller sees it: 404 becomes E_USER_NOT_FOUND, and 500 falls
    /// through to E_SERVICE_UNAVAILABLE. Waits is set here, so changes of role block, unlike the
    /// other actions above.
    /// </summary>
    private static ManagerGameFlowActionGameActionGuild ChangeRole(string name,
        IManagerGameFlowAction.eActionType type, string words, string userId, Action<ManagerGuilds.eError?> answered) =>
        new(name, type, words, new() { ["userId"] = userId },
            reply => answered(reply.Int("code") switch
            {
                200 => null,
                401 => E_USER_UNAUTHORIZED,
                404 => E_USER_NOT_FOUND,
                405 => E_USER_NOT_ACCEPTED,
                _ => E_SERVICE_UNAVAILABLE
            }))
        { Waits = true };
}

/// <summary>Something that the game server decides about the guild. Nothing changes here before it has answered.</summary>
public sealed class ManagerGameFlowActionGameActionGuild(string name,
    IManagerGameFlowAction.eActionType type, string words, JsonObject? arguments, Action<JsonObject> answered)
    : ManagerGameFlowActionGameAction(name, type, words)
{
    /// <summary>The player can do nothing else until the reply.</summary>
    public bool Waits { get; init; }

    public override bool Block => Waits;
    public override bool SendNow => true;
    protected override JsonObject? getData() => arguments;
    /// <summary>
    /// A missing response arrives as an empty object, so callbacks need no null check.
    /// </summary>
    protected override void __process(JsonObject? response) => answered(response ?? []);
}
