using static Stonewake.Game.City.CityBuildingManager;

namespace Stonewake.Game.City.Buildings;

public sealed class ScreenCityBuildingSchool : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.school;
}

public sealed class ScreenCityBuildingGatcha : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.gatcha;
}

public sealed class ScreenCityBuildingAcademyTraining : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.training;
}

public sealed class ScreenCityBuildingLandExpeditions : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.expeditions;
}

public sealed class ScreenCityBuildingMagicalShop : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.magicalShop;
}

public sealed class ScreenCityBuildingGuilds : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.guilds;
}

public sealed class ScreenCityBuildingArena : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.arena;
}

public sealed class ScreenCityBuildingQuest : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.quest;
}

public sealed class ScreenCityBuildingMenagerie : IScreenCityBuilding
{
    public override eBuildingType Type => eBuildingType.menagerie;
}
