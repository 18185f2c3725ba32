using static Stonewake.Game.Collection.CreatureHolder;

namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Shows a creature on a small stage inside a screen. Its model is loaded without a pause in the pictures.</summary>
public sealed class Canvas3DCreature : Canvas3DAnimator
{
    private const string Stages = "Scene/Canvas Objects/", Selection = "CharacterSelection", Welcome = "NewCreature";
    private const float FullTurn = 60, FacesViewer = 180;

    /// <summary>Of the picture's height, for somebody who is welcomed.</summary>
    private const float WelcomeShare = 0.68f;
    private const float Nearest = 2, Farthest = 8;

    /// <summary>Of the picture's height, for whoever stands alone on a screen. Tall ones have more.</summary>
    private const float LeastShare = 0.56f;

    /// <summary>Room above the place for those who hop with joy, of its height.</summary>
    private const float Headroom = 0.4f;

    private string mPrefab = "";
    private bool mPlayInitialAnimation, mInitialAngle, hasHeadroom;
    private Routine? loading;

    /// <summary>None once the model is there.</summary>
    private Func<IEnumerator<Wait?>>? awaited;

    public SceneObject? Prefab => mAnimator?.ModelRoot;

    private bool StandsAlone => mPrefab is "CharacterManagement" or "CharacterViewer";

    public override eToLoad Type => eToLoad.E_CREATURE;
    public override bool HasTactile => mAddTactile;
    public override bool AllowXRotation => true;
    public override bool AllowYRotation => false;
    public override float AutoRotateX => FullTurn;
    public override float InitialYAngle => Prefab.Exists(out var model) ? Angles.Of(model.Node.Rotation).Y : FacesViewer;
    public override bool HasHelloAnimation => false;
    public override bool HasDizzyAnimation => false;
    public override bool IsNear => false;

    public void configureScene(CreatureData creature, string name, int offset, eMode mode, bool withPlatform)
    {
        loading?.Stop();
        mPlayInitialAnimation = mode != eMode.E_CHARACTER_COLLECTION_DETAIL;
        mInitialAngle = mode == eMode.E_CHARACTER_SELECTION_POPUP;
        mPrefab = name;
        __destroy();
        mActions = [LivelyModel.Idle, LivelyModel.Hello, LivelyModel.Victory];
        awaited = () => Load(creature, offset, withPlatform);
        loading = Run(awaited());
    }

    /// <summary>Whoever was hidden before his model had come still gets it.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (awaited is null) return;
        loading?.Stop();
        loading = Run(awaited());
    }

    /// <summary>The stage alone.</summary>
    public void configureVoidScene(string name, int offset)
    {
        mPrefab = name;
        loading?.Stop();
        awaited = null;
        __destroy();
        __configureScene(offset, full: false);
        __setupLights();
        mState = eState.E_INITIALIZED;
    }

    /// <summary>Nobody is awaited any more either.</summary>
    public override void deallocate()
    {
        loading?.Stop();
        awaited = null;
        base.deallocate();
    }

    /// <summary>Another creature, if its model was made ahead.</summary>
    public void replace(CreatureData creature)
    {
        if (Preloaded(creature) is not { } other) return;
        mAnimator?.destroy();
        __reconfigureScene(other);
        SetParent(mAnimatorParent, false);
        ShowLargeEnough();
    }

    public void changeTactilleControllerGO(SceneObject turned)
    {
        if (Touch.Exists(out var touch)) touch.replace(turned);
    }

    public void changeTactilleControllerRotation(Vector3 angles)
    {
        if (Touch.Exists(out var touch)) touch.setRotation(angles);
    }

    protected override ObjectTemplate? __loadResources() => World.Current.Assets.Load<ObjectTemplate>($"{Stages}{mPrefab}/{mPrefab}");

    private IEnumerator<Wait?> Load(CreatureData creature, int offset, bool withPlatform)
    {
        var request = AddressablesManager.Instance.LoadAssetAsync<ObjectTemplate>(CharacterHelper.GetAnimatorCreaturePath(creature));
        while (!request.IsDone) yield return null;
        awaited = null;
        __configureScene(offset, full: false);
        if (CharacterHelper.CreateForCanvas(creature) is { } made) __reconfigureScene(made);
        // Nobody must wait for a model that isn't there.
        else mState = eState.E_INITIALIZED;
        if (mPrefab == Selection) __createGroundCutPlane();
        if (withPlatform) __createGround();
        SetParent(mAnimatorParent, false);
        __configCreatureCanvas3DExtractFX();
        if (mPrefab == Welcome) LookAtAllOfIt();
        else ShowLargeEnough();
        if (mPrefab == Welcome || StandsAlone) LeaveHeadroom();
    }

    /// <summary>The stand lifts a small creature closer to the viewer, who would have to bend down to it.</summary>
    private void ShowLargeEnough()
    {
        if (mAnimatorParent == null || !StandsAlone || !Camera.Exists(out var camera) || !Box.Exists(out var box)) return;
        mAnimatorParent.LocalScale = Vector3.One;
        var (place, height) = (box.WorldBounds.Centre, box.WorldBounds.Size.Y);
        var seen = Seen(camera, Vector3.Distance(camera.Node.Position, place)) / (hasHeadroom ? 1 + Headroom : 1);
        mAnimatorParent.LocalScale = new Vector3(MathF.Max(1, LeastShare * seen / height));
    }

    /// <summary>A small creature is as much of an event as a tall one: the viewer stands nearer, and its middle is the picture's.</summary>
    private void LookAtAllOfIt()
    {
        if (!Camera.Exists(out var camera) || !Box.Exists(out var box)) return;
        var size = Math.Max(box.WorldBounds.Size.Y, box.WorldBounds.Size.X);
        camera.Node.Position = box.WorldBounds.Centre - camera.Node.Forward * Math.Clamp(size / WelcomeShare / Seen(camera, 1), Nearest, Farthest);
    }

    /// <summary>The picture grows upwards; the creature stays as large as it was, and where it was.</summary>
    private void LeaveHeadroom()
    {
        if (hasHeadroom || !Camera.Exists(out var camera) || !RectTransformArea.Exists(out var quad) || !Box.Exists(out var box)) return;
        hasHeadroom = true;
        var distance = Vector3.Dot(box.WorldBounds.Centre - camera.Node.Position, camera.Node.Forward);
        camera.Node.Position += camera.Node.Up * (Seen(camera, distance) * Headroom / 2) - camera.Node.Forward * (distance * Headroom);
        quad.AnchorMax = new Vector2(1, 1 + Headroom);
        var picture = quad.Rect.Size * (World.Current.Window.Size.X / UIManager.REFERENCE_RESOLUTION.X);
        Show((int)picture.X, (int)picture.Y);
    }

    /// <summary>Around the model.</summary>
    private BoxShape? Box => (mAnimator?.Body).Exists(out var body) ? body.Get<BoxShape>() : null;

    /// <summary>The height of the picture so far away.</summary>
    private static float Seen(ViewCamera camera, float distance) => 2 * distance * MathF.Tan(camera.FieldOfView * MathF.PI / 360);

    private void __reconfigureScene(AnimatorManager made)
    {
        mAnimator = made;
        var root = made.ModelRoot!;
        var light = mGOTemplate == null ? null : mGOTemplate.FindChild("Light");
        CharacterHelper.PostCreateAnimator(root, isPopupModel: true, light == null ? null : light.Node);
        made.setPositionAndScale(1, mInitialAngle);
        if (root.Get<AEEventsController>().Exists(out var controller) && controller.ActionsData != null && root.FindChild("Model").Exists(out var body))
            body.Node.LocalPosition += new Vector3(0, controller.ActionsData.m_fModelDefaultHeight, 0);
        UIUtils.setLayer(root, mLayer);
        if (mQueuedAnimation != "") __playAnimation(mQueuedAnimation);
        else if (mPlayInitialAnimation) __playVictoryAnimation();
        else __playIdleAnimation(clear: false);
        mQueuedAnimation = "";
    }
}
