using System.Globalization;
using System.Net.Http.Headers;
using System.Text;

namespace Stonewake.Game.Chat;

/// <summary>The chat service behind the game server: the device registers, the game server names the session of each room, and a request that the
/// service holds until somebody speaks reads it.</summary>
public sealed class HalvernChat : Component, IChat
{
    private const string Bucket = "chat", ProductId = "735", Token = "norvmobi_access_token";
    private const int LongPoll = 4, Forbidden = 403;

    /// <summary>Seconds after which the token is replaced.</summary>
    private const double RenewAfter = 3480;
    private const double AskAgainAfter = 2;

    private static readonly int[] Expected = [200, 500];

    private readonly Dictionary<string, Room> rooms = [];
    private HttpClient? client;
    private CancellationTokenSource stop = new();
    private ChatConfig config = null!;
    private ChatListener listener = null!;
    private string federatedId = "", accessToken = "";
    private bool initialised;

    private sealed class Room(string session)
    {
        public string Session => session;
        public bool IsRead { get; set; }
        public int Users { get; set; }

        /// <summary>A message is on its way; the next one comes after it.</summary>
        public bool IsWriting { get; set; }

        /// <summary>Of the oldest line that was read, and of the next one; 0 before the first.</summary>
        public int First { get; set; }
        public int Next { get; set; }
    }

    private sealed record Reply(int Status, string Body, int? Users);

    public void Initialise(ChatConfig chatConfig, ChatListener chatListener)
    {
        Disconnect();
        (config, listener) = (chatConfig, chatListener);
        // Each room that is read keeps a connection.
        client ??= new HttpClient(new SocketsHttpHandler { AllowAutoRedirect = false, UseCookies = false, UseProxy = false }) { Timeout = TimeSpan.FromSeconds(30) };
        Run(Start(stop.Token));
    }

    public void Disconnect()
    {
        stop.Cancel();
        stop = new();
        initialised = false;
        rooms.Clear();
    }

    public void JoinRoom(string roomAlias)
    {
        if (!initialised) listener.OnJoinRoomFailed(roomAlias, JoinFailedReason.CHAT_NOT_INITIALISED);
        else if (rooms.TryGetValue(roomAlias, out var known)) Run(Open(roomAlias, known, stop.Token));
        else
        {
            var run = stop.Token;
            ServerManager.SharedInstance.Ask("/api/halvern/getSessions", null, Expected, (status, reply) =>
            {
                if (run.IsCancellationRequested) return;
                if (status != 200) listener.OnJoinRoomFailed(roomAlias, JoinFailedReason.SERVER_ERROR);
                else if (reply.Text(roomAlias) is not { Length: > 0 } session) listener.OnJoinRoomFailed(roomAlias, JoinFailedReason.SESSION_FOR_ALIAS_NOT_FOUND);
                else Run(Open(roomAlias, rooms[roomAlias] = new Room(session), run));
            }, new Dictionary<string, string> { ["aliases"] = roomAlias });
        }
    }

    public void LeaveRoom(string roomAlias)
    {
        if (rooms.TryGetValue(roomAlias, out var room)) room.IsRead = false;
        listener.OnLeaveRoom(roomAlias);
    }

    public void RemoveRoom(string roomAlias) => rooms.Remove(roomAlias);

    public int GetNumConnectedUsers(string roomAlias) => rooms.TryGetValue(roomAlias, out var room) ? room.Users : 0;

    public void FetchArchive(string roomAlias, int maxMessages)
    {
        if (rooms.TryGetValue(roomAlias, out var room) && room.First > 1) Run(Fetch(roomAlias, room, Math.Max(1, room.First - maxMessages), stop.Token));
        else listener.OnNewArchivedMessages(roomAlias, []);
    }

    public void SendMessage(string roomAlias, ChatMessage message)
    {
        if (!message.IsValid) listener.OnSendMessageFailed(roomAlias, "Message is not valid");
        else if (rooms.TryGetValue(roomAlias, out var room)) Run(Write(roomAlias, room, message, stop.Token));
        else listener.OnSendMessageFailed(roomAlias, "Room doesn't exist");
    }

    protected override void OnDestroyed()
    {
        stop.Cancel();
        client?.Dispose();
    }

    private IEnumerator<Wait?> Start(CancellationToken run)
    {
        for (var isFirst = true; ; isFirst = false)
        {
            var registration = Send($"{config.ProfileConfigUrl}?action=register&productid={ProductId}&deviceuid={Uri.EscapeDataString(GameSessionManager.SharedInstance.GetUID())}", null, run);
            yield return Wait.Until(() => registration.IsCompleted);
            if (run.IsCancellationRequested) yield break;
            if (JsonReading.Parse(registration.Result.Body).At("device") is not { } known || known.Text("error").Length > 0)
            {
                listener.OnInitialisationError("Failed to initialise user profile");
                yield break;
            }
            (federatedId, accessToken) = (known.Text("federated_id"), known.Text(Token));
            // Until the game server knows who that is, the service says nothing to him.
            (var isKnown, var hasFailed) = (false, false);
            ServerManager.SharedInstance.Ask("/api/halvern/register", null, Expected, (status, _) => (isKnown, hasFailed) = (status == 200, status != 200), new Dictionary<string, string> { ["federatedId"] = federatedId });
            yield return Wait.Until(() => isKnown || hasFailed || run.IsCancellationRequested);
            if (run.IsCancellationRequested) yield break;
            if (hasFailed)
            {
                listener.OnInitialisationError("Failed to register userId with federateId");
                yield break;
            }
            if (isFirst)
            {
                initialised = true;
                listener.OnInitialised(federatedId);
            }
            yield return Wait.Seconds(RenewAfter);
            if (run.IsCancellationRequested) yield break;
        }
    }

    private IEnumerator<Wait?> Open(string alias, Room room, CancellationToken run)
    {
        if (room.IsRead) yield break;
        var buckets = Post(run, ("action", "bucket_list"), ("game_session_id", room.Session));
        yield return Wait.Until(() => buckets.IsCompleted);
        if (run.IsCancellationRequested) yield break;
        if (JsonReading.Parse(buckets.Result.Body) is not JsonArray list || !list.Any(static bucket => bucket.Text("id") == Bucket))
        {
            rooms.Remove(alias);
            listener.OnJoinRoomFailed(alias, buckets.Result.Status is 200 or Forbidden ? JoinFailedReason.ROOM_NOT_FOUND : JoinFailedReason.SERVER_ERROR);
            yield break;
        }
        (room.IsRead, room.First, room.Next) = (true, 0, 0);
        listener.OnJoinRoom(alias);
        while (room.IsRead)
        {
            var lines = Post(run, [("action", "get"), ("game_session_id", room.Session), ("bucket", Bucket), ("longpoll", Text(LongPoll)), .. room.Next > 0 ? new[] { ("start", Text(room.Next)) } : []]);
            yield return Wait.Until(() => lines.IsCompleted);
            if (run.IsCancellationRequested || !room.IsRead) yield break;
            if (JsonReading.Parse(lines.Result.Body) is not JsonArray read)
            {
                room.IsRead = false;
                listener.OnReadMessagesFailed(alias, "Error reading json");
                yield break;
            }
            room.Users = lines.Result.Users ?? room.Users;
            foreach (var line in read)
            {
                if (room.First == 0) room.First = line.Int("id");
                room.Next = line.Int("id") + 1;
                if (line.At("data") is not null) listener.OnNewMessage(alias, Message(line));
            }
        }
    }

    private IEnumerator<Wait?> Fetch(string alias, Room room, int start, CancellationToken run)
    {
        var body = $"action=get&{Token}={Uri.EscapeDataString(accessToken)}&game_session_id={Uri.EscapeDataString(room.Session)}&bucket={Bucket}&start={Text(start)}&end={Text(room.First - 1)}";
        var lines = Ask();
        yield return Wait.Until(() => lines.IsCompleted);
        // No answer does not mean that there is nothing older.
        while (!run.IsCancellationRequested && room.IsRead && lines.Result.Status != 200)
        {
            yield return Wait.Seconds(AskAgainAfter);
            lines = Ask();
            yield return Wait.Until(() => lines.IsCompleted);
        }
        if (run.IsCancellationRequested || !room.IsRead) yield break;
        var read = JsonReading.Parse(lines.Result.Body) as JsonArray ?? [];
        if (read.Count > 0) room.First = read[0].Int("id");
        listener.OnNewArchivedMessages(alias, [.. read.Where(static line => line.At("data") is not null).Select(Message)]);

        Task<Reply> Ask() => Send(config.ServerUrl, new StringContent(body, Encoding.UTF8, "text/string"), run);
    }

    private IEnumerator<Wait?> Write(string alias, Room room, ChatMessage message, CancellationToken run)
    {
        yield return Wait.Until(() => !room.IsWriting || run.IsCancellationRequested);
        room.IsWriting = true;
        var data = new JsonObject { ["message"] = message.Text, ["fromName"] = message.NickName }.ToJsonString();
        var answer = Post(run, ("action", "set"), ("game_session_id", room.Session), ("bucket", Bucket), ("data", data));
        yield return Wait.Until(() => answer.IsCompleted);
        room.IsWriting = false;
        if (run.IsCancellationRequested || answer.Result.Status == 200) yield break;
        // Who says too much at once sees his words, and nobody else does.
        if (answer.Result.Status == Forbidden && JsonReading.Parse(answer.Result.Body).Text("reason") == "Spam detected") listener.OnNewMessage(alias, message);
        else listener.OnSendMessageFailed(alias, "Server error");
    }

    private static ChatMessage Message(JsonNode? line) => new(line.Int("id"), line.Text("fed_id"), line.At("data").Text("fromName"), line.At("data").Text("message"),
        DateTime.TryParse(line.Text("date"), CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out var date) ? date : TimeUtils.NowUTC);

    private Task<Reply> Post(CancellationToken run, params (string Name, string Value)[] fields)
    {
        var body = new JsonObject();
        foreach (var (name, value) in fields) body[name] = value;
        body[Token] = accessToken;
        return Send(config.ServerUrl, new StringContent(body.ToJsonString(), Encoding.UTF8, new MediaTypeHeaderValue("application/json")), run);
    }

    /// <summary>A failure has the status 0 and no text.</summary>
    private async Task<Reply> Send(string url, HttpContent? content, CancellationToken run)
    {
        try
        {
            using var request = new HttpRequestMessage(content is null ? HttpMethod.Get : HttpMethod.Post, url) { Content = content };
            using var response = await client!.SendAsync(request, run).ConfigureAwait(false);
            var users = response.Headers.TryGetValues("Connected-Users", out var values) && int.TryParse(values.First(), CultureInfo.InvariantCulture, out var count) ? count : (int?)null;
            return new((int)response.StatusCode, await response.Content.ReadAsStringAsync(run).ConfigureAwait(false), users);
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException or InvalidOperationException or UriFormatException)
        {
            return new(0, "", null);
        }
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
