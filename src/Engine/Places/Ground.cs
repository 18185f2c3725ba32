using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Places;

/// <summary>The land of a place: its height, its colours and the paved stage in the middle.</summary>
public sealed class Ground
{
    /// <summary>Half the width of the square around the stage whose colours are painted finely.</summary>
    public const float FineSpan = 9.5f;

    private readonly float[] heights;
    private readonly Vector2 hills, patch;
    private readonly Paint soilPaint, otherPaint, spotPaint;
    private readonly Paint? stonePaint, trimPaint, jointPaint;
    private readonly float stageRadius, trimGlow, stoneSize, worn;
    private readonly string style;
    private readonly List<(Vector2 At, float Radius)> shades = [];

    public Ground(RecipeLine ground, RecipeLine? stage, Paints paints)
    {
        heights = ground.Numbers("height", 0, 0, 60, 0);
        hills = ground.Range("bumps", 0, 8);
        patch = ground.Range("patch", 3, 0.5f);
        soilPaint = paints[ground.Names[0]];
        otherPaint = paints[ground.Names.Length > 1 ? ground.Names[1] : ground.Names[0]];
        spotPaint = paints[ground.Names.Length > 2 ? ground.Names[2] : ground.Names[0]];
        style = "none";
        if (stage == null) return;
        style = stage.Name;
        stageRadius = stage.Number("radius", 6.4f);
        stoneSize = stage.Number("size", 1);
        worn = stage.Number("amount", 0.5f);
        stonePaint = paints[stage.Word("colour", "stone")];
        jointPaint = paints[stage.Word("shade", ground.Names[0])];
        if (stage.Has("trim")) trimPaint = paints[stage.Word("trim", "gold")];
        trimGlow = stage.Number("glow", 0);
    }

    /// <summary>Darkens the ground around the foot of a prop.</summary>
    public void Shade(Vector2 at, float radius) => shades.Add((at, radius));

    public float Height(float x, float z)
    {
        var far = MathF.Sqrt(x * x + z * z);
        // The shore wanders so that no edge is a perfect circle.
        var bent = far + (Noise.At(x * 0.22f + 50, z * 0.22f + 50, 3) - 0.5f) * 0.45f * MathF.Max(far - 6, 0);
        var height = heights[^1];
        for (var i = 0; i + 3 < heights.Length; i += 2)
            if (bent < heights[i + 2])
            {
                height = heights[i + 1] + (heights[i + 3] - heights[i + 1]) * Noise.Step(heights[i], heights[i + 2], bent);
                break;
            }
        return height + hills.X * (Noise.Rough(x / hills.Y + 31, z / hills.Y + 17, 3, 5) - 0.4f) * Noise.Step(7, 13, far);
    }

    /// <summary>Colour and own light of the bare land, without fine detail.</summary>
    public Vector3 Soil(float x, float z)
    {
        var wide = Noise.Rough(x / patch.X, z / patch.X, 3, 11);
        var colour = Vector3.Lerp(soilPaint.At(wide), otherPaint.At(wide),
            Noise.Step(0.45f - 0.1f, 0.45f + 0.15f, Noise.Rough(x / patch.X + 40, z / patch.X, 3, 23)));
        var spots = Noise.Rough(x / patch.X * 2.3f + 9, z / patch.X * 2.3f, 2, 31);
        return Vector3.Lerp(colour, spotPaint.At(wide), Noise.Step(1 - patch.Y * 0.7f, 1 - patch.Y * 0.7f + 0.12f, spots));
    }

    /// <summary>Paints the square around the stage; the last value of each point is its own light.</summary>
    public byte[] PaintFine(int size)
    {
        var pixels = new byte[size * size * 4];
        var near = shades.Where(s => MathF.Abs(s.At.X) < FineSpan + s.Radius * 2 && MathF.Abs(s.At.Y) < FineSpan + s.Radius * 2).ToArray();
        Parallel.For(0, size, QuietThread.Pieces, row =>
        {
            var z = ((row + 0.5f) / size * 2 - 1) * FineSpan;
            var here = near.Where(s => MathF.Abs(s.At.Y - z) < s.Radius * 1.8f).ToArray();
            for (var column = 0; column < size; column++)
            {
                var x = ((column + 0.5f) / size * 2 - 1) * FineSpan;
                var (colour, glow) = Fine(x, z);
                foreach (var (at, radius) in here)
                {
                    var far = (new Vector2(x, z) - at).Length() / radius;
                    if (far < 1.8f) colour *= 1 - 0.42f * (1 - glow) * (1 - Noise.Step(0.7f, 1.8f, far));
                }
                var i = (row * size + column) * 4;
                var c = Vector3.Clamp(colour, Vector3.Zero, Vector3.One) * 255;
                (pixels[i], pixels[i + 1], pixels[i + 2], pixels[i + 3]) = ((byte)c.X, (byte)c.Y, (byte)c.Z, (byte)(glow * 255));
            }
        });
        return pixels;
    }

    /// <summary>All that its picture comes from.</summary>
    public override string ToString() =>
        $"{string.Join(' ', heights)} {hills} {patch} {soilPaint} {otherPaint} {spotPaint} {stonePaint} {trimPaint} {jointPaint} "
            + $"{stageRadius} {trimGlow} {stoneSize} {worn} {style} {string.Join(' ', shades)}";

    private (Vector3 Colour, float Glow) Fine(float x, float z)
    {
        // Short strokes keep large areas from looking empty.
        var stroke = Noise.At(x * 9, z * 4.5f, 71) * 0.6f + Noise.At(x * 21, z * 12, 72) * 0.4f;
        var soil = Soil(x, z) * (0.90f + 0.20f * stroke);
        if (stonePaint is not { } stone || jointPaint is not { } joint) return (soil, 0);

        var far = MathF.Sqrt(x * x + z * z);
        if (far > stageRadius + 1.2f) return (soil, 0);
        var (edge, tone) = Paving(x, z);
        // A stone is missing where the worn rim reaches its middle.
        var rim = stageRadius - far + (Noise.Rough(x * 0.7f, z * 0.7f, 2, 5) - 0.5f) * 1.6f * worn;
        var body = Noise.Step(0.022f, 0.062f, edge) * Noise.Step(-0.05f, 0.05f, rim);
        const float step = 0.03f;
        var slope = Noise.Step(0.02f, 0.13f, Paving(x - step, z + step).Edge) - Noise.Step(0.02f, 0.13f, Paving(x + step, z - step).Edge);
        var grain = Noise.Rough(x * 5, z * 5, 3, 91);
        var colour = stone.At(0.30f + 0.55f * tone + 0.5f * (grain - 0.5f)) * (1 - slope * 0.5f) * new Vector3(0.97f + 0.08f * tone, 1, 1.05f - 0.08f * tone);
        var moss = Noise.Step(0.62f, 0.80f, Noise.Rough(x * 0.8f + 4, z * 0.8f, 3, 15) + 0.25f * worn - 0.10f * rim / stageRadius - edge * 0.3f);
        colour = Vector3.Lerp(colour, soil, moss * worn);
        var glow = 0f;
        if (trimPaint is { } trim)
        {
            var band = MathF.Min(MathF.Abs(far - stageRadius * 0.90f) - 0.07f, MathF.Abs(far - stageRadius * 0.36f) - 0.05f);
            var angle = MathF.Atan2(x, z) / MathF.Tau * 12;
            var spoke = (angle - MathF.Floor(angle) - 0.5f) * MathF.Tau / 12 * far;
            band = MathF.Min(band, (MathF.Abs(spoke) + MathF.Abs(far - stageRadius * 0.63f) * 0.6f) - 0.20f);
            var inlay = (1 - Noise.Step(-0.012f, 0.012f, band)) * body * (1 - moss * 0.8f);
            colour = Vector3.Lerp(colour, trim.At(0.5f + grain * 0.6f - slope * 0.5f), inlay);
            colour *= 1 - 0.25f * (1 - Noise.Step(0.0f, 0.05f, MathF.Abs(band))) * (1 - inlay) * body;
            glow = inlay * trimGlow;
        }
        var gap = joint.At(0.1f + 0.4f * grain) * 0.72f;
        var shining = style is "cells" && trimGlow > 0 ? Noise.Step(0.40f, 0.70f, Noise.Rough(x * 0.45f, z * 0.45f, 2, 44)) * Noise.Step(0, 1, rim) : 0;
        if (shining > 0 && trimPaint is { } hot)
        {
            gap = Vector3.Lerp(gap, hot.High, shining);
            glow = MathF.Max(glow, shining * (1 - body) * trimGlow);
        }
        var outside = 1 - Noise.Step(-0.25f, 0.15f, rim);
        return (Vector3.Lerp(Vector3.Lerp(gap, colour, body), soil * (0.78f + 0.22f * Noise.Step(0.1f, 0.9f, -rim)), outside), glow * (1 - outside));
    }

    /// <summary>Distance to the nearest joint, and a tone of its own for every stone.</summary>
    private (float Edge, float Tone) Paving(float x, float z)
    {
        switch (style)
        {
            case "rings":
                {
                    var far = MathF.Sqrt(x * x + z * z) / stoneSize;
                    var ring = (int)MathF.Floor(far + 0.5f);
                    if (ring == 0) return (0.5f - far, 0.6f);
                    var count = Math.Max(5, (int)(ring * 4.4f));
                    var angle = MathF.Atan2(x, z) / MathF.Tau + 0.5f + Noise.Hash(ring, 7);
                    var part = angle * count;
                    var index = (int)MathF.Floor(part);
                    var side = (0.5f - MathF.Abs(part - index - 0.5f)) / count * MathF.Tau * far;
                    return (MathF.Min(0.5f - MathF.Abs(far + 0.5f - ring - 0.5f), side) * stoneSize, Noise.Hash(index % count, ring, 5));
                }
            case "planks":
                {
                    var row = (int)MathF.Floor(z / (stoneSize * 0.72f));
                    var shifted = x / (stoneSize * 3.4f) + Noise.Hash(row, 3) * 5;
                    var board = (int)MathF.Floor(shifted);
                    var grain = Noise.At(x * 0.9f, z * 16, 8) * 0.5f;
                    var along = (0.5f - MathF.Abs(shifted - board - 0.5f)) * stoneSize * 3.4f;
                    var across = (0.5f - MathF.Abs(z / (stoneSize * 0.72f) - row - 0.5f)) * stoneSize * 0.72f;
                    return (MathF.Min(along, across), Noise.Hash(board, row, 5) * 0.6f + grain);
                }
            default:
                {
                    // Irregular slabs around scattered points.
                    float px = x / stoneSize, pz = z / stoneSize, nearest = 9, second = 9, tone = 0;
                    int cx = (int)MathF.Floor(px), cz = (int)MathF.Floor(pz);
                    for (var i = cx - 1; i <= cx + 1; i++)
                        for (var j = cz - 1; j <= cz + 1; j++)
                        {
                            float dx = i + 0.15f + 0.7f * Noise.Hash(i, j, 1) - px, dz = j + 0.15f + 0.7f * Noise.Hash(i, j, 2) - pz;
                            var far = MathF.Sqrt(dx * dx + dz * dz);
                            if (far < nearest) (second, nearest, tone) = (nearest, far, Noise.Hash(i, j, 3));
                            else if (far < second) second = far;
                        }
                    return ((second - nearest) * 0.5f * stoneSize, tone);
                }
        }
    }
}
