/*
 * Cuts a polygon at the four sides of a rectangle, one after another. Side keeps the corners
 * within and adds one wherever an edge crosses the side, for which Between mixes place, texture,
 * mask and colour. The corners go to and fro between the caller's room and a buffer on the stack;
 * after four passes they lie in the buffer and are copied back.
 */
using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Cuts turned or scaled shapes to an upright rectangle.</summary>
internal static class PolygonClip
{
    /// <summary>Returns how many corners are left; the room needs four more than were given.</summary>
    public static int Cut(ReadOnlySpan<UiVertex> corners, Span<UiVertex> result, Rect clip)
    {
        Span<UiVertex> other = stackalloc UiVertex[result.Length];
        corners.CopyTo(other);
        var count = corners.Length;
        count = Side(other[..count], result, Vector2.UnitX, clip.X);
        // An upper limit becomes a lower one by turning the axis round: x <= 50 is the same as -x
        // >= -50.
        count = Side(result[..count], other, -Vector2.UnitX, -(clip.X + clip.Width));
        count = Side(other[..count], result, Vector2.UnitY, clip.Y);
        count = Side(result[..count], other, -Vector2.UnitY, -(clip.Y + clip.Height));
        other[..count].CopyTo(result);
        return count;
    }

    private static int Side(ReadOnlySpan<UiVertex> from, Span<UiVertex> to, Vector2 way, float least)
    {
        var count = 0;
        for (var i = 0; i < from.Length; i++)
        {
            UiVertex a = from[i], b = from[(i + 1) % from.Length];
            float insideA = Distance(a), insideB = Distance(b);
            if (insideA >= 0) to[count++] = a;
            // With distances of 3 and -1 the new corner lies at 3 / 4 of the way from a to b. A
            // corner right on the side counts as inside.
            if (insideA >= 0 != insideB >= 0) to[count++] = Between(a, b, insideA / (insideA - insideB));
        }
        return count;

        float Distance(UiVertex v) => v.Place.X * way.X + v.Place.Y * way.Y - least;
    }

    private static UiVertex Between(UiVertex a, UiVertex b, float t) =>
        new(Vector3.Lerp(a.Place, b.Place, t), Vector2.Lerp(a.Texture, b.Texture, t), MixColour(a.Colour, b.Colour, t), Vector2.Lerp(a.Mask, b.Mask, t));

    /// <summary>
    /// Mixes the four bytes one by one, so that none runs over into its neighbour. The half rounds:
    /// 10 to 20 at 0.25 gives 13.
    /// </summary>
    private static uint MixColour(uint a, uint b, float t)
    {
        if (a == b) return a;
        uint mixed = 0;
        for (var shift = 0; shift < 32; shift += 8)
        {
            float from = a >> shift & 0xFF, to = b >> shift & 0xFF;
            mixed |= (uint)(from + (to - from) * t + 0.5f) << shift;
        }
        return mixed;
    }
}
