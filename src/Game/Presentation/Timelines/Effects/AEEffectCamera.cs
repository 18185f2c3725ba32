using Stonewake.Engine.Animation;
using Stonewake.Game.Battle.Scenes.Stage;
using Stonewake.Game.Presentation.Cameras;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>
/// Flies the battle's camera along a clip of a rig: one that is loaded for the event, or the acting object itself. Of several only the latest
/// has the camera; when it ends the battle takes it back.
/// </summary>
public sealed class AEEffectCamera : IAEEffect
{
    private const float DefaultFOV = BattleCameraManager.GAME_CAMERA_FOV_DEFAULT, NarrowestFOV = 15, WidestFOV = 75;

    private SceneObject? rig, bone;
    private ClipPlayer? player;
    private ClipState? clip;
    private float fov, extraFOV;

    /// <summary>Waits for the next camera event: the view is so much wider at its end.</summary>
    private sealed class Extra
    {
        public float FOV;
    }

    public override ePlayedBy PlayedBy => ePlayedBy.MAIN;

    private static BattleCameraManager Cameras => BattleCameraManager.SharedInstance;
    private bool HasCamera => ReferenceEquals(Cameras.CinematicCameraEffect, this) && Cameras.SceneCam != null;

    public static void SetExtraFOV(float angle) => SingletonManager.Get<Extra>().FOV = angle;

    public override void ConfigureInternals()
    {
        var given = m_kEventJSONData;
        fov = (float)given.Number(Keys.FOV);
        if (fov is < NarrowestFOV or > WidestFOV) fov = DefaultFOV;
        var waiting = SingletonManager.Get<Extra>();
        (extraFOV, waiting.FOV) = (waiting.FOV, 0);
        if (extraFOV > 0) fov -= extraFOV;
        if (!m_kAssignedEvent.m_kAssignedTimeLineAction.m_bMustPlayCameraEvents || Cameras.SceneCam == null) return;
        if (!FindRig(given.Text(Keys.CAMERA_PREFAB_PATH), given.Flag(Keys.IS_MODEL_ATTACHED))) return;
        clip = player![given.Text(Keys.CAMERA_SELECTED)];
        if (clip is null) return;
        Cameras.CinematicCameraEffect = this;
        Cameras.SetCameraFOV(fov);
    }

    public override void UpdateEvent(TargetInfo? target)
    {
        if (clip is null || !HasCamera) return;
        var now = m_kEventsController.m_fCurrentActionsTime;
        var progress = (float)Math.Clamp(m_kAssignedEvent.ProgressAt(now), 0, 1);
        if (extraFOV != 0) Cameras.SetCameraFOV(fov + (1 - MathF.Cos(progress * MathF.PI / 2)) * extraFOV);
        var given = m_kEventJSONData;
        (clip.Enabled, clip.Weight) = (true, 1);
        clip.Time = (float)(given.Number(Keys.INITIAL_OFFSET) + m_kAssignedEvent.ElapsedAt(now) * 0.001 * given.Number(Keys.ANIM_SPEED) * m_kAssignedEvent.m_fTimeScale);
        player!.Sample();
        clip.Enabled = false;
        var camera = Cameras.SceneCam!.Node;
        (camera.Position, camera.Rotation) = (bone!.Node.Position, bone.Node.Rotation);
        if (LookAt(given.Text(Keys.CAMERA_LOOK_AT), target) is { } look) camera.LookAt(look);
    }

    public override bool ResetEffect()
    {
        if (HasCamera)
        {
            UpdateEvent(m_kAssignedEvent.Target);
            Cameras.CinematicCameraEffect = null;
            var camera = Cameras.SceneCam!.Node;
            Cameras.onCameraEffectReset(camera.Position, camera.Rotation, fov + extraFOV);
        }
        // Whoever waits for the camera must not wait for ever.
        else if (clip is null && m_kAssignedEvent.m_kAssignedTimeLineAction.m_bMustPlayCameraEvents && Cameras.SceneCamBuffer != null)
            Cameras.onCameraEffectReset(Cameras.SceneCamBuffer.Node.Position, Cameras.SceneCamBuffer.Node.Rotation, DefaultFOV);
        if (rig != null) rig.Destroy();
        (rig, bone, player, clip) = (null, null, null, null);
        return true;
    }

    private bool FindRig(string path, bool follows)
    {
        var template = path == "" ? null : World.Current.Assets.Load<ObjectTemplate>(path);
        if (template != null) rig = template.Create(follows ? m_kAffectedGO.Node : null);
        else if (path != "") return false;
        var carrier = rig == null ? m_kAffectedGO : rig;
        (bone, player) = (carrier.FindChild(CameraMovesLoader.Bone), carrier.Get<ClipPlayer>());
        return bone != null && player != null;
    }

    private Vector3? LookAt(string whom, TargetInfo? target) => whom switch
    {
        Values.LOOK_AT_SELF => Middle(m_kAffectedGO.Node.Position, m_kAffectedGO.GetBelow<BoxShape>()),
        Values.LOOK_AT_TARGET when target is not null => Middle(target.position, target.modelBoxCollider),
        Values.LOOK_AT_AVERAGE when m_kAssignedEvent.m_kAssignedTimeLineAction.m_kTargetInfo is { Count: > 0 } all =>
            all.Aggregate(Vector3.Zero, static (sum, one) => sum + Middle(one.position, one.modelBoxCollider)) / all.Count,
        _ => null
    };

    private static Vector3 Middle(Vector3 foot, BoxShape? box) => box == null ? foot : foot + new Vector3(0, box.WorldBounds.Size.Y / 2, 0);
}
