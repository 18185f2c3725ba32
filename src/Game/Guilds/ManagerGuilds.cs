using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;

namespace Stonewake.Game.Guilds;

/// <summary>The player's guild: what is known of it, and the one way on which it is asked and changed.</summary>
public sealed partial class ManagerGuilds : Component
{
    /// <summary>Why something in a guild is not possible.</summary>
    public enum eError
    {
        E_GUILD_INVALID_CONFIG, E_GUILD_NAME_CONFLICT, E_GUILD_NOT_EXISTS, E_GUILD_NOT_EMPTY, E_GUILD_ANY_SUGGESTION, E_GUILD_FULL, E_GUILD_LOCKED,
        E_GUILD_TOO_MANY_REQUESTS, E_GUILD_CHANGED, E_USER_NOT_LOGGED, E_USER_ALREADY_IN_GUILD, E_USER_UNAUTHORIZED, E_USER_HAS_NO_GUILD, E_USER_NOT_FOUND,
        E_USER_NOT_ACCEPTED, E_USER_INCORRECT_TIME, E_MEMBER_NOT_IN_USER_GUILD, E_MEMBER_NOT_FOUND, E_REQUESTS_NOT_FOUND, E_GUILD_ACTION_FORBIDDEN,
        E_SERVICE_UNAVAILABLE, E_GUILD_CONDITIONS_CHANGED, E_409_CONFLICT, E_412_PRECONDITION_FAILED, E_406_NOT_ACCEPTABLE, E_405_METHOD_NOT_ALLOWED,
        E_410_GONE, E_417_EXPECTATION_FAILED, E_425_NOT_IN_GUILD, E_401_UNAUTHORIZED, E_429_TOO_MANY_REQUESTS,
    }

    public enum eStatus { E_NOT_INITIALIZED, E_CREATED, E_INITIALIZING, E_INITIALIZED }

    public enum eUserRoleType { LEADER, ADMIN, MEMBER }

    /// <summary>Seconds until a service that could not be reached is tried again.</summary>
    private const double Pause = 10;

    private eStatus mStatus = eStatus.E_CREATED;
    private string mUserGuildId = "";
    private double mNextTry, mLastTimeVersioningWasCalled;

    public static ManagerGuilds getThis() => GameContext.Manager<ManagerGuilds>("ManagerGuilds");

    public bool IsInitialized => mStatus == eStatus.E_INITIALIZED;

    /// <summary>Nobody has said yet whether the player has a guild.</summary>
    public bool MayBecomeKnown => mStatus is eStatus.E_CREATED or eStatus.E_INITIALIZING;

    /// <summary>Empty without a guild.</summary>
    public string UserGuildId => IsInitialized ? mUserGuildId : "";

    /// <summary>The same, known since the login.</summary>
    public string UniverseGuildId { get; set; } = "";

    public GuildsManager.Guild? Guild => getGuild(UserGuildId);

    /// <summary>The player no longer belongs to his guild and has not been told yet.</summary>
    public bool Kicked { get; private set; }

    /// <summary>False while the guild service does not answer.</summary>
    public bool ServiceIsAvailable { get; private set; } = true;

    /// <summary>The next guild's level is no rise of this one.</summary>
    public void kicked() => (Kicked, PersistenceManager.Instance.LastGuildLevel) = (true, -1);

    /// <summary>The player has read it.</summary>
    public void kickedUsed()
    {
        Kicked = false;
        ManagerGameFlow.getThis().addActionGuildAcknowledge();
    }

    public void onServiceUnaVailable()
    {
        var tells = ServiceIsAvailable && ScreenManager.Instance.exists("Guilds");
        ServiceIsAvailable = false;
        if (tells && UIUtils.showGuildConfirmationPopup("TID_POPUP_GUILD_MAINTENANCE_MODE",
            "TID_POPUP_GUILD_MAINTENANCE_MODE_DESC", "UI/Assets/Icons/cross-red", null, null).Exists(out var notice))
            notice.Get<PopupDialogGuildsConfirmation>()!.setButtonCallback(null, null, "TID_OK");
    }

    /// <summary>A new login asks everything anew.</summary>
    public void reset()
    {
        __setGuild("");
        mPendingActions.Clear();
        (mUnderWay, mFollowUps, mLocks, mScreenLogin) = (null, -1, 0, null);
        (mStatus, ServiceIsAvailable, mNextTry) = (eStatus.E_CREATED, true, 0);
        mCalls.Clear();
        mCallsAfterUpdating.Clear();
        UpdatingBackgroundInfo = Kicked = false;
        mFarewell?.Stop();
        mCallToStatusRoutine?.Stop();
        FeedbackTexts.Clear();
    }

    protected override void OnFrame()
    {
        if (mStatus == eStatus.E_CREATED) Begin();
        else if (IsInitialized)
        {
            if (ScreenManager.Instance.exists("Guilds") || ScreenManager.Instance.exists("CityBuilding")) Update(false);
            __checkSlots();
            Poll();
        }
    }

    private void Begin()
    {
        if (!ManagerLogin.getThis().Finished || !ManagerGameFlow.getThis().IsLogged || World.Current.Clock.RealTime < mNextTry) return;
        if (!ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Flag("guildsEnabled", true))
        {
            mStatus = eStatus.E_NOT_INITIALIZED;
            return;
        }
        mStatus = eStatus.E_INITIALIZING;
        __getSettings();
        __getQuests();
        __getGuildDetailsAndInitialize();
        __addActionType(E_NONE, done =>
        {
            mInitializedTime = TimeUtils.NowServerDouble;
            (mStatus, mNextTry) = (ServiceIsAvailable ? eStatus.E_INITIALIZED : eStatus.E_CREATED, World.Current.Clock.RealTime + Pause);
            done(null);
            handleGuildChangeState();
        });
    }

    /// <summary>Others change the guild, too, and answer letters. A hall that was closed may be open again.</summary>
    private void Poll()
    {
        var (now, period) = (World.Current.Clock.RealTime,
            ServiceIsAvailable ? ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Int("secondsBetweenGuildVersioning") : Pause);
        if (period <= 0 || now - mLastTimeVersioningWasCalled < period || !IsIdle || ScreenManager.Instance.exists("UI")) return;
        mLastTimeVersioningWasCalled = now;
        if (mUserGuildId.Length > 0) __questVersioning(false);
        else __getUserRequests();
    }

    private void __setGuild(string id)
    {
        // The login may have told another one.
        UniverseGuildId = id;
        PersistenceManager.Instance.trackingGuildId = int.TryParse(id, out var number) ? number : -1;
        if (id == mUserGuildId) return;
        mUserGuildId = id;
        mVersioning.Clear();
        mVersioningMissions.Clear();
        FeedbackTexts.Clear();
        GuildRequests.Clear();
        // Whoever belongs to a guild waits for no answer, however he has learned of it.
        UserRequests.Clear();
        ForgetQuests();
        if (id.Length == 0) RaidsManager.Instance.removeRaidInstances();
        else Kicked = false;
    }

    private void __dropGuild()
    {
        var had = mUserGuildId.Length > 0;
        __setGuild("");
        if (!had) return;
        kicked();
        handleKick();
    }

    /// <summary>Nothing of the guild stays open, unless the player still reads why.</summary>
    internal static void handleKick()
    {
        if (PopupManager.Instance.exists("GuildQuestDetail"))
        {
            if (!PopupManager.Instance.exists("DialogGuildConfirmation")) PopupGuildQuestDetail.closeAllGuilds();
        }
        else
            foreach (var popup in new[] { "GuildQuestShop", "GuildShopPurchaseDetail", "GuildPotions" })
                if (PopupManager.Instance.get<IPopup>(popup).Exists(out var open)) open.forceClose();
        handleGuildChangeState();
    }
}
