namespace Stonewake.Game.City;

/// <summary>The ends of the town, beyond which it does not scroll.</summary>
public sealed class CityBuildingScene : Component
{
    [TemplateField] public Node? anchorLeft { get; set; }
    [TemplateField] public Node? anchorRight { get; set; }
}
