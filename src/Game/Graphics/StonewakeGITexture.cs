namespace Stonewake.Game.Graphics;

/// <summary>Marks the root of an arena that is not called "Arena".</summary>
public sealed class StonewakeGITexture : Component
{
    public static SceneObject? FindArena()
    {
        var arena = ObjectSearch.Find("Arena");
        return arena != null ? arena : World.Current.ActiveScene.Roots.FirstOrDefault(static root => root.Get<StonewakeGITexture>() != null);
    }
}
