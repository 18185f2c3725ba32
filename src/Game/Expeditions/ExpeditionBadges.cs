using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Expeditions;

internal static class ExpeditionBadges
{
    /// <summary>A boat waits to be unloaded.</summary>
    [Badge(E_EXPEDITION_COLLECT)]
    private static BadgeSign Boats() => LandExpeditionsManager.Instance.GetEarliestExpeditionCompletionTime() == 0;
}
