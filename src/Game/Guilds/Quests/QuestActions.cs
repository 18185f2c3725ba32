/*
 * Posts the game's requests about guild quests to the flow and sorts each reply into success or
 * one of the guild errors. The extension methods choose the path, the arguments, whether the
 * player has to wait and which fields a good reply must hold. Ordinary requests go through Post,
 * while the two mission claims build their action directly. Once a reply is there, __process hands
 * it to the answered callback along with what ErrorOf makes of it. A null error means success; the
 * reply itself may be present in a failure too, so callers have to look at the error.
 */
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>What the game asks the server about guild quests. Whoever asks gets the reply, or why there is none.</summary>
public static class QuestActions
{
    extension(ManagerGameFlow flow)
    {
        // A reply without questId or slot counts as a failure, even if its error code is 0.
        public void addActionGuildQuestPurchase(int code, Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            Post(flow, "quest/purchase", E_GUILD_QUEST_PURCHASE, "purchase", new() { ["questDefinitionId"] = code }, answered, blocks: true, "questId", "slot");

        public void addActionGuildQuestContribute(string questId, TSingleReward contribution, Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            Post(flow, "quest/contribute", E_GUILD_QUEST_CONTRIBUTE, "contribute",
                new() { ["questId"] = questId, ["amount"] = contribution.Amount, ["currency"] = contribution.CurrencyName }, answered, blocks: true,
                "contribution", "currentStatus");

        public void addActionGuildQuestContributors(string questId, Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            Post(flow, "quest/contributions", E_GUILD_QUEST_CONTRIBUTORS, "contributors", new() { ["questId"] = questId }, answered, blocks: false, "contributions");

        // No field is demanded here, so error code 0 alone makes this a success.
        public void addActionGuildQuestCancel(string questId, Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            Post(flow, "quest/cancel", E_GUILD_QUEST_CANCEL, "cancel", new() { ["questId"] = questId }, answered, blocks: true);

        public void addActionGuildQuestFinished(string guildId, Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            Post(flow, "quest/finished", E_GUILD_QUEST_FINISHED, "finished", new() { ["guildId"] = guildId }, answered);

        // Whether the player waits is settled when the request is made: it holds him up only if
        // ManagerGuilds is blocked at that moment. A later change there does not alter this
        // request.
        public void addActionGuildQuestState(Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            Post(flow, "quest/state", E_GUILD_QUEST_STATE, "state", null, answered, ManagerGuilds.getThis().IsBlocked);

        public void addActionGuildQuestProgress(string questId, Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            Post(flow, "quest/progress", E_GUILD_QUEST_PROGRESS, "progress", new() { ["questId"] = questId }, answered, ManagerGuilds.getThis().IsBlocked);

        public void addActionGuildQuestRankingCollect(IEnumerable<string> questIds, Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            Post(flow, "quest/ranking/collect", E_GUILD_QUEST_RANKING_COLLECT, "ranking collect", new() { ["questIds"] = List(questIds) }, answered, blocks: true);

        /// <param name="missionId">The goal.</param>
        /// <param name="amount">From when on the step is paid.</param>
        /// <param name="callbackWhenDone">Runs as soon as the claim is on its way.</param>
        public void addActionQuestMissionGrant(string questId, string missionId, long amount,
            Action? callbackWhenDone, Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGuildQuest("quest/mission/grant", E_GUILD_QUEST_MISSION_GRANT, "grant quest mission",
                new() { ["missionId"] = missionId, ["questId"] = questId, ["amount"] = amount }, answered, callbackWhenDone)
            { IsClaim = true });

        // Claims go past Post because they need callbackWhenDone and IsClaim, which it does not
        // pass on. Waits keeps its default, so a claim does not hold up the player.
        public void addActionQuestMissionGrantRemaining(IEnumerable<string> questIds,
            Action? callbackWhenDone, Action<JsonObject?, ManagerGuilds.eError?> answered) =>
            flow.__postAction(new ManagerGameFlowActionGameActionGuildQuest("quest/mission/grantremaining", E_GUILD_QUEST_MISSION_GRANT_REMAINING,
                "grant quest remaining mission", new() { ["questIds"] = List(questIds) }, answered, callbackWhenDone)
            { IsClaim = true });
    }

    /// <summary>
    /// If needed is left out it is an empty array, and the check for missing fields then passes by
    /// itself. It comes last as params, so callers list the field names after blocks.
    /// </summary>
    private static void Post(ManagerGameFlow flow, string name, IManagerGameFlowAction.eActionType type, string words, JsonObject? arguments,
        Action<JsonObject?, ManagerGuilds.eError?> answered, bool blocks = false, params string[] needed) =>
        flow.__postAction(new ManagerGameFlowActionGameActionGuildQuest(name, type, "guild/quest " + words, arguments, answered)
        { Waits = blocks, Needed = needed });

    /// <summary>
    /// Each id becomes a JSON text of its own; no ids give an empty array, not null.
    /// </summary>
    private static JsonArray List(IEnumerable<string> ids) => new([.. ids.Select(static id => JsonValue.Create(id))]);
}

public sealed class ManagerGameFlowActionGameActionGuildQuest(string name, IManagerGameFlowAction.eActionType type, string words, JsonObject? arguments,
    Action<JsonObject?, ManagerGuilds.eError?> answered, Action? callbackWhenDone = null)
    : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    /// <summary>The player can do nothing else until the reply. What the game asks by itself, while he does something else, takes no tap away from him.</summary>
    public bool Waits { get; init; }

    /// <summary>
    /// This one flag decides two things for the base class: a claim is not to be sent at once, and
    /// it is precious. Changing it for a request therefore changes both.
    /// </summary>
    public bool IsClaim { get; init; }

    /// <summary>Without these a reply says nothing.</summary>
    public string[] Needed { get; init; } = [];

    public override bool Block => Waits;
    public override bool SendNow => !IsClaim;
    protected override bool IsPrecious => IsClaim;
    protected override JsonObject? getData() => arguments;
    /// <summary>
    /// The reply is passed on unchanged even when there is an error, and is null if none came.
    /// </summary>
    protected override void __process(JsonObject? response) => answered(response, ErrorOf(response));

    /// <summary>
    /// The check for needed fields belongs to case 0, so a purchase with error code 0 and a questId
    /// but no slot falls through to the last case and becomes E_SERVICE_UNAVAILABLE. Codes not
    /// listed, such as 500, end there too, as does a missing reply.
    /// </summary>
    private ManagerGuilds.eError? ErrorOf(JsonObject? response) => response is null ? E_SERVICE_UNAVAILABLE : response.Int("errorCode") switch
    {
        0 when Needed.All(response.Has) => null,
        405 => E_405_METHOD_NOT_ALLOWED,
        409 => E_409_CONFLICT,
        410 => E_410_GONE,
        412 => E_412_PRECONDITION_FAILED,
        417 => E_417_EXPECTATION_FAILED,
        _ => E_SERVICE_UNAVAILABLE,
    };
}
