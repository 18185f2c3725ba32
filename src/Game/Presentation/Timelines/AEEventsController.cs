using Stonewake.Engine.Effects;
using static Stonewake.Game.Presentation.Timelines.IAEEffect;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>
/// Plays the actions of one model. Its clock runs in fixed steps, and what an action holds begins when the clock has passed it,
/// however short it is; the effects then work once a frame.
/// </summary>
public sealed partial class AEEventsController : Component
{
    public enum EEventsControllerType { EC_GAME_MAIN, EC_GAME_MAIN_OVERLAPPED, EC_GAME_SECONDARY, EC_EDITOR }

    private const int OldActions = 10;

    private readonly List<AETimeLineAction> m_kTimeLine = [];
    private readonly List<(AETimeLineEvent Event, TargetInfo? Target)> due = [];
    private readonly List<AETimeLineEvent> m_kTimeLineEventsProcessing = [];
    private readonly AETimeLineEvent?[] poses = new AETimeLineEvent?[2];
    private double busyUntil, standing;
    private bool m_bTimeWasForced, hasPoses;

    public EEventsControllerType Type { get; set; }

    /// <summary>Milliseconds.</summary>
    public double m_fCurrentActionsTime { get; private set; }

    /// <summary>The clock runs on, but of all effects only the pose is still shown.</summary>
    public bool IsPaused { get; set; }

    /// <summary>Divides the scale of particles and decorations.</summary>
    public Vector3 CustomLossyScale { get; set; } = Vector3.One;

    public IReadOnlyList<AETimeLineAction> TimeLine => m_kTimeLine;

    private bool PosesModel => Type is EEventsControllerType.EC_GAME_MAIN or EEventsControllerType.EC_EDITOR;

    /// <param name="overlapped">Plays beside the action that poses the model.</param>
    public AETimeLineAction AddAction(
        CharacterAction action, IReadOnlyList<SceneObject>? targets, string parameters, bool critical, float timeScale, bool overlapped = false)
    {
        var added = new AETimeLineAction(this, action, targets, timeScale, m_fCurrentActionsTime, overlapped)
        {
            m_strJSONParams = parameters,
            m_bMustPlayCameraEvents = ShowsCamera(action.m_strAssignedGameAction, targets, critical)
        };
        RemoveOldActions();
        m_kTimeLine.Add(added);
        hasPoses |= PosesModel && added.m_kTimeLineActionEvents.Exists(static happening => happening.m_kAEEffect.Pose != ePose.NONE);
        busyUntil = Math.Max(busyUntil, added.End);
        return added;
    }

    /// <summary>What has begun plays to its end; what would have come does not.</summary>
    public void ClearActions() => m_kTimeLine.RemoveAll(static action => !action.IsOverlapped);

    /// <summary>The model stands still for a moment, and goes on where it was.</summary>
    public void Hold(float milliseconds) => standing = Math.Max(standing, milliseconds);

    /// <summary>Ends all effects at once.</summary>
    public void ClearCurrentEvents()
    {
        foreach (var happening in m_kTimeLineEventsProcessing)
        {
            if (!happening.m_kAEEffect.ResetEffect()) happening.m_kAEEffect.Forget();
            happening.m_bActive = false;
        }
        m_kTimeLineEventsProcessing.Clear();
        due.Clear();
        Array.Clear(poses);
    }

    /// <summary>Moves the clock. Hits that it jumps over do not land.</summary>
    public void ForceCurrentActionsTime(double time)
    {
        ClearCurrentEvents();
        m_fCurrentActionsTime = time;
        foreach (var action in m_kTimeLine)
        {
            action.GoTo(time);
            foreach (var happening in action.m_kTimeLineActionEvents)
                if (action.Spans(time) && happening.m_kAEEffect is { Pose: ePose.NONE } and not AEEffectHit && !happening.EventTimeHasPassed(time))
                    due.Add((happening, action.m_kTargetInfo.FirstOrDefault()));
        }
        busyUntil = Math.Max(busyUntil, m_kTimeLine.Count == 0 ? 0 : m_kTimeLine.Max(static action => action.End));
        m_bTimeWasForced = true;
    }

    public AETimeLineAction? GetCurrentPlayingAction()
    {
        if (m_fCurrentActionsTime >= busyUntil && due.Count == 0) return null;
        foreach (var action in m_kTimeLine)
            if (!action.IsOverlapped && action.Spans(m_fCurrentActionsTime)) return action;
        // Its last effects have not had their turn yet.
        return due.Count > 0 ? m_kTimeLine.FindLast(static action => !action.IsOverlapped) : null;
    }

    public bool IsPlaying(CharacterAction action) =>
        m_kTimeLine.Exists(played => played.m_kAssignedCharacterAction == action && played.Spans(m_fCurrentActionsTime))
        || due.Exists(begun => begun.Event.m_kAssignedTimeLineAction.m_kAssignedCharacterAction == action);

    /// <summary>Before the model goes: particles that still play stay behind and finish by themselves.</summary>
    public void destroy()
    {
        ClearCurrentEvents();
        foreach (var effect in Owner.GetAllBelow<AutoRemove>())
        {
            AEParticlesController.LetGo(effect.Owner);
            effect.Node.SetParent(null, keepWorld: true);
        }
    }

    /// <summary>What this controller does of an action.</summary>
    internal ePlayedBy Plays(AETimeLineAction action) => Type switch
    {
        EEventsControllerType.EC_GAME_SECONDARY => ePlayedBy.SECONDARY,
        EEventsControllerType.EC_GAME_MAIN_OVERLAPPED => ePlayedBy.OVERLAPPED,
        _ => action.IsOverlapped ? ePlayedBy.OVERLAPPED : ePlayedBy.MAIN
    };

    public void FixedStep()
    {
        if (m_bTimeWasForced)
        {
            m_bTimeWasForced = false;
            return;
        }
        if (HeldTime is { } held)
        {
            m_fCurrentActionsTime = held;
            return;
        }
        if (standing > 0)
        {
            standing -= Owner.World!.Clock.FixedStep * 1000;
            return;
        }
        var before = m_fCurrentActionsTime;
        m_fCurrentActionsTime += Owner.World!.Clock.FixedStep * 1000;
        if (before > busyUntil) return;
        foreach (var action in m_kTimeLine)
            if (IsPaused) action.GoTo(m_fCurrentActionsTime);
            else action.Advance(m_fCurrentActionsTime, due);
    }

    public void LateStep()
    {
        if (due.Count > 0) BeginDue();
        if (m_kTimeLineEventsProcessing.Count > 0) Work();
        // A simulation is over before anybody could see a pose.
        if (!hasPoses || GlobalConfiguration.SPEED_MULTIPLIER > 1) return;
        if (!IsPaused) Pose(ePose.PLACE, holdLast: false);
        Pose(ePose.ANIMATION, holdLast: true);
    }

    protected override void OnFixedFrame() => FixedStep();
    protected override void OnLateFrame() => LateStep();
    protected override void OnDestroyed() => ClearCurrentEvents();

    /// <summary>The camera leaves its place for what matters, but not to watch how friends are helped.</summary>
    private bool ShowsCamera(string action, IReadOnlyList<SceneObject>? targets, bool critical)
    {
        if (LaunchSettings.Current.HasTools && GDCManager.SharedInstance.Exists()) return true;
        var unit = Owner.GetBelow<CharacterActions>();
        return unit != null && unit.CreatureBehaviour is { } behaviour ? behaviour.getMustShowCameraForAction(unit, action, false)
            : critical && !(targets is [var first, ..] && first.GetBelow<CharacterActions>().Exists(out var target) && !target.IsEnemy);
    }

    private void BeginDue()
    {
        // One that fails must not come again or hold up the others.
        while (due.Count > 0)
        {
            var (happening, target) = due[0];
            due.RemoveAt(0);
            if (happening.m_bActive) happening.m_kAEEffect.ResetEffect();
            else m_kTimeLineEventsProcessing.Add(happening);
            happening.m_bActive = true;
            happening.Target = target;
            happening.m_kAssignedTimeLineAction.Start(Node);
            happening.m_kAEEffect.ConfigureInternals();
            happening.m_kAEEffect.UpdateEvent(target);
        }
    }

    private void Work()
    {
        for (var i = 0; i < m_kTimeLineEventsProcessing.Count; i++)
        {
            var happening = m_kTimeLineEventsProcessing[i];
            if (!happening.EventTimeHasPassed(m_fCurrentActionsTime))
            {
                if (!happening.m_kAEEffect.IsExecuteOnce && !IsPaused) happening.m_kAEEffect.UpdateEvent(happening.Target);
            }
            else if (happening.m_kAEEffect.ResetEffect())
            {
                happening.m_bActive = false;
                m_kTimeLineEventsProcessing.RemoveAt(i--);
            }
        }
    }

    /// <summary>Poses need what came before them, so a model keeps some of its past.</summary>
    private void RemoveOldActions()
    {
        if (Type == EEventsControllerType.EC_EDITOR) return;
        m_kTimeLine.RemoveAll(action => action.End < m_fCurrentActionsTime
            && !action.m_kTimeLineActionEvents.Exists(static happening => happening.m_kAEEffect.Pose != ePose.NONE));
        if (m_kTimeLine.Count > 2 * OldActions) m_kTimeLine.RemoveRange(0, OldActions);
    }
}
