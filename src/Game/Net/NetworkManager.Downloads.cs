namespace Stonewake.Game.Net;

public partial class NetworkManager
{
    public const string DOWNLOAD_FILES_THREAD_DEFAULT_ID = "default_download_thread";

    private readonly Dictionary<string, DownloadQueue> m_kDownloadFilesThreads = [];
    private PingTester? m_kNetworkPingTester;

    /// <summary>Downloads a file into the device's storage. Each named queue loads one file at a time, in the order of the requests.
    /// The callback gets whether it failed, the key and the size.</summary>
    public FileDownload DownloadFile(string key, string url, string saveFile, Action<bool, string, long>? done,
        string queueName = DOWNLOAD_FILES_THREAD_DEFAULT_ID, bool mustRetry = false)
    {
        if (!m_kDownloadFilesThreads.TryGetValue(queueName, out var queue)) m_kDownloadFilesThreads[queueName] = queue = new();
        var download = new FileDownload(key, PrepareURLForHTTPS(url), saveFile, done, mustRetry);
        queue.Add(download);
        return download;
    }

    /// <summary>
    /// Downloads files one after the other into one folder, until one fails. The callback gets whether one failed, a summary and the total size.
    /// </summary>
    public void DownloadBunchOfFiles(string key, IReadOnlyList<string> urls, string saveFolder, Action<bool, string, long>? done)
    {
        var files = new JsonArray();
        var total = 0L;
        if (urls.Count > 0) Next(0);
        else done?.Invoke(false, new JsonObject { [key] = files }.ToJsonString(), 0);

        void Next(int index)
        {
            var name = Path.GetFileName(urls[index][(urls[index].LastIndexOf('/') + 1)..]);
            DownloadFile(name, urls[index], Path.Combine(saveFolder, name), (failed, _, size) =>
            {
                files.Add((JsonNode)new JsonObject { ["filename"] = name, ["fileSize"] = size, ["bDownloadFailed"] = failed });
                if (size > 0) total += size;
                if (!failed && index + 1 < urls.Count) Next(index + 1);
                else done?.Invoke(failed, new JsonObject { [key] = files }.ToJsonString(), total);
            });
        }
    }

    /// <summary>Asks whether an address can be reached. One question at a time; others are ignored.</summary>
    public void MakePingTest(string address, Action<bool> done) => m_kNetworkPingTester ??= new(address, done);

    private void UpdateDownloads()
    {
        if (m_kDownloadFilesThreads.Count == 0) return;
        exchange ??= new HttpExchange(config, () => m_kProxy);
        foreach (var queue in m_kDownloadFilesThreads.Values.ToArray()) queue.Update(exchange, Clock);
    }

    private void ResetDownloads()
    {
        foreach (var queue in m_kDownloadFilesThreads.Values.ToArray()) queue.Reset();
    }
}
