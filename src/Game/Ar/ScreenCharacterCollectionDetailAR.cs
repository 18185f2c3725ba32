using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Ar.IARSurface;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Ar;

/// <summary>A creature in a place that the player has chosen, ready for a picture. Its parameter is the sku.</summary>
public sealed class ScreenCharacterCollectionDetailAR : IScreen
{
    public enum EDragState { E_DRAG_INIT, E_DRAG_MOVING, E_DRAG_FINISHED }

    private sealed class ARSurfaceTemplateListener(ScreenCharacterCollectionDetailAR source) : ARSurfaceTemplateListenerBase
    {
        public override void onBackPressed() => source.__back();
        public override void onARChangedState(eARSurfaceState state) => source.onChangeState(state);
    }

    private const string ARScene = "ARCreatureCollection";
    private const float c_fRotationSpeed = 500, c_fDragTimerInterval = 100, ContentScale = 0.1f, HopRoom = 1.1f;

    [Part("CollectionControls")] private SceneObject mGOCollectionControlsTab = null!;
    [Part("ButtonNavL")] private SceneObject mGOLeft = null!;
    [Part("ButtonNavR")] private SceneObject mGORight = null!;
    [Part("ButtonGroup")] private ElementTwins elementGroupInfo = null!;
    [Part("CreatureName")] private TextView mGOName = null!;

    private readonly DeltaTimer mDragTimer = new(usesTicks: false);
    private IARSurface mARSurfaceComponent = null!;
    private SceneRequest? mLoadSceneAsyncOp;
    private SceneObject? mGOCreatureAnchor, mGODepthCube, mGOModelShadows;
    private AnimatorManager? mAnimator;
    private EDragState eDragState = EDragState.E_DRAG_FINISHED;
    private bool mPlayAnimState;
    private float mLastX;
    private string mSku = "";

    public override string GetName() => "CharacterCollectionDetailAR";
    public override bool IsFullyLoaded => mLoadSceneAsyncOp is null;
    public override Action? BackCallback => mARSurfaceComponent.back;

    private static ARKitManager Kit => ARKitManager.SharedInstance;
    private CreatureData? Shown => CreatureManager.Instance.get(mSku);

    public SceneObject GetCollectionControls() => mGOCollectionControlsTab;
    public IARSurface Surface => mARSurfaceComponent;

    public override void configure(string parameters)
    {
        mARSurfaceComponent = Node.Make<IARSurface>("UI/Screens/ScreenARSurface");
        mARSurfaceComponent.SetListener(new ARSurfaceTemplateListener(this));
        mSku = parameters;
        if (Shown is null) return;
        mLoadSceneAsyncOp = World.Current.Scenes.AddAsync(ARScene);
        elementGroupInfo.Chosen += ShowOther;
        mARSurfaceComponent.setState(eARSurfaceState.INIT);
        ShowNeighbours();
    }

    public override void update()
    {
        // Whoever is leaving already must not be led back.
        if (mLoadSceneAsyncOp is { IsDone: true } && mARSurfaceComponent.getState() is not eARSurfaceState.FINISH) Begin();
        if (mARSurfaceComponent.getState() is eARSurfaceState.AR && Kit.GetSceneContentCamera().Exists(out var camera)
            && mAnimator is not null && (InputState.Current.IsHeld || InputState.Current.WentUp)) Touch(camera);
        if (Kit.GetARState() is ARKitManager.eARState.E_AR_SEARCHING_SURFACES or ARKitManager.eARState.E_AR_FINISH)
            mARSurfaceComponent.CanHideAffectedObjects(true);
        mAnimator?.update();
    }

    public void onChangeState(eARSurfaceState state)
    {
        if (state is eARSurfaceState.DETECTED_SURFACE or eARSurfaceState.AR) refreshData();
        if (state is eARSurfaceState.DETECTING_SURFACE) mARSurfaceComponent.CanHideAffectedObjects(true);
        UIUtils.setGOVisible(mGOCollectionControlsTab, state is eARSurfaceState.AR);
    }

    public override void translate()
    {
        if (Shown is { } creature) mARSurfaceComponent.Guest = mGOName.Text = TranslationsManager.Instance.get(creature.NameTID);
    }

    /// <summary>Makes the model anew.</summary>
    public void refreshData()
    {
        if (!mGOCreatureAnchor.Exists()) return;
        mPlayAnimState = false;
        if (Shown is not { } creature) return;
        mAnimator?.destroy();
        mAnimator = CharacterHelper.CreateAnimatorManager(creature, createShadow: true, isPopupModel: false);
        if (mAnimator is { } made && made.ModelRoot.Exists(out var model))
        {
            model.Node.SetParent(mGOCreatureAnchor.Node, keepWorld: false);
            if (mGODepthCube.Exists() && model.GetBelow<BoxShape>().Exists(out var box))
                mGODepthCube.Node.Place(new Vector3(box.Centre.X, -0.5f * box.Size.Y - 0.01f, box.Centre.Z),
                    Quaternion.Identity, box.Size * new Vector3(10, 1, 10));
            __reconfigureScene(model);
            if (model.GetBelow<BoxShape>().Exists(out var body))
                mARSurfaceComponent.FitZoom(body.WorldBounds.With(new Bounds(body.WorldBounds.Centre with { Y = HopRoom * body.WorldBounds.Max.Y }, default)));
        }
        translate();
        ShowNeighbours();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (mLoadSceneAsyncOp is not null || World.Current.Scenes.IsLoaded(ARScene)) Leave();
    }

    /// <summary>The screens below, and their places.</summary>
    private IEnumerable<SceneObject> Others =>
        Node.Parent!.Children.Select(static child => child.Owner)
            .Where(other => other != Owner && other.ActiveSelf && other.Get<UIBase>().Exists(out var open) && open.State is not eState.E_DISAPPEARING)
            .Concat(World.Current.Service<SceneViews>().Places.Select(static place => place.Node.Root.Owner));

    /// <summary>The stand is there.</summary>
    private void Begin()
    {
        mLoadSceneAsyncOp = null;
        if (!ObjectSearch.Find("Arena").Exists(out var arena)) return;
        (mGOCreatureAnchor, mGODepthCube, mGOModelShadows) = (arena.FindChild("Model/Anchor"),
            arena.FindChild("Model/DepthCube"), arena.FindChild("ModelShadows"));
        // Without the way through the detail's button, as when somebody tries this screen out.
        if (!Kit.CheckIfInitialised()) ARGameManager.SharedInstance.onPressedButtonAR();
        mARSurfaceComponent.setState(eARSurfaceState.DETECTING_SURFACE);
        Kit.SetAffectedARObjects([arena], ContentScale);
        Kit.SetHiddenARObjects([.. Others]);
        Kit.StartSurfaceDetection();
    }

    private void Touch(ViewCamera camera)
    {
        var input = InputState.Current;
        if (eDragState is EDragState.E_DRAG_MOVING)
            Kit.RotateAffectedARObjects(new Vector3(0, -c_fRotationSpeed * (input.Position.X - mLastX) / World.Current.Window.Size.X, 0),
                bFinalRotation: false);
        else if (eDragState is EDragState.E_DRAG_INIT && mDragTimer.IsFinished()) eDragState = EDragState.E_DRAG_MOVING;
        mLastX = input.Position.X;
        var isMet = PointerRouter.Current.Under == null
            && RayQuery.First(camera.ScreenRay(input.Position), camera.Far - camera.Near, Layers.Mask("Models")) is not null;
        if (isMet && input.WentUp && eDragState is not EDragState.E_DRAG_MOVING) Play();
        else if (isMet && input.IsHeld && eDragState is EDragState.E_DRAG_FINISHED)
        {
            eDragState = EDragState.E_DRAG_INIT;
            mDragTimer.Start(c_fDragTimerInterval, loop: false);
        }
        if (input.WentUp) eDragState = EDragState.E_DRAG_FINISHED;
    }

    private void Play()
    {
        var model = mAnimator!.ModelRoot;
        if (ActionsManager.SharedInstance.GetCurrentPlayingAction(model) is { } playing
            && playing.m_kAssignedCharacterAction.m_strAssignedGameAction != LivelyModel.Idle) return;
        if (model!.Get<AEEventsController>().Exists(out var controller)) controller.ClearActions();
        ActionsManager.SharedInstance.PlayAction(model, null, mPlayAnimState ? LivelyModel.Victory : LivelyModel.Hello, false, 1, 0);
        ActionsManager.SharedInstance.PlayAction(model, null, LivelyModel.Idle, false, 1, 0, onlyIfNothingIsPlaying: true);
        mPlayAnimState = !mPlayAnimState;
    }

    private void __reconfigureScene(SceneObject model)
    {
        CharacterHelper.PostCreateAnimator(model, isPopupModel: true);
        foreach (var modifier in model.GetAllBelow<CharacterHeightModifier>()) World.Current.DestroyNow(modifier);
        if (model.Get<AEEventsController>().Exists(out var controller) && controller.ActionsData.Exists(out var data)
            && model.FindChild("Model").Exists(out var body)) body.Node.LocalPosition += new Vector3(0, data.m_fModelDefaultHeight, 0);
        model.Node.Place(Vector3.Zero, Quaternion.Identity, Vector3.One);
        if (model.Get<AEDecorationsController>().Exists(out var decorations)) decorations.CreateDecorationsFromActionsData();
        UIUtils.setActive(mGOModelShadows, !ARServices.Instance.ShowsPlaces && GlobalConfiguration.SHADOW_TYPE != 0);
        ActionsManager.SharedInstance.PlayAction(model, null, LivelyModel.Idle, false, 1, 0);
    }

    private void ShowNeighbours()
    {
        mGOLeft.SetActive(NeighbourCreatures.Beside(mSku, -1) is not null);
        mGORight.SetActive(NeighbourCreatures.Beside(mSku, 1) is not null);
        if (Shown is { } creature) elementGroupInfo.Show(creature);
    }

    [Tap("ButtonNavL")] private void __prevPressed() => Turn(-1);
    [Tap("ButtonNavR")] private void __nextPressed() => Turn(1);

    private void Turn(int by)
    {
        if (IsFullyLoaded && NeighbourCreatures.Beside(mSku, by) is { } next) ShowOther(next);
    }

    private void ShowOther(string sku)
    {
        mSku = sku;
        refreshData();
    }

    [Tap("ButtonTakePhoto")] private void __takePhotoPressed() => ManagerGameFlow.getThis().changeState(E_PHOTO_MODE_PREVIEW, null, mSku);

    private void __back() => ManagerGameFlow.getThis().changeState(E_CREATURE_VIEWER, __backDone, mSku);

    private void __backDone()
    {
        Leave();
        close();
    }

    private void Leave()
    {
        mAnimator?.destroy();
        (mAnimator, mLoadSceneAsyncOp) = (null, null);
        ARGameManager.SharedInstance.UnInitialise();
        World.Current.Scenes.Close(ARScene);
    }
}
