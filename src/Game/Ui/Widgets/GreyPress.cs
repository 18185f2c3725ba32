using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Hears taps on a button that can't be used now, so that somebody can say why.</summary>
public sealed class GreyPress : Component, IPointerClick
{
    /// <summary>The reason, where it is always the same.</summary>
    [TemplateField] public string Says { get; set; } = "";

    public event Action? Heard;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!Get<Selectable>().Exists(out var button) || button.Interactable) return;
        if (Says.Length > 0) UIUtils.showFeedbackText(Says);
        Heard?.Invoke();
    }
}
