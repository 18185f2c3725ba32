using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>A page of a popup with a class and a template of its own.</summary>
public abstract class ITab : Component
{
    /// <summary>The popup that shows it.</summary>
    public IPopup? Parent { get; set; }

    public abstract bool VerticalScroll { get; }
    public abstract bool HorizontalScroll { get; }

    public abstract void configure(string parameters);
    public abstract void update();
    public abstract void translate();
}

/// <summary>The pages of a popup. Those of one placement share a place, and one of them is seen.</summary>
internal sealed class TabList(IPopup popup)
{
    private const string Templates = "UI/Tabs/Tab";

    private const float BarFades = 0.2f, Resting = 0.1f;

    private sealed record Entry(string Placement, string Name, SceneObject Box, ITab Tab, ScrollView Scroll, ScrollBar[] Bars)
    {
        public Vector2 Place { get; set; } = Scroll.Content!.AnchoredPosition;
    }

    private readonly List<Entry> entries = [];

    /// <summary>The place lies between two objects named after it, TopLeft and BottomRight.</summary>
    public SceneObject? Add(string placement, string name, string path, string parameters)
    {
        var (from, to) = (popup.Owner.FindBelow(placement + "TopLeft"), popup.Owner.FindBelow(placement + "BottomRight"));
        if (from == null || to == null || !from.Node.Parent.Exists(out var container)
            || entries.Exists(entry => entry.Placement == placement && entry.Name == name)) return null;
        var template = World.Current.Assets.Load<ObjectTemplate>(Templates + path);
        if (template == null || template.Root.Get<ITab>() == null) return null;

        Vector3 corner = from.Node.LocalPosition, end = to.Node.LocalPosition;
        var box = new SceneObject(name, container, rect: true);
        box.Add<AlphaGroup>();
        ((RectNode)box.Node).SizeDelta = new Vector2(end.X - corner.X, corner.Y - end.Y);
        box.Node.LocalPosition = (corner + end) / 2;
        var inside = new SceneObject("Inside", box.Node, rect: true);
        inside.Add<TouchArea>();
        inside.Add<RectClip>();
        ((RectNode)inside.Node).SetSize(((RectNode)box.Node).SizeDelta);

        var made = template.Create(inside.Node);
        var (tab, page) = (made.Get<ITab>()!, (RectNode)made.Node);
        page.AnchorMin = page.AnchorMax = page.Pivot = new Vector2(0, 1);
        page.AnchoredPosition = Vector2.Zero;
        var scroll = inside.Add<ScrollView>();
        (scroll.Content, scroll.Vertical, scroll.Horizontal) = (page, tab.VerticalScroll, tab.HorizontalScroll);
        ScrollBar?[] bars =
        [
            tab.VerticalScroll ? Bar("ScrollbarVertical", box, scroll) : null, tab.HorizontalScroll ? Bar("ScrollbarHorizontal", box, scroll) : null
        ];
        tab.Parent = popup;
        tab.configure(parameters);
        tab.translate();
        entries.Add(new Entry(placement, name, box, tab, scroll, [.. bars.OfType<ScrollBar>()]));
        Show(placement, 0);
        return made;
    }

    public void Hide(string placement) => Choose(placement, null);
    public void Show(string placement, int index) => Choose(placement, entries.Where(entry => entry.Placement == placement).ElementAtOrDefault(index));
    public void Show(string placement, string name) => Choose(placement, entries.Find(entry => entry.Placement == placement && entry.Name == name));

    /// <summary>Hidden pages go on too. Bars are only seen while something moves.</summary>
    public void Update()
    {
        foreach (var entry in entries)
        {
            var moved = entry.Scroll.Content!.AnchoredPosition - entry.Place;
            entry.Place += moved;
            foreach (var bar in entry.Bars)
                UIUtils.setAlpha(bar.Owner,
                    MathF.Abs(bar.IsHorizontal ? moved.X : moved.Y) > Resting
                        ? 1
                        : MathF.Max(0, UIUtils.getAlpha(bar.Owner) - World.Current.Clock.RealDelta / BarFades));
            entry.Tab.update();
        }
    }

    private static ScrollBar Bar(string name, SceneObject box, ScrollView scroll)
    {
        var bar = box.Node.Make<ScrollBar>("UI/Prefabs/Form/" + name);
        bar.View = scroll;
        UIUtils.setAlpha(bar.Owner, 0);
        return bar;
    }

    private void Choose(string placement, Entry? chosen)
    {
        foreach (var entry in entries)
            if (entry.Placement == placement) UIUtils.setGOVisible(entry.Box, entry == chosen);
    }
}
