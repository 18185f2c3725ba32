using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Shows one of several texts. A tap opens the others below it, or above if there is more room.</summary>
public sealed class Dropdown : Component
{
    private const float RowHeight = 56, Most = 8.5f, Frame = 28, Distance = 6, Edge = 24;

    [Part("Text")] private TextView label = null!;

    private List<string> mOptions = [];
    private int mValue;

    /// <summary>Another option is shown now.</summary>
    public event Action<int>? Changed;

    [TemplateField]
    public List<string> Options
    {
        get => mOptions;
        set
        {
            mOptions = value;
            SetSilently(mValue);
        }
    }

    public int Value
    {
        get => mValue;
        set
        {
            var before = mValue;
            SetSilently(value);
            if (mValue != before) Changed?.Invoke(mValue);
        }
    }

    /// <summary>Empty without options.</summary>
    public string Text => mOptions.ElementAtOrDefault(mValue) ?? "";

    public void SetSilently(int value)
    {
        mValue = Math.Clamp(value, 0, Math.Max(0, mOptions.Count - 1));
        UIUtils.setText(label, Text);
    }

    protected override void OnCreated()
    {
        if (mOptions.Count > 0) SetSilently(mValue);
        if (Get<PushButton>().Exists(out var button)) button.Clicked += Open;
    }

    private void Open()
    {
        if (mOptions.Count == 0 || !World.Current.Assets.Load<ObjectTemplate>("UI/Prefabs/Form/DropdownList").Exists(out var template)) return;
        var screen = RectNode;
        while (screen.Parent is RectNode above && above.Owner.Get<UiCanvas>() == null) screen = above;
        var list = template.Create(screen).Get<DropdownList>()!;
        list.configure(mOptions, mValue, chosen => Value = chosen);
        Place(list.Panel, screen);
    }

    private void Place(RectNode panel, RectNode screen)
    {
        var own = RectNode.WorldRect;
        Vector3 min = screen.FromWorld(new Vector3(own.Min, 0)), max = screen.FromWorld(new Vector3(own.Max, 0));
        float below = min.Y - screen.Rect.Min.Y, above = screen.Rect.Max.Y - max.Y;
        var height = Math.Min(Math.Min(mOptions.Count, Most) * RowHeight + Frame, Math.Max(below, above) - Distance - Edge);
        var down = below - Distance - Edge >= height || below >= above;
        panel.Pivot = new Vector2(0, down ? 1 : 0);
        panel.SetSize(new Vector2(max.X - min.X, height));
        panel.LocalPosition = new Vector3(min.X, down ? min.Y - Distance : max.Y + Distance, 0);
    }
}

/// <summary>What a drop-down offers. A tap beside it closes it.</summary>
public sealed class DropdownList : Component
{
    [Part("Beside")] private PushButton beside = null!;
    [Part("Panel")] private RectNode panel = null!;
    [Part("List")] private ScrollView list = null!;
    [Part("Option")] private PushButton option = null!;

    public RectNode Panel => panel!;

    public void configure(IReadOnlyList<string> options, int current, Action<int> choose)
    {
        beside.Clicked += Owner.Destroy;
        for (var i = 0; i < options.Count; i++)
        {
            var index = i;
            var row = i == 0 ? option.Owner : option.Owner.Copy(option.Node.Parent);
            UIUtils.setText(row.FindBelow("Text"), options[i]);
            UIUtils.enableButton(row, i == current);
            row.Get<PushButton>()!.Clicked += () =>
            {
                Owner.Destroy();
                choose(index);
            };
        }
        list.NormalisedPosition = new Vector2(0, 1 - current / Math.Max(1f, options.Count - 1));
    }
}
