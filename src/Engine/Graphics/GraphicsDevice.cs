namespace Stonewake.Engine.Graphics;

/// <summary>What only a window can do. Without one the requests go nowhere and the callers keep what they have.</summary>
public interface IRenderBackend
{
    /// <summary>False if the machine cannot run image effects.</summary>
    bool RunsEffects { get; }

    /// <summary>Milliseconds that two small but demanding pictures take, measured when it is first asked for. Graphics cards need less than one.</summary>
    double ProbeTime { get; }

    void Draw(ViewCamera camera);

    /// <summary>Makes a shader ready in all its forms, so that nothing waits for it later.</summary>
    void Prepare(ShaderProgram shader);

    /// <summary>Draws a picture through a material into a target; without a material, or if its shader is missing, it is a plain copy.</summary>
    void Pass(Texture source, PictureTarget? target, SurfaceMaterial? material);

    /// <summary>Reads back what was drawn; none stands for the window.</summary>
    Picture? Read(PictureTarget? target);
}

/// <summary>The way from the game to the graphics backend, and the pool of short-lived picture targets.</summary>
public sealed class GraphicsDevice
{
    private readonly List<PictureTarget> free = [];

    public IRenderBackend? Backend { get; set; }

    public void Pass(Texture source, PictureTarget? target, SurfaceMaterial? material = null) => Backend?.Pass(source, target, material);

    public PictureTarget TakeTarget(int width, int height)
    {
        var found = free.FindIndex(target => target.Width == width && target.Height == height);
        if (found < 0) return new PictureTarget(width, height);
        var taken = free[found];
        free.RemoveAt(found);
        return taken;
    }

    public void GiveBack(PictureTarget target) => free.Add(target);

    /// <summary>Frees the memory of all targets that nobody uses at the moment.</summary>
    public void ReleaseFreeTargets()
    {
        foreach (var target in free) target.Release();
        free.Clear();
    }
}
