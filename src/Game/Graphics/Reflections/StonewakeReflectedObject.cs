namespace Stonewake.Game.Graphics.Reflections;

/// <summary>Scenery that shiny floors mirror; fighters always are.</summary>
public sealed class StonewakeReflectedObject : Component
{
    protected override void OnCreated() => UIUtils.setLayer(Owner, "Scene Reflections");
}
