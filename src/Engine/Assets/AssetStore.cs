using Stonewake.Engine.Animation;
using Stonewake.Engine.Audio;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Models;
using Stonewake.Engine.Places;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Assets;

/// <summary>Loads assets by path, without ending, and type. What nobody uses any more is forgotten on request.</summary>
public sealed class AssetStore(AssetFolder folder, EngineLog log)
{
    private sealed class Entry
    {
        public required Task<Asset?> Work;
        public readonly WeakReference<Asset> Weak = new(null!);

        /// <summary>Only others keep the asset alive.</summary>
        public bool IsReleased { get; private set; }

        public void Release(Asset asset)
        {
            Weak.SetTarget(asset);
            Work = Task.FromResult<Asset?>(null);
            IsReleased = true;
        }

        /// <summary>False if the asset has gone and must be loaded again.</summary>
        public bool Hold()
        {
            if (!IsReleased) return true;
            if (!Weak.TryGetTarget(out var asset)) return false;
            Work = Task.FromResult<Asset?>(asset);
            IsReleased = false;
            return true;
        }
    }

    private readonly Lock gate = new();
    private List<IAssetLoader> loaders =
    [
        new TextLoader(), new TemplateLoader(), new ThemeLoader(), new FontLoader(), new SpriteLoader(), new TextureLoader(),
        new ShaderLoader(), new MaterialLoader(), new ShapeLoader(), new ModelLoader(), new PortraitLoader(), new PropBookLoader(),
        new PropLoader(), new PlaceLoader(), new MarksLoader(), new EffectLoader(), new MotionLoader(), new ShapeSpriteLoader(), new SoundLoader(),
    ];
    private readonly Dictionary<(Type, string), Entry> entries = [];
    private readonly LoadQueue queue = new();

    public AssetFolder Folder => folder;
    public EngineLog Log => log;

    /// <summary>False where nobody looks: then models are built coarsely and places stay empty.</summary>
    public bool HasPictures { get; init; } = true;

    /// <summary>Reads PNG everywhere, and of a JPEG at least its size.</summary>
    public PictureFile PictureFile { get; init; } = new();

    /// <summary>The machine draws small pictures, which show less of the ground. None before somebody has found out.</summary>
    public bool? HasSmallPictures { get; set; }

    /// <summary>What nobody used has been let go.</summary>
    public event Action? Unloaded;

    /// <summary>Where rendered music is kept for the next run; null for nowhere.</summary>
    public string? MusicFolder { get; set; }

    /// <summary>Where finished models and land are kept for the next run; null for nowhere.</summary>
    public WorkShelf? Shelf { get; set; }

    /// <summary>Raised on the thread that has loaded an asset, so that others can prepare what it shows.</summary>
    public event Action<Asset>? Loaded;

    /// <summary>Several may make assets of one type: the last one added is asked first.</summary>
    public void Add(IAssetLoader loader)
    {
        // Others may be loading at this moment.
        lock (gate) loaders = [loader, .. loaders];
    }

    /// <summary>It may take long until somebody looks at its pictures, so they stay packed until then.</summary>
    public bool PacksPictures { get; private init; }

    /// <summary>Loads from another folder in the same ways.</summary>
    public AssetStore Beside(AssetFolder other, bool packsPictures = false)
    {
        var store = new AssetStore(other, log) { HasPictures = HasPictures, PictureFile = PictureFile, PacksPictures = packsPictures };
        // Its own loaders remember files of their folder, so only those that were added go along.
        foreach (var loader in loaders.AsEnumerable().Reverse())
            if (store.loaders.All(own => own.GetType() != loader.GetType())) store.Add(loader);
        return store;
    }

    /// <summary>None for a missing or damaged file, never an exception.</summary>
    public T? Load<T>(string path) where T : Asset
    {
        var work = Begin<T>(path, int.MaxValue);
        queue.Finish(work);
        return work.Result is T { WasDestroyed: false } asset ? asset : null;
    }

    /// <summary>The text of a file, or null.</summary>
    public string? LoadText(string path)
    {
        var text = Load<TextAsset>(path);
        return text == null ? null : text.Text;
    }

    /// <summary>Loads on a worker thread; a higher priority goes first.</summary>
    public AssetRequest<T> LoadAsync<T>(string path, int priority = 0) where T : Asset => new(this, path, Begin<T>(path, priority));

    public bool IsLoaded<T>(string path) where T : Asset
    {
        lock (gate) return entries.TryGetValue((typeof(T), path), out var entry) && entry.Hold() && entry.Work.IsCompleted;
    }

    /// <summary>Type and path of all that is in memory, also of what only others still keep.</summary>
    public IReadOnlyList<(Type Type, string Path)> Inventory()
    {
        lock (gate)
            return [.. entries.Where(static entry => entry.Value.IsReleased ? entry.Value.Weak.TryGetTarget(out _)
                : entry.Value.Work is { IsCompletedSuccessfully: true, Result: not null }).Select(static entry => entry.Key)];
    }

    /// <summary>Something is still on its way.</summary>
    public bool IsLoading => queue.IsBusy;

    /// <summary>The player looks at a waiting picture until everything is there.</summary>
    public bool IsAwaited { set => queue.IsAwaited = value; }

    /// <summary>Ends everything that was loaded, also what is still used.</summary>
    public void UnloadAll()
    {
        lock (gate)
        {
            foreach (var entry in entries.Values)
                if (entry.Hold() && entry.Work.IsCompletedSuccessfully && entry.Work.Result is { } asset) asset.WasDestroyed = true;
            entries.Clear();
        }
    }

    /// <summary>Lets go of one asset. It is still the same object for those who use it.</summary>
    public void Release<T>(string path) where T : Asset
    {
        lock (gate)
            if (entries.TryGetValue((typeof(T), path), out var entry) && entry.Work.IsCompletedSuccessfully && entry.Work.Result is { } asset)
                entry.Release(asset);
    }

    /// <summary>Lets go of everything that nothing outside refers to. What is asked for before it has gone is still the same object.</summary>
    public void UnloadUnused()
    {
        lock (gate)
        {
            foreach (var (key, entry) in entries.ToArray())
            {
                if (entry.IsReleased && !entry.Weak.TryGetTarget(out _)) entries.Remove(key);
                else if (entry.Work.IsCompletedSuccessfully && entry.Work.Result is { } asset) entry.Release(asset);
            }
        }
        // In the background: no frame waits for it.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        Unloaded?.Invoke();
    }

    private Task<Asset?> Begin<T>(string path, int priority) where T : Asset
    {
        lock (gate)
        {
            if (entries.TryGetValue((typeof(T), path), out var known) && known.Hold()
                && (!known.Work.IsCompletedSuccessfully || known.Work.Result is not { WasDestroyed: true })) return known.Work;
            var work = queue.Add(() => Make<T>(path), priority);
            entries[(typeof(T), path)] = new Entry { Work = work };
            return work;
        }
    }

    private Asset? Make<T>(string path) where T : Asset
    {
        try
        {
            Asset? asset = null;
            foreach (var loader in loaders)
                if (asset is null && loader.AssetType == typeof(T)) asset = loader.Load(this, path);
            if (asset is null) return null;
            if (asset.Name.Length == 0) asset.Name = Path.GetFileName(path);
            Loaded?.Invoke(asset);
            return asset;
        }
        catch (Exception error)
        {
            log.Error($"{path}: {(error is InvalidDataException or IOException ? error.Message : error)}");
            return null;
        }
    }
}
