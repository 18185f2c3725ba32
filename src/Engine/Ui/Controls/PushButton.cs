namespace Stonewake.Engine.Ui;

/// <summary>Reports clicks. A disabled button still swallows them.</summary>
public class PushButton : Selectable, IPointerClick
{
    public event Action? Clicked;

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (CanBeUsed) Click();
    }

    /// <summary>As if the player had clicked it, usable or not.</summary>
    public void Click() => Clicked?.Invoke();

    public void RemoveListeners() => Clicked = null;
}
