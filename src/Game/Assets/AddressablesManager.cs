namespace Stonewake.Game.Assets;

/// <summary>Loads assets by an address that does not say where they are: in a bundle that the catalog names, or among the program's own
/// assets, where the address is the path.</summary>
public sealed class AddressablesManager
{
    private sealed record Entry(string? Bundle, string Asset);

    private readonly Dictionary<(string Id, string Variant), Entry> m_catalog = [];
    private readonly Logger m_logger = new ConsoleLogger("Addressables");

    public AddressablesManager()
    {
        var catalog = Catalog("addressablesCatalog");
        UsingAndroidPackages = catalog.Flag("usingAndroidPackages");
        foreach (var entry in catalog.Items("entries") ?? [])
        {
            var bundle = entry.Text("locationType") == "AssetBundles" ? entry.Text("abName") : null;
            var asset = entry.Text("assetName");
            if (entry.Text("id") is { Length: > 0 } id && (bundle is null ? entry.Text("locationType") == "Resources" && asset.Length > 0 : bundle.Length > 0))
                m_catalog.TryAdd((id, entry.Text("variant")), new Entry(bundle, asset));
        }
        Initialize(null);
    }

    public static AddressablesManager Instance => SingletonManager.Get<AddressablesManager>();

    /// <summary>The bundles are in packs of the store.</summary>
    public bool UsingAndroidPackages { get; }

    private static AssetBundlesManager Bundles => AssetBundlesManager.Instance;

    /// <param name="downloads">Files that a server has, see <see cref="Downloadables.Manager"/>.</param>
    public void Initialize(JsonNode? downloads)
    {
        var config = new Downloadables.Config();
        if (Catalog("downloadablesConfig") is { } settings) config.Load(settings);
        Bundles.Initialize(Catalog("assetBundlesCatalog"), downloads, config, new Downloadables.LogTracker(config, m_logger), UsingAndroidPackages);
        // The others come when somebody wants them.
        string[] there = [.. Bundles.Catalog.GetAllAssetBundleIds().Where(static id => Bundles.IsAssetBundleAvailable(id))];
        if (there.Length > 0) Bundles.LoadAssetBundleList(there);
    }

    /// <summary>From its bundle, else from the program's own assets; null if nobody has it.</summary>
    public T? LoadAsset<T>(string id, string variant = "") where T : Asset
    {
        var entry = Find(id, variant);
        var asset = entry is null ? null : entry.Bundle is { } bundle ? Bundles.LoadAsset<T>(bundle, entry.Asset) : World.Current.Assets.Load<T>(entry.Asset);
        return asset.Exists() ? asset : World.Current.Assets.Load<T>(id);
    }

    /// <summary>Waits for the bundle too.</summary>
    public AddressablesOp<T> LoadAssetAsync<T>(string id, string variant = "") where T : Asset
    {
        var entry = Find(id, variant);
        return entry?.Bundle is { } bundle
            ? new AddressablesOp<T>(Bundles.LoadAssetBundleAndDependencies(bundle), () => LoadAsset<T>(id, variant))
            : new AddressablesOp<T>(ZephraUtils.LoadPrioAsync<T>(entry?.Asset ?? id), () => LoadAsset<T>(id, variant));
    }

    /// <summary>Opens a scene, beside the open ones or in their place. They stay if there is no such scene.</summary>
    public AddressablesOp<ObjectTemplate> LoadSceneAsync(string id, string variant = "", bool additive = false)
    {
        var entry = Find(id, variant);
        var name = entry?.Asset ?? id;
        return entry?.Bundle is { } bundle ? new(Bundles.LoadSceneAsync(bundle, name, additive), static () => null)
            : World.Current.Assets.Folder.FileOf("Scene/" + name, ".xml") is null ? new(null, static () => null, new(AddressablesError.EType.Error_Invalid_Scene))
            : new(additive ? World.Current.Scenes.AddAsync(name) : World.Current.Scenes.OpenAsync(name), static () => null);
    }

    /// <summary>The catalog knows exactly this address.</summary>
    public bool ExistsResource(string id, string variant = "") => m_catalog.ContainsKey((id, variant));

    /// <summary>It can be loaded without a download.</summary>
    /// <param name="track">Somebody wants to use it now, which the record of downloads is told.</param>
    public bool IsResourceAvailable(string id, string variant = "", bool track = false) =>
        Find(id, variant)?.Bundle is not { } bundle || Bundles.IsAssetBundleAvailable(bundle, track);

    public bool IsResourceListAvailable(IEnumerable<string> ids, string variant = "", bool track = false) =>
        ids.Count(id => !IsResourceAvailable(id, variant, track)) == 0;

    /// <summary>The catalog knows variants of this address.</summary>
    public bool HasResourceVariants(string id) => m_catalog.Keys.Any(address => address.Id == id && address.Variant.Length > 0);

    /// <summary>The bundles in which an address lies and on which they build; none for the program's own assets.</summary>
    public IReadOnlyList<string> GetDependencyIds(string id, string variant = "") =>
        Find(id, variant)?.Bundle is { } bundle ? Bundles.Catalog.GetDependenciesIncludingSelf(bundle) : [];

    public IReadOnlyList<string> GetDependencyIdsList(IEnumerable<string> ids, string variant = "") =>
        [.. ids.SelectMany(id => GetDependencyIds(id, variant)).Distinct()];

    public static IReadOnlyList<string> GetAssetBundlesGroupDependencyIds(string groupId) => Bundles.Catalog.Groups.GetValueOrDefault(groupId, []);
    public static bool ExistsDependencyId(string dependencyId) => Bundles.Catalog.Contains(dependencyId);
    public static bool isDependencyIdDownloadable(string dependencyId) => Bundles.IsAssetBundleRemote(dependencyId);

    /// <summary>The handle then also follows the files that this address needs.</summary>
    public void AddResourceDownloadableIdsToHandle(Downloadables.Handle handle, string addressableId, string variant = "") =>
        handle.AddDownloadableIds(GetDependencyIds(addressableId, variant).Where(isDependencyIdDownloadable));

    public void AddResourceListDownloadableIdsToHandle(Downloadables.Handle handle, IEnumerable<string> addressableIds, string variant = "")
    {
        foreach (var id in addressableIds) AddResourceDownloadableIdsToHandle(handle, id, variant);
    }

    /// <summary>Fetches them ahead, so that loading the address takes no download.</summary>
    public AssetBundlesOpRequest DownloadDependenciesAsync(string id, string variant = "") => Bundles.DownloadAssetBundleList(GetDependencyIds(id, variant));
    public AssetBundlesOpRequest LoadDependenciesAsync(string id, string variant = "") => Bundles.LoadAssetBundleList(GetDependencyIds(id, variant));

    public void UnloadDependencies(string id, string variant = "")
    {
        foreach (var bundle in GetDependencyIds(id, variant)) Bundles.UnloadAssetBundle(bundle);
    }

    /// <param name="priority">Smaller ones are downloaded first.</param>
    public static void SetDownloadableGroupPriority(string groupId, int priority)
    {
        if (Bundles.DownloadablesManager.Groups.FirstOrDefault(group => group.Id == groupId) is { } group) group.Priority = priority;
    }

    /// <summary>To show and steer the download of a group of bundles.</summary>
    public Downloadables.Handle CreateDownloadablesHandle(params string[] groupIds) =>
        new Downloadables.ProductionHandle(Bundles.DownloadablesManager, [.. Bundles.DownloadablesManager.Groups.Where(group => groupIds.Contains(group.Id))]);

    /// <summary>Acts in place of all that the server offers, to look at screens that show it.</summary>
    public Downloadables.MockHandle? AllDownloadablesMockHandle { get; set; }

    /// <summary>The same for all that the server offers.</summary>
    public Downloadables.Handle CreateAllDownloadablesHandle() =>
        AllDownloadablesMockHandle ?? (Downloadables.Handle)new Downloadables.ProductionHandle(Bundles.DownloadablesManager, [Bundles.DownloadablesManager.Groups_GetGroupAll()]);

    private Entry? Find(string id, string variant) => m_catalog.GetValueOrDefault((id, variant));

    private static JsonNode? Catalog(string name) => JsonReading.Parse(World.Current.Assets.LoadText("Addressables/" + name));
}
