using Stonewake.Engine.Ui;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Ar;

/// <summary>Lies over a screen whose things stand in AR: first where they shall stand, then how large they are, then nothing but the way back.</summary>
public sealed class IARSurface : Component
{
    public enum eARSurfaceState { INIT, DETECTING_SURFACE, DETECTED_SURFACE, AR, FINISH }

    /// <summary>The screen below.</summary>
    public class ARSurfaceTemplateListenerBase
    {
        public virtual void onBackPressed() { }
        public virtual void onSurfaceDetectedPressed() { }
        public virtual void onARChangedState(eARSurfaceState state) { }
    }

    private const float c_fDefaultZoomValue = 2, SmallestEnd = 1, LargestEnd = 4, SwitchOver = 1000, FastForward = 10, PhysicsStep = 0.005f;

    [Part("AR")] private SceneObject mGOAR = null!;
    [Part("ARBackground")] private SceneObject mGOBackground = null!;
    [Part("DetectingSurface")] private SceneObject mGODetectingSurface = null!;
    [Part("DetectedSurface")] private SceneObject mGODetectedSurface = null!;
    [Part("Status")] private SceneObject mGOStatus = null!;
    [Part("StatusText")] private TextView mGOStatusText = null!;
    [Part("ButtonDetected")] private PushButton mButtonSurfaceDetected = null!;
    [Part("ButtonSelectSurface")] private PushButton mButtonSelectSurface = null!;
    [Part("ButtonClose")] private PushButton mButtonClose = null!;
    [Part("ZoomIndicator")] private SceneObject mZoomIndicator = null!;
    [Part("Slider")] private ValueSlider mZoomSlider = null!;
    [Part("Stages")] private SceneObject stages = null!;

    private List<ViewCamera> mMainSceneCameras = [];
    private eARSurfaceState mARSurfaceState = eARSurfaceState.INIT;
    private ARSurfaceTemplateListenerBase? mListener;
    private DeltaTimer? mBackgroundTimer;
    private bool mCanGoBack = true, mCanHideAffectedObjects;

    private static ARKitManager Kit => ARKitManager.SharedInstance;

    /// <summary>Who will stand there.</summary>
    public string Guest { get; set; } = "";

    public eARSurfaceState getState() => mARSurfaceState;
    public void SetListener(ARSurfaceTemplateListenerBase? listener) => mListener = listener;
    public void EnableARTab(bool enabled) => UIUtils.setGOVisible(Owner, enabled);
    public void CanHideAffectedObjects(bool enabled) => mCanHideAffectedObjects = enabled;

    /// <summary>Nobody grows out of the picture: for large guests the slider ends earlier.</summary>
    public void FitZoom(params IEnumerable<Bounds> guests)
    {
        var wished = mZoomSlider.Value;
        mZoomSlider.SetSilently(0);
        mZoomSlider.Largest = Math.Clamp(guests.Min(Kit.LargestZoomFor), SmallestEnd, LargestEnd);
        mZoomSlider.Value = wished;
    }

    public void SetCanGoBack(bool value) => mCanGoBack = mButtonClose.Interactable = value;
    public void SetSelectSurfaceButtonEnabled(bool enabled) => mButtonSelectSurface.Interactable = enabled;

    public void SetMainCamerasEnabled(bool enabled)
    {
        foreach (var camera in mMainSceneCameras)
            if (camera.Exists() && !(enabled && camera.Owner.Name.Contains("Performance"))) camera.ComponentEnabled = enabled;
    }

    public void setState(eARSurfaceState state)
    {
        switch (state)
        {
            case eARSurfaceState.INIT:
                mCanHideAffectedObjects = false;
                break;
            case eARSurfaceState.DETECTING_SURFACE:
                mZoomIndicator.SetActive(false);
                mGOBackground.SetActive(true);
                SetSelectSurfaceButtonEnabled(false);
                mGOStatusText.Text = TranslationsManager.Instance.get("TID_AR_DETECT_SURFACE", Guest);
                break;
            case eARSurfaceState.DETECTED_SURFACE:
                SetSelectSurfaceButtonEnabled(true);
                mGOStatusText.Text = TranslationsManager.Instance.get("TID_AR_SCALE_OBJECT");
                Kit.ChangeZoom(c_fDefaultZoomValue);
                mZoomSlider.Value = c_fDefaultZoomValue;
                ZoomChanged(mZoomSlider.Value);
                break;
            case eARSurfaceState.AR:
                Kit.SelectedZoom();
                break;
            case eARSurfaceState.FINISH:
                mCanHideAffectedObjects = false;
                SetCanGoBack(false);
                mGOBackground.SetActive(true);
                StartSwitchOver();
                SetTimeScale(FastForward);
                Kit.FinishingARSession();
                break;
        }
        if (state != eARSurfaceState.INIT)
        {
            UIUtils.setGOVisible(mGODetectingSurface, state is eARSurfaceState.DETECTING_SURFACE);
            UIUtils.setGOVisible(mGODetectedSurface, state is eARSurfaceState.DETECTED_SURFACE);
            UIUtils.setGOVisible(mGOStatus, state is not eARSurfaceState.AR);
            UIUtils.setGOVisible(mGOAR, state is eARSurfaceState.AR);
        }
        mListener?.onARChangedState(state);
        mARSurfaceState = state;
    }

    /// <summary>The way out, once nothing is being changed behind the curtain.</summary>
    public void back()
    {
        if (mCanGoBack) setState(eARSurfaceState.FINISH);
    }

    [Tap("ButtonSelectSurface")]
    public void selectSurfacePressed()
    {
        Kit.StartSurfaceDetection();
        setState(eARSurfaceState.DETECTING_SURFACE);
    }

    /// <summary>What is shown small lies far away.</summary>
    public static void ZoomChanged(float value)
    {
        var far = ARKitManager.c_fDefaultAffectedARObjectsScale / Kit.GetAffectedARObjectsScale() * (12 - 0.4f * value);
        if (Kit.GetTrackingCamera().Exists(out var eye)) eye.Far = far;
        if (!Kit.GetSceneContentObject().Exists(out var content)) return;
        foreach (var camera in content.GetAllBelow<ViewCamera>())
            if (!camera.IsOrthographic) camera.Far = far;
    }

    protected override void OnCreated()
    {
        SceneOptimiser.SharedInstance.m_IsEnabled = false;
        if (ObjectSearch.Find("Scene Cameras/Scene Camera").Exists(out var rig))
            mMainSceneCameras = rig.GetAllBelow<ViewCamera>().FindAll(static camera => camera.ComponentEnabled);
        SetMainCamerasEnabled(false);
        mZoomSlider.Changed += __sliderValueChanged;
        mButtonClose.Clicked += back;
        mButtonSurfaceDetected.Owner.SetActive(false);
        if (ARServices.Instance.ShowsPlaces) ShowStages();
        setState(eARSurfaceState.DETECTING_SURFACE);
    }

    protected override void OnFrame()
    {
        if (mARSurfaceState is eARSurfaceState.FINISH)
        {
            if (mBackgroundTimer is null || !mCanHideAffectedObjects || !mBackgroundTimer.IsFinished()) return;
            mBackgroundTimer = null;
            SetTimeScale(1);
            SetCanGoBack(true);
            exiting();
            return;
        }
        if (mBackgroundTimer is null && mCanHideAffectedObjects && mGOBackground.ActiveInTree)
        {
            StartSwitchOver();
            SetCanGoBack(false);
        }
        else if (mBackgroundTimer is not null && mBackgroundTimer.IsFinished())
        {
            // Nobody has to wait for a place that loads slowly.
            SetCanGoBack(true);
            if (Kit.IsBackgroundReady) ShowSurface();
        }
        // Whoever is quick must not place what is about to be hidden.
        if (mARSurfaceState is eARSurfaceState.DETECTING_SURFACE)
            mButtonSurfaceDetected.Owner.SetActive(Kit.IsPossibleARPivotSet() && !mGOBackground.ActiveSelf);
    }

    protected override void OnDestroyed()
    {
        SceneOptimiser.SharedInstance.m_IsEnabled = true;
        SetMainCamerasEnabled(true);
        if (mBackgroundTimer is not null) SetTimeScale(1);
    }

    private void ShowSurface()
    {
        mBackgroundTimer = null;
        Kit.SetAffectedARObjectsEnabled(false);
        SetTimeScale(1);
        Kit.ResetAffectedARObjectsTransform();
        mGOBackground.SetActive(false);
        mZoomIndicator.SetActive(true);
    }

    private static void SetTimeScale(float scale)
    {
        World.Current.Clock.TimeScale = scale;
        World.Current.Clock.FixedStep = scale * PhysicsStep;
    }

    private void StartSwitchOver()
    {
        mBackgroundTimer = new DeltaTimer(usesTicks: false);
        mBackgroundTimer.Start(SwitchOver, loop: false);
    }

    private void exiting()
    {
        TrackingStatesManager.Instance.TrackAR(eARStep.AR_Stop);
        SetMainCamerasEnabled(true);
        mListener?.onBackPressed();
    }

    [Tap("ButtonDetected")]
    private void __buttonDetectedPressed()
    {
        TrackingStatesManager.Instance.TrackAR(eARStep.Surf_Detected);
        Kit.SelectCurrentPositionAsARPivot();
        mListener?.onSurfaceDetectedPressed();
        setState(eARSurfaceState.DETECTED_SURFACE);
    }

    [Tap("ButtonGo")]
    private void __buttonGoPressed()
    {
        TrackingStatesManager.Instance.TrackAR(eARStep.Scale_Set);
        setState(eARSurfaceState.AR);
    }

    private void __sliderValueChanged(float value)
    {
        ZoomChanged(value);
        Kit.ChangeZoom(value);
    }

    private void ShowStages()
    {
        foreach (var place in ARStages.Instance.Places.m_kMarketingScenes)
            stages.Node.Make<ARStageButton>("UI/Screens/ScreenARSurface Items/Stage").Show(place);
    }
}

/// <summary>One of the places to stand in.</summary>
public sealed class ARStageButton : Component
{
    [Part("Picture")] private TextureView picture = null!;
    [Part("Chosen")] private SceneObject chosen = null!;

    private MarketingSceneData? place;

    public void Show(MarketingSceneData shown)
    {
        place = shown;
        picture.Texture = World.Current.Assets.Load<Texture>(ARStages.PictureOf(shown));
    }

    protected override void OnFrame() => chosen.SetActive(ARStages.Instance.Chosen == place);

    protected override void OnCreated() => Get<PushButton>()!.Clicked += Choose;

    private void Choose()
    {
        if (place is not null) ARStages.Instance.Choose(place);
    }
}
