namespace Stonewake.Game.Battle.Scenes.Stage;

/// <summary>The cameras of the battle. Others move the place that the camera follows, never the camera itself.</summary>
public sealed class BattleCameraManager : Component
{
    public const float GAME_CAMERA_FOV_DEFAULT = 25;

    private const string SCENE_CAM_1_NAME = "Scene Cameras/Scene Camera/Scene Camera All";
    private const float WideScreen = 1.9f, WideScreenFactor = 2.12f, WideInterfaceFactor = 1.06f;
    private const float NarrowScreen = 1.4f;

    private List<ViewCamera> mAllCameras = [];
    private bool mNeedToReturnToDefaultFOV;
    private float angleSet = GAME_CAMERA_FOV_DEFAULT, shapeSet;

    public static BattleCameraManager SharedInstance => GameContext.SharedInstance.AddMainComponent<BattleCameraManager>();

    public ViewCamera? SceneCam { get; private set; }
    public ViewCamera? SceneCamUI { get; private set; }

    /// <summary>Shows the battle while it stands somewhere else than in its arena.</summary>
    public ViewCamera? ARCam { get; set; }

    /// <summary>Through which the player sees the battle.</summary>
    public ViewCamera? Eye => ARCam.Exists() ? ARCam : SceneCam;

    /// <summary>Where the scene camera goes after each frame.</summary>
    public SceneObject? SceneCamBuffer { get; private set; }

    /// <summary>An action moves the camera now: it follows nobody else.</summary>
    public object? CinematicCameraEffect { get; set; }

    /// <summary>Added to the default view of a narrow screen while a boss is there.</summary>
    public float DefaultExtraFOV { get; set; }

    public static float ScreenShape => World.Current.Window.Size.X / World.Current.Window.Size.Y;
    public static bool IsNarrow => ScreenShape < NarrowScreen;
    private static bool IsWide => ScreenShape >= WideScreen;

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation)
    {
        if (SceneCamBuffer == null) return;
        SceneCamBuffer.Node.Position = position;
        SceneCamBuffer.Node.Rotation = rotation;
    }

    /// <summary>The angle on a screen of 16:9; wider screens see no more of the height than needed.</summary>
    public void SetCameraFOV(float angle, bool nextFrame = false)
    {
        mNeedToReturnToDefaultFOV |= nextFrame;
        if (nextFrame) return;
        angleSet = angle;
        foreach (var camera in mAllCameras) camera.FieldOfView = (IsWide ? WideScreenFactor : 16 / 9f) * angle / ScreenShape;
    }

    protected override void OnCreated()
    {
        SceneCamBuffer = ObjectSearch.Find(SCENE_CAM_1_NAME + " Buffer");
        var scene = ObjectSearch.Find(SCENE_CAM_1_NAME);
        if (scene == null) return;
        SceneCam = scene.Get<ViewCamera>();
        scene.Tag = "MainCamera";
        mAllCameras = scene.GetAllBelow<ViewCamera>();
        var ui = scene.FindChild("Scene Camera UI");
        SceneCamUI = ui == null ? null : ui.Get<ViewCamera>();
        if (SceneCamUI != null && IsWide) SceneCamUI.OrthographicSize *= WideInterfaceFactor;
        SetCameraFOV(GAME_CAMERA_FOV_DEFAULT);
    }

    protected override void OnLateFrame()
    {
        if (CinematicCameraEffect is null && SceneCam != null && SceneCamBuffer != null)
        {
            SceneCam.Node.Position = SceneCamBuffer.Node.Position;
            SceneCam.Node.Rotation = SceneCamBuffer.Node.Rotation;
        }
        // The player has changed the size of the window.
        if (ScreenShape != shapeSet && World.Current.Window.Size is { X: > 0, Y: > 0 })
        {
            shapeSet = ScreenShape;
            SetCameraFOV(angleSet);
            mNeedToReturnToDefaultFOV = true;
        }
        if (!mNeedToReturnToDefaultFOV || CinematicCameraEffect is not null) return;
        mNeedToReturnToDefaultFOV = false;
        SetCameraFOV(GAME_CAMERA_FOV_DEFAULT + (IsNarrow ? DefaultExtraFOV : 0));
    }

    /// <summary>An action gives the camera back.</summary>
    public void onCameraEffectReset(Vector3 position, Quaternion rotation, float angle) => Scene.Current?.CurrentScenario?.setCamera(position, rotation, angle);
}
