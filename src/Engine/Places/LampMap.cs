using System.Numerics;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Places;

/// <summary>Paints from above what lamps throw on the ground around the stage, and the shadows of what stands there.</summary>
/// <param name="standing">Where something stands, how wide and how high it is.</param>
internal sealed class LampMap(Ground ground, IReadOnlyList<Lamp> lamps, IReadOnlyList<(Vector2 At, float Radius, float Height)> standing)
{
    private const int Size = 256;
    /// <summary>Light beyond white is kept as well.</summary>
    private const float Brightest = 2;

    private const float Darkness = 0.8f;

    /// <summary>From the ground's place to the picture: scale, then offset.</summary>
    public static readonly Vector4 Place = new(0.5f / Ground.FineSpan, 0.5f / Ground.FineSpan, 0.5f, 0.5f);

    /// <summary>Null if no lamp reaches the ground there.</summary>
    public Picture? Paint()
    {
        var light = new Vector3[Size * Size];
        foreach (var lamp in lamps) Add(lamp, light);
        if (light.All(static point => point == Vector3.Zero)) return null;
        var pixels = new byte[light.Length * 4];
        for (var i = 0; i < light.Length; i++)
        {
            var colour = Vector3.Min(light[i] / Brightest, Vector3.One) * 255;
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = ((byte)colour.X, (byte)colour.Y, (byte)colour.Z, 255);
        }
        return new Picture(Size, Size, pixels);
    }

    private void Add(Lamp lamp, Vector3[] light)
    {
        var at = new Vector2(lamp.At.X, lamp.At.Z);
        // What bears the lamp stands in nobody's way.
        var near = standing.Where(thing => Vector2.Distance(thing.At, at) is var far && far > thing.Radius + 0.3f && far < lamp.Radius + thing.Radius).ToArray();
        var (left, right, low, high) = (Point(at.X - lamp.Radius), Point(at.X + lamp.Radius), Point(at.Y - lamp.Radius), Point(at.Y + lamp.Radius));
        for (var row = low; row < high; row++)
            for (var column = left; column < right; column++)
            {
                var spot = new Vector2(Along(column), Along(row));
                var way = lamp.At - new Vector3(spot.X, ground.Height(spot.X, spot.Y), spot.Y);
                if (lamp.Falling(way, Vector3.UnitY) is > 0 and var strength) light[row * Size + column] += lamp.Colour * strength * Open(spot, at, way.Y, near);
            }
    }

    /// <summary>How much of the light comes past everything that stands between a spot and the lamp.</summary>
    private static float Open(Vector2 spot, Vector2 lamp, float rise, (Vector2 At, float Radius, float Height)[] near)
    {
        var (open, way) = (1f, lamp - spot);
        foreach (var thing in near)
        {
            var share = Math.Clamp(Vector2.Dot(thing.At - spot, way) / MathF.Max(way.LengthSquared(), 1e-4f), 0, 1);
            var aside = Vector2.Distance(thing.At, spot + way * share) / thing.Radius;
            open *= 1 - Darkness * (1 - Noise.Step(0.5f, 1, aside)) * (1 - Noise.Step(0.7f, 1, rise * share / thing.Height));
        }
        return open;
    }

    private static int Point(float along) => Math.Clamp((int)((along / Ground.FineSpan + 1) / 2 * Size), 0, Size);
    private static float Along(int point) => ((point + 0.5f) / Size * 2 - 1) * Ground.FineSpan;
}
