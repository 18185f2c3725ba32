using Stonewake.Game.Assets.Downloadables;

namespace Stonewake.Game.Platform;

/// <summary>Everything that the server has to offer is fetched ahead, or deleted again. The line is only there if it offers something.</summary>
public sealed class PopupSettingsItemTexturePack : SettingsSwitch
{
    private readonly Handle offered = AddressablesManager.Instance.CreateAllDownloadablesHandle();
    private PopupDownloading? shown;
    private bool isFetching;

    protected override bool Value
    {
        get => offered.IsAvailable;
        set
        {
            if (!value) AssetBundlesManager.Instance.DownloadablesManager.ClearCache();
            else
            {
                offered.SetPermissions(overCarrier: true);
                offered.Request();
                (shown, isFetching) = (PopupManager.Instance.open<PopupDownloading>(), true);
            }
        }
    }

    public override void configure()
    {
        base.configure();
        Owner.SetActive(offered.TotalBytes > 0);
    }

    protected override void OnFrame()
    {
        if (!isFetching || offered.State == Handle.DownloadState.DOWNLOADING) return;
        if (shown.Exists()) shown.close();
        isFetching = false;
        if (offered.State == Handle.DownloadState.ERROR) UIUtils.showFeedbackText("TID_SERVER_FEEDBACK_STILL_LOST");
        configure();
    }
}
