using static Stonewake.Game.City.CityBuildingManager;

namespace Stonewake.Game.City;

/// <summary>The town's picture, as the player is about to see it.</summary>
public sealed class TownPicture : Component
{
    protected override void OnEnabled()
    {
        foreach (var type in Enum.GetValues<eBuildingType>())
            if (Owner.FindBelow(type.ToString()).Exists(out var closed)) closed.SetActive(!AvatarManager.Instance.isBuildingObtained(type));
    }
}
