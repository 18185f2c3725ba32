using System.Runtime.CompilerServices;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>The graphics memory behind meshes. What nobody keeps any more is freed.</summary>
internal sealed class MeshStore : IDisposable
{
    private const float CoarseCell = 0.09f;

    private readonly ConditionalWeakTable<Mesh, Mesh> thinned = [];
    private readonly ConditionalWeakTable<Mesh, PackedMesh> packed = [];
    private readonly ConditionalWeakTable<Mesh, GpuMesh> known = [];
    private readonly List<(WeakReference<Mesh> Owner, GpuMesh Gpu)> entries = [];
    private int frames;

    public GpuMesh Find(Mesh mesh)
    {
        if (known.TryGetValue(mesh, out var gpu))
        {
            if (gpu.Version == mesh.Version) return gpu;
            gpu.Dispose();
            entries.RemoveAll(entry => ReferenceEquals(entry.Gpu, gpu));
            known.Remove(mesh);
        }
        gpu = new GpuMesh(packed.TryGetValue(mesh, out var ready) && ready.Version == mesh.Version ? ready : new PackedMesh(mesh));
        packed.Remove(mesh);
        lock (mesh) mesh.Sent();
        known.Add(mesh, gpu);
        entries.Add((new WeakReference<Mesh>(mesh), gpu));
        return gpu;
    }

    /// <summary>A model's mesh with far fewer corners.</summary>
    public GpuMesh FindCoarse(Mesh mesh) => Find(Thinned(mesh));

    /// <summary>Does on the thread that has loaded a mesh what its first picture would have to wait for.</summary>
    public void Prepare(Mesh mesh, bool coarse)
    {
        if (coarse) mesh = Thinned(mesh);
        // Another template may show the same one already, and its corners are let go.
        lock (mesh) packed.GetValue(mesh, static whole => new PackedMesh(whole));
    }

    /// <summary>Called once a frame.</summary>
    public void Sweep()
    {
        if (++frames % 60 != 0) return;
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            if (entries[i].Owner.TryGetTarget(out var mesh) && !mesh.WasDestroyed) continue;
            if (mesh is not null) known.Remove(mesh);
            entries[i].Gpu.Dispose();
            entries.RemoveAt(i);
        }
    }

    public void Dispose()
    {
        foreach (var (_, gpu) in entries) gpu.Dispose();
        entries.Clear();
    }

    private Mesh Thinned(Mesh mesh) => thinned.GetValue(mesh, static whole => MeshThinner.Thin(whole, CoarseCell));
}
