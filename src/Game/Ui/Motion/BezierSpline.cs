namespace Stonewake.Game.Ui.Motion;

/// <summary>A path drawn in a template: cubic pieces, each beginning where the one before ends.</summary>
public sealed class BezierSpline : Component
{
    /// <summary>In the space of this object; three for each piece and one more.</summary>
    [TemplateField] public Vector3[] points = [];

    public int CurveCount => (points.Length - 1) / 3;

    /// <summary>In the world; 0 is the first point and 1 the last.</summary>
    public Vector3 GetPoint(float t)
    {
        t = Math.Clamp(t, 0, 1) * CurveCount;
        var piece = Math.Min((int)t, CurveCount - 1);
        var (a, b, c, d) = (points[piece * 3], points[piece * 3 + 1], points[piece * 3 + 2], points[piece * 3 + 3]);
        t -= piece;
        var left = 1 - t;
        return Node.ToWorldPoint(left * left * left * a + 3 * left * left * t * b + 3 * left * t * t * c + t * t * t * d);
    }
}
