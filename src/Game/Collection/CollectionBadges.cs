using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Collection;

internal static class CollectionBadges
{
    [Badge(E_HAVE_NEW_CREATURES)]
    private static BadgeSign NewCreatures() => CreatureManager.Instance.Obtained.countNewCreatures();

    [Badge(E_NEW_SKIN)]
    private static BadgeSign NewSkins() => SkinsManager.Instance.IsThereNewSkin();
}
