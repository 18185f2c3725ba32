using Raylib_cs;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>A picture of the scenery with its depths, so that a resting camera needs to draw only what moves.</summary>
internal sealed class KeptScenery : IDisposable
{
    private SceneTarget? kept;
    private (Lens, PlaceLight?) last, drawn;

    /// <summary>False while the camera moves: then the scenery has to be drawn as always.</summary>
    public bool CopyTo(SceneTarget target, Lens lens, PlaceLight light, Action draw)
    {
        var rests = (lens, light) == last;
        last = (lens, light);
        if (!rests) return false;
        if (kept is null || kept.Width != target.Width || kept.Height != target.Height)
        {
            kept?.Dispose();
            kept = new SceneTarget(target.Width, target.Height);
            drawn = default;
        }
        if (drawn != last)
        {
            Rlgl.EnableFramebuffer(kept.Framebuffer);
            Rlgl.Viewport(0, 0, kept.Width, kept.Height);
            Rlgl.EnableDepthMask();
            draw();
            drawn = last;
        }
        target.CopyFrom(kept);
        return true;
    }

    /// <summary>The scenery has changed.</summary>
    public void Forget() => drawn = default;

    public void Dispose() => kept?.Dispose();
}
