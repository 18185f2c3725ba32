namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Keeps a copy of every file that a catalog of the server lists: one download at a time, wanted files first, then by the
/// priority of their groups.</summary>
public sealed class Manager : IDisposable
{
    internal const string Folder = "Downloadables";
    private const string Downloads = Folder + "/Downloads";
    public const string GROUPS_DEFAULT_ID = "internalDefault", GROUPS_ALL_ID = "internalAll";
    private const double SecondsAfterError = 10, SecondsBetweenChecks = 180;

    private readonly OrderedDictionary<string, CatalogEntryStatus> m_catalog = [];
    private readonly List<CatalogGroup> m_groups = [];
    private readonly CatalogGroup allFiles;
    private readonly Downloader downloader;
    private readonly NetworkDriver network;
    private readonly DiskDriver disk;
    private readonly Config config;
    private readonly Tracker? tracker;
    private CatalogEntryStatus? current;
    private Task<Error?>? running;
    private bool hasOldFiles;
    private double m_nextUpdateAt, nextCheckAt = SecondsBetweenChecks, nextNoticeAt;

    /// <param name="catalog">"urlBase", and for each file in "assets" its "crc32" and "size".</param>
    /// <param name="groups">File names by group. Whatever is in none is in a group of its own.</param>
    /// <param name="disk">Only to try out faults, like the network's.</param>
    /// <param name="tracker">Hears how each attempt has ended.</param>
    public Manager(JsonNode? catalog, IReadOnlyDictionary<string, IReadOnlyList<string>> groups, DiskDriver? disk = null, NetworkDriver? network = null,
        Config? config = null, Tracker? tracker = null)
    {
        (this.config, this.tracker) = (config ?? new Config(), tracker);
        IsAutomaticDownloaderEnabled = this.config.IsAutomaticDownloaderEnabled;
        this.network = network ?? new NetworkDriver();
        this.disk = disk ?? new DiskDriver();
        downloader = new Downloader(catalog.Text("urlBase"), this.disk, this.network);
        var (folder, notes) = (FileUtils.GetDeviceStoragePath(Downloads), new Disk(this.disk));
        foreach (var (id, asset) in catalog.Members("assets") ?? [])
        {
            var entry = new CatalogEntryStatus(folder, id, asset.Long("crc32"), asset.Long("size"), notes);
            if (Path.GetFullPath(entry.FilePath).StartsWith(Path.GetFullPath(folder) + Path.DirectorySeparatorChar, StringComparison.Ordinal))
                m_catalog.Add(id, entry);
            else Debug.TaggedLogError(LogManager.CACHE, $"{id} would be kept outside of its folder and is not downloaded.");
        }
        foreach (var (id, ids) in groups) m_groups.Add(new CatalogGroup(id, ids, notes));
        m_groups.Add(new CatalogGroup(GROUPS_DEFAULT_ID, [.. m_catalog.Keys.Except(m_groups.SelectMany(group => group.EntryIds))], notes));
        allFiles = new CatalogGroup(GROUPS_ALL_ID, [.. m_catalog.Keys], notes, m_groups);
        hasOldFiles = m_catalog.Count > 0 && !RemoveOldFiles();
    }

    /// <summary>Nothing is downloaded while it is false.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>Downloads what nobody has asked for too.</summary>
    public bool IsAutomaticDownloaderEnabled { get; set; }

    /// <summary>The disk has refused a file. Said once in a while, as long as it lasts.</summary>
    public event Action? OnIssue;

    public IReadOnlyList<CatalogGroup> Groups => m_groups;

    /// <summary>Every file. What the player says about it holds for each group, also for those that come later.</summary>
    public CatalogGroup Groups_GetGroupAll() => allFiles;
    public bool Groups_GetIsPermissionRequested(CatalogGroup group) => allFiles.PermissionRequested || group.PermissionRequested;
    public bool Groups_GetIsPermissionGranted(CatalogGroup group) => allFiles.PermissionOverCarrierGranted || group.PermissionOverCarrierGranted;

    public float GetSpeed() => downloader.Speed;

    public CatalogEntryStatus? Catalog_GetEntryStatus(string id) => m_catalog.GetValueOrDefault(id);

    /// <param name="checkDisk">Looks whether the file is still there.</param>
    /// <param name="track">Somebody wants to use it now, which the record is told.</param>
    public bool IsIdAvailable(string id, bool checkDisk = false, bool track = false)
    {
        var entry = Catalog_GetEntryStatus(id);
        if (checkDisk) entry?.CheckFile();
        var isAvailable = entry is { IsAvailable: true };
        if (track) tracker?.NotifyLoad(id, GetIdBytesDownloadedSoFar(id), GetIdTotalBytes(id), network.CurrentNetworkReachability, isAvailable);
        return isAvailable;
    }

    public bool IsIdsListAvailable(IEnumerable<string> ids, bool checkDisk = false, bool track = false) => ids.All(id => IsIdAvailable(id, checkDisk, track));

    /// <summary>The catalog of a platform's bundles out of a table of the server that names all its files.</summary>
    public static JsonObject? GetCatalogFromAssetsLUT(JsonNode? table)
    {
        if (table is not JsonObject) return null;
        var prefix = $"AssetBundles/{(OperatingSystem.IsAndroid() ? "Android" : "iOS")}/";
        return new()
        {
            ["urlBase"] = table.Text("urlBase"),
            ["assets"] = new JsonObject((table.Members("assets") ?? []).Where(asset => asset.Key.Contains(prefix, StringComparison.Ordinal))
                .Select(asset => KeyValuePair.Create(asset.Key.Replace(prefix, ""), asset.Value?.DeepClone()))),
        };
    }

    public IReadOnlyList<string> GetIds() => m_catalog.Keys;

    /// <summary>0 for a file that nobody offers.</summary>
    public long GetIdTotalBytes(string id) => Catalog_GetEntryStatus(id)?.TotalBytes ?? 0;
    public long GetIdBytesDownloadedSoFar(string id) => Math.Min(GetIdTotalBytes(id), Catalog_GetEntryStatus(id)?.DownloadedBytes ?? 0);
    public long GetIdBytesLeftToDownload(string id) => GetIdTotalBytes(id) - GetIdBytesDownloadedSoFar(id);

    public bool IsAnyIdBeingDownloaded(IEnumerable<string> ids) => ids.Any(IsDownloading);

    public void RequestIdList(IEnumerable<string> ids)
    {
        foreach (var id in ids) RequestId(id);
    }

    public bool IsDownloading(string id) => running is not null && current?.Id == id;

    public void RequestId(string id)
    {
        if (!m_catalog.TryGetValue(id, out var entry) || entry.IsAvailable) return;
        entry.IsRequestRunning = true;
        ResetLatestError(entry);
    }

    /// <summary>Without the pause that follows an error.</summary>
    public void ResetLatestError(CatalogEntryStatus entry) => (entry.LatestError, entry.RetryAt) = (null, 0);

    /// <summary>Why this file cannot come over the present connection.</summary>
    public Error? GetErrorTypeIfDownloadWithCurrentConnection(string id)
    {
        return network.CurrentNetworkReachability switch
        {
            NetworkReachability.None => new Error(Error.EType.Network_No_Reachability),
            NetworkReachability.CarrierData when !m_groups.Exists(group => Groups_GetIsPermissionGranted(group) && group.EntryIds.Contains(id)) =>
                new Error(Error.EType.Network_Unauthorized_Reachability),
            _ => IsEnabled ? null : new Error(Error.EType.Internal_Download_Disabled),
        };
    }

    /// <summary>Called in every frame, looks around once a second.</summary>
    public void Update()
    {
        if (World.Current.Clock.RealTime < m_nextUpdateAt || running is { IsCompleted: false }) return;
        m_nextUpdateAt = World.Current.Clock.RealTime + 1;
        if (running is not null) OnDownloadFinish(current!, running.Result);
        running = null;
        if (World.Current.Clock.RealTime >= nextCheckAt)
        {
            nextCheckAt = World.Current.Clock.RealTime + SecondsBetweenChecks;
            foreach (var entry in m_catalog.Values) entry.CheckFile();
            hasOldFiles = hasOldFiles && !RemoveOldFiles();
        }
        current = Next(entry => GetErrorTypeIfDownloadWithCurrentConnection(entry.Id) is null);
        if (current is not { } next)
        {
            TellMissed();
            return;
        }
        tracker?.NotifyDownloadStart(World.Current.Clock.RealTime, next, network.CurrentNetworkReachability);
        running = downloader.StartDownloadThread(next, () => GetErrorTypeIfDownloadWithCurrentConnection(next.Id));
    }

    /// <summary>Deletes everything that was downloaded, and what the player has allowed.</summary>
    public void ClearCache()
    {
        downloader.AbortDownload();
        // Otherwise its last block would come after the end of the folder.
        if (running is not null)
        {
            running.Wait();
            current!.IsRequestRunning = false;
            running = null;
        }
        allFiles.SetPermissions(false, false);
        FileUtils.RemoveDirectoryInDeviceStorage(Folder);
        foreach (var entry in m_catalog.Values) (entry.IsAvailable, entry.DownloadedBytes) = (false, 0);
    }

    public void Dispose() => downloader.Dispose();

    /// <summary>A file that is due while there is no network counts as an attempt that has failed.</summary>
    private void TellMissed()
    {
        var now = World.Current.Clock.RealTime;
        if (tracker is null || !IsEnabled || network.CurrentNetworkReachability != NetworkReachability.None
            || Next(entry => now >= entry.MissedUntil) is not { } missed) return;
        missed.MissedUntil = now + SecondsAfterError;
        tracker.NotifyDownloadStart(now, missed, NetworkReachability.None);
        tracker.NotifyDownloadEnd(now, missed, NetworkReachability.None, new Error(Error.EType.Network_Unauthorized_Reachability));
    }

    private CatalogEntryStatus? Next(Predicate<CatalogEntryStatus> canBe)
    {
        var now = World.Current.Clock.RealTime;
        var mostMismatches = config.GetMaxTimesPerSessionPerErrorType(Error.EType.Internal_CRC_Mismatch);
        CatalogEntryStatus? automatic = null;
        foreach (var group in m_groups.OrderBy(group => group.Priority))
        {
            foreach (var id in group.EntryIds)
            {
                if (!m_catalog.TryGetValue(id, out var entry) || entry.IsAvailable || now < entry.RetryAt || !canBe(entry)) continue;
                if (entry.IsRequestRunning) return entry;
                if (IsAutomaticDownloaderEnabled && entry.Mismatches < mostMismatches) automatic ??= entry;
            }
        }
        return automatic;
    }

    private void OnDownloadFinish(CatalogEntryStatus entry, Error? error)
    {
        tracker?.NotifyDownloadEnd(World.Current.Clock.RealTime, entry, network.CurrentNetworkReachability, error);
        var isDamaged = error?.Type == Error.EType.Internal_CRC_Mismatch;
        if (isDamaged) entry.Mismatches++;
        // What was damaged on its way comes once more before anybody hears of it.
        entry.IsRequestRunning = isDamaged && entry is { IsRequestRunning: true, LatestError: null };
        entry.LatestError = error;
        if (entry.IsRequestRunning) return;
        if (error is null) entry.CountDownload();
        if (error is null) return;
        if (tracker is null) Debug.TaggedLogWarning(LogManager.CACHE, $"{entry.Id} was not downloaded: {error.Type} {error.Message}");
        entry.RetryAt = World.Current.Clock.RealTime + SecondsAfterError;
        if (error.Type is not (Error.EType.Disk_IOException or Error.EType.Disk_UnauthorizedAccess) || World.Current.Clock.RealTime < nextNoticeAt) return;
        nextNoticeAt = World.Current.Clock.RealTime + SecondsBetweenChecks;
        OnIssue?.Invoke();
    }

    /// <summary>Files that the catalog no longer names, or names with another checksum, and what is known about them and their groups.</summary>
    /// <returns>False if the disk refuses: then they go later.</returns>
    private bool RemoveOldFiles()
    {
        var wanted = m_catalog.Values.SelectMany(static entry => new[] { entry.FilePath, entry.PartPath, entry.ManifestPath })
            .Concat(m_groups.Append(allFiles).Select(static group => group.FilePath))
            .Select(Path.GetFullPath)
            .ToHashSet();
        try
        {
            foreach (var folder in new[] { CatalogEntryStatus.Manifests, Downloads, CatalogGroup.Folder }.Select(static path => FileUtils.GetDeviceStoragePath(path)))
                if (disk.Directory_Exists(folder))
                    foreach (var file in disk.Directory_GetFiles(folder))
                        if (!wanted.Contains(Path.GetFullPath(file))) disk.File_Delete(file);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Debug.TaggedLogWarning(LogManager.CACHE, $"Old downloads are still there: {error.Message}");
            return false;
        }
    }
}
