using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Summoning;

internal static class SummoningBadges
{
    /// <summary>So many can be opened at once.</summary>
    [Badge(E_HAVE_GATCHA)]
    private static BadgeSign Ring() => GatchaLists.AllGoods.Sum(static good => good.Available);
}
