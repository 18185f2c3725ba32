using System.Numerics;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>A camera as the shaders see it: in the space of the place whose light holds.</summary>
/// <param name="PixelSize">In the world, one unit away from the eye.</param>
/// <param name="Mirror">Height, reach and end of what is mirrored; zero without a mirror.</param>
internal readonly record struct Lens(Vector3 Eye, Matrix4x4 ToPicture, Matrix4x4 ToPlace, Vector2 Picture, float PixelSize, Vector3 Mirror)
{
    /// <summary>Front sides look like back sides.</summary>
    public bool IsMirrored => Mirror != Vector3.Zero;

    public static Lens Of(ViewCamera camera, Matrix4x4 placeToWorld, Vector2 picture, Vector2 shake)
    {
        Matrix4x4.Invert(placeToWorld, out var toPlace);
        var mirror = Matrix4x4.CreateScale(1, camera.IsMirrored ? -1 : 1, 1);
        var view = mirror * camera.View * Matrix4x4.CreateTranslation(shake.X, shake.Y, 0);
        var eye = Vector3.Transform(Vector3.Transform(camera.Node.Position, mirror), toPlace);
        return new Lens(eye, placeToWorld * view * camera.Projection, toPlace, picture,
            2 / (picture.Y * camera.Projection.M22), camera.IsMirrored ? camera.MirrorLook : Vector3.Zero);
    }

    /// <summary>False if the box lies wholly outside the picture.</summary>
    public bool Sees(Bounds box)
    {
        // In the world; the six sides follow from the matrix.
        var m = ToPlace * ToPicture;
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        ReadOnlySpan<Vector4> sides = [new(m.M11, m.M21, m.M31, m.M41), new(m.M12, m.M22, m.M32, m.M42), new(m.M13, m.M23, m.M33, m.M43)];
        foreach (var side in sides)
            if (IsOutside(w + side, box) || IsOutside(w - side, box)) return false;
        return true;
    }

    private static bool IsOutside(Vector4 side, Bounds box)
    {
        var normal = new Vector3(side.X, side.Y, side.Z);
        return Vector3.Dot(normal, box.Centre) + side.W + Vector3.Dot(Vector3.Abs(normal), box.Size) / 2 < 0;
    }
}
