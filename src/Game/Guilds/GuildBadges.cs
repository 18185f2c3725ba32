using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Guilds;

internal static class GuildBadges
{
    /// <summary>A refusal is news until it has been read there, and so is the hall itself until the first visit.</summary>
    [Badge(E_GUILDS_CHANGED)]
    private static BadgeSign Hall() =>
        ManagerGuilds.getThis().newPlayersInGuild() || ManagerGuilds.getThis().newRequests()
            || ManagerGuilds.getThis().hasRequests(ManagerGuilds.eRequestStatus.REJECTED) || HasQuestRewards || HasRaidNews
            || ManagerGuilds.getThis().IsInitialized && ManagerGuilds.getThis().UserGuildId.Length == 0 && !PersistenceManager.Instance.UnlockedGuilds
                && AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.guilds);

    [Badge(E_GUILD_QUESTS)] private static BadgeSign Quests() => HasQuestRewards || ManagerGuilds.getThis().newQuests();

    /// <summary>One has begun, or pays, or has filled a trunk.</summary>
    [Badge(E_GUILD_RAIDS)] private static BadgeSign Raids() => HasRaidNews;

    /// <summary>The trunk stands in the hall of a guild.</summary>
    private static bool HasRaidNews => RaidsManager.Instance.hasNewRaids() || RaidsManager.Instance.hasFinishedRaids()
        || RaidsManager.Instance.PendingReward is not null
        || ManagerGuilds.getThis().UserGuildId.Length > 0 && ScreenGuildsChestContainer.CanOpen;

    private static bool HasQuestRewards => ManagerGuilds.getThis().hasCurrentRewards() || ManagerGuilds.getThis().hasExpiredRewards();
}
