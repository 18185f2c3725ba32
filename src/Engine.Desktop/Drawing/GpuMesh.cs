using Raylib_cs;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>A mesh in graphics memory.</summary>
internal sealed unsafe class GpuMesh(PackedMesh packed) : IDisposable
{
    private readonly record struct Piece(uint Array, uint Vertices, uint Indices, int Count);

    private readonly List<Piece> pieces = packed.Pieces.ConvertAll(Upload);

    public int Version { get; } = packed.Version;

    public void Draw()
    {
        foreach (var piece in pieces)
        {
            Rlgl.EnableVertexArray(piece.Array);
            Rlgl.DrawVertexArrayElements(0, piece.Count, null);
        }
    }

    public void Dispose()
    {
        foreach (var piece in pieces)
        {
            Rlgl.UnloadVertexArray(piece.Array);
            Rlgl.UnloadVertexBuffer(piece.Vertices);
            Rlgl.UnloadVertexBuffer(piece.Indices);
        }
        pieces.Clear();
    }

    private static Piece Upload(PackedMesh.Piece piece)
    {
        var array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        uint buffer, elements;
        fixed (PackedMesh.Vertex* data = piece.Vertices) buffer = Rlgl.LoadVertexBuffer(data, piece.Vertices.Length * sizeof(PackedMesh.Vertex), false);
        const int floats = 0x1406, bytes = 0x1401, signedBytes = 0x1400, halves = 0x140B;
        var offset = 0;
        Attribute(0, 3, floats, false, 12, ref offset);
        Attribute(1, 4, signedBytes, true, 4, ref offset);
        Attribute(2, 2, halves, false, 4, ref offset);
        Attribute(3, 4, halves, false, 8, ref offset);
        Attribute(4, 4, bytes, true, 4, ref offset);
        Attribute(5, 4, bytes, false, 4, ref offset);
        Attribute(6, 4, bytes, true, 4, ref offset);
        fixed (ushort* data = piece.Indices) elements = Rlgl.LoadVertexBufferElement(data, piece.Indices.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
        return new Piece(array, buffer, elements, piece.Indices.Length);
    }

    private static void Attribute(uint place, int size, int type, bool normalised, int length, ref int offset)
    {
        Rlgl.SetVertexAttribute(place, size, type, normalised, sizeof(PackedMesh.Vertex), offset);
        Rlgl.EnableVertexAttribute(place);
        offset += length;
    }
}
