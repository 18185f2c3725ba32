namespace Stonewake.Game.Avatars;

/// <summary>The avatar inside a screen, alive, as the player tries it on.</summary>
public sealed class Canvas3DAvatar : Canvas3DAnimator
{
    private const float FullTurn = 60, FacesViewer = 180;

    /// <summary>Where the camera sees the head alone. The neck goes on below the picture.</summary>
    private static readonly Vector3 HeadView = new(0, 1.96f, -2.95f);

    private readonly VisualFXManager mFXs = new();
    private Vector3? mCameraOriginalPos;
    private bool mNear;

    public override eToLoad Type => eToLoad.E_AVATAR;
    public override bool HasTactile => true;
    public override bool AllowXRotation => true;
    public override bool AllowYRotation => false;
    public override float AutoRotateX => FullTurn;
    public override float InitialYAngle => FacesViewer;
    public override bool HasHelloAnimation => true;
    public override bool HasDizzyAnimation => true;
    public override bool IsNear => mNear;

    /// <summary>Shows this look; called again after each change of a piece.</summary>
    public void configureScene(TAvatarData look, int offset)
    {
        __destroy();
        __configureScene(offset, full: false);
        mActions = [LivelyModel.Idle, LivelyModel.Hello];
        mAnimator = CharacterHelper.CreateAvatarForCanvas(look);
        if (mAnimator is null) return;
        var model = mAnimator.ModelRoot!;
        mCameraOriginalPos ??= mGOCam == null ? null : mGOCam.Node.LocalPosition;
        mAnimator.setPositionAndScale(1, gameplay: false);
        UIUtils.setLayer(model, mLayer);
        __playCurrentAnimation(clear: true);
        __configCreatureCanvas3DExtractFX();
        var light = mGOTemplate == null ? null : mGOTemplate.FindChild("Light");
        CharacterHelper.PostCreateAnimator(model, isPopupModel: true, light == null ? null : light.Node);
    }

    public void setEyesColor(Colour colour) => mAnimator?.setEyesColor(colour);
    public void setSkinColor(Colour colour) => mAnimator?.setSkinColor(colour);
    public void setHairColor(Colour colour) => mAnimator?.setHairColor(colour);
    public void setSecondaryColor(Colour colour) => mAnimator?.setSecondaryColor(colour);
    public void showPart(AnimatorManager.ePartToShow part) => mAnimator?.showPart(part);

    public void front()
    {
        if (Touch.Exists(out var touch)) touch.front();
    }

    public void back45()
    {
        if (Touch.Exists(out var touch)) touch.back45();
    }

    /// <summary>Goes up to the face, which keeps still meanwhile.</summary>
    public void near(float time)
    {
        __playIdleAnimation(clear: true);
        center(HeadView, time);
        mNear = true;
    }

    public void initPos(float time)
    {
        if (mCameraOriginalPos is { } start) center(start, time);
        mNear = false;
    }

    public void center(Vector3 localPosition, float time)
    {
        if (mGOCam == null) return;
        mFXs.clear();
        mFXs.addMovement(mGOCam.Owner, time, 0, IEaseFunction.eType.E_LINEAL, false, false, localPosition, local: true);
    }

    protected override ObjectTemplate? __loadResources() => World.Current.Assets.Load<ObjectTemplate>("Scene/Canvas Objects/Avatar/Avatar");

    protected override void __update()
    {
        mFXs.update();
        base.__update();
    }
}
