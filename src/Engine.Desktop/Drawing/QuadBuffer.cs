using Raylib_cs;
using Stonewake.Engine.Effects;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Sends all soft shapes of a picture in one go.</summary>
internal sealed unsafe class QuadBuffer : IDisposable
{
    private const int MostQuads = 4096;     // in one draw call

    private readonly uint array, vertices, indices;

    public QuadBuffer()
    {
        var corners = new ushort[MostQuads * 6];
        for (var i = 0; i < MostQuads; i++)
            for (var corner = 0; corner < 6; corner++) corners[i * 6 + corner] = (ushort)(i * 4 + (corner < 3 ? corner : corner == 3 ? 0 : corner - 2));
        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        vertices = Rlgl.LoadVertexBuffer(null, MostQuads * 4 * sizeof(SpriteQuads.Corner), true);
        const int floats = 0x1406, bytes = 0x1401;
        Attribute(0, 3, floats, false, 0);
        Attribute(2, 2, floats, false, 12);
        Attribute(4, 4, bytes, true, 20);
        fixed (ushort* data = corners) indices = Rlgl.LoadVertexBufferElement(data, corners.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    public void Draw(ReadOnlySpan<SpriteQuads.Corner> corners)
    {
        while (corners.Length > 0)
        {
            var part = corners[..Math.Min(corners.Length, MostQuads * 4)];
            corners = corners[part.Length..];
            fixed (SpriteQuads.Corner* data = part) Rlgl.UpdateVertexBuffer(vertices, data, part.Length * sizeof(SpriteQuads.Corner), 0);
            Rlgl.EnableVertexArray(array);
            Rlgl.DrawVertexArrayElements(0, part.Length / 4 * 6, null);
        }
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(vertices);
        Rlgl.UnloadVertexBuffer(indices);
    }

    private static void Attribute(uint place, int size, int type, bool normalised, int offset)
    {
        Rlgl.SetVertexAttribute(place, size, type, normalised, sizeof(SpriteQuads.Corner), offset);
        Rlgl.EnableVertexAttribute(place);
    }
}
