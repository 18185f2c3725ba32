using System.Globalization;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>What the server hears of a battle against the beast.</summary>
public static class RaidBattleActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionRaidBattleStart(string raidId, IReadOnlyList<string> attackingCreatures,
            Action? callbackWhenDone, Action<ManagerGuilds.eError>? callbackError) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRaidBattleStart(raidId, attackingCreatures, callbackWhenDone, callbackError));

        /// <param name="endBattle">It is the last one of the battle, as <paramref name="callbackError"/> is told.</param>
        public void addActionRaidBattleSync(bool endBattle, bool sendNow, Action? callbackWhenDone, Action<ManagerGuilds.eError, bool>? callbackError) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRaidBattleSync(endBattle, sendNow, callbackWhenDone, callbackError));

        public void addActionRaidBattleEscape(string creatureId, bool success, Action? callbackWhenDone, Action<ManagerGuilds.eError>? callbackError) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRaidBattleEscape(creatureId, success, callbackWhenDone, callbackError));

        public void addActionRaidBattleEnd(bool success, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRaidBattleEnd(success, callbackWhenDone));
    }

    internal static JsonArray Turns(Creature creature) => [.. Cooldowns(creature).Select(static turns => JsonValue.Create(turns))];

    /// <summary>Of its own spells, whatever it is just now.</summary>
    internal static IEnumerable<int> Cooldowns(Creature creature) =>
        (creature.BackupData is null ? [.. creature.ActiveSpells] : creature.BackupSpells.Active).Select(static spell => spell.RemainingTurns);
}

/// <summary>The player may have no more attempts, or the beast may be gone.</summary>
public sealed class ManagerGameFlowActionGameActionRaidBattleStart(string raidId,
    IReadOnlyList<string> attackingCreatures, Action? callbackWhenDone, Action<ManagerGuilds.eError>? callbackError)
    : ManagerGameFlowActionGameAction("raid/battle/start", E_RAID_BATTLE_START, "raid battle start")
{
    private readonly string[] mAttackingCreatures = [.. attackingCreatures];

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction() => BattleFunnelManager.Instance.startBattle(retry: false);

    protected override void __process(JsonObject? response)
    {
        if (response.Flag("maintenance")) ManagerGuilds.getThis().onServiceUnaVailable();
        if (RaidActions.ErrorOf(response) is { } reason) callbackError?.Invoke(reason);
        else
        {
            if (RaidsManager.Instance.getRaidInstanceByRaidId(raidId) is { } raid)
            {
                if (raid.HasLimit) raid.Attempts++;
                RaidsManager.Instance.BeginReports(raid.DamageDone);
            }
            ManagerGuilds.getThis().incVersioning(ManagerGuilds.eVersionType.E_RAIDS);
            callbackWhenDone?.Invoke();
        }
    }

    protected override JsonObject getData() => new()
    {
        ["raidId"] = raidId,
        ["attackingCreatures"] = new JsonArray([.. mAttackingCreatures
            .Select(static id => JsonValue.Create(int.TryParse(id, CultureInfo.InvariantCulture, out var number) ? number : 0))]),
    };
}

/// <summary>What has happened since the last report.</summary>
public sealed class ManagerGameFlowActionGameActionRaidBattleSync(bool endBattle, bool sendNow,
    Action? callbackWhenDone, Action<ManagerGuilds.eError, bool>? callbackError)
    : ManagerGameFlowActionGameAction("raid/battle/sync", E_RAID_BATTLE_SYNC, "raid battle sync")
{
    private readonly string mRaidId = Scene.Current?.RaidId ?? "";
    private long mDamage, mBossDamage;

    public override bool SendNow => sendNow;

    protected override void __process(JsonObject? response)
    {
        var raids = RaidsManager.Instance;
        if (RaidActions.ErrorOf(response) is { } error)
        {
            // Nothing of this was counted: the next report tells it again.
            raids.DeltaDamageInCurrentWave -= mDamage;
            raids.DeltaBossDamageInCurrentWave -= mBossDamage;
            raids.getRaidInstanceByRaidId(mRaidId)?.addScoreForCurrentUser(-mDamage);
            if (response.Flag("maintenance")) ManagerGuilds.getThis().onServiceUnaVailable();
            else if (error is not (E_405_METHOD_NOT_ALLOWED or E_410_GONE)) return;
            callbackError?.Invoke(error, endBattle);
            if (error is E_410_GONE && callbackError is not null) ManagerGuilds.getThis().raidStatus();
            return;
        }
        if (raids.getRaidInstanceByRaidId(mRaidId) is { } raid && response is not null)
        {
            if (response.Has("totalDamageDealt")) raid.DamageDone = response.Long("totalDamageDealt");
            if (response.Has("finishedAt"))
                raid.FinishedAt = TimeUtils.Epoch.AddMilliseconds(response.Long("finishedAt")) + (TimeUtils.Now - TimeUtils.NowServer);
        }
        callbackWhenDone?.Invoke();
    }

    protected override JsonObject getData()
    {
        var raids = RaidsManager.Instance;
        var (data, score, boss) = (new JsonObject(), 0L, 0L);
        var raid = raids.getRaidInstanceByRaidId(mRaidId);
        if (raid is not null && Scene.Current is { CurrentSceneConfig: { } now } battle)
        {
            var beasts = battle.Units(enemies: true).Where(static enemy => enemy.IsBoss).ToArray();
            JsonArray cooldowns = [.. beasts.SelectMany(RaidBattleActions.Cooldowns).Select(static turns => JsonValue.Create(turns))];
            raid.setBossCooldownsPerWave(now.Wave, cooldowns);
            score = raids.TotalDamageDealt;
            // The share counts: auras change how much life the beast can have. One that has gone has lost all, though its companions may still stand.
            var lost = beasts is [.., var beast] ? 1 - beast.LifeRatio() : 1;
            boss = raid.DamagePerWaves.Take(now.Wave).Sum() + (long)Math.Round(raid.DamagePerWaves.ElementAtOrDefault(now.Wave) * (double)lost);
            (data["bossCooldowns"], data["bossWave"]) = (cooldowns, now.Wave);
        }
        (mDamage, mBossDamage) = (score - raids.DeltaDamageInCurrentWave, boss - raids.DeltaBossDamageInCurrentWave);
        (data["damageDealt"], data["effectiveDamageDealt"]) = (mDamage, mBossDamage);
        (data["deadCreatures"], data["raidId"]) = (RaidsManager.getDeadCreatures(), mRaidId);
        data["raidChecksum"] = BattleFunnelManager.Instance.getBattleChecksum(mDamage, mBossDamage, mRaidId);
        data["battleStats"] = BattleFunnelManager.Instance.getBattleStats();
        raid?.addScoreForCurrentUser(mDamage);
        (raids.DeltaDamageInCurrentWave, raids.DeltaBossDamageInCurrentWave) = (score, boss);
        return data;
    }
}

/// <summary>Whoever gets away keeps the life that he has.</summary>
public sealed class ManagerGameFlowActionGameActionRaidBattleEscape : ManagerGameFlowActionGameAction
{
    private readonly string mRaidId, mCreatureId;
    private readonly int mHP;
    private readonly float mSpeed;
    private readonly int[] mCooldowns = [];
    private readonly bool mSuccess;
    private readonly Action? mCallbackWhenDone;
    private readonly Action<ManagerGuilds.eError>? mCallbackError;

    public ManagerGameFlowActionGameActionRaidBattleEscape(string creatureId, bool success,
        Action? callbackWhenDone, Action<ManagerGuilds.eError>? callbackError) : base("raid/battle/escape", E_RAID_BATTLE_ESCAPE, "raid battle escape")
    {
        (mRaidId, mCreatureId, mSuccess, mCallbackWhenDone, mCallbackError) =
            (Scene.Current?.RaidId ?? "", creatureId, success, callbackWhenDone, callbackError);
        if (Scene.Current is not { } battle || !battle.getAlly(creatureId).Exists(out var unit)) return;
        (mHP, mSpeed, mCooldowns) = ((int)unit.Life, unit.Speed, [.. RaidBattleActions.Cooldowns(unit)]);
        if (success) RaidsManager.Instance.getRaidInstanceByRaidId(mRaidId)?.addCreature(creatureId, mSpeed, unit.IsZombie ? 0 : mHP, mCooldowns);
    }

    protected override void __process(JsonObject? response)
    {
        var error = RaidActions.ErrorOf(response);
        if (response.Flag("maintenance")) ManagerGuilds.getThis().onServiceUnaVailable();
        if (error is E_405_METHOD_NOT_ALLOWED || response.Flag("maintenance")) mCallbackError?.Invoke(error!.Value);
        else mCallbackWhenDone?.Invoke();
    }

    protected override JsonObject getData() => new()
    {
        ["raidId"] = mRaidId, ["creatureEscaped"] = mCreatureId, ["hp"] = mHP, ["speedBar"] = mSpeed, ["success"] = mSuccess,
        ["cooldowns"] = new JsonArray([.. mCooldowns.Select(static turns => JsonValue.Create(turns))]),
    };
}

/// <summary>The server knows by its own count how it has ended.</summary>
public sealed class ManagerGameFlowActionGameActionRaidBattleEnd(bool success, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("raid/battle/end", E_RAID_BATTLE_END, "raid battle end")
{
    private readonly string mRaidId = Scene.Current?.RaidId ?? "";

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __process(JsonObject? response)
    {
        // The server no longer has the battle, and pays by letter what it has heard of it.
        if (RaidActions.ErrorOf(response) is not null) RaidsManager.Instance.DeltaDamageInCurrentWave = 0;
        ManagerGuilds.raidUpdated();
        if (success)
            ManagerGameFlow.getThis().addActionRaidBattleProgress(forceGather: false, ManagerGuilds.getThis().UserGuildId, mRaidId, null);
        // Without an attempt all were rested in the middle of it.
        else if (Scene.Current is { } battle && RaidsManager.Instance.getRaidInstanceByRaidId(mRaidId) is { } raid and not { HasLimit: true, Attempts: 0 })
            foreach (var id in battle.SelectedAllies.Where(id => __isInBattle(battle, id))) raid.addCreature(id, 0, 0, [0, 0, 0]);
        callbackWhenDone?.Invoke();
    }

    /// <summary>It has not fled, whichever side it is on by now.</summary>
    private static bool __isInBattle(Scene battle, string id) => !battle.EscapedCreatures.ContainsKey(id);
}
