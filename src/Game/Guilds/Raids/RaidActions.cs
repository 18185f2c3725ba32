using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>The life of a raid outside its battles.</summary>
public static class RaidActions
{
    extension(ManagerGameFlow flow)
    {
        /// <param name="answered">Told why the server does not want it; null when it has begun.</param>
        public void addActionRaidKickOff(string raidSku, Action<ManagerGuilds.eError?>? answered = null) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRaidKickOff(raidSku, answered));

        public void addActionRaidStatus(Action? callbackWhenDone) => flow.__postAction(new ManagerGameFlowActionGameActionRaidStatus(callbackWhenDone));

        public void addActionRaidBattleProgress(bool forceGather, string guildId, string raidId, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRaidBattleProgress(forceGather, guildId, raidId, callbackWhenDone));

        public void addActionRaidRewardGather(bool collect, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionRaidRewardGather(collect, callbackWhenDone));

        public void addActionRaidRewardAttempt() => flow.__postAction(new ManagerGameFlowActionGameActionRaidRewardAttempt());
    }

    /// <summary>None for a reply without one.</summary>
    internal static ManagerGuilds.eError? ErrorOf(JsonObject? reply) =>
        reply.Flag("maintenance") ? E_SERVICE_UNAVAILABLE : GuildActions.ErrorOf(reply.Int("errorCode"));
}

public sealed class ManagerGameFlowActionGameActionRaidKickOff(string raidSku, Action<ManagerGuilds.eError?>? answered)
    : ManagerGameFlowActionGameAction("raid/kickoff", E_RAID_KICKOFF, "raid kickoff")
{
    public override bool Block => true;

    protected override void __process(JsonObject? response)
    {
        var error = response.Has("raidId") ? (ManagerGuilds.eError?)null : RaidActions.ErrorOf(response) ?? E_SERVICE_UNAVAILABLE;
        if (error is null)
        {
            RaidsManager.Instance.setRaidInstanceData(raidSku, response.Text("raidId"));
            ManagerGuilds.raidUpdated();
        }
        answered?.Invoke(error);
    }

    protected override JsonObject getData() => new() { ["raidSku"] = raidSku, ["totalBossHP"] = RaidsManager.Instance.calculateRaidDamage(raidSku) };
}

public sealed class ManagerGameFlowActionGameActionRaidStatus(Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("raid/status", E_RAID_STATUS, "raid status")
{
    protected override void __process(JsonObject? response)
    {
        RaidsManager.Instance.createInstance(response);
        callbackWhenDone?.Invoke();
    }
}

/// <summary>How far the guild is, who did how much, and who is there now.</summary>
/// <param name="forceGather">A prize may wait since an earlier day.</param>
public sealed class ManagerGameFlowActionGameActionRaidBattleProgress(bool forceGather, string guildId, string raidId, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("raid/battle/progress", E_RAID_BATTLE_PROGRESS, "raid battle progress")
{
    protected override void __process(JsonObject? response)
    {
        var raid = RaidsManager.Instance.getRaidInstanceByRaidIdLookingInRewardedToo(raidId);
        if (raid is not null && response is not null)
        {
            if (response.Members("raid") is { } whole && whole.Has("totalDamageDealt")) raid.DamageDone = whole.Long("totalDamageDealt");
            if (response.Items("leaderboard") is { } leaderboard) raid.setLeaderboard(leaderboard);
            if (response.Items("attacks") is { } attacks) raid.setAttackers(attacks);
        }
        callbackWhenDone?.Invoke();
        if (forceGather || raid is { CanBeCollected: true, Rewarded: false }) ManagerGameFlow.getThis().addActionRaidRewardGather(collect: false, null);
    }

    protected override JsonObject getData() => new() { ["raidId"] = raidId, ["guildId"] = guildId };
}

/// <summary>First what a place has earned is looked at, then it is taken.</summary>
public sealed class ManagerGameFlowActionGameActionRaidRewardGather(bool collect, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction("raid/reward/gather", E_RAID_REWARD_GATHER, "raid reward gather")
{
    public override bool SendNow => collect;
    public override bool Block => collect;

    protected override void __process(JsonObject? response)
    {
        var raids = RaidsManager.Instance;
        // Meanwhile it may have come by letter.
        if (collect) raids.collectAndNullifyRewards(isPaid: RaidActions.ErrorOf(response) is null);
        else if (!Offer(response))
        {
            RaidInstance[] done = [.. raids.getRaidIds().Select(raids.getRaidInstanceByRaidId)
                .OfType<RaidInstance>().Where(static raid => raid.CanBeCollected && !raid.iExistInLeaderboard())];
            foreach (var raid in done) raid.Rewarded = true;
            if (done.Length > 0)
            {
                // Whoever looks sees at once what comes next.
                raids.update();
                raids.handleRefresh(RaidsManager.eRefreshType.E_TO_DIE);
            }
        }
        callbackWhenDone?.Invoke();
    }

    private static bool Offer(JsonObject? response)
    {
        if (response.Items("rewards") is not { } rewards || response.Members("raid") is not { } raid) return false;
        foreach (var (position, slot) in (response.Items("leaderboard") ?? []).Index())
        {
            if (slot.Text("uid") != ManagerGuilds.OwnId || !slot.Has("score")) continue;
            RaidsManager.Instance.addPendingReward(raid.Text("raidSku"), raid.Text("raidId"), position, slot.Long("score"), RewardsParser.JSONToList(rewards));
            return true;
        }
        return false;
    }

    protected override JsonObject getData() => new() { ["collect"] = collect };
}

/// <summary>Prizes of raids that nobody has collected.</summary>
public sealed class ManagerGameFlowActionGameActionRaidRewardAttempt()
    : ManagerGameFlowActionGameAction("raid/reward/attempt", E_RAID_REWARD_ATTEMPT, "raid reward attempt")
{
    protected override void __process(JsonObject? response)
    {
        if (response.Items("rewards") is { } rewards) RaidsManager.Collect(RewardsParser.JSONToList(rewards), ActionName);
    }
}
