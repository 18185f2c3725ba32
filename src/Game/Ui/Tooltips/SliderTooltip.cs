using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Tooltips;

/// <summary>Says what a slider is set to while the pointer is over it.</summary>
public sealed class SliderTooltip : Component, IPointerEnter, IPointerExit
{
    [Part("Tip")] private SceneObject panel = null!;
    [Part("TipText")] private TextView text = null!;

    /// <summary>Text ids of the values from 0 on; the others show their number.</summary>
    public IReadOnlyList<string> TIDs { get; set; } = [];

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (Get<ValueSlider>().Exists(out var slider)) Write(slider.Value);
        Show(true);
    }

    public void OnPointerExit(PointerEvent pointer) => Show(false);

    protected override void OnCreated()
    {
        Show(false);
        if (Get<ValueSlider>().Exists(out var slider)) slider.Changed += Write;
    }

    private void Show(bool shown) => panel.SetActive(shown);

    private void Write(float value)
    {
        var index = (int)MathF.Round(value);
        UIUtils.setText(text, TIDs.ElementAtOrDefault(index) is { } tid ? TranslationsManager.Instance.get(tid) : index.ToString(CultureInfo.InvariantCulture));
    }
}
