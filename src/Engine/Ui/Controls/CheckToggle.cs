using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>Is on or off. In a group only one is on.</summary>
public class CheckToggle : Selectable, IPointerClick
{
    private bool isOn;
    private ToggleGroup? group;

    /// <summary>Raised with the new value.</summary>
    public event Action<bool>? Changed;

    [TemplateField]
    public bool IsOn
    {
        get => isOn;
        set => Set(value, tell: true);
    }

    /// <summary>Visible while the toggle is on.</summary>
    [Part("Mark")] public SceneObject? Mark;

    [TemplateField]
    public ToggleGroup? Group
    {
        get => group;
        set
        {
            if (group == value) return;
            if (group.Exists()) group.Members.Remove(this);
            group = value;
            if (IsRunning) Join();
        }
    }

    public void SetSilently(bool value) => Set(value, tell: false);
    public void RemoveListeners() => Changed = null;

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (CanBeUsed) IsOn = !isOn;
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Join();
        ShowValue();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (group.Exists()) group.Members.Remove(this);
    }

    private void Join()
    {
        if (group == null || group.Members.Contains(this)) return;
        group.Members.Add(this);
        if (isOn) group.TurnOthersOff(this);
    }

    private void Set(bool value, bool tell)
    {
        if (isOn == value) return;
        // The last one of a group stays on unless the group may be empty.
        if (!value && IsRunning && group.Exists() && !group.AllowsNone && !group.Members.Exists(other => other != this && other.isOn)) return;
        isOn = value;
        if (value && IsRunning && group.Exists()) group.TurnOthersOff(this);
        ShowValue();
        if (tell) Changed?.Invoke(value);
    }

    /// <summary>Called whenever the value may have changed, also silently.</summary>
    protected virtual void ShowValue()
    {
        if (Created && Mark.Exists()) Mark.SetActive(isOn);
    }
}

/// <summary>Lets at most one of its toggles be on.</summary>
public class ToggleGroup : Component
{
    internal readonly List<CheckToggle> Members = [];

    [TemplateField] public bool AllowsNone { get; set; }

    public CheckToggle? Active => Members.Find(toggle => toggle.IsOn);

    internal void TurnOthersOff(CheckToggle chosen)
    {
        foreach (var toggle in Members.ToArray())
            if (!ReferenceEquals(toggle, chosen)) toggle.IsOn = false;
    }
}
