using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Hears taps on a button that can't be used now, so that somebody can say why.</summary>
public sealed class GreyPress : Component, IPointerClick
{
    public event Action? Heard;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (Get<PushButton>().Exists(out var button) && !button.Interactable) Heard?.Invoke();
    }
}
