using static Stonewake.Game.Chat.SystemMessages.SystemMessageType;

namespace Stonewake.Game.Chat;

/// <summary>What the player says, what the game tells about him, and whom he does not want to hear.</summary>
public sealed partial class ManagerChat
{
    /// <summary>Seconds.</summary>
    private const double LongestWay = 60;

    /// <summary>It is shown when it comes back.</summary>
    public void SendMessage(ChatRoom.RoomType type, string message)
    {
        if (!IsInRoom(type)) return;
        service!.SendMessage(GetRoom(type).Alias, new ChatMessage(0, UserChatId, AvatarManager.Instance.Name, message, TimeUtils.NowUTC));
        sent ??= World.Current.Clock.RealTime;
    }

    /// <summary>Whatever screen is open by then. Somebody who is still on his way into the room speaks when he is there.</summary>
    public void SendDelayedMessage(ChatRoom.RoomType type, string message, int seconds)
    {
        var guild = ManagerGuilds.getThis().UniverseGuildId;
        Run(Later());

        IEnumerator<Wait?> Later()
        {
            yield return Wait.Seconds(seconds);
            var end = World.Current.Clock.RealTime + LongestWay;
            yield return Wait.Until(() => IsInRoom(type) || World.Current.Clock.RealTime > end);
            // What one guild was to hear is no news to the next.
            if (type is not (ChatRoom.RoomType.GUILD or ChatRoom.RoomType.GUILD_ACTIVITY or ChatRoom.RoomType.OFFICERS)
                || guild == ManagerGuilds.getThis().UniverseGuildId) SendMessage(type, message);
        }
    }

    public void SendChatBroadcast_4StarsObtained(string creature) => Tell(E_CHAT_BROADCAST_4_STARS_OBTAINED, creature, static found => found.RankBase == 4);
    public void SendChatBroadcast_RankupTo5Stars(string creature) => Tell(E_CHAT_BROADCAST_RANKUP_TO_5_STARS, creature, static found => found.Rank == 5);

    public void SendChatBroadcast_MaxEvolution(string creature) =>
        Tell(E_CHAT_BROADCAST_MAX_EVOLUTION, creature, static found => found.FirstEvolutionSku.Length == 0);

    public void SendChatBroadcast_GlyphMaxLevel() => SendSystemMessage(E_CHAT_BROADCAST_GLYPH_MAX_LEVEL);

    /// <summary>Only the two towers count, each with words of its own.</summary>
    public void SendChatBroadcast_ClearToT(string region)
    {
        var tower = SpecialDungeonManager.Instance.getGroupAvailableRegionSkus("GroupTwinTowers").IndexOf(region);
        if (tower is 0 or 1) SendSystemMessage(tower == 0 ? E_CHAT_BROADCAST_CLEAR_TOT_ADVANCED : E_CHAT_BROADCAST_CLEAR_TOT_NIGHTMARE);
    }

    public void SendChatBroadcast_ReachAvatarMaxLevel() => SendSystemMessage(E_CHAT_BROADCAST_REACH_AVATAR_MAX_LEVEL);

    /// <summary>Nobody can ban himself.</summary>
    public void BanUser(string userId)
    {
        if (userId.Length == 0 || userId == UserChatId) return;
        BannedUsers.Add(userId);
        Array.ForEach(rooms, room => room.Ban(userId));
        ScreenManager.Instance.ask(static (ScreenChat screen) =>
        {
            screen.LeaveOutBanned();
            return true;
        });
    }

    public bool IsBanned(string userId) => BannedUsers.Contains(userId);

    private void Tell(SystemMessages.SystemMessageType kind, string creature, Func<CreatureData, bool> isWorthIt)
    {
        if (CreatureManager.Instance.get(creature) is { } found && isWorthIt(found)) SendSystemMessage(kind, found.Sku);
    }

    private void SendSystemMessage(SystemMessages.SystemMessageType kind, params IEnumerable<string> creature)
    {
        if (!Settings.Flag("paymentsWhiteListed"))
            SendMessage(ChatRoom.RoomType.GENERAL_ACTIVITY, SystemMessages.Write(kind, creature.Prepend(AvatarManager.Instance.Name)));
    }
}
