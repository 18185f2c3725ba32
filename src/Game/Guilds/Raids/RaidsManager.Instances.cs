using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.Raids.RaidInstance.eStatus;
using static Stonewake.Game.Guilds.Raids.RaidsManager.eRefreshType;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>The raids of the player's guild: those that it fights, and those that he is done with.</summary>
public sealed partial class RaidsManager
{
    public enum eRefreshType { E_CREATURES, E_TO_EXPIRE, E_TO_DIE, E_PROGRESS }

    /// <summary>What the player's place in a raid pays.</summary>
    /// <param name="Position">Counted from 0.</param>
    public sealed record TPendingReward(string Sku, string ID, int Position, long Score, TRewardPack Reward);

    /// <summary>By region.</summary>
    private readonly IndexedDictionary<string, RaidInstance> mRaidInstances = new();
    private readonly Dictionary<string, RaidInstance> mRewardedInstances = [];

    public int CountInstances => mRaidInstances.Count;
    public IEnumerable<string> getRaidIds() => mRaidInstances.Values.Select(static raid => raid.RaidId);
    public RaidInstance? getRaidInstanceByRegionId(string regionId) => mRaidInstances[regionId];
    public RaidInstance? getRaidInstanceByRaidId(string raidId) => mRaidInstances.Values.FirstOrDefault(raid => raid.RaidId == raidId);

    public RaidInstance? getRaidInstanceByRaidIdLookingInRewardedToo(string raidId) =>
        getRaidInstanceByRaidId(raidId) ?? mRewardedInstances.Values.FirstOrDefault(raid => raid.RaidId == raidId);

    /// <summary>Its pause is the one that the guild has to keep.</summary>
    public RaidInstance? getLastRaid() => mRewardedInstances.Values.MaxBy(static raid => raid.StartTimeTimeStamp);

    /// <summary>The time of the only raid is over, and nobody is there any more.</summary>
    public RaidInstance? ExpiredInstance => Only is { CanBeRemoved: true } raid ? raid : null;
    public RaidInstance? CanBeCollected => Only is { CanBeCollected: true } raid ? raid : null;

    /// <summary>None if there are several.</summary>
    public RaidInstance? Only => mRaidInstances.Count == 1 ? mRaidInstances.Values[0] : null;

    public bool hasFinishedRaids() => mRaidInstances.Values.Any(static raid => raid.Status == E_EXPIRED);

    /// <summary>One is under way that the player has not seen.</summary>
    public bool hasNewRaids() => getRaidIds().Any(static id => PersistenceManager.Instance.SeenRaids?.Contains(id) != true);

    public void generateSeenRaids()
    {
        if (hasNewRaids()) PersistenceManager.Instance.SeenRaids = [.. (PersistenceManager.Instance.SeenRaids ?? []).Union(getRaidIds())];
    }

    /// <summary>Takes over what the server knows of the guild's raid.</summary>
    public void createInstance(JsonObject? data)
    {
        if (data is null || data.Has("errorCode")) return;
        var known = getRaidInstanceByRaidIdLookingInRewardedToo(data.Members("raid").Text("raidId"));
        mRaidInstances.Clear();
        if (data.Members("raid") is not { } regionData) return;
        var raid = new RaidInstance(regionData) { Attempts = data.Int("attempts"), Rewarded = data.Flag("rewarded") };
        // What nobody has fetched when the next one begins comes by letter.
        if (PendingReward?.ID != raid.RaidId) PendingReward = null;
        // Who has helped is told later, and whoever looks at it meanwhile goes on seeing it.
        raid.Leaderboard.AddRange(known?.Leaderboard ?? []);
        if (data.Members("creatures") is { } creatures) raid.addCreatures(creatures);
        if (data.Members("bossCooldownsPerWave") is { } cooldowns) raid.setBossCooldowns(cooldowns);
        // The player knows that its time is over.
        if (known is not null && mRewardedInstances.ContainsValue(known) && raid is { CanBeRemoved: true, CanBeCollected: false }) mRewardedInstances[raid.Region] = raid;
        else mRaidInstances.Add(raid.Region, raid);
    }

    /// <summary>The guild has begun one.</summary>
    public void setRaidInstanceData(string raidSku, string raidId)
    {
        var raid = new RaidInstance(raidSku, raidId);
        mRaidInstances.Add(raidSku, raid);
        raid.spendActivate();
        mRewardedInstances.Clear();
    }

    /// <summary>The player has left the guild. Whatever he has not fetched there comes by letter.</summary>
    public void removeRaidInstances()
    {
        mRaidInstances.Clear();
        mRewardedInstances.Clear();
        PendingReward = null;
    }

    /// <summary>The creature is gone for good.</summary>
    public void Forget(string id)
    {
        foreach (var raid in mRaidInstances.Values) raid.CreaturesUsed.Remove(id);
    }

    public void update()
    {
        foreach (var raid in mRaidInstances.Values.ToArray())
        {
            if (raid.Rewarded) PutAside(raid);
            else if (raid.Status == E_EXPIRED && raid.GraceTimeLeft < 0)
            {
                raid.die();
                // The server knows how it has ended.
                ManagerGuilds.getThis().raidStatus();
            }
            else if (raid.Status != E_ACTIVE) { }
            else if (raid.TimeLeftWithFinishedAt >= 0)
            {
                if (raid.cleanCreatures()) handleRefresh(E_CREATURES);
            }
            else if (raid.GraceTimeLeft >= 1 || raid.IsOutdated)
            {
                raid.expire();
                handleRefresh(E_TO_EXPIRE);
            }
        }
    }

    /// <summary>The player was told that the time of a raid is over.</summary>
    public void seenExpired(string id)
    {
        if (mRaidInstances[id] is not { } raid) return;
        PersistenceManager.Instance.addExpiredRaidInstance(raid.RaidId);
        PutAside(raid);
        handleRefresh(E_TO_DIE);
    }

    private void PutAside(RaidInstance raid)
    {
        mRewardedInstances[raid.Region] = raid;
        mRaidInstances.Remove(raid.Region);
    }

    /// <summary>Whoever looks at the raid sees what has changed.</summary>
    public void handleRefresh(eRefreshType refreshType)
    {
        if (refreshType is E_CREATURES or E_TO_EXPIRE && ScreenManager.Instance.get("CharacterSelection").Exists(out var open)
            && open.Get<ScreenCharacterSelection>().Exists(out var selection) && selection.IsForRaid)
        {
            if (refreshType == E_CREATURES) selection.refreshCreatures();
            else selection.expired();
        }
        else if (PopupManager.Instance.get("GuildRaidDetail").Exists(out var popup))
        {
            var detail = popup.Get<PopupGuildRaidDetail>()!;
            if (refreshType == E_TO_DIE || CanBeCollected is not null) detail.leave();
            else detail.refresh();
        }
        else ManagerGuilds.refreshRaids();
    }

    // What a place pays.

    public TPendingReward? PendingReward { get; private set; }

    public void addPendingReward(string sku, string id, int position, long score, TRewardPack rewardPack) =>
        PendingReward = new(sku, id, position, score, rewardPack);

    /// <param name="isPaid">Otherwise the server has given it in another way, or not yet.</param>
    public void collectAndNullifyRewards(bool isPaid = true)
    {
        if (isPaid && PendingReward is { } pending)
        {
            Collect(pending.Reward, "raid/reward/gather");
            if (getRaidInstanceByRaidId(pending.ID) is { } raid) raid.Rewarded = true;
        }
        PendingReward = null;
        update();
    }

    /// <param name="action">By which the server knows what was granted.</param>
    internal static void Collect(TRewardPack rewards, string action)
    {
        rewards.trackRewards(InboxTray.Letter.eSource.rds, TrackingStatesManager.eWhere.Raids, null);
        rewards.collectRewards(TrackingStatesManager.eWhere.Raids, InboxTray.Letter.eSource.rds, false);
        rewards.noteOutcome(action, InboxTray.Letter.eSource.rds);
    }
}
