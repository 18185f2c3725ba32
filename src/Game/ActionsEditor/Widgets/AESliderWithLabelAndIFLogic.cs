using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.ActionsEditor.Widgets;

/// <summary>A number with its name: dragged on a slider, or typed beside it.</summary>
public sealed class AESliderWithLabelAndIFLogic : Component
{
    private const string STRING_FORMAT_SLIDER = "0.####";

    [Part("Slider")] private ValueSlider m_Slider = null!;
    [Part("InputField")] private TextField? m_InputField = null;
    [Part("Label")] private TextView? m_Label = null;

    private string shown = "";

    /// <summary>The user has chosen another number.</summary>
    public event Action<float>? OnValueChanged;

    public string GetLabelValue => m_Label == null ? "" : m_Label.Text;

    public void SetSliderConfig(float minValue, float maxValue, float currentValue, bool hasWholeValuesOnly)
    {
        (m_Slider.Smallest, m_Slider.Largest, m_Slider.WholeNumbers) = (minValue, maxValue, hasWholeValuesOnly);
        // The handle only moves with the value, which may be the one that the old ends had.
        m_Slider.SetSilently(minValue == currentValue ? maxValue : minValue);
        SetValue(currentValue);
    }

    /// <summary>Nobody is told. A number beyond the ends is shown as it is.</summary>
    public void SetValue(float fValue)
    {
        m_Slider.SetSilently(fValue);
        Show(fValue);
    }

    public void SetLabel(string text) => UIUtils.setText(m_Label, text);

    public void SetInteractable(bool flag)
    {
        m_Slider.Interactable = flag;
        if (m_InputField != null) m_InputField.Interactable = flag;
    }

    protected override void OnCreated()
    {
        m_Slider.Changed += value =>
        {
            var before = shown;
            Show(value);
            if (shown != before) OnValueChanged?.Invoke(value);
        };
        if (m_InputField != null) m_InputField.Ended += Type;
    }

    private void Type(string text)
    {
        if (text == shown) return;
        if (float.TryParse(text.Replace(',', '.'), CultureInfo.InvariantCulture, out var typed) && m_Slider.Smallest <= typed && typed <= m_Slider.Largest)
        {
            m_Slider.SetSilently(typed);
            Show(m_Slider.Value);
            OnValueChanged?.Invoke(m_Slider.Value);
        }
        else if (m_InputField != null) m_InputField.Text = shown;
    }

    private void Show(float value)
    {
        shown = value.ToString(STRING_FORMAT_SLIDER, CultureInfo.InvariantCulture);
        if (m_InputField != null) m_InputField.Text = shown;
    }
}
