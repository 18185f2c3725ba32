using Stonewake.Rules.City;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.City;

/// <summary>The outing on which the town has sent three creatures.</summary>
public sealed class ManagerQuests : Component
{
    /// <summary>Seconds of the server's clock.</summary>
    private double home;
    private string[] team = [];

    public static ManagerQuests getThis() => GameContext.Manager<ManagerQuests>("QuestsManager");

    /// <summary>Teams that may go out.</summary>
    public int CountTickets => 2;

    public string AssignedMissionSku { get; private set; } = "";
    public TMission? AssignedMission => getMission(AssignedMissionSku);
    public bool ExistsAssignedMission => AssignedMission is not null;
    public bool AssignedMissionEnded => ExistsAssignedMission && home <= TimeUtils.NowServerDouble;
    public double AssignedMissionRemainingTime => ExistsAssignedMission ? Math.Max(0, home - TimeUtils.NowServerDouble) : 0;

    /// <summary>Who went out last, with ";" between the ids. They may go again.</summary>
    public string CreatureSkus => string.Join(';', team);

    public static Table<TMission> Missions => DefinitionsManager.SharedInstance.Table<TMission>();
    public static TMission? getMission(string sku) => Missions[sku];

    public static TRewardPack LootOf(TMission mission) =>
        new(mission.Loot.Select(static heap => TSingleReward.createReward(heap.Good, heap.Amount)).OfType<TSingleReward>());

    public bool isOnMission(string id) => ExistsAssignedMission && !AssignedMissionEnded && team.Contains(id);
    public bool wasOnMission(string id) => AssignedMissionEnded && team.Contains(id);

    public void startMission(string sku, IEnumerable<string> creatures)
    {
        if (!ExistsAssignedMission && getMission(sku) is { } mission)
            ManagerGameFlow.getThis().__postAction(new ManagerGameFlowActionGameActionQuestStart(mission, [.. creatures]));
    }

    /// <summary>Takes what the team has brought, once. None if it is still out.</summary>
    public TMission? collect()
    {
        if (!AssignedMissionEnded || AssignedMission is not { } mission) return null;
        ManagerGameFlow.getThis().__postAction(new ManagerGameFlowActionGameActionQuestEnd(mission));
        return mission;
    }

    /// <summary>The creature is gone for good.</summary>
    public void Forget(string id) => team = Array.FindAll(team, other => other != id);

    public void loadPersistence(JsonObject? outing)
    {
        if (outing is null) AssignedMissionSku = "";
        else set(outing.Text("mission"), [.. outing.Items("team")?.Select(static id => id.AsText()) ?? []], outing.Number("remaining") / 1000);
    }

    internal void set(string mission, string[] creatures, double seconds) =>
        (AssignedMissionSku, team, home) = (mission, creatures, TimeUtils.NowServerDouble + seconds);
}

/// <summary>The server's answer says from when on the time counts.</summary>
public sealed class ManagerGameFlowActionGameActionQuestStart(TMission mission, string[] creatures)
    : ManagerGameFlowActionGameAction("local/quest/start", E_NOOP, "send a team out")
{
    public override bool SendNow => true;
    protected override void __applyAction() => ManagerQuests.getThis().set(mission.Sku, creatures, mission.Seconds);

    protected override JsonObject getData() =>
        new() { ["mission"] = mission.Sku, ["creatures"] = new JsonArray([.. creatures.Select(static id => JsonValue.Create(id))]) };

    protected override void __process(JsonObject? response) => ManagerQuests.getThis().loadPersistence(response);
}

public sealed class ManagerGameFlowActionGameActionQuestEnd(TMission mission)
    : ManagerGameFlowActionGameAction("local/quest/end", E_NOOP, "welcome a team home")
{
    private readonly Dictionary<string, double> balances = [];

    protected override bool IsPrecious => true;

    protected override void __applyAction()
    {
        ManagerQuests.getThis().loadPersistence(null);
        foreach (var (good, amount) in mission.Loot)
        {
            var type = Currency.nameStrToEnum(good);
            PlayerProfile.Instance.incCurrency(type, amount);
            MissionsManager.Instance.obtainCurrency(good, amount);
            balances[good] = PlayerProfile.Instance.getCurrency(type);
        }
    }

    protected override bool __check(JsonObject response) => balances.All(balance => __agrees(response, balance.Key, balance.Value));
}
