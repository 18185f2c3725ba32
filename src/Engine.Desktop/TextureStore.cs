using System.Runtime.CompilerServices;
using Raylib_cs;
using Stonewake.Engine.Desktop.Drawing;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop;

/// <summary>The graphics memory behind the engine's textures. What is released, or forgotten by everybody, is freed.</summary>
public sealed unsafe class TextureStore : IDisposable
{
    /// <summary>Graphics memory of one texture. Targets have a framebuffer as well.</summary>
    public sealed class Entry
    {
        private static int count;

        internal WeakReference<Texture> Owner = null!;
        internal int Version;
        /// <summary>No two have the same, whereas the library gives the numbers of freed textures to new ones.</summary>
        internal readonly int Number = Interlocked.Increment(ref count);
        public uint Texture { get; internal set; }
        public uint Depth { get; internal set; }
        public uint Framebuffer { get; internal set; }
    }

    private const int FreeSlot = 15;

    private readonly ConditionalWeakTable<Texture, Entry> known = [];
    private readonly List<Entry> entries = [];
    private int frames;

    public int Count => entries.Count;

    /// <summary>Paints a drawing that a surface of the scene shows.</summary>
    internal Func<VectorPicture, Picture>? PaintDrawing { get; set; }

    /// <summary>None for a texture that has no pixels.</summary>
    public Entry? Find(Texture texture)
    {
        if (texture.WasDestroyed) return null;
        if (!known.TryGetValue(texture, out var entry))
        {
            entry = texture switch
            {
                Picture { Pixels.Length: > 0 } picture => Upload(picture),
                PictureTarget target => MakeTarget(target),
                VectorPicture drawing when PaintDrawing is not null => Upload(PaintDrawing(drawing)),
                _ => null,
            };
            if (entry is null) return null;
            entry.Owner = new WeakReference<Texture>(texture);
            known.Add(texture, entry);
            entries.Add(entry);
        }
        if (texture is Picture changed && changed.Version != entry.Version) Update(changed, entry);
        return entry;
    }

    /// <summary>Frees what nobody needs any more; called once a frame.</summary>
    public void Sweep()
    {
        if (++frames % 30 != 0) return;
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            if (entries[i].Owner.TryGetTarget(out var owner) && !owner.WasDestroyed) continue;
            if (owner is not null) known.Remove(owner);
            Free(entries[i]);
            entries.RemoveAt(i);
        }
    }

    public void Dispose()
    {
        foreach (var entry in entries) Free(entry);
        entries.Clear();
    }

    private static Entry Upload(Picture picture)
    {
        fixed (byte* pixels = picture.Pixels)
        {
            // The lower slots hold the pictures of what is being drawn.
            Rlgl.ActiveTextureSlot(FreeSlot);
            var id = Rlgl.LoadTexture(pixels, picture.Width, picture.Height, PixelFormat.UncompressedR8G8B8A8, picture.Levels);
            PictureTools.Smooth(id, mipmaps: picture.Levels > 1);
            Rlgl.ActiveTextureSlot(0);
            picture.Sent();
            return new Entry { Texture = id, Version = picture.Version };
        }
    }

    private static void Update(Picture picture, Entry entry)
    {
        entry.Version = picture.Version;
        Rlgl.ActiveTextureSlot(FreeSlot);
        fixed (byte* pixels = picture.Pixels) Rlgl.UpdateTexture(entry.Texture, 0, 0, picture.Width, picture.Height, PixelFormat.UncompressedR8G8B8A8, pixels);
        Rlgl.ActiveTextureSlot(0);
    }

    private static Entry MakeTarget(PictureTarget target)
    {
        // Often it is first wanted by what is just drawn into another one.
        var current = Rlgl.GetActiveFramebuffer();
        var entry = new Entry
        {
            Framebuffer = Rlgl.LoadFramebuffer(),
            Texture = Rlgl.LoadTexture(null, target.Width, target.Height, PixelFormat.UncompressedR8G8B8A8, 1),
            Depth = Rlgl.LoadTextureDepth(target.Width, target.Height, false),
        };
        PictureTools.Smooth(entry.Texture, mipmaps: false);
        Rlgl.FramebufferAttach(entry.Framebuffer, entry.Texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.FramebufferAttach(entry.Framebuffer, entry.Depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.EnableFramebuffer(current);
        return entry;
    }

    private static void Free(Entry entry)
    {
        // Freeing the framebuffer frees its depth buffer too.
        if (entry.Framebuffer != 0) Rlgl.UnloadFramebuffer(entry.Framebuffer);
        Rlgl.UnloadTexture(entry.Texture);
    }
}
