using System.Globalization;
using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Timeline;
using Stonewake.Game.ActionsEditor.Widgets;
using static Stonewake.Game.Presentation.Constants.TimeLine;

namespace Stonewake.Game.ActionsEditor.Effects;

/// <summary>
/// The parameters of one event. A panel shows what the event says and what it would take for the rest; looking at it changes nothing. What it has filled
/// in is written with the first real change.
/// </summary>
public abstract class IAEEffectUILogic : Component
{
    /// <summary>Until a length that does not fit springs back, in seconds.</summary>
    private const double ResetTime = 1;

    private AESliderWithLabelAndIFLogic? duration;
    private double resetAt = double.MaxValue;

    protected static AEEditorManager Manager => AEEditorManager.SharedInstance;
    protected AETimeLineTrackEvent Box { get; private set; } = null!;
    protected JsonObject Given => Box.m_kEventJSONData;

    /// <summary>The panel has just been made for the chosen event.</summary>
    internal void Open()
    {
        Box = Manager.m_CurrentlyEditingTimeLineEvent!;
        if (!Box.Event.m_bStretchEnabled && !Manager.IsReadOnly) BringBack();
        if (Owner.FindBelow("EffectDurationSlider").Exists(out var slider))
        {
            duration = slider.Get<AESliderWithLabelAndIFLogic>()!;
            duration.SetSliderConfig(TRACK_MIN_DURATION_TIME, 1, Box.Event.m_fDurationTime, hasWholeValuesOnly: false);
            duration.OnValueChanged += ChangeDuration;
        }
        PrepareAEEffect();
        if (Manager.IsReadOnly) Owner.GetOrAdd<AlphaGroup>().Interactable = false;
    }

    /// <summary>Brings what the event says to the controls, and what they change back to the event.</summary>
    protected abstract void PrepareAEEffect();

    /// <summary>The event has another length.</summary>
    protected virtual void OnDurationChanged() { }

    protected T Control<T>(string name) where T : Component => Owner.FindBelow(name).Exists(out var found) && found.Get<T>().Exists(out var control)
        ? control
        : throw new InvalidOperationException($"{Owner.Name} has no {name}.");

    /// <summary>What the event lacks is what the game takes for it.</summary>
    protected string Fill(string key, string usual)
    {
        if (!Given.ContainsKey(key)) Given[key] = usual;
        return Given.Text(key);
    }

    protected void Set(string key, string value) => Given[key] = value;
    protected void Set(string key, bool value) => Given[key] = value ? Constants.JSON.Values.TRUE : Constants.JSON.Values.FALSE;

    protected void BindNumber(string slider, string key, float min, float max, string usual, bool whole = false)
    {
        var control = Control<AESliderWithLabelAndIFLogic>(slider);
        control.SetSliderConfig(min, max, float.TryParse(Fill(key, usual), CultureInfo.InvariantCulture, out var value) ? value : min, whole);
        control.OnValueChanged += next =>
        {
            Set(key, next.ToString(CultureInfo.InvariantCulture));
            Box.Commit();
        };
    }

    /// <param name="changed">Told before the event takes it over.</param>
    protected CheckToggle BindOption(string toggle, string key, Action<bool>? changed = null)
    {
        Fill(key, Constants.JSON.Values.FALSE);
        var control = Control<CheckToggle>(toggle);
        control.SetSilently(Given.Flag(key));
        control.Changed += on =>
        {
            Set(key, on);
            changed?.Invoke(on);
            Box.Commit();
        };
        return control;
    }

    /// <summary>One of several toggles is on; a click on it changes nothing.</summary>
    protected void BindChoice(string key, string usual, params (string Toggle, string Value)[] choices)
    {
        Fill(key, usual);
        Show();
        foreach (var (toggle, value) in choices)
            Control<CheckToggle>(toggle).Changed += _ =>
            {
                if (Given.Text(key) != value)
                {
                    Set(key, value);
                    Box.Commit();
                }
                Show();
            };

        void Show()
        {
            foreach (var (toggle, value) in choices) Control<CheckToggle>(toggle).SetSilently(Given.Text(key) == value);
        }
    }

    protected void BindCurve()
    {
        var curve = Control<AEEffectCurveLogic>("EffectCurves");
        curve.SetCurrentSelected(int.TryParse(Fill(Constants.JSON.Keys.CURVE_INDEX, Constants.JSON.Values.INT_ONE), out var index) ? index : -1);
        curve.OnItemSelected += next =>
        {
            Set(Constants.JSON.Keys.CURVE_INDEX, next.ToString(CultureInfo.InvariantCulture));
            Box.Commit();
        };
    }

    /// <summary>A list whose entry the event names. What the list lacks stands at its end and is kept.</summary>
    /// <param name="current">Which of the entries is the event's.</param>
    protected AEComboPicker BindList(string list, IEnumerable<AELists.Item> items, string stored,
        Predicate<AEComboPicker.ComboPickerItem> current, Action<AEComboPicker.ComboPickerItem> choose)
    {
        var picker = Control<AEComboPicker>(list);
        picker.Fill(items);
        var index = Enumerable.Range(0, picker.GetItemCount)
            .FirstOrDefault(i => picker.GetItemAtIdx(i) is { m_eItemType: AEComboPicker.EItemType.E_COMMON_ITEM } item && current(item), -1);
        if (index < 0 && stored != "")
        {
            picker.AddItemSeparator("Missing");
            picker.AddItem(stored, isFixed: true);
            index = picker.GetItemCount - 1;
        }
        picker.SetSelected(index);
        if (Owner.FindBelow("Search").Exists(out var search)) search.Get<TextField>()!.Changed += picker.Filter;
        picker.OnItemSelected += next =>
        {
            if (picker.GetItemAtIdx(next) is not { m_strItemSeparator: not "Missing" } item) return;
            choose(item);
            Box.Commit();
        };
        return picker;
    }

    protected override void OnFrame()
    {
        if (World.Current.Clock.RealTime < resetAt) return;
        resetAt = double.MaxValue;
        if (duration != null) duration.SetValue(Box.Event.m_fDurationTime);
    }

    /// <param name="wanted">A share of the whole action.</param>
    private void ChangeDuration(float wanted)
    {
        var allowed = Box.m_kTimeLineTrack.CheckForEventResizeCollision(Box, wanted);
        resetAt = allowed == wanted ? double.MaxValue : World.Current.Clock.RealTime + ResetTime;
        if (allowed == Box.Event.m_fDurationTime || allowed < TRACK_MIN_DURATION_TIME) return;
        Box.UpdateEventDuration(allowed);
        OnDurationChanged();
    }

    /// <summary>An event that a shorter action has left behind its end plays again, as a short one.</summary>
    private void BringBack()
    {
        Box.Event.m_bStretchEnabled = true;
        var length = Math.Min(Box.Event.m_fDurationTime, TRACK_DEFAULT_DURATION_TIME);
        Box.Event.m_fStartingTime = Math.Min(Box.Event.m_fStartingTime, 1 - length);
        Box.UpdateEventDuration(length);
    }
}
