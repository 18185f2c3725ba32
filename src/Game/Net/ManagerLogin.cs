namespace Stonewake.Game.Net;

/// <summary>Leads from the splash screen to a player who is logged in and whose whole state has arrived.</summary>
public sealed class ManagerLogin : Component
{
    private const string ENDPOINT_IAP_PENDING = "/api/iap/processPending";
    private const double c_fSplashScreenWaitingTime = 0.8;

    /// <summary>They belong together: at the next login a player who has finished some of them counts as knowing the rest.</summary>
    private static readonly string[] GlyphLessons =
        ["triggered_tuto_runes_presentation", "triggered_tuto_runes", "triggered_tuto_goto_runes_menu_2", "triggered_tuto_runes_upgrade"];

    public enum eStartState
    {
        E_IDLE, E_WAITING_FOR_SPLASH_SCREEN, E_LOGIN, E_PLATFORM_INITIALIZE, E_WAIT_CONTENT_LOADED, E_ACTIONS, E_WAIT_GDPR, E_POPUPS, E_INIT_GDPR, E_DONE,
    }

    /// <summary>An answer that failed counts too: without it the login would wait for ever.</summary>
    private sealed class GDPRListener(ManagerLogin login) : GDPRManager.GDPRListenerBase
    {
        public override void onGDPRInfoReceivedFromServer(string userCountryByIP, int countryAgeRestriction, bool countryConsentRequired) =>
            login.mGDPRInitialized = true;

        public override void onGDPRInfoResponseError(int errorCode) => login.mGDPRInitialized = true;
    }

    private double splashUntil;
    private bool mGDPRInitialized;
    private DateTime? mLoginTime;

    private static LoadingFunnelManager Funnel => LoadingFunnelManager.Instance;

    public static ManagerLogin getThis() => GameContext.Manager<ManagerLogin>("ManagerLogin");

    public eStartState StartState { get; private set; }
    public float Progress => (float)StartState / (float)eStartState.E_DONE;
    public bool Finished => StartState == eStartState.E_DONE;

    /// <summary>Seconds since 1970, or -1 before the login.</summary>
    public double LoginTime => mLoginTime is { } time ? (time - DateTime.UnixEpoch).TotalSeconds : -1;
    public double TimeSInceLoginTime => mLoginTime is { } time ? (World.Current.Clock.UtcNow - time).TotalSeconds : 0;

    /// <summary>Begins the login when the splash screen has been seen.</summary>
    public void init()
    {
        StartState = eStartState.E_WAITING_FOR_SPLASH_SCREEN;
        splashUntil = World.Current.Clock.RealTime + c_fSplashScreenWaitingTime;
    }

    public void RequestSeasonData() => ServerManager.SharedInstance.Ask(ENDPOINT_IAP_PENDING, null, [200, 500], static (_, _) => { });

    protected override void OnCreated() => GDPRManager.SharedInstance.AddListener(new GDPRListener(this));

    protected override void OnFrame()
    {
        if (StartState is eStartState.E_IDLE or eStartState.E_DONE || !IsReady()) return;
        var state = StartState;
        Work();
        // A reset in the middle of the work begins the sequence anew.
        if (StartState == state) StartState++;
    }

    private bool IsReady()
    {
        var flow = ManagerGameFlow.getThis();
        return StartState switch
        {
            eStartState.E_WAITING_FOR_SPLASH_SCREEN => ScreenManager.Instance.exists("Splash") && World.Current.Clock.RealTime >= splashUntil,
            eStartState.E_PLATFORM_INITIALIZE => flow.IsWaitingForMktId || flow.IsLogged,
            eStartState.E_WAIT_CONTENT_LOADED => flow.IsLogged,
            eStartState.E_WAIT_GDPR => flow.finishedPendingActions() && !PopupManager.Instance.exists("DialogSystemMessage") && mGDPRInitialized,
            eStartState.E_POPUPS => flow.CanChangeState,
            eStartState.E_INIT_GDPR => PersistenceManager.Instance.AcceptedLegal,
            _ => true,
        };
    }

    private void Work()
    {
        switch (StartState)
        {
            case eStartState.E_WAITING_FOR_SPLASH_SCREEN:
                GameContentManager.Instance.initializeContent();
                break;
            case eStartState.E_LOGIN:
                Funnel.send(LoadingFunnelManager.eSteps.E_GAME_START_AND_LOGIN_START);
                ManagerGameFlow.CanDim = false;
                ManagerGameFlow.getThis().addActionLogin();
                break;
            case eStartState.E_PLATFORM_INITIALIZE:
                GameManager.initializeGameCenterManager();
                RequestSeasonData();
                mLoginTime = World.Current.Clock.UtcNow;
                break;
            case eStartState.E_ACTIONS:
                AskForState(ManagerGameFlow.getThis());
                break;
            case eStartState.E_WAIT_GDPR:
                ManagerGameFlow.CanDim = true;
                // Whoever has looked elsewhere since before the login is reminded, too. Only now all is known that he has.
                GameNotificationsManager.Instance.translate();
                break;
            case eStartState.E_POPUPS:
                GDPRManager.SharedInstance.PresumeConsent();
                Funnel.decide();
                if (!PersistenceManager.Instance.AcceptedLegal) ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_LEGAL_TERMS);
                break;
            case eStartState.E_INIT_GDPR:
                GDPRManager.SharedInstance.ProceedWithGDPRDependantAPIs();
                __checkTutorial();
                ManagerLiveEvents.getThis().askEvents();
                break;
        }
    }

    /// <summary>All in one frame, so that they leave in one batch.</summary>
    private static void AskForState(ManagerGameFlow flow)
    {
        GameManager.LaunchSocialPlatformLogin();
        flow.addActionProfileLocation(DeviceUtilsManager.SharedInstance.GetDeviceCountryCode(),
            static () => Funnel.send(LoadingFunnelManager.eSteps.E_COUNTRY_END));
        flow.addActionProfileLanguage(TranslationsManager.Instance.ISO.ToString());
        flow.addActionTimeSync(false);
        flow.addActionUniverse(static () =>
        {
            Funnel.send(LoadingFunnelManager.eSteps.E_UNIVERSE_END_AND_TRANSACTION_START);
            InboxManager.Instance.Timer.needCallInbox();
        });
        flow.addActionBubblesStatus();
        // The start ends when both questions are answered.
        var unanswered = 2;
        flow.addActionTransaction(() =>
        {
            Funnel.send(LoadingFunnelManager.eSteps.E_TRANSACTION_END_AND_TRACKING_START);
            Finish();
        });
        flow.addActionValuesTrackingGet(Finish);
        ManagerGuilds.getThis().askForConfig();
        flow.addActionAfkRewardsStatus();
        flow.addActionMagicalShopGet(null, false);
        flow.addActionPVPInfo(flow.initCustomerSupport, blocking: false);
        flow.addActionWikiVoteGetAll(null, false);
        flow.addActionWikiGetAll(null, false);
        flow.addActionRaidRewardAttempt();
        ExclusiveStonesManager.Instance.reloadNextRewards();
        ManagerBattleLogCache.getThis().forceAsk();
        TowerOfEternityManager.Instance.askForLevels();
        TowerOfEternityManager.Instance.askForLeaderboard();
        BattlePassManager.Instance.SetDirty();
        LandExpeditionsManager.Instance.SetDirty();

        void Finish()
        {
            if (--unanswered == 0) Funnel.send(LoadingFunnelManager.eSteps.E_TRACKING_END_AND_FINISH);
        }
    }

    private static void __checkTutorial()
    {
        var missing = Array.FindAll(GlyphLessons, static lesson => !TutorialManager.Instance.IsGroupComplete(lesson));
        if (missing.Length == GlyphLessons.Length) return;
        foreach (var lesson in missing) TutorialManager.Instance.SetGroupComplete(lesson, sendToPersistence: false);
    }
}
