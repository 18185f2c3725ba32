namespace Stonewake.Game.Flow;

/// <summary>Between the login and the player's state: newer content, the server's customisations, and the services that want to know them.</summary>
public sealed partial class ManagerGameFlow
{
    private sealed class CustomizerDelegate(ManagerGameFlow flow) : CustomizerListener
    {
        public override void onCustomizationFinished() => flow.initializeAPIs();
        public override void onCustomizationChangedFiles(IReadOnlyCollection<string> files) => GameContentManager.Instance.addFilesToReload(files);
        public override void onCustomizerPopupAccepted() => flow.addActionTransaction(null);
    }

    /// <summary>A week. Whoever has played longer is not reminded to connect an account.</summary>
    private const double SecondsOfNewPlayers = 7 * 24 * 3600;

    public bool APIsInitialized { get; private set; }

    /// <summary>What a screen has collected, for the popup that shows it.</summary>
    public TRewardPack? sTempRewardPack { get; set; }

    public static bool NeedsToShowPopupByGlobalPlayerTime() =>
        ServerManager.SharedInstance.GetServerAuthBConfig() is { } config && config.Has("totalTimePlayedSeconds") && config.Number("totalTimePlayedSeconds") < SecondsOfNewPlayers;

    private void ListenToContent()
    {
        ContentDeltaManager.SharedInstance.onContentDeltaAllDownloaded += (_, _) => CustomizerManager.SharedInstance.GetCustomizationsFromServer();
        CustomizerManager.SharedInstance.SetListener(new CustomizerDelegate(this));
        GameContentManager.Instance.Reloaded += () =>
        {
            // The login asks for both itself.
            if (!APIsInitialized) return;
            this.addActionRNGPrevisualize(null);
            ExclusiveStonesManager.Instance.reloadNextRewards();
        };
    }

    /// <summary>Runs after every login and every reload of the content.</summary>
    private void initializeAPIs()
    {
        GameContentManager.Instance.reloadContent();
        GameSessionManager.SharedInstance.OnGetGameCenterMarketingID(new JsonObject { ["marketingID"] = "NotAvailable" });
        mLoginStatus = eLoginStatus.E_WAITING_MKT_ID;
        GDPRManager.SharedInstance.SetGDPRFeatureEnabled(ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Flag("gdprEnabled"));
        GDPRManager.SharedInstance.Initialise();
        APIsInitialized = true;
    }

    private void __updateLoginStatus()
    {
        if (!IsWaitingForMktId || GameSessionManager.SharedInstance.GetDeviceMarketingID().Length == 0) return;
        mLoginStatus = eLoginStatus.E_LOGGED;
        this.addActionRNGPrevisualize(null);
    }
}
