using Stonewake.Game.Platform.Ads;

namespace Stonewake.Game.Flow;

/// <summary>Between the login and the player's state: newer content, the server's customisations, and the services that want to know them.</summary>
public sealed partial class ManagerGameFlow
{
    private sealed class CustomizerDelegate(ManagerGameFlow flow) : CustomizerListener
    {
        public override void onCustomizationFinished() => flow.initializeAPIs();
        public override void onCustomizationChangedFiles(IReadOnlyCollection<string> files) => GameContentManager.Instance.addFilesToReload(files);
        public override void onCustomizerPopupAccepted() => flow.addActionTransaction(null);
        public override void onPopupIsPrepared(CustomiserPopupConfig popup) => ManagerEvents.getThis().setPopupConfig();
        public override void onTimeToEndReceived(long seconds) => ManagerEvents.getThis().setTimeToEnd(seconds);
        public override void onTimeToNextReceived(long seconds) => ManagerEvents.getThis().setTimeToNext(seconds);
        public override void onCustomizerApplies() => ManagerEvents.getThis().callCustomizerNeeded();
    }

    private sealed class ContentDeltasListener : ContentDeltaListener
    {
        public override void onContentDeltaAllDownloaded(bool wasSuccessful, long downloadedSize)
        {
            TrackingStatesManager.Instance.TrackCustomPlayerContentDownload(
                wasSuccessful ? TrackingStatesManager.eDownloadStatus.Completed : TrackingStatesManager.eDownloadStatus.Fail, (int)downloadedSize);
            LoadingFunnelManager.Instance.send(LoadingFunnelManager.eSteps.E_DELTA_END_AND_RELOAD_CONTENT_START);
            CustomizerManager.SharedInstance.GetCustomizationsFromServer();
        }
    }

    /// <summary>A week. Whoever has played longer is not reminded to connect an account.</summary>
    private const double SecondsOfNewPlayers = 7 * 24 * 3600;

    private const int CrashCode = 405;

    public bool APIsInitialized { get; private set; }

    /// <summary>What a screen has collected, for the popup that shows it.</summary>
    public TRewardPack? sTempRewardPack { get; set; }

    public static bool NeedsToShowPopupByGlobalPlayerTime() =>
        ServerManager.SharedInstance.GetServerAuthBConfig() is { } config && config.Has("totalTimePlayedSeconds")
            && config.Number("totalTimePlayedSeconds") < SecondsOfNewPlayers;

    private void ListenToContent()
    {
        ContentDeltaManager.SharedInstance.Initialise(combinedData: true, useAssetBundlesFormat: false, platform: "");
        ContentDeltaManager.SharedInstance.AddListener(new ContentDeltasListener());
        CustomizerManager.SharedInstance.SetListener(new CustomizerDelegate(this));
        GDPRManager.SharedInstance.MayRecordChanged += Record;
        GameContentManager.Instance.Reloaded += () =>
        {
            // Each login asks for both by itself.
            if (!IsLogged) return;
            this.addActionRNGPrevisualize(null);
            ExclusiveStonesManager.Instance.reloadNextRewards();
        };
    }

    /// <summary>Runs after every login and every reload of the content.</summary>
    private void initializeAPIs()
    {
        if (ReloadingContent)
        {
            PopupDialogSystemMessage.TakeBack(PopupDialogSystemMessage.eType.E_CONTENT_RELOAD);
            Record();
        }
        else
        {
            LoadingFunnelManager.Instance.send(LoadingFunnelManager.eSteps.E_CUSTOMIZER_END);
            Record();
            LoadingFunnelManager.Instance.send(LoadingFunnelManager.eSteps.E_3RD_PARTY_APIS_END);
        }
        GameContentManager.Instance.reloadContent();
        if (ReloadingContent)
        {
            // A new day has other errands and offers.
            MissionsManager.Instance.checkNewContent();
            if (ScreenCityBuilding.Open.Exists(out var town)) town.refreshTriggeredOffers(showPopup: true);
        }
        if (!APIsInitialized) MarketingManager.SharedInstance.Initialise([]);
        // The platform may have told it long ago.
        if (GameSessionManager.SharedInstance.GetDeviceMarketingID().Length == 0)
            GameSessionManager.OnGetGameCenterMarketingID(new JsonObject { ["marketingID"] = "NotAvailable" });
        mLoginStatus = eLoginStatus.E_WAITING_MKT_ID;
        TrackingStatesManager.Instance.TrackABTest();
        GDPRManager.SharedInstance.SetGDPRFeatureEnabled(ServerSettings.Flag("gdprEnabled"));
        GDPRManager.SharedInstance.Initialise();
        APIsInitialized = true;
    }

    /// <summary>With the player's yes everything is recorded from here on. With a no nothing is left of it.</summary>
    private static void Record()
    {
        if (!GDPRManager.MayRecord) TrackingStatesManager.Instance.forget();
        else if (GameSessionManager.SharedInstance.IsLogged())
        {
            var config = TrackingStatesManager.GetGameTrackingConfig(ZephraSettings.Current, out var sendsLogs);
            TrackingManager.SharedInstance.Initialise(config, bAvoidToSendLogsToServer: !sendsLogs, checkMaxFileSize: false);
            TrackingStatesManager.TrackingSessionCanStart = true;
            TrackingStatesManager.Instance.TrackStartSessionEvent();
            if (ManagerVEXO.IsWanted) ManagerVEXO.getThis().Initialize();
        }
    }

    /// <summary>The server decides whether it wants to hear of errors, and whether the game may go on after one.</summary>
    /// <param name="error">Its "message" and its "stackTrace".</param>
    public void sendExceptionErrorToServer(JsonObject error)
    {
        if (!ServerManager.SharedInstance.GetServerConfig().m_bUseMessagingTracking) return;
        if (GDPRManager.MayRecord && ServerSettings.Flag("sendCrashReport"))
        {
            ExceptionManager.SharedInstance.AddMessage(error, isResponseFromServer: false, null);
            ExceptionManager.SharedInstance.AddCrashMessage(error);
            ExceptionManager.SharedInstance.FlushToServer(CrashCode);
        }
        if (ServerSettings.Flag("exitOnCrash"))
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_EXCEPTION, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }

    private static JsonObject? ServerSettings => ServerManager.SharedInstance.GetServerAuthBConfig().Members("config");

    private void __updateLoginStatus()
    {
        if (!IsWaitingForMktId || GameSessionManager.SharedInstance.GetDeviceMarketingID().Length == 0) return;
        mLoginStatus = eLoginStatus.E_LOGGED;
        ReloadingContent = false;
        ManagerEvents.getThis().askPopup();
        this.addActionRNGPrevisualize(null);
    }
}
