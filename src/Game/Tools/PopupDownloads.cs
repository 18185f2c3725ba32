/*
 * Asks the server for its catalog, turns it into one download handle for all files, and shows that
 * handle's state each frame. The answer is left in a box that update looks into, and Offer then
 * sets up the handle; until that has happened the buttons for permission and fetching do nothing.
 * The chosen connection is written to the device itself, so the former one is kept and put back
 * when the popup is destroyed.
 */
using System.Runtime.CompilerServices;
using System.Text;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>Fetches the server's pictures ahead, over a connection of the developer's choice, and shows how the download does.</summary>
public sealed class PopupDownloads : PopupInGameEditor
{
    [Part("Connection")] private Dropdown connection = null!;
    [Part("Status")] private TextView status = null!;
    [Part("Progress")] private TextView progress = null!;

    /// <summary>
    /// Read once when the popup is made, so the number doesn't shrink while files arrive.
    /// </summary>
    private readonly string free = DeviceUtilsManager.GetDeviceFreeDiskSpaceFormatted();
    private NetworkReachability usual;
    private Handle? handle;

    /// <summary>Empty if it did not come.</summary>
    private StrongBox<byte[]?>? list;

    private static Manager Files => AssetBundlesManager.Instance.DownloadablesManager;

    public override void configure(string parameters)
    {
        base.configure(parameters);
        usual = World.Current.Device.Network;
        // Set before the handler is attached, so showing the present connection does not write it
        // back to the device.
        connection.Value = (int)usual;
        connection.Changed += static value => World.Current.Device.Network = (NetworkReachability)value;
        // The question may outlive the popup, so it must not hold it.
        var answer = list = new();
        GenericFileDownloaderManager.SharedInstance.downloadFile(ServerManager.SharedInstance.GetServerConfig()!.GetServerURLComplete(false)
            + "pictures/catalog.json",
            catalog => answer.Value = catalog ?? []);
    }

    public override void update()
    {
        base.update();
        // A null Value means that the answer is still awaited, an empty array that the download
        // failed; the callback turns null into an empty array to keep the two apart.
        if (list?.Value is { } catalog) Offer(catalog);
        if (handle is null) return;
        UIUtils.setText(status, handle.GetState() == Handle.DownloadState.ERROR ? $"ERROR {handle.GetError()}" : handle.GetState().ToString());
        UIUtils.setText(progress,
            $"{StringUtils.FormatFileSize(handle.GetDownloadedBytes(), 1)} of {StringUtils.FormatFileSize(handle.GetTotalBytes(), 1)}, {free} free");
    }

    private void Offer(byte[] catalog)
    {
        // Let go first, so that update offers the catalog once and not again in each frame, even
        // when it was empty.
        list = null;
        if (catalog.Length == 0)
        {
            setAction("The server's list did not come");
            return;
        }
        // The manager gets the catalog before it is asked for the handle, which covers the files
        // named there.
        AddressablesManager.Instance.Initialize(JsonReading.Parse(Encoding.UTF8.GetString(catalog)));
        handle = AddressablesManager.Instance.CreateAllDownloadablesHandle();
    }

    protected override void OnDestroyed() => World.Current.Device.Network = usual;

    [Tap("Allow")] private void Allow() => handle?.SetPermissions(overCarrier: true);
    [Tap("Forbid")] private void Forbid() => handle?.SetPermissions(overCarrier: false);
    [Tap("Fetch")] private void Fetch() => handle?.Request();

    /// <summary>Cuts a file, which the next download repairs.</summary>
    [Tap("Spoil")]
    private void Spoil()
    {
        // Takes the first file that is available; with none, nothing is spoilt and no message
        // appears.
        if (Files.Groups.SelectMany(static group => group.EntryIds).FirstOrDefault(static id => Files.IsIdAvailable(id)) is not { } spoilt) return;
        File.WriteAllText(Files.Catalog_GetEntryStatus(spoilt)!.FilePath, "");
        // Called for the look at the disk, not for its answer, which is dropped: the file was
        // emptied behind the manager's back.
        Files.IsIdAvailable(spoilt, checkDisk: true);
        setAction(spoilt + " is damaged");
    }

    [Tap("Clear")] private void Clear() => Files.ClearCache();
}
