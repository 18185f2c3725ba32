using System.Text;

namespace Stonewake.Game.Content;

/// <summary>Lets the server change tables and texts without a new program. It names a version; the archives of line edits that lead
/// there are downloaded, checked and applied to the texts that came with the program. A table that does not fit leaves everything as it was, a language only itself.</summary>
public sealed class ContentDeltaManager : Component
{
    private const string CONTENT_DELTA_ENDPOINT = "/assetsLUT";
    private const string CONTENT_DELTA_DOWNLOAD_FOLDER = "deltaContent";
    private const string CONTENT_DELTA_DOWNLOADED_FILE = "deltaFilesDownloaded.0";

    private const string Languages = "Languages/";
    private static readonly string[] EditedFolders = ["Content/", Languages];

    private readonly List<ContentDeltaListener> m_kContentDeltaListeners = [];
    private ContentDeltaData m_kLocalDeltaData = new(null);
    private ContentDeltaData m_kServerDeltaData = new(null);
    private string m_strDeltaFilesParole = "", m_strPlatform = "";
    private bool m_bCombinedData = true, m_bUseAssetBundlesFormat;
    private long m_iDownloadedSize;

    /// <summary>The server's version that is in use; 0 for the content that came with the program.</summary>
    private int usedVersion;
    private Task<Dictionary<string, string>?>? preparing;

    // Null unless runs begin with what an earlier one has loaded.
    private CachedServerDeltaDataManager? cache;

    /// <summary>The table whose archives are on their way for the next run.</summary>
    private string? loadingForNextRun;

    public static ContentDeltaManager SharedInstance => GameContext.SharedInstance.AddMainComponent<ContentDeltaManager>();

    public void AddListener(ContentDeltaListener listener)
    {
        if (!m_kContentDeltaListeners.Contains(listener)) m_kContentDeltaListeners.Add(listener);
    }

    public void RemoveListener(ContentDeltaListener listener) => m_kContentDeltaListeners.Remove(listener);

    private static ServerManager Server => ServerManager.SharedInstance;
    private static string ClientVersion => Server.GetServerConfig().m_strClientVersion;

    /// <summary>Where the archives for steps from the program's version are kept.</summary>
    private string AllArchives => Path.Combine(CONTENT_DELTA_DOWNLOAD_FOLDER, ClientVersion, Text(m_kLocalDeltaData.m_iDeltasVersion));
    private string Folder => FolderOf(m_kServerDeltaData);
    private string Marker => Path.Combine(Folder, CONTENT_DELTA_DOWNLOADED_FILE);

    protected override void OnCreated()
    {
        m_kLocalDeltaData = new ContentDeltaData(JsonReading.Parse(World.Current.Assets.LoadText("AssetsLUT/assetsLUT")));
        NetworkManager.SharedInstance.RegistryEndPoint(CONTENT_DELTA_ENDPOINT,
            NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE, [200, 500], OnContentDeltaResponse);
        Server.SetRevisionVersion(m_kLocalDeltaData.m_iRevisionVersion);
    }

    /// <summary>In which form the server's table is wanted.</summary>
    /// <param name="useAssetBundlesFormat">It also says where bundles of assets are, in a folder for each build environment.</param>
    /// <param name="platform">Whose bundles those are.</param>
    public void Initialise(bool combinedData, bool useAssetBundlesFormat, string platform) =>
        (m_bCombinedData, m_bUseAssetBundlesFormat, m_strPlatform) = (combinedData, useAssetBundlesFormat, platform);

    /// <summary>Where the server's bundles are.</summary>
    public string GetAssetsBundleUrlBase()
    {
        var table = m_kServerDeltaData;
        return !m_bUseAssetBundlesFormat ? $"{table.m_strURLBase}{table.m_iReleaseVersion}/"
            : UrlBaseOf(table) + string.Concat(new[] { table.m_strBundlesBase, m_strPlatform }.Where(static part => part.Length > 0).Select(static part => part + "/"));
    }

    /// <param name="archivePassword">Opens the archives.</param>
    /// <param name="startFromCache">Uses at once what an earlier run has loaded. What is newer is loaded meanwhile, for the next run.</param>
    public void RequestAssetsLUT(string archivePassword, bool startFromCache = false)
    {
        m_strDeltaFilesParole = archivePassword;
        cache = startFromCache ? new CachedServerDeltaDataManager() : null;
        if (cache is null) RequestAssetsLUTFromServer();
        else RequestAssetsLUTFromCache();
    }

    protected override void OnFrame()
    {
        if (preparing is not { IsCompleted: true }) return;
        var edited = preparing.Result;
        preparing = null;
        var isUsable = edited is not null && DefinitionsManager.SharedInstance.Reload(edited);
        if (!isUsable && cache is not null)
        {
            ForgetCached();
            return;
        }
        if (!isUsable && FileUtils.FileExists(Marker))
        {
            // What was good in an earlier run has been damaged since.
            FileUtils.RemoveFileInDeviceStorage(Marker);
            CheckAndDownloadAllDeltaContent(Archives(m_kLocalDeltaData.m_iDeltasVersion, m_kServerDeltaData.m_iDeltasVersion));
            return;
        }
        if (isUsable)
        {
            ContentTexts.Instance.Use(edited!);
            usedVersion = m_kServerDeltaData.m_iDeltasVersion;
            FileUtils.WriteText(Marker, Text(m_kServerDeltaData.m_iDeltasVersion));
            Server.SetRevisionVersion(m_kServerDeltaData.m_iRevisionVersion);
            TranslationsManager.Instance.reloadCurrentLanguage();
            GameContentManager.Instance.addFilesToReload(edited!.Keys.Select(static path => Path.GetFileName(path)));
        }
        OnAllContentDeltasAreDownloaded(true, m_iDownloadedSize);
        if (cache is null) return;
        cache.ContentIsReadyForServerRevision();
        RemoveOldArchives();
        GoOnWithServer();
    }

    /// <summary>Each table that an earlier run has kept has a folder of its own, so that a damaged one takes no other with it.</summary>
    private string FolderOf(ContentDeltaData table) => cache is null ? AllArchives : Path.Combine(AllArchives, Text(table.m_iDeltasVersion));

    private void RemoveOldArchives()
    {
        foreach (var folder in FileUtils.GetDirectoriesInDeviceStorage(AllArchives))
            if (folder.Name != Text(m_kServerDeltaData.m_iDeltasVersion)) FileUtils.RemoveDirectoryInDeviceStorage(Path.Combine(AllArchives, folder.Name));
    }

    private void RequestAssetsLUTFromServer()
    {
        var form = new Dictionary<string, string>();
        if (m_bUseAssetBundlesFormat) form["v2"] = "";
        if (m_bCombinedData) form["combined"] = "";
        if (m_strPlatform.Length > 0) form["platform"] = m_strPlatform;
        Server.SendCommand(CONTENT_DELTA_ENDPOINT, form);
    }

    private string UrlBaseOf(ContentDeltaData table) =>
        m_bUseAssetBundlesFormat ? ZephraConstants.GetUrlWithEnvironment(table.m_strURLBase, Server.GetServerConfig().m_eBuildEnvironment) : table.m_strURLBase;

    private void Tell(Action<ContentDeltaListener> what)
    {
        foreach (var listener in m_kContentDeltaListeners.ToArray()) what(listener);
    }

    /// <summary>Once for each request. A run that begins with what an earlier one has loaded knows its content before.</summary>
    private void OnAllContentDeltasAreDownloaded(bool wasSuccessful, long size) => Tell(listener =>
    {
        listener.onContentDeltaAllDownloaded(wasSuccessful, size);
        if (cache is null) listener.onContentReady();
    });

    /// <summary>This run has its content. What the server has by now is for the next one.</summary>
    private void GoOnWithServer()
    {
        Tell(static listener => listener.onContentReady());
        RequestAssetsLUTFromServer();
    }

    /// <param name="isFirst">Otherwise the table before was of no use.</param>
    private void RequestAssetsLUTFromCache(bool isFirst = true)
    {
        m_iDownloadedSize = 0;
        var kept = cache!.GetCachedAssetsLUT();
        if (isFirst) Tell(listener => listener.onContentDeltaInitialised(kept is not null));
        if (kept is not { } text)
        {
            OnAllContentDeltasAreDownloaded(false, 0);
            GoOnWithServer();
            return;
        }
        m_kServerDeltaData = new ContentDeltaData(JsonReading.Parse(text));
        if (m_kServerDeltaData.Exists) Tell(listener => listener.onServerAssetsLUTReceived(m_kServerDeltaData));
        var archives = IsNews(m_kServerDeltaData) ? Archives(m_kLocalDeltaData.m_iDeltasVersion, m_kServerDeltaData.m_iDeltasVersion) : [];
        if (archives.Length > 0 && Array.TrueForAll(archives, archive => FileUtils.FileExists(Path.Combine(Folder, archive.Name)))) ProcessAndPrepareDownloadedFiles(archives);
        else ForgetCached();
    }

    /// <summary>With its archives, so that they are loaded anew.</summary>
    private void ForgetCached()
    {
        FileUtils.RemoveDirectoryInDeviceStorage(Folder);
        cache!.Forget();
        RequestAssetsLUTFromCache(isFirst: false);
    }

    private bool IsNews(ContentDeltaData table) =>
        table.Exists && table.m_iReleaseVersion == m_kLocalDeltaData.m_iReleaseVersion && table.m_iDeltasVersion > m_kLocalDeltaData.m_iDeltasVersion;

    /// <summary>This run goes on with what it has.</summary>
    private void OnRequestAssetsLUTResponseFromServer(string text)
    {
        var table = new ContentDeltaData(JsonReading.Parse(text));
        if (!IsNews(table) || text == loadingForNextRun || cache!.Holds(text)) return;
        loadingForNextRun = text;
        var archives = Archives(m_kLocalDeltaData.m_iDeltasVersion, table.m_iDeltasVersion);
        NetworkManager.SharedInstance.DownloadBunchOfFiles("deltaBunch", Addresses(table, archives), FileUtils.GetDeviceStoragePath(FolderOf(table)), (failed, _, _) =>
        {
            loadingForNextRun = null;
            if (!failed) cache!.CacheData(text);
        });
    }

    private string[] Addresses(ContentDeltaData table, (int Version, string Name)[] archives) =>
        Array.ConvertAll(archives, archive => $"{UrlBaseOf(table)}{ClientVersion}/{Text(archive.Version)}/{archive.Name}");

    private bool OnContentDeltaResponse(string? body, string url, int status)
    {
        if (cache is not null)
        {
            if (status == 200) OnRequestAssetsLUTResponseFromServer(body ?? "");
            return false;
        }
        m_iDownloadedSize = 0;
        m_kServerDeltaData = new ContentDeltaData(status == 200 ? JsonReading.Parse(body) : null);
        Tell(listener => listener.onContentDeltaInitialised(status == 200));
        if (m_kServerDeltaData.Exists) Tell(listener => listener.onServerAssetsLUTReceived(m_kServerDeltaData));
        var (have, wanted) = (m_kLocalDeltaData.m_iDeltasVersion, m_kServerDeltaData.m_iDeltasVersion);
        if (!m_kServerDeltaData.Exists || m_kServerDeltaData.m_iReleaseVersion != m_kLocalDeltaData.m_iReleaseVersion)
        {
            OnAllContentDeltasAreDownloaded(false, 0);
        }
        else if (wanted <= have || wanted == usedVersion)
        {
            Server.SetRevisionVersion(m_kServerDeltaData.m_iRevisionVersion);
            OnAllContentDeltasAreDownloaded(true, 0);
        }
        else CheckAndDownloadAllDeltaContent(Archives(have, wanted));
        return false;
    }

    /// <summary>A program without any changes takes them all in one archive, another one a step for each version.</summary>
    private static (int Version, string Name)[] Archives(int have, int wanted) => have == 0
        ? [(wanted, $"dc_{Text(wanted)}.zip")]
        : [.. Enumerable.Range(have + 1, Math.Max(0, wanted - have)).Select(version => (version, $"d_{Text(version)}.zip"))];

    private void CheckAndDownloadAllDeltaContent((int Version, string Name)[] archives)
    {
        if (FileUtils.ReadText(Marker) == Text(m_kServerDeltaData.m_iDeltasVersion))
        {
            ProcessAndPrepareDownloadedFiles(archives);
            return;
        }
        FileUtils.RemoveDirectoryInDeviceStorage(CONTENT_DELTA_DOWNLOAD_FOLDER);
        NetworkManager.SharedInstance.DownloadBunchOfFiles("deltaBunch", Addresses(m_kServerDeltaData, archives),
            FileUtils.GetDeviceStoragePath(Folder), (failed, _, size) =>
        {
            m_iDownloadedSize = size;
            if (failed) OnAllContentDeltasAreDownloaded(true, 0);
            else ProcessAndPrepareDownloadedFiles(archives);
        });
    }

    private void ProcessAndPrepareDownloadedFiles((int Version, string Name)[] archives)
    {
        var (folder, password, server) = (FileUtils.GetDeviceStoragePath(Folder), m_strDeltaFilesParole, m_kServerDeltaData);
        preparing = Task.Run(() =>
        {
            try { return Edit(archives, folder, password, server); }
            // They come from outside: whatever is wrong with them, the game goes on without them.
            catch (Exception error) { return Refuse($"The new content cannot be used: {error.Message}"); }
        });
    }

    /// <summary>The texts of all changed files by their paths, or null if an archive, an edit or a checksum is wrong.</summary>
    private static Dictionary<string, string>? Edit((int Version, string Name)[] archives, string folder, string password, ContentDeltaData server)
    {
        var texts = new Dictionary<string, string>();
        foreach (var (version, archive) in archives)
        {
            if (ZLibManager.OpenZipFile(Path.Combine(folder, archive), password) is not { } entries) return null;
            foreach (var (entry, bytes) in entries)
            {
                var name = Path.GetFileNameWithoutExtension(entry.Replace("_delta_" + Text(version), ""));
                var path = EditedFolders.Select(parent => parent + name)
                    .FirstOrDefault(path => texts.ContainsKey(path) || World.Current.Assets.LoadText(path) is not null);
                if (path is null) continue;
                var text = texts.GetValueOrDefault(path) ?? World.Current.Assets.LoadText(path)!;
                if (new DeltaFilesInfo(Encoding.UTF8.GetString(bytes)).ProcessDeltaModifiers(text) is not { } edited)
                    return Refuse($"{archive}, {entry} does not fit {path}.");
                texts[path] = edited;
            }
        }
        foreach (var (path, text) in texts.ToArray())
        {
            var sum = StringUtils.CRC32(Encoding.UTF8.GetBytes(text.Replace("\n", "").Replace("\r", "")));
            if (server.CrcOf(Path.GetFileName(path)) is not { } expected || expected == sum) continue;
            if (!path.StartsWith(Languages, StringComparison.Ordinal)) return Refuse($"{path} has not become what the server says.");
            World.Current.Log.Error($"{path} has not become what the server says. Its texts stay as they were.");
            texts.Remove(path);
        }
        return texts;
    }

    private static Dictionary<string, string>? Refuse(string reason)
    {
        World.Current.Log.Error(reason + " The content stays as it was.");
        return null;
    }
}
