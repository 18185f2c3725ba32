namespace Stonewake.Game.City;

/// <summary>The houses of the town.</summary>
public sealed class CityBuildingManager
{
    /// <summary>The names are those of the tables.</summary>
    public enum eBuildingType { training, arena, gatcha, guilds, hard, menagerie, quest, magicalShop, school, soft, expeditions, E_NONE }
}
