using Stonewake.Engine.Effects;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.City.Buildings;

/// <summary>A house of the town: it can be tapped, and shows whether it is open.</summary>
public abstract class IScreenCityBuilding : Component
{
    public enum eEnableType { E_ENABLED, E_DISABLED, E_NOT_CLICKABLE }

    /// <summary>A press that lasts longer, or moves further, is none of a house's business.</summary>
    private const double LongestTap = 0.2;
    private const float FurthestTap = 50;
    /// <summary>However long they take: on a slow machine nobody could tap otherwise.</summary>
    private const long ShortestFrames = 3;
    /// <summary>Rings around the pointer, in heights of the window.</summary>
    private const float RingWidth = 1 / 60f;
    private const int Rings = 2, Ways = 8;
    private const double HighlightTime = 0.3;
    /// <summary>The player sees it hop before he is inside.</summary>
    private const double HopTime = 0.17;
    private const string Signs = "Scene/Buildings/";

    /// <param name="Glow">The share of its own light: nobody has lit the lamps of a closed house.</param>
    /// <param name="Chalk">The share of pale stone: it sleeps, as all stones here do.</param>
    private readonly record struct Look(float Grey, float Saturation, float Brightness, float Glow, float Contrast = 1, float Chalk = 0);

    private const float Asleep = 0.45f;
    private static readonly Look Open = new(1, 1, 1, 1), Closed = new(0.44f, 0, 1, 0, Chalk: Asleep);
    private static readonly Look Tapped = new(1, 2, 1.5f, 1, 1.5f), TappedClosed = new(0.44f, 0, 1.5f, 1, 1.5f, Asleep);

    private readonly List<SceneObject> mIsland = [];
    private eEnableType mEnabled;
    private bool mInitialized, mCanExecute, isOnPlate;
    private Action<SceneObject>? mCallbackOnClick;
    private ViewCamera? mRenderCam;
    private string mLayer = "";
    private double? pressed, highlighted, enters;
    private HouseMotion? motion;
    private SceneObject? sign;
    private long pressedFrame;
    private Vector2 mTouchedPosition;

    public abstract CityBuildingManager.eBuildingType Type { get; }

    /// <summary>The time on its plate: mostly until something waits there.</summary>
    public virtual double SecondsLeft => 0;

    /// <summary>The template of what is seen over its name; empty for nothing.</summary>
    public virtual string Crown => "";

    /// <summary>The news of which its name tells.</summary>
    public virtual GameNotificationsManager.eNotificationType Badge => GameNotificationsManager.eNotificationType.NONE;

    /// <summary>Something waits there that no other badge tells of, such as the first visit.</summary>
    public virtual bool HasNews => false;

    /// <summary>It has news, or something lies there for the player. Its name and the house itself tell of it.</summary>
    public bool Waits =>
        isBuildingEnabled && (HasNews || Badge != GameNotificationsManager.eNotificationType.NONE && GameNotificationsManager.SignOf(Badge).Shown);

    /// <summary>The name over it is a part of the house.</summary>
    public RectNode? NamePlate { get; set; }

    /// <summary>What is seen over its name is, too: players reach for the treasure itself.</summary>
    public RectNode? ShownCrown { get; set; }

    /// <summary>The last release was a tap on this house.</summary>
    public bool Clicked { get; private set; }
    public bool isBuildingEnabled { get; private set; } = true;

    public eEnableType EnabledType
    {
        set
        {
            mEnabled = value;
            __enableRule();
        }
    }

    /// <summary>Adds land that belongs to it.</summary>
    public SceneObject Island { set => mIsland.Add(value); }

    public void configure(Action<SceneObject> onClick, ViewCamera camera, string layer)
    {
        mLayer = layer;
        if (mInitialized) return;
        (mInitialized, mCallbackOnClick, mRenderCam) = (true, onClick, camera);
        __enableRule();
        motion = Owner.Add<HouseMotion>();
        // The house itself shows that something waits there, without a globe.
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE,
            Owner, () => Waits, ShowSign, GameNotificationsManager.NotificationGlobeType.NONE);
        __start();
    }

    public void resetBuildingState()
    {
        if (mEnabled == eEnableType.E_NOT_CLICKABLE) mEnabled = eEnableType.E_ENABLED;
    }

    public void setBuildingEnabled(bool enabled)
    {
        isBuildingEnabled = enabled;
        var look = enabled ? Open : Closed;
        Paint(Owner, look);
        Heat(Owner, enabled);
        foreach (var island in mIsland)
        {
            if (island.Name.Contains("water", StringComparison.OrdinalIgnoreCase)) island.SetActive(enabled);
            Paint(island, look);
        }
    }

    /// <summary>Its colours come back: 0 is a closed house, 1 an open one.</summary>
    public void Awake(float share)
    {
        // A house that opens is brightest halfway.
        var shine = 0.7f * MathF.Sin(MathF.PI * share);
        Paint(Owner, new(float.Lerp(Closed.Grey, Open.Grey, share), float.Lerp(Closed.Saturation, Open.Saturation, share), 1 + shine, share,
            Chalk: Asleep * (1 - share)));
    }

    /// <summary>For pictures: a house of the town as nobody has opened it yet.</summary>
    public static void ShowClosed(SceneObject house)
    {
        Paint(house, Closed);
        Heat(house, false);
    }

    /// <summary>A chimney smokes where somebody is at home.</summary>
    private static void Heat(SceneObject house, bool isOpen)
    {
        foreach (var smoke in house.GetAllBelow<Emitter>()) smoke.Owner.SetActive(isOpen);
    }

    public void setBuildingClicked(bool obtained) => Paint(Owner, obtained ? Tapped : TappedClosed);

    /// <summary>Refreshes what lies over it.</summary>
    public virtual void refresh2D() { }

    protected virtual void __start() { }
    protected virtual void __update() { }
    protected virtual void __execute() => mCallbackOnClick?.Invoke(Owner);

    protected override void OnFrame()
    {
        if (!mInitialized || PopupManager.Instance.PopupsOpen
            || ScreenManager.Instance.exists(ScreenCityBuilding.NAME) && !ScreenManager.Instance.isOnTop(ScreenCityBuilding.NAME))
        {
            // Whoever comes back wants to be in the town.
            enters = null;
            return;
        }
        if (mRenderCam.Exists()) Watch(mRenderCam);
        __update();
        // When somebody begins to talk, the house that was tapped stays closed.
        if (TutorialDialog.Open.Exists(out var talk) && !talk.isDone) enters = null;
        if (enters is { } moment && World.Current.Clock.RealTime >= moment)
        {
            enters = null;
            __execute();
        }
        if (highlighted is not { } end || World.Current.Clock.RealTime < end) return;
        highlighted = null;
        setBuildingEnabled(isBuildingEnabled);
    }

    private void Watch(ViewCamera camera)
    {
        var now = World.Current.Clock.RealTime;
        var pointer = InputState.Current.Position;
        if (UIUtils.hasPressed() && UIUtils.getTouchesEnabledForCanvas3D())
        {
            Clicked = false;
            var isFree = PointerRouter.Current.Under == null;
            isOnPlate = HasSignAt(pointer);
            // What a name covers isn't meant.
            if (isFree && (isOnPlate || !(ScreenCityBuilding.Open.Exists(out var town) && town.HasSignAt(pointer)) && IsHit(camera, pointer)))
                (pressed, pressedFrame, mCanExecute, mTouchedPosition) = (now, World.Current.Clock.Frame, true, pointer);
        }
        if (motion.Exists()) motion.IsHeld = pressed is not null && mCanExecute;
        if (pressed is not { } since) return;
        if (MathF.Abs(pointer.X - mTouchedPosition.X) > FurthestTap || MathF.Abs(pointer.Y - mTouchedPosition.Y) > FurthestTap) mCanExecute = Clicked = false;
        // Its name is a button, on which a finger may rest.
        if (!isOnPlate && now - since >= LongestTap && World.Current.Clock.Frame - pressedFrame > ShortestFrames) (pressed, Clicked) = (null, false);
        else if (!InputState.Current.IsHeld)
        {
            pressed = null;
            Clicked = mEnabled == eEnableType.E_ENABLED && mCanExecute;
            __executeAction();
            if (Clicked) enters = now + HopTime;
        }
    }

    internal bool HasSignAt(Vector2 pointer) => IsOn(NamePlate, pointer) || IsOn(ShownCrown, pointer);

    private static bool IsOn(RectNode? plate, Vector2 pointer) => plate.Exists() && plate.Owner.ActiveInTree && plate.WorldRect.Contains(pointer);

    /// <summary>Where nothing stands, whoever presses between two posts or closely beside a far roof means those.</summary>
    private bool IsHit(ViewCamera camera, Vector2 pointer)
    {
        for (var i = 0; i <= Rings * Ways; i++)
        {
            // The pointer itself comes first, then one ring after the other.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Ways);
            var aside = new Vector2(sin, cos) * ((i + Ways - 1) / Ways * RingWidth * World.Current.Window.Size.Y);
            if (RayQuery.First(camera.ScreenRay(pointer + aside), camera.Far, Layers.Mask(mLayer)) is { } hit) return hit.Thing.Node.Parent == Node;
        }
        return false;
    }

    /// <summary>It jumps a little and lights up.</summary>
    private void __executeAction()
    {
        highlighted = World.Current.Clock.RealTime + HighlightTime;
        if (motion.Exists())
        {
            motion.IsHeld = false;
            if (Clicked && isBuildingEnabled) motion.Hop();
            else motion.Refuse();
        }
        if (mEnabled != eEnableType.E_NOT_CLICKABLE) setBuildingClicked(AvatarManager.Instance.isBuildingObtained(Type));
    }

    private void ShowSign(bool isShown)
    {
        if (!sign.Exists())
        {
            if (!isShown || !World.Current.Assets.Load<ObjectTemplate>(Signs + Owner.Name).Exists(out var template)) return;
            sign = template.Create(Node.Parent);
            UIUtils.setLayer(sign, mLayer);
            foreach (var emitter in sign.GetAllBelow<Emitter>()) emitter.Carries = true;
        }
        foreach (var emitter in sign.GetAllBelow<Emitter>())
            if (isShown) emitter.Play();
            else emitter.Stop();
    }

    private void __enableRule() => setBuildingEnabled(mEnabled != eEnableType.E_DISABLED && AvatarManager.Instance.isBuildingObtained(Type));

    private static void Paint(SceneObject thing, Look look)
    {
        foreach (var view in thing.GetAllBelow<MeshView>())
        {
            var initial = view.Owner.GetOrAdd<RendererInitialValues>();
            if (!view.Material.Exists(out var material)) continue;
            if (material.Has("_TintColor")) material.Set("_TintColor", initial.TintColor);
            if (material.Has("_EmissiveBehaviour")) material.Set("_EmissiveBehaviour", look.Glow * initial.Emissive);
            material.Set("_Color", new Colour(look.Grey, look.Grey, look.Grey, 1));
            material.Set("_SaturationVal", look.Saturation);
            if (material.Has("_BrightnessVal")) material.Set("_BrightnessVal", look.Brightness);
            if (material.Has("_ContrastVal")) material.Set("_ContrastVal", look.Contrast);
            if (material.Has("_Chalk")) material.Set("_Chalk", look.Chalk);
        }
        var updater = thing.GetOrAdd<StonewakeShadersUpdater>();
        updater.SetNeedToUpdateForced(false);
        // Its grey and its darkness come in the same frame.
        updater.UpdateShaders(true);
    }
}
