using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds.Raids;

public static class RaidActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionRaidBattleStart(string raidId, IReadOnlyList<string> attackingCreatures, Action? callbackWhenDone, Action<ManagerGuilds.eError>? callbackError) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRaidBattleStart(raidId, attackingCreatures, callbackWhenDone, callbackError));
    }
}

/// <summary>The guild may have no more attempts, or the beast may be gone.</summary>
public sealed class ManagerGameFlowActionGameActionRaidBattleStart(string raidId, IReadOnlyList<string> attackingCreatures, Action? callbackWhenDone, Action<ManagerGuilds.eError>? callbackError)
    : ManagerGameFlowActionGameAction("raid/battle/start", E_RAID_BATTLE_START, "raid battle start")
{
    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction() => BattleFunnelManager.Instance.startBattle(retry: false);

    protected override void __process(JsonObject? response)
    {
        ManagerGuilds.eError? error = response.Int("errorCode") switch
        {
            405 => E_405_METHOD_NOT_ALLOWED,
            406 => E_406_NOT_ACCEPTABLE,
            410 => E_410_GONE,
            429 => E_429_TOO_MANY_REQUESTS,
            _ => null,
        };
        if (response.Flag("maintenance")) ManagerGuilds.getThis().onServiceUnaVailable();
        else if (error is { } reason && callbackError is not null) callbackError(reason);
        else callbackWhenDone?.Invoke();
    }

    protected override JsonObject getData() => new()
    {
        ["raidId"] = raidId,
        ["attackingCreatures"] = new JsonArray([.. attackingCreatures.Select(static id => JsonValue.Create(int.TryParse(id, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0))]),
    };
}
