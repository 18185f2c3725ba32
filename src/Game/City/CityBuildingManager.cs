using static Stonewake.Game.City.CityBuildingManager.eBuildingType;

namespace Stonewake.Game.City;

/// <summary>The houses of the town.</summary>
public sealed partial class CityBuildingManager
{
    /// <summary>The names are those of the tables.</summary>
    public enum eBuildingType { training, arena, gatcha, guilds, hard, menagerie, quest, magicalShop, school, soft, expeditions, E_NONE }

    /// <summary>The id of a house's name or of what is said about it.</summary>
    public static string TID(eBuildingType type, bool description) => Stem(type) + (description ? "_DESC" : "_TITLE");

    public static string? BuildingEnumToStr(eBuildingType type) => type is >= training and < E_NONE ? type.ToString() : null;

    /// <summary>The ferry has another name in the tables.</summary>
    public static eBuildingType BuildingStrToEnum(string name) =>
        name == "trading" ? expeditions
            : Enum.TryParse<eBuildingType>(name, out var type) && type is not (expeditions or E_NONE) && type.ToString() == name ? type
            : E_NONE;

    private static string Stem(eBuildingType type) => type switch
    {
        training => "TID_CITY_ACADEMY_TRAINING",
        arena => "TID_CITY_ARENA",
        gatcha => "TID_CITY_GATCHA",
        guilds => "TID_CITY_GUILDS",
        hard => "TID_CITY_HARD_CURRENCY",
        menagerie => "TID_CITY_MENAGERIE",
        quest => "TID_CITY_QUEST",
        magicalShop => "TID_CITY_MAGICAL_SHOP",
        school => "TID_CITY_SCHOOL",
        soft => "TID_CITY_SOFT_CURRENCY",
        expeditions => "TID_CITY_LAND_EXPEDITIONS",
        _ => "",
    };
}
