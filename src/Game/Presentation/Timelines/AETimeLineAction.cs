namespace Stonewake.Game.Presentation.Timelines;

/// <summary>An action that a model plays.</summary>
public sealed class AETimeLineAction
{
    private readonly ActionPasses.Pass[] passes;
    private double done = -1;

    /// <param name="start">On the clock of the controller, in milliseconds.</param>
    internal AETimeLineAction(AEEventsController controller, CharacterAction action,
        IReadOnlyList<SceneObject>? targets, float timeScale, double start, bool overlapped)
    {
        m_kAssignedCharacterAction = action;
        m_fTimeScale = timeScale;
        m_fStartingTime = start;
        m_fDurationTime = 1 / timeScale * action.m_iNeutralActionTimeMS;
        IsOverlapped = overlapped;
        foreach (var target in targets ?? [])
            if (target != null) m_kTargetInfo.Add(new TargetInfo(target));
        (m_kStartingPosition, m_kStartingRotation) = (controller.Node.Position, controller.Node.Rotation);
        passes = ActionPasses.Of(action, m_kTargetInfo.Count);
        foreach (var pass in passes) Length += (pass.to - pass.from) * m_fDurationTime;
        foreach (var happening in action.Played)
            if (EffectKinds.Instance.Make(happening.m_strAEEffectName) is { } effect && (effect.PlayedBy & controller.Plays(this)) != 0)
                m_kTimeLineActionEvents.Add(new AETimeLineEvent(controller, this, happening, effect));
    }

    public CharacterAction m_kAssignedCharacterAction { get; }
    public List<TargetInfo> m_kTargetInfo { get; } = [];
    public string m_strJSONParams { get; init; } = "{}";
    public double m_fStartingTime { get; internal set; }

    /// <summary>Once through the action, without what repeaters add.</summary>
    public float m_fDurationTime { get; }
    public double Length { get; }
    public double End => m_fStartingTime + Length;
    public float m_fTimeScale { get; }

    /// <summary>Where the model stood when the first thing happened.</summary>
    public Vector3 m_kStartingPosition { get; private set; }
    public Quaternion m_kStartingRotation { get; private set; }
    public bool m_bIsStarted { get; private set; }
    public List<AETimeLineEvent> m_kTimeLineActionEvents { get; } = [];

    /// <summary>The action may move the camera.</summary>
    public bool m_bMustPlayCameraEvents { get; init; }

    /// <summary>Plays beside another action that keeps the model's pose.</summary>
    public bool IsOverlapped { get; }

    public bool Spans(double clock) => m_fStartingTime <= clock && clock < End;

    /// <summary>How far the action is, in shares of its length. Repeaters send it back.</summary>
    public double ShareAt(double clock)
    {
        var left = clock - m_fStartingTime;
        foreach (var pass in passes)
        {
            var length = (pass.to - pass.from) * (double)m_fDurationTime;
            if (left < length) return pass.from + left / m_fDurationTime;
            left -= length;
        }
        // The last pose goes on after the end.
        return 1 + left / m_fDurationTime;
    }

    /// <summary>The other way round: when it first comes to a share of its length.</summary>
    public double ClockAt(double share)
    {
        var clock = m_fStartingTime;
        foreach (var pass in passes)
        {
            if (pass.from <= share && share < pass.to) return clock + (share - pass.from) * m_fDurationTime;
            clock += (pass.to - pass.from) * (double)m_fDurationTime;
        }
        return clock;
    }

    /// <summary>Names every event that has begun since the last call, as often as it has, with the target of the moment.</summary>
    internal void Advance(double clock, List<(AETimeLineEvent, TargetInfo?)> due)
    {
        var now = clock - m_fStartingTime;
        if (now <= done) return;
        var begin = 0.0;
        foreach (var pass in passes)
        {
            foreach (var happening in m_kTimeLineActionEvents)
            {
                var share = happening.Authored.m_fStartingTime;
                if (share < pass.from || share >= pass.to) continue;
                var moment = begin + (share - pass.from) * (double)m_fDurationTime;
                if (moment <= done || now < moment) continue;
                var target = m_kTargetInfo.ElementAtOrDefault(pass.target ?? 0);
                if (happening.m_kAEEffect.Pose == IAEEffect.ePose.NONE) due.Add((happening, target));
                else happening.Target = target;
            }
            begin += (pass.to - pass.from) * (double)m_fDurationTime;
            if (begin > now) break;
        }
        done = now;
    }

    internal void Start(Node model)
    {
        if (m_bIsStarted) return;
        m_bIsStarted = true;
        (m_kStartingPosition, m_kStartingRotation) = (model.Position, model.Rotation);
    }

    /// <summary>Goes on for another one, which the model began where it stood.</summary>
    internal void TakePlaceOf(AETimeLineAction other) =>
        (m_kStartingPosition, m_kStartingRotation, m_bIsStarted) = (other.m_kStartingPosition, other.m_kStartingRotation, true);

    /// <summary>Goes on from another moment; what begins before it is skipped.</summary>
    internal void GoTo(double clock)
    {
        done = -1;
        Advance(clock, []);
    }
}

/// <summary>One event of an action that a model plays.</summary>
public sealed class AETimeLineEvent
{
    internal AETimeLineEvent(AEEventsController controller, AETimeLineAction action, ActionEvent authored, IAEEffect effect)
    {
        m_kAssignedTimeLineAction = action;
        Authored = authored;
        m_kAEEffect = effect;
        Target = action.m_kTargetInfo.FirstOrDefault();
        effect.ConfigureEffect(this, controller);
    }

    public AETimeLineAction m_kAssignedTimeLineAction { get; }
    public ActionEvent Authored { get; }
    public IAEEffect m_kAEEffect { get; }
    public float m_fTimeScale => m_kAssignedTimeLineAction.m_fTimeScale;

    /// <summary>Begun and not yet over.</summary>
    public bool m_bActive { get; internal set; }

    /// <summary>Whom it was about when it last began: a repeater may go from one to the next.</summary>
    internal TargetInfo? Target;

    public double GetDurationTimeProcessed() => Authored.m_fDurationTime * (double)m_kAssignedTimeLineAction.m_fDurationTime;

    /// <summary>On the clock of the controller.</summary>
    public double StartingTimeProcessed =>
        m_kAssignedTimeLineAction.m_fStartingTime + Authored.m_fStartingTime * (double)m_kAssignedTimeLineAction.m_fDurationTime;

    /// <summary>Milliseconds since its begin.</summary>
    public double ElapsedAt(double clock) =>
        (m_kAssignedTimeLineAction.ShareAt(clock) - Authored.m_fStartingTime) * m_kAssignedTimeLineAction.m_fDurationTime;

    /// <summary>0 at its begin, 1 at its end.</summary>
    public double ProgressAt(double clock) => Authored.m_fDurationTime > 0 ? ElapsedAt(clock) / GetDurationTimeProcessed() : 1;

    public bool EventTimeHasPassed(double clock)
    {
        var elapsed = ElapsedAt(clock);
        return elapsed < 0 || elapsed >= GetDurationTimeProcessed();
    }
}
