namespace Stonewake.Game.Ar;

/// <summary>Finds a surface for things of the game, puts them there, and puts everything back afterwards.</summary>
public sealed class ARKitManager : Component
{
    public enum eARState { E_AR_SEARCHING_SURFACES, E_AR_SELECTING_ZOOM, E_AR_PLAYING, E_AR_FINISH, E_AR_UNKNOWN }

    public sealed class ARConfig
    {
        private int m_iARHitLayerMask = -1;

        public string m_strARConnectionTemplate { get; init; } = "";
        public string m_strARTrackingCameraTemplate { get; init; } = "";
        public string m_strARContentCameraTemplate { get; init; } = "";
        public string m_strSceneContentObject { get; init; } = "";
        public string m_strSurfaceBaseTemplate { get; init; } = "";
        public string m_strSurfaceSelectorTemplate { get; init; } = "";
        public string m_strARHitLayer { get; init; } = "";
        public string m_strAndroidARSessionConfigPath { get; init; } = "";
        public string m_strAndroidARBackgroundMaterialPath { get; init; } = "";

        public int GetLayerMask() => m_iARHitLayerMask == -1 ? m_iARHitLayerMask = 1 << Layers.Number(m_strARHitLayer) : m_iARHitLayerMask;
    }

    /// <summary>Something that stands on the surface, and where it stood before.</summary>
    private sealed record ARAffectedObject(SceneObject m_kObjectGO, Vector3 m_kOriginalOffsetPos, Quaternion m_kOriginalOffsetRot);

    public class ARKitListenerBase
    {
        public virtual void onCameraPermissionGranted(bool granted) { }
        public virtual void onARIsAvailableResult(bool available) { }
        public virtual void onARIsInstalledResult(bool installed) { }
    }

    private sealed class PermissionsListener(ARKitManager owner) : PermissionsManager.PermissionsListenerBase
    {
        public override void onAndroidPermissionResult(string permission, PermissionsManager.EPermissionStatus status)
        {
            if (permission == PermissionsManager.ANDROID_CAMERA_PERMISSION)
                owner.ProcessWithGrantedCamera(status is PermissionsManager.EPermissionStatus.E_PERMISSION_GRANTED);
        }

        public override void onIOSPermissionResult(PermissionsManager.EIOSPermission permission, PermissionsManager.EPermissionStatus status)
        {
            if (permission == PermissionsManager.EIOSPermission.Camera && status is PermissionsManager.EPermissionStatus.E_PERMISSION_GRANTED
                or PermissionsManager.EPermissionStatus.E_PERMISSION_DENIED or PermissionsManager.EPermissionStatus.E_PERMISSION_RESTRICTED)
                owner.ProcessWithGrantedCamera(status is PermissionsManager.EPermissionStatus.E_PERMISSION_GRANTED);
        }
    }

    public const float c_fDefaultAffectedARObjectsScale = 0.1f;

    private const string Device = "ARCoreDevice";
    private const float MarkerStep = 0.25f;

    private ARKitListenerBase? m_pARKitListener;
    private List<ARAffectedObject> m_kAffectedARObjects = [];
    private PermissionsListener? m_kPermissionsListener;
    private SceneObject? m_kARKitGO, m_kARKitSurfaceSelector, m_kARKitTrackingCameraGO, m_kARKitContentCameraGO, m_kSceneContentObject;
    private ARKitContentScaleManager? m_kContentScalerManager;
    private ViewCamera? m_kSceneContentCamera, m_kSceneContentCameraUI, m_kARKitTrackingCamera;
    private ARKitAnchorManager? m_kARAnchorManager;
    private List<SceneObject>? m_kHiddenARObjects, m_kToShowARObjects;
    private float m_fAffectedARObjectsScale = c_fDefaultAffectedARObjectsScale;
    private ARConfig m_kARConfig = new();
    private eARState m_eARState = eARState.E_AR_UNKNOWN;
    private bool m_bSurfaceSelectorWasMoving, m_bARSurfacesFound, m_bNeedToInstallARApk, m_bInitialised;
    private Vector3 m_bSurfaceSelectorHitPoint;

    public static ARKitManager SharedInstance => GameContext.SharedInstance.AddMainComponent<ARKitManager>();

    public ARSession? Session { get; private set; }
    public ARKitCameraScaler? CameraScaler { get; private set; }

    /// <summary>What lies behind the content is there.</summary>
    public bool IsBackgroundReady =>
        !m_kARKitTrackingCameraGO.Exists() || !m_kARKitTrackingCameraGO.GetBelow<ARBackground>().Exists(out var behind) || behind.IsReady;

    public bool CheckIfInitialised() => m_bInitialised;
    public void SetARKitListener(ARKitListenerBase? listener) => m_pARKitListener = listener;
    public bool AreARSurfacesFound() => m_bARSurfacesFound;
    public bool IsPossibleARPivotSet() => m_bSurfaceSelectorWasMoving;
    public eARState GetARState() => m_eARState;
    public ViewCamera? GetTrackingCamera() => m_kARKitTrackingCamera;
    public SceneObject? GetSceneContentObject() => m_kSceneContentObject;
    public ViewCamera? GetSceneContentCamera() => m_kSceneContentCamera;
    public ViewCamera? GetSceneContentCameraUI() => m_kSceneContentCameraUI;
    public float GetAffectedARObjectsScale() => m_fAffectedARObjectsScale;
    public float GetARContentScale() => m_kContentScalerManager.Exists() ? m_kContentScalerManager.ContentScale : 1;

    public void Initialise(ARConfig config)
    {
        if (!m_bInitialised)
        {
            PermissionsManager.SharedInstance.AddPermissionsListener(m_kPermissionsListener = new PermissionsListener(this));
            m_kARConfig = config;
            m_kARKitGO = new SceneObject("ARKitManager");
            World.Current.Scenes.Keep(m_kARKitGO);
            m_kARKitSurfaceSelector = Make(config.m_strSurfaceSelectorTemplate);
            ZephraUtils.SetLayer(m_kARKitSurfaceSelector, Layers.Number(config.m_strARHitLayer));
            UIUtils.setActive(m_kARKitSurfaceSelector, false);
            m_bInitialised = true;
        }
        m_kARAnchorManager ??= new ARKitAnchorManager(config.m_strSurfaceBaseTemplate, config.m_strARHitLayer);
    }

    public IEnumerator<Wait?> CheckARIsAvailable()
    {
        bool available;
        while (IsChecking()) yield return null;
        try
        {
            var answer = ARServices.Instance.Availability;
            m_bNeedToInstallARApk = answer is ARServices.eAvailability.E_SUPPORTED_NOT_INSTALLED;
            available = answer >= ARServices.eAvailability.E_SUPPORTED_NOT_INSTALLED;
        }
        catch (PlatformNotSupportedException)
        {
            (m_bNeedToInstallARApk, available) = (true, false);
        }
        m_pARKitListener?.onARIsAvailableResult(available);
        yield return null;

        static bool IsChecking()
        {
            try { return ARServices.Instance.Availability is ARServices.eAvailability.E_CHECKING; }
            catch (PlatformNotSupportedException) { return false; }
        }
    }

    public IEnumerator<Wait?> RequestARInstallation()
    {
        if (m_bNeedToInstallARApk)
        {
            var installing = Install();
            while (!installing.IsCompleted) yield return null;
            m_bNeedToInstallARApk = !(installing.IsCompletedSuccessfully && installing.Result);
        }
        m_pARKitListener?.onARIsInstalledResult(!m_bNeedToInstallARApk);
        yield return null;

        static async Task<bool> Install() => await ARServices.Instance.Install();
    }

    public void ProcessWithGrantedCamera(bool granted) => m_pARKitListener?.onCameraPermissionGranted(granted);

    public void StartSurfaceDetection()
    {
        if (!m_bInitialised) return;
        if (!m_kARKitTrackingCameraGO.Exists()) MakeTrackingCamera();
        if (!m_kARKitContentCameraGO.Exists()) MakeContentCamera();
        if (Session.Exists()) Session.Approach(null);
        Activate(m_kHiddenARObjects, false);
        Activate(m_kToShowARObjects, true);
        UIUtils.setActive(m_kARKitSurfaceSelector, false);
        SetCurrentAnchorsVisible(true);
        m_bARSurfacesFound = m_bSurfaceSelectorWasMoving = false;
        m_eARState = eARState.E_AR_SEARCHING_SURFACES;
    }

    /// <summary>The content stands where the marker lies, and looks at the viewer.</summary>
    public void SelectCurrentPositionAsARPivot()
    {
        SetCurrentAnchorsVisible(false);
        UIUtils.setActive(m_kARKitSurfaceSelector, false);
        m_eARState = eARState.E_AR_SELECTING_ZOOM;
        m_bSurfaceSelectorWasMoving = false;
        if (CameraScaler.Exists())
        {
            CameraScaler.m_ScaledObjectOrigin = m_bSurfaceSelectorHitPoint;
            if (Session.Exists()) Session.Approach(m_bSurfaceSelectorHitPoint);
            CameraScaler.Step();
        }
        foreach (var placed in Placed) placed.m_kObjectGO.Node.LocalPosition = m_bSurfaceSelectorHitPoint + placed.m_kOriginalOffsetPos;
        if (Placed.FirstOrDefault() is { } first && m_kSceneContentObject.Exists())
        {
            var way = m_kSceneContentObject.Node.Position - first.m_kObjectGO.Node.Position;
            RotateAffectedARObjects(new Vector3(0, Angles.Of(Angles.Towards(way)).Y, 0), bFinalRotation: false);
        }
        SetAffectedARObjectsEnabled(true);
    }

    public void ChangeZoom(float value)
    {
        if (m_kContentScalerManager.Exists()) m_kContentScalerManager.ContentScale = m_fAffectedARObjectsScale * value;
    }

    /// <summary>The largest zoom at which all of somebody is seen.</summary>
    public float LargestZoomFor(Bounds body) => Session.Exists()
        ? Session.LargestScaleAt(m_bSurfaceSelectorHitPoint, body with { Centre = body.Centre - m_bSurfaceSelectorHitPoint }) / m_fAffectedARObjectsScale
        : float.MaxValue;

    public void SelectedZoom() => m_eARState = eARState.E_AR_PLAYING;
    public void FinishingARSession() => m_eARState = eARState.E_AR_FINISH;

    public void SetAffectedARObjects(List<SceneObject> objects, float contentScale)
    {
        m_kAffectedARObjects = objects.ConvertAll(static thing => new ARAffectedObject(thing, thing.Node.LocalPosition, thing.Node.LocalRotation));
        m_fAffectedARObjectsScale = contentScale;
    }

    public void SetHiddenARObjects(List<SceneObject>? objects) => m_kHiddenARObjects = objects;
    public void SetToShowARObjects(List<SceneObject>? objects) => m_kToShowARObjects = objects;

    public void RotateAffectedARObjects(Vector3 angles, bool bFinalRotation)
    {
        foreach (var placed in Placed)
        {
            var turn = Angles.ToRotation(angles);
            placed.m_kObjectGO.Node.LocalRotation = bFinalRotation ? turn : placed.m_kObjectGO.Node.LocalRotation * turn;
        }
    }

    public void ResetAffectedARObjectsTransform()
    {
        foreach (var placed in Placed)
            (placed.m_kObjectGO.Node.LocalPosition, placed.m_kObjectGO.Node.LocalRotation) = (placed.m_kOriginalOffsetPos, placed.m_kOriginalOffsetRot);
    }

    public void SetAffectedARObjectsEnabled(bool enabled)
    {
        foreach (var placed in Placed) placed.m_kObjectGO.SetActive(enabled);
    }

    public void SetCurrentAnchorsVisible(bool visible) => m_kARAnchorManager?.SetCurrentAnchorsVisible(visible);

    public void UnInitialise()
    {
        if (!m_bInitialised) return;
        PermissionsManager.SharedInstance.RemovePermissionsListener(m_kPermissionsListener!);
        m_kPermissionsListener = null;
        m_kARAnchorManager!.m_bCanUpdate = false;
        m_kARAnchorManager.Destroy();
        // A battle that stands in its arena again can be watched for long.
        ManagerGameFlow.CanDim = ManagerGameFlow.getThis().CurrentState != ManagerGameFlow.eGameState.E_PLAYING;
        foreach (var made in new[] { m_kARKitTrackingCameraGO, m_kARKitContentCameraGO, m_kARKitGO, m_kARKitSurfaceSelector })
            if (made.Exists()) made.DestroyNow();
        (m_kARKitTrackingCamera, Session, CameraScaler) = (null, null, null);
        Activate(m_kHiddenARObjects, true);
        Activate(m_kToShowARObjects, false);
        SetAffectedARObjectsEnabled(true);
        m_kAffectedARObjects = [];
        (m_kHiddenARObjects, m_kToShowARObjects) = (null, null);
        SetCurrentAnchorsVisible(false);
        m_eARState = eARState.E_AR_UNKNOWN;
        m_bInitialised = false;
    }

    protected override void OnFrame()
    {
        m_kARAnchorManager?.Update();
        if (m_eARState != eARState.E_AR_SEARCHING_SURFACES || !Session.Exists()
            || m_kARAnchorManager is not { } anchors || anchors.GetCurrentPlaneAnchors().Count == 0) return;
        m_bARSurfacesFound = true;
        var hit = Session.Raycast(Session.Aim);
        UIUtils.setActive(m_kARKitSurfaceSelector, hit is not null);
        if (hit is { } point)
        {
            m_bSurfaceSelectorHitPoint = point;
            if (m_kARKitSurfaceSelector.Exists())
                m_kARKitSurfaceSelector.Node.Position = m_bSurfaceSelectorWasMoving
                    ? Vector3.Lerp(m_kARKitSurfaceSelector.Node.Position, point, MarkerStep)
                    : point;
        }
        m_bSurfaceSelectorWasMoving = hit is not null;
    }

    private IEnumerable<ARAffectedObject> Placed => m_kAffectedARObjects.Where(static placed => placed.m_kObjectGO.Exists());

    private static SceneObject? Make(string template)
    {
        if (!World.Current.Assets.Load<ObjectTemplate>(template).Exists(out var found)) return null;
        var made = found.Create();
        World.Current.Scenes.Keep(made);
        return made;
    }

    private static void Activate(List<SceneObject>? objects, bool active)
    {
        foreach (var thing in objects ?? [])
            if (thing.Exists()) thing.SetActive(active);
    }

    private void MakeTrackingCamera()
    {
        m_kARKitTrackingCameraGO = Make(m_kARConfig.m_strARTrackingCameraTemplate);
        if (!m_kARKitTrackingCameraGO.Exists()) return;
        Session = ARServices.Instance.MakeSession(new SceneObject(Device, m_kARKitGO!.Node), m_kARConfig.m_strAndroidARSessionConfigPath);
        if (m_kARKitTrackingCameraGO.FindBelow("ARTrackingCamera").Exists(out var eye))
            ARServices.Instance.MakeBackground(eye, m_kARConfig.m_strAndroidARBackgroundMaterialPath);
        m_kARAnchorManager!.m_bCanUpdate = true;
        m_kARKitTrackingCamera = m_kARKitTrackingCameraGO.GetBelow<ViewCamera>();
        if (m_kARKitTrackingCamera.Exists()) m_kARKitTrackingCamera.LayerMask = m_kARConfig.GetLayerMask();
    }

    private void MakeContentCamera()
    {
        m_kARKitContentCameraGO = Make(m_kARConfig.m_strARContentCameraTemplate);
        if (!m_kARKitContentCameraGO.Exists()) return;
        m_kContentScalerManager = m_kARKitContentCameraGO.Get<ARKitContentScaleManager>();
        if (m_kContentScalerManager.Exists()) m_kContentScalerManager.ContentScale = m_fAffectedARObjectsScale;
        m_kSceneContentObject = ObjectSearch.Find(m_kARConfig.m_strSceneContentObject);
        if (!m_kSceneContentObject.Exists()) return;
        m_kSceneContentCamera = Camera("Scene Camera Models");
        m_kSceneContentCameraUI = Camera("Scene Camera UI");
        CameraScaler = m_kARKitContentCameraGO.GetBelow<ARKitCameraScaler>();
        if (!CameraScaler.Exists()) return;
        CameraScaler.SetScaledContent(m_kSceneContentObject);
        CameraScaler.m_CameraScale = m_fAffectedARObjectsScale;

        ViewCamera? Camera(string name) => m_kSceneContentObject.FindChild(name).Exists(out var found) ? found.Get<ViewCamera>() : null;
    }
}
