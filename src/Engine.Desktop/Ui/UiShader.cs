/*
 * Builds one variant of a shader by switching features on with defines, looks its uniforms up once
 * and feeds them through raylib's low-level layer. Begin has to come before SetLook and
 * SetGradients, since both write to whichever program is enabled. Slot 0 serves the picture, 1 the
 * mask and 2 the gradients; Begin sets the first two numbers but binds no texture.
 */
using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>The interface's shader in one of its forms.</summary>
internal sealed unsafe class UiShader : IDisposable
{
    private readonly uint id;
    /// <summary>
    /// Uniform locations; -1 where the compiled variant has no such active uniform.
    /// </summary>
    private readonly int view, picture, mask, colours, added, blur, gradients, row;

    public UiShader(ShaderProgram program, bool plainAlpha, bool masked, bool matrix, int channels)
    {
        var defines = (plainAlpha ? "#define PLAIN_ALPHA\n" : "") + (masked ? "#define MASK\n" : "")
            + (matrix ? "#define MATRIX\n" : "") + (channels > 0 ? FormattableString.Invariant($"#define GRADIENTS {channels}\n") : "");
        // GLSL wants #version first, so the defines go right behind it; a fragment text without
        // exactly that line gets none of them.
        id = Raylib.LoadShaderFromMemory(program.Vertex, program.Fragment.Replace("#version 330\n", "#version 330\n" + defines)).Id;
        (view, picture, mask) = (Find("view"), Find("picture"), Find("mask"));
        (colours, added, blur) = (Find("colours"), Find("added"), Find("blur"));
        (gradients, row) = (Find("gradients"), Find("row"));
    }

    public void Begin(Matrix4x4 toScreen)
    {
        Rlgl.EnableShader(id);
        // System.Numerics keeps translation in the last row, raylib in the last column, hence the
        // transpose.
        Rlgl.SetUniformMatrix(view, Matrix4x4.Transpose(toScreen));
        int first = 0, second = 1;
        Rlgl.SetUniform(picture, &first, (int)ShaderUniformDataType.Int, 1);
        if (mask >= 0) Rlgl.SetUniform(mask, &second, (int)ShaderUniformDataType.Int, 1);
    }

    /// <summary>For interface materials: a matrix for the colours as they are, light to add, and how far to blur, as a share of the picture.</summary>
    public void SetLook(Matrix4x4 matrix, Vector4 light, Vector2 reach)
    {
        Rlgl.SetUniformMatrix(colours, Matrix4x4.Transpose(matrix));
        Rlgl.SetUniform(added, &light, (int)ShaderUniformDataType.Vec4, 1);
        Rlgl.SetUniform(blur, &reach, (int)ShaderUniformDataType.Vec2, 1);
    }

    /// <summary>The colours that parts of the picture take, and which of them.</summary>
    public void SetGradients(uint texture, float index, float count)
    {
        const int slot = 2;
        if (gradients < 0) return;
        var place = slot;
        var which = new Vector2(index, count);
        Rlgl.SetUniform(gradients, &place, (int)ShaderUniformDataType.Int, 1);
        Rlgl.SetUniform(row, &which, (int)ShaderUniformDataType.Vec2, 1);
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
        // Slot 0 becomes active again so that later texture binds don't land on the gradients'
        // slot.
        Rlgl.ActiveTextureSlot(0);
    }

    public void Dispose() => Rlgl.UnloadShaderProgram(id);

    private int Find(string name)
    {
        // OpenGL reads a C string, so the name needs its closing zero.
        var text = System.Text.Encoding.ASCII.GetBytes(name + "\0");
        fixed (byte* start = text) return Rlgl.GetLocationUniform(id, (sbyte*)start);
    }
}
