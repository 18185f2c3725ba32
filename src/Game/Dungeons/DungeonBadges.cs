using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Dungeons;

internal static class DungeonBadges
{
    private static readonly string[] Groups = ["GroupTwinTowers", "GroupInfiniteTower", "GroupAmberDungeon", "GroupHeroicDungeon"];

    /// <summary>The player has not yet looked at a place that is open.</summary>
    [Badge(E_HAVE_SD_NOTIFICATIONS)]
    private static BadgeSign NewPlaces() => Array.Exists(Groups, static group => AvatarManager.Instance.IsFeatureObtained(group) && IsNew(group));

    public static bool IsNew(string group)
    {
        var seen = PersistenceManager.Instance;
        return group switch
        {
            "GroupTwinTowers" => !seen.UnlockedToT,
            "GroupInfiniteTower" => !seen.UnlockedToE,
            "GroupAmberDungeon" => !seen.UnlockedAmberDungeon,
            "GroupHeroicDungeon" => !(seen.UnlockedHeroicIsland && seen.HeroicDailyMissions && seen.HeroicWeeklyMissions),
            _ => false,
        };
    }
}
