namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Files that are downloaded together, and what the player has said about them.</summary>
public sealed class CatalogGroup
{
    internal const string Folder = CatalogEntryStatus.Manifests + "/Groups";

    private readonly Disk disk;
    private readonly IReadOnlyList<CatalogGroup> linked;

    /// <param name="linked">What the player says about this group holds for these, too.</param>
    internal CatalogGroup(string id, IReadOnlyList<string> entryIds, Disk disk, params IReadOnlyList<CatalogGroup> linked)
    {
        (Id, EntryIds, this.disk, this.linked) = (id, entryIds, disk, linked);
        if (disk.File_ReadJSON(FilePath) is not { } stored) return;
        (PermissionRequested, PermissionOverCarrierGranted) = (stored.Int("pr") > 0, stored.Int("pg") > 0);
        // Groups that are new since then take it over, the others keep their own answer.
        foreach (var group in linked.Where(static group => !group.PermissionRequested)) group.SetPermissions(PermissionRequested, PermissionOverCarrierGranted);
    }

    public string Id { get; }
    public IReadOnlyList<string> EntryIds { get; }

    /// <summary>Below the player's folder. Names come from outside and must not lead out of it.</summary>
    internal string FilePath => FileUtils.GetDeviceStoragePath($"{Folder}/{Uri.EscapeDataString(Id)}");

    /// <summary>Smaller ones come first.</summary>
    public int Priority { get; set; } = 100;

    /// <summary>The player was asked.</summary>
    public bool PermissionRequested { get; private set; }

    /// <summary>The player allows it over the network of a phone company too.</summary>
    public bool PermissionOverCarrierGranted { get; private set; }

    public void SetPermissions(bool requested, bool overCarrier)
    {
        foreach (var group in linked) group.SetPermissions(requested, overCarrier);
        if ((requested, overCarrier) == (PermissionRequested, PermissionOverCarrierGranted)) return;
        (PermissionRequested, PermissionOverCarrierGranted) = (requested, overCarrier);
        disk.File_WriteJSON(FilePath, new JsonObject { ["pr"] = requested ? 1 : 0, ["pg"] = overCarrier ? 1 : 0 });
    }
}
