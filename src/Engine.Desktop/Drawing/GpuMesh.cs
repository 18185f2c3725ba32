using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;
using Mesh = Stonewake.Engine.Graphics.Mesh;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>A mesh in graphics memory, cut into as few pieces as short indices allow.</summary>
internal sealed unsafe class GpuMesh : IDisposable
{
    private readonly record struct Piece(uint Array, uint Vertices, uint Indices, int Count);

    /// <summary>What the shaders of models and places find at their numbered places.</summary>
    private struct Vertex
    {
        public Vector3 Position;
        public SByte4 Normal;
        public Half2 Places;
        public Half4 Extras;
        public Byte4 Colour, Bones, Shares;
    }

    private record struct SByte4(sbyte X, sbyte Y, sbyte Z, sbyte W);
    private record struct Byte4(byte X, byte Y, byte Z, byte W);
    private record struct Half2(Half X, Half Y);
    private record struct Half4(Half X, Half Y, Half Z, Half W);

    private readonly List<Piece> pieces = [];

    public GpuMesh(Mesh mesh)
    {
        Version = mesh.Version;
        var corners = mesh.Triangles;
        if (mesh.Positions.Length <= ushort.MaxValue)
        {
            Upload(Enumerable.Range(0, mesh.Positions.Length).ToList(), Array.ConvertAll(corners, corner => (ushort)corner), mesh);
            return;
        }
        var places = new Dictionary<int, ushort>();
        var vertices = new List<int>();
        var indices = new List<ushort>();
        for (var i = 0; i < corners.Length; i++)
        {
            if (i % 3 == 0 && vertices.Count > ushort.MaxValue - 3)
            {
                Upload(vertices, indices.ToArray(), mesh);
                places.Clear();
                vertices.Clear();
                indices.Clear();
            }
            if (!places.TryGetValue(corners[i], out var place))
            {
                places[corners[i]] = place = (ushort)vertices.Count;
                vertices.Add(corners[i]);
            }
            indices.Add(place);
        }
        Upload(vertices, indices.ToArray(), mesh);
    }

    public int Version { get; }
    public int DrawCalls => pieces.Count;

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

    private void Upload(List<int> chosen, ushort[] indices, Mesh mesh)
    {
        if (indices.Length == 0) return;
        var vertices = new Vertex[chosen.Count];
        for (var i = 0; i < vertices.Length; i++)
        {
            var from = chosen[i];
            ref var vertex = ref vertices[i];
            vertex.Position = mesh.Positions[from];
            if (from < mesh.Normals.Length) vertex.Normal = Packed(mesh.Normals[from]);
            if (from < mesh.Places.Length) vertex.Places = new Half2((Half)mesh.Places[from].X, (Half)mesh.Places[from].Y);
            if (from < mesh.Extras.Length) vertex.Extras = Packed(mesh.Extras[from]);
            vertex.Colour = from < mesh.Colours.Length ? Unsafe.BitCast<Graphics.Colour32, Byte4>(mesh.Colours[from]) : new Byte4(255, 255, 255, 255);
            if (from >= mesh.Weights.Length) continue;
            var weights = mesh.Weights[from];
            vertex.Bones = new Byte4(weights.A, weights.B, weights.C, weights.D);
            var shares = weights.Shares * 255 + new Vector4(0.5f);
            vertex.Shares = new Byte4((byte)shares.X, (byte)shares.Y, (byte)shares.Z, (byte)shares.W);
        }

        var array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        uint buffer, elements;
        fixed (Vertex* data = vertices) buffer = Rlgl.LoadVertexBuffer(data, vertices.Length * sizeof(Vertex), false);
        const int floats = 0x1406, bytes = 0x1401, signedBytes = 0x1400, halves = 0x140B;
        var offset = 0;
        Attribute(0, 3, floats, false, 12, ref offset);
        Attribute(1, 4, signedBytes, true, 4, ref offset);
        Attribute(2, 2, halves, false, 4, ref offset);
        Attribute(3, 4, halves, false, 8, ref offset);
        Attribute(4, 4, bytes, true, 4, ref offset);
        Attribute(5, 4, bytes, false, 4, ref offset);
        Attribute(6, 4, bytes, true, 4, ref offset);
        fixed (ushort* data = indices) elements = Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
        pieces.Add(new Piece(array, buffer, elements, indices.Length));
    }

    private static void Attribute(uint place, int size, int type, bool normalised, int length, ref int offset)
    {
        Rlgl.SetVertexAttribute(place, size, type, normalised, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(place);
        offset += length;
    }

    private static SByte4 Packed(Vector3 normal) => new((sbyte)(normal.X * 127), (sbyte)(normal.Y * 127), (sbyte)(normal.Z * 127), 0);
    private static Half4 Packed(Vector4 v) => new((Half)v.X, (Half)v.Y, (Half)v.Z, (Half)v.W);
}
