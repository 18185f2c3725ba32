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

    /// <summary>The dream of a day or a week has changed since the player looked at it.</summary>
    public static bool IsNew(DungeonContent.TRegion region) =>
        region.IsUnlocked
            && (region.IsDaily && !PersistenceManager.Instance.HeroicDailyMissions || region.IsWeekly && !PersistenceManager.Instance.HeroicWeeklyMissions);

    public static void See(DungeonContent.TRegion region)
    {
        var seen = PersistenceManager.Instance;
        if (region.Group == "GroupTwinTowers") seen.UnlockedToT = true;
        if (region.Group == "GroupInfiniteTower") seen.UnlockedToE = true;
        if (region.Group == "GroupAmberDungeon") seen.UnlockedAmberDungeon = true;
        if (region.Group == "GroupHeroicDungeon") seen.UnlockedHeroicIsland = true;
        if (region.IsDaily) seen.HeroicDailyMissions = true;
        if (region.IsWeekly) seen.HeroicWeeklyMissions = true;
    }
}
