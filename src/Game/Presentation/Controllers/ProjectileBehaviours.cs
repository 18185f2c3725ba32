using Stonewake.Engine.Animation;

namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Moves one projectile from where it stands to its target.</summary>
public abstract class IAEProjectileBehaviour
{
    private TargetInfo? target;

    protected SceneObject m_kProjectileGO { get; private set; } = null!;
    protected Vector3 m_kStartingPosition { get; private set; }

    /// <summary>Half the height of the target.</summary>
    protected float m_fTargetColliderSizeY { get; private set; }

    /// <summary>Where the target stood when the action began.</summary>
    protected Vector3 TargetPosition => target!.position;

    /// <summary>The whole way, up to the middle of the target's near side.</summary>
    protected Vector3 Way { get; private set; }

    public void ConfigureProjectileBehaviour(SceneObject pGO, TargetInfo? pTarget, JsonObject parameters)
    {
        (m_kProjectileGO, target, m_kStartingPosition) = (pGO, pTarget, pGO.Node.Position);
        var body = pTarget?.modelBoxCollider;
        if (body == null)
        {
            target = null;
            return;
        }
        // Most have no other box around that of the body.
        var box = pTarget!.boxCollider.Exists(out var own) ? own : body!;
        m_fTargetColliderSizeY = box.WorldBounds.Size.Y / 2;
        var way = TargetPosition - m_kStartingPosition + new Vector3(0, body!.WorldBounds.Size.Y / 2, 0);
        Way = way == Vector3.Zero ? way : way - Vector3.Normalize(way) * (box.WorldBounds.Size.Z / 2 + box.Centre.Z);
        ConfigureInternal(parameters);
    }

    /// <param name="fDelta">How far the projectile is, 0 to 1.</param>
    public void UpdateBehaviour(float fDelta)
    {
        if (fDelta >= 0 && target is not null) Move(fDelta);
    }

    public virtual void KillBehaviour() { }
    protected virtual void ConfigureInternal(JsonObject parameters) { }
    protected abstract void Move(float fDelta);
}

/// <summary>Flies straight.</summary>
public sealed class AEProjectileBehaviourLinear : IAEProjectileBehaviour
{
    protected override void Move(float fDelta) => m_kProjectileGO.Node.Position = m_kStartingPosition + Way * fDelta;
}

/// <summary>Follows a path that a clip describes: aside and up in units, and 0 to 10 for the way to the target.</summary>
public sealed class AEProjectileBehaviourAnim : IAEProjectileBehaviour
{
    private const string Bone = "Model/Armature/Bone";
    private const float WholeWay = 10, AboveMiddle = 0.5f, LookAhead = 0.01f, Turning = 0.4f;

    private SceneObject? m_kBlenderProjectileObject, pivot;
    private ClipPlayer? player;
    private ClipState? path;
    private bool m_bRotateWithAnimLookAt, hasTurned;

    public override void KillBehaviour()
    {
        if (m_kBlenderProjectileObject != null) m_kBlenderProjectileObject.Destroy();
    }

    protected override void ConfigureInternal(JsonObject parameters)
    {
        m_bRotateWithAnimLookAt = parameters.Flag(Constants.JSON.Keys.IS_ROTATE_LOOK_AT);
        var template = World.Current.Assets.Load<ObjectTemplate>(parameters.Text(Constants.JSON.Keys.PROJECTILE_PREFAB_PATH));
        if (template == null) return;
        m_kBlenderProjectileObject = template.Create();
        m_kBlenderProjectileObject.Node.Position = Vector3.Zero;
        pivot = m_kBlenderProjectileObject.FindChild(Bone);
        player = m_kBlenderProjectileObject.GetBelow<ClipPlayer>();
        path = player == null ? null : player[parameters.Text(Constants.JSON.Keys.PROJECTILE_BEHAVIOUR_SELECTED)];
    }

    protected override void Move(float fDelta)
    {
        if (path is null || pivot == null) return;
        var at = At(fDelta);
        m_kProjectileGO.Node.Position = at;
        if (!m_bRotateWithAnimLookAt) return;
        var before = m_kProjectileGO.Node.Rotation;
        m_kProjectileGO.Node.LookAt(At(Math.Min(fDelta + LookAhead, 1)));
        if (hasTurned) m_kProjectileGO.Node.Rotation = Quaternion.Slerp(before, m_kProjectileGO.Node.Rotation, Turning);
        hasTurned = true;
    }

    private Vector3 At(float share)
    {
        (path!.Enabled, path.Weight, path.Time) = (true, 1, share * path.Length);
        player!.Sample();
        (path.Enabled, path.Weight) = (false, 0);
        var offset = pivot!.Node.Position;
        var end = TargetPosition + new Vector3(0, m_fTargetColliderSizeY + AboveMiddle, 0);
        return new Vector3(
            m_kStartingPosition.X + (end.X - m_kStartingPosition.X) * share - offset.X,
            m_kStartingPosition.Y + (end.Y - m_kStartingPosition.Y) * share + offset.Y,
            m_kStartingPosition.Z + (end.Z - m_kStartingPosition.Z) * offset.Z / WholeWay);
    }
}
