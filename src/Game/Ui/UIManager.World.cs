using Stonewake.Engine.Ui;
using Stonewake.Game.Battle.Scenes.Stage;

namespace Stonewake.Game.Ui;

/// <summary>Elements that hang over things of the scene: life bars, damage, effects.</summary>
public sealed partial class UIManager
{
    /// <param name="Height">Above the followed object, in the scene.</param>
    /// <param name="Rise">Above the point where that is seen.</param>
    private sealed record Follower(SceneObject? Followed, float Height, float Rise);

    private readonly Dictionary<SceneObject, Follower> mFollowers = [];
    private SceneObject? mWorldCanvas;

    /// <summary>Elements keep their own units: one is a unit of the interface.</summary>
    public void add2DElementToLayer(SceneObject element, SceneObject? followed, float yOffset, float absOffsetY)
    {
        mFollowers[element] = new Follower(followed, yOffset, absOffsetY);
        element.Node.SetParent(WorldCanvas().Node, keepWorld: false);
        ZephraUtils.SetLayer(element, Layers.Number("WorldUI"));
        update2DElement(element);
    }

    public void remove2DElementFromLayer(SceneObject element) => mFollowers.Remove(element);

    /// <summary>Puts the element where its object is seen now.</summary>
    public void update2DElement(SceneObject element)
    {
        var cameras = BattleCameraManager.SharedInstance;
        if (!mFollowers.TryGetValue(element, out var follower) || !follower.Followed.Exists() || cameras.SceneCam == null || cameras.SceneCamUI == null) return;
        var seen = cameras.SceneCam.WorldToViewport(follower.Followed.Node.Position + new Vector3(0, follower.Height, 0));
        element.Node.Position = cameras.SceneCamUI.ViewportToWorld(seen) + cameras.SceneCamUI.Node.Up * follower.Rise;
        element.Node.Rotation = cameras.SceneCamUI.Node.Rotation;
    }

    private SceneObject WorldCanvas()
    {
        if (mWorldCanvas.Exists()) return mWorldCanvas;
        mWorldCanvas = new SceneObject("CanvasE_NORMAL_CANVAS", rect: true) { Layer = Layers.Number("WorldUI") };
        World.Current.Scenes.Keep(mWorldCanvas);
        var canvas = mWorldCanvas.Add<UiCanvas>();
        var camera = BattleCameraManager.SharedInstance.SceneCamUI;
        (canvas.IsInWorld, canvas.Camera) = (true, camera);
        mWorldCanvas.Node.LocalScale = new Vector3((camera == null ? 5 : camera.OrthographicSize) * 2 / REFERENCE_RESOLUTION.Y);
        return mWorldCanvas;
    }
}
