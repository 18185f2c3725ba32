namespace Stonewake.Engine.Ui;

/// <summary>Reports clicks. A disabled button still swallows them.</summary>
public class PushButton : Selectable, IPointerClick
{
    public event Action? Clicked;

    /// <summary>When it goes, one of its kind takes its place, and whoever presses on means that one: for gifts, never for wares.</summary>
    public bool HasNext { get; set; }

    /// <summary>It answers a question that has to be read first: the second press of a pair that opened it doesn't count.</summary>
    public bool IsAnswer { get; set; }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (CanBeUsed) Click();
    }

    /// <summary>As if the player had clicked it, usable or not.</summary>
    public void Click() => Clicked?.Invoke();

    public void RemoveListeners() => Clicked = null;
}
