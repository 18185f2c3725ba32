using System.Numerics;
using System.Runtime.CompilerServices;
using Mesh = Stonewake.Engine.Graphics.Mesh;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>A mesh as graphics memory wants it, cut into as few pieces as short indices allow. Made on any thread.</summary>
internal sealed class PackedMesh
{
    public readonly record struct Piece(Vertex[] Vertices, ushort[] Indices);

    /// <summary>What the shaders of models and places find at their numbered places.</summary>
    public struct Vertex
    {
        public Vector3 Position;
        public SByte4 Normal;
        public Half2 Places;
        public Half4 Extras;
        public Byte4 Colour, Bones, Shares;
    }

    public record struct SByte4(sbyte X, sbyte Y, sbyte Z, sbyte W);
    public record struct Byte4(byte X, byte Y, byte Z, byte W);
    public record struct Half2(Half X, Half Y);
    public record struct Half4(Half X, Half Y, Half Z, Half W);

    public PackedMesh(Mesh mesh)
    {
        Version = mesh.Version;
        var corners = mesh.Triangles;
        if (mesh.Positions.Length <= ushort.MaxValue)
        {
            Add(Enumerable.Range(0, mesh.Positions.Length).ToList(), Array.ConvertAll(corners, corner => (ushort)corner), mesh);
            return;
        }
        var places = new Dictionary<int, ushort>();
        var vertices = new List<int>();
        var indices = new List<ushort>();
        for (var i = 0; i < corners.Length; i++)
        {
            if (i % 3 == 0 && vertices.Count > ushort.MaxValue - 3)
            {
                Add(vertices, indices.ToArray(), mesh);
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
        Add(vertices, indices.ToArray(), mesh);
    }

    public int Version { get; }
    public List<Piece> Pieces { get; } = [];

    private void Add(List<int> chosen, ushort[] indices, Mesh mesh)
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
        Pieces.Add(new Piece(vertices, indices));
    }

    private static SByte4 Packed(Vector3 normal) => new((sbyte)(normal.X * 127), (sbyte)(normal.Y * 127), (sbyte)(normal.Z * 127), 0);
    private static Half4 Packed(Vector4 v) => new((Half)v.X, (Half)v.Y, (Half)v.Z, (Half)v.W);
}
