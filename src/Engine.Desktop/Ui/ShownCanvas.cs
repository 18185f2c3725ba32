using Stonewake.Engine.Desktop.Drawing;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>The triangles of a canvas, and what they were made from.</summary>
internal sealed class ShownCanvas
{
    private readonly TileMarks own = new();

    public readonly CanvasBuffer Buffer = new();
    public int Version = -1, ArtVersion, FontVersion;
    public long HeldSince;
    public bool LacksPortraits, IsHeld;
    private bool isMarked;

    /// <summary>The triangles that are shown.</summary>
    public CanvasMesh Mesh { get; private set; } = new();

    /// <summary>Those that are being made. They may still wait for pictures.</summary>
    public CanvasMesh Next { get; private set; } = new();

    public bool HidesScene => Mesh.HidesScene;

    public void ShowNext()
    {
        (Mesh, Next) = (Next, Mesh);
        // It would hold on to textures.
        Next.Runs.Clear();
        Buffer.Fill(Mesh);
        isMarked = false;
    }

    /// <summary>Leaves its marks on the tiles that it touches.</summary>
    public void Mark(TileMarks marks, TextureStore textures, long frame)
    {
        if (!isMarked || own.Window != marks.Window)
        {
            own.Begin(marks.Window);
            own.Add(Mesh.Vertices);
            isMarked = true;
        }
        marks.Add(own);
        // Textures and materials of its own may change without the canvas.
        foreach (var run in Mesh.Runs)
        {
            if (run.Texture is null && run.Material is null or { Values.Count: 0, Matrices.Count: 0, Textures.Count: 0 }) continue;
            var (low, high) = TileMarks.Around(Mesh.Vertices.Slice(run.Start, run.Count));
            marks.Add(low, high, run.Texture is PictureTarget ? (ulong)frame : LookOf(run, textures));
        }
    }

    private static uint LookOf(UiRun run, TextureStore textures)
    {
        var look = new HashCode();
        look.Add(run.Texture is null ? 0 : textures.Find(run.Texture)?.Number);
        look.Add((run.Texture as Picture)?.Version);
        if (run.Material is { } material) look.Add(material.Stamp());
        return (uint)look.ToHashCode();
    }
}
