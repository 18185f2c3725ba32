using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Places;

/// <summary>Builds one prop from its shapes. The seed changes every bump and leaf, so one recipe gives many siblings.</summary>
public sealed class PropBuilder(PropBook book, Paints paints, int seed)
{
    private readonly Random random = new(seed);
    private readonly Prop prop = new();

    public Prop Build(string name)
    {
        Shapes(name, Matrix4x4.Identity, paints);
        prop.Finish();
        return prop;
    }

    private void Shapes(string name, Matrix4x4 place, Paints colours)
    {
        foreach (var line in book[name])
        {
            var count = line.Count("count", 1);
            var ring = line.Number("ring", 0);
            var arc = line.Number("arc", 360) * MathF.PI / 180;
            for (var i = 0; i < count; i++)
            {
                // "count 5 ring .8" sets copies in a circle, each turned outwards.
                var around = line.Kind is "blade" && ring == 0 ? 0 : i * arc / (arc < 6.28f ? Math.Max(count - 1, 1) : count);
                var turn = line.Vector("turn", Vector3.Zero) * MathF.PI / 180;
                if (line.Words("turn").Length == 1) turn = new(0, turn.X, 0);
                var at = line.Vector("at", Vector3.Zero) + new Vector3(0, 0, ring);
                var local =
                    Matrix4x4.CreateFromYawPitchRoll(turn.Y, turn.X, turn.Z) * Matrix4x4.CreateTranslation(at) * Matrix4x4.CreateRotationY(around) * place;
                if (line.Kind == "use") Shapes(line.Name, Matrix4x4.CreateScale(line.Number("size", 1)) * local, colours.Swap(line.Words("swap")));
                else Shape(line, local, colours);
            }
        }
    }

    private void Shape(RecipeLine line, Matrix4x4 place, Paints colours)
    {
        var part = new Surface();
        var thin = line.Kind is "blade" or "sheet";
        switch (line.Kind)
        {
            case "ball": Ball(line, colours, part, false); break;
            case "rock": Ball(line, colours, part, true); break;
            case "tube": Tube(line, colours, part); break;
            case "turned": Turned(line, colours, part); break;
            case "crystal": Crystal(line, colours, part); break;
            case "slab": Slab(line, colours, part); break;
            case "vault": Vault(line, colours, part); break;
            case "hoop": Hoop(line, colours, part); break;
            case "blade": Blade(line, colours, part); break;
            case "sheet": Sheet(line, colours, part); break;
            case "lamp":
                var colour = colours[line.Word("colour", "shine")].At(0.55f);
                var reach = place.M11 * place.M11 + place.M12 * place.M12 + place.M13 * place.M13;
                prop.Lamps.Add(new(place.Translation, colour * line.Number("power", 1),
                    line.Number("radius", 3) * MathF.Sqrt(reach), line.Number("size", 1.2f) * MathF.Sqrt(reach)));
                return;
            default: throw line.Error("unknown shape");
        }
        (thin ? prop.Thin : prop.Solid).Append(part, place);
        if (line.Has("leaves")) Leaves(line, colours, place);
    }

    private float Vary(float amount) => 1 + (random.NextSingle() * 2 - 1) * amount;

    private SurfaceVertex Tint(RecipeLine line, Paints colours, float height, Vector3 normal, float freckle)
    {
        var paint = colours[line.Word("colour", "stone")];
        var colour = paint.At(0.15f + 0.55f * height + 0.3f * normal.Y) * (0.95f + 0.10f * freckle);
        if (line.Has("top"))
        {
            // Moss, snow or ash gathers where a surface looks up.
            var amount = line.Number("amount", 0.5f);
            var cover = Noise.Step(0.93f - amount, 1.07f - amount, normal.Y * 0.8f + freckle * 0.3f);
            colour = Vector3.Lerp(colour, colours[line.Word("top", "moss")].At(0.4f + 0.6f * normal.Y), cover);
        }
        return new SurfaceVertex { Colour = colour, Glow = line.Number("glow", 0), Open = 0.80f + 0.20f * normal.Y, Sway = line.Number("sway", 0) * height };
    }

    private void Ball(RecipeLine line, Paints colours, Surface part, bool cut)
    {
        var size = line.Vector("size", Vector3.One);
        var sides = line.Count("sides", cut ? 16 : 14);
        var bumps = line.Range("bumps", cut ? 0.10f : 0, cut ? 2.2f : 3);
        // Whoever has a face keeps it in every place.
        var shift = line.Count("seed", random.Next(1000));
        var planes = new (Vector3 Way, float Far)[cut ? 11 : 0];
        for (var i = 0; i < planes.Length; i++) planes[i] = (RandomWay(), 0.56f + 0.28f * random.NextSingle());
        part.Skin(sides, sides * 2 / 3, true, line.Has("flat"), (column, row) =>
        {
            var (sinA, cosA) = MathF.SinCos(row * MathF.PI / (sides * 2 / 3));
            var (sinB, cosB) = MathF.SinCos(column * MathF.Tau / sides);
            var p = new Vector3(sinA * sinB, cosA, sinA * cosB);
            p *= 1 + bumps.X * (Noise.At(p * bumps.Y + new Vector3(20), shift) * 2 - 1);
            foreach (var (way, far) in planes)
                if (Vector3.Dot(p, way) > far) p -= way * (Vector3.Dot(p, way) - far) * 0.92f;
            return p * size;
        }, (p, normal) => Tint(line, colours, p.Y / size.Y * 0.5f + 0.5f, normal, Noise.At(p * 4, shift)));
    }

    /// <summary>Small leaves on the skin of the ball before them; they share its soft normals, so the crown stays one mass.</summary>
    private void Leaves(RecipeLine line, Paints colours, Matrix4x4 place)
    {
        var size = line.Vector("size", Vector3.One);
        var paint = colours[line.Word("colour", "leaf")];
        var count = line.Count("leaves", 60);
        var part = new Surface();
        var length = line.Number("length", 0.24f);
        for (var i = 0; i < count; i++)
        {
            var way = RandomWay();
            if (way.Y < -0.5f) way.Y = -way.Y;
            var root = way * size * (0.94f + 0.08f * random.NextSingle());
            var side = Vector3.Normalize(Vector3.Cross(way, RandomWay()));
            var along =
                Vector3.Normalize(way * 0.55f + Vector3.Cross(side, way) * (random.NextSingle() - 0.3f) + new Vector3(0, -0.35f, 0)) * length * Vary(0.35f);
            var normal = Vector3.Normalize(way + new Vector3(0, 0.25f, 0));
            var colour = paint.At(0.28f + 0.62f * (way.Y * 0.5f + 0.5f) + 0.30f * (random.NextSingle() - 0.4f));
            SurfaceVertex At(Vector3 p, float light) => new()
            {
                Position = p, Normal = normal, Colour = colour * light, Open = 0.8f + 0.2f * way.Y,
                Sway = 0.03f + line.Number("sway", 0), Glow = line.Number("glow", 0)
            };
            var a = part.Add(At(root, 0.86f));
            var b = part.Add(At(root + along * 0.5f + side * length * 0.3f, 1));
            var c = part.Add(At(root + along, 1.08f));
            var d = part.Add(At(root + along * 0.5f - side * length * 0.3f, 1));
            part.Triangle(a, b, c);
            part.Triangle(a, c, d);
        }
        prop.Thin.Append(part, place);
    }

    private void Tube(RecipeLine line, Paints colours, Surface part)
    {
        var to = line.Vector("to", Vector3.UnitY);
        var bend = line.Vector("bend", Vector3.Zero);
        var radius = line.Range("radius", 0.1f, 0.1f);
        var sides = line.Count("sides", 8);
        const int rows = 7;
        var shift = random.Next(1000);
        Vector3 Middle(float t) => to * t + bend * (4 * t * (1 - t));
        part.Skin(sides, rows + 2, true, false, (column, row) =>
        {
            var t = Math.Clamp((row - 1f) / rows, 0, 1);
            var along = Vector3.Normalize(Middle(t + 0.05f) - Middle(t - 0.05f));
            var side = Vector3.Normalize(Vector3.Cross(along, MathF.Abs(along.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ));
            var (sin, cos) = MathF.SinCos(column * MathF.Tau / sides);
            var wide = row == 0 || row == rows + 2 ? 0 : radius.X + (radius.Y - radius.X) * t;
            if (line.Has("spread")) wide *= 1 + line.Number("spread", 1) * MathF.Pow(1 - t, 6);        // roots
            return Middle(t) + (side * sin + Vector3.Cross(along, side) * cos) * wide * (0.92f + 0.16f * Noise.Hash(column, row, shift));
        }, (p, normal) => Tint(line, colours, to.Y == 0 ? 0.6f : p.Y / to.Y, normal, Noise.At(p * 6, shift)));
    }

    /// <summary>A profile of radius and height pairs turned around the upright axis.</summary>
    private void Turned(RecipeLine line, Paints colours, Surface part)
    {
        var profile = line.Numbers("profile");
        var sides = line.Count("sides", 16);
        var rows = profile.Length / 2 - 1;
        var rough = line.Range("bumps", 0, 0);
        var shift = random.Next(1000);
        float top = profile[1], foot = profile[1];
        for (var i = 1; i < profile.Length; i += 2) (foot, top) = (MathF.Min(foot, profile[i]), MathF.Max(top, profile[i]));
        part.Skin(sides, rows, true, line.Has("flat"), (column, row) =>
        {
            var (sin, cos) = MathF.SinCos((column + 0.5f) * MathF.Tau / sides);
            var wave = profile[row * 2] == 0 ? 1 : 1 + rough.X * (Noise.Hash(column, line.Has("even") ? 0 : row, shift) * 2 - 1);
            return new Vector3(sin * profile[row * 2] * wave, profile[row * 2 + 1] + (wave - 1) * rough.Y, cos * profile[row * 2] * wave);
        }, (p, normal) => Tint(line, colours, (p.Y - foot) / MathF.Max(top - foot, 0.01f), normal, Noise.At(p * 5, shift)));
    }

    private void Crystal(RecipeLine line, Paints colours, Surface part)
    {
        var aim = Vector3.Normalize(line.Vector("aim", Vector3.UnitY));
        var length = line.Number("length", 1) * Vary(0.15f);
        var radius = line.Number("radius", 0.2f);
        var sides = line.Count("sides", 6);
        var side = Vector3.Normalize(Vector3.Cross(aim, MathF.Abs(aim.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ));
        var paint = colours[line.Word("colour", "crystal")];
        var lean = random.NextSingle() * 0.4f - 0.2f;
        float[] widths = [0.75f, 1, 0.92f, 0], heights = [-0.1f, 0.18f, 0.72f, 1];
        part.Skin(sides, 3, true, true, (column, row) =>
        {
            var (sin, cos) = MathF.SinCos(column * MathF.Tau / sides + lean);
            var tilt = row == 2 ? 0.10f * sin : 0;
            return aim * length * (heights[row] + tilt) + (side * sin + Vector3.Cross(aim, side) * cos) * widths[row] * radius;
        }, (p, normal) =>
        {
            var t = Vector3.Dot(p, aim) / length;
            return new SurfaceVertex
            {
                Colour = paint.At(t * 0.7f + 0.3f * Noise.Hash((int)(normal.X * 50), (int)(normal.Z * 50))),
                Glow = line.Number("glow", 0.3f) * (0.4f + 0.6f * t), Open = 1
            };
        });
    }

    /// <summary>A block with soft edges and a little hand-made unevenness.</summary>
    private void Slab(RecipeLine line, Paints colours, Surface part)
    {
        var half = line.Vector("size", Vector3.One) / 2;
        var inner = half - new Vector3(line.Number("radius", 0.3f) * MathF.Min(half.X, MathF.Min(half.Y, half.Z)));
        var shift = random.Next(1000);
        var crooked = line.Number("bumps", 0.05f);
        part.Skin(8, 5, true, false, (column, row) =>
        {
            if (row is 0 or 5) return new Vector3(0, row == 0 ? -half.Y : half.Y, 0);
            // Two points to each corner; the rings next to top and bottom lie on the bevel.
            int corner = column / 2, x = corner is 0 or 1 ? 1 : -1, z = corner is 1 or 2 ? 1 : -1, y = row < 3 ? -1 : 1;
            var lip = row is 1 or 4;
            var wideX = column % 4 is 1 or 2;
            var p = new Vector3(x * (wideX && !lip ? half.X : inner.X), y * (lip ? half.Y : inner.Y), z * (!wideX && !lip ? half.Z : inner.Z));
            return p
                + new Vector3(Noise.Hash(x, y, z + shift) - 0.5f, Noise.Hash(x + 9, y, z + shift) - 0.5f, Noise.Hash(x, y + 9, z + shift) - 0.5f) * crooked;
        }, (p, normal) => Tint(line, colours, p.Y / half.Y * 0.5f + 0.5f, normal, Noise.At(p * 3, shift)));
    }

    /// <summary>Half a barrel that lies along x: lids and round roofs.</summary>
    private void Vault(RecipeLine line, Paints colours, Surface part)
    {
        var size = line.Vector("size", Vector3.One);
        var sides = line.Count("sides", 16);
        var bevel = MathF.Min(0.04f, size.X / 4);
        // Its ends are flat, with a narrow edge that catches the light.
        (float X, float Wide)[] rows =
            [(-0.5f * size.X, 0), (-0.5f * size.X, 1 - bevel), (bevel - 0.5f * size.X, 1), (0.5f * size.X - bevel, 1), (0.5f * size.X, 1 - bevel), (0.5f * size.X, 0)];
        part.Skin(sides + 1, rows.Length - 1, true, false, (column, row) =>
        {
            var (sin, cos) = MathF.SinCos(column * MathF.PI / sides);
            return new Vector3(rows[row].X, sin * rows[row].Wide * size.Y, cos * rows[row].Wide * size.Z / 2);
        }, (p, normal) => Tint(line, colours, p.Y / size.Y, normal, Noise.At(p * 3)));
    }

    private void Hoop(RecipeLine line, Paints colours, Surface part)
    {
        var radius = line.Range("radius", 1, 0.15f);
        var sides = line.Count("sides", 24);
        var arc = line.Number("arc", 360) * MathF.PI / 180;
        var whole = arc > 6.28f;
        part.Skin(8, sides, true, false, (column, row) =>
        {
            var (sinA, cosA) = MathF.SinCos(row * arc / sides - (whole ? 0 : arc / 2));
            var (sinB, cosB) = MathF.SinCos(column * MathF.Tau / 8);
            var far = radius.X + cosB * radius.Y;
            return new Vector3(sinA * far, cosA * far, sinB * radius.Y);
        }, (p, normal) => Tint(line, colours, p.Y / radius.X * 0.5f + 0.5f, normal, Noise.At(p * 4)));
    }

    /// <summary>Grass, reeds, ferns and fronds: bent strips that spread from one foot.</summary>
    private void Blade(RecipeLine line, Paints colours, Surface part)
    {
        var paint = colours[line.Word("colour", "grass")];
        var aim = Vector3.Normalize(line.Vector("aim", Vector3.UnitY));
        var spread = line.Number("spread", 0.35f);
        var length = line.Number("length", 0.5f) * Vary(0.3f);
        var width = line.Number("width", 0.05f);
        var foot = new Vector3(random.NextSingle() - 0.5f, 0, random.NextSingle() - 0.5f) * line.Number("radius", 0.1f) * 2;
        var way = Vector3.Normalize(aim + new Vector3(random.NextSingle() - 0.5f, 0, random.NextSingle() - 0.5f) * 2 * spread);
        var side = Vector3.Normalize(Vector3.Cross(way, new Vector3(random.NextSingle() - 0.5f, 0.05f, random.NextSingle() - 0.5f)));
        var fall = line.Number("bend", 0.25f) * length;
        var rows = line.Count("sides", 2);
        var normal = Vector3.Normalize(new Vector3(way.X * 0.5f, 1, way.Z * 0.5f));
        var tone = Vary(0.10f);
        var root = line.Has("even") ? 0 : 1f;
        int left = -1, right = -1;
        for (var row = 0; row <= rows; row++)
        {
            var t = row / (float)rows;
            var p = foot + way * length * t - Vector3.UnitY * fall * t * t + new Vector3(way.X, 0, way.Z) * fall * t * t;
            var wide = side * width * (line.Has("even") ? MathF.Sin((0.12f + 0.88f * t) * MathF.PI) : 1 - t * 0.7f);
            var vertex = new SurfaceVertex
            {
                Normal = normal, Colour = paint.At(t) * tone, Open = 0.7f + 0.3f * t,
                Sway = (0.05f + line.Number("sway", 0)) * t * t, Root = root * (1 - t) * 0.9f, Glow = line.Number("glow", 0) * t
            };
            if (row == rows)
            {
                part.Triangle(left, right, part.Add(vertex with { Position = p }));
                break;
            }
            int nextLeft = part.Add(vertex with { Position = p - wide }), nextRight = part.Add(vertex with { Position = p + wide });
            if (row > 0)
            {
                part.Triangle(left, right, nextRight);
                part.Triangle(left, nextRight, nextLeft);
            }
            (left, right) = (nextLeft, nextRight);
        }
    }

    /// <summary>Cloth: flags, sails and washing that hang from their upper edge and move in the wind.</summary>
    private void Sheet(RecipeLine line, Paints colours, Surface part)
    {
        var size = line.Numbers("size", 1, 1);
        var paint = colours[line.Word("colour", "cloth")];
        var notch = line.Number("spread", 0);
        part.Skin(5, 5, false, false, (column, row) =>
        {
            float x = column / 5f - 0.5f, y = row / 5f;
            return new Vector3(x * size[0] * (1 - 0.1f * y), -y * size[1] * (1 - notch * (1 - MathF.Abs(x) * 2)),
                MathF.Sin(x * 7 + y * 3) * 0.06f * size[0] * (0.3f + y));
        },
            (p, normal) => new SurfaceVertex
            {
                Colour = paint.At(0.45f + 1.2f * normal.X + 0.4f * (1 + p.Y / size[1])),
                Open = 1, Sway = 0.10f * -p.Y / size[1], Glow = line.Number("glow", 0.12f)
            });
        // Cloth lets light through: both sides are lit like the one towards the viewer.
        for (var i = 0; i < part.Vertices.Count; i++)
            part.Vertices[i] = part.Vertices[i] with { Normal = Vector3.Normalize(new(part.Vertices[i].Normal.X * 0.5f, 0.4f, -1)) };
    }

    private Vector3 RandomWay()
    {
        var y = random.NextSingle() * 2 - 1;
        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
        var flat = MathF.Sqrt(1 - y * y);
        return new Vector3(sin * flat, y, cos * flat);
    }
}
