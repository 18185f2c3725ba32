using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Graphics;

/// <summary>What only a window can do. Without one the requests go nowhere and the callers keep what they have.</summary>
public interface IRenderBackend
{
    /// <summary>False if the machine cannot run image effects.</summary>
    bool RunsEffects { get; }

    /// <summary>Milliseconds that two small but demanding pictures take, measured when it is first asked for. Graphics cards need less than one.</summary>
    double ProbeTime { get; }

    /// <summary>False while something lies over the scene and not all of it is ready to be seen.</summary>
    bool IsSceneReady { get; }

    /// <param name="inSteps">Leaves out a part, and returns false, rather than have the frame wait for several new shaders.</param>
    bool Draw(ViewCamera camera, bool inSteps = false);

    /// <summary>Makes one form of a shader ready, so that nothing waits for it later.</summary>
    /// <param name="keywords">Those that are switched on.</param>
    void Prepare(ShaderProgram shader, IReadOnlyCollection<string> keywords);

    /// <summary>Draws a picture through a material into a target; without a material, or if its shader is missing, it is a plain copy.</summary>
    void Pass(Texture source, PictureTarget? target, SurfaceMaterial? material);

    /// <summary>False for a size that the graphics card does not have.</summary>
    bool CanDraw(PictureTarget target);

    /// <summary>Reads back what was drawn; none stands for the window.</summary>
    Picture? Read(PictureTarget? target);
}

/// <summary>The way from the game to the graphics backend, and the pool of short-lived picture targets.</summary>
public sealed class GraphicsDevice
{
    /// <summary>Frames after which a target that nobody has taken is freed: a window that is resized asks for a new size every time.</summary>
    private const int Patience = 60;

    private readonly List<(PictureTarget Target, long Since)> free = [];

    public IRenderBackend? Backend { get; set; }

    public void Pass(Texture source, PictureTarget? target, SurfaceMaterial? material = null) => Backend?.Pass(source, target, material);

    public PictureTarget TakeTarget(int width, int height)
    {
        var found = free.FindLastIndex(entry => entry.Target.Width == width && entry.Target.Height == height);
        if (found < 0) return new PictureTarget(width, height);
        var taken = free[found].Target;
        free.RemoveAt(found);
        return taken;
    }

    public void GiveBack(PictureTarget target)
    {
        var now = World.Current.Clock.Frame;
        free.Add((target, now));
        // The oldest stand first.
        while (now - free[0].Since > Patience)
        {
            free[0].Target.Release();
            free.RemoveAt(0);
        }
    }
}
