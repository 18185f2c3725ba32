using System.Numerics;
using System.Runtime.InteropServices;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Effects;

/// <summary>Collects soft shapes in the order they come, glowing and dull ones mixed, for one draw call.</summary>
public sealed class SpriteQuads
{
    /// <summary>Colours are premultiplied.</summary>
    public readonly record struct Corner(Vector3 At, Vector2 Place, Colour32 Colour);

    private readonly List<Corner> corners = [];

    /// <summary>Four for each quad.</summary>
    public ReadOnlySpan<Corner> Corners => CollectionsMarshal.AsSpan(corners);

    public void Clear() => corners.Clear();

    /// <param name="light">1 adds light to what lies behind, 0 covers it.</param>
    public void Quad(int sprite, Vector3 middle, Vector3 right, Vector3 up, Vector3 colour, float alpha, float light)
    {
        if (alpha < 0.004f) return;
        var (low, high) = SpriteSheet.Area(sprite);
        Quad(middle, right, up, low, high, Mix(colour, alpha, light));
    }

    /// <param name="first">The place on the picture of its upper left corner.</param>
    /// <param name="last">That of its lower right corner.</param>
    public void Quad(Vector3 middle, Vector3 right, Vector3 up, Vector2 first, Vector2 last, Colour32 paint)
    {
        corners.Add(new Corner(middle - right + up, first, paint));
        corners.Add(new Corner(middle - right - up, new Vector2(first.X, last.Y), paint));
        corners.Add(new Corner(middle + right - up, last, paint));
        corners.Add(new Corner(middle + right + up, new Vector2(last.X, first.Y), paint));
    }

    /// <summary>One piece of a ribbon or beam between two cross sections.</summary>
    public void Strip(int sprite, Vector3 from, Vector3 fromSide, Vector3 to, Vector3 toSide,
        (Vector3 Colour, float Alpha) start, (Vector3 Colour, float Alpha) end, float light)
    {
        var (low, high) = SpriteSheet.Area(sprite);
        var middle = (low.Y + high.Y) / 2;
        Colour32 first = Mix(start.Colour, start.Alpha, light), last = Mix(end.Colour, end.Alpha, light);
        corners.Add(new Corner(from - fromSide, new Vector2(low.X, middle), first));
        corners.Add(new Corner(from + fromSide, new Vector2(high.X, middle), first));
        corners.Add(new Corner(to + toSide, new Vector2(high.X, middle), last));
        corners.Add(new Corner(to - toSide, new Vector2(low.X, middle), last));
    }

    internal static Colour32 Mix(Vector3 colour, float alpha, float light)
    {
        alpha = Math.Clamp(alpha, 0, 1);
        var c = Vector3.Clamp(colour, Vector3.Zero, Vector3.One) * (alpha * 255);
        // Even pure light covers a little, or it would turn white in front of a bright sky.
        return new Colour32((byte)c.X, (byte)c.Y, (byte)c.Z, (byte)(alpha * (1 - light * 0.75f) * 255));
    }
}
