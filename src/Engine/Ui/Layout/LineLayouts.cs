using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <param name="axis">0 along the width, 1 along the height.</param>
public abstract class LineLayout(int axis) : LayoutGroup(TextAlign.Centre, TextLevel.Middle)
{
    /// <summary>The room that the children leave free, and how many of them share it.</summary>
    private protected (float Left, int Sharing) Divide(Rect room)
    {
        var used = 0f;
        int count = 0, sharing = 0;
        foreach (var child in Shown)
        {
            var shares = Shares(child);
            var own = SizeRules.OwnSize(child, room.Size)[axis];
            if (!shares && own <= 0) continue;
            count++;
            if (shares) sharing++;
            else used += own;
        }
        return (room.Size[axis] - used - Gap[axis] * Math.Max(0, count - 1), sharing);
    }

    private protected bool Shares(RectNode child) =>
        child.AnchorMin[axis] < child.AnchorMax[axis] && !(child.Fit is { } fit && (axis == 0 ? fit.Width : fit.Height));
}

/// <summary>Places its children side by side.</summary>
public sealed class RowLayout() : LineLayout(0)
{
    private const float LeastShare = 0.4f;

    public override float PreferredWidth
    {
        get
        {
            float width = 0, gaps = 0;
            foreach (var child in Shown)
            {
                var own = child.Fit is { Width: true } ? SizeRules.ContentWidth(child) : child.SizeDelta.X;
                if (own <= 0) continue;
                width += own + gaps;
                gaps = Gap.X;
            }
            return width + 2 * Pad.X;
        }
    }

    public override float PreferredHeight(float width)
    {
        var height = 0f;
        foreach (var child in Shown) height = MathF.Max(height, SizeRules.OwnSize(child, default).Y);
        return height + 2 * Pad.Y;
    }

    protected override void Place(Rect room)
    {
        var (left, sharing) = Divide(room);
        var narrow = left < 0 && sharing == 0 ? Narrowing(room, -left) : 1;
        if (narrow < 1) left = 0;
        var x = room.X + (sharing > 0 ? 0 : left * Sideways);
        foreach (var child in Shown)
        {
            var size = SizeRules.OwnSize(child, Shares(child) ? room.Size with { X = left / sharing } : room.Size);
            if (size.X <= 0 && !Shares(child)) continue;
            if (narrow < 1 && IsWritten(child)) size.X *= narrow;
            child.TakeSlot(new Rect(x, room.Y + (room.Height - size.Y) * (1 - Downwards), size.X, size.Y));
            x += size.X + Gap.X;
        }
    }

    /// <summary>
    /// What a longer language needs more than there is, the texts give up: they get smaller letters. A row that is only a point for its content stays as it is.
    /// </summary>
    private float Narrowing(Rect room, float excess)
    {
        var written = 0f;
        foreach (var child in Shown)
            if (IsWritten(child)) written += SizeRules.OwnSize(child, room.Size).X;
        return excess < written * (1 - LeastShare) ? 1 - excess / written : 1;
    }

    private static bool IsWritten(RectNode child) =>
        child.Fit is { Width: true } && (child.Layout is RowLayout || child.Owner.Get<TextView>() is { Smallest: > 0 });
}

/// <summary>Places its children one below the other.</summary>
public sealed class ColumnLayout() : LineLayout(1)
{
    public override float PreferredWidth
    {
        get
        {
            var width = 0f;
            foreach (var child in Shown) width = MathF.Max(width, child.Fit is { Width: true } ? SizeRules.ContentWidth(child) : child.SizeDelta.X);
            return width + 2 * Pad.X;
        }
    }

    public override float PreferredHeight(float width)
    {
        float height = 0, gaps = 0;
        foreach (var child in Shown)
        {
            var own = SizeRules.OwnSize(child, new Vector2(width - 2 * Pad.X, 0)).Y;
            if (own <= 0) continue;
            height += own + gaps;
            gaps = Gap.Y;
        }
        return height + 2 * Pad.Y;
    }

    protected override void Place(Rect room)
    {
        var (left, sharing) = Divide(room);
        var top = room.Y + room.Height - (sharing > 0 ? 0 : left * Downwards);
        foreach (var child in Shown)
        {
            var size = SizeRules.OwnSize(child, Shares(child) ? room.Size with { Y = left / sharing } : room.Size);
            if (size.Y <= 0 && !Shares(child)) continue;
            child.TakeSlot(new Rect(room.X + (room.Width - size.X) * Sideways, top - size.Y, size.X, size.Y));
            top -= size.Y + Gap.Y;
        }
    }
}

/// <summary>Places its children in rows, as many in each as have room.</summary>
public sealed class GridLayout() : LayoutGroup(TextAlign.Left, TextLevel.Top)
{
    public override float PreferredWidth
    {
        get
        {
            float width = 0, gaps = 0;
            foreach (var child in Shown)
            {
                width += SizeRules.OwnSize(child, default).X + gaps;
                gaps = Gap.X;
            }
            return width + 2 * Pad.X;
        }
    }

    public override float PreferredHeight(float width) => Walk(new Rect(0, 0, width - 2 * Pad.X, 0), place: false) + 2 * Pad.Y;

    protected override void Place(Rect room) =>
        Walk(Downwards == 0 ? room : room with { Height = room.Height - (room.Height - Walk(room, place: false)) * Downwards }, place: true);

    /// <summary>Returns the height of all rows.</summary>
    private float Walk(Rect room, bool place)
    {
        float top = room.Y + room.Height, height = 0;
        var row = new List<(RectNode Child, Vector2 Size)>();
        foreach (var child in Shown)
        {
            var size = SizeRules.OwnSize(child, room.Size);
            if (row.Count > 0 && Width(row) + Gap.X + size.X > room.Width + 0.5f) Finish();
            row.Add((child, size));
        }
        if (row.Count > 0) Finish();
        return MathF.Max(0, height - Gap.Y);

        void Finish()
        {
            var high = row.Max(cell => cell.Size.Y);
            var x = room.X + (room.Width - Width(row)) * Sideways;
            foreach (var (child, size) in row)
            {
                if (place) child.TakeSlot(new Rect(x, top - size.Y, size.X, size.Y));
                x += size.X + Gap.X;
            }
            top -= high + Gap.Y;
            height += high + Gap.Y;
            row.Clear();
        }
    }

    private float Width(List<(RectNode Child, Vector2 Size)> row) => row.Sum(cell => cell.Size.X) + Gap.X * (row.Count - 1);
}
