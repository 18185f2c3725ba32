namespace Stonewake.Game.Graphics;

/// <summary>Values of the engine in a form that can be written to a file number by number.</summary>
public static class SerializableClasses
{
    public sealed record Vector2Serializer(float x, float y)
    {
        public Vector2 V2 => new(x, y);
        public static implicit operator Vector2Serializer(Vector2 value) => new(value.X, value.Y);
    }

    public sealed record Vector3Serializer(float x, float y, float z)
    {
        public Vector3 V3 => new(x, y, z);
        public static implicit operator Vector3Serializer(Vector3 value) => new(value.X, value.Y, value.Z);
    }

    public sealed record QuaternionSerializer(float x, float y, float z, float w)
    {
        public Quaternion Q => new(x, y, z, w);
        public static implicit operator QuaternionSerializer(Quaternion value) => new(value.X, value.Y, value.Z, value.W);
    }
}
