using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>
/// While something lies over the whole scene, each of its surfaces is drawn once, a few in a frame:
/// what only the first picture of a thing costs is then paid before anybody sees it.
/// </summary>
internal sealed class HiddenScene
{
    private const int MostNew = 4, MostNewCorners = 100_000;

    private readonly HashSet<SurfaceView> drawn = [];
    private int known;
    private bool isFinished;

    /// <summary>Nothing is left that has never been drawn.</summary>
    public bool IsReady { get; private set; } = true;

    /// <summary>Called when the scene can be seen again.</summary>
    public void Reveal()
    {
        drawn.Clear();
        known = 0;
        isFinished = false;
        IsReady = true;
    }

    /// <summary>Called in each frame before its cameras.</summary>
    public void Begin() => IsReady = true;

    /// <summary>This frame has done enough already.</summary>
    public void Wait() => IsReady = false;

    /// <summary>Leaves only what is to be drawn in this frame. Something whose shader is new has a frame for itself.</summary>
    /// <returns>Whether the whole picture gets its last touches now, once everything is drawn.</returns>
    public bool Choose(List<SurfaceView> seen, Predicate<SurfaceView> isNew)
    {
        // To make new things has taken its time already.
        var areMore = seen.Count > known;
        known = Math.Max(known, seen.Count);
        if (areMore) seen.Clear();
        int count = 0, corners = 0;
        seen.RemoveAll(view =>
        {
            if (count >= MostNew || corners > MostNewCorners || drawn.Contains(view)) return true;
            if (isNew(view))
            {
                if (count > 0) return true;
                count = MostNew;
            }
            count++;
            corners += (view as MeshView)?.Mesh?.Triangles.Length ?? (view as SkinnedMeshView)?.Mesh?.Triangles.Length ?? 0;
            drawn.Add(view);
            return false;
        });
        var finishes = !areMore && count == 0 && known > 0 && !isFinished;
        isFinished |= finishes;
        if (areMore || count > 0 || finishes) IsReady = false;
        return finishes;
    }
}
