using Stonewake.Engine.Graphics;

namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Shows a living model: a tap lets it do something else, it greets now and then, and gets dizzy from being turned.</summary>
public abstract class Canvas3DAnimator : ICanvas3D
{
    private const string Idle = "ACTION_IDLE", Hello = "ACTION_FUNNY_IDLE", Dizzy = "ACTION_DIZZY", Victory = "ACTION_VICTORY";
    private const float LongestTap = 0.2f, SoonestHello = 6, LatestHello = 8;

    private readonly Dictionary<CreatureData, AnimatorManager> mModelsPreloaded = [];
    private SceneObject? mGOGroundPlane;
    private ICrono? mCrono, mHelloCrono;
    private int mCurrentAction;
    private bool mLastWasIdle;

    protected List<string> mActions { get; set; } = [];
    protected AnimatorManager? mAnimator { get; set; }
    protected Node? mAnimatorParent { get; private set; }
    protected string mQueuedAnimation { get; set; } = "";

    public abstract bool HasHelloAnimation { get; }
    public abstract bool HasDizzyAnimation { get; }
    public abstract bool IsNear { get; }

    private SceneObject? Model => mAnimator?.ModelRoot;
    private AETimeLineAction? Playing => ActionsManager.SharedInstance.GetCurrentPlayingAction(Model);

    /// <summary>At once, or as the first thing that the model does.</summary>
    public void playAnimationWhenLoaded(string name)
    {
        if (mAnimator is null) mQueuedAnimation = name;
        else __playAnimation(name);
    }

    /// <summary>Makes the model of another creature ahead, for <see cref="Preloaded"/>.</summary>
    public IEnumerator<Wait?> preload(CreatureData creature)
    {
        yield return null;
        var request = World.Current.Assets.LoadAsync<ObjectTemplate>(CharacterHelper.GetAnimatorCreaturePath(creature));
        while (!request.IsDone) yield return null;
        if (!mModelsPreloaded.ContainsKey(creature) && Make(creature) is { } made) mModelsPreloaded[creature] = made;
    }

    public void SetParent(Node? parent, bool worldPositionStays)
    {
        mAnimatorParent = parent;
        if (parent != null && Model.Exists(out var model)) model.Node.SetParent(parent, worldPositionStays);
    }

    public void SetBase(SceneObject? shown) => mGOBase = shown;
    public void changeToGhost() => mAnimator?.changeToGhost();

    protected AnimatorManager? Preloaded(CreatureData creature) => mModelsPreloaded.GetValueOrDefault(creature);

    protected static AnimatorManager? Make(CreatureData creature) =>
        CharacterHelper.CreateAnimatorManager(CharacterHelper.GetAnimatorCreaturePath(creature), createShadow: false, isPopupModel: true, creature.Element, addHeightModifier: false);

    protected override void __instantiateResources(ObjectTemplate stage)
    {
        mGOTemplate = stage.Create();
        mGOCam = mGOTemplate.GetBelow<ViewCamera>();
    }

    protected override void __setupLights()
    {
        if (mGOTemplate == null) return;
        foreach (var light in mGOTemplate.GetAllBelow<LightSource>()) light.LayerMask = Layers.Mask(mLayer);
    }

    protected override void __getBase() => mGOBase = Model;

    protected override void __destroy()
    {
        mActions = [];
        mAnimator?.destroy();
        mAnimator = null;
    }

    protected void __createGround()
    {
        if (mGOGroundPlane != null || Model == null) return;
        var platform = World.Current.Assets.Load<ObjectTemplate>("Scene/Props/Platform");
        if (platform != null) mGOGroundPlane = platform.Create(Model!.Node);
    }

    protected override void __update()
    {
        if (mActions.Count > 0 && Model != null)
        {
            if (WasTapped && (Playing?.m_kAssignedCharacterAction.m_strAssignedGameAction ?? Idle) == Idle) __playNextAnimation();
            if (Playing is null && !Greets() && !mLastWasIdle) __playIdleAnimation(clear: false);
        }
        mAnimator?.update();
    }

    /// <summary>Pressed and let go soon after, on the picture.</summary>
    private bool WasTapped
    {
        get
        {
            if (UIUtils.hasPressed()) mCrono ??= ICrono.newFixedCrono(LongestTap);
            var tapped = mCrono is not null && mGORenderTexture != null && UIUtils.getUntouchedUIGO() == mGORenderTexture;
            if (mCrono is { Finished: true } || tapped) mCrono = null;
            return tapped;
        }
    }

    /// <summary>True if the model has begun to greet or to reel.</summary>
    private bool Greets()
    {
        if (!Touch.Exists(out var touch)) return false;
        var begun = false;
        if (HasHelloAnimation)
        {
            if (touch.HasIntertia) mHelloCrono = null;
            else mHelloCrono ??= ICrono.newFixedCrono(NextHello());
            if (mHelloCrono is { Finished: true })
            {
                var length = __playHelloAnimation();
                begun = length > 0;
                mHelloCrono = ICrono.newFixedCrono(length * 0.001f + NextHello());
            }
        }
        if (!HasDizzyAnimation || !touch.IsDizzy) return begun;
        touch.stop();
        __playDizzyAnimation();
        return true;
    }

    private static float NextHello() => World.Current.Random.Range(SoonestHello, LatestHello);

    protected void __playAnimation(string name) => Play(name, clear: true);
    protected void __playDizzyAnimation() => Play(Dizzy, clear: true);
    protected void __playVictoryAnimation() => Play(Victory, clear: true);
    protected void __playIdleAnimation(bool clear) => Play(Idle, clear);

    protected void __playCurrentAnimation(bool clear)
    {
        if (mCurrentAction < mActions.Count) Play(mActions[mCurrentAction], clear);
    }

    protected void __playNextAnimation()
    {
        if (IsNear || mActions.Count == 0) return;
        mCurrentAction = (mCurrentAction + 1) % mActions.Count;
        __playCurrentAnimation(clear: true);
    }

    /// <summary>How long it takes, in milliseconds.</summary>
    protected float __playHelloAnimation()
    {
        if (IsNear || Model == null) return 0;
        Play(Hello, clear: true);
        return Playing is { } playing ? playing.m_kAssignedCharacterAction.m_iNeutralActionTimeMS : 0;
    }

    private void Play(string name, bool clear)
    {
        if (Model == null) return;
        if (clear && Model!.Get<AEEventsController>().Exists(out var controller)) controller.ClearActions();
        ActionsManager.SharedInstance.PlayAction(Model, null, name, false, 1, 0);
        mLastWasIdle = name == Idle;
    }
}
