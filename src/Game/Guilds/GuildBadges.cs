using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Guilds;

internal static class GuildBadges
{
    [Badge(E_GUILDS_CHANGED)]
    private static BadgeSign Hall() => ManagerGuilds.getThis().newPlayersInGuild() || ManagerGuilds.getThis().newRequests() || HasQuestRewards;

    [Badge(E_GUILD_QUESTS)] private static BadgeSign Quests() => HasQuestRewards;

    private static bool HasQuestRewards => ManagerGuilds.getThis().QuestInstances.Exists(static quest => quest.HasMissionsRewards || quest.HasPlaceReward);
}
