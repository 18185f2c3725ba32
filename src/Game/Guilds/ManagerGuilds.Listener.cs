using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;
using static Stonewake.Game.Tracking.TrackingStatesManager.eGuildAction;

namespace Stonewake.Game.Guilds;

/// <summary>What the answers of the guild service change.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>The guild and the member that the question under way is about.</summary>
    private string mTempGuildId = "", mTempUserId = "";

    /// <summary>Asks the guild service when it is time.</summary>
    private bool __addActionType(eActionType type, Action ask, Action? callbackForOK = null, Action<eError>? callbackForKO = null)
    {
        // One for each question: an answer that comes late is none to the next.
        var listener = new GuildsListener(this);
        return __addActionType(type, done =>
        {
            listener.Answered = done;
            Service.SetListener(listener);
            ask();
        }, callbackForOK, callbackForKO, () => listener.mOnFinishAction?.Invoke());
    }

    private sealed class GuildsListener(ManagerGuilds mManagerGuilds) : GuildsManager.GuildsListenerBase
    {
        /// <summary>Whom to tell the outcome.</summary>
        public Action<eError?> Answered { get; set; } = static _ => { };

        /// <summary>What is recorded and told to the others, once everything is there.</summary>
        public Action? mOnFinishAction { get; private set; }

        private static TrackingStatesManager Tracking => TrackingStatesManager.Instance;

        public override void onGuildCreationSucceded(string strGuildID)
        {
            mOnFinishAction = static () =>
            {
                Tracking.TrackGuildCreateEdit(true);
                TFeedbackChatItem.SendGuildCreated(SECONDS_TO_WAIT_CHAT_LEAVE_CREATE_JOIN);
            };
            mManagerGuilds.__setGuild(strGuildID);
            Answered(null);
            MissionsManager.Instance.incJoinGuild();
        }

        public override void onGuildCreationFailed(eError error)
        {
            mManagerGuilds.__setGuild("");
            Answered(error);
        }

        public override void onGuildEditionSucceded()
        {
            mOnFinishAction = static () =>
            {
                Tracking.TrackGuildCreateEdit(false);
                TFeedbackChatItem.SendGuildUpdated();
            };
            Answered(null);
        }

        public override void onGuildEditionFailed(eError error) => Answered(error);

        public override void onGuildDetailsSucceded(string guildID)
        {
            mManagerGuilds.__setGuild(guildID);
            Answered(null);
            if (mManagerGuilds.getGuild(guildID)?.m_kChatData is not { } chat
                || !chat.Has("chatWelcomeMessage") || !chat.Has("chatRoom") || !chat.Has("chatFeed")) return;
            ManagerChat.getThis().SetChatRoomName(ChatRoom.RoomType.GUILD, chat.Text("chatRoom"));
            ManagerChat.getThis().SetChatRoomName(ChatRoom.RoomType.OFFICERS, chat.Text("chatFeed"));
        }

        /// <summary>Whoever had a guild and has none is told so.</summary>
        public override void onGuildDetailsFailed(eError error) => Answered(error);

        public override void onGuildSearchSucceded(List<string> guildIDs, long timeLeft)
        {
            mManagerGuilds.LastSearchedGuildIds = guildIDs;
            mManagerGuilds.mNextSearchAvailableAt = timeLeft < 0 ? 0 : TimeUtils.NowUTCDouble + timeLeft;
            Answered(null);
        }

        public override void onGuildSearchFailed(eError error, long timeLeft)
        {
            mManagerGuilds.LastSearchedGuildIds = [];
            Answered(error);
        }

        public override void onGuildSuggestionsSucceded(List<string> guildIDs, long timeLeft)
        {
            mManagerGuilds.LastSuggestedGuildIds = guildIDs;
            mManagerGuilds.mNextSuggestionAvailableAt =
                timeLeft < 0 ? 0 : mManagerGuilds.mNextSuggestionAvailableAt + mManagerGuilds.mSuggestionReloadEverySeconds;
            Answered(null);
        }

        public override void onGuildSuggestionsFailed(eError error, long timeLeft)
        {
            mManagerGuilds.LastSuggestedGuildIds = [];
            mManagerGuilds.mNextSuggestionAvailableAt = TimeUtils.NowUTCDouble + Math.Max(0, timeLeft);
            Answered(error);
        }

        public override void onGuildJoinSucceded(string strGuildID)
        {
            mOnFinishAction = static () =>
            {
                Tracking.TrackGuildRecruit(Join);
                TFeedbackChatItem.SendGuildUserJoins(SECONDS_TO_WAIT_CHAT_LEAVE_CREATE_JOIN);
                TFeedbackChatItem.SendMemberChangedJoin(OwnId, SECONDS_TO_WAIT_CHAT_LEAVE_CREATE_JOIN);
            };
            mManagerGuilds.__setGuild(strGuildID);
            Answered(null);
            MissionsManager.Instance.incJoinGuild();
        }

        public override void onGuildJoinFailed(eError error, long timeLeft) => Refused(error, timeLeft);

        public override void onGuildSettingsSucceeded(JsonObject settings)
        {
            mManagerGuilds.Settings = settings;
            Answered(null);
        }

        public override void onGuildSettingsFailed(eError error) => Answered(error);
        public override void onMemberDetailsSucceeded(string strGuildID) => Answered(null);
        public override void onMemberDetailsFailed(eError error) => Answered(error);

        public override void onMemberKickSucceeded()
        {
            var kicked = mManagerGuilds.mTempUserId;
            Decided(Fire_Member, () => TFeedbackChatItem.SendMemberChangedKick(kicked));
        }

        public override void onMemberKickFailed(eError error) => Answered(error);

        public override void onMemberLeaveSucceeded()
        {
            var (guild, isAlone) = (mManagerGuilds.mUserGuildId, mManagerGuilds.getGuild(mManagerGuilds.mUserGuildId) is { m_iMemberCount: 1 });
            mOnFinishAction = () =>
            {
                Tracking.TrackGuildRecruit(Leave_Guild, guild);
                if (isAlone) Tracking.TrackGuildDelete(int.TryParse(guild, out var number) ? number : -1);
                mManagerGuilds.removeSuggestedGuild(guild);
            };
            mManagerGuilds.__setGuild("");
            // The server sends a letter with what the player had left in the guild.
            InboxManager.Instance.Timer.needCallInbox();
            Answered(null);
        }

        public override void onMemberLeaveFailed(eError error) => Answered(error);

        public override void onRequestIncomingSucceeded(JsonArray userIDsRequests)
        {
            mManagerGuilds.GuildRequests = [.. userIDsRequests.Select(IncomingRequestData.Read)];
            Answered(null);
        }

        public override void onRequestIncomingFailed(eError error)
        {
            mManagerGuilds.GuildRequests = [];
            Answered(error);
        }

        public override void onRequestOutgoingSucceeded(JsonArray guildIDsRequests)
        {
            var waited = mManagerGuilds.hasRequests(eRequestStatus.PENDING);
            mManagerGuilds.UserRequests.Clear();
            foreach (var request in guildIDsRequests)
                if (Enum.TryParse<eRequestStatus>(request.Text("status"), out var status))
                    mManagerGuilds.UserRequests.TryAdd(request.Text("guildId"), new(request.Text("guildId"), status));
            Answered(null);
            // The last request that the player waited for has been answered.
            if (!waited || mManagerGuilds.hasRequests(eRequestStatus.PENDING)) return;
            if (mManagerGuilds.hasRequests(eRequestStatus.ACCEPTED)) MissionsManager.Instance.incJoinGuild();
            mManagerGuilds.__getConfig();
            mManagerGuilds.__getGuildDetailsAndInitialize();
            mManagerGuilds.__addActionType(E_NONE, static over =>
            {
                over(null);
                handleGuildChangeState();
            });
        }

        public override void onRequestOutgoingFailed(eError error)
        {
            mManagerGuilds.UserRequests.Clear();
            Answered(error);
        }

        public override void onRequestSendSucceeded()
        {
            var guild = mManagerGuilds.mTempGuildId;
            mOnFinishAction = () =>
            {
                Tracking.TrackGuildRecruit(Request_Join, guild);
                TFeedbackChatItem.SendIncomingUpdated();
            };
            Answered(null);
        }

        public override void onRequestSendFailed(eError error, long timeLeft) => Refused(error, timeLeft);

        public override void onRequestCancelSucceeded()
        {
            var guild = mManagerGuilds.mTempGuildId;
            mOnFinishAction = () => Tracking.TrackGuildRecruit(Request_Cancel, guild);
            Answered(null);
        }

        public override void onRequestCancelFailed(eError error) => Answered(error);
        public override void onRequestAcceptSucceeded() => Decided(Request_Accept, TFeedbackChatItem.SendIncomingUpdated);
        public override void onRequestAcceptFailed(eError error) => Answered(error);
        public override void onRequestRejectSucceeded() => Decided(Request_Reject, TFeedbackChatItem.SendIncomingUpdated);
        public override void onRequestRejectFailed(eError error) => Answered(error);
        public override void onRequestRejectAllSucceeded() => Decided(Request_Reject_All, TFeedbackChatItem.SendIncomingUpdated);
        public override void onRequestRejectAllFailed(eError error) => Answered(error);

        /// <summary>Guilds are open also where nobody tells of new quests.</summary>
        public override void onQuestAreReady(bool bIncludingDeltas)
        {
            foreach (var quest in mManagerGuilds.ShopGuildGameDatas) MissionsManager.Instance.addQuestGoalsShop(quest);
            Answered(null);
        }

        public override void onQuestStatusSucceeded(List<string> kQuestInstanceIDs)
        {
            mManagerGuilds.setQuestInstances(Service.GetGuildQuestsInstanceWithIDs(kQuestInstanceIDs));
            Answered(null);
        }

        public override void onQuestStatusFailed(eError error) => Answered(error);
        public override void onGuildsServiceIsUnavailable() => Answered(E_SERVICE_UNAVAILABLE);

        private void Decided(TrackingStatesManager.eGuildAction action, Action tell)
        {
            mOnFinishAction = () =>
            {
                Tracking.TrackGuildRecruit(action);
                tell();
            };
            Answered(null);
        }

        /// <summary>A guild that sent the player away may not be asked again at once.</summary>
        private void Refused(eError error, long timeLeft)
        {
            if (error is E_USER_NOT_ACCEPTED)
                mManagerGuilds.mNextSendRequestBecauseKickByGuildAvailableAt[mManagerGuilds.mTempGuildId] = TimeUtils.NowUTCDouble + timeLeft;
            Answered(error);
        }
    }
}
