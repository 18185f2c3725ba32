using static Stonewake.Game.Missions.IMission.eMissionType;
using static Stonewake.Game.Missions.MissionStatus;
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Missions;

/// <summary>How far each mission is, and which of them are shown.</summary>
public sealed partial class MissionsManager
{
    private readonly Dictionary<string, MissionStatus> mMissionStatus = [];

    public eStatus getStatus(string sku) => mMissionStatus.GetValueOrDefault(sku)?.Completed ?? E_IN_PROGRESS;
    public int getCurrent(string sku) => mMissionStatus.GetValueOrDefault(sku)?.Current ?? 0;
    public void setCurrent(int current, string sku) => StatusOf(sku).Current = current;
    public void resetStatus(string sku) => mMissionStatus.Remove(sku);

    /// <summary>What is paid stays paid. A mission that is done shows its whole count.</summary>
    public void setStatus(eStatus status, string sku)
    {
        var known = StatusOf(sku);
        if (status != E_IN_PROGRESS && status <= known.Completed) return;
        known.Completed = status;
        if (status != E_IN_PROGRESS) known.Current = getTotal(sku);
        if (status == E_CAN_BE_GRANTED && getBubbleMissionsByTaskSku(mBubblesCurrentTaskSku).Any(mission => mission.Sku == sku)
            && getBubbleTaskStatus(mBubblesCurrentChapterSku, mBubblesCurrentTaskSku) == eBubbleStatus.E_COMPLETED)
            TrackCurrentTask(TrackingStatesManager.eBubbleAction.End);
    }

    public int getTotal(string sku) => getMissionBySku(sku)?.TotalAsInt ?? 1;

    public IMission? getMissionBySku(string sku) =>
        Lists.Concat(BubblesMissions.Values).SelectMany(static list => list.All).FirstOrDefault(mission => mission.Sku == sku);

    /// <summary>All of its group, in their order; none for an unknown one.</summary>
    public IReadOnlyList<IMission>? get(string sku) => Groups.FirstOrDefault(group => group.Exists(mission => mission.Sku == sku));
    public bool isInGroup(IMission mission) => get(mission.Sku) is { Count: > 1 };

    /// <summary>Missions of the day, one of each group.</summary>
    /// <param name="regionSku">Empty for those that belong to none.</param>
    public List<IMission> getMissions(eStatus status, string regionSku, bool onlyTutorial) =>
        [.. Shown(DailyMissions.Missions.Values, status)
            .Where(mission => mission.RegionSku == regionSku && mission.IsActive && mission.FitsAvatarLevel && (mission.IsTutorial || !onlyTutorial))];

    /// <summary>One of each group. While there are achievements of the tutorial, they are all that is seen, one after the other.</summary>
    public List<IMission> getAchievements(eStatus status, string regionSku, bool ignoreRegion, bool onlyTutorial)
    {
        var shown = Shown(Achievements.Missions.Values, status).Where(mission => ignoreRegion || mission.RegionSku == regionSku && mission.IsActive);
        if (!haveToCollectOrInProgress(true)) return [.. shown.Where(mission => mission.IsTutorial || !onlyTutorial)];
        shown = shown.Where(static mission => mission.IsTutorial);
        return [.. status == E_IN_PROGRESS ? shown.Take(1) : shown];
    }

    /// <summary>Something is not yet collected.</summary>
    public bool haveToCollectOrInProgress(bool onlyTuto) =>
        Lists.SelectMany(static list => list.All).Any(mission => (mission.IsTutorial || !onlyTuto) && getStatus(mission.Sku) != E_COMPLETED);

    /// <summary>How many wait to be collected.</summary>
    public int numToCollect(IMission.eMissionType type, bool onlyTuto) => type switch
    {
        E_MISSION => getMissions(E_CAN_BE_GRANTED, "", onlyTuto).Count,
        E_ACHIEVEMENT => Shown(Achievements.Missions.Values, E_CAN_BE_GRANTED).Count(mission => mission.IsTutorial || !onlyTuto),
        E_EVENT => PayingEvents.Count(entry => getLiveEvents(E_CAN_BE_GRANTED, entry.Key, "").Count > 0),
        _ => 0,
    };

    public bool haveToCollect(IMission.eMissionType type, bool onlyTuto) => numToCollect(type, onlyTuto) > 0;

    /// <summary>How many of today's errands are paid, and how many there are beside the one that asks for all others.</summary>
    public (int Done, int All) ProgressOfToday
    {
        get
        {
            var others = DailyMissions.All.FirstOrDefault(static mission => mission.Count.CountsOthers) is { } last ? OthersOf(last) : [];
            return (others.Count(other => getStatus(other.Sku) == E_COMPLETED), others.Count);
        }
    }

    /// <summary>Newcomers have no errand yet that pays for all the others.</summary>
    public bool PaysForAllOfToday => DailyMissions.All.Any(static mission => mission is { Count.CountsOthers: true, IsActive: true, FitsAvatarLevel: true });

    /// <summary>What has to be collected before this one is done.</summary>
    internal IReadOnlyList<IMission> OthersOf(IMission mission) => mission.MissionType == E_EVENT
        ? [.. Lists.First(list => list.All.Contains(mission)).All.Where(other => other != mission)]
        : [.. DailyMissions.Missions.Values.Where(group => !group.Contains(mission))
            .Select(static group => group[^1])
            .Where(static other => other is { RegionSku: "", IsActive: true, FitsAvatarLevel: true })];

    private IEnumerable<TMissionHandler> Lists => [Achievements, DailyMissions, .. mLiveEventsMissions.Values, .. mQuestMissionsShop.Values, .. mQuestMissionsInstance.Values];
    private IEnumerable<List<IMission>> Groups => Lists.SelectMany(static list => list.Missions.Values);

    /// <summary>Which of a group stands for it: the first one in that state, or the last one when all are collected.</summary>
    private IEnumerable<IMission> Shown(IEnumerable<List<IMission>> groups, eStatus status)
    {
        foreach (var group in groups)
        {
            var found = status == E_COMPLETED
                ? group.TrueForAll(mission => getStatus(mission.Sku) == E_COMPLETED) ? group[^1] : null
                : group.Find(mission => getStatus(mission.Sku) == status);
            if (found is not null) yield return found;
        }
    }

    private MissionStatus StatusOf(string sku) => mMissionStatus.TryGetValue(sku, out var known) ? known : mMissionStatus[sku] = new();
}
