using static Stonewake.Game.City.CityBuildingManager;

namespace Stonewake.Game.City.Buildings;

public sealed class ScreenCityBuildingSchool : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.school;
    public override GameNotificationsManager.eNotificationType Badge => GameNotificationsManager.eNotificationType.E_HAVE_SPELL_POINTS;
}

public sealed class ScreenCityBuildingGatcha : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.gatcha;
    public override GameNotificationsManager.eNotificationType Badge => GameNotificationsManager.eNotificationType.E_HAVE_GATCHA;
}

public sealed class ScreenCityBuildingAcademyTraining : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.training;
}

public sealed class ScreenCityBuildingLandExpeditions : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.expeditions;
    public override double SecondsLeft => LandExpeditionsManager.Instance.GetEarliestExpeditionCompletionTime();

    public override bool HasNews => !PersistenceManager.Instance.UnlockedLandExpedtions
        || PersistenceManager.Instance.ShowNotifRefreshExpeditions
        || LandExpeditionsManager.Instance is { IsAnyExpeditionReady: true } or { AwaitsNextTrip: true };
}

public sealed class ScreenCityBuildingMagicalShop : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.magicalShop;
    public override GameNotificationsManager.eNotificationType Badge => GameNotificationsManager.eNotificationType.E_MAGICAL_SHOP;
    public override double SecondsLeft => isBuildingEnabled ? Math.Max(0, MagicalShopManager.Instance.SecondsToExpire) : 0;
    public override bool HasNews => !PersistenceManager.Instance.UnlockedMagicalShop;
}

public sealed class ScreenCityBuildingGuilds : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.guilds;
    public override GameNotificationsManager.eNotificationType Badge => GameNotificationsManager.eNotificationType.E_GUILDS_CHANGED;
}

public sealed class ScreenCityBuildingArena : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.arena;
    public override GameNotificationsManager.eNotificationType Badge => GameNotificationsManager.eNotificationType.E_HAVE_PVP_PENDING_REWARDS;
    public override bool HasNews => !PersistenceManager.Instance.UnlockedArena;
}

public sealed class ScreenCityBuildingQuest : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.quest;
    public override double SecondsLeft => ManagerQuests.getThis().AssignedMissionRemainingTime;
    public override bool HasNews => ManagerQuests.getThis().AssignedMissionEnded;
}

public sealed class ScreenCityBuildingMenagerie : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.menagerie;
}
