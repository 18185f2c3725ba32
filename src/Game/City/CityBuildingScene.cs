using Stonewake.Engine.Graphics;

namespace Stonewake.Game.City;

/// <summary>The ends of the town, beyond which it does not scroll. Life is slow in it.</summary>
public sealed class CityBuildingScene : Component
{
    [TemplateField] public Node? anchorLeft { get; set; }
    [TemplateField] public Node? anchorRight { get; set; }

    protected override void OnCreated() => World.Current.Service<RenderQuality>().IsLeisurely = true;

    protected override void OnDestroyed() => World.Current.Service<RenderQuality>().IsLeisurely = false;
}
