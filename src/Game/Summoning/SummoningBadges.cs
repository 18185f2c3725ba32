using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Summoning;

/// <summary>So many can be opened at once.</summary>
internal static class SummoningBadges
{
    /// <summary>Stones of one element tell of themselves on their own tab only.</summary>
    [Badge(E_HAVE_GATCHA)] private static BadgeSign All() => Count([.. GatchaLists.Stones, .. GatchaLists.Chests, .. GatchaLists.Guests]);
    [Badge(E_HAVE_GATCHA_STONE)] private static BadgeSign Stones() => Count(GatchaLists.Stones);
    [Badge(E_HAVE_GATCHA_ELEMENTAL_STONE)] private static BadgeSign Elements() => Count(GatchaLists.ElementalStones);

    /// <summary>Whose keys suffice has a sign, too.</summary>
    [Badge(E_HAVE_GATCHA_CHEST)]
    private static BadgeSign Chests() => Count(GatchaLists.Chests) is > 0 and var chests ? chests : GatchaLists.Chests.Any(static trunk => trunk.HasKeys);

    [Badge(E_HAVE_GATCHA_JOKER)] private static BadgeSign Guests() => Count(GatchaLists.Guests);

    private static int Count(IEnumerable<SummonGood> goods) =>
        (int)Math.Min(int.MaxValue, goods.Where(static good => good.IsInUse).Sum(static good => (long)good.Available));
}
