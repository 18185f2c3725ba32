using System.Diagnostics;
using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Draws whole pictures through materials, and reads them back.</summary>
internal sealed class PicturePasses(World world, TextureStore textures, ProgramStore programs, SurfaceDrawing surfaces, PictureTools tools)
{
    private const int DepthSlot = 9;
    private const string Probed = "DrawingTime ";

    /// <summary>How fast this machine drew at earlier starts; 0 for one that nobody has measured.</summary>
    private readonly float knownTime = world.Preferences.GetFloat(Probed + DrawingCalls.CardName);
    private double probeTime = double.MaxValue;
    private int rounds;
    private (PictureTarget, PictureTarget)? probe;

    /// <summary>What the scene was seen with last; effects may ask for its depths.</summary>
    public (ViewCamera Camera, PictureTarget Target)? Scene { get; set; }

    public double ProbeTime
    {
        get
        {
            if (knownTime > 0) return Math.Min(knownTime, probeTime);
            while (rounds < Rounds) Probe();
            return probeTime;
        }
    }

    /// <summary>A known machine gets one chance at each start to be faster than it seemed on a busy day.</summary>
    private int Rounds => knownTime > 0 ? 2 : 5;

    public void Pass(Texture source, PictureTarget? target, SurfaceMaterial? material)
    {
        if (textures.Find(source) is not { } from) return;
        var size = target.Exists() ? new Vector2(target.Width, target.Height) : world.Window.Size;
        var program = (material is null ? null : programs.Find(material, false)) ?? programs.Find("Shaders/Picture/Copy");
        if (program is null) return;
        Rlgl.EnableFramebuffer(target.Exists() ? textures.Find(target)!.Framebuffer : 0);
        Rlgl.Viewport(0, 0, (int)size.X, (int)size.Y);
        Rlgl.DisableColorBlend();
        program.Use();
        if (material is { Shader: { } shader })
        {
            surfaces.Send(program, material, firstSlot: 1);
            if (shader.Defines.Contains("DEPTH") && Scene is { } scene)
            {
                program.Bind("depths", textures.Find(scene.Target)!.Depth, DepthSlot);
                program.Set("range", new Vector2(scene.Camera.Near, scene.Camera.Far));
            }
        }
        program.Set("time", (float)(world.Clock.GameTime % 1000));
        program.Set("texel", new Vector2(1 / size.X, 1 / size.Y));
        tools.Fill(program, from.Texture);
        Rlgl.EnableColorBlend();
        Rlgl.DisableFramebuffer();
    }

    public unsafe Picture? Read(PictureTarget? target)
    {
        if (target.Exists() && textures.Find(target) is not { } found) return null;
        var (width, height) = target.Exists() ? (target.Width, target.Height) : ((int)world.Window.Size.X, (int)world.Window.Size.Y);
        var pixels = new byte[width * height * 4];
        byte* read;
        if (target.Exists()) read = (byte*)Rlgl.ReadTexturePixels(textures.Find(target)!.Texture, width, height, PixelFormat.UncompressedR8G8B8A8);
        else read = Rlgl.ReadScreenPixels(width, height);
        // What cameras draw has its first row at the bottom; the window is turned round by the library.
        for (var row = 0; row < height; row++)
            new ReadOnlySpan<byte>(read + (target.Exists() ? height - 1 - row : row) * width * 4, width * 4).CopyTo(pixels.AsSpan(row * width * 4));
        Raylib.MemFree(read);
        return new Picture(width, height, pixels);
    }

    /// <summary>One round of measuring how fast this machine draws. The best one counts, because others may use the machine too.</summary>
    public void Probe()
    {
        if (rounds == Rounds) return;
        const int passes = 2;
        var (first, second) = probe ??= (new PictureTarget(640, 360), new PictureTarget(640, 360));
        var demanding = new SurfaceMaterial(ShaderProgram.Find("Shaders/Picture/Sky"));
        if (rounds++ == 0)
        {
            // Compiles the shader.
            Pass(first, second, demanding);
            return;
        }
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < passes; i++) Pass(first, second, demanding);
        Read(second);
        probeTime = Math.Min(probeTime, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        if (rounds < Rounds) return;
        world.Preferences.SetFloat(Probed + DrawingCalls.CardName, (float)(knownTime > 0 ? Math.Min(knownTime, probeTime) : probeTime));
        first.Release();
        second.Release();
    }
}
