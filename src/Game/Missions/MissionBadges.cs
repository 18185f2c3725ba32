using static Stonewake.Game.Missions.IMission.eMissionType;
using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Missions;

internal static class MissionBadges
{
    private static MissionsManager Missions => MissionsManager.Instance;
    private static int OfToday => Missions.numToCollect(E_MISSION, false);

    [Badge(E_MISSIONS_OR_ACHIEVEMENTS_TO_GRANT)]
    private static BadgeSign Any() => Sign(OfToday + Missions.numToCollect(E_ACHIEVEMENT, false));

    [Badge(E_MISSIONS_TO_GRANT)]
    private static BadgeSign Today() => Sign(Missions.haveToCollectOrInProgress(true) ? 0 : OfToday);

    [Badge(E_ACHIEVEMENTS_TO_GRANT)]
    private static BadgeSign Achievements() => Missions.numToCollect(E_ACHIEVEMENT, false);

    [Badge(E_BUBBLE_COMPLETED, E_BUBBLE_COMPLETED_BUTTON)]
    private static BadgeSign Tasks() => Missions.areBubbleNotifications();

    [Badge(E_HAVE_NEW_EVENTS)]
    private static BadgeSign Events() => ManagerLiveEvents.getThis().numNewEvents() + Missions.numToCollect(E_EVENT, false);

    /// <summary>A list that nobody has looked at is news, too.</summary>
    private static BadgeSign Sign(int waiting) => new(waiting > 0 || !PersistenceManager.Instance.SeenDailyMissions, waiting);
}
