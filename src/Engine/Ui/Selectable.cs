using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

public enum ControlState { Normal, Pressed, Disabled }

/// <summary>What all controls share: whether they can be used, and whether they are held.</summary>
public abstract class Selectable : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    private bool interactable = true;
    private ControlState shown;

    /// <summary>The control's own switch; see <see cref="CanBeUsed"/> for the groups above it.</summary>
    [TemplateField]
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value) return;
            interactable = value;
            Refresh();
        }
    }

    /// <summary>Shows its state by itself. Off for controls whose look the game changes.</summary>
    [TemplateField] public bool ShowsState { get; set; } = true;

    public bool IsHeld { get; private set; }
    public bool IsUnderPointer { get; private set; }

    /// <summary>Switched on itself and by all groups above.</summary>
    public bool CanBeUsed
    {
        get
        {
            if (!interactable || !IsRunning) return false;
            for (Node? node = Node; node is not null; node = node.Parent)
                if (node.Owner.Get<AlphaGroup>() is { Interactable: false, ComponentEnabled: true }) return false;
            return true;
        }
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        IsHeld = true;
        Refresh();
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        IsHeld = false;
        Refresh();
    }

    public virtual void OnPointerEnter(PointerEvent pointer) => IsUnderPointer = true;
    public virtual void OnPointerExit(PointerEvent pointer) => IsUnderPointer = false;

    /// <summary>Changes the control's look; called when the state has become another one.</summary>
    protected virtual void ShowState(ControlState state) { }

    protected internal override void OnEnabled() => Refresh();

    protected internal override void OnDisabled() => IsHeld = IsUnderPointer = false;

    internal void Refresh()
    {
        if (!IsRunning) return;
        var state = !CanBeUsed ? ControlState.Disabled : IsHeld ? ControlState.Pressed : ControlState.Normal;
        if (state == shown) return;
        shown = state;
        if (ShowsState) ShowState(state);
    }
}
