/*
 * Copies the triangles and runs of a CanvasMesh into a vertex array and a vertex buffer in
 * graphics memory. Both Fill overloads rebuild Runs and pass the vertices to Send, which
 * overwrites the buffer or replaces it with a larger one. A Fill with vertices must come before
 * Begin, because array stays 0 until then.
 */
using System.Runtime.InteropServices;
using Raylib_cs;
using Stonewake.Engine.Desktop.Drawing;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>The triangles of a canvas in graphics memory.</summary>
internal sealed unsafe class CanvasBuffer : IDisposable
{
    private uint array, buffer;
    /// <summary>
    /// Bytes reserved in the buffer, not bytes in use. Zero makes the next Send with vertices
    /// allocate.
    /// </summary>
    private int room;
    private readonly List<UiVertex> chosen = [];

    public List<UiRun> Runs { get; } = [];

    public void Fill(CanvasMesh mesh)
    {
        Runs.Clear();
        Runs.AddRange(mesh.Runs);
        Send(mesh.Vertices);
    }

    /// <summary>Only those triangles that touch an area of the window.</summary>
    public void Fill(CanvasMesh mesh, Rect area)
    {
        Runs.Clear();
        chosen.Clear();
        foreach (var run in mesh.Runs)
        {
            var start = chosen.Count;
            for (var i = run.Start; i < run.Start + run.Count; i += 3)
            {
                var triangle = mesh.Vertices.Slice(i, 3);
                var (low, high) = TileMarks.Around(triangle);
                // Compares bounding boxes, and strictly, so a triangle that merely shares an edge
                // with the area is left out.
                if (low.X < area.Max.X && low.Y < area.Max.Y && high.X > area.X && high.Y > area.Y) chosen.AddRange(triangle);
            }
            // Start now counts within chosen: a run that keeps two triangles after nine earlier
            // vertices gets Start 9 and Count 6.
            if (chosen.Count > start) Runs.Add(run with { Start = start, Count = chosen.Count - start });
        }
        Send(CollectionsMarshal.AsSpan(chosen));
    }

    public void Begin() => Rlgl.EnableVertexArray(array);

    public void Dispose()
    {
        if (array == 0) return;
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(buffer);
        (array, buffer, room) = (0, 0, 0);
    }

    private void Send(ReadOnlySpan<UiVertex> corners)
    {
        var bytes = corners.Length * sizeof(UiVertex);
        // The old contents may stay, because Runs is empty whenever there are no vertices.
        if (bytes == 0) return;
        fixed (UiVertex* vertices = corners)
        {
            if (bytes <= room)
            {
                Rlgl.UpdateVertexBuffer(buffer, vertices, bytes, 0);
                return;
            }
            Dispose();
            // Half as much again is reserved, so slow growth rarely allocates: 100 vertices of 32
            // bytes need 3200 and reserve 4800, enough for 150.
            room = bytes * 3 / 2;
            array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            buffer = Rlgl.LoadVertexBuffer(null, room, true);
            Rlgl.UpdateVertexBuffer(buffer, vertices, bytes, 0);
        }
        const int numbers = 0x1406, bytesOfColour = 0x1401;
        // Sizes and offsets repeat the field order of UiVertex, so a change there must be made
        // here too.
        Attribute(0, 3, numbers, false, 0);
        Attribute(1, 2, numbers, false, 12);
        Attribute(2, 4, bytesOfColour, true, 20);
        Attribute(3, 2, numbers, false, 24);
        Rlgl.DisableVertexArray();
        Rlgl.DisableVertexBuffer();
    }

    private static void Attribute(uint index, int size, int type, bool normalised, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, type, normalised, sizeof(UiVertex), offset);
        Rlgl.EnableVertexAttribute(index);
    }
}
