/*
 * Defines how the session reports to the rest of the game: a listener class whose methods do
 * nothing until overridden, and the enums that go with its merge events. The merging code calls it
 * through a reference that may be null, so without a listener the events are simply lost. Merge
 * events come from server replies or from the player's choice between accounts.
 */
namespace Stonewake.Game.Net;

public sealed partial class GameSessionManager
{
    public enum EMergeType { E_MERGE_DIRECT, E_MERGE_NEW_USER_WITH_GC, E_MERGE_SELECTED_GC, E_MERGE_UNKNOWN }
    /// <summary>
    /// In the reply to a code, status 404 gives EXPIRED, 401 gives NOT_VALID and everything else
    /// UNKNOWN.
    /// </summary>
    public enum EMergeXPlatformErrorResult { E_MERGE_ERROR_EXPIRED, E_MERGE_ERROR_NOT_VALID, E_MERGE_ERROR_UNKNOWN }

    /// <summary>Hears what happens to the player's session. Override what is wanted.</summary>
    public class GameSessionListener
    {
        public virtual void onLogInToServer() { }
        public virtual void onLogInFailed() { }
        public virtual void onLogOutFromServer() { }
        public virtual void onGameCenterAuthenticationFinished() { }
        public virtual void onGameCenterNotAuthenticatedException() { }
        public virtual void onGameCenterAuthenticationCancelled() { }
        public virtual void onGameCenterAuthenticatedFailed() { }
        public virtual void onGameCenterUnauthenticated() { }
        /// <summary>
        /// Either account may be null: status 409 brings neither, 302 only the cloud account.
        /// </summary>
        public virtual void onMergeShowPopupNeeded(ZephraConstants.PopupMergeType type, JsonNode? localAccount, JsonNode? cloudAccount) { }
        public virtual void onMergeSucceeded() { }
        /// <summary>
        /// False comes with status 409, where a popup event follows at once; other failures of the
        /// link request pass true.
        /// </summary>
        public virtual void onMergeFailed(bool needToUnAuthenticateFromSocialPlatform) { }
        public virtual void onMergeXPlatformPass(string parole, long secondsToExpire) { }
        public virtual void onMergeXPlatformPassFailed() { }
        public virtual void onMergeXPlatformSucceeded(string platform, string platformUserId) { }
        public virtual void onMergeXPlatformFailed(EMergeXPlatformErrorResult error) { }
        public virtual void onNewAppVersionNeeded() { }
        public virtual void onCountryBlacklisted() { }
        public virtual void onShowMaintenanceMode() { }
        public virtual void onUserBlackListed() { }
        public virtual void onShowSessionLoginError() { }
        public virtual void onSessionExpired() { }
        public virtual void onGamePlayActionProcessed(string action, JsonObject? response) { }
        public virtual void onGamePlayActionFailed(string action, int errorStatus) { }
        public virtual void onShowAccountsConflict() { }

        /// <summary>A request to the game was given up.</summary>
        public virtual void onShowLostConnection() { }
        public virtual void onShowLostConnectionRecovery() { }
        public virtual void onReceivediOSMemoryWarning() { }
        public virtual void onUserBanned(long milliseconds) { }
        public virtual void onNetworkFailedInAPacket() { }
        /// <summary>
        /// Comes before the stored login id is replaced.
        /// </summary>
        public virtual void onMergeOrphaned(string oldUserId) { }
        public virtual void onChinaPopupNeeded() { }
    }
}
