namespace Stonewake.Game.Platform;

/// <summary>Everything that the server has to offer is fetched ahead, or deleted again. The line is only there if it offers something.</summary>
public sealed class PopupSettingsItemTexturePack : SettingsSwitch
{
    private Handle? all;
    private PopupDownloading? shown;
    private bool isFetching;

    /// <summary>Asked for late: this line is built with its template, on any thread.</summary>
    private Handle Offered => all ??= AddressablesManager.Instance.CreateAllDownloadablesHandle();

    protected override bool Value
    {
        get => Offered.IsAvailable;
        set
        {
            if (!value) AssetBundlesManager.Instance.DownloadablesManager.ClearCache();
            else
            {
                Offered.SetPermissions(overCarrier: true);
                Offered.Request();
                (shown, isFetching) = (PopupManager.Instance.open<PopupDownloading>(), true);
            }
        }
    }

    public override void configure()
    {
        base.configure();
        Owner.SetActive(Offered.TotalBytes > 0);
    }

    protected override void OnFrame()
    {
        if (!isFetching || Offered.State == Handle.DownloadState.DOWNLOADING) return;
        if (shown.Exists()) shown.close();
        isFetching = false;
        if (Offered.State == Handle.DownloadState.ERROR) UIUtils.showFeedbackText("TID_SERVER_FEEDBACK_STILL_LOST");
        configure();
    }
}
