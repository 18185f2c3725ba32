namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Files that are downloaded together, and what the player has said about them.</summary>
public sealed class CatalogGroup
{
    private readonly string path;

    internal CatalogGroup(string id, IReadOnlyList<string> entryIds)
    {
        (Id, EntryIds) = (id, entryIds);
        path = $"{Manager.Folder}/Groups/{id}";
        var stored = JsonReading.Parse(FileUtils.ReadText(path));
        (PermissionRequested, PermissionOverCarrierGranted) = (stored.Int("pr") > 0, stored.Int("pg") > 0);
    }

    public string Id { get; }
    public IReadOnlyList<string> EntryIds { get; }

    /// <summary>Smaller ones come first.</summary>
    public int Priority { get; set; } = 100;

    /// <summary>The player was asked.</summary>
    public bool PermissionRequested { get; private set; }

    /// <summary>The player allows it over the network of a phone company too.</summary>
    public bool PermissionOverCarrierGranted { get; private set; }

    public void SetPermissions(bool requested, bool overCarrier)
    {
        if ((requested, overCarrier) == (PermissionRequested, PermissionOverCarrierGranted)) return;
        (PermissionRequested, PermissionOverCarrierGranted) = (requested, overCarrier);
        FileUtils.WriteText(path, new JsonObject { ["pr"] = requested ? 1 : 0, ["pg"] = overCarrier ? 1 : 0 }.ToJsonString());
    }
}
