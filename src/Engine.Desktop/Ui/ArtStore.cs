using Stonewake.Engine.Models;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop.Ui;

internal enum Painting { Complete, LacksPortraits, Incomplete }

/// <summary>All drawings and letters in the sizes in which they have been shown.</summary>
internal sealed class ArtStore(Atlas atlas, PicturePainter pictures, LetterPainter letters, PortraitStudio portraits)
{
    private const int ShortTime = 2_000;       // milliseconds

    private readonly Dictionary<(VectorPicture, int), PictureEntry> pictureEntries = [];
    private readonly Dictionary<(VectorPicture, int, int), MaskEntry> maskEntries = [];
    private readonly Dictionary<(string, ModelPortrait.Shots, bool, int), PortraitEntry> portraitEntries = [];
    private readonly Dictionary<LetterKey, LetterEntry> letterEntries = [];
    private readonly HashSet<ArtEntry> wanted = [];
    private readonly List<(WeakReference<SceneObject> Template, List<(VectorPicture, int)> Pictures)> prepared = [];
    private long forgotten = -ShortTime;

    public Atlas Atlas => atlas;

    /// <summary>Moves when pictures have lost their places.</summary>
    public int Version { get; private set; }

    public int Count => pictureEntries.Count + letterEntries.Count;

    /// <summary>Something has found no room; the next frame begins anew.</summary>
    public bool IsFull { get; private set; }

    public bool HasWanted => wanted.Count > 0;

    /// <summary>None as long as it is being painted.</summary>
    public PictureEntry? Picture(VectorPicture picture, int height) => Ready(Entry(picture, height));

    /// <summary>Has a picture painted again that nobody has kept.</summary>
    public void Lose(VectorPicture picture, int height)
    {
        pictureEntries.Remove((picture, height));
        wanted.Add(Entry(picture, height));
    }

    public MaskEntry? Mask(VectorPicture picture, int width, int height, float factor)
    {
        if (!maskEntries.TryGetValue((picture, width, height), out var entry))
            maskEntries[(picture, width, height)] = entry = new MaskEntry(pictures, picture, width, height, factor);
        return Ready(entry);
    }

    public PortraitEntry? Portrait(ModelPortrait portrait, int height)
    {
        var key = (portrait.Model, portrait.Shot, portrait.IsGrey, height);
        if (!portraitEntries.TryGetValue(key, out var entry))
            portraitEntries[key] = entry = new PortraitEntry(portraits.Ask(portrait.Model, portrait.Shot), height, portrait.IsGrey);
        portrait.IsAwaited = !entry.IsReady;
        return Ready(entry);
    }

    public LetterEntry? Letter(in LetterKey key)
    {
        if (!letterEntries.TryGetValue(key, out var entry)) letterEntries[key] = entry = new LetterEntry(letters, key);
        return Ready(entry);
    }

    /// <summary>Begins to paint the pictures of a template, whose objects will be shown soon. Those whose size depends on their parents have to wait.</summary>
    public void Prepare(SceneObject template, float scale)
    {
        List<(VectorPicture, int)> begun = [];
        foreach (var view in template.GetAllBelow<ImageView>())
        {
            if (view.Sprite is not { Texture: VectorPicture picture }) continue;
            var isFixed = view.RectNode.AnchorMin.Y == view.RectNode.AnchorMax.Y && view.RectNode.SizeDelta.Y > 0;
            if (picture.Slice > 0) Begin(picture, 0);
            else if (IsBackground(view.RectNode, template)) Begin(picture, UiCanvas.ReferenceSize.Y * scale);
            else if (isFixed) Begin(picture, view.RectNode.SizeDelta.Y * scale);
        }
        if (begun.Count > 0) prepared.Add((new(template), begun));

        void Begin(VectorPicture picture, float height)
        {
            var size = ImageTool.PaintHeight(picture, height, scale);
            var entry = Entry(picture, size);
            if (entry.IsReady) return;
            entry.Begin();
            begun.Add((picture, size));
        }
    }

    /// <summary>Lets go of pictures that were painted for a template which has gone before anybody saw it.</summary>
    public void Sweep()
    {
        for (var i = prepared.Count - 1; i >= 0; i--)
        {
            var (template, pictures) = prepared[i];
            if (template.TryGetTarget(out _)) continue;
            pictures.RemoveAll(key =>
            {
                if (!pictureEntries.TryGetValue(key, out var entry) || entry.IsReady) return true;
                if (!entry.IsPainted || wanted.Contains(entry)) return false;
                entry.Forget();
                return pictureEntries.Remove(key);
            });
            if (pictures.Count == 0) prepared.RemoveAt(i);
        }
    }

    /// <summary>Paints what was asked for and is missing, on all cores, but waits no longer than this.</summary>
    /// <param name="all">Also for what would appear by itself.</param>
    public Painting PaintWanted(TimeSpan patience, bool all)
    {
        if (wanted.Count == 0) return Painting.Complete;
        Task.WaitAll(wanted.Where(entry => entry.IsUrgent || all).Select(entry => entry.Begin()).ToArray(), patience);
        var state = Painting.Complete;
        foreach (var entry in wanted)
        {
            var isPainted = entry.Begin().IsCompleted;
            if (entry.IsReady || entry.TryFinish(atlas)) continue;
            IsFull |= isPainted;
            state = entry.IsUrgent || IsFull ? Painting.Incomplete : state == Painting.Complete ? Painting.LacksPortraits : state;
        }
        wanted.Clear();
        return state;
    }

    /// <summary>Makes room on a full atlas; called before the canvases of a frame. If true, what is shown has to be painted again in the same frame.</summary>
    public bool Renew()
    {
        if (!IsFull) return false;
        IsFull = false;
        pictureEntries.Clear();
        maskEntries.Clear();
        portraitEntries.Clear();
        letterEntries.Clear();
        // If what is shown has filled it in so short a time, it needs more room.
        var now = Environment.TickCount64;
        if (now - forgotten < ShortTime) atlas.Grow();
        else atlas.Clear();
        forgotten = now;
        Version++;
        return true;
    }

    /// <summary>As high as the screen.</summary>
    private static bool IsBackground(RectNode node, SceneObject template) =>
        node.Parent == template.Node && node is { AnchorMin.Y: 0, AnchorMax.Y: 1, SizeDelta.Y: 0 };

    private PictureEntry Entry(VectorPicture picture, int height)
    {
        if (!pictureEntries.TryGetValue((picture, height), out var entry))
            pictureEntries[(picture, height)] = entry = new PictureEntry(pictures, picture, height);
        return entry;
    }

    private T? Ready<T>(T entry) where T : ArtEntry
    {
        if (entry.IsReady) return entry;
        wanted.Add(entry);
        return null;
    }
}
