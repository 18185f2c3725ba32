using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Tells when something is held down for a moment. Then it is no tap any more.</summary>
public sealed class TapAndHold : Component, IPointerDown, IPointerUp, IPointerExit
{
    private PointerEvent? press;
    private double since;

    public event Action? Held;

    public void OnPointerDown(PointerEvent pointer) => (press, since) = (pointer, World.Current.Clock.RealTime);
    public void OnPointerUp(PointerEvent pointer) => press = null;
    public void OnPointerExit(PointerEvent pointer) => press = null;

    protected override void OnFrame()
    {
        if (press is null || World.Current.Clock.RealTime - since <= GlobalConstants.UI_TAP_AND_HOLD_TIMER) return;
        press.MayClick = false;
        press = null;
        Held?.Invoke();
    }
}
