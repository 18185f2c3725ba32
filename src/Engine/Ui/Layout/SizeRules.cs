using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>Something that knows how much room it needs.</summary>
internal interface IContent
{
    float PreferredWidth { get; }
    float PreferredHeight(float width);
}

/// <summary>Works out the size of an element whose size is not simply given.</summary>
internal static class SizeRules
{
    /// <summary>The size that the element wants in a room of this size.</summary>
    public static Vector2 OwnSize(RectNode node, Vector2 room) =>
        Apply(node, room, (node.AnchorMax - node.AnchorMin) * room + node.SizeDelta);

    public static Vector2 Apply(RectNode node, Vector2 room, Vector2 size)
    {
        if (node.Fit is { IsUsed: true } fit)
        {
            if (fit.Width) size.X = ContentWidth(node);
            if (fit.Height) size.Y = ContentHeight(node, size.X);
        }
        if (node.Aspect is { IsUsed: true } aspect) size = aspect.Apply(size, room);
        return size;
    }

    public static float ContentWidth(RectNode node)
    {
        var width = 0f;
        foreach (var component in node.Owner.ComponentList)
            if (component is IContent content) width = MathF.Max(width, content.PreferredWidth);
        if (node.Layout is not null) return width;
        foreach (var child in node.ChildList)
            if (child is RectNode { Fit.Width: true, Owner.ActiveSelf: true } below) width = MathF.Max(width, ContentWidth(below));
        return width;
    }

    public static float ContentHeight(RectNode node, float width)
    {
        var height = 0f;
        foreach (var component in node.Owner.ComponentList)
            if (component is IContent content) height = MathF.Max(height, content.PreferredHeight(width));
        if (node.Layout is not null) return height;
        foreach (var child in node.ChildList)
            if (child is RectNode { Fit.Height: true, Owner.ActiveSelf: true } below)
                height = MathF.Max(height, OwnSize(below, new Vector2(width, 0)).Y);
        return height;
    }
}

/// <summary>Makes its object as large as what it shows: its text, or the children that a layout places.</summary>
public sealed class FitContent : Component
{
    private bool width = true, height;

    [TemplateField]
    public bool Width
    {
        get => width;
        set
        {
            width = value;
            RectNode.ContentChanged();
        }
    }

    [TemplateField]
    public bool Height
    {
        get => height;
        set
        {
            height = value;
            RectNode.ContentChanged();
        }
    }

    internal bool IsUsed => !WasDestroyed && ComponentEnabled;

    internal override void Attached() => RectNode.Fit = this;
    protected internal override void OnEnabled() => RectNode.ContentChanged();
    protected internal override void OnDisabled() => RectNode.ContentChanged();
}

public enum AspectMode { WidthFromHeight, HeightFromWidth, FitInParent, CoverParent }

/// <summary>Keeps the ratio of width to height.</summary>
public sealed class AspectFitter : Component
{
    private AspectMode mode;
    private float ratio = 1;

    [TemplateField]
    public AspectMode Mode
    {
        get => mode;
        set
        {
            mode = value;
            RectNode.SizeRuleChanged();
        }
    }

    [TemplateField]
    public float Ratio
    {
        get => ratio;
        set
        {
            ratio = MathF.Max(value, 0.001f);
            RectNode.SizeRuleChanged();
        }
    }

    internal bool IsUsed => !WasDestroyed && ComponentEnabled;

    internal override void Attached() => RectNode.Aspect = this;
    protected internal override void OnEnabled() => RectNode.SizeRuleChanged();
    protected internal override void OnDisabled() => RectNode.SizeRuleChanged();

    internal Vector2 Apply(Vector2 size, Vector2 room)
    {
        var parentIsWider = room.X > room.Y * ratio;
        return mode switch
        {
            AspectMode.WidthFromHeight => new Vector2(size.Y * ratio, size.Y),
            AspectMode.HeightFromWidth => new Vector2(size.X, size.X / ratio),
            _ when parentIsWider == (mode == AspectMode.FitInParent) => new Vector2(room.Y * ratio, room.Y),
            _ => new Vector2(room.X, room.X / ratio),
        };
    }
}

/// <summary>Lets a layout pass over its object.</summary>
public sealed class IgnoreLayout : Component
{
    internal override void Attached() => RectNode.Ignore = this;
}
