namespace Stonewake.Game.Assets.Downloadables;

/// <summary>One file that the server offers. It lies under its name only when all of it has come and its checksum was right;
/// until then a part waits to be continued.</summary>
public sealed class CatalogEntryStatus
{
    internal const string Manifests = Manager.Folder + "/Metadata";

    private readonly Disk disk;
    private long downloadedBytes;
    private volatile bool isAvailable;

    /// <param name="folder">Where downloads are kept. Each version of a file has a folder of its own.</param>
    internal CatalogEntryStatus(string folder, string id, long crc, long size, Disk disk)
    {
        (Id, Crc, TotalBytes, this.disk) = (id, crc, size, disk);
        FilePath = Path.Combine(folder, Crc.ToString("x8"), id);
        IsAvailable = disk.SizeOf(FilePath) == size;
        downloadedBytes = isAvailable ? size : Math.Max(0, disk.SizeOf(PartPath) ?? 0);
        if (disk.File_ReadJSON(ManifestPath) is { } known && (known.Long("crc32"), known.Long("size")) == (crc, size))
            DownloadedTimes = known.Int("t");
    }

    public string Id { get; }
    public long Crc { get; }
    public long TotalBytes { get; }
    public string FilePath { get; }
    public string PartPath => FilePath + ".part";
    internal string ManifestPath => FileUtils.GetDeviceStoragePath($"{Manifests}/{Uri.EscapeDataString(Id)}");

    public long DownloadedBytes { get => Interlocked.Read(ref downloadedBytes); internal set => Interlocked.Exchange(ref downloadedBytes, value); }

    public bool IsAvailable { get => isAvailable; internal set => isAvailable = value; }

    /// <summary>How often this version of the file has come.</summary>
    public int DownloadedTimes { get; private set; }

    /// <summary>It was here once, and may have got lost.</summary>
    public bool HasBeenDownloadedBefore => DownloadedTimes > 0;

    /// <summary>Somebody waits for it.</summary>
    public bool IsRequestRunning { get; internal set; }
    public Error? LatestError { get; internal set; }

    internal int Mismatches { get; set; }
    internal double RetryAt { get; set; }

    /// <summary>Until then nobody is told again that there is no network for it.</summary>
    internal double MissedUntil { get; set; }

    internal void CountDownload()
    {
        DownloadedTimes++;
        disk.File_WriteJSON(ManifestPath, new JsonObject { ["crc32"] = Crc, ["size"] = TotalBytes, ["t"] = DownloadedTimes, ["v"] = 1 });
    }

    /// <summary>Somebody else may have deleted or changed the file.</summary>
    internal void CheckFile()
    {
        if (IsAvailable && disk.SizeOf(FilePath) is { } size && size != TotalBytes) (IsAvailable, DownloadedBytes) = (false, 0);
    }
}
