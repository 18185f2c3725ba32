using System.Numerics;
using System.Runtime.InteropServices;
using Stonewake.Engine.Desktop.Ui;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>
/// What is drawn leaves a mark on each tile of the window that it touches. Tiles whose marks are those of the frame before look as they did.
/// Places are in pixels from the lower left.
/// </summary>
internal sealed class TileMarks
{
    public const int Side = 32;

    private const ulong Stir = 0x9E3779B97F4A7C15;

    private ulong[] marks = [];
    private Vector2 reach;

    public Vector2 Window { get; private set; }
    public int Columns { get; private set; }
    public int Rows { get; private set; }
    public ReadOnlySpan<ulong> All => marks;

    /// <summary>No tile has this one.</summary>
    public const ulong None = 0;

    /// <summary>Covers the tiles whose marks differ from these with few rectangles.</summary>
    public void FindChanges(ReadOnlySpan<ulong> before, List<Rect> areas)
    {
        areas.Clear();
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < Columns; column++)
            {
                var start = column;
                while (column < Columns && marks[row * Columns + column] != before[row * Columns + column]) column++;
                if (column == start) continue;
                var area = new Rect(start * Side, row * Side, (column - start) * Side, Side);
                // As wide as the one below it: both become one.
                var below = areas.FindIndex(other => other.X == area.X && other.Width == area.Width && other.Y + other.Height == area.Y);
                if (below < 0) areas.Add(area);
                else areas[below] = areas[below] with { Height = areas[below].Height + Side };
            }
    }

    /// <summary>The marks of another set of the same tiles. Those from before the window changed its size say nothing about it.</summary>
    public void Add(TileMarks others)
    {
        if (others.marks.Length != marks.Length) return;
        for (var i = 0; i < marks.Length; i++) marks[i] = Mix(marks[i], others.marks[i]);
    }

    /// <summary>How many tiles these areas have.</summary>
    public static float Count(List<Rect> areas) => areas.Sum(static area => area.Width * area.Height) / (Side * Side);

    /// <summary>Forgets all marks.</summary>
    /// <param name="reach">How far things of the scene change the picture around them.</param>
    public void Begin(Vector2 size, float reach = 0)
    {
        (Window, this.reach) = (size, new Vector2(reach));
        (Columns, Rows) = ((int)MathF.Ceiling(size.X / Side), (int)MathF.Ceiling(size.Y / Side));
        if (marks.Length != Columns * Rows) marks = new ulong[Columns * Rows];
        Array.Fill(marks, 1ul);
    }

    public void Add(Vector2 low, Vector2 high, ulong look)
    {
        // Beyond the window there is nothing to see.
        if (!(high.X >= 0 && high.Y >= 0 && low.X < Window.X && low.Y < Window.Y)) return;
        int left = (int)MathF.Max(low.X / Side, 0), right = (int)MathF.Min(high.X / Side, Columns - 1);
        int bottom = (int)MathF.Max(low.Y / Side, 0), top = (int)MathF.Min(high.Y / Side, Rows - 1);
        for (var row = bottom; row <= top; row++)
            for (var column = left; column <= right; column++)
            {
                ref var mark = ref marks[row * Columns + column];
                mark = Mix(mark, look);
            }
    }

    public void AddEverywhere(ulong look)
    {
        foreach (ref var mark in marks.AsSpan()) mark = Mix(mark, look);
    }

    /// <summary>Soft shapes of the scene, four corners each.</summary>
    public void Add(ReadOnlySpan<SpriteQuads.Corner> corners, in Matrix4x4 toPicture, ulong look)
    {
        Span<Vector3> places = stackalloc Vector3[4];
        for (var i = 0; i + 4 <= corners.Length; i += 4)
        {
            var quad = corners.Slice(i, 4);
            for (var corner = 0; corner < 4; corner++) places[corner] = quad[corner].At;
            Add(places, toPicture, Mix(look, Look(MemoryMarshal.AsBytes(quad))));
        }
    }

    /// <summary>A thing of the scene.</summary>
    /// <param name="around">How far it may reach beyond its box.</param>
    public void Add(Bounds box, float around, in Matrix4x4 toPicture, ulong look)
    {
        Span<Vector3> corners = stackalloc Vector3[8];
        var half = box.Size / 2 + new Vector3(around);
        for (var i = 0; i < 8; i++) corners[i] = box.Centre + half * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i >> 1 & 2) - 1);
        Add(corners, toPicture, look);
    }

    /// <summary>Whatever of the scene lies between some corners.</summary>
    public void Add(ReadOnlySpan<Vector3> corners, in Matrix4x4 toPicture, ulong look)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var corner in corners)
        {
            var at = Vector4.Transform(corner, toPicture);
            // What reaches behind the eye may be seen anywhere.
            if (at.W < 0.01f)
            {
                AddEverywhere(look);
                return;
            }
            var place = (new Vector2(at.X, at.Y) / at.W + Vector2.One) / 2 * Window;
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        }
        Add(low - reach, high + reach, look);
    }

    /// <summary>Triangles of the interface.</summary>
    public void Add(ReadOnlySpan<UiVertex> corners)
    {
        for (var i = 0; i + 3 <= corners.Length; i += 3)
        {
            var triangle = corners.Slice(i, 3);
            var (low, high) = Around(triangle);
            Add(low, high, Look(MemoryMarshal.AsBytes(triangle)));
        }
    }

    public static (Vector2 Low, Vector2 High) Around(ReadOnlySpan<UiVertex> corners)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (ref readonly var corner in corners)
        {
            var place = new Vector2(corner.Place.X, corner.Place.Y);
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        }
        return (low, high);
    }

    private static ulong Look(ReadOnlySpan<byte> bytes)
    {
        ulong look = (ulong)bytes.Length;
        foreach (var part in MemoryMarshal.Cast<byte, ulong>(bytes)) look = Mix(look, part);
        foreach (var part in bytes[(bytes.Length & ~7)..]) look = Mix(look, part);
        return look;
    }

    private static ulong Mix(ulong mark, ulong look)
    {
        mark = (mark ^ look) * Stir;
        return mark ^ mark >> 29;
    }
}
