namespace Stonewake.Game.Assets.Downloadables;

/// <summary>One file that the server offers. It lies under its name only when all of it has come and its checksum was right;
/// until then a part waits to be continued.</summary>
public sealed class CatalogEntryStatus
{
    private long downloadedBytes;
    private volatile bool isAvailable;

    /// <param name="folder">Where downloads are kept. Each version of a file has a folder of its own.</param>
    public CatalogEntryStatus(string folder, string id, long crc, long size)
    {
        (Id, Crc, TotalBytes) = (id, crc, size);
        FilePath = Path.Combine(folder, Crc.ToString("x8"), id);
        IsAvailable = File.Exists(FilePath);
        downloadedBytes = isAvailable ? size : File.Exists(PartPath) ? new FileInfo(PartPath).Length : 0;
    }

    public string Id { get; }
    public long Crc { get; }
    public long TotalBytes { get; }
    public string FilePath { get; }
    public string PartPath => FilePath + ".part";

    public long DownloadedBytes { get => Interlocked.Read(ref downloadedBytes); internal set => Interlocked.Exchange(ref downloadedBytes, value); }

    public bool IsAvailable
    {
        get => isAvailable;
        internal set
        {
            isAvailable = value;
            HasBeenDownloadedBefore |= value;
        }
    }

    /// <summary>It was here once, and may have got lost.</summary>
    public bool HasBeenDownloadedBefore { get; private set; }

    /// <summary>Somebody waits for it.</summary>
    public bool IsRequested { get; internal set; }
    public Error? LatestError { get; internal set; }

    internal int Mismatches { get; set; }
    internal double RetryAt { get; set; }

    /// <summary>Somebody else may have deleted or changed the file.</summary>
    internal void CheckFile()
    {
        if (IsAvailable && new FileInfo(FilePath) is var file && (!file.Exists || file.Length != TotalBytes)) (IsAvailable, DownloadedBytes) = (false, 0);
    }
}
