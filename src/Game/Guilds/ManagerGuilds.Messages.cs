using Stonewake.Rules.Guilds;
using static Stonewake.Rules.Guilds.GuildMessages;

namespace Stonewake.Game.Guilds;

/// <summary>What the player's game tells those of the other members. Whoever does something tells it, after the server has agreed.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>The chat needs so long to enter or leave the guild's rooms.</summary>
    private const int SECONDS_TO_WAIT_CHAT_LEAVE_CREATE_JOIN = 2;

    /// <summary>A line from the guild's activity room.</summary>
    /// <param name="Type">The kind of <see cref="GuildMessages"/>.</param>
    public sealed record TFeedbackChatItem(string Type, IReadOnlyList<string> Parameters)
    {
        private const string Texts = "TID_GUILDS_ACTIVITY_FEED_";

        /// <summary>None for a text that is no message of a guild.</summary>
        public static TFeedbackChatItem? Read(string text) => GuildMessages.Read(text, out var type, out var parameters) ? new(type, parameters) : null;

        /// <summary>Empty for what nobody is to read.</summary>
        public string getText() => Type switch
        {
            GUILD_CREATED => Say("GUILD_CREATED"),
            GUILD_LEVEL_UP => Say("GUILD_LEVEL_UP"),
            USER_PROMOTED when RoleOf(Parameters[1]) is { } role => TranslationsManager.Instance.get(Texts + "USER_PROMOTED", Parameters[0],
                TranslationsManager.Instance.get(getRoleTID(role))),
            USER_LEAVES => Say("USER_LEFT"),
            USER_JOINS => Say("USER_JOIN"),
            USER_CONTRIBUTES => Say("GUILD_XP_POTION"),
            QUEST_STARTED => Say("QUEST_STARTED"),
            QUEST_ENDED => TranslationsManager.Instance.get(Texts + "QUEST_ENDED"),
            _ => "",
        };

        public static void SendGuildCreated(int delay) => Send(delay, GUILD_CREATED, OwnName);
        public static void SendGuildLevelUp() => Send(GUILD_LEVEL_UP);
        public static void SendGuildUserPromotedTo(string name, eUserRoleType role) => Send(USER_PROMOTED, name, role.ToString());
        public static void SendGuildUserLeaves() => Send(USER_LEAVES, OwnName);
        public static void SendGuildUserJoins(int delay) => Send(delay, USER_JOINS, OwnName);
        public static void SendGuildUserContributedWithXP() => Send(USER_CONTRIBUTES, OwnName);
        public static void SendGuildQuestStarted() => Send(QUEST_STARTED);
        public static void SendGuildQuestEnded(string questId) => Send(QUEST_ENDED, questId);

        public static void SendGuildUpdated() => Command(INTERNAL_COMM_GUILD_UPDATED);
        public static void SendIncomingUpdated() => Command(INTERNAL_COMM_INCOMING_UPDATED);

        public static void SendMemberChangedJoin(string userId, int delay) =>
            Send(delay, INTERNAL_COMM, INTERNAL_COMM_MEMBER_UPDATED, userId, INTERNAL_COMM_MEMBER_UPDATED_JOIN);

        public static void SendMemberChangedKick(string userId) => Command(INTERNAL_COMM_MEMBER_UPDATED, userId, INTERNAL_COMM_MEMBER_UPDATED_KICK);

        public static void SendMemberChangedPromoted(string userId, eUserRoleType role) =>
            Command(INTERNAL_COMM_MEMBER_UPDATED, userId, INTERNAL_COMM_MEMBER_UPDATED_PROMOTE, role.ToString());

        public static void SendMemberChangedDemoted(string userId, eUserRoleType role) =>
            Command(INTERNAL_COMM_MEMBER_UPDATED, userId, INTERNAL_COMM_MEMBER_UPDATED_DEMOTE, role.ToString());

        public static void SendQuestUpdatedOnPurchase(string questId) => Quest(questId, INTERNAL_COM_QUEST_UPDATED_ON_PURCHASE);
        public static void SendQuestUpdatedOnStarted(string questId) => Quest(questId, INTERNAL_COM_QUEST_UPDATED_ON_STARTED);
        public static void SendQuestUpdatedOnCompleted(string questId) => Quest(questId, INTERNAL_COM_QUEST_UPDATED_ON_COMPLETED);
        public static void SendQuestUpdatedContributed(string questId) => Quest(questId, INTERNAL_COM_QUEST_UPDATED_ON_CONTIBUTED);
        public static void SendQuestUpdatedCancelled(string questId) => Quest(questId, INTERNAL_COM_QUEST_UPDATED_ON_CANCELLED);
        public static void SendRuestProgressChanged(string questId) => Command(INTERNAL_COM_QUEST_PROGRESS_UPDATED, questId);

        public static void SendXpUpdated() => Command(INTERNAL_COMM_XP_UPDATED);
        public static void SendRaidUpdated() => Command(INTERNAL_COMM_RAID_UPDATED);
        public static void SendBankUpdated() => Command(INTERNAL_COMM_BANK_UPDATED);

        private static string OwnName => AvatarManager.Instance.Name;

        private static eUserRoleType? RoleOf(string name) =>
            Enum.GetValues<eUserRoleType>().Where(role => role.ToString() == name).Select(static role => (eUserRoleType?)role).FirstOrDefault();

        private string Say(string id) => TranslationsManager.Instance.get(Texts + id, [.. Parameters]);

        private static void Quest(string questId, string change) => Command(INTERNAL_COM_QUEST_UPDATED, questId, change);
        private static void Command(params IEnumerable<string> parameters) => Send(INTERNAL_COMM, parameters);
        private static void Send(string kind, params IEnumerable<string> parameters) => Send(0, kind, parameters);

        private static void Send(int delay, string kind, params IEnumerable<string> parameters)
        {
            var (chat, text) = (ManagerChat.getThis(), Write(kind, parameters));
            // While the player comes back into his rooms, what he does waits with him.
            if (delay < 1 && chat.IsInRoom(ChatRoom.RoomType.GUILD_ACTIVITY)) chat.SendMessage(ChatRoom.RoomType.GUILD_ACTIVITY, text);
            else chat.SendDelayedMessage(ChatRoom.RoomType.GUILD_ACTIVITY, text, delay);
        }
    }
}
