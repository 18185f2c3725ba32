using System.Numerics;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Objects;

/// <summary>The place of an interface element: anchors in the parent's rectangle, a pivot, a size.
/// Below a layout the element's anchored position shifts it from the place that the layout gives it.</summary>
public sealed class RectNode : Node
{
    private Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchored, sizeDelta = new(100);
    private float depth;
    private Rect rect, slot;
    private Vector2 place;
    private bool measured, hasSlot;

    // What the components of this object do with it; they enter themselves.
    internal UiCanvas? Canvas;
    internal AlphaGroup? Group;
    internal RectClip? Clip;
    internal LayoutGroup? Layout;
    internal FitContent? Fit;
    internal AspectFitter? Aspect;
    internal IgnoreLayout? Ignore;

    internal RectNode(SceneObject owner) : base(owner) { }

    public Vector2 AnchorMin { get => anchorMin; set { anchorMin = value; Resized(); } }
    public Vector2 AnchorMax { get => anchorMax; set { anchorMax = value; Resized(); } }
    public Vector2 Pivot { get => pivot; set { pivot = value; Resized(); } }
    public Vector2 SizeDelta { get => sizeDelta; set { sizeDelta = value; Resized(); } }

    public Vector2 AnchoredPosition
    {
        get => anchored;
        set
        {
            if (measured) place += value - anchored;
            anchored = value;
            Moved();
        }
    }

    /// <summary>Distance of the lower left corner from the lower left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => anchored - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            sizeDelta -= change;
            anchored += change * (Vector2.One - pivot);
            Resized();
        }
    }

    /// <summary>Distance of the upper right corner from the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => anchored + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            sizeDelta += change;
            anchored += change * pivot;
            Resized();
        }
    }

    /// <summary>The element's own rectangle; its pivot is the origin.</summary>
    public Rect Rect
    {
        get
        {
            Measure();
            return rect;
        }
    }

    public override Vector3 LocalPosition
    {
        get
        {
            Measure();
            return new Vector3(place, depth);
        }
        set
        {
            Measure();
            depth = value.Z;
            AnchoredPosition = anchored + new Vector2(value.X, value.Y) - place;
        }
    }

    /// <summary>The rectangle in world units, which are pixels on an overlay canvas.</summary>
    public Rect WorldRect
    {
        get
        {
            var own = Rect;
            Vector3 a = ToWorldPoint(new Vector3(own.Min, 0)), b = ToWorldPoint(new Vector3(own.Max, 0));
            if (ToWorld is { M12: 0, M21: 0 }) return Rect.FromMinMax(Flat(Vector3.Min(a, b)), Flat(Vector3.Max(a, b)));
            Vector3 c = ToWorldPoint(new Vector3(own.X, own.Y + own.Height, 0)), d = ToWorldPoint(new Vector3(own.X + own.Width, own.Y, 0));
            return Rect.FromMinMax(Flat(Vector3.Min(Vector3.Min(a, b), Vector3.Min(c, d))), Flat(Vector3.Max(Vector3.Max(a, b), Vector3.Max(c, d))));
        }
    }

    /// <summary>Gives the element this size whatever its anchors are.</summary>
    public void SetSize(Vector2 size) => SizeDelta = size - (anchorMax - anchorMin) * (ParentRect?.Rect.Size ?? Vector2.Zero);

    internal RectNode? ParentRect => ParentNode as RectNode;

    /// <summary>Something looks different and nothing has changed its place or size.</summary>
    internal void Redraw() => CanvasAbove(this)?.Changed();

    internal static UiCanvas? CanvasAbove(Node start)
    {
        for (var node = start; node is not null; node = node.ParentNode)
            if (node is RectNode { Canvas: { WasDestroyed: false } canvas }) return canvas;
        return null;
    }

    internal override void CopyPlacement(Node source)
    {
        base.CopyPlacement(source);
        var other = (RectNode)source;
        (anchorMin, anchorMax, pivot, anchored, sizeDelta, depth) = (other.anchorMin,
            other.anchorMax, other.pivot, other.anchored, other.sizeDelta, other.depth);
        measured = false;
    }

    internal override void TreeChanged()
    {
        base.TreeChanged();
        OuterChanged();
    }

    protected override void Moved()
    {
        // What nobody has placed has not been drawn either.
        if (!IsPlaced) return;
        base.Moved();
        Redraw();
    }

    protected override void ParentChanged()
    {
        hasSlot = false;
        ForgetSize();
        Moved();
    }

    /// <summary>Text or children of this element have changed: the places of its children and its own size may depend on them.</summary>
    internal void ContentChanged()
    {
        if (Layout is not null)
        {
            Layout.IsArranged = false;
            foreach (var child in ChildList)
            {
                if (child is not RectNode { measured: true } below) continue;
                below.ForgetSize();
                if (below.IsPlaced) below.Displace();
            }
            Redraw();
        }
        if (Fit is null) return;
        ForgetSize();
        Moved();
        OuterChanged();
    }

    internal void SizeRuleChanged() => Resized();

    /// <summary>Called by the layout above.</summary>
    internal void TakeSlot(Rect area) => (slot, hasSlot) = (area, true);

    internal void LeaveSlot() => hasSlot = false;

    private void OuterChanged()
    {
        if (ParentNode is RectNode parent && (parent.Layout is not null || parent.Fit is not null)) parent.ContentChanged();
    }

    private void Resized()
    {
        OuterChanged();
        if (!measured) return;
        ForgetSize();
        Moved();
    }

    /// <summary>What is measured has measured ancestors, so an unmeasured node has no measured child.</summary>
    private void ForgetSize()
    {
        measured = false;
        if (Layout is not null) Layout.IsArranged = false;
        foreach (var child in ChildList)
            if (child is RectNode { measured: true } below) below.ForgetSize();
    }

    private void Measure()
    {
        if (measured) return;
        var parent = ParentRect;
        var area = parent?.Rect ?? default;
        if (parent?.Layout is { IsUsed: true } layout) layout.Arrange(parent);
        else hasSlot = false;
        Vector2 size, corner;
        if (hasSlot) (size, corner) = (slot.Size, slot.Min + slot.Size * pivot);
        else
        {
            size = SizeRules.Apply(this, area.Size, (anchorMax - anchorMin) * area.Size + sizeDelta);
            corner = area.Min + (anchorMin + (anchorMax - anchorMin) * pivot) * area.Size;
        }
        rect = new Rect(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        place = corner + anchored;
        measured = true;
    }

    private static Vector2 Flat(Vector3 v) => new(v.X, v.Y);
}
