using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Chat;

internal static class ChatBadges
{
    [Badge(E_HAVE_CHAT_MESSAGE)]
    private static BadgeSign GuildMessages() => !PersistenceManager.Instance.SeenGuildChatNewMessages;
}
