using static Stonewake.Game.Presentation.Constants.JSON;
using static Stonewake.Game.Presentation.Timelines.AEEffectCurveModifier;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Moves and turns the model: towards its target, or back to where the action began.</summary>
public sealed class AEEffectTransform : IAEEffect
{
    private Vector3 startPosition;
    private Quaternion startRotation;
    private float gap;

    public override ePlayedBy PlayedBy => ePlayedBy.MAIN;
    public override ePose Pose => ePose.PLACE;

    private AETimeLineAction Action => m_kAssignedEvent.m_kAssignedTimeLineAction;

    /// <summary>Each move begins where those before it have led.</summary>
    public override void SetEventRelatedToThis(AETimeLineEvent? earlier)
    {
        base.SetEventRelatedToThis(earlier);
        (startPosition, startRotation) = (Action.m_kStartingPosition, Action.m_kStartingRotation);
        var chain = new Stack<AETimeLineEvent>();
        for (; earlier is not null; earlier = m_kEventsController.FindTypeEventPreviousToThis(earlier, onlyCurrentAction: true)) chain.Push(earlier);
        while (chain.TryPop(out var move))
        {
            var until = chain.TryPeek(out var next) ? next : m_kAssignedEvent;
            gap = Gap(move.Target);
            (startPosition, startRotation) = CalculateTransformMoment(move, Action.ClockAt(until.Authored.m_fStartingTime), startPosition, startRotation);
        }
        gap = Gap(m_kAssignedEvent.Target);
    }

    public override void UpdateEvent(TargetInfo? target)
    {
        var now = m_kEventsController.m_fCurrentActionsTime;
        if (m_kAssignedEvent.ElapsedAt(now) < 0) return;
        (m_kAffectedGO.Node.Position, m_kAffectedGO.Node.Rotation) = CalculateTransformMoment(m_kAssignedEvent, now, startPosition, startRotation);
        var shadow = m_kEventsController.m_kGroundShadowModifier;
        if (shadow != null) shadow.SetMeshUpdateNeeded();
    }

    private (Vector3, Quaternion) CalculateTransformMoment(AETimeLineEvent move, double now, Vector3 from, Quaternion rotation)
    {
        var parameters = move.Authored.Parameters;
        var share = (float)parameters.Number(Keys.TRANSFORM_DEST);
        var to = parameters.Text(Keys.POSITION_TO) switch
        {
            Values.INIT_POS => from + (Action.m_kStartingPosition - from) * share,
            Values.TARGET_AVERAGE when Action.m_kTargetInfo.Count > 0 => Action.m_kStartingPosition + HalfWay() * share,
            Values.TARGET or Values.TARGET_AVERAGE when move.Target is { } target => from + UpTo(target.position - from) * share,
            // Without a target the model stays where it is.
            _ => from
        };
        var turned = parameters.Text(Keys.ROTATE_TO) switch
        {
            Values.TARGET => Towards((move.Target?.position ?? to) - from, rotation),
            Values.ORIGIN => Action.m_kStartingRotation,
            _ => rotation
        };
        var curve = (ECurveModifierType)parameters.Int(Keys.CURVE_INDEX);
        var progress = GetDeltaProcessedFor(curve, (float)Math.Min(move.ProgressAt(now), 1));
        return (from + (to - from) * progress, Quaternion.Slerp(rotation, turned, Math.Min(2 * progress, 1)));
    }

    private Vector3 HalfWay()
    {
        var middle = Vector3.Zero;
        foreach (var target in Action.m_kTargetInfo) middle += target.position;
        return (middle / Action.m_kTargetInfo.Count - Action.m_kStartingPosition) * new Vector3(0.5f, 1, 0.5f);
    }

    private Vector3 UpTo(Vector3 way)
    {
        var length = way.Length();
        return length == 0 ? way : way / length * Math.Max(length - gap, 0);
    }

    /// <summary>Both need some room.</summary>
    private float Gap(TargetInfo? target)
    {
        var room = 0f;
        foreach (var box in (ReadOnlySpan<BoxShape?>)[m_kAffectedGO.GetBelow<BoxShape>(), target?.boxCollider])
            if (box != null) room += box.WorldBounds.Size.Z / 2 + box.Centre.Z;
        return room;
    }

    private static Quaternion Towards(Vector3 way, Quaternion otherwise) =>
        way is { X: 0, Z: 0 } ? otherwise : Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z));
}
