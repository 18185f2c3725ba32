using static Stonewake.Game.Platform.PermissionsManager;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Ar;

/// <summary>The way from a screen's AR button into the view: may the camera be used, and are the device's services there?</summary>
public sealed class ARGameManager : Component
{
    /// <summary>The screen whose button was pressed.</summary>
    public class ARGameListenerBase
    {
        public virtual void onProceedWithARSurfaceSelector(bool cameraIsGranted) { }
        public virtual void onNeedToAskForCameraPermission() { }
        public virtual void onARIsAvailableResult(bool available) { }
    }

    private sealed class ARKitListener(ARGameManager owner) : ARKitManager.ARKitListenerBase
    {
        public override void onCameraPermissionGranted(bool granted)
        {
            if (owner.m_bAskingForCameraPermission) owner.OnCameraPermissionGrantedResult(granted);
        }

        public override void onARIsAvailableResult(bool available) => owner.OnARIsAvailableResult(available);
        public override void onARIsInstalledResult(bool installed) => owner.OnARIsInstalledResult(installed);
    }

    private const string GrantedLastTime = "LastSessionCameraPermissionGranted";

    private ARGameListenerBase? m_pARGameListener;
    private bool m_bInitialised, m_bAskingForCameraPermission;

    public static ARGameManager SharedInstance => GameContext.SharedInstance.AddMainComponent<ARGameManager>();

    public void SetListener(ARGameListenerBase? listener) => m_pARGameListener = listener;
    public bool IsAskingForCameraPermission() => m_bAskingForCameraPermission;

    public void Initialise()
    {
        if (m_bInitialised) return;
        ARKitManager.SharedInstance.SetARKitListener(new ARKitListener(this));
        m_bInitialised = true;
    }

    public void UnInitialise()
    {
        if (!m_bInitialised) return;
        ARKitManager.SharedInstance.SetARKitListener(null);
        ARKitManager.SharedInstance.UnInitialise();
        m_bInitialised = false;
    }

    public void onPressedButtonAR()
    {
        if (!ARKitManager.SharedInstance.CheckIfInitialised())
            ARKitManager.SharedInstance.Initialise(new ARKitManager.ARConfig
            {
                m_strARTrackingCameraTemplate = "AR/ARTrackingCameraBaseAndroid",
                m_strARContentCameraTemplate = "AR/ARContentCameraBase",
                m_strSceneContentObject = "ARCameras",
                m_strSurfaceBaseTemplate = "AR/ARCoreTrackedPlaneVisualizer",
                m_strSurfaceSelectorTemplate = "AR/ARKitSurfaceSelector",
                m_strARHitLayer = "ARHitLayer",
                m_strARConnectionTemplate = "AR/ARKitRemoteConnection",
                m_strAndroidARSessionConfigPath = "AR/Configurations/DefaultSessionConfig",
                m_strAndroidARBackgroundMaterialPath = "AR/Materials/ARBackground",
            });
        var status = PermissionsManager.SharedInstance.GetAndroidPermissionStatus(ANDROID_CAMERA_PERMISSION);
        // A player who had allowed the camera before may have refused by mistake, and is asked again.
        if (status is EPermissionStatus.E_PERMISSION_DENIED_DONT_ASK_AGAIN && World.Current.Preferences.GetInt(GrantedLastTime, -1) == 1)
            status = EPermissionStatus.E_PERMISSION_NOT_DETERMINED;
        switch (status)
        {
            case EPermissionStatus.E_PERMISSION_GRANTED or EPermissionStatus.E_PERMISSION_NOT_NEEDED:
                Run(ARKitManager.SharedInstance.RequestARInstallation());
                break;
            case EPermissionStatus.E_PERMISSION_DENIED_DONT_ASK_AGAIN:
                ProceedWithARSurfaceSelector(false);
                break;
            default:
                m_pARGameListener?.onNeedToAskForCameraPermission();
                break;
        }
    }

    public void RequestNativeCameraPermission()
    {
        m_bAskingForCameraPermission = true;
        PermissionsManager.SharedInstance.RequestAndroidPermission(ANDROID_CAMERA_PERMISSION);
    }

    public void ProceedWithARSurfaceSelector(bool bCameraPermissionGranted)
    {
        m_pARGameListener?.onProceedWithARSurfaceSelector(bCameraPermissionGranted);
        m_bAskingForCameraPermission = false;
    }

    public void OnCameraPermissionGrantedResult(bool granted)
    {
        if (granted) Run(ARKitManager.SharedInstance.RequestARInstallation());
    }

    public void OnARIsAvailableResult(bool available) => m_pARGameListener?.onARIsAvailableResult(available);

    public void OnARIsInstalledResult(bool installed)
    {
        if (!installed) return;
        TrackingStatesManager.Instance.TrackAR(eARStep.AR_Start);
        ProceedWithARSurfaceSelector(true);
    }

    public void onZoomSliderChange(float value) => ARKitManager.SharedInstance.ChangeZoom(value);
}
