using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

public enum ControlState { Normal, Pressed, Disabled }

/// <summary>What all controls share: whether they can be used, whether they are held, and how both look.</summary>
public abstract class Selectable : Component, IPointerDown, IPointerUp
{
    private ControlLook? look;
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

    /// <summary>Shrinks while it is held and turns grey while it is switched off. Off for controls whose look the game changes.</summary>
    [TemplateField] public bool ShowsState { get; set; } = true;

    public bool IsHeld { get; private set; }

    /// <summary>Switched on itself and by all groups above.</summary>
    public bool CanBeUsed
    {
        get
        {
            if (!interactable || !IsRunning) return false;
            for (var node = Node; node is not null; node = node.Parent)
                if (node is RectNode { Group: { Interactable: false, IsRunning: true } }) return false;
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

    /// <summary>Changes the control's look; called when the state has become another one.</summary>
    protected virtual void ShowState(ControlState state) => (look ??= new ControlLook(this)).Show(state);

    protected internal override void OnEnabled() => Refresh();

    protected internal override void OnDisabled()
    {
        IsHeld = false;
        look?.Reset();
        if (shown == ControlState.Pressed) shown = ControlState.Normal;
    }

    private void Refresh()
    {
        if (!IsRunning) return;
        // A group that is switched off for a moment, as in a change of screens, does not turn its controls grey.
        var state = !interactable ? ControlState.Disabled : IsHeld && CanBeUsed ? ControlState.Pressed : ControlState.Normal;
        if (state == shown) return;
        shown = state;
        if (ShowsState) ShowState(state);
    }
}
