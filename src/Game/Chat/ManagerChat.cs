using static Stonewake.Game.Chat.ChatRoom.RoomType;

namespace Stonewake.Game.Chat;

/// <summary>Keeps the connection to the chat and its rooms.</summary>
public sealed partial class ManagerChat : Component
{
    public enum Status { NOT_CONNECTED, DISABLED, CONNECTING, CONNECTED }

    /// <summary>
    /// Seconds between two tries to connect or to come back into a room, and after which a message that does not come back means that something is wrong.
    /// </summary>
    private const double SECONDS_TO_RETRY_LOGIN = 5, RECONNECT_TIME_THRESHOLD = 5, RESPONSE_TIMER_THRESHOLD = 3;

    private readonly ChatRoom[] rooms =
    [
        new(GENERAL, "General", "General"), new(GENERAL_ACTIVITY, "GeneralActivity", "Activity"), new(GUILD, "Guild", "Guild"),
        new(GUILD_ACTIVITY, "GuildActivity", "Guild Activity"), new(OFFICERS, "GuildOfficers", "Officers"),
        new(NUMERIC, ChatRoom.ChannelPrefix, ChatRoom.ChannelPrefix)
    ];
    private readonly HashSet<string> rejoins = [];
    private readonly Dictionary<string, double> lastReconnectAttempt = [];
    private readonly List<PrefabConfiguration> panels = [];
    private IChat? service;
    private double? lastTry, sent;

    /// <summary>Something new was said; none when older lines have come.</summary>
    public event Action<ChatRoom.RoomType, Entry?>? OnNewEntry;
    /// <summary>The oldest line of a full room has gone.</summary>
    public event Action<ChatRoom.RoomType>? OnRoomEntryRemoved;
    public event Action<ChatRoom.RoomType>? OnNoMoreArchivedMessages;
    public event Action<ChatRoom.RoomType>? OnRoomJoined;
    public event Action<ChatRoom.RoomType>? OnRoomJoinFailed;

    public Status State { get; private set; }

    /// <summary>What the player's own messages carry; empty while connecting.</summary>
    public string UserChatId { get; private set; } = "";

    /// <summary>Ids of those whom he does not want to hear. Until the game ends.</summary>
    public HashSet<string> BannedUsers { get; } = [];
    public bool IsLogged => State == Status.CONNECTED;

    private static JsonNode? Settings => ServerManager.SharedInstance.GetServerAuthBConfig().At("config");
    private static int MessagesPerPage => Settings.At("chat").Int("messagesPerPage");
    private static int MaxMessagesPerRoom => Settings.At("chat").Int("maxChatRoomMessages");

    public static ManagerChat getThis() => GameContext.Manager<ManagerChat>("ChatManager");

    public ChatRoom GetRoom(ChatRoom.RoomType type) => rooms[(int)type];
    public bool IsInRoom(ChatRoom.RoomType type) => GetRoom(type).IsInRoom;

    /// <summary>A table keeps its name, and so does a room that gets none.</summary>
    public void SetChatRoomName(ChatRoom.RoomType type, string roomName)
    {
        if (roomName.Length > 0 && type != NUMERIC) GetRoom(type).Name = roomName;
    }

    /// <param name="channel">The number of a table.</param>
    public void JoinRoom(ChatRoom.RoomType type, string channel = "")
    {
        if (!IsLogged) return;
        GetRoom(type).SetJoining(channel);
        service!.JoinRoom(GetRoom(type).Alias);
    }

    public void LeaveRoom(ChatRoom.RoomType type) => service?.LeaveRoom(GetRoom(type).Alias);

    public void RetrieveArchivedMessages(ChatRoom.RoomType type)
    {
        var room = GetRoom(type);
        if (!room.IsInRoom || room.IsRetrievingArchive) return;
        room.IsRetrievingArchive = true;
        service!.FetchArchive(room.Alias, MessagesPerPage);
    }

    /// <summary>The townsfolk of the new language sit elsewhere.</summary>
    public void OnLanguageChanged()
    {
        foreach (var type in (ChatRoom.RoomType[])[GENERAL, GENERAL_ACTIVITY])
            if (IsInRoom(type)) LeaveRoomAndQueueRejoin(GetRoom(type));
    }

    public void ReconnectAllRooms()
    {
        foreach (var room in rooms)
            if (room.IsInRoom) LeaveRoomAndQueueRejoin(room);
    }

    /// <summary>The player is leaving. The next login connects again.</summary>
    public void Disconnect()
    {
        service?.Disconnect();
        (State, lastTry, sent) = (Status.NOT_CONNECTED, null, null);
        rejoins.Clear();
        foreach (var room in rooms) room.Leave();
    }

    /// <summary>Shows on a screen what was said last.</summary>
    public void AddChatConfiguration(SceneObject panel) => panels.Add(new PrefabConfiguration(panel));

    protected override void OnFrame()
    {
        if (State == Status.NOT_CONNECTED && ManagerGameFlow.getThis().IsLogged) Connect();
        if (sent is { } moment && World.Current.Clock.RealTime - moment > RESPONSE_TIMER_THRESHOLD)
        {
            sent = null;
            ReconnectAllRooms();
        }
        if (IsLogged) FollowGuild();
        foreach (var gone in panels.FindAll(static panel => !panel.IsValid))
        {
            gone.UnsubscribeToNewEntries();
            panels.Remove(gone);
        }
        panels.ForEach(static panel => panel.update());
    }

    private void Connect()
    {
        var now = World.Current.Clock.RealTime;
        if (lastTry is { } before && now - before <= SECONDS_TO_RETRY_LOGIN) return;
        if (!Settings.Flag("chatEnabled"))
        {
            State = Status.DISABLED;
            return;
        }
        if (service is null)
        {
            if (Service.Get<IChat>() is not { } bound) return;
            service = bound;
            AvatarManager.Instance.OnAvatarNameChanged += service.SetNickname;
        }
        (State, lastTry, UserChatId) = (Status.CONNECTING, now, "");
        var addresses = Settings.At("chat");
        service.Initialise(new ChatConfig(GameSessionManager.SharedInstance.GetUID(), TranslationsManager.Instance.ISO.ToString(),
            MaxMessagesPerRoom, MessagesPerPage, addresses.Text("url"), addresses.Text("profileConfigUrl")),
            new ChatDelegate(this));
    }

    /// <summary>Who is in a guild sits with its people, and its officers have a corner of their own.</summary>
    private void FollowGuild()
    {
        var guilds = ManagerGuilds.getThis();
        Follow(GUILD, guilds.UserGuildId.Length > 0);
        Follow(GUILD_ACTIVITY, guilds.UserGuildId.Length > 0);
        Follow(OFFICERS, guilds.UserGuildId.Length > 0 && guilds.IsLeaderOrOfficer);
        // What was said there is no news to somebody who has left.
        if (guilds.IsInitialized && guilds.UserGuildId.Length == 0 && !PersistenceManager.Instance.SeenGuildChatNewMessages)
        {
            PersistenceManager.Instance.SeenGuildChatNewMessages = true;
            GameNotificationsManager.Instance.forceExecute();
        }

        void Follow(ChatRoom.RoomType type, bool belongs)
        {
            var room = GetRoom(type);
            if (belongs && room.State == ChatRoom.Status.NOT_JOINED && !rejoins.Contains(room.Alias) && !refused.Contains(room.Alias)) JoinRoom(type);
            else if (!belongs && room.IsInRoom)
            {
                LeaveRoom(type);
                // The next guild's room is another one.
                service!.RemoveRoom(room.Alias);
            }
            if (!belongs) refused.Remove(room.Alias);
        }
    }

    private readonly HashSet<string> refused = [];

    private void LeaveRoomAndQueueRejoin(ChatRoom room)
    {
        rejoins.Add(room.Alias);
        service!.LeaveRoom(room.Alias);
    }

    private IEnumerator<Wait?> RejoinRoomIfNeeded(ChatRoom room, string alias)
    {
        // The first time at once, then only after a pause.
        if (lastReconnectAttempt.TryGetValue(alias, out var before) && World.Current.Clock.RealTime - before <= RECONNECT_TIME_THRESHOLD)
            yield return Wait.Seconds(RECONNECT_TIME_THRESHOLD);
        lastReconnectAttempt[alias] = World.Current.Clock.RealTime;
        if (!rejoins.Remove(alias) || !IsLogged || room.Alias != alias) yield break;
        service!.RemoveRoom(alias);
        JoinRoom(room.Type, room.Number);
    }

    /// <summary>What the service says. A room that is none of ours changes nothing.</summary>
    private sealed class ChatDelegate(ManagerChat chat) : ChatListener
    {
        private ChatRoom? Find(string alias) => Array.Find(chat.rooms, room => room.Alias == alias);

        public override void OnInitialised(string userId)
        {
            (chat.State, chat.UserChatId) = (Status.CONNECTED, userId);
            chat.JoinRoom(GENERAL);
            chat.JoinRoom(GENERAL_ACTIVITY);
            if (PersistenceManager.Instance.LastChannelJoined is { Length: > 0 } channel) chat.JoinRoom(NUMERIC, channel);
        }

        /// <summary>Whoever connects again gets everything anew.</summary>
        public override void OnInitialisationError(string message)
        {
            chat.State = Status.NOT_CONNECTED;
            Array.ForEach(chat.rooms, static room => room.Leave());
        }

        public override void OnDisconnected()
        {
            OnInitialisationError("");
            if (ScreenManager.Instance.get<IScreen>("Chat").Exists(out var open)) open.BackCallback?.Invoke();
        }

        public override void OnJoinRoom(string roomAlias)
        {
            if (Find(roomAlias) is not { } room)
            {
                // Another table was chosen meanwhile.
                chat.service!.LeaveRoom(roomAlias);
                return;
            }
            room.Join();
            if (room.Type == NUMERIC) PersistenceManager.Instance.LastChannelJoined = room.Number;
            chat.OnRoomJoined?.Invoke(room.Type);
        }

        public override void OnJoinRoomFailed(string roomAlias, JoinFailedReason reason)
        {
            if (Find(roomAlias) is not { } room) return;
            room.Leave();
            // An answer that got lost is no refusal.
            if (reason != JoinFailedReason.SERVER_ERROR) chat.refused.Add(roomAlias);
            else if (chat.rejoins.Add(roomAlias)) chat.Run(chat.RejoinRoomIfNeeded(room, roomAlias));
            chat.OnRoomJoinFailed?.Invoke(room.Type);
        }

        public override void OnLeaveRoom(string roomAlias)
        {
            if (Find(roomAlias) is not { } room) return;
            room.Leave();
            if (chat.rejoins.Contains(roomAlias)) chat.Run(chat.RejoinRoomIfNeeded(room, roomAlias));
        }

        /// <summary>Whoever only wanted to come back is let in anew all the same.</summary>
        public override void OnLeaveRoomFailed(string roomAlias, string error)
        {
            if (chat.rejoins.Contains(roomAlias)) OnLeaveRoom(roomAlias);
        }

        public override void OnSendMessageFailed(string roomAlias, ChatMessage message, string error) => OnReadMessagesFailed(roomAlias, error);

        public override void OnReadMessagesFailed(string roomAlias, string error)
        {
            if (Find(roomAlias) is { IsInRoom: true } room) chat.LeaveRoomAndQueueRejoin(room);
        }

        public override void OnNewMessage(string roomAlias, ChatMessage message)
        {
            chat.sent = null;
            if (Find(roomAlias) is not { } room) return;
            room.UserCount = chat.service!.GetNumConnectedUsers(roomAlias);
            var (entry, isFull) = room.OnNewMessage(message, chat.UserChatId, MaxMessagesPerRoom);
            if (room.Type == GUILD && entry is { Type: Entry.EntryType.SOMEONE_SAYS, IsBanned: false }
                && entry.TimeStamp > PersistenceManager.Instance.LastTimeSeenGuildChatMessages)
                PersistenceManager.Instance.SeenGuildChatNewMessages = false;
            if (isFull) chat.OnRoomEntryRemoved?.Invoke(room.Type);
            chat.OnNewEntry?.Invoke(room.Type, entry);
        }

        public override void OnNewArchivedMessages(string roomAlias, IReadOnlyList<ChatMessage> messages)
        {
            if (Find(roomAlias) is not { } room) return;
            if (messages.Count == 0)
            {
                chat.OnNoMoreArchivedMessages?.Invoke(room.Type);
                return;
            }
            room.OnNewArchivedMessages(messages, chat.UserChatId, MaxMessagesPerRoom);
            chat.OnNewEntry?.Invoke(room.Type, null);
        }
    }
}
