using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Effects;

/// <summary>The soft shapes that effects are made of, painted from formulas onto one white picture and coloured when drawn.</summary>
public static class SpriteSheet
{
    private const int Cell = 128, Columns = 8, Rows = 4;

    /// <summary>Each formula takes a point from -1 to 1 and returns brightness and cover.</summary>
    private static readonly (string Name, Func<float, float, (float Light, float Cover)> Paint)[] Shapes =
    [
        ("dot", (x, y) => Soft(MathF.Pow(Fall(Far(x, y)), 1.6f))),
        ("glow", (x, y) => Soft(MathF.Pow(Fall(Far(x, y)), 3) * 0.8f + 0.2f * MathF.Pow(Fall(Far(x, y)), 9))),
        ("spark",
            (x, y) => Soft(Math.Clamp(0.05f / (MathF.Abs(x) + 0.03f) * 0.05f / (MathF.Abs(y) + 0.03f), 0, 1) * Fall(Far(x, y))
                + MathF.Pow(Fall(Far(x, y) * 2.4f), 2))),
        ("puff", Puff),
        ("ring",
            (x, y) => Soft(MathF.Exp(-MathF.Pow((Far(x, y) - 0.80f) * 13, 2)) + 0.28f * MathF.Exp(-MathF.Pow((Far(x, y) - 0.72f) * 5, 2)) * Fall(Far(x, y)))),
        ("wave", (x, y) => Soft(Far(x, y) > 0.95f ? 0 : MathF.Pow(Far(x, y) / 0.95f, 7) * Noise.Step(0.95f, 0.88f, Far(x, y)))),
        ("shard", (x, y) => Body(0.86f - MathF.Abs(x) * 2.6f - MathF.Abs(y), x < 0 ? 1 : 0.72f)),
        ("leaf", (x, y) => Body(0.42f * (1 - y * y * 1.15f) - MathF.Abs(x + 0.12f * y * y), x > 0 ? 1 : 0.80f)),
        ("flame", Flame),
        ("bubble", (x, y) => Bubble(x, y)),
        ("flake", Flake),
        ("slash", (x, y) => Crescent(x, y)),
        ("streak", (x, y) => Soft(MathF.Pow(Fall(MathF.Abs(x) * 1.05f), 2.2f) * MathF.Pow(MathF.Max(0, 1 - y * y), 0.7f))),
        ("cracks", Cracks),
        ("circle", Circle),
        ("heart", Heart),
        ("plus",
            (x, y) => Body(MathF.Max(MathF.Min(0.80f - MathF.Abs(x), 0.28f - MathF.Abs(y)), MathF.Min(0.80f - MathF.Abs(y), 0.28f - MathF.Abs(x))),
                0.9f - 0.15f * y)),
        ("arrow", (x, y) => Body(MathF.Min(0.20f - MathF.Abs(MathF.Abs(x) * 0.85f - 0.36f - y * 0.9f + 0.10f) + 0.02f, 0.74f - MathF.Abs(x)), 1 - 0.2f * y)),
        ("star", Star),
        ("snooze",
            (x, y) => Body(MathF.Max(MathF.Min(0.14f - MathF.Abs(MathF.Abs(y) - 0.52f), 0.58f - MathF.Abs(x)),
                MathF.Min(0.15f - MathF.Abs(x + y) * 0.72f, 0.6f - MathF.Abs(y))) * 2,
                1)),
        ("hex", Hexes),
        ("bolt", (x, y) =>
        {
            var bend = 0.30f * (Tooth(y * 1.6f + 0.2f) - 0.5f) + 0.16f * (Tooth(y * 4.3f) - 0.5f);
            var d = MathF.Abs(x - bend * 1.4f);
            return Soft((MathF.Exp(-d * d * 900) + 0.35f * MathF.Exp(-d * 9)) * MathF.Min(1, (1 - MathF.Abs(y)) * 6));
        }),
        ("swirl", (x, y) =>
        {
            var far = Far(x, y);
            var turn = MathF.Atan2(x, y) / MathF.Tau * 3 + far * 1.7f;
            var arm = turn - MathF.Floor(turn);
            return Soft(MathF.Pow(MathF.Sin(arm * MathF.PI), 3) * Noise.Step(1, 0.7f, far) * Noise.Step(0.05f, 0.45f, far));
        }),
        ("rays", (x, y) =>
        {
            var angle = MathF.Atan2(x, y) / MathF.Tau;
            var ray = MathF.Pow(Noise.At((angle + 0.5f) * 26, 0, 4) * Noise.Step(0, 0.06f, 0.5f - MathF.Abs(angle)), 2.4f);
            return Soft((ray * 1.5f + 0.25f) * MathF.Pow(Fall(Far(x, y)), 1.5f));
        }),
        ("rock", Rock),
        ("drop", (x, y) =>
        {
            var wide = 0.40f * MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow((y - 0.28f) / 0.56f, 2)));
            if (y < 0.28f) wide = 0.40f * MathF.Pow(Math.Clamp((y + 0.92f) / 1.2f, 0, 1), 1.35f);
            return Body(wide - MathF.Abs(x), 0.75f + (x < -0.05f ? 0.25f : 0));
        }),
        ("feather",
            (x, y) => Body(0.26f * MathF.Sqrt(MathF.Max(0, 1 - y * y)) * (0.82f + 0.18f * Tooth(y * 7 + MathF.Abs(x) * 5)) - MathF.Abs(x),
                MathF.Abs(x) < 0.03f ? 0.75f : 1)),
        ("band", (x, _) => Soft(MathF.Pow(MathF.Max(0, 1 - x * x), 1.6f))),
        ("splash", Burst),
        ("skull", (x, y) =>
        {
            var head = 0.56f - Far(x, (y + 0.12f) * 1.08f);
            var jaw = MathF.Min(0.30f - MathF.Abs(x), 0.72f - MathF.Abs(y));
            var eye = Far(MathF.Abs(x) - 0.23f, y + 0.06f) - 0.15f;
            return Body(MathF.Min(MathF.Max(head, jaw), eye), 1);
        }),
        ("block", (x, y) => Body(0.9f - MathF.Max(MathF.Abs(x), MathF.Abs(y)), 1)),
        ("mist", (x, y) => Soft(MathF.Pow(Fall(Far(x, y)), 1.3f) * (0.35f + 0.65f * Noise.Rough(x * 2.2f + 9, y * 4 + 9, 4, 3)))),
    ];

    private static readonly Lazy<Picture> Painted = new(Paint);

    /// <summary>All sprites, painted once. Colours are premultiplied.</summary>
    public static Picture Picture => Painted.Value;

    public static int Number(string name)
    {
        for (var i = 0; i < Shapes.Length; i++)
            if (Shapes[i].Name == name) return i;
        throw new FormatException($"no sprite is called '{name}'");
    }

    /// <summary>Where a sprite lies on the picture, from 0 to 1.</summary>
    public static (Vector2 Low, Vector2 High) Area(int sprite)
    {
        var low = new Vector2(sprite % Columns, sprite / Columns);
        return ((low + new Vector2(0.01f)) / new Vector2(Columns, Rows), (low + new Vector2(0.99f)) / new Vector2(Columns, Rows));
    }

    private static Picture Paint()
    {
        var pixels = new byte[Cell * Columns * Cell * Rows * 4];
        Parallel.For(0, Shapes.Length, QuietThread.Pieces, index =>
        {
            for (var row = 0; row < Cell; row++)
                for (var column = 0; column < Cell; column++)
                {
                    // A margin keeps neighbours apart when the picture is drawn small.
                    float x = ((column + 0.5f) / Cell * 2 - 1) * 1.04f, y = ((row + 0.5f) / Cell * 2 - 1) * 1.04f;
                    var (light, cover) = MathF.Max(MathF.Abs(x), MathF.Abs(y)) > 1 ? (0, 0) : Shapes[index].Paint(x, y);
                    cover = Math.Clamp(cover, 0, 1);
                    var at = ((index / Columns * Cell + row) * Cell * Columns + index % Columns * Cell + column) * 4;
                    pixels[at] = pixels[at + 1] = pixels[at + 2] = (byte)(Math.Clamp(light, 0, 1) * cover * 255);
                    pixels[at + 3] = (byte)(cover * 255);
                }
        });
        return new Picture(Cell * Columns, Cell * Rows, pixels) { Name = "sprites" };
    }

    private static float Far(float x, float y) => MathF.Sqrt(x * x + y * y);
    private static float Fall(float far) => Math.Clamp(1 - far, 0, 1);
    private static float Tooth(float x) => MathF.Abs(x - MathF.Floor(x) - 0.5f) * 2;
    private static (float, float) Soft(float cover) => (1, cover);

    /// <summary>A solid shape with a smooth edge and a darker rim.</summary>
    private static (float, float) Body(float inside, float light) =>
        (light * (0.72f + 0.28f * Noise.Step(0.02f, 0.14f, inside)), Noise.Step(-0.02f, 0.025f, inside));

    private static (float, float) Heart(float x, float y)
    {
        (x, y) = (MathF.Abs(x) * 0.66f, 0.58f - y * 0.66f);
        var inside = x + y > 1
            ? 0.3536f - Far(x - 0.25f, y - 0.75f)
            : MathF.Min(Far(x, y - 1), Far(x - MathF.Max(x + y, 0) / 2, y - MathF.Max(x + y, 0) / 2)) * MathF.Sign(y - x);
        return Body(inside, 0.84f + 0.30f * Noise.Step(0.30f, 0.05f, Far(x - 0.24f, y - 0.80f)));
    }

    private static (float, float) Star(float x, float y)
    {
        var side = MathF.Atan2(x, -y) / MathF.Tau * 5;
        var (sin, cos) = MathF.SinCos(MathF.Abs(side - MathF.Round(side)) / 5 * MathF.Tau);
        // The edge runs from a tip to the nearest inner corner.
        Vector2 tip = new(0.88f, 0), edge = new Vector2(0.809f, 0.588f) * 0.46f - tip, p = new Vector2(cos, sin) * Far(x, y) - tip;
        return Body((p.Y * edge.X - p.X * edge.Y) / edge.Length(), side > MathF.Round(side) ? 1 : 0.86f);
    }

    /// <summary>A chip with flat sides, lit from above.</summary>
    private static (float, float) Rock(float x, float y)
    {
        float inside = 9, light = 0;
        for (var side = 0; side < 7; side++)
        {
            var (sin, cos) = MathF.SinCos((side + 0.6f * Noise.Hash(side, 5)) / 7 * MathF.Tau);
            var away = 0.50f + 0.32f * Noise.Hash(side, 3) - (x * sin + y * cos);
            if (away < inside) (inside, light) = (away, 0.58f + 0.32f * MathF.Max(0, -cos));
        }
        return (inside > 0.24f ? 1 : light, Noise.Step(-0.02f, 0.03f, inside));
    }

    /// <summary>The jagged star of a blow: long and short points around a round middle.</summary>
    private static (float, float) Burst(float x, float y)
    {
        var angle = (MathF.Atan2(x, y) / MathF.Tau + 0.5f) * 13;
        var point = (int)MathF.Floor(angle) % 13;
        var slope = 1 - MathF.Abs(angle - MathF.Floor(angle) - 0.5f) * 2;
        return Body(0.40f + (0.20f + 0.36f * Noise.Hash(point, 4)) * MathF.Pow(slope, 1.5f) - Far(x, y), 0.85f + 0.2f * Far(x, y));
    }

    private static (float, float) Puff(float x, float y)
    {
        var far = Far(x, y) + (Noise.Rough(x * 2.4f + 9, y * 2.4f + 9, 4, 5) - 0.5f) * 0.75f;
        return (0.72f + 0.34f * Noise.Step(0.5f, -0.6f, y + x * 0.4f + (Noise.Rough(x * 3 + 30, y * 3, 3, 6) - 0.5f) * 1.4f),
            Noise.Step(0.82f, 0.45f, far) * Noise.Step(1, 0.85f, Far(x, y)));
    }

    private static (float, float) Flame(float x, float y)
    {
        x += 0.16f * MathF.Sin(y * 4.2f + 1) * (0.5f - y * 0.5f);
        var wide = y > 0.3f
            ? 0.46f * MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow((y - 0.3f) / 0.62f, 2)))
            : 0.46f * MathF.Pow(Math.Clamp((y + 0.95f) / 1.25f, 0, 1), 1.2f);
        var inside = wide - MathF.Abs(x);
        return (0.70f + 0.30f * Noise.Step(0.02f, 0.3f, inside), Noise.Step(-0.03f, 0.16f, inside));
    }

    private static (float, float) Bubble(float x, float y)
    {
        var far = Far(x, y);
        var shine = MathF.Exp(-MathF.Pow(Far(x + 0.32f, y + 0.36f) * 5.5f, 2));
        var rim = MathF.Pow(Math.Clamp(far / 0.86f, 0, 1), 4);
        return (0.8f + 0.2f * rim + shine, Noise.Step(0.90f, 0.84f, far) * (0.16f + 0.70f * rim) + shine * 0.9f);
    }

    private static (float, float) Flake(float x, float y)
    {
        var angle = MathF.Atan2(x, y) / MathF.Tau * 6;
        var side = (angle - MathF.Round(angle)) / 6 * MathF.Tau;
        float far = Far(x, y), along = MathF.Cos(side) * far, away = MathF.Abs(MathF.Sin(side) * far);
        var arm = 0.05f - away;
        foreach (var branch in new[] { 0.36f, 0.60f }) arm = MathF.Max(arm, MathF.Min(0.045f - MathF.Abs(away - (along - branch)) * 0.7f, 0.20f - away));
        return Body(MathF.Min(arm, 0.88f - along) * 1.5f, 1);
    }

    private static (float, float) Crescent(float x, float y)
    {
        float outer = Far(x, y), inner = Far(x - 0.20f, y + 0.06f);
        var body = Noise.Step(0.92f, 0.86f, outer) * Noise.Step(0.76f, 0.98f, inner) * Noise.Step(0.25f, -0.1f, x);
        return (1, body * MathF.Pow(Math.Clamp(1.02f - MathF.Abs(y), 0, 1), 0.5f));
    }

    private static (float, float) Cracks(float x, float y)
    {
        var far = Far(x, y);
        var angle = MathF.Atan2(x, y) / MathF.Tau * 9 + (Noise.Rough(x * 4 + 20, y * 4 + 20, 3, 2) - 0.5f) * 1.5f;
        var arm = (int)MathF.Round(angle);
        var away = MathF.Abs(angle - arm) / 9 * MathF.Tau * far;
        var length = 0.55f + 0.42f * Noise.Hash((arm + 9) % 9, 2);
        return (1, Noise.Step(0.055f, 0.015f, away + far * 0.03f) * Noise.Step(length, length - 0.35f, far) + 0.8f * Noise.Step(0.16f, 0.05f, far));
    }

    private static (float, float) Circle(float x, float y)
    {
        float far = Far(x, y), angle = MathF.Atan2(x, y) / MathF.Tau;
        float Line(float radius, float wide) => MathF.Exp(-MathF.Pow((far - radius) / wide, 2));
        var runes = Noise.Step(0.10f, 0.06f, MathF.Abs(far - 0.75f)) * (Noise.Hash((int)MathF.Floor((angle + 0.5f) * 72), (int)MathF.Floor(far * 26), 8) > 0.52f
            ? 0.75f
            : 0) * (Tooth(angle * 18) > 0.3f ? 1 : 0);
        var star = 0f;
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6);
            star = MathF.Max(star, MathF.Exp(-MathF.Pow((x * sin + y * cos - 0.30f) / 0.018f, 2)) * (far < 0.60f ? 0.85f : 0));
        }
        return Soft(Line(0.90f, 0.022f) + 0.8f * Line(0.61f, 0.016f) + runes + star + 0.10f * Noise.Step(0.92f, 0.5f, far));
    }

    private static (float, float) Hexes(float x, float y)
    {
        var far = Far(x, y);
        float px = x * 4.4f, py = y * 4.4f / 0.866f, nearest = 9;
        var row = (int)MathF.Floor(py);
        float second = 9;
        for (var j = row - 1; j <= row + 2; j++)
            for (var i = (int)MathF.Floor(px) - 2; i <= (int)MathF.Floor(px) + 2; i++)
            {
                var d = Far(px - i - ((j & 1) == 0 ? 0 : 0.5f), (py - j) * 0.866f);
                if (d < nearest) (second, nearest) = (nearest, d); else if (d < second) second = d;
            }
        var net = Noise.Step(0.14f, 0.03f, second - nearest);
        var rim = MathF.Pow(Math.Clamp(far / 0.93f, 0, 1), 5);
        var shine = MathF.Exp(-MathF.Pow(Far(x + 0.36f, y + 0.42f) * 3.2f, 2));
        return (1, Noise.Step(0.96f, 0.91f, far) * (0.10f + 0.85f * rim + net * (0.10f + 0.5f * far * far) + 0.45f * shine));
    }
}
