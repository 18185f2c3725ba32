using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Guilds.Quests;

public static class QuestActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionQuestMissionGrant(string questId, string missionId, long amount, Action? callbackWhenDone) => flow.__postAction(new ManagerGameFlowActionGameActionQuestMissionGrant(questId, missionId, amount, callbackWhenDone));
        public void addActionQuestMissionGrantRemaining(IReadOnlyList<string> questIds, Action? callbackWhenDone) => flow.__postAction(new ManagerGameFlowActionGameActionQuestMissionGrantRemaining([.. questIds], callbackWhenDone));
    }
}

/// <summary>A claim of what the guild has achieved together.</summary>
public sealed class ManagerGameFlowActionGameActionQuestMissionGrant(string questId, string missionId, long amount, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("quest/mission/grant", E_GUILD_QUEST_MISSION_GRANT, "grant quest mission", callbackWhenDone)
{
    protected override JsonObject getData() => new() { ["missionId"] = missionId, ["questId"] = questId, ["amount"] = amount };
    protected override void __process(JsonObject? response) => ManagerGuilds.getThis().ReadAnswer(response);
}

public sealed class ManagerGameFlowActionGameActionQuestMissionGrantRemaining(IReadOnlyList<string> questIds, Action? callbackWhenDone) : ManagerGameFlowActionGameAction("quest/mission/grantremaining", E_GUILD_QUEST_MISSION_GRANT_REMAINING, "grant quest remaining mission", callbackWhenDone)
{
    protected override JsonObject getData() => new() { ["questIds"] = new JsonArray([.. questIds.Select(static id => JsonValue.Create(id))]) };
    protected override void __process(JsonObject? response) => ManagerGuilds.getThis().ReadAnswer(response);
}
