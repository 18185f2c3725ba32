using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Dungeons;

internal static class DungeonBadges
{
    /// <summary>The player has not yet looked at a place that is open.</summary>
    [Badge(E_HAVE_SD_NOTIFICATIONS)]
    private static BadgeSign NewPlaces()
    {
        var seen = PersistenceManager.Instance;
        return IsOpen("GroupTwinTowers") && !seen.UnlockedToT || IsOpen("GroupInfiniteTower") && !seen.UnlockedToE || IsOpen("GroupAmberDungeon") && !seen.UnlockedAmberDungeon
            || IsOpen("GroupHeroicDungeon") && !(seen.UnlockedHeroicIsland && seen.HeroicDailyMissions && seen.HeroicWeeklyMissions);

        static bool IsOpen(string group) => AvatarManager.Instance.IsFeatureObtained(group);
    }
}
