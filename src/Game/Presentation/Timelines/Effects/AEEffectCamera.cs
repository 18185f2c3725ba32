using Stonewake.Engine.Animation;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>
/// Flies the battle's camera along a clip. A rig, loaded for the event or the acting object itself, carries the camera through the place. Without a
/// rig the camera is generic: its moves begin where the event says and are as wide as the battle. Of several events only the latest has the
/// camera; when it ends the battle takes it back.
/// </summary>
public sealed class AEEffectCamera : IAEEffect
{
    private const float DefaultFOV = BattleCameraManager.GAME_CAMERA_FOV_DEFAULT, NarrowestFOV = 15, WidestFOV = 75;

    /// <summary>The rig does not begin to move any more when the event is nearly over.</summary>
    private const float LatestMove = 0.95f;

    private const float Reach = 4, LeastBattle = 0.75f;

    /// <summary>A battle of this size is seen with the moves as they were made.</summary>
    private static readonly Vector3 c_kDefaultProportionsSize = new(42.7f, 20.8f, 85.8f);

    private SceneObject? rig, bone;
    private ClipPlayer? player;
    private ClipState? clip;
    private Vector3 m_kInitCameraPosition, m_kInitCameraAnimPosition, m_kInitModelPosition, m_kAverageTargetsPosition;
    private float m_fCameraFOV, m_fExtraFOV;
    private float? m_fStartedDeltaInterpolation;
    private bool m_bGenericCamera, m_bIsModelAttached;

    /// <summary>Waits for the next camera event: the view is so much wider at its end.</summary>
    private static readonly PerWorld<float> extraFOV = new();

    private static readonly PerWorld<SceneObject?> playingRig = new();
    private static readonly PerWorld<(Vector3 Position, Vector3 Angles)?> heldPose = new();

    /// <summary>The loaded rig that carries the camera now.</summary>
    public static SceneObject? PlayingRig => playingRig.Value;

    /// <summary>Where somebody who writes actions holds the rig, as it stands in its parent. Without it, the rig goes its way.</summary>
    public static (Vector3 Position, Vector3 Angles)? HeldPose
    {
        get => heldPose.Value;
        set => heldPose.Value = value;
    }

    public override ePlayedBy PlayedBy => ePlayedBy.MAIN;

    private static BattleCameraManager Cameras => BattleCameraManager.SharedInstance;
    private bool HasCamera => ReferenceEquals(Cameras.CinematicCameraEffect, this) && Cameras.SceneCam != null;
    private Node Actor => m_kAffectedGO.Node;

    /// <summary>Camera moves follow the way in which the actor's side stands.</summary>
    private Quaternion SideRotation => Actor.Parent.Exists(out var side) ? side.Rotation : Quaternion.Identity;

    public static void SetExtraFOV(float angle) => extraFOV.Value = angle;

    public override void ConfigureInternals()
    {
        var given = m_kEventJSONData;
        m_fCameraFOV = (float)given.Number(Keys.FOV);
        if (m_fCameraFOV is < NarrowestFOV or > WidestFOV) m_fCameraFOV = DefaultFOV;
        (m_fExtraFOV, extraFOV.Value) = (extraFOV.Value, 0);
        if (m_fExtraFOV > 0) m_fCameraFOV -= m_fExtraFOV;
        m_bIsModelAttached = given.Flag(Keys.IS_MODEL_ATTACHED);
        if (!m_kAssignedEvent.m_kAssignedTimeLineAction.m_bMustPlayCameraEvents || Cameras.SceneCam == null) return;
        if (!FindRig(given.Text(Keys.CAMERA_PREFAB_PATH))) return;
        clip = player![given.Text(Keys.CAMERA_SELECTED)];
        if (clip is null) return;

        Sample(0);
        m_kInitCameraAnimPosition = m_bGenericCamera ? bone!.Node.Position : player.Node.Position;
        var pivot = given.Vector(Keys.CAMERA_INIT_POS);
        m_kInitCameraPosition = CalculateCameraInitPosition(m_bIsModelAttached, pivot with { Y = pivot.Y + Actor.Position.Y });
        m_kInitModelPosition = Actor.LocalPosition;
        m_kAverageTargetsPosition = MiddleOfTargets();
        if (rig != null && !m_bGenericCamera)
        {
            playingRig.Value = rig;
            PlaceRig(0);
        }
        Cameras.CinematicCameraEffect = this;
        Cameras.SetCameraFOV(m_fCameraFOV);
    }

    public override void UpdateEvent(TargetInfo? target)
    {
        if (clip is null) return;
        var now = m_kEventsController.m_fCurrentActionsTime;
        var progress = (float)Math.Clamp(m_kAssignedEvent.ProgressAt(now), 0, 1);
        if (rig != null && !m_bGenericCamera) MoveRig(progress);
        if (!HasCamera) return;
        if (m_fExtraFOV != 0) Cameras.SetCameraFOV(m_fCameraFOV + IEaseFunction.getValue(IEaseFunction.eType.E_SINE_IN, progress, 1) * m_fExtraFOV);
        var given = m_kEventJSONData;
        Sample((float)Math.Abs(given.Number(Keys.INITIAL_OFFSET)
            + m_kAssignedEvent.ElapsedAt(now) * 0.001 * given.Number(Keys.ANIM_SPEED) * m_kAssignedEvent.m_fTimeScale));
        var camera = Cameras.SceneCam!.Node;
        (camera.Position, camera.Rotation) = m_bGenericCamera ? GenericPose() : (RigPosition(), bone!.Node.Rotation);
        if (LookAt(given.Text(Keys.CAMERA_LOOK_AT), target) is { } look) camera.LookAt(look);
    }

    public override bool ResetEffect()
    {
        if (HasCamera)
        {
            UpdateEvent(m_kAssignedEvent.Target);
            Cameras.CinematicCameraEffect = null;
            var camera = Cameras.SceneCam!.Node;
            Cameras.onCameraEffectReset(camera.Position, camera.Rotation, m_fCameraFOV + m_fExtraFOV);
        }
        // Whoever waits for the camera must not wait for ever.
        else if (clip is null && m_kAssignedEvent.m_kAssignedTimeLineAction.m_bMustPlayCameraEvents && Cameras.SceneCamBuffer != null)
            Cameras.onCameraEffectReset(Cameras.SceneCamBuffer.Node.Position, Cameras.SceneCamBuffer.Node.Rotation, DefaultFOV);
        if (rig != null)
        {
            if (playingRig.Value == rig) playingRig.Value = null;
            rig.Destroy();
        }
        (rig, bone, player, clip, m_fStartedDeltaInterpolation) = (null, null, null, null, null);
        return true;
    }

    /// <summary>
    /// Where a move begins. A generic camera counts in the size of what it watches: y .5 is its middle, and 1 reaches four times as far as its half.
    /// </summary>
    public Vector3 CalculateCameraInitPosition(bool bIsModelAround, Vector3 kCameraPivot)
    {
        var (centre, extent, turn) = (Vector3.Zero, Vector3.One, Actor.Rotation);
        if (!bIsModelAround)
        {
            var battle = ActionsManager.SharedInstance.GetBattleBounds;
            (centre, extent) = (m_bGenericCamera ? battle.Centre : Vector3.Zero, battle.Size / 2);
        }
        else if (m_kAffectedGO.FindChild("Model").Exists(out var body) && body.Get<BoxShape>() != null) (centre, extent) = (Actor.Position, new Vector3(3));
        else turn = Quaternion.Identity;
        return centre + (m_bGenericCamera ? Vector3.Transform((kCameraPivot - new Vector3(0, 0.5f, 0)) * extent * Reach, turn) : kCameraPivot);
    }

    private bool FindRig(string path)
    {
        var own = path == "" ? m_kAffectedGO.FindChild(CameraMovesLoader.Bone) : null;
        m_bGenericCamera = path == "" && own == null;
        if (own == null)
        {
            var template = m_bGenericCamera ? CameraMovesLoader.Find(CameraMovesLoader.Generic) : CameraMovesLoader.FindRig(path);
            if (template == null) return false;
            rig = template.Create(m_bIsModelAttached && !m_bGenericCamera ? Actor : null);
        }
        var carrier = rig == null ? m_kAffectedGO : rig;
        (bone, player) = (carrier.FindChild(CameraMovesLoader.Bone), carrier.GetBelow<ClipPlayer>());
        return bone != null && player != null;
    }

    private void Sample(float seconds)
    {
        (clip!.Enabled, clip.Weight, clip.Time) = (true, 1, seconds);
        player!.Sample();
        (clip.Enabled, clip.Weight) = (false, 0);
    }

    private Vector3 RigPosition() => m_bIsModelAttached ? bone!.Node.Position : m_kInitCameraPosition + bone!.Node.Position - m_kInitCameraAnimPosition;

    private (Vector3, Quaternion) GenericPose()
    {
        var actions = ActionsManager.SharedInstance;
        var size = actions.GetBattleCreaturesBounds.Size;
        if (!m_bIsModelAttached) size += (actions.GetBattleBounds.Size - size) / 4;
        var scale = Vector3.Max(size / c_kDefaultProportionsSize * LeastBattle, Vector3.One);
        var at = m_kInitCameraPosition + Vector3.Transform(bone!.Node.Position - m_kInitCameraAnimPosition, SideRotation) * scale;
        if (m_bIsModelAttached) at += Vector3.Transform(Actor.LocalPosition - m_kInitModelPosition, SideRotation);
        return (at, SideRotation * bone.Node.Rotation);
    }

    /// <summary>The whole rig may wander during the event.</summary>
    private void MoveRig(float progress)
    {
        if (progress < m_kEventJSONData.Number(Keys.CAMERA_OFFSET_START_TIME)) m_fStartedDeltaInterpolation = null;
        else if (progress < LatestMove) m_fStartedDeltaInterpolation ??= progress;
        PlaceRig(m_fStartedDeltaInterpolation is { } begun ? IEaseFunction.getValue(IEaseFunction.eType.E_SINE_IN_OUT, progress - begun, 1 - begun) : 0);
    }

    private void PlaceRig(float share)
    {
        if (HeldPose is { } held)
        {
            (rig!.Node.LocalPosition, rig.Node.LocalRotation) = (held.Position, Angles.ToRotation(held.Angles));
            return;
        }
        var given = m_kEventJSONData;
        rig!.Node.LocalPosition = Vector3.Lerp(given.Vector(Keys.CAMERA_OFFSET_INIT_POS), given.Vector(Keys.CAMERA_OFFSET_END_POS), share);
        rig.Node.LocalRotation = Quaternion.Slerp(Angles.ToRotation(given.Vector(Keys.CAMERA_OFFSET_INIT_ROT, Values.VECTOR3_CAMERA_DEFAULT_ROTATION)),
            Angles.ToRotation(given.Vector(Keys.CAMERA_OFFSET_END_ROT, Values.VECTOR3_CAMERA_DEFAULT_ROTATION)), share);
    }

    private Vector3? LookAt(string whom, TargetInfo? target) => whom switch
    {
        Values.LOOK_AT_SELF => Actor.Position + HalfOf(m_kAffectedGO.GetBelow<BoxShape>()),
        Values.LOOK_AT_TARGET when target is not null => target.position + HalfOf(target.modelBoxCollider),
        Values.LOOK_AT_AVERAGE => m_kAverageTargetsPosition,
        _ => null
    };

    private Vector3 MiddleOfTargets()
    {
        var targets = m_kAssignedEvent.m_kAssignedTimeLineAction.m_kTargetInfo;
        if (targets.Count == 0) return Vector3.Zero;
        var sum = targets.Aggregate(Vector3.Zero, static (sum, one) => sum + one.position);
        return sum / targets.Count + new Vector3(0, targets.Max(static one => HalfOf(one.modelBoxCollider).Y), 0);
    }

    private static Vector3 HalfOf(BoxShape? box) => box == null ? Vector3.Zero : new Vector3(0, box.WorldBounds.Size.Y / 2, 0);
}
