namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Shows a living model, a creature or the avatar.</summary>
public abstract class Canvas3DAnimator : ICanvas3D
{
    private readonly Dictionary<CreatureData, AnimatorManager> mModelsPreloaded = [];
    private SceneObject? mGOGroundPlane, mGOGroundCutPlane;
    private LivelyModel? life;

    protected List<string> mActions
    {
        get => Life.mActions;
        set => Life.mActions = value;
    }

    protected AnimatorManager? mAnimator
    {
        get => Life.mAnimator;
        set => Life.mAnimator = value;
    }

    protected Node? mAnimatorParent { get; private set; }
    protected string mQueuedAnimation { get; set; } = "";

    public abstract bool HasHelloAnimation { get; }
    public abstract bool HasDizzyAnimation { get; }
    public abstract bool IsNear { get; }

    private LivelyModel Life => life ??= new LivelyModel { HasHelloAnimation = HasHelloAnimation, HasDizzyAnimation = HasDizzyAnimation };
    private SceneObject? Model => mAnimator?.ModelRoot;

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
        var request = AddressablesManager.Instance.LoadAssetAsync<ObjectTemplate>(CharacterHelper.GetAnimatorCreaturePath(creature));
        while (!request.IsDone) yield return null;
        if (mModelsPreloaded.ContainsKey(creature) || CharacterHelper.CreateForCanvas(creature) is not { } made) yield break;
        made.ModelRoot!.SetActive(false);
        mModelsPreloaded[creature] = made;
    }

    public void SetParent(Node? parent, bool worldPositionStays)
    {
        mAnimatorParent = parent;
        if (parent != null && Model.Exists(out var model)) model.Node.SetParent(parent, worldPositionStays);
    }

    public void SetBase(SceneObject? shown) => mGOBase = shown;
    public void changeToGhost() => mAnimator?.changeToGhost();

    /// <summary>Hands it over: from now on it is the shown model.</summary>
    protected AnimatorManager? Preloaded(CreatureData creature)
    {
        if (!mModelsPreloaded.Remove(creature, out var made)) return null;
        made.ModelRoot!.SetActive(true);
        return made;
    }

    protected override void OnDestroyed()
    {
        foreach (var made in mModelsPreloaded.Values) made.destroy();
        base.OnDestroyed();
    }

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
        if (mGOGroundCutPlane.Exists()) mGOGroundCutPlane.Destroy();
        // Both are still there in this frame, in which the next model may come.
        (mGOGroundPlane, mGOGroundCutPlane) = (null, null);
    }

    protected void __createGround() => StandOn(ref mGOGroundPlane, "Scene/Props/Platform");
    protected void __createGroundCutPlane() => StandOn(ref mGOGroundCutPlane, CharacterHelper.Plane);

    protected override void __update()
    {
        Life.IsNear = IsNear;
        Life.update(mGORenderTexture);
    }

    protected void __playAnimation(string name) => Life.play(name);
    protected void __playDizzyAnimation() => Life.play(LivelyModel.Dizzy);
    protected void __playVictoryAnimation() => Life.play(LivelyModel.Victory);
    protected void __playIdleAnimation(bool clear) => Life.play(LivelyModel.Idle, clear);
    protected void __playCurrentAnimation(bool clear) => Life.playCurrent(clear);
    protected void __playNextAnimation() => Life.playNext();
    protected float __playHelloAnimation() => Life.playHello();

    private void StandOn(ref SceneObject? ground, string path)
    {
        if (ground != null || Model == null) return;
        var template = World.Current.Assets.Load<ObjectTemplate>(path);
        if (template == null) return;
        ground = template.Create(Model!.Node);
        UIUtils.setLayer(ground, mLayer);
    }
}
