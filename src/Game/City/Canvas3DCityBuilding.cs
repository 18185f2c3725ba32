namespace Stonewake.Game.City;

/// <summary>The town behind its screen.</summary>
public sealed class Canvas3DCityBuilding : Canvas3DPlace
{
    protected override string SceneName => ScreenCityBuilding.NAME;
    public override eToLoad Type => eToLoad.E_CITY_BUILDING;
}
