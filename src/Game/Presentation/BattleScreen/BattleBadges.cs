using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Presentation.BattleScreen;

internal static class BattleBadges
{
    /// <summary>Until the player has made a plan for the first time.</summary>
    [Badge(E_AUTOFOCUS_UNLOCKED)]
    private static BadgeSign Plans() => !PersistenceManager.Instance.UnlockedAutofocus;
}
