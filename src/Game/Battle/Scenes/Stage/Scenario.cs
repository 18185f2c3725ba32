using Stonewake.Engine.Effects;

namespace Stonewake.Game.Battle.Scenes.Stage;

/// <summary>The place of a battle: its scene, the points where camera and teams stand in each wave, and the moves of the camera.</summary>
public sealed class Scenario
{
    public enum eCameraType { E_CAMERA_IN, E_CAMERA_BOSS_BIG, E_CAMERA_BOSS_IN, E_CAMERA_BOSS_OUT, E_CAMERA_VICTORY, E_CAMERA_WAVE_TRANSITION }

    private const float NarrowScreenBossAngle = -4.18f;

    private readonly string path, file, camera;
    private readonly List<Wave> mWaves = [];
    private readonly SceneRequest? loading;
    private SceneObject? mGOBackground, mGOCameras;

    /// <summary>All that the scene has brought: the arena, and what moves around it.</summary>
    private SceneObject[] things = [];

    /// <summary>The team may be another one by now.</summary>
    private bool standsHigh;

    public Scenario(string path, string file, string camera)
    {
        (this.path, this.file, this.camera) = (path, file, camera);
        var scenes = World.Current.Scenes;
        if (file != "" && (scenes.Active.Name != file || ObjectSearch.Find("Arena") == null)) loading = scenes.OpenAsync(file);
    }

    /// <summary>The rig that moves the camera.</summary>
    public SceneObject? Cameras => mGOCameras;

    public string File => file;
    public bool Initialized { get; private set; }

    /// <summary>The camera has done its move, or had none to do.</summary>
    public bool CameraSet { get; set; }

    /// <summary>For teams of tall creatures.</summary>
    public bool UseHighCameraAnimations { get; set; }
    public int CurrentBattlePosition { get; set; }
    public bool IntroIsSet => mWaves.Count > 0;

    private Wave? Current => CurrentBattlePosition >= 0 && CurrentBattlePosition < mWaves.Count ? mWaves[CurrentBattlePosition] : null;

    public bool IsFor(string otherPath, string otherFile, string otherCamera) => (path, file, camera) == (otherPath, otherFile, otherCamera);

    public void update()
    {
        if (!Initialized && file != "" && path != "" && loading is null or { IsDone: true }) Initialise();
    }

    public void prepareCameraForIntro()
    {
        if (Current is { Camera: var point }) BattleCameraManager.SharedInstance.SetPositionAndRotation(point.Position, point.Rotation);
    }

    public void startIntro()
    {
        prepareCameraForIntro();
        playCameraAction(eCameraType.E_CAMERA_IN);
    }

    /// <summary>Without a rig, or without the move, the camera stands at once.</summary>
    public void playCameraAction(eCameraType type)
    {
        AEEffectCamera.SetExtraFOV(0);
        if (type == eCameraType.E_CAMERA_WAVE_TRANSITION)
        {
            Play(FromHere("ACTION_CAMERA_WAVE_TRANSITION"));
            return;
        }
        if (type is eCameraType.E_CAMERA_IN or eCameraType.E_CAMERA_BOSS_OUT) standsHigh = UseHighCameraAnimations;
        var height = standsHigh ? "_HIGH" : "_LOW";
        BattleCameraManager.SharedInstance.DefaultExtraFOV = type == eCameraType.E_CAMERA_BOSS_IN ? NarrowScreenBossAngle : 0;
        if (BattleCameraManager.IsNarrow && type is eCameraType.E_CAMERA_BOSS_IN or eCameraType.E_CAMERA_BOSS_OUT)
            AEEffectCamera.SetExtraFOV(type == eCameraType.E_CAMERA_BOSS_IN ? NarrowScreenBossAngle : -NarrowScreenBossAngle);
        CameraSet = !Play(type switch
        {
            eCameraType.E_CAMERA_BOSS_BIG => "ACTION_CAMERA_BOSS_IN_BIG",
            eCameraType.E_CAMERA_BOSS_IN => "ACTION_CAMERA_BOSS_IN" + height,
            eCameraType.E_CAMERA_BOSS_OUT => "ACTION_CAMERA_BOSS_OUT" + height,
            eCameraType.E_CAMERA_VICTORY => FromHere("ACTION_CAMERA_VICTORY"),
            _ => IntroMove("ACTION_CAMERA_IN" + height)
        });
    }

    /// <summary>Newcomers see a calmer flight, where the place has one.</summary>
    private string IntroMove(string move) => !TutorialManager.Instance.IsMainTutorialComplete() ? Variant(move, "_TUTORIAL") : move;

    /// <summary>The move that begins where the camera stands, where the place has one.</summary>
    private string FromHere(string move) => standsHigh ? Variant(move, "_HIGH") : move;

    private string Variant(string move, string kind) =>
        ActionsManager.SharedInstance.GetActionByName(mGOCameras, move + kind) is not null ? move + kind : move;

    /// <summary>A move of the camera is over: from here on it stands where it is.</summary>
    public void setCamera(Vector3 position, Quaternion rotation, float angle)
    {
        var cameras = BattleCameraManager.SharedInstance;
        if (CameraSet)
        {
            cameras.SetCameraFOV(BattleCameraManager.GAME_CAMERA_FOV_DEFAULT, nextFrame: true);
            return;
        }
        CameraSet = true;
        cameras.SetPositionAndRotation(position, rotation);
        cameras.SetCameraFOV(angle);
    }

    public void updateSceneAnchors(SceneAnchors? allies, SceneAnchors? enemies)
    {
        if (allies != null) UseHighCameraAnimations = allies.IsMedianCharacterHigh;
        foreach (var (anchor, point) in new[] { (allies, Current?.Allies), (enemies, Current?.Enemies) })
        {
            if (anchor == null) continue;
            if (mGOBackground != null && anchor.Node.Parent != mGOBackground.Node) anchor.Node.SetParent(mGOBackground.Node, keepWorld: true);
            if (point is { } place) anchor.Node.Place(place.Position + anchor.Offset, place.Rotation, place.Scale);
            foreach (var shadow in anchor.Owner.GetAllBelow<GroundShadowModifier>()) shadow.SetMeshUpdateNeeded();
        }
        GroundShadowModifierHighQuality.Show(allies == null ? null : allies.Owner, enemies == null ? null : enemies.Owner);
    }

    /// <summary>The moving things of the place begin anew.</summary>
    public void restartUnchartedObjects()
    {
        var things = ObjectSearch.Find("Arena/UnchartedObjects");
        if (things == null) return;
        foreach (var child in things.Node.Children)
        {
            foreach (var emitter in child.Owner.GetAllBelow<Emitter>()) emitter.Play();
            var controller = child.Owner.Get<AEEventsController>();
            if (controller == null) continue;
            if (child.Owner.Get<AESceneEffectsController>().Exists(out var effects)) effects.Reset();
            controller.ClearActions();
            controller.ClearCurrentEvents();
            ActionsManager.SharedInstance.PlayAction(child.Owner, null, "ACTION_IDLE", false, 1, 0);
        }
    }

    public void destroy()
    {
        foreach (var thing in things) thing.Destroy();
        if (mGOCameras != null) mGOCameras.Destroy();
        // The town has no boss.
        BattleCameraManager.SharedInstance.DefaultExtraFOV = 0;
        BattleCameraManager.SharedInstance.SetCameraFOV(BattleCameraManager.GAME_CAMERA_FOV_DEFAULT, nextFrame: true);
        Initialized = false;
    }

    private void Initialise()
    {
        mGOBackground = ObjectSearch.Find("Arena");
        var points = ObjectSearch.Find("Arena/Configuration");
        if (mGOBackground == null || points == null) return;
        things = [.. World.Current.ActiveScene.Roots];
        mGOCameras = MakeCameras(path, camera);
        CameraSet = true;
        for (var number = 1; points.FindBelow(FormattableString.Invariant($"Wave{number}")) is var wave && wave != null; number++)
            mWaves.Add(new Wave(PointOf(wave, "Camera"), PointOf(wave, "Enemies"), PointOf(wave, "Allies")));
        Initialized = true;
    }

    /// <summary>The rig of a place, which can play its moves; none for an unknown place.</summary>
    public static SceneObject? MakeCameras(string path, string camera)
    {
        var folder = $"Scene/Backgrounds/{path}/Objects/{camera}/";
        var own = World.Current.Assets.Load<ObjectTemplate>(folder + camera);
        var template = own == null ? CameraMovesLoader.Find(path) : own;
        if (template == null) return null;
        var rig = template.Create();
        rig.GetOrAdd<AEEventsController>()
            .SetActionsDataRelated(ActionsDataLoader.Find(own == null ? CameraMovesLoader.Actions : folder + "ActionsData/CharacterActionsData"));
        return rig;
    }

    private bool Play(string action) =>
        ActionsManager.SharedInstance.PlayAction(mGOCameras, null, action, critical: true, GlobalConfiguration.SPEED_MULTIPLIER, 0) is not null;

    private static Point PointOf(SceneObject wave, string name)
    {
        var mark = wave.FindBelow(name);
        return mark == null
            ? new Point(Vector3.Zero, Quaternion.Identity, Vector3.One)
            : new Point(mark.Node.LocalPosition, mark.Node.LocalRotation, mark.Node.LocalScale);
    }

    private readonly record struct Point(Vector3 Position, Quaternion Rotation, Vector3 Scale);

    private sealed record Wave(Point Camera, Point Enemies, Point Allies);
}
