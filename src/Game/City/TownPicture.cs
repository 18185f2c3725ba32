using static Stonewake.Game.City.CityBuildingManager;

namespace Stonewake.Game.City;

/// <summary>The town's picture, in the light in which the player sees it.</summary>
public sealed class TownPicture : Component
{
    [Part("Dawn")] private SceneObject dawn = null!;

    protected override void OnEnabled()
    {
        dawn.SetActive(ScreenManager.Instance.exists("Splash"));
        foreach (var type in Enum.GetValues<eBuildingType>())
            if (Owner.FindBelow(type.ToString()).Exists(out var closed)) closed.SetActive(!AvatarManager.Instance.isBuildingObtained(type));
    }
}
