using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>
/// What the window shows. Without a graphics card it usually still holds the last picture when the next one is drawn: then only what has changed
/// is drawn. Nobody promises that, so some pictures leave a point in the corner first, and the next ones look for it.
/// </summary>
internal sealed unsafe class WindowMemory
{
    /// <summary>In pictures. A window that changes its size may lose its content some of them later.</summary>
    private const int Trials = 4, Settling = 20;

    /// <summary>Now and then everything is drawn, so that no fault stays.</summary>
    private const int Round = 250;

    private readonly TileMarks marks = new();
    private ulong[] shown = [];
    private Vector2 size;
    private int pictures, last = -1, settled, passed;
    private bool forgets;

    /// <summary>Looks how large the window is by now: its old content is gone as soon as it has another size.</summary>
    public Func<Vector2>? Measure { get; set; }

    private byte Point => (byte)(40 + 30 * passed);
    private bool IsTrying => !forgets && settled == Settling && passed < Trials;

    /// <summary>Called for each picture of the window, after everything is drawn.</summary>
    public void Finish() => pictures++;

    /// <summary>Somebody has drawn something else into it.</summary>
    public void Forget() => last = -1;

    /// <summary>The window may have been taken apart: it has to prove again what it keeps.</summary>
    public void Restart() => (last, settled, passed) = (-1, 0, 0);

    /// <summary>Finds the areas in which the window has to be drawn, and relies on that being done.</summary>
    /// <param name="layers">All that can be seen.</param>
    public void Choose(Vector2 window, List<Rect> areas, params ReadOnlySpan<TileMarks> layers)
    {
        marks.Begin(window);
        foreach (var layer in layers) marks.Add(layer);
        if (size != window)
        {
            (size, shown) = (window, new ulong[marks.All.Length]);
            Restart();
        }
        var isLast = last == pictures && (Measure is null || Measure() == window);
        if (isLast && IsTrying) Look();
        if (settled < Settling) settled++;
        if (!isLast || forgets || passed < Trials || pictures % Round == 0) Array.Clear(shown);
        marks.FindChanges(shown, areas);
        marks.All.CopyTo(shown);
        last = pictures + 1;
    }

    /// <summary>Called when those areas are drawn.</summary>
    public void Leave()
    {
        if (!IsTrying) return;
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, 0, 1, 1);
        Rlgl.ClearColor(Point, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
        Rlgl.DisableScissorTest();
    }

    private void Look()
    {
        var point = Rlgl.ReadScreenPixels(1, 1);
        forgets = Math.Abs(point[0] - Point) > 1 || point[1] > 1 || point[2] > 1;
        Raylib.MemFree(point);
        passed++;
        shown[0] = TileMarks.None;
    }
}
