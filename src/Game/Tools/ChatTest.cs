using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tools;

/// <summary>Speaks to the chat service directly, in two rooms of any name, and shows all that it answers.</summary>
public sealed class ChatTest : PopupInGameEditor
{
    public const string Name = "ChatTest";

    private const int FETCH_MESSAGES_PAGE_SIZE = 20, MAX_MESSAGES_PER_ROOM = 2000;

    [Part("Log")] private ChatTestText log = null!;
    [Part("Nickname")] private TextField inputNickname = null!;
    [Part("Room1")] private ChatTestRoom room1 = null!;
    [Part("Room2")] private ChatTestRoom room2 = null!;

    private HalvernChat _chatImplementation = null!;

    private string Nickname => inputNickname.Text.Length > 0 ? inputNickname.Text : "nickname";

    public override void configure(string parameters)
    {
        base.configure(parameters);
        _chatImplementation = Owner.Add<HalvernChat>();
        _chatImplementation.Listener = new ChatTestListener(this);
        inputNickname.Ended += name =>
        {
            WriteLog("Set nickname to " + name);
            _chatImplementation.SetNickname(name);
        };
        room1.configure("General", this);
        room2.configure("Channel#001", this);
    }

    public void WriteLog(string message) => log.Append(message);

    [Tap("Connect")]
    private void OnClickConnect()
    {
        WriteLog("Connect");
        var addresses = ServerManager.SharedInstance.GetServerAuthBConfig().At("config").At("chat");
        _chatImplementation.Initialise(new ChatConfig(Nickname, "", MAX_MESSAGES_PER_ROOM,
            FETCH_MESSAGES_PAGE_SIZE, addresses.Text("url"), addresses.Text("profileConfigUrl")),
            _chatImplementation.Listener);
    }

    [Tap("Disconnect")]
    private void OnClickDisconnect()
    {
        WriteLog("Disconnect");
        _chatImplementation.Disconnect();
        foreach (var room in (ReadOnlySpan<ChatTestRoom>)[room1, room2]) room.Joined = false;
    }

    internal void Join(ChatTestRoom room)
    {
        WriteLog((room.Joined ? "Leave room " : "Join room ") + room.Alias);
        if (room.Joined) _chatImplementation.LeaveRoom(room.Alias);
        else _chatImplementation.JoinRoom(room.Alias);
    }

    internal void Send(ChatTestRoom room, string text)
    {
        WriteLog("Send message to room " + room.Alias);
        _chatImplementation.SendMessage(room.Alias, new ChatMessage(0, GameSessionManager.SharedInstance.GetUID(), Nickname, text, World.Current.Clock.UtcNow));
    }

    internal void FetchArchive(ChatTestRoom room)
    {
        WriteLog("Fetch archive from room " + room.Alias);
        _chatImplementation.FetchArchive(room.Alias, FETCH_MESSAGES_PAGE_SIZE);
    }

    internal void GetConnectedUsers(ChatTestRoom room)
    {
        WriteLog("Get connected users from room " + room.Alias);
        _chatImplementation.GetConnectedUsers(room.Alias);
    }

    private sealed class ChatTestListener(ChatTest test) : ChatListener
    {
        public override void OnInitialised(string userId) => test.WriteLog("Chat Initialised");
        public override void OnDisconnected() => test.WriteLog("Disconnected from Chat");
        public override void OnInitialisationError(string message) => test.WriteLog("Chat initialisation error: " + message);
        public override void OnJoinRoomFailed(string roomAlias, JoinFailedReason reason) => test.WriteLog($"Join room {roomAlias} failed: {reason}");
        public override void OnLeaveRoomFailed(string roomAlias, string error) => test.WriteLog($"{roomAlias} can't be left: {error}");
        public override void OnSendMessageFailed(string roomAlias, ChatMessage message, string error) =>
            Tell(roomAlias, room => room.Add(message with { Text = "[Message not sent] " + message.Text }));
        public override void OnReadMessagesFailed(string roomAlias, string error) => test.WriteLog("Error: " + error);
        public override void OnNewMessage(string roomAlias, ChatMessage message) => Tell(roomAlias, room => room.Add(message));

        public override void OnGetConnectedUsersFailed(string roomAlias, string error) => test.WriteLog($"No users of {roomAlias}: {error}");
        public override void OnGetConnectedUsers(string roomAlias, IReadOnlyList<string> users) => Tell(roomAlias, room => room.SetNumUsers(users.Count));

        public override void OnJoinRoom(string roomAlias)
        {
            test.WriteLog($"Room {roomAlias} has been joined");
            Tell(roomAlias, room =>
            {
                room.Joined = true;
                test.GetConnectedUsers(room);
            });
        }

        public override void OnLeaveRoom(string roomAlias)
        {
            test.WriteLog($"Room {roomAlias} has been left");
            Tell(roomAlias, static room => room.Joined = false);
        }

        public override void OnNewArchivedMessages(string roomAlias, IReadOnlyList<ChatMessage> messages)
        {
            test.WriteLog(string.Create(CultureInfo.InvariantCulture, $"{messages.Count} new archived messages in {roomAlias}"));
            Tell(roomAlias, room => room.AddArchivedMessages(messages));
        }

        private void Tell(string alias, Action<ChatTestRoom> tell)
        {
            foreach (var room in (ReadOnlySpan<ChatTestRoom>)[test.room1, test.room2])
                if (room.Alias == alias) tell(room);
        }
    }
}

/// <summary>One of the rooms, with its buttons.</summary>
public sealed class ChatTestRoom : Component
{
    [Part("RoomName")] private TextField inputRoomName = null!;
    [Part("Status")] private ImageView status = null!;
    [Part("Users")] private TextView connectedUsers = null!;
    [Part("Messages")] private ChatTestText messages = null!;
    [Part("Message")] private TextField input = null!;

    private ChatTest test = null!;
    private int _testMessageIndex;
    private bool joined;

    public string Alias { get; private set; } = "";

    public bool Joined
    {
        get => joined;
        set
        {
            joined = value;
            status.Colour = value ? Colors.green : Colors.red;
            if (!value) messages.Clear();
        }
    }

    public void configure(string alias, ChatTest owner)
    {
        test = owner;
        inputRoomName.Text = Alias = alias;
        Joined = false;
        SetNumUsers(0);
        inputRoomName.Ended += SetRoomName;
        input.Sent += text =>
        {
            if (text.Length > 0) test.Send(this, text);
            input.Text = "";
        };
    }

    public void Add(ChatMessage message) => Add(Line(message));
    public void Add(string line) => messages.Append(line);
    public void AddArchivedMessages(IReadOnlyList<ChatMessage> older) => messages.Prepend(older.Select(Line));
    public void SetNumUsers(int count) => UIUtils.setText(connectedUsers, count.ToString(CultureInfo.InvariantCulture) + (count == 1 ? " user" : " users"));

    /// <summary>The old room is left first.</summary>
    private void SetRoomName(string name)
    {
        if (name == Alias) return;
        test.WriteLog($"Set room {Alias} to {name}");
        if (Joined) test.Join(this);
        Joined = false;
        Alias = name;
    }

    [Tap("Join")] private void OnClickJoin() => test.Join(this);
    [Tap("Send")] private void OnClickSend() => test.Send(this, string.Create(CultureInfo.InvariantCulture, $"TestMessage_{_testMessageIndex++}"));
    [Tap("Archive")] private void OnClickFetchArchive() => test.FetchArchive(this);
    [Tap("CountUsers")] private void OnClickGetConnectedUsers() => test.GetConnectedUsers(this);

    private static string Line(ChatMessage message) =>
        string.Create(CultureInfo.InvariantCulture, $"{message.TimeStamp:dd/MM/yyyy h:mm} {message.NickName}: {message.Text}");
}

/// <summary>Lines that follow what comes last.</summary>
public sealed class ChatTestText : Component
{
    private readonly List<string> lines = [];

    [Part("Lines")] private TextView text = null!;
    [Part("View")] private ScrollView view = null!;

    public void Append(string line)
    {
        lines.Add(line);
        Show(atEnd: true);
    }

    public void Prepend(IEnumerable<string> older)
    {
        lines.InsertRange(0, older);
        Show(atEnd: false);
    }

    public void Clear()
    {
        lines.Clear();
        Show(atEnd: true);
    }

    private void Show(bool atEnd)
    {
        UIUtils.setText(text, string.Join('\n', lines));
        view.NormalisedPosition = new Vector2(0, atEnd ? 0 : 1);
    }
}
