using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Panels;

namespace Stonewake.Game.ActionsEditor.Timeline;

/// <summary>One row of the timeline: events of one kind, side by side.</summary>
public sealed class AETimeLineTrack : Component
{
    private const string Templates = "ActionsEditorRes/Prefab/TimeLine/";
    private const float LatestNew = 0.9f, LatestPushed = 0.9f, Gap = 0.001f;

    [Part("EffectName")] private TextView pEffectName = null!;
    [Part("AddEffectButton")] private PushButton m_AddEffectButton = null!;
    [Part("RemoveEffectButton")] private PushButton m_RemoveEffectButton = null!;
    [Part("PasteButton")] private PushButton m_PasteTrackButton = null!;
    [Part("TrackEvents")] private RectNode m_kTrackEventsParent = null!;

    private readonly List<AETimeLineTrackEvent> m_kTrackLineEvents = [];

    public string m_strAEEffectName { get; private set; } = "";
    public int m_iAEEffectTrackIndex { get; private set; } = -1;
    internal RectNode Line => m_kTrackEventsParent;

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;
    private static AEEditActionUI Panel => ObjectSearch.FindAny<AEEditActionUI>()!;

    public void SetTimeLineTrackInfo(string strAEEffectName, int iAEEffectTrackIndex)
    {
        (m_strAEEffectName, m_iAEEffectTrackIndex) = (strAEEffectName, iAEEffectTrackIndex);
        UIUtils.setText(pEffectName, strAEEffectName.Replace(Constants.Identifiers.EFFECT, "") + (iAEEffectTrackIndex > 0 ? $" ({iAEEffectTrackIndex})" : ""));
        EnablePasteButtons(Manager.m_TrackLineClipboard is [var copied, ..] && copied.m_strAEEffectName == strAEEffectName);
    }

    public void PrepareTimeLineEvents(CharacterAction pAction)
    {
        Clear();
        foreach (var happening in pAction.m_kActionEvents)
            if (happening.m_strAEEffectName == m_strAEEffectName && happening.m_iAEEffectTrackIndex == m_iAEEffectTrackIndex) AddTrackEvent(happening);
    }

    public AETimeLineTrackEvent AddTrackEvent(ActionEvent kEvent)
    {
        var box = m_kTrackEventsParent.Make<AETimeLineTrackEvent>(Templates
            + (m_strAEEffectName == AEEffectRepeater.Name ? "TimeLineRepeaterEvent" : "TimeLineEvent"));
        m_kTrackLineEvents.Add(box);
        box.SetEventInfo(kEvent, this);
        return box;
    }

    public void Clear()
    {
        m_kTrackLineEvents.ForEach(static box => box.Owner.DestroyNow());
        m_kTrackLineEvents.Clear();
    }

    /// <summary>Boxes that only touch do not overlap.</summary>
    public List<AETimeLineTrackEvent> GetTrackEventsInRange(float start, float length, AETimeLineTrackEvent? avoid) =>
        m_kTrackLineEvents.FindAll(box => box != avoid && box.Event.Overlaps(start, length));

    /// <summary>How long a box of this row may be: up to the nearest one behind it, or to the end.</summary>
    public float CheckForEventResizeCollision(AETimeLineTrackEvent box, float wanted)
    {
        var start = box.Event.m_fStartingTime;
        var next = GetTrackEventsInRange(start, wanted, box)
            .Select(static other => other.Event.m_fStartingTime)
            .Where(other => other > start)
            .DefaultIfEmpty(1)
            .Min();
        return Math.Min(wanted, next - start);
    }

    /// <summary>Where a dragged box fits, pushed aside by those that are in its way; none if there is no room.</summary>
    public float? FindRoom(AETimeLineTrackEvent box, float wanted, Func<float, float> snap)
    {
        var length = box.Event.m_fDurationTime;
        bool? left = null;
        for (var at = snap(wanted); ;)
        {
            if (GetTrackEventsInRange(at, length, box) is not [var other, ..]) return at;
            left ??= at <= other.Event.m_fStartingTime;
            at = left.Value ? snap(other.Event.m_fStartingTime - length - Gap) : snap(other.Event.m_fStartingTime + other.Event.m_fDurationTime + Gap);
            if (left.Value ? at < 0 : at + length >= LatestPushed) return null;
            // A coarse grid may lead back to the same place.
            if (GetTrackEventsInRange(at, length, box).Contains(other)) return null;
        }
    }

    public void EnablePasteButtons(bool enable) => m_PasteTrackButton.Interactable = enable;

    internal void Take(AETimeLineTrackEvent box, AETimeLineTrack from)
    {
        from.m_kTrackLineEvents.Remove(box);
        m_kTrackLineEvents.Add(box);
        box.Node.SetParent(m_kTrackEventsParent, keepWorld: false);
    }

    protected override void OnFrame()
    {
        var now = Manager.ActionShare;
        var isOver = m_kTrackLineEvents.Exists(static box => box.IsTimeOverEvent);
        m_RemoveEffectButton.Owner.SetActive(isOver && !Manager.IsReadOnly);
        m_AddEffectButton.Interactable = !Manager.IsReadOnly && now < LatestNew
            && GetTrackEventsInRange(now, Constants.TimeLine.TRACK_DEFAULT_DURATION_TIME, null).Count == 0;
    }

    [Tap("AddEffectButton")]
    private void Add()
    {
        var made = new ActionEvent
        {
            m_strAEEffectName = m_strAEEffectName, m_iAEEffectTrackIndex = m_iAEEffectTrackIndex,
            m_fStartingTime = Manager.ActionShare, m_fDurationTime = Constants.TimeLine.TRACK_DEFAULT_DURATION_TIME
        };
        Manager.m_CurrentlyEditingAction!.AddTimeLineEvent(made);
        var box = AddTrackEvent(made);
        box.Select();
        // The new event takes the values that its panel begins with.
        box.Commit();
    }

    /// <summary>The one at the moment that is shown.</summary>
    [Tap("RemoveEffectButton")]
    private void Remove()
    {
        if (m_kTrackLineEvents.Find(static box => box.IsTimeOverEvent).Exists(out var box)) Remove(box);
    }

    [Tap("CopyButton")]
    private void Copy()
    {
        Manager.m_TrackLineClipboard.Clear();
        Manager.m_TrackLineClipboard.AddRange(m_kTrackLineEvents.Select(static box => AEEditorManager.CloneObject(box.Event)));
        Panel.UpdateTrackLineCopyPasteIcons(m_strAEEffectName);
    }

    /// <summary>In place of what the row had.</summary>
    [Tap("PasteButton")]
    private void Paste()
    {
        if (Manager.IsReadOnly) return;
        while (m_kTrackLineEvents.Count > 0) Remove(m_kTrackLineEvents[0]);
        foreach (var source in Manager.m_TrackLineClipboard)
        {
            var copy = AEEditorManager.CloneObject(source);
            copy.m_iAEEffectTrackIndex = m_iAEEffectTrackIndex;
            Manager.m_CurrentlyEditingAction!.AddTimeLineEvent(copy);
            AddTrackEvent(copy);
        }
        Commit();
        if (m_kTrackLineEvents.Count > 0) m_kTrackLineEvents[^1].Select();
    }

    private void Remove(AETimeLineTrackEvent box)
    {
        Manager.m_CurrentlyEditingAction!.RemoveTimeLineEvent(box.Event);
        if (Manager.m_CurrentlyEditingTimeLineEvent == box)
        {
            Panel.ChangeAEEffectUI(null);
            Manager.m_CurrentlyEditingTimeLineEvent = null;
        }
        m_kTrackLineEvents.Remove(box);
        box.Owner.DestroyNow();
        Commit();
    }

    private static void Commit()
    {
        Manager.MakeOwn(Manager.m_CurrentlyEditingAction!);
        Manager.SaveActionsData(false);
    }
}
