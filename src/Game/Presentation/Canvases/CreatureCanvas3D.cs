namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Shows a creature, the avatar or any object of its owner. Its template has an "Area" for touches and an "Anchor" for the picture.</summary>
public sealed class CreatureCanvas3D : Component
{
    private const float FullTurn = 30, FacesViewer = 180;

    private readonly Dictionary<CreatureData, AnimatorManager> mModelsPreloaded = [];
    private readonly LivelyModel life = new() { HasHelloAnimation = true, HasDizzyAnimation = true };
    private SceneObject? mGroundPlane;

    [Part("Area")] private SceneObject mGOArea = null!;
    [Part("Anchor")] private SceneObject mGOAnchor = null!;

    public SceneObject? Area => mGOArea;
    public ViewCamera? Camera => Canvas.Exists(out var canvas) ? canvas.Camera : null;
    public bool TouchingArea => UIUtils.getUnderMouseUIGOs().Contains(mGOArea);

    public float AreaScale
    {
        set => mGOArea.Node.LocalScale = new Vector3(value, value, 0);
    }

    public bool AutoRotationBlocked
    {
        set
        {
            if (Touch.Exists(out var touch)) touch.AutoRotationBlocked = value;
        }
    }

    private AnimatorManager? mAnimator => life.mAnimator;
    private Canvas3D? Canvas => Get<Canvas3D>();
    private TactileController? Touch => mGOArea.Get<TactileController>();

    public void setUp(CreatureData _cd)
    {
        if (Make(_cd) is not { } made) return;
        life.mActions = [LivelyModel.Idle, LivelyModel.Hello, LivelyModel.Victory];
        Show(made);
    }

    /// <summary>The avatar as it would look.</summary>
    public void setUp(TAvatarData look)
    {
        if (CharacterHelper.CreateAvatarForCanvas(look) is not { } made) return;
        life.mActions = [LivelyModel.Idle, LivelyModel.Hello];
        Show(made, firstAction: LivelyModel.Idle);
        setCameraLocalPosition(new Vector3(0, 1.3f, -1.7f));
        setCameraLocalEulerAngles(new Vector3(12.35f, 0, 0));
    }

    /// <summary>Something that stands still and stays its owner's.</summary>
    public void setUp(SceneObject _goParent)
    {
        Attach(_goParent, turns: false, 0, 0);
        setCameraLocalPosition(new Vector3(0, 0.5f, -9));
        setCameraLocalEulerAngles(Vector3.Zero);
        Canvas!.setFieldOfView(25);
    }

    /// <summary>Makes a model ahead, for <see cref="replace"/>.</summary>
    public void preload(CreatureData _cd)
    {
        if (mModelsPreloaded.ContainsKey(_cd) || Make(_cd) is not { } made) return;
        made.ModelRoot!.SetActive(false);
        mModelsPreloaded[_cd] = made;
    }

    public void replace(CreatureData _cd)
    {
        if (!mModelsPreloaded.Remove(_cd, out var other)) return;
        var actions = life.mActions;
        unSetUp();
        other.ModelRoot!.SetActive(true);
        life.mActions = actions;
        Show(other, initialAngle: 0);
    }

    public void unSetUp()
    {
        life.mActions = [];
        life.mAnimator?.destroy();
        life.mAnimator = null;
        if (mGroundPlane.Exists()) mGroundPlane.Destroy();
        mGroundPlane = null;
    }

    public void playAnimation(string _animationName) => life.play(_animationName);
    public void setEyesColor(Colour colour) => mAnimator?.setEyesColor(colour);
    public void setSkinColor(Colour colour) => mAnimator?.setSkinColor(colour);
    public void setHairColor(Colour colour) => mAnimator?.setHairColor(colour);
    public void setSecondaryColor(Colour colour) => mAnimator?.setSecondaryColor(colour);
    public void showPart(AnimatorManager.ePartToShow _part) => mAnimator?.showPart(_part);
    public void changeToGhost() => mAnimator?.changeToGhost();

    public void front()
    {
        if (Touch.Exists(out var touch)) touch.front();
    }

    public void back45()
    {
        if (Touch.Exists(out var touch)) touch.back45();
    }

    public void center(Vector3 _localPosition, float _time)
    {
        if (Canvas.Exists(out var canvas)) canvas.center(_localPosition, _time);
    }

    public void setCameraLocalPosition(Vector3 _localPosition)
    {
        if (Canvas.Exists(out var canvas)) canvas.setCameraLocalPosition(_localPosition);
    }

    public void setCameraLocalEulerAngles(Vector3 _localEulerAngles)
    {
        if (Canvas.Exists(out var canvas)) canvas.setCameraLocalEulerAngles(_localEulerAngles);
    }

    protected override void OnFrame() => life.update(mGOArea);

    protected override void OnDestroyed()
    {
        unSetUp();
        foreach (var made in mModelsPreloaded.Values) made.destroy();
    }

    private static AnimatorManager? Make(CreatureData creature)
    {
        var made = CharacterHelper.CreateForCanvas(creature);
        if (made is null) return null;
        CharacterHelper.PostCreateAnimator(made.ModelRoot, isPopupModel: true);
        made.setPositionAndScale(1, gameplay: false);
        return made;
    }

    private void Show(AnimatorManager made, float initialAngle = FacesViewer, string firstAction = LivelyModel.Victory)
    {
        life.mAnimator = made;
        var ground = World.Current.Assets.Load<ObjectTemplate>(CharacterHelper.Plane);
        if (ground != null) mGroundPlane = ground.Create(made.ModelRoot!.Node);
        Attach(made.ModelRoot!, turns: true, FullTurn, initialAngle);
        life.play(firstAction);
    }

    private void Attach(SceneObject shown, bool turns, float autoRotate, float initialAngle)
    {
        var canvas = Owner.GetOrAdd<Canvas3D>();
        canvas.configure(mGOAnchor);
        canvas.attachModel(shown);
        UIUtils.setLayer(shown, canvas.Layer);
        mGOArea.GetOrAdd<TactileController>().configure(shown, turns, false, autoRotate, initialAngle);
        CreatureCanvas3DExtractFX.GatherAbove(Owner);
    }
}
