using System.Numerics;

namespace Stonewake.Engine.Effects;

/// <summary>A value that changes over a life: evenly spaced points with straight lines between them.</summary>
public readonly struct LifeCurve(params float[] points)
{
    public float At(float t)
    {
        if (points.Length == 1) return points[0];
        var place = Math.Clamp(t, 0, 1) * (points.Length - 1);
        var index = Math.Min((int)place, points.Length - 2);
        return points[index] + (points[index + 1] - points[index]) * (place - index);
    }
}

/// <summary>Colours over a life.</summary>
public readonly struct LifeColours(params Vector3[] colours)
{
    public Vector3 At(float t)
    {
        if (colours.Length == 1) return colours[0];
        var place = Math.Clamp(t, 0, 1) * (colours.Length - 1);
        var index = Math.Min((int)place, colours.Length - 2);
        return Vector3.Lerp(colours[index], colours[index + 1], place - index);
    }
}
