using System.Numerics;

namespace Stonewake.Engine.Objects;

/// <summary>Rotations as three angles in degrees: about z, then x, then y.</summary>
public static class Angles
{
    private const float Degree = MathF.PI / 180;

    public static Quaternion ToRotation(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * Degree, degrees.X * Degree, degrees.Z * Degree);

    /// <summary>Looks along this way, upright.</summary>
    public static Quaternion Towards(Vector3 way)
    {
        var flat = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
        return ToRotation(new Vector3(-MathF.Atan2(way.Y, flat), MathF.Atan2(way.X, way.Z), 0) / Degree);
    }

    public static Vector3 Of(Quaternion q)
    {
        var m = Matrix4x4.CreateFromQuaternion(q);
        var sinX = Math.Clamp(-m.M32, -1, 1);
        float x, y, z;
        if (MathF.Abs(sinX) > 0.99999f)
        {
            x = MathF.CopySign(90, sinX);
            y = MathF.Atan2(-m.M13, m.M11) / Degree;
            z = 0;
        }
        else
        {
            x = MathF.Asin(sinX) / Degree;
            y = MathF.Atan2(m.M31, m.M33) / Degree;
            z = MathF.Atan2(m.M12, m.M22) / Degree;
        }
        return new Vector3(Positive(x), Positive(y), Positive(z));
    }

    private static float Positive(float angle)
    {
        if (MathF.Abs(angle) < 1e-4f) return 0;
        return angle < 0 ? angle + 360 : angle;
    }
}
