using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds;

/// <summary>
/// Asks one thing after the other. Whoever asked is told once, with the outcome of his
/// own request, when everything that had to be looked up again because of it is there.
/// </summary>
public sealed partial class ManagerGuilds
{
    public enum eActionType
    {
        E_GUILD_CREATE, E_GUILD_EDIT, E_GUILD_DETAILS, E_GUILD_DETAILS_AND_INITIALIZE, E_GUILD_SEARCH,
        E_GUILD_SUGGESTION, E_GUILD_JOIN, E_GUILD_VERSIONING, E_MEMBER_DETAILS, E_MEMBER_LEAVE, E_MEMBER_KICK,
        E_REQUEST_SEND, E_REQUEST_CANCEL, E_REQUEST_INCOMING, E_REQUEST_OUTGOING, E_REQUEST_ACCEPT,
        E_REQUEST_REJECT, E_REQUEST_REJECT_ALL, E_PROMOTE, E_DEMOTE, E_SWITCH_LEADER, E_SETTINGS, E_CONFIGS,
        E_QUEST_PURCHASE, E_QUEST_STATUSES, E_QUEST_CONTRIBUTE, E_QUEST_CONTRIBUTIONS, E_QUEST_CANCEL,
        E_QUEST_RANKING_COLLECT, E_QUEST_FINISHED, E_QUEST_STATE, E_QUEST_PROGRESS, E_QUEST_MISSION_GRANT,
        E_QUEST_MISSION_GRANT_REMAINING, E_RAID_STATUS, E_RAID_PROGRESS, E_RAID_KICK_OFF,
        /// <summary>Asks nobody: its turn comes when all before it are done.</summary>
        E_NONE,
    }

    /// <param name="Send">Gets whom to tell the outcome.</param>
    /// <param name="Finish">What the others are told and what is recorded, once everything is there.</param>
    private sealed record Request(eActionType Type, Action<Action<eError?>> Send, Action? OK, Action<eError>? KO, Action? Finish)
    {
        public bool IsAwaited => OK is not null || KO is not null;

        /// <summary>The player can do nothing else meanwhile. A search may be left.</summary>
        public bool Locks => IsAwaited && Type is not (E_GUILD_SEARCH or E_GUILD_SUGGESTION);
    }

    private readonly List<Request> mPendingActions = [];
    private Request? mUnderWay;
    private int mLocks;

    /// <summary>Where the next request goes while one is followed up; -1 at other times, when it goes to the end.</summary>
    private int mFollowUps = -1;

    private ScreenLogin? mScreenLogin;

    /// <summary>The player waits for an answer and can do nothing else.</summary>
    public bool IsBlocked => mLocks > 0;

    /// <summary>Nothing is asked and nothing waits.</summary>
    public bool IsIdle => mUnderWay is null && mPendingActions.Count == 0 && mFarewell is null or { IsDone: true };

    private bool __addActionType(eActionType type, Action<Action<eError?>> send,
        Action? callbackForOK = null, Action<eError>? callbackForKO = null, Action? onFinish = null)
    {
        var request = new Request(type, send, callbackForOK, callbackForKO, onFinish);
        if (request.Locks && mLocks++ == 0) __showLock(true);
        if (mFollowUps < 0)
        {
            mPendingActions.Add(request);
            __sendNext();
        }
        else mPendingActions.Insert(mFollowUps++, request);
        return true;
    }

    private void __sendNext()
    {
        if (mUnderWay is not null || mPendingActions.Count == 0) return;
        var request = mUnderWay = mPendingActions[0];
        mPendingActions.RemoveAt(0);
        request.Send(error => __response(request, error));
        // Whoever can do nothing else meanwhile waits for no company.
        if (IsBlocked) GameSessionManager.SharedInstance.FlushGamePlayActionsNow();
    }

    private void __response(Request request, eError? error)
    {
        // An answer for a session that is over.
        if (mUnderWay != request) return;
        mUnderWay = null;
        // A list without entries is an answer, too.
        if (error is E_GUILD_NOT_EXISTS or E_GUILD_ANY_SUGGESTION or E_REQUESTS_NOT_FOUND
            && request.Type is E_GUILD_SEARCH or E_GUILD_SUGGESTION or E_REQUEST_INCOMING or E_REQUEST_OUTGOING) error = null;
        if (error is null && request.Type != E_NONE) ServiceIsAvailable = true;
        if (error is E_SERVICE_UNAVAILABLE) onServiceUnaVailable();
        mFollowUps = 0;
        if (error is { } failure) __followFailure(request.Type, failure);
        else __followSuccess(request.Type);
        if (request.IsAwaited || request.Finish is not null) mPendingActions.Insert(mFollowUps, new(E_NONE, done =>
        {
            done(null);
            __answer(request, error);
        }, null, null, null));
        mFollowUps = -1;
        __sendNext();
    }

    private void __answer(Request request, eError? error)
    {
        if (error is null) request.Finish?.Invoke();
        if (request.Locks && --mLocks == 0) __showLock(false);
        if (error is { } failure) request.KO?.Invoke(failure);
        else request.OK?.Invoke();
    }

    private void __followSuccess(eActionType type)
    {
        switch (type)
        {
            case E_GUILD_CREATE or E_GUILD_JOIN:
                __getConfig();
                __getGuildDetailsAndInitialize();
                break;
            case E_GUILD_EDIT:
                __getGuildDetails();
                __getGuildRequests();
                incVersioning(eVersionType.E_DETAIL);
                break;
            case E_GUILD_DETAILS:
                __getMemberDetails();
                break;
            case E_GUILD_DETAILS_AND_INITIALIZE:
                __getMemberDetails();
                __getGuildRequests();
                __initialize();
                break;
            case E_RAID_KICK_OFF:
                __getGuildDetails();
                raidStatus();
                break;
            case E_RAID_STATUS:
                __updateRaids();
                break;
            case E_QUEST_STATE or E_QUEST_STATUSES:
                __questStateAndProgressStep2(type is E_QUEST_STATE);
                break;
            case E_QUEST_PURCHASE:
                incVersioning(eVersionType.E_QUESTS);
                break;
            case E_MEMBER_LEAVE:
                __getSettings();
                __getConfig();
                __getGuildSuggestions();
                break;
            case E_MEMBER_KICK:
                __getMemberDetails();
                __getConfig();
                incVersioning(eVersionType.E_MEMBERS);
                break;
            case E_REQUEST_SEND or E_REQUEST_CANCEL:
                __getUserRequests();
                break;
            case E_REQUEST_INCOMING:
                if (IsInitialized) __getGuildSuggestions();
                break;
            case E_REQUEST_ACCEPT or E_REQUEST_REJECT or E_REQUEST_REJECT_ALL:
                if (type is E_REQUEST_ACCEPT) __getMemberDetails();
                incVersioning(eVersionType.E_INCOMING);
                __getGuildRequests();
                break;
            case E_PROMOTE or E_DEMOTE or E_SWITCH_LEADER:
                __getMemberDetails();
                incVersioning(eVersionType.E_MEMBERS);
                break;
        }
    }

    /// <summary>How the quests are, then the counters of all that has been looked at, then the raids.</summary>
    private void __initialize()
    {
        __questsStatus();
        __questVersioning(true);
        raidStatus();
    }

    /// <summary>What the game believed was wrong, so it looks again.</summary>
    private void __followFailure(eActionType type, eError error)
    {
        var isGone = type switch
        {
            E_GUILD_VERSIONING or E_QUEST_STATE => error is E_405_METHOD_NOT_ALLOWED,
            E_GUILD_DETAILS or E_GUILD_DETAILS_AND_INITIALIZE or E_MEMBER_DETAILS or E_MEMBER_KICK or E_GUILD_EDIT or E_REQUEST_INCOMING
                or E_REQUEST_ACCEPT or E_REQUEST_REJECT_ALL or E_MEMBER_LEAVE => error is E_USER_HAS_NO_GUILD or E_GUILD_NOT_EXISTS,
            _ => false,
        };
        if (isGone) __dropGuild();
        if (type is E_GUILD_DETAILS_AND_INITIALIZE && !IsInitialized && error is E_USER_HAS_NO_GUILD)
        {
            __getUserRequests();
            __getGuildSuggestions();
            __initialize();
        }
        if (isGone) return;
        // It may have come by letter.
        if (type is E_QUEST_RANKING_COLLECT && error is E_405_METHOD_NOT_ALLOWED) __questStateAndProgress();
        if (type is E_QUEST_PURCHASE or E_QUEST_CONTRIBUTE or E_QUEST_CANCEL && error is E_409_CONFLICT or E_410_GONE or E_412_PRECONDITION_FAILED)
            __questStateAndProgress();
        else if (type is E_QUEST_PURCHASE && error is E_417_EXPECTATION_FAILED) __getMemberDetails();
        else if (type is E_RAID_KICK_OFF)
        {
            if (error is E_401_UNAUTHORIZED or E_405_METHOD_NOT_ALLOWED) __getGuildDetails();
            raidStatus();
        }
        // Whoever stood at the door has gone elsewhere.
        else if (type is E_REQUEST_ACCEPT && error is E_USER_ALREADY_IN_GUILD || type is E_REQUEST_REJECT && error is E_USER_HAS_NO_GUILD)
            __getGuildRequests();
        else if (error is E_USER_ALREADY_IN_GUILD && type is E_GUILD_CREATE or E_GUILD_JOIN or E_REQUEST_SEND or E_REQUEST_CANCEL or E_REQUEST_OUTGOING)
            __getGuildDetailsAndInitialize();
        else if (error is E_GUILD_CHANGED && type is E_GUILD_JOIN or E_REQUEST_SEND) __getGuildDetails();
        else if (error is E_USER_UNAUTHORIZED or E_USER_NOT_FOUND or E_USER_NOT_ACCEPTED
            or E_MEMBER_NOT_IN_USER_GUILD or E_GUILD_NOT_EMPTY or E_405_METHOD_NOT_ALLOWED or E_401_UNAUTHORIZED
            && UserGuildId.Length > 0)
        {
            __getGuildDetails();
            __getGuildRequests();
        }
    }

    /// <summary>Catches all input while the player waits.</summary>
    private void __showLock(bool locked)
    {
        if (!mScreenLogin.Exists() && locked)
            mScreenLogin = ScreenManager.Instance.enqueue("LoginGuilds", "", UIManager.eUILayer.E_BLOCKER_UI).Exists(out var cover)
                ? cover.Get<ScreenLogin>()
                : null;
        if (mScreenLogin.Exists()) mScreenLogin.setLocked(locked, true, IManagerGameFlowAction.eSpinnerType.E_BIG);
    }
}
