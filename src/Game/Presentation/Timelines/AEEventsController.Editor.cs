using static Stonewake.Game.Presentation.Timelines.IAEEffect;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>For those who write actions: one of them plays, or stands still at a moment, and shows every change.</summary>
public sealed partial class AEEventsController
{
    /// <summary>The clock stands here; none lets it run.</summary>
    public double? HeldTime { get; set; }

    public AETimeLineAction? GetAction(CharacterAction action) => m_kTimeLine.Find(entry => entry.m_kAssignedCharacterAction == action);

    /// <summary>Ends everything and plays only this.</summary>
    public AETimeLineAction ShowAction(CharacterAction action, IReadOnlyList<SceneObject> targets, float timeScale)
    {
        ClearCurrentEvents();
        m_kTimeLine.Clear();
        busyUntil = 0;
        return AddAction(action, targets, Constants.JSON.EMPTY, critical: true, timeScale);
    }

    public void ForgetActions()
    {
        ClearCurrentEvents();
        m_kTimeLine.Clear();
        busyUntil = 0;
    }

    /// <summary>Plays an action on as it is written now, or for other targets.</summary>
    public void UpdateAction(CharacterAction action, IReadOnlyList<SceneObject> targets, float timeScale)
    {
        var index = m_kTimeLine.FindIndex(entry => entry.m_kAssignedCharacterAction == action);
        if (index < 0) return;
        ClearCurrentEvents();
        var before = m_kTimeLine[index];
        var next = new AETimeLineAction(this, action, targets, timeScale, before.m_fStartingTime, before.IsOverlapped)
        {
            m_bMustPlayCameraEvents = before.m_bMustPlayCameraEvents
        };
        next.TakePlaceOf(before);
        m_kTimeLine[index] = next;
        hasPoses |= next.m_kTimeLineActionEvents.Exists(static happening => happening.m_kAEEffect.Pose != ePose.NONE);
        busyUntil = Math.Max(next.End, m_fCurrentActionsTime);
        LookAt(m_fCurrentActionsTime);
    }

    /// <summary>Goes to another moment: what lasts there goes on, and what is missing begins. Hits do not land.</summary>
    /// <param name="again">What is seen there begins anew.</param>
    public void LookAt(double time, bool again = false)
    {
        m_fCurrentActionsTime = time;
        m_bTimeWasForced = true;
        if (HeldTime is not null) HeldTime = time;
        for (var i = m_kTimeLineEventsProcessing.Count - 1; i >= 0; i--)
        {
            var happening = m_kTimeLineEventsProcessing[i];
            if (!again && !happening.EventTimeHasPassed(time) || !happening.m_kAEEffect.ResetEffect()) continue;
            happening.m_bActive = false;
            m_kTimeLineEventsProcessing.RemoveAt(i);
        }
        foreach (var action in m_kTimeLine)
        {
            action.GoTo(time);
            (Node.Position, Node.Rotation) = (action.m_kStartingPosition, action.m_kStartingRotation);
            foreach (var happening in action.m_kTimeLineActionEvents)
                if (happening.m_kAEEffect is { Pose: ePose.NONE, IsExecuteOnce: false } && !happening.m_bActive
                    && action.Spans(time) && !happening.EventTimeHasPassed(time) && !due.Exists(other => other.Event == happening))
                    due.Add((happening, action.m_kTargetInfo.FirstOrDefault()));
        }
        // What begins now begins where the model is by then.
        Pose(ePose.PLACE, holdLast: false);
    }
}
