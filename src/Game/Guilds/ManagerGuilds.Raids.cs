using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;

namespace Stonewake.Game.Guilds;

/// <summary>The guild's raids. The server counts what everybody does to the beast; the game asks and shows.</summary>
public sealed partial class ManagerGuilds
{
    public void raidStatus() => __raidStatus();

    private void __raidStatus() => __addActionType(E_RAID_STATUS, done => Flow.addActionRaidStatus(() => done(null)));

    /// <summary>The status says what there is, this how far everybody is.</summary>
    private void __updateRaids()
    {
        // A prize may wait since the last time.
        var isFirst = !IsInitialized;
        if (mUserGuildId.Length > 0)
            foreach (var id in RaidsManager.Instance.getRaidIds().ToArray())
                __addActionType(E_RAID_PROGRESS, done => Flow.addActionRaidBattleProgress(isFirst, mUserGuildId, id, () => done(null)));
        __addActionType(E_NONE, static done =>
        {
            done(null);
            RaidsManager.Instance.handleRefresh(RaidsManager.eRefreshType.E_PROGRESS);
        });
    }

    /// <param name="battleCommands">The price, for the statistics.</param>
    public void kickoff(string raidSku, int battleCommands, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_RAID_KICK_OFF, done => Flow.addActionRaidKickOff(raidSku, done), () =>
        {
            TrackingStatesManager.Instance.TrackRaidActivate(raidSku, battleCommands);
            callbackForOK();
        }, callbackForKO);

    /// <summary>The player has changed something about the raid, and the others look again.</summary>
    internal static void raidUpdated()
    {
        getThis().incVersioning(eVersionType.E_RAIDS);
        TFeedbackChatItem.SendRaidUpdated();
    }

    internal static void refreshRaids() => InHall(static hall => hall.refreshRaids());
}
