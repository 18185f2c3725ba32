using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Effects;
using Stonewake.Game.ActionsEditor.Timeline;
using Stonewake.Game.ActionsEditor.Widgets;
using static Stonewake.Game.ActionsEditor.AEEditorManager.EEditorPlayState;

namespace Stonewake.Game.ActionsEditor.Panels;

/// <summary>One action on its timeline, and the parameters of the event that is chosen there.</summary>
public sealed class AEEditActionUI : Component
{
    private const string Templates = "ActionsEditorRes/Prefab/";
    private const int TimeStep = 50;
    private const float CopyGap = 0.001f, FadeTime = 0.5f;

    /// <summary>Effects that are over while the clock stands come again after so many seconds.</summary>
    private const double Again = 1.6;

    [Part("SidePanel")] private SceneObject m_SidePanel = null!;
    [Part("ActionName")] private SceneObject m_ActionName = null!;
    [Part("MinMaxButton")] private SceneObject m_MinMaxButton = null!;
    [Part("NeutralActionTimeSlider")] private AESliderWithLabelAndIFLogic m_NeutralActionTimeSlider = null!;
    [Part("CameraPlayProbSlider")] private AESliderWithLabelAndIFLogic m_CameraPlayProbSlider = null!;
    [Part("EffectUI")] private SceneObject m_EffectUIParent = null!;
    [Part("TimelinePanel")] private SceneObject m_TimelinePanel = null!;
    [Part("PlayButton")] private PushButton m_PlayButton = null!;
    [Part("PauseButton")] private PushButton m_PauseButton = null!;
    [Part("Time")] private TextView time = null!;
    [Part("TimelineSlider")] private ValueSlider m_TimelineSlider = null!;
    [Part("Content")] private SceneObject m_TimelineTracksParent = null!;
    [Part("TimeLineRepeaterTrack")] private AETimeLineTrack repeater = null!;
    [Part("Keys")] private SceneObject keys = null!;

    private readonly List<AETimeLineTrack> m_kTimeLineTracks = [];
    private SceneObject? m_CurrentEffectUI;
    private double shownAt;
    private bool m_IsDefaultAction;

    public bool m_MenuIsHidden { get; private set; }

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;
    private static CharacterAction Action => Manager.m_CurrentlyEditingAction!;
    private static bool IsPlaying => Manager.EDITOR_PLAY_STATE == E_EDITOR_PLAYSTATE_PLAYING;

    /// <param name="bDefaultActions">The list from which the action came.</param>
    public void Initialize(bool bDefaultActions)
    {
        m_IsDefaultAction = bDefaultActions;
        UIUtils.setText(m_SidePanel.FindChild("Header/Label"), bDefaultActions ? "Edit Default Actions" : "Edit Element Actions");
        UIUtils.setText(m_ActionName.FindChild("Label"), Action.m_strActionName);
        m_NeutralActionTimeSlider.SetSliderConfig(CharacterAction.c_iNeutralActionTimeMSMin,
            CharacterAction.c_iNeutralActionTimeMSMax, Action.m_iNeutralActionTimeMS, hasWholeValuesOnly: true);
        m_CameraPlayProbSlider.SetSliderConfig(0, 1, Action.m_fCameraUseProbability, hasWholeValuesOnly: false);
        foreach (var slider in (ReadOnlySpan<AESliderWithLabelAndIFLogic>)[m_NeutralActionTimeSlider, m_CameraPlayProbSlider])
            slider.SetInteractable(!Manager.IsReadOnly);
        PrepareTracks();
        ShowMenu(true);
        Pause();
        ForceCurrentTimePosition(0);
    }

    /// <summary>The action has become another one.</summary>
    public void ShowAgain(float fTimePosition)
    {
        HideHandles();
        Initialize(m_IsDefaultAction);
        ForceCurrentTimePosition(fTimePosition);
    }

    /// <summary>While the clock stands, the model goes to this moment.</summary>
    public void ForceCurrentTimePosition(float fTimePosition)
    {
        if (IsPlaying) return;
        Manager.ActionShare = fTimePosition;
        shownAt = World.Current.Clock.RealTime;
    }

    /// <summary>Shows the parameters of an event, or nothing.</summary>
    public void ChangeAEEffectUI(ActionEvent? kEvent)
    {
        if (m_CurrentEffectUI.Exists()) m_CurrentEffectUI.DestroyNow();
        m_CurrentEffectUI = null;
        if (kEvent is null || World.Current.Assets.Load<ObjectTemplate>($"{Templates}AEEffectsUI/{kEvent.m_strAEEffectName}") == null) return;
        var panel = m_EffectUIParent.Node.Make<IAEEffectUILogic>($"{Templates}AEEffectsUI/{kEvent.m_strAEEffectName}");
        m_CurrentEffectUI = panel.Owner;
        panel.Open();
    }

    /// <summary>Copied events fit into rows of the same kind.</summary>
    public void UpdateTrackLineCopyPasteIcons(string strTrackEffectName)
    {
        foreach (var track in m_kTimeLineTracks) track.EnablePasteButtons(track.m_strAEEffectName == strTrackEffectName);
    }

    protected override void OnCreated()
    {
        foreach (var line in AELists.Lines("AEEffects"))
            if (line.Split('=') is [var effect, var count] && int.TryParse(count, out var rows))
                for (var row = 0; row < rows; row++) AddTrack(effect, row, m_kTimeLineTracks.Count);
        repeater.SetTimeLineTrackInfo(Constants.TimeLine.Effects.REPEATER, 0);
        m_kTimeLineTracks.Add(repeater);
        m_NeutralActionTimeSlider.OnValueChanged += ChangeLength;
        m_CameraPlayProbSlider.OnValueChanged += value =>
        {
            Action.m_fCameraUseProbability = value;
            Commit();
        };
        m_TimelineSlider.Changed += value =>
        {
            // Whoever takes the handle stops the action.
            if (IsPlaying) Pause();
            ForceCurrentTimePosition(value);
        };
    }

    protected override void OnFrame()
    {
        if (Manager.m_CurrentlyEditingAction is null) return;
        var now = Manager.ActionShare;
        m_TimelineSlider.SetSilently(now);
        UIUtils.setText(time, FormattableString.Invariant($"{now * Action.m_iNeutralActionTimeMS:0} ms"));
        if (AEUIController.WasPressed(Key.C)) CopyForward();
        if (AEUIController.WasPressed(Key.H)) Run(Fade(m_MenuIsHidden));
        if (!IsPlaying && World.Current.Clock.RealTime > shownAt + Again)
        {
            shownAt = World.Current.Clock.RealTime;
            Manager.ShowAgain();
        }
    }

    [Tap("PlayButton")]
    private void Play()
    {
        Manager.Play();
        ShowState();
    }

    [Tap("PauseButton")]
    private void Pause()
    {
        Manager.Pause();
        ShowState();
    }

    [Tap("MinMaxButton")] private void ToggleMenu() => Run(Fade(m_MenuIsHidden));

    [Tap("BackButton")]
    public void GoBack()
    {
        ChangeAEEffectUI(null);
        foreach (var track in m_kTimeLineTracks) track.Clear();
        Manager.m_CurrentlyEditingTimeLineEvent = null;
        HideHandles();
        Manager.Play();
        AEUIController.Instance.GoToPanel(m_IsDefaultAction ? AEUIController.ePANEL.EDIT_DEFAULT_ACTIONS : AEUIController.ePANEL.EDIT_ELEMENT_ACTIONS);
    }

    private static void HideHandles()
    {
        AEModelSkeleton.HideAll();
        AE3DAxis.Instance.Hide();
    }

    private void ShowState()
    {
        m_PlayButton.Interactable = !IsPlaying;
        m_PauseButton.Interactable = IsPlaying;
    }

    private static void Commit()
    {
        Manager.MakeOwn(Action);
        Manager.SaveActionsData(false);
    }

    private AETimeLineTrack AddTrack(string effect, int row, int index)
    {
        var track = m_TimelineTracksParent.Node.Make<AETimeLineTrack>(Templates + "TimeLine/TimeLineTrack");
        track.SetTimeLineTrackInfo(effect, row);
        track.Node.SiblingIndex = index;
        m_kTimeLineTracks.Insert(index, track);
        return track;
    }

    private void PrepareTracks()
    {
        ChangeAEEffectUI(null);
        Manager.m_CurrentlyEditingTimeLineEvent = null;
        // Some actions need more rows than others.
        foreach (var happening in Action.m_kActionEvents)
            if (m_kTimeLineTracks.FindLastIndex(track => track.m_strAEEffectName == happening.m_strAEEffectName) is >= 0 and var last
                && happening.m_strAEEffectName != Constants.TimeLine.Effects.REPEATER)
                for (var row = m_kTimeLineTracks[last].m_iAEEffectTrackIndex + 1; row <= happening.m_iAEEffectTrackIndex; row++)
                    AddTrack(happening.m_strAEEffectName, row, ++last);
        foreach (var track in m_kTimeLineTracks) track.PrepareTimeLineEvents(Action);
    }

    /// <summary>What happens keeps its moment; what then lies behind the end does not play until somebody opens it.</summary>
    private void ChangeLength(float value)
    {
        var length = Math.Clamp((int)value / TimeStep * TimeStep, CharacterAction.c_iNeutralActionTimeMSMin, CharacterAction.c_iNeutralActionTimeMSMax);
        m_NeutralActionTimeSlider.SetValue(length);
        if (length == Action.m_iNeutralActionTimeMS) return;
        ActionsManager.StretchActionEvents(Action.m_kActionEvents, Action.m_iNeutralActionTimeMS, length);
        Action.m_iNeutralActionTimeMS = length;
        Commit();
        PrepareTracks();
    }

    /// <summary>A copy of the chosen event right behind it, as long as there is room.</summary>
    private static void CopyForward()
    {
        var source = Manager.m_CurrentlyEditingTimeLineEvent;
        if (source == null || Manager.IsReadOnly || source.Event.m_strAEEffectName == Constants.TimeLine.Effects.REPEATER) return;
        var (start, length) = (source.Event.m_fStartingTime + source.Event.m_fDurationTime + CopyGap, source.Event.m_fDurationTime);
        if (start + length >= 1 || source.m_kTimeLineTrack.GetTrackEventsInRange(start, length, null).Count > 0) return;
        var copy = AEEditorManager.CloneObject(source.Event);
        copy.m_fStartingTime = start;
        Action.AddTimeLineEvent(copy);
        Commit();
        source.m_kTimeLineTrack.AddTrackEvent(copy).Select();
    }

    private void ShowMenu(bool shown)
    {
        m_MenuIsHidden = !shown;
        m_TimelinePanel.SetActive(shown);
        keys.SetActive(shown);
        m_TimelinePanel.GetOrAdd<AlphaGroup>().Alpha = 1;
        m_MinMaxButton.Node.LocalScale = new Vector3(1, shown ? 1 : -1, 1);
    }

    private IEnumerator<Wait?> Fade(bool shown)
    {
        if (shown == !m_MenuIsHidden) yield break;
        ShowMenu(true);
        m_MenuIsHidden = !shown;
        for (var passed = 0f; passed < FadeTime && m_MenuIsHidden == !shown; passed += World.Current.Clock.RealDelta)
        {
            m_TimelinePanel.Get<AlphaGroup>()!.Alpha = shown ? passed / FadeTime : 1 - passed / FadeTime;
            yield return null;
        }
        if (m_MenuIsHidden == !shown) ShowMenu(shown);
    }
}
