using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;
using Raylib_cs;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>A shader with one choice of its keywords, compiled.</summary>
internal sealed unsafe class GpuProgram : IDisposable
{
    private readonly Dictionary<string, int> places = new(StringComparer.Ordinal);
    private readonly uint id;

    public GpuProgram(ShaderProgram shader, IEnumerable<string> defines)
    {
        var head = "#version 330\n" + string.Concat(shader.Defines.Concat(defines).Select(name => $"#define {name}\n"));
        id = Raylib.LoadShaderFromMemory(head + shader.Vertex, head + shader.Fragment).Id;
    }

    /// <summary>False if the graphics card refuses the shader; the reason stands in the log.</summary>
    public bool IsValid => id > 0 && id != Rlgl.GetShaderIdDefault();

    /// <summary>Whose values the bones belong to that were set last.</summary>
    public object? BonesOf { get; set; }

    public void Use() => Rlgl.EnableShader(id);

    public void Set(string name, float value) => Send(name, ref value, ShaderUniformDataType.Float, 1);
    public void Set(string name, Vector2 value) => Send(name, ref value, ShaderUniformDataType.Vec2, 1);
    public void Set(string name, Vector3 value) => Send(name, ref value, ShaderUniformDataType.Vec3, 1);
    public void Set(string name, Vector4 value) => Send(name, ref value, ShaderUniformDataType.Vec4, 1);

    public void Set(string name, ReadOnlySpan<Vector4> values) =>
        Send(name, ref Unsafe.AsRef(in values[0]), ShaderUniformDataType.Vec4, values.Length);

    public void Set(string name, in Matrix4x4 value)
    {
        if (Place(name) is >= 0 and var place) Rlgl.SetUniformMatrix(place, Matrix4x4.Transpose(value));
    }

    /// <summary>Binds a texture to a slot.</summary>
    public void Bind(string name, uint texture, int slot)
    {
        if (Place(name) is not (>= 0 and var place)) return;
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
        Rlgl.SetUniform(place, &slot, (int)ShaderUniformDataType.Int, 1);
        Rlgl.ActiveTextureSlot(0);
    }

    public void Dispose()
    {
        if (IsValid) Rlgl.UnloadShaderProgram(id);
    }

    private void Send<T>(string name, ref T value, ShaderUniformDataType type, int count) where T : unmanaged
    {
        if (Place(name) is not (>= 0 and var place)) return;
        fixed (T* start = &value) Rlgl.SetUniform(place, start, (int)type, count);
    }

    private int Place(string name)
    {
        if (places.TryGetValue(name, out var place)) return place;
        fixed (byte* text = Encoding.ASCII.GetBytes(name + "\0")) return places[name] = Rlgl.GetLocationUniform(id, (sbyte*)text);
    }
}
