using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>Places the children of its object, those that are switched on. A child whose anchors span the parent shares the room that is left.</summary>
public abstract class LayoutGroup : Component, IContent
{
    private Vector2 gap, pad;
    private TextAlign align;
    private TextLevel level;

    internal bool IsArranged;

    private protected LayoutGroup(TextAlign align, TextLevel level) => (this.align, this.level) = (align, level);

    [TemplateField] public Vector2 Gap { get => gap; set => Set(ref gap, value); }
    /// <summary>Room left free at the sides, and above and below.</summary>
    [TemplateField] public Vector2 Pad { get => pad; set => Set(ref pad, value); }
    [TemplateField] public TextAlign Align { get => align; set => Set(ref align, value); }
    [TemplateField] public TextLevel Level { get => level; set => Set(ref level, value); }

    internal bool IsUsed => !WasDestroyed && ComponentEnabled;

    public abstract float PreferredWidth { get; }
    public abstract float PreferredHeight(float width);

    internal override void Attached() => RectNode.Layout = this;

    protected internal override void OnEnabled() => RectNode.ContentChanged();
    protected internal override void OnDisabled() => RectNode.ContentChanged();

    internal void Arrange(RectNode parent)
    {
        if (IsArranged) return;
        IsArranged = true;
        foreach (var child in parent.ChildList)
            if (child is RectNode rect) rect.LeaveSlot();
        var room = parent.Rect;
        Place(new Rect(room.X + pad.X, room.Y + pad.Y, room.Width - 2 * pad.X, room.Height - 2 * pad.Y));
    }

    /// <summary>Gives every child of <see cref="Shown"/> its slot.</summary>
    protected abstract void Place(Rect room);

    private protected IEnumerable<RectNode> Shown
    {
        get
        {
            foreach (var child in Node.ChildList)
                if (child is RectNode { Ignore: null, Owner.ActiveSelf: true } rect) yield return rect;
        }
    }

    /// <summary>How much of the free room lies before the content.</summary>
    private protected float Sideways => align switch { TextAlign.Left => 0, TextAlign.Right => 1, _ => 0.5f };
    private protected float Downwards => level switch { TextLevel.Top => 0, TextLevel.Bottom => 1, _ => 0.5f };

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        RectNode.ContentChanged();
    }
}
