using static Stonewake.Game.Presentation.Timelines.IAEEffect;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Which event poses the model: of each kind the latest that has begun.</summary>
public sealed partial class AEEventsController
{
    /// <param name="holdLast">Without an action the model keeps the pose of the last one.</param>
    private void Pose(ePose kind, bool holdLast)
    {
        var current = FindLatest(kind, holdLast);
        ref var shown = ref poses[(int)kind - 1];
        if (current != shown)
        {
            shown?.m_kAEEffect.ResetEffect();
            shown = current;
            current?.m_kAssignedTimeLineAction.Start(Node);
            current?.m_kAEEffect.ConfigureInternals();
            current?.m_kAEEffect.SetEventRelatedToThis(FindTypeEventPreviousToThis(current, onlyCurrentAction: kind == ePose.PLACE));
        }
        current?.m_kAEEffect.UpdateEvent(current.Target);
    }

    private AETimeLineEvent? FindLatest(ePose kind, bool holdLast)
    {
        var index = m_kTimeLine.FindIndex(action => !action.IsOverlapped && action.Spans(m_fCurrentActionsTime));
        if (index < 0 && holdLast) index = m_kTimeLine.FindLastIndex(static action => !action.IsOverlapped);
        for (var i = index; i >= 0; i--)
        {
            if (LatestIn(m_kTimeLine[i], kind, i == index ? m_kTimeLine[i].ShareAt(m_fCurrentActionsTime) : 1) is { } found) return found;
            if (!holdLast) break;
        }
        return null;
    }

    /// <summary>The event of the same kind that came before.</summary>
    public AETimeLineEvent? FindTypeEventPreviousToThis(AETimeLineEvent happening, bool onlyCurrentAction)
    {
        var index = m_kTimeLine.IndexOf(happening.m_kAssignedTimeLineAction);
        for (var i = index; i >= 0; i--)
        {
            var before = LatestIn(m_kTimeLine[i], happening.m_kAEEffect.Pose,
                i == index ? happening.Authored.m_fStartingTime : float.PositiveInfinity, happening);
            if (before is not null || onlyCurrentAction) return before;
        }
        return null;
    }

    /// <summary>Of events that begin together the last one counts.</summary>
    private static AETimeLineEvent? LatestIn(AETimeLineAction action, ePose kind, double share, AETimeLineEvent? except = null) =>
        action.IsOverlapped ? null : action.m_kTimeLineActionEvents.FindLast(happening =>
            happening != except && happening.m_kAEEffect.Pose == kind
                && (except is null ? happening.Authored.m_fStartingTime <= share : happening.Authored.m_fStartingTime < share));
}
