using Stonewake.Engine.Ui;
using Stonewake.Game.Battle.Scenes.Stage;

namespace Stonewake.Game.Ui;

/// <summary>Elements that hang over things of the scene: life bars, damage, effects. They lie behind all screens.</summary>
public sealed partial class UIManager
{
    /// <param name="Height">Above the followed object, in the scene.</param>
    /// <param name="Rise">Above the point where that is seen, in units of the interface.</param>
    private sealed record Follower(SceneObject? Followed, float Height, float Rise);

    private readonly Dictionary<SceneObject, Follower> mFollowers = [];
    private SceneObject? mWorldCanvas;

    public void add2DElementToLayer(SceneObject element, SceneObject? followed, float yOffset, float absOffsetY)
    {
        mFollowers[element] = new Follower(followed, yOffset, absOffsetY);
        element.Node.SetParent(WorldCanvas().Node, keepWorld: false);
        update2DElement(element);
    }

    public void remove2DElementFromLayer(SceneObject element) => mFollowers.Remove(element);

    /// <summary>Puts the element where its object is seen now.</summary>
    public void update2DElement(SceneObject element)
    {
        var camera = BattleCameraManager.SharedInstance.SceneCam;
        if (!mFollowers.TryGetValue(element, out var follower) || !follower.Followed.Exists() || camera == null) return;
        var seen = camera.WorldToViewport(follower.Followed.Node.Position + new Vector3(0, follower.Height, 0));
        // Whole pixels keep letters sharp.
        var place = new Vector2(seen.X, seen.Y) * World.Current.Window.Size + new Vector2(0, follower.Rise * WorldCanvas().Node.LocalScale.Y);
        element.Node.Position = new Vector3(MathF.Round(place.X), MathF.Round(place.Y), 0);
    }

    private SceneObject WorldCanvas()
    {
        if (mWorldCanvas.Exists()) return mWorldCanvas;
        mWorldCanvas = new SceneObject("CanvasE_NORMAL_CANVAS", rect: true);
        World.Current.Scenes.Keep(mWorldCanvas);
        mWorldCanvas.Add<UiCanvas>().SortOrder = -1;
        return mWorldCanvas;
    }
}
