using System.Numerics;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Places;

public struct SurfaceVertex
{
    public Vector3 Position, Normal, Colour;
    /// <summary>Light of nearby lamps, baked when the place is built.</summary>
    public Vector3 Lamp;
    /// <summary>0 is lit by the sun, 1 shines by itself.</summary>
    public float Glow;
    /// <summary>0 in a crevice, 1 under the open sky.</summary>
    public float Open;
    /// <summary>How far the wind moves it.</summary>
    public float Sway;
    /// <summary>How much it takes the colour of the ground it stands on.</summary>
    public float Root;
}

/// <summary>Coloured triangles that shapes are collected in.</summary>
public sealed class Surface
{
    public List<SurfaceVertex> Vertices { get; } = [];
    public List<int> Triangles { get; } = [];

    public int Add(SurfaceVertex vertex)
    {
        Vertices.Add(vertex);
        return Vertices.Count - 1;
    }

    public void Triangle(int a, int b, int c)
    {
        Triangles.Add(a);
        Triangles.Add(b);
        Triangles.Add(c);
    }

    public Mesh ToMesh()
    {
        var mesh = new Mesh
        {
            Positions = new Vector3[Vertices.Count], Normals = new Vector3[Vertices.Count], Places = new Vector2[Vertices.Count],
            Extras = new Vector4[Vertices.Count], Colours = new Colour32[Vertices.Count], Triangles = Triangles.ToArray(), IsOnlyShown = true,
        };
        for (var i = 0; i < Vertices.Count; i++)
        {
            var vertex = Vertices[i];
            (mesh.Positions[i], mesh.Normals[i]) = (vertex.Position, vertex.Normal);
            (mesh.Places[i], mesh.Extras[i]) = (new Vector2(vertex.Sway, 0), new Vector4(vertex.Lamp, vertex.Open));
            var colour = Vector3.Clamp(vertex.Colour, Vector3.Zero, Vector3.One) * 255;
            mesh.Colours[i] = new Colour32((byte)colour.X, (byte)colour.Y, (byte)colour.Z, (byte)(Math.Clamp(vertex.Glow, 0, 1) * 255));
        }
        for (var i = 0; i < Triangles.Count; i += 3)
        {
            SurfaceVertex a = Vertices[Triangles[i]], b = Vertices[Triangles[i + 1]], c = Vertices[Triangles[i + 2]];
            // In this left-handed world a front side runs against its normal.
            if (Vector3.Dot(Vector3.Cross(b.Position - a.Position, c.Position - a.Position), a.Normal + b.Normal + c.Normal) > 0)
                (mesh.Triangles[i + 1], mesh.Triangles[i + 2]) = (mesh.Triangles[i + 2], mesh.Triangles[i + 1]);
        }
        return mesh;
    }

    /// <summary>
    /// Lays a skin over a net of points. Closed nets join their last column to the first; flat ones show their facets.
    /// The paint is chosen by place and normal.
    /// </summary>
    public void Skin(int columns, int rows, bool closed, bool flat, Func<int, int, Vector3> at, Func<Vector3, Vector3, SurfaceVertex> paint)
    {
        var wide = closed ? columns : columns + 1;
        var points = new Vector3[wide * (rows + 1)];
        var normals = new Vector3[points.Length];
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column < wide; column++)
                points[row * wide + column] = at(column, row);

        var faces = new List<(int A, int B, int C)>(columns * rows * 2);
        var middle = Vector3.Zero;
        foreach (var point in points) middle += point / points.Length;
        var outward = 0f;
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
            {
                int a = row * wide + column, b = row * wide + (column + 1) % wide, c = b + wide, d = a + wide;
                Face(a, b, c);
                Face(a, c, d);
            }

        void Face(int a, int b, int c)
        {
            var normal = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
            if (normal.LengthSquared() < 1e-14f) return;
            normals[a] += normal;
            normals[b] += normal;
            normals[c] += normal;
            outward += Vector3.Dot(normal, points[a] - middle);
            faces.Add((a, b, c));
        }

        // The poles of a ball are many points in one place: give them one normal.
        if (closed)
            foreach (var row in new[] { 0, rows })
            {
                if ((points[row * wide] - points[row * wide + wide / 2]).LengthSquared() > 1e-8f) continue;
                var sum = Vector3.Zero;
                for (var column = 0; column < wide; column++) sum += normals[row * wide + column];
                for (var column = 0; column < wide; column++) normals[row * wide + column] = sum;
            }

        // The last row of a hoop lies on its first: without one normal for both a seam would show.
        var last = rows * wide;
        if (Enumerable.Range(0, wide).All(column => (points[column] - points[last + column]).LengthSquared() < 1e-8f))
            for (var column = 0; column < wide; column++) normals[column] = normals[last + column] = normals[column] + normals[last + column];

        var sign = outward < 0 ? -1f : 1f;
        if (flat)
        {
            foreach (var (a, b, c) in faces)
            {
                var normal = sign * Vector3.Normalize(Vector3.Cross(points[b] - points[a], points[c] - points[a]));
                Triangle(Corner(a, normal), Corner(b, normal), Corner(c, normal));
            }
            return;
        }
        var first = Vertices.Count;
        for (var i = 0; i < points.Length; i++)
            Corner(i, normals[i].LengthSquared() < 1e-16f ? Vector3.UnitY : sign * Vector3.Normalize(normals[i]));
        foreach (var (a, b, c) in faces) Triangle(first + a, first + b, first + c);

        int Corner(int i, Vector3 normal)
        {
            var vertex = paint(points[i], normal);
            vertex.Position = points[i];
            vertex.Normal = normal;
            return Add(vertex);
        }
    }

    /// <summary>Copies another surface into this one, moved and, where it is rooted, coloured like the ground below it.</summary>
    public void Append(Surface other, Matrix4x4 place, Vector3? ground = null, float brightness = 1)
    {
        var first = Vertices.Count;
        foreach (var source in other.Vertices)
        {
            var vertex = source;
            vertex.Position = Vector3.Transform(source.Position, place);
            vertex.Normal = Vector3.Normalize(Vector3.TransformNormal(source.Normal, place));
            vertex.Colour *= 1 + (brightness - 1) * (1 - source.Glow);
            if (ground is { } soil) vertex.Colour = Vector3.Lerp(vertex.Colour, soil, source.Root);
            Vertices.Add(vertex);
        }
        foreach (var index in other.Triangles) Triangles.Add(first + index);
    }
}
