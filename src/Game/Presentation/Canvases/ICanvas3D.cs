using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.Canvases;

/// <summary>
/// Shows models inside a screen: a camera of its own draws them into a picture that lies on the canvas as "RenderQuad".
/// Whoever owns it waits until it is <see cref="Initialized"/> and then calls <see cref="configure"/>.
/// </summary>
public abstract class ICanvas3D : Component
{
    public enum eState { E_NO_INITIALIZED, E_INITIALIZING, E_INITIALIZED, E_CONFIGURED }
    public enum eToLoad { E_CITY_BUILDING, E_AVATAR, E_CREATURE, E_GATCHA, E_PARTICLES }

    private const float CameraDepth = 1000;

    private static readonly PerWorld<Vector2?> native = new();

    private PictureTarget? mRenderTexture;
    private (int Width, int Height) size;
    private Vector2 window;
    private bool followsWindow;

    protected SceneObject? mGOTemplate, mGOBase, mGORenderTexture, mGOTouchableTexture;
    protected ViewCamera? mGOCam;
    protected eState mState;
    protected bool mAddTactile = true, mUseNativeResolutionAsRT;
    protected string mLayer = "";

    /// <summary>Of the whole screen; the window's own where the screen needs no other.</summary>
    public static Vector2 NativeResolution { get => native.Value ?? World.Current.Window.Size; set => native.Value = value; }

    public SceneObject? Base => mGOBase;
    public ViewCamera? Camera => mGOCam;
    public string Layer => mLayer;
    public bool Initialized => mState == eState.E_INITIALIZED;
    public bool Loaded => mState == eState.E_CONFIGURED;
    public RectNode? RectTransformArea => mGORenderTexture == null ? null : mGORenderTexture.Node as RectNode;
    public bool AddTactile { set => mAddTactile = value; }

    public bool AutoRotationBlocked
    {
        set
        {
            if (Touch.Exists(out var touch)) touch.AutoRotationBlocked = value;
        }
    }

    protected TactileController? Touch => mGORenderTexture == null ? null : mGORenderTexture.Get<TactileController>();

    public abstract eToLoad Type { get; }
    public abstract bool HasTactile { get; }
    public abstract bool AllowXRotation { get; }
    public abstract bool AllowYRotation { get; }
    /// <summary>Half the seconds of a turn that it makes when left alone; 0 for none.</summary>
    public abstract float AutoRotateX { get; }
    public abstract float InitialYAngle { get; }

    /// <summary>The stage around the models, with a camera. None if there is nothing to show.</summary>
    protected abstract ObjectTemplate? __loadResources();
    protected abstract void __instantiateResources(ObjectTemplate stage);
    protected abstract void __setupLights();
    /// <summary>Asked every frame until there is something to show.</summary>
    protected abstract void __getBase();
    protected abstract void __destroy();
    protected abstract void __update();

    /// <param name="order">Where the picture lies among the other parts of the screen.</param>
    /// <param name="full">As fine as the interface is laid out, however small the screen is.</param>
    public void __configureScene(int order, bool full)
    {
        if (mState == eState.E_NO_INITIALIZED && HasStage())
        {
            mGORenderTexture = new SceneObject("RenderQuad", Node, rect: true) { Layer = Owner.Layer };
            var quad = (RectNode)mGORenderTexture.Node;
            (quad.AnchorMin, quad.AnchorMax, quad.SizeDelta, quad.AnchoredPosition) = (Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
            quad.SiblingIndex = order;
            mGORenderTexture.Add<TextureView>();
            mGORenderTexture.Add<AlphaGroup>().BlocksTouches = false;
            followsWindow = !full;
            var size = mUseNativeResolutionAsRT ? NativeResolution
                : quad.Rect.Size * (full ? 1 : World.Current.Window.Size.X / UIManager.REFERENCE_RESOLUTION.X);
            Show((int)size.X, (int)size.Y);
        }
        mState = eState.E_INITIALIZING;
    }

    /// <summary>A narrower strip in the middle takes the touches.</summary>
    public void enableTouchableRect(float width)
    {
        if (mGORenderTexture == null || !RectTransformArea.Exists(out var quad)) return;
        var half = width / quad.Rect.Width / 2;
        mGOTouchableTexture = new SceneObject("TouchableTexture", quad, rect: true) { Layer = Owner.Layer };
        var strip = (RectNode)mGOTouchableTexture.Node;
        (strip.AnchorMin, strip.AnchorMax, strip.SizeDelta, strip.AnchoredPosition) = (new Vector2(0.5f - half, 0),
            new Vector2(0.5f + half, 1), Vector2.Zero, Vector2.Zero);
        mGOTouchableTexture.Add<TouchArea>();
        mGOTouchableTexture.Add<AlphaGroup>().BlocksTouches = false;
    }

    /// <summary>Lets the popup or screen around it lift its picture to the front.</summary>
    protected void __configCreatureCanvas3DExtractFX() => CreatureCanvas3DExtractFX.GatherAbove(Owner);

    public void configure()
    {
        mState = eState.E_CONFIGURED;
        if (mGOBase != null) UIUtils.setLayer(mGOBase, mLayer);
        __setupLights();
        var hasStrip = mGOTouchableTexture != null;
        var surface = hasStrip ? mGOTouchableTexture : mGORenderTexture;
        if (surface == null || !HasTactile && !hasStrip) return;
        surface.Get<AlphaGroup>()!.BlocksTouches = true;
        if (HasTactile && !(hasStrip && surface.Get<TactileController>().Exists()))
            surface.GetOrAdd<TactileController>().configure(mGOBase, AllowXRotation, AllowYRotation, hasStrip ? 0 : AutoRotateX, InitialYAngle);
    }

    public virtual void deallocate()
    {
        if (mState != eState.E_NO_INITIALIZED) __destroy();
    }

    /// <summary>Its place has another size now.</summary>
    public void fit()
    {
        if (mRenderTexture == null || !RectTransformArea.Exists(out var quad)) return;
        var picture = quad.Rect.Size * (World.Current.Window.Size.X / UIManager.REFERENCE_RESOLUTION.X);
        Show((int)picture.X, (int)picture.Y);
    }

    public void recreateRenderTexture()
    {
        if (mRenderTexture != null) Show(size.Width, size.Height);
    }

    /// <summary>Makes the stage, or finds one that stands already.</summary>
    protected virtual bool HasStage()
    {
        if (!__loadResources().Exists(out var stage)) return false;
        __instantiateResources(stage);
        return true;
    }

    /// <summary>Instead of one that canvases share in turn.</summary>
    protected void UseLayer(string layer)
    {
        Canvas3DLayers.UnuseLayer(mLayer);
        mLayer = layer;
    }

    protected override void OnCreated() => mLayer = Canvas3DLayers.UnusedLayer();

    protected override void OnFrame()
    {
        if (mState == eState.E_INITIALIZING)
        {
            __getBase();
            if (mGOBase != null) mState = eState.E_INITIALIZED;
        }
        // What turns to the viewer asks the main camera, which has nothing else to look at outside of battles.
        if (mGOCam != null && Scene.Current is null) BattleCameraManager.SharedInstance.SetPositionAndRotation(mGOCam.Node.Position, mGOCam.Node.Rotation);
        // As fine as the window that the player has made larger.
        if (followsWindow && window != World.Current.Window.Size) fit();
        __update();
    }

    protected override void OnDestroyed()
    {
        if (mRenderTexture != null) mRenderTexture.Release();
        if (mGOTemplate != null) mGOTemplate.Destroy();
        if (mState is eState.E_INITIALIZED or eState.E_CONFIGURED) __destroy();
        if (mGORenderTexture != null) mGORenderTexture.Destroy();
        Canvas3DLayers.UnuseLayer(mLayer);
    }

    /// <summary>Draws into a new picture of this size.</summary>
    protected virtual void Show(int width, int height)
    {
        if (mGOCam == null || mGORenderTexture == null) return;
        if (mRenderTexture != null) mRenderTexture.Release();
        // Several points for one of the screen make smooth edges.
        var samples = GlobalConfiguration.ANTIALIAS_ENABLED && GlobalConfiguration.ANTIALIAS != 0 ? 2 : 1;
        (size, window) = ((width, height), World.Current.Window.Size);
        mRenderTexture = new PictureTarget(Math.Max(1, width) * samples, Math.Max(1, height) * samples);
        (mGOCam.Target, mGOCam.Depth, mGOCam.LayerMask) = (mRenderTexture, CameraDepth, Layers.Mask(mLayer));
        (mGOCam.Clear, mGOCam.Background) = (ClearMode.Colour, Colour.Clear);
        mGORenderTexture.Get<TextureView>()!.Texture = mRenderTexture;
    }
}
