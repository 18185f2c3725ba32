namespace Stonewake.Game.Assets.Downloadables;

/// <summary>What a screen holds to show and steer the download of some files. It computes every answer when it is asked.</summary>
public sealed class Handle(Manager manager, IReadOnlyCollection<CatalogGroup> groups)
{
    public enum EError { NO_WIFI, NO_CONNECTION, STORAGE, STORAGE_PERMISSION, AUTOMATIC_DOWNLOAD_DISABLED, AUTOMATIC_DOWNLOAD_NOT_ALLOWED, UNKNOWN, NONE }

    public enum DownloadState { NOT_STARTED, DOWNLOADING, SUCCESSFUL, ERROR }

    private readonly CatalogEntryStatus[] entries =
        [.. groups.SelectMany(group => group.EntryIds).Distinct().Select(manager.Catalog_GetEntryStatus).OfType<CatalogEntryStatus>()];

    public bool IsAvailable => Array.TrueForAll(entries, entry => entry.IsAvailable);
    public long DownloadedBytes => entries.Sum(entry => entry.DownloadedBytes);
    public long TotalBytes => entries.Sum(entry => entry.TotalBytes);
    public float Progress => IsAvailable ? 1 : TotalBytes == 0 ? 0 : Math.Clamp(DownloadedBytes / (float)TotalBytes, 0, 1);
    public float Speed => IsDownloading ? manager.Speed : 0;

    /// <summary>The player must be asked first.</summary>
    public bool NeedsToRequestPermission => !IsAvailable && groups.Any(group => !group.PermissionRequested);
    public bool IsPermissionGranted => !NeedsToRequestPermission && groups.All(group => group.PermissionOverCarrierGranted);

    public DownloadState State =>
        IsAvailable ? DownloadState.SUCCESSFUL : NeedsToRequestPermission ? DownloadState.NOT_STARTED : GetError() == EError.NONE ? DownloadState.DOWNLOADING : DownloadState.ERROR;

    private bool IsDownloading => Array.Exists(entries, entry => manager.IsDownloading(entry.Id));

    public void SetPermissions(bool overCarrier)
    {
        foreach (var group in groups) group.SetPermissions(requested: true, overCarrier);
    }

    public void Request()
    {
        foreach (var entry in entries) manager.RequestId(entry.Id);
    }

    public EError GetError() => IsAvailable ? EError.NONE : Fault() switch
    {
        Error.EType.None => EError.NONE,
        Error.EType.Disk_UnauthorizedAccess => EError.STORAGE_PERMISSION,
        Error.EType.Disk_IOException => EError.STORAGE,
        Error.EType.Network_No_Reachability => EError.NO_CONNECTION,
        Error.EType.Network_Unauthorized_Reachability => EError.NO_WIFI,
        _ => EError.UNKNOWN,
    };

    private Error.EType Fault()
    {
        var missing = Array.FindAll(entries, entry => !entry.IsAvailable);
        if (missing.Select(entry => manager.Refusal(entry.Id)).FirstOrDefault(refusal => refusal is not null) is { } reason) return reason.Type;
        if (IsDownloading || missing.Any(entry => entry.IsRequested)) return Error.EType.None;
        if (missing.Select(entry => entry.LatestError).FirstOrDefault(error => error is not null) is { } last) return last.Type;
        return manager.IsAutomaticDownloaderEnabled ? Error.EType.None : Error.EType.Internal_Automatic_Download_Disabled;
    }
}
