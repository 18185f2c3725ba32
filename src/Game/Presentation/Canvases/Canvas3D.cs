namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Shows one model with a camera and a light of its own, without a stage. It is attached, and stays its owner's.</summary>
public sealed class Canvas3D : ICanvas3D
{
    /// <summary>Models that share a layer stand so far apart that no camera sees two.</summary>
    private const float DISTANCE = 15;

    private static readonly Vector3 CameraPlace = new(0, 2.12f, -3.4f), CameraAngles = new(25, 0, 0), LightAngles = new(7.2f, 317.3f, 180);

    private static readonly PerWorld<List<bool>> slots = new(static () => []);

    private readonly VisualFXManager mFXs = new();
    private SceneObject? mGOModel;
    private int mCameraID = -1;
    private float mOriginalFOV;

    public SceneObject? RenderTexture => mGORenderTexture;

    /// <summary>Hides the picture, and with it a building of the town.</summary>
    public bool Enabled { get; set; } = true;

    public override eToLoad Type => eToLoad.E_CREATURE;
    public override bool HasTactile => false;
    public override bool AllowXRotation => false;
    public override bool AllowYRotation => false;
    public override float AutoRotateX => 0;
    public override float InitialYAngle => 0;

    private Vector3 Slot => new(mCameraID * DISTANCE, 0, 0);

    /// <param name="anchor">Where the picture lies on the screen.</param>
    public void configure(SceneObject? anchor)
    {
        if (mCameraID < 0)
        {
            TakeSlot();
            __configureScene(0, full: true);
            __setupLights();
            scaleTexture(1);
        }
        if (anchor != null && RectTransformArea.Exists(out var quad)) quad.LocalPosition = anchor.Node.LocalPosition;
    }

    public void attachModel(SceneObject model)
    {
        mGOModel = model;
        model.Node.LocalPosition = Slot;
        if (model.Get<AEEventsController>().Exists(out var controller) && model.FindChild("Model").Exists(out var body))
            body.Node.LocalPosition += new Vector3(0, controller.ActionsData.m_fModelDefaultHeight, 0);
    }

    /// <summary>A part of the picture, as fine as before.</summary>
    public void scaleTexture(float scale)
    {
        if (mGOCam == null || !RectTransformArea.Exists(out var quad)) return;
        mGOCam.FieldOfView = mOriginalFOV * scale;
        var size = UIManager.REFERENCE_RESOLUTION * scale;
        (quad.AnchorMin, quad.AnchorMax, quad.SizeDelta) = (new Vector2(0.5f), new Vector2(0.5f), size);
        Show((int)size.X, (int)size.Y);
    }

    public void setCameraLocalPosition(Vector3 position)
    {
        if (mGOCam != null) mGOCam.Node.LocalPosition = Slot + position;
    }

    public void setCameraLocalEulerAngles(Vector3 angles)
    {
        if (mGOCam != null) mGOCam.Node.LocalAngles = angles;
    }

    public void setFieldOfView(float angle)
    {
        if (mGOCam != null) mGOCam.FieldOfView = mOriginalFOV = angle;
    }

    /// <summary>Moves the camera over there.</summary>
    public void center(Vector3 localPosition, float time)
    {
        if (mGOCam != null)
            mFXs.addMovement(mGOCam.Owner, time, 0, IEaseFunction.eType.E_LINEAL, false, false, mGOCam.Node.LocalPosition, localPosition, local: true);
    }

    public void reindexElements(int offset)
    {
        if (RectTransformArea.Exists(out var quad)) quad.SiblingIndex += offset;
    }

    protected override bool HasStage()
    {
        mGOTemplate = new SceneObject("Canvas");
        mGOCam = new SceneObject("Camera", mGOTemplate.Node).Add<ViewCamera>();
        mOriginalFOV = mGOCam.FieldOfView;
        setCameraLocalPosition(CameraPlace);
        setCameraLocalEulerAngles(CameraAngles);
        var light = new SceneObject("PopupLightCanvas", mGOTemplate.Node).Add<LightSource>();
        light.CastsShadows = false;
        light.Node.LocalAngles = LightAngles;
        return true;
    }

    protected override ObjectTemplate? __loadResources() => null;
    protected override void __instantiateResources(ObjectTemplate stage) { }

    protected override void __setupLights()
    {
        if (mGOTemplate.Exists(out var stage)) stage.GetBelow<LightSource>()!.LayerMask = Layers.Mask(mLayer);
    }

    protected override void __getBase() => mGOBase = mGOModel;
    protected override void __destroy() => mGOModel = null;

    protected override void __update()
    {
        mFXs.update();
        if (mGORenderTexture != null && mGORenderTexture.ActiveSelf != Enabled) mGORenderTexture.SetActive(Enabled);
    }

    protected override void OnDestroyed()
    {
        if (mCameraID >= 0) slots.Value[mCameraID] = false;
        base.OnDestroyed();
    }

    private void TakeSlot()
    {
        var used = slots.Value;
        mCameraID = used.IndexOf(false);
        if (mCameraID >= 0) used[mCameraID] = true;
        else
        {
            mCameraID = used.Count;
            used.Add(true);
        }
    }
}
