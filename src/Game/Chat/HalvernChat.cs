using Stonewake.Game.Chat.Halvern;

namespace Stonewake.Game.Chat;

/// <summary>The chat service behind the game server: the device registers, the game server names the session of each room, and its bucket is read.</summary>
public sealed class HalvernChat : Component, IChat
{
    private const string BucketId = "chat", ProductId = "735";
    private const int LongPoll = 4;

    /// <summary>Seconds after which the token is replaced, and after which older lines are asked for again.</summary>
    private const double RENEW_TOKEN_AFTER_SECONDS = 3480, AskAgainAfter = 2;

    private static readonly int[] Expected = [200, 500];

    /// <summary>The session of each room.</summary>
    private readonly Dictionary<string, GameSession> rooms = [];
    private MessageManager? sessions;
    private Routine? registration;
    private ChatConfig config = null!;

    /// <summary>Told too what can't be done before the connection.</summary>
    public ChatListener Listener { get; set; } = null!;

    public void Initialise(ChatConfig chatConfig, ChatListener chatListener)
    {
        Disconnect();
        (config, Listener) = (chatConfig, chatListener);
        registration = Run(Register());
    }

    public void Disconnect()
    {
        foreach (var room in rooms.Values) BucketOf(room)?.StopReadMessages();
        rooms.Clear();
        registration?.Stop();
        sessions = null;
    }

    public void JoinRoom(string roomAlias)
    {
        if (sessions is not { } known) Listener.OnJoinRoomFailed(roomAlias, JoinFailedReason.CHAT_NOT_INITIALISED);
        else if (rooms.TryGetValue(roomAlias, out var room)) Open(roomAlias, room);
        else ServerManager.SharedInstance.Ask("/api/halvern/getSessions", null, Expected, (status, reply) =>
        {
            if (sessions != known) return;
            if (status != 200) Listener.OnJoinRoomFailed(roomAlias, JoinFailedReason.SERVER_ERROR);
            else if (reply.Text(roomAlias) is not { Length: > 0 } session) Listener.OnJoinRoomFailed(roomAlias, JoinFailedReason.SESSION_FOR_ALIAS_NOT_FOUND);
            else
            {
                known.AddGameSession(session, config.ServerUrl, config.MaxMessagesPerRoom, LongPoll);
                Open(roomAlias, rooms[roomAlias] = known.Find(session)!);
            }
        }, new Dictionary<string, string> { ["aliases"] = roomAlias });
    }

    public void LeaveRoom(string roomAlias)
    {
        Find(roomAlias)?.StopReadMessages();
        if (sessions is null) Listener.OnLeaveRoomFailed(roomAlias, "Chat not initialised");
        else Listener.OnLeaveRoom(roomAlias);
    }

    public void RemoveRoom(string roomAlias) => rooms.Remove(roomAlias);

    public int GetNumConnectedUsers(string roomAlias) => Find(roomAlias)?.numConnectedUsers ?? 0;

    public void GetConnectedUsers(string roomAlias)
    {
        if (Find(roomAlias) is not { } bucket) Listener.OnGetConnectedUsersFailed(roomAlias, "Room doesn't exist");
        else bucket.GetConnectedUsers((error, users) =>
        {
            if (error.Length > 0) Listener.OnGetConnectedUsersFailed(roomAlias, error);
            else Listener.OnGetConnectedUsers(roomAlias, users);
        });
    }

    public void SetNickname(string nickname) => UserProfileManager.Instance.PlayerName = nickname;

    public void FetchArchive(string roomAlias, int maxMessages)
    {
        if (Find(roomAlias) is not { firstIndex: > 1 } bucket) Listener.OnNewArchivedMessages(roomAlias, []);
        else bucket.FetchArchive(Math.Max(1, bucket.firstIndex - maxMessages), bucket.firstIndex - 1, (error, messages) =>
        {
            // No answer does not mean that there is nothing older.
            if (error.Length > 0) Run(AskAgain());
            else Listener.OnNewArchivedMessages(roomAlias, [.. messages.Select(CreateChatMessage)]);
        });

        IEnumerator<Wait?> AskAgain()
        {
            yield return Wait.Seconds(AskAgainAfter);
            if (Find(roomAlias) is { IsRead: true }) FetchArchive(roomAlias, maxMessages);
        }
    }

    public void SendMessage(string roomAlias, ChatMessage message)
    {
        if (!message.IsValid) Listener.OnSendMessageFailed(roomAlias, message, "Message is not valid");
        else if (Find(roomAlias) is not { } bucket) Listener.OnSendMessageFailed(roomAlias, message, "Room doesn't exist");
        else bucket.WriteMessage(new(0, UserProfileManager.Instance.federatedId, message.NickName, message.Text, message.TimeStamp), (isSent, isSpam) =>
        {
            if (isSent || Find(roomAlias) != bucket) return;
            // Who says too much at once sees his words, and nobody else does.
            if (isSpam) Listener.OnNewMessage(roomAlias, message);
            else Listener.OnSendMessageFailed(roomAlias, message, "Server error");
        });
    }

    protected override void OnDestroyed() => Disconnect();

    private IEnumerator<Wait?> Register()
    {
        var profile = UserProfileManager.Instance;
        while (true)
        {
            profile.Init(config.ProfileConfigUrl, ProductId);
            yield return Wait.Until(() => profile.initStatus != UserProfileManager.InitStatus.INIT_IN_PROGRESS);
            if (profile.initStatus != UserProfileManager.InitStatus.INIT_SUCCESS)
            {
                Listener.OnInitialisationError("Failed to initialise user profile");
                yield break;
            }
            // Until the game server knows who that is, the service may say nothing to him. An error without a word is none.
            var answer = 0;
            ServerManager.SharedInstance.Ask("/api/halvern/register", null, Expected,
                (status, reply) => answer = status == 500 && reply is null ? 200 : status,
                new Dictionary<string, string> { ["federatedId"] = profile.federatedId });
            yield return Wait.Until(() => answer != 0);
            if (answer != 200)
            {
                Listener.OnInitialisationError("Failed to register userId with federateId");
                yield break;
            }
            if (sessions is null)
            {
                var (known, failure) = (new MessageManager(), (string?)null);
                known.Initialization(ProductId, config.ServerUrl, config.MaxMessagesPerRoom, error => failure = error);
                yield return Wait.Until(() => failure is not null);
                if (failure!.Length > 0)
                {
                    Listener.OnInitialisationError("Failed to initialise message manager: " + failure);
                    yield break;
                }
                sessions = known;
                Listener.OnInitialised(profile.federatedId);
            }
            yield return Wait.Seconds(RENEW_TOKEN_AFTER_SECONDS);
        }
    }

    private void Open(string alias, GameSession room)
    {
        var known = sessions;
        if (BucketOf(room) is { } bucket) Read(bucket);
        else room.ListBucket(error =>
        {
            if (sessions != known || rooms.GetValueOrDefault(alias) != room) return;
            if (BucketOf(room) is { } found)
            {
                Read(found);
                return;
            }
            rooms.Remove(alias);
            Listener.OnJoinRoomFailed(alias, error.Length > 0 ? JoinFailedReason.SERVER_ERROR : JoinFailedReason.ROOM_NOT_FOUND);
        });

        void Read(Bucket bucket)
        {
            if (bucket.IsRead) return;
            bucket.ReadMessages(message => Listener.OnNewMessage(alias, CreateChatMessage(message)), error => Listener.OnReadMessagesFailed(alias, error));
            Listener.OnJoinRoom(alias);
        }
    }

    private Bucket? Find(string alias) => rooms.TryGetValue(alias, out var room) ? BucketOf(room) : null;

    private static Bucket? BucketOf(GameSession room) => room.buckets.GetValueOrDefault(BucketId);

    private static ChatMessage CreateChatMessage(Message message) =>
        new(message.id, message.from, message.fromName, message.message, message.timestamp, message.look);
}
