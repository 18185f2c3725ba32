using System.Numerics;

namespace Stonewake.Engine.Objects;

/// <summary>The place of an interface element: anchors in the parent's rectangle, a pivot, a size.</summary>
public sealed class RectNode : Node
{
    private Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchored, sizeDelta = new(100);
    private float depth;
    private Rect rect;
    private Vector2 place;
    private bool measured;

    internal RectNode(SceneObject owner) : base(owner) { }

    public Vector2 AnchorMin { get => anchorMin; set { anchorMin = value; Resized(); } }
    public Vector2 AnchorMax { get => anchorMax; set { anchorMax = value; Resized(); } }
    public Vector2 Pivot { get => pivot; set { pivot = value; Resized(); } }
    public Vector2 AnchoredPosition { get => anchored; set { anchored = value; Resized(); } }
    public Vector2 SizeDelta { get => sizeDelta; set { sizeDelta = value; Resized(); } }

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
            var a = ToWorldPoint(new Vector3(own.Min, 0));
            var b = ToWorldPoint(new Vector3(own.Max, 0));
            return Rect.FromMinMax(new Vector2(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y)), new Vector2(MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y)));
        }
    }

    /// <summary>Gives the element this size whatever its anchors are.</summary>
    public void SetSize(Vector2 size) => SizeDelta = size - (anchorMax - anchorMin) * ParentRect.Size;

    internal override void CopyPlacement(Node source)
    {
        base.CopyPlacement(source);
        var other = (RectNode)source;
        (anchorMin, anchorMax, pivot, anchored, sizeDelta, depth) = (other.anchorMin, other.anchorMax, other.pivot, other.anchored, other.sizeDelta, other.depth);
        measured = false;
    }

    protected override void ParentChanged()
    {
        ForgetSize();
        Moved();
    }

    private Rect ParentRect => ParentNode is RectNode parent ? parent.Rect : default;

    private void Resized()
    {
        if (!measured) return;
        ForgetSize();
        Moved();
    }

    /// <summary>What is measured has measured ancestors, so an unmeasured node has no measured child.</summary>
    private void ForgetSize()
    {
        measured = false;
        foreach (var child in ChildList)
            if (child is RectNode { measured: true } below) below.ForgetSize();
    }

    private void Measure()
    {
        if (measured) return;
        var parent = ParentRect;
        var size = (anchorMax - anchorMin) * parent.Size + sizeDelta;
        rect = new Rect(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        place = parent.Min + (anchorMin + (anchorMax - anchorMin) * pivot) * parent.Size + anchored;
        measured = true;
    }
}
