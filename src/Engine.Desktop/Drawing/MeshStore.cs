using System.Runtime.CompilerServices;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>The graphics memory behind meshes. What nobody keeps any more is freed.</summary>
internal sealed class MeshStore : IDisposable
{
    private const float CoarseCell = 0.09f;

    private readonly ConditionalWeakTable<Mesh, Mesh> thinned = [];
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
        gpu = new GpuMesh(mesh);
        known.Add(mesh, gpu);
        entries.Add((new WeakReference<Mesh>(mesh), gpu));
        return gpu;
    }

    /// <summary>A model's mesh with far fewer corners.</summary>
    public GpuMesh FindCoarse(Mesh mesh) => Find(thinned.GetValue(mesh, static whole => MeshThinner.Thin(whole, CoarseCell)));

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
}
