/*
 * Sums up a set of catalog entries as one download: whether it is complete, its bytes, speed,
 * permission and most telling error. The entries are gathered once from the groups and can be
 * added to later, while their state is read afresh from the status objects and the manager. Sizes
 * and errors come from the entries, permissions from the groups. Loading itself is left to the
 * manager, to which Request hands the ids.
 */
namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Follows the files of some groups. It computes every answer when it is asked.</summary>
public sealed class ProductionHandle(Manager manager, IReadOnlyCollection<CatalogGroup> groups) : Handle
{
    /// <summary>Of several errors the player is told the one that he can do most about.</summary>
    private static readonly Error.EType[] Severity =
    [
        Error.EType.Network_Unauthorized_Reachability, Error.EType.Network_No_Reachability, Error.EType.Disk_IOException, Error.EType.Disk_UnauthorizedAccess
    ];

    /// <summary>
    /// Distinct keeps a file that several groups share from being counted twice. Ids for which the
    /// manager has no status are dropped, and a handle left without entries counts as available
    /// with 0 bytes.
    /// </summary>
    private readonly List<CatalogEntryStatus> entries =
        [.. groups.SelectMany(group => group.EntryIds).Distinct().Select(manager.Catalog_GetEntryStatus).OfType<CatalogEntryStatus>()];

    public override bool IsAvailable => entries.TrueForAll(static entry => entry.IsAvailable);
    public override long GetDownloadedBytes() => entries.Sum(entry => entry.DownloadedBytes);
    public override long GetTotalBytes() => entries.Sum(entry => entry.TotalBytes);
    public override float GetSpeed() => IsDownloading ? manager.GetSpeed() : 0;

    public override bool NeedsToRequestPermission => !IsAvailable && groups.Any(group => !manager.Groups_GetIsPermissionRequested(group));
    public override bool GetIsPermissionGranted() => !NeedsToRequestPermission && groups.All(manager.Groups_GetIsPermissionGranted);

    private bool IsDownloading => manager.IsAnyIdBeingDownloaded(entries.Select(static entry => entry.Id));

    public override void SetPermissions(bool overCarrier)
    {
        foreach (var group in groups) group.SetPermissions(requested: true, overCarrier);
    }

    public override void Request() => manager.RequestIdList(entries.Select(static entry => entry.Id));

    /// <summary>
    /// Except leaves out entries already followed, which would otherwise be summed twice. The
    /// groups stay as they were, so permissions take no account of what is added here.
    /// </summary>
    public override void AddDownloadableIds(IEnumerable<string> downloadableIds) =>
        entries.AddRange([.. downloadableIds.Distinct().Select(manager.Catalog_GetEntryStatus).OfType<CatalogEntryStatus>().Except(entries)]);

    public override EError GetError() => ErrorTypeToEError(GetErrorType());
    public override Error.EType GetErrorType() => IsAvailable ? Error.EType.None : Fault();

    /// <summary>
    /// The order matters: a refusal by the present connection outranks a running download, and a
    /// running download hides errors left from earlier attempts.
    /// </summary>
    private Error.EType Fault()
    {
        var missing = entries.FindAll(static entry => !entry.IsAvailable);
        if (missing.Select(entry => manager.GetErrorTypeIfDownloadWithCurrentConnection(entry.Id)).FirstOrDefault(refusal => refusal is not null) is { } reason) return reason.Type;
        if (IsDownloading || missing.Any(entry => entry.IsRequestRunning)) return Error.EType.None;
        // IndexOf gives -1 for a type that is not in Severity; as uint that becomes 4294967295, so
        // unlisted errors come last instead of first.
        if (missing.Select(static entry => entry.LatestError).OfType<Error>().MinBy(static error => (uint)Array.IndexOf(Severity, error.Type)) is { } worst)
            return worst.Type;
        return manager.IsAutomaticDownloaderEnabled ? Error.EType.None : Error.EType.Internal_Automatic_Download_Disabled;
    }
}
