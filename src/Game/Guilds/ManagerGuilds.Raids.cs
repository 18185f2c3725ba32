using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;

namespace Stonewake.Game.Guilds;

/// <summary>The guild's raid. The server counts what everybody does to the beast; the game asks and shows.</summary>
public sealed partial class ManagerGuilds
{
    public void raidStatus() => __addActionType(E_RAID_STATUS, done => Flow.addActionRaidStatus((reply, error) =>
    {
        if (error is null) RaidsManager.Instance.createInstance(reply);
        done(error);
        if (error is null) handleRaidChangeState();
    }));

    /// <summary>The guild's bank pays for it.</summary>
    /// <param name="battleCommands">The price.</param>
    public void kickoff(string raidSku, int battleCommands, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_RAID_KICK_OFF, done => Flow.addActionRaidKickOff(raidSku, (_, error) => done(error)), () =>
        {
            TrackingStatesManager.Instance.TrackRaidActivate(raidSku, battleCommands);
            callbackForOK();
        }, callbackForKO);

    /// <summary>Takes what the player's place pays.</summary>
    public void raidRewardGather(RaidInstance raid, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_RAID_PROGRESS, done => Flow.addActionRaidRewardGather(raid.RaidId, (_, error) => done(error)), callbackForOK, callbackForKO);

    internal static void handleRaidChangeState()
    {
        if (PopupManager.Instance.get("GuildRaidDetail").Exists(out var detail)) detail.Get<PopupGuildRaidDetail>()!.refresh();
        InHall(static hall => hall.refreshRaids());
        if (ScreenManager.Instance.get("CharacterSelection").Exists(out var open)
            && open.Get<ScreenCharacterSelection>().Exists(out var selection) && selection.IsForRaid) selection.refreshCreatures();
    }
}
