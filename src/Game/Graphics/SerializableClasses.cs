/*
 * Carries vectors and quaternions as plain floats, so that template fields can hold them. An
 * engine value becomes one of these by implicit conversion; the way back is explicit, through V2,
 * V3 or Q, whose setters go through Fill.
 */
namespace Stonewake.Game.Graphics;

/// <summary>Values of the engine in a form that can be written to a file number by number.</summary>
public static class SerializableClasses
{
    public record struct Vector2Serializer(float x, float y)
    {
        public Vector2 V2 { readonly get => new(x, y); set => Fill(value); }
        public void Fill(Vector2 value) => (x, y) = (value.X, value.Y);
        public static implicit operator Vector2Serializer(Vector2 value) => new(value.X, value.Y);
    }

    public record struct Vector3Serializer(float x, float y, float z)
    {
        public Vector3 V3 { readonly get => new(x, y, z); set => Fill(value); }
        public void Fill(Vector3 value) => (x, y, z) = (value.X, value.Y, value.Z);
        public static implicit operator Vector3Serializer(Vector3 value) => new(value.X, value.Y, value.Z);
    }

    /// <summary>
    /// A default value holds four zeros, which is not Quaternion.Identity, so a field that stands
    /// for no turn has to be given Identity.
    /// </summary>
    public record struct QuaternionSerializer(float x, float y, float z, float w)
    {
        public Quaternion Q { readonly get => new(x, y, z, w); set => Fill(value); }
        public void Fill(Quaternion value) => (x, y, z, w) = (value.X, value.Y, value.Z, value.W);
        public static implicit operator QuaternionSerializer(Quaternion value) => new(value.X, value.Y, value.Z, value.W);
    }
}
