using static Stonewake.Game.Guilds.ManagerGuilds;

namespace Stonewake.Game.Guilds;

public sealed partial class GuildsManager
{
    /// <summary>Hears what the guild service answers.</summary>
    public class GuildsListenerBase
    {
        public virtual void onGuildCreationSucceded(string strGuildID) { }
        public virtual void onGuildCreationFailed(eError error) { }
        public virtual void onGuildEditionSucceded() { }
        public virtual void onGuildEditionFailed(eError error) { }
        public virtual void onGuildDetailsSucceded(string guildID) { }
        public virtual void onGuildDetailsFailed(eError error) { }

        /// <param name="timeLeft">Seconds until it can be asked again; -1 if it can at once.</param>
        public virtual void onGuildSearchSucceded(List<string> guildIDs, long timeLeft) { }
        public virtual void onGuildSearchFailed(eError error, long timeLeft) { }
        public virtual void onGuildSuggestionsSucceded(List<string> guildIDs, long timeLeft) { }
        public virtual void onGuildSuggestionsFailed(eError error, long timeLeft) { }
        public virtual void onGuildJoinSucceded(string strGuildID) { }
        public virtual void onGuildJoinFailed(eError error, long timeLeft) { }
        public virtual void onGuildSettingsSucceeded(JsonObject settings) { }
        public virtual void onGuildSettingsFailed(eError error) { }
        public virtual void onMemberDetailsSucceeded(string strGuildID) { }
        public virtual void onMemberDetailsFailed(eError error) { }
        public virtual void onMemberKickSucceeded() { }
        public virtual void onMemberKickFailed(eError error) { }
        public virtual void onMemberLeaveSucceeded() { }
        public virtual void onMemberLeaveFailed(eError error) { }
        public virtual void onRequestIncomingSucceeded(JsonArray userIDsRequests) { }
        public virtual void onRequestIncomingFailed(eError error) { }
        public virtual void onRequestOutgoingSucceeded(JsonArray guildIDsRequests) { }
        public virtual void onRequestOutgoingFailed(eError error) { }
        public virtual void onRequestSendSucceeded() { }
        public virtual void onRequestSendFailed(eError error, long timeLeft) { }
        public virtual void onRequestCancelSucceeded() { }
        public virtual void onRequestCancelFailed(eError error) { }
        public virtual void onRequestAcceptSucceeded() { }
        public virtual void onRequestAcceptFailed(eError error) { }
        public virtual void onRequestRejectSucceeded() { }
        public virtual void onRequestRejectFailed(eError error) { }
        public virtual void onRequestRejectAllSucceeded() { }
        public virtual void onRequestRejectAllFailed(eError error) { }

        /// <param name="bIncludingDeltas">Also what has changed since the device saw them last.</param>
        public virtual void onQuestAreReady(bool bIncludingDeltas) { }
        public virtual void onQuestStatusSucceeded(List<string> kQuestInstanceIDs) { }
        public virtual void onQuestStatusFailed(eError error) { }
        public virtual void onGuildsServiceIsUnavailable() { }
    }
}
