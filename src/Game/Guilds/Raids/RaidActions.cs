using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds.Raids;

public static class RaidActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionRaidBattleStart(string raidId, IReadOnlyList<string> attackingCreatures,
            Action? callbackWhenDone, Action<ManagerGuilds.eError>? callbackError) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRaidBattleStart(raidId, attackingCreatures, callbackWhenDone, callbackError));

        public void addActionRaidStatus(Action<JsonObject, ManagerGuilds.eError?> answered) =>
            flow.addActionGuildQuest("raid/status", E_RAID_STATUS, [], answered);

        public void addActionRaidKickOff(string raidSku, Action<JsonObject, ManagerGuilds.eError?> answered) =>
            flow.addActionGuildQuest("raid/kickoff", E_RAID_KICKOFF, new() { ["raidSku"] = raidSku }, answered);

        /// <param name="damageDealt">Since the battle began: what a lost report said is in the next one.</param>
        public void addActionRaidBattleSync(Scene battle, long damageDealt, Action<JsonObject, ManagerGuilds.eError?> answered) =>
            flow.addActionGuildQuest("raid/battle/sync", E_RAID_BATTLE_SYNC, new()
            {
                ["raidId"] = battle.RaidId, ["damageDealt"] = damageDealt, ["bossWave"] = battle.CurrentSceneConfig?.Wave ?? 0,
                ["bossCooldowns"] = battle.GetBossCreature() is var boss && boss != null ? Turns(boss) : null,
                ["raidChecksum"] = BattleFunnelManager.Instance.getBattleChecksum(damageDealt, battle.RaidId),
                ["battleStats"] = BattleFunnelManager.Instance.getBattleStats(),
            }, answered);

        /// <summary>Whoever gets away keeps the life that he has.</summary>
        public void addActionRaidBattleEscape(string raidId, Creature creature, bool success, Action<JsonObject, ManagerGuilds.eError?> answered) =>
            flow.addActionGuildQuest("raid/battle/escape", E_RAID_BATTLE_ESCAPE, new()
            {
                ["raidId"] = raidId, ["creatureEscaped"] = creature.CreatureId,
                ["hp"] = (int)creature.Life, ["success"] = success, ["cooldowns"] = Turns(creature),
            }, answered);

        /// <summary>What the battle pays belongs to the player when the server has answered, wherever he is then.</summary>
        /// <param name="paid">The damage that counted, and the prize; null if the raid is no more.</param>
        public void addActionRaidBattleEnd(string raidId, bool success, long damageDealt, Action<long, TRewardPack?> paid) =>
            flow.addActionGuildQuest("raid/battle/end", E_RAID_BATTLE_END,
                new() { ["raidId"] = raidId, ["success"] = success, ["damageDealt"] = damageDealt }, (reply, error) =>
            {
                if (error is null) RaidsManager.Instance.createInstance(reply);
                paid(reply.Long("damage"), error is null ? Take("raid/battle/end", reply) : null);
            });

        public void addActionRaidRewardGather(string raidId, Action<TRewardPack?, ManagerGuilds.eError?> paid) =>
            flow.addActionGuildQuest("raid/reward/gather", E_RAID_REWARD_GATHER, new() { ["raidId"] = raidId },
                (reply, error) => paid(error is null ? Take("raid/reward/gather", reply) : null, error));

        /// <summary>Prizes of raids that nobody has collected.</summary>
        public void addActionRaidRewardAttempt() =>
            flow.addActionGuildQuest("raid/reward/attempt", E_RAID_REWARD_ATTEMPT, [], static (reply, _) => Take("raid/reward/attempt", reply));
    }

    private static JsonArray Turns(Creature creature) => new([.. creature.ActiveSpells.Select(static spell => JsonValue.Create(spell.RemainingTurns))]);

    private static TRewardPack Take(string action, JsonObject reply)
    {
        if (reply.Text("rewards").Length == 0) return new TRewardPack();
        var rewards = RewardsParser.getRewards(reply.Text("rewards"));
        rewards.trackRewards(InboxTray.Letter.eSource.rds, TrackingStatesManager.eWhere.Raids, null);
        rewards.collectRewards(TrackingStatesManager.eWhere.Raids, InboxTray.Letter.eSource.rds, false);
        rewards.noteOutcome(action, InboxTray.Letter.eSource.rds);
        return rewards;
    }
}

/// <summary>The guild may have no more attempts, or the beast may be gone.</summary>
public sealed class ManagerGameFlowActionGameActionRaidBattleStart(string raidId,
    IReadOnlyList<string> attackingCreatures, Action? callbackWhenDone, Action<ManagerGuilds.eError>? callbackError)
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
            417 => E_417_EXPECTATION_FAILED,
            425 => E_425_NOT_IN_GUILD,
            429 => E_429_TOO_MANY_REQUESTS,
            0 when response is not null => null,
            _ => E_SERVICE_UNAVAILABLE,
        };
        if (response.Flag("maintenance")) ManagerGuilds.getThis().onServiceUnaVailable();
        else if (error is { } reason) callbackError?.Invoke(reason);
        else
        {
            // The others have fought on since the last look.
            if (response.Has("raid")) RaidsManager.Instance.createInstance(response!);
            callbackWhenDone?.Invoke();
        }
    }

    protected override JsonObject getData() => new()
    {
        ["raidId"] = raidId,
        ["attackingCreatures"] = new JsonArray([.. attackingCreatures.Select(static id => JsonValue.Create(int.TryParse(id,
            System.Globalization.CultureInfo.InvariantCulture, out var number)
            ? number
            : 0))]),
    };
}
