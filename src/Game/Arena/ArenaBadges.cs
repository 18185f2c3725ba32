using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Arena;

internal static class ArenaBadges
{
    [Badge(E_HAVE_PVP_PENDING_REWARDS)]
    private static BadgeSign Seasons() => PVPManager.Instance.PendingRewards.Count;
}
