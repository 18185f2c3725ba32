using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Expeditions;

public static class ExpeditionActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionLandExpeditionsStart(string expeditionId, IReadOnlyList<string> creatureIds) =>
            flow.__postAction(new ManagerGameFlowActionGameActionLandExpeditionsStart(expeditionId, creatureIds));

        public void addActionLandExpeditionsCollect(IReadOnlyList<string> slotIds) =>
            flow.__postAction(new ManagerGameFlowActionGameActionLandExpeditionsCollect(slotIds));

        public void addActionLandExpeditionsReroll(string slotId) => flow.__postAction(new ManagerGameFlowActionGameActionLandExpeditionsReroll(slotId));
    }
}

/// <summary>It changes the boats' trips.</summary>
internal interface IFerryAction;

/// <summary>A boat leaves.</summary>
public sealed class ManagerGameFlowActionGameActionLandExpeditionsStart(string expeditionId, IReadOnlyList<string> creatureIds)
    : ManagerGameFlowActionGameAction("expeditions/start", E_LAND_EXPEDITIONS_START, "expeditions/start"), IFerryAction
{
    protected override JsonObject getData() => new() { ["expeditionId"] = expeditionId, ["creatureIds"] = string.Join(',', creatureIds) };
    protected override void __process(JsonObject? response)
    {
        LandExpeditionsManager.Instance.OnExpeditionStartedResponse(response);
        LandExpeditionsManager.Instance.InitialiseIfNecessary();
    }
}

/// <summary>What the boats have brought is unloaded. Afterwards the trips are asked for again.</summary>
public sealed class ManagerGameFlowActionGameActionLandExpeditionsCollect(IReadOnlyList<string> slotIds)
    : ManagerGameFlowActionGameAction("expeditions/collect", E_LAND_EXPEDITIONS_COLLECT, "expeditions/collect"), IFerryAction
{
    protected override JsonObject getData() => new() { ["slotIds"] = new JsonArray([.. slotIds.Select(static id => (JsonNode)id)]) };
    protected override void __process(JsonObject? response) => LandExpeditionsManager.Instance.RequestExpeditionData();
}

/// <summary>The player wants another trip for a boat.</summary>
public sealed class ManagerGameFlowActionGameActionLandExpeditionsReroll(string slotId)
    : ManagerGameFlowActionGameAction("expeditions/reroll", E_LAND_EXPEDITIONS_REROLL, "expeditions/reroll"), IFerryAction
{
    public override bool SendNow => true;
    public override bool Block => true;
    protected override JsonObject getData() => new() { ["slotId"] = slotId };
    protected override void __process(JsonObject? response)
    {
        LandExpeditionsManager.Instance.OnExpeditionRerollResponse(response);
        LandExpeditionsManager.Instance.InitialiseIfNecessary();
    }
}
