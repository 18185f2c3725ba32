using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>
/// While something lies over the whole scene, each of its surfaces is drawn once, a few in a frame:
/// what only the first picture of a thing costs is then paid before anybody sees it.
/// </summary>
internal sealed class HiddenScene
{
    private const int MostNew = 4, MostNewCorners = 100_000;

    /// <summary>Everything that cameras have met, and whether it has been drawn.</summary>
    private readonly Dictionary<SurfaceView, bool> known = [];
    private bool isFinished;

    /// <summary>Nothing is left that has never been drawn.</summary>
    public bool IsReady { get; private set; } = true;

    /// <summary>Called when the scene can be seen again.</summary>
    public void Reveal()
    {
        known.Clear();
        isFinished = false;
        IsReady = true;
    }

    /// <summary>Called in each frame before its cameras.</summary>
    public void Begin()
    {
        IsReady = true;
        // Otherwise whole battles would stay for as long as something lies over the scene.
        foreach (var view in known.Keys)
            if (view.WasDestroyed) known.Remove(view);
    }

    /// <summary>This frame has done enough already.</summary>
    public void Wait() => IsReady = false;

    /// <summary>Leaves only what is to be drawn in this frame. Something whose shader is new has a frame for itself.</summary>
    public void Choose(List<SurfaceView> seen, Predicate<SurfaceView> isNew)
    {
        int count = 0, corners = 0;
        seen.RemoveAll(view =>
        {
            // To make a thing has taken its time already: it is drawn in the next frame.
            if (known.TryAdd(view, false))
            {
                IsReady = false;
                return true;
            }
            if (known[view]) return true;
            IsReady = false;
            if (count >= MostNew || corners > MostNewCorners) return true;
            if (isNew(view))
            {
                if (count > 0) return true;
                count = MostNew;
            }
            count++;
            corners += (view as MeshView)?.Mesh?.Triangles.Length ?? (view as SkinnedMeshView)?.Mesh?.Triangles.Length ?? 0;
            return false;
        });
        foreach (var view in seen) known[view] = true;
    }

    /// <summary>Called after the cameras. True once everything is drawn: then the whole picture gets its last touches.</summary>
    public bool Finishes()
    {
        if (isFinished || !IsReady || known.Count == 0) return false;
        IsReady = false;
        return isFinished = true;
    }
}
