using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>Carries elements that hang over things of the scene. The plain one lies behind all screens;
/// the others are drawn by a camera of their own into a picture on the normal layer, so that all of it can be zoomed at once.</summary>
internal sealed class SceneCanvas
{
    /// <param name="Height">Above the followed object, in the scene.</param>
    /// <param name="Rise">Above the point where that is seen, in units of the interface.</param>
    private sealed record Follower(SceneObject? Followed, float Height, float Rise);

    private const string Overlay = "CanvasOverlay";

    /// <summary>Far from everything that other cameras see.</summary>
    private static readonly Vector3 Place = new(0, -5000, 0);

    private readonly Dictionary<SceneObject, Follower> followers = [];
    private readonly SceneObject canvas;
    private readonly ViewCamera? camera;
    private readonly SceneObject? picture;
    private PictureTarget? target;
    private Vector2 window, size;
    private float zoom = 1;

    public SceneCanvas(UIManager.eUICanvas kind)
    {
        canvas = new SceneObject("Canvas" + kind, rect: true);
        World.Current.Scenes.Keep(canvas);
        var own = canvas.Add<UiCanvas>();
        if (kind == UIManager.eUICanvas.E_NORMAL_CANVAS)
        {
            own.SortOrder = -1;
            return;
        }
        own.IsInWorld = true;
        canvas.Layer = Layers.Number(Overlay);
        (canvas.Node.LocalScale, canvas.Node.Position) = (Vector3.One, Place);

        own.Camera = camera = new SceneObject("CanvasCamera" + (int)kind).Add<ViewCamera>();
        World.Current.Scenes.Keep(camera.Owner);
        (camera.Clear, camera.Background, camera.LayerMask) = (ClearMode.Colour, Colour.Clear, Layers.Mask(Overlay));
        camera.IsOrthographic = kind == UIManager.eUICanvas.E_ORTHO_OVER_TEXTURE_CANVAS;

        picture = new SceneObject("CanvasRenderTexture" + (int)kind, rect: true);
        picture.Add<TextureView>();
        var group = picture.Add<AlphaGroup>();
        group.Interactable = group.BlocksTouches = false;
        UIManager.Instance.addElementToLayer(picture, UIManager.eUILayer.E_NORMAL_UI, keepTransform: false);
        Fit();
    }

    public bool IsEmpty => followers.Count == 0;

    public float FieldOfView { set => camera!.FieldOfView = value; }

    /// <summary>Above 1 everything gets smaller.</summary>
    public float Zoom
    {
        set
        {
            zoom = value;
            camera!.OrthographicSize = size.Y / 2 * zoom;
        }
    }

    public void SetVisible(bool visible)
    {
        UIUtils.setAlpha(canvas, visible ? 1 : 0);
        UIUtils.setActive(picture, visible);
    }

    public void Add(SceneObject element, SceneObject? followed, float height, float rise)
    {
        followers[element] = new Follower(followed, height, rise);
        element.Node.SetParent(canvas.Node, keepWorld: false);
        if (camera.Exists()) UIUtils.setLayer(element, Overlay);
        Update(element);
    }

    public bool Remove(SceneObject element) => followers.Remove(element);

    /// <summary>Puts the element where its object is seen now.</summary>
    public void Update(SceneObject element)
    {
        var scene = BattleCameraManager.SharedInstance.Eye;
        if (!followers.TryGetValue(element, out var follower) || !follower.Followed.Exists() || scene == null) return;
        var seen = scene.WorldToViewport(follower.Followed.Node.Position + new Vector3(0, follower.Height, 0));
        var place = new Vector2(seen.X, seen.Y);
        if (camera.Exists())
        {
            if (window != World.Current.Window.Size) Fit();
            element.Node.LocalPosition = new Vector3((place - new Vector2(0.5f)) * size + new Vector2(0, follower.Rise), 0);
            return;
        }
        // Whole pixels keep letters sharp.
        place = place * World.Current.Window.Size + new Vector2(0, follower.Rise * UIManager.Instance.ARCanvasMultiplier * canvas.Node.LocalScale.Y);
        element.Node.Position = new Vector3(MathF.Round(place.X), MathF.Round(place.Y), 0);
    }

    /// <summary>The elements are left to their owners.</summary>
    public void Destroy()
    {
        if (picture.Exists())
        {
            UIManager.Instance.removeElementFromLayer(picture);
            picture.DestroyNow();
        }
        if (camera.Exists()) camera.Owner.DestroyNow();
        if (target.Exists()) target.Release();
        foreach (var element in canvas.Node.Children.ToArray())
            if (element.Owner.Exists()) element.SetParent(null, keepWorld: false);
        canvas.Destroy();
    }

    /// <summary>Canvas and picture are as large as the window, in units of the interface.</summary>
    private void Fit()
    {
        window = World.Current.Window.Size;
        size = window / MathF.Min(window.X / UIManager.REFERENCE_RESOLUTION.X, window.Y / UIManager.REFERENCE_RESOLUTION.Y);
        if (target.Exists()) target.Release();
        target = new PictureTarget((int)window.X, (int)window.Y);
        picture!.Get<TextureView>()!.Texture = camera!.Target = target;
        ((RectNode)canvas.Node).SizeDelta = ((RectNode)picture.Node).SizeDelta = size;
        (camera.OrthographicSize, camera.Far) = (size.Y / 2 * zoom, size.Y * 2);
        camera.Node.Position = Place - new Vector3(0, 0, size.Y / 2 / MathF.Tan(camera.FieldOfView * MathF.PI / 360));
    }
}
