using System.Numerics;
using Raylib_cs;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>The interface's shader in one of its forms.</summary>
internal sealed unsafe class UiShader : IDisposable
{
    private const string VertexText = """
        #version 330
        layout(location = 0) in vec3 place;
        layout(location = 1) in vec2 texturePlace;
        layout(location = 2) in vec4 colour;
        layout(location = 3) in vec2 maskPlace;
        uniform mat4 view;
        out vec2 at;
        out vec4 tint;
        out vec2 maskAt;
        void main() {
            at = texturePlace;
            tint = colour;
            maskAt = maskPlace;
            gl_Position = view * vec4(place, 1.0);
        }
        """;

    private const string FragmentText = """
        #version 330
        in vec2 at;
        in vec4 tint;
        in vec2 maskAt;
        uniform sampler2D picture;
        uniform sampler2D mask;
        uniform mat4 colours;
        uniform vec4 added;
        out vec4 result;
        void main() {
            vec4 seen = texture(picture, at);
        #ifdef PLAIN_ALPHA
            seen.rgb *= seen.a;
        #endif
            seen *= tint;
        #ifdef MATRIX
            seen.rgb = (colours * vec4(seen.rgb / max(seen.a, 0.001), 1.0)).rgb + added.rgb;
            seen.rgb = clamp(seen.rgb, 0.0, 1.0) * seen.a;
        #endif
        #ifdef MASK
            seen *= texture(mask, maskAt).a;
        #endif
            result = seen;
        }
        """;

    private readonly uint id;
    private readonly int view, picture, mask, colours, added;

    public UiShader(bool plainAlpha, bool masked, bool matrix)
    {
        var defines = (plainAlpha ? "#define PLAIN_ALPHA\n" : "") + (masked ? "#define MASK\n" : "") + (matrix ? "#define MATRIX\n" : "");
        id = Raylib.LoadShaderFromMemory(VertexText, FragmentText.Replace("#version 330\n", "#version 330\n" + defines)).Id;
        (view, picture, mask, colours, added) = (Find("view"), Find("picture"), Find("mask"), Find("colours"), Find("added"));
    }

    public void Begin(Matrix4x4 toScreen)
    {
        Rlgl.EnableShader(id);
        Rlgl.SetUniformMatrix(view, Matrix4x4.Transpose(toScreen));
        int first = 0, second = 1;
        Rlgl.SetUniform(picture, &first, (int)ShaderUniformDataType.Int, 1);
        if (mask >= 0) Rlgl.SetUniform(mask, &second, (int)ShaderUniformDataType.Int, 1);
    }

    /// <summary>For interface materials: a matrix for the colours as they are, and light to add.</summary>
    public void SetColours(Matrix4x4 matrix, Vector4 light)
    {
        Rlgl.SetUniformMatrix(colours, Matrix4x4.Transpose(matrix));
        Rlgl.SetUniform(added, &light, (int)ShaderUniformDataType.Vec4, 1);
    }

    public void Dispose() => Rlgl.UnloadShaderProgram(id);

    private int Find(string name)
    {
        var text = System.Text.Encoding.ASCII.GetBytes(name + "\0");
        fixed (byte* start = text) return Rlgl.GetLocationUniform(id, (sbyte*)start);
    }
}
