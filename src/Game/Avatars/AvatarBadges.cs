using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Avatars;

internal static class AvatarBadges
{
    [Badge(E_HAVE_SPELL_POINTS)]
    private static BadgeSign Knacks() => AvatarManager.Instance.SkillLevelUnlocked ? (int)PlayerProfile.Instance.getCurrency(Currency.eType.E_SPELL_POINTS) : 0;
}
