namespace Stonewake.Game.Assets;

/// <summary>Bundles are archives with assets in the same order of folders as the program's own. A bundle is loaded after those that
/// it needs, and downloaded first if it does not come with the program.</summary>
public sealed class AssetBundlesManager : Component
{
    public enum EResult
    {
        None, Success,
        /// <summary>Somebody has given it up, or unloaded a bundle before all were there.</summary>
        Canceled,
        Error_Internal, Error_AB_Handle_Not_Found, Error_AB_Couldnt_Be_Loaded, Error_Asset_Not_Found_In_AB, Error_AB_Is_Not_A_Scene_Bundle,
        Error_AB_Is_Not_Loaded, Error_AB_Is_Not_Downloadable, Error_AB_Disk_IOException, Error_AB_Disk_UnauthorizedAccess, Error_AB_Download_Internal,
    }

    private const string ASSET_BUNDLES_PATH_RELATIVE = "AssetBundles", Scenes = "Scene/";

    private readonly Dictionary<string, Task<AssetStore?>> m_assetBundles = [];
    private readonly Dictionary<string, Task> opening = [];
    private AssetBundlesCatalog m_catalog = new(null);
    private bool m_usingAndroidPackages;

    public static AssetBundlesManager Instance => GameContext.SharedInstance.AddMainComponent<AssetBundlesManager>();

    /// <summary>Downloads what does not come with the program.</summary>
    public Downloadables.Manager DownloadablesManager { get; private set; } = new(null, new Dictionary<string, IReadOnlyList<string>>());

    public AssetBundlesCatalog Catalog => m_catalog;

    /// <summary>Where bundles come from if the store has packs of them.</summary>
    public IAssetPacks AssetPacks { get; set; } = new NoAssetPacks();

    /// <param name="usingAndroidPackages">The program's bundles are in packs of the store.</param>
    /// <param name="faults">Rules by which disk and network fail, to see how downloads get on.</param>
    public void Initialize(JsonNode? catalog, JsonNode? downloadablesCatalog, Downloadables.Config? config = null, Downloadables.Tracker? tracker = null,
        bool usingAndroidPackages = false, Downloadables.MockDriver? faults = null)
    {
        UnloadAllAssetBundles();
        m_usingAndroidPackages = usingAndroidPackages;
        m_catalog = new AssetBundlesCatalog(catalog);
        // What came with the program is not downloaded, even if the server has it too.
        foreach (var id in m_catalog.GetAllAssetBundleIds().Where(m_catalog.IsAssetBundleLocal)) downloadablesCatalog.Members("assets")?.Remove(id);
        DownloadablesManager.Dispose();
        DownloadablesManager = new Downloadables.Manager(downloadablesCatalog,
            m_catalog.Groups.ToDictionary(group => group.Key,
                group => (IReadOnlyList<string>)[.. group.Value.SelectMany(m_catalog.GetDependenciesIncludingSelf).Distinct()]),
            faults is null ? null : new Downloadables.MockDiskDriver(faults), faults is null ? null : new Downloadables.MockNetworkDriver(faults), config, tracker);
        DownloadablesManager.OnIssue += static () =>
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_DISK_FULL, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }

    public bool IsAssetBundleLoaded(string id) => StoreOf(id) is not null;

    /// <summary>It has to be downloaded.</summary>
    public bool IsAssetBundleRemote(string id) =>
        m_catalog.Contains(id) && !m_catalog.IsAssetBundleLocal(id) && DownloadablesManager.Catalog_GetEntryStatus(id) is not null;

    /// <summary>Its file and those of all that it needs are on this device.</summary>
    /// <param name="track">Somebody wants to use them now, which the record of downloads is told.</param>
    public bool IsAssetBundleAvailable(string id, bool track = false) =>
        m_catalog.Contains(id) && m_catalog.GetDependenciesIncludingSelf(id)
            .Count(needed => !m_catalog.IsAssetBundleLocal(needed) && !DownloadablesManager.IsIdAvailable(needed, track: track)) == 0;

    /// <summary>Null if the bundle is not loaded, or if neither it nor what it builds on has the asset.</summary>
    public T? LoadAsset<T>(string assetBundleId, string assetName) where T : Asset => StoreOf(assetBundleId)?.Load<T>(assetName);

    public AssetBundlesOpRequest LoadAssetBundleAndDependencies(string id, Action<EResult>? onDone = null) => LoadAssetBundleList([id], onDone);

    public AssetBundlesOpRequest LoadAssetBundleList(IEnumerable<string> ids, Action<EResult>? onDone = null) => Request(ids, Load, onDone);

    /// <summary>Only fetches them and what they need.</summary>
    public AssetBundlesOpRequest DownloadAssetBundleList(IEnumerable<string> ids, Action<EResult>? onDone = null) => Request(ids, Fetch, onDone);

    /// <summary>Opens a scene of a bundle, which is loaded first if it must be.</summary>
    /// <param name="additive">Beside the open scenes, instead of in their place.</param>
    public AssetBundlesOpRequest LoadSceneAsync(string assetBundleId, string sceneName, bool additive, Action<EResult>? onDone = null)
    {
        var request = new AssetBundlesOpRequest(onDone);
        LoadAssetBundleAndDependencies(assetBundleId, result =>
        {
            if (result != EResult.Success) request.NotifyResult(result);
            else if (!HasScenes(assetBundleId)) request.NotifyResult(EResult.Error_AB_Is_Not_A_Scene_Bundle);
            else Run(OpenScene(StoreOf(assetBundleId)!, sceneName, additive, request));
        });
        return request;
    }

    /// <summary>The same out of a bundle that is loaded. The scene is there with the next frame.</summary>
    public EResult LoadScene(string assetBundleId, string sceneName, bool additive)
    {
        if (!m_catalog.Contains(assetBundleId)) return EResult.Error_AB_Handle_Not_Found;
        if (StoreOf(assetBundleId) is not { } bundle) return EResult.Error_AB_Is_Not_Loaded;
        if (!HasScenes(assetBundleId) || !bundle.Load<ObjectTemplate>(Scenes + sceneName).Exists()) return EResult.Error_Internal;
        if (additive) World.Current.Scenes.AddAsync(sceneName, bundle);
        else World.Current.Scenes.OpenAsync(sceneName, bundle);
        return EResult.Success;
    }

    /// <summary>Closes a scene that has come out of this bundle.</summary>
    public AssetBundlesOpRequest UnloadSceneAsync(string assetBundleId, string sceneName, Action<EResult>? onDone = null)
    {
        var request = new AssetBundlesOpRequest(onDone);
        if (!m_catalog.Contains(assetBundleId)) request.NotifyResult(EResult.Error_AB_Handle_Not_Found);
        else if (StoreOf(assetBundleId) is null) request.NotifyResult(EResult.Error_AB_Couldnt_Be_Loaded);
        else if (!HasScenes(assetBundleId)) request.NotifyResult(EResult.Error_AB_Is_Not_A_Scene_Bundle);
        // The last open scene stays.
        else if (World.Current.Scenes is not { Loaded.Count: > 1 } scenes || scenes.Find(sceneName) is not { } scene)
            request.NotifyResult(EResult.Error_Asset_Not_Found_In_AB);
        else
        {
            scenes.Close(sceneName);
            Run(Follow(Wait.Until(() => !scene.IsLoaded), () => request.NotifyResult(EResult.Success)));
        }
        return request;
    }

    /// <summary>With every asset that was loaded from it. What it needs stays.</summary>
    public EResult UnloadAssetBundle(string id, Action<EResult>? onDone = null)
    {
        var result = !m_catalog.Contains(id) ? EResult.Error_AB_Handle_Not_Found : EResult.Error_AB_Is_Not_Loaded;
        if (m_assetBundles.Remove(id, out var bundle))
        {
            bundle.ContinueWith(loaded => loaded.Result?.UnloadAll(), TaskContinuationOptions.OnlyOnRanToCompletion);
            result = EResult.Success;
        }
        onDone?.Invoke(result);
        return result;
    }

    public void UnloadAllAssetBundles()
    {
        foreach (var id in m_assetBundles.Keys.ToArray()) UnloadAssetBundle(id);
    }

    protected override void OnFrame() => DownloadablesManager.Update();

    protected override void OnDestroyed() => DownloadablesManager.Dispose();

    internal void Await(IPending work, Action then) => Run(Follow(Wait.For(work), then));

    private static IEnumerator<Wait?> Follow(Wait wait, Action then)
    {
        yield return wait;
        then();
    }

    private static bool HasScenes(string id) => Directory.Exists(Path.Combine(FolderOf(id), Scenes));

    private AssetStore? StoreOf(string id) => m_assetBundles.GetValueOrDefault(id) is { IsCompletedSuccessfully: true } bundle ? bundle.Result : null;

    private AssetBundlesOpRequest Request(IEnumerable<string> ids, Func<string[], AssetBundlesOpRequest, IEnumerator<Wait?>> work, Action<EResult>? onDone)
    {
        var request = new AssetBundlesOpRequest(onDone);
        var wanted = ids.ToArray();
        if (Array.TrueForAll(wanted, m_catalog.Contains)) Run(work([.. wanted.SelectMany(m_catalog.GetDependenciesIncludingSelf).Distinct()], request));
        else request.NotifyResult(EResult.Error_AB_Handle_Not_Found);
        return request;
    }

    private IEnumerator<Wait?> Fetch(string[] ids, AssetBundlesOpRequest request)
    {
        foreach (var id in ids)
        {
            if (m_catalog.IsAssetBundleLocal(id) || DownloadablesManager.IsIdAvailable(id, checkDisk: true)) continue;
            if (DownloadablesManager.Catalog_GetEntryStatus(id) is not { } entry)
            {
                request.NotifyResult(EResult.Error_AB_Is_Not_Downloadable);
                yield break;
            }
            DownloadablesManager.RequestId(id);
            while (entry.IsRequestRunning)
            {
                if (request.IsDone) yield break;
                yield return null;
            }
            if (entry.IsAvailable) continue;
            request.NotifyResult(ResultOf(entry.LatestError));
            yield break;
        }
        request.NotifyResult(EResult.Success);
    }

    private IEnumerator<Wait?> Load(string[] ids, AssetBundlesOpRequest request)
    {
        var there = new AssetBundlesOpRequest(null);
        for (var fetching = Fetch(ids, there); fetching.MoveNext();)
        {
            if (request.IsDone) yield break;
            yield return fetching.Current;
        }
        if (there.Result != EResult.Success)
        {
            request.NotifyResult(there.Result);
            yield break;
        }
        var areAllOpen = true;
        for (var i = 0; i < ids.Length; i++)
        {
            if (!m_assetBundles.TryGetValue(ids[i], out var bundle)) m_assetBundles[ids[i]] = bundle = Open(ids[i]);
            while (!bundle.IsCompleted) yield return null;
            if (request.IsDone) yield break;
            request.Progress = (i + 1f) / ids.Length;
            // One that is damaged, or that a store can't bring, keeps nobody from the others.
            if (bundle is { IsCompletedSuccessfully: true, Result: not null }) continue;
            m_assetBundles.Remove(ids[i]);
            areAllOpen = false;
        }
        request.NotifyResult(!areAllOpen ? EResult.Error_AB_Couldnt_Be_Loaded : Array.TrueForAll(ids, IsAssetBundleLoaded) ? EResult.Success : EResult.Canceled);
    }

    private static EResult ResultOf(Downloadables.Error? error) => error?.Type switch
    {
        Downloadables.Error.EType.Disk_IOException => EResult.Error_AB_Disk_IOException,
        Downloadables.Error.EType.Disk_UnauthorizedAccess => EResult.Error_AB_Disk_UnauthorizedAccess,
        _ => EResult.Error_AB_Download_Internal,
    };

    private static IEnumerator<Wait?> OpenScene(AssetStore bundle, string name, bool additive, AssetBundlesOpRequest request)
    {
        var template = bundle.LoadAsync<ObjectTemplate>(Scenes + name);
        yield return Wait.For(template);
        if (template.Asset == null)
        {
            request.NotifyResult(EResult.Error_Asset_Not_Found_In_AB);
            yield break;
        }
        request.Progress = 0.9f;
        while (!request.AllowSceneActivation) yield return null;
        if (request.IsDone) yield break;
        var scenes = World.Current.Scenes;
        yield return Wait.For(additive ? scenes.AddAsync(name, bundle) : scenes.OpenAsync(name, bundle));
        request.NotifyResult(EResult.Success);
    }

    private Task<AssetStore?> Open(string id)
    {
        var assets = World.Current.Assets;
        var file = m_usingAndroidPackages ? AssetPacks.Retrieve(Path.GetFileName(id))
            : Task.FromResult(m_catalog.IsAssetBundleLocal(id)
                ? assets.Folder.FileOf($"{ASSET_BUNDLES_PATH_RELATIVE}/{id}", ".zip")
                : DownloadablesManager.Catalog_GetEntryStatus(id)?.FilePath);
        // Its models may wear textures of another bundle, or of the program itself.
        var needed = m_catalog.GetDependenciesIncludingSelf(id).Where(other => other != id).Select(static other => new AssetFolder(FolderOf(other)));
        var (folder, others) = (FolderOf(id), needed.Append(assets.Folder).ToArray());
        // A bundle that was given up on its way may be wanted again, and both would write into its folder.
        var before = opening.GetValueOrDefault(id, Task.CompletedTask);
        var opened = Task.Run(async () =>
        {
            await before.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            return await file.ConfigureAwait(false) is { } archive && Unpack(archive, id) ? assets.Beside(new AssetFolder(folder, others)) : null;
        });
        opening[id] = opened;
        return opened;
    }

    /// <summary>Nothing of an older one stays, which may have had more. But others may read there until this one is whole.</summary>
    private static bool Unpack(string archive, string id)
    {
        var (folder, next) = (FolderOf(id), FolderOf(id) + ".new");
        FileUtils.RemoveDirectoryInDeviceStorage(PlaceOf(id) + ".new", toCache: true);
        if (!ZLibManager.Unpack(archive, next)) return false;
        FileUtils.RemoveDirectoryInDeviceStorage(PlaceOf(id), toCache: true);
        try
        {
            Directory.Move(next, folder);
            return true;
        }
        // Somebody holds the older one, or the archive was empty.
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return ZLibManager.Unpack(archive, folder); }
    }

    private static string FolderOf(string id) => FileUtils.GetDeviceStoragePath(PlaceOf(id), toCache: true);

    /// <summary>That of "a/b" is not in that of "a".</summary>
    private static string PlaceOf(string id) => $"{ASSET_BUNDLES_PATH_RELATIVE}/{Uri.EscapeDataString(id)}";
}

/// <summary>Bundles on their way.</summary>
public sealed class AssetBundlesOpRequest(Action<AssetBundlesManager.EResult>? onDone) : IPending
{
    public AssetBundlesManager.EResult Result { get; private set; }
    public float Progress { get; internal set; }
    public bool IsDone => Result != AssetBundlesManager.EResult.None;

    /// <summary>As long as it is false, a scene that has come doesn't open.</summary>
    public bool AllowSceneActivation { get; set; } = true;

    /// <summary>Nobody waits for it any longer. What is under way comes all the same.</summary>
    public void Cancel() => NotifyResult(AssetBundlesManager.EResult.Canceled);

    internal void NotifyResult(AssetBundlesManager.EResult result)
    {
        if (IsDone) return;
        Result = result;
        Progress = 1;
        onDone?.Invoke(result);
    }
}
