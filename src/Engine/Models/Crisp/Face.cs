using System.Numerics;
using Stonewake.Engine.Models.Soft;

namespace Stonewake.Engine.Models.Crisp;

/// <summary>Eyes and mouths. They are laid onto the finished skin, so they can neither float nor sink.</summary>
public static class Face
{
    /// <summary>One eye: a bulging disc whose picture (iris, shine, lids) the eye shader draws.</summary>
    public static void Eye(MeshData mesh, BodyField field, Vector3 centre, Vector3 aim, Vector2 size, float bulge, float side, float roll)
    {
        const int rings = 9, around = 28;
        aim = Vector3.Normalize(aim);
        var middle = field.SkinPoint(centre, aim);
        Vector3 outward = Vector3.Normalize(aim + field.Normal(middle) * .8f);
        Vector3 right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, outward));
        Vector3 up = Vector3.Cross(outward, right);
        (float sin, float cos) = MathF.SinCos(roll * side * MathF.PI / 180);
        (right, up) = (right * cos + up * sin, up * cos - right * sin);

        var bound = SkinVertex.Blank;
        field.Bind(middle, ref bound);
        var vertices = new List<SkinVertex>();
        var triangles = new List<int>();
        for (int ring = 0; ring <= rings; ring++)
            for (int step = 0; step < around; step++)
            {
                float radius = MathF.Sin(ring / (float)rings * MathF.PI / 2f), angle = MathF.Tau * step / around;
                var disc = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius;
                var start = middle + right * (disc.X * size.X) + up * (disc.Y * size.Y);
                float height = Drop(field, start, outward, size.X);
                float dome = MathF.Sqrt(MathF.Max(1f - radius * radius, 0f));
                var vertex = bound;
                vertex.Position = start + outward * (height + bulge * size.X * dome + .004f);
                vertex.Normal = Vector3.Normalize(outward + (right * disc.X + up * disc.Y) * .7f);
                vertex.Surface = disc;
                vertex.Side = side;
                vertices.Add(vertex);
                if (ring == rings) continue;
                int a = ring * around + step, b = ring * around + (step + 1) % around;
                triangles.AddRange([a, a + around, b + around, a, b + around, b]);
            }
        mesh.Append(vertices, triangles);
    }

    /// <summary>Height of the skin over a point of the eye's plane, found along the eye's axis.</summary>
    private static float Drop(BodyField field, Vector3 start, Vector3 outward, float size)
    {
        float height = size;
        for (int i = 0; i < 40 && height > -size; i++)
        {
            float distance = field.Distance(start + outward * height);
            if (distance < .001f) break;
            height -= distance * .9f;
        }
        return MathF.Max(height, -size * .9f);
    }

    /// <summary>A drawn line (closed mouth, brow, stripe) as a thin tube half sunk in the skin.</summary>
    /// <param name="tilt">Degrees by which its left end is raised.</param>
    public static void Line(MeshData mesh, BodyField field, Vector3 centre, float width, float curve, float thick, string style, int slot, float tilt = 0f)
    {
        const int steps = 16, sides = 6;
        var vertices = new SkinVertex[(steps + 1) * sides];
        var triangles = new List<int>();
        (float sine, float cosine) = MathF.SinCos(tilt * MathF.PI / 180);
        Vector3 Point(float along)
        {
            float x = along * width / 2f, y = LineHeight(style, along) * curve;
            return OnFront(field, centre, new Vector2(x * cosine - y * sine, x * sine + y * cosine));
        }
        var before = Point(-1.05f);
        for (int i = 0; i <= steps; i++)
        {
            float along = i / (float)steps * 2f - 1f;
            var point = Point(along);
            Vector3 forward = Vector3.Normalize(point - before), normal = field.Normal(point);
            Vector3 across = Vector3.Normalize(Vector3.Cross(normal, forward));
            float radius = thick * MathF.Sqrt(MathF.Max(1.04f - along * along, 0f));
            var bound = SkinVertex.Blank;
            bound.Paint(slot);
            field.Bind(point, ref bound);
            for (int s = 0; s < sides; s++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * s / sides);
                var vertex = bound;
                vertex.Position = point + across * (cos * radius) + normal * (sin * radius * .8f);
                vertices[i * sides + s] = vertex;
                if (i == steps) continue;
                int a = i * sides + s, b = i * sides + (s + 1) % sides;
                triangles.AddRange([a, b, b + sides, a, b + sides, a + sides]);
            }
            before = point;
        }
        Normals.Append(mesh, vertices, triangles, false, null);
    }

    /// <summary>An open mouth: a dark patch with a tongue. It laughs; with a height below 0 it scolds.</summary>
    public static void OpenMouth(MeshData mesh, BodyField field, Vector3 centre, float width, float height, int tongueSlot)
    {
        const int across = 20, down = 10;
        var vertices = new SkinVertex[(across + 1) * (down + 1)];
        var triangles = new List<int>();
        for (int x = 0; x <= across; x++)
            for (int y = 0; y <= down; y++)
            {
                float u = x / (float)across * 2f - 1f, v = y / (float)down;
                float top = u * u * .22f * height, depth = height * MathF.Sqrt(MathF.Max(1f - u * u, 0f));
                var point = OnFront(field, centre, new Vector2(u * width / 2f, top - depth * v));
                var vertex = SkinVertex.Blank;
                vertex.Normal = field.Normal(point);
                vertex.Position = point + vertex.Normal * .006f;
                float fromLip = height > 0f ? 1.02f - depth * v / height : depth * v / height + .02f;
                float tongue = (.30f - new Vector2(u * .55f, fromLip * .8f).Length()) * MathF.Abs(height);
                vertex.DarkMark = -tongue;
                vertex.Paint(tongueSlot, tongue);
                field.Bind(point, ref vertex);
                vertices[x * (down + 1) + y] = vertex;
                if (x == across || y == down) continue;
                int a = x * (down + 1) + y, b = a + 1, c = a + down + 1, d = c + 1;
                triangles.AddRange(height > 0f ? [a, b, d, a, d, c] : [a, d, b, a, c, d]);
            }
        mesh.Append(vertices, triangles);
    }

    private static Vector3 OnFront(BodyField field, Vector3 centre, Vector2 offset) =>
        field.SkinPoint(centre + new Vector3(offset, 0f), Vector3.UnitZ);

    private static float LineHeight(string style, float along) => style switch
    {
        "cat" => -MathF.Abs(MathF.Sin(along * MathF.PI)),
        "wave" => MathF.Sin(along * MathF.PI * 1.5f) * .5f,
        _ => along * along,
    };
}
