using System.Globalization;

namespace Stonewake.Game.Chat.Halvern;

/// <summary>A line as the service keeps it.</summary>
/// <param name="id">Its number in the bucket; 0 on the way there.</param>
/// <param name="from">Of who wrote it, as the service calls him.</param>
/// <param name="look">His avatar, if the service knows it.</param>
public sealed record Message(int id, string from, string fromName, string message, DateTime timestamp, JsonObject? look = null)
{
    private const string DEFAULT_LOCALE = "en-US";

    /// <summary>What a bucket stores of it.</summary>
    public string Data => new JsonObject
    {
        ["from"] = from, ["fromName"] = fromName, ["message"] = message,
        ["timestamp"] = timestamp.ToString("O", CultureInfo.InvariantCulture), ["locale"] = GetLocale(),
    }.ToJsonString();

    public static string GetLocale() => CultureInfo.CurrentCulture.Name is { Length: > 0 } name ? name : DEFAULT_LOCALE;

    /// <summary>None for an entry that holds nothing.</summary>
    internal static Message? Of(JsonNode? entry)
    {
        if (entry.At("data") is not { } data) return null;
        const DateTimeStyles universal = DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal;
        if (!DateTime.TryParse(entry.Text("date"), CultureInfo.InvariantCulture, universal, out var date)) date = TimeUtils.NowUTC;
        return new(entry.Int("id"), entry.Text("fed_id"), data.Text("fromName"), data.Text("message"), date, data.Members("look"));
    }
}

/// <summary>A part of a session: a log, whose entries have rising numbers, or a single object.</summary>
public sealed class Bucket(string id, string rights, Bucket.BucketType type, int maxMessages, int longPoll, GameSession session)
{
    public enum BucketType { BUCKET_OBJECT, BUCKET_LOG }

    private const string Unreadable = "Error reading json array";

    private readonly List<Message> _messages = [];
    private readonly Queue<(Message Message, Action<bool, bool> OnWritten)> writes = [];
    private object? reading;

    public string Id => id;
    public string Rights => rights;
    public BucketType Type => type;
    public int numConnectedUsers { get; private set; }

    /// <summary>Of the oldest entry that was read, and after the newest; -1 before the first.</summary>
    public int firstIndex { get; private set; } = -1;
    public int lastIndex { get; private set; } = -1;

    /// <summary>The newest that were read, the oldest first.</summary>
    public IReadOnlyList<Message> messages => _messages;
    public bool IsRead => reading is not null;

    public static string BucketTypeToString(BucketType type) => type == BucketType.BUCKET_LOG ? "log" : "object";

    /// <summary>From now on until it is stopped, or something goes wrong. The service holds each question until somebody speaks.</summary>
    public void ReadMessages(Action<Message> onMessage, Action<string> onError)
    {
        if (type != BucketType.BUCKET_LOG) return;
        StopReadMessages();
        var run = reading = new();
        Poll();

        void Poll()
        {
            var request = Ask("get").AddField("longpoll", longPoll);
            if (lastIndex > 0) request.AddField("start", lastIndex);
            request.Send(reply =>
            {
                if (reading != run) return;
                if (reply.Json is not JsonArray entries)
                {
                    StopReadMessages();
                    onError("Error reading json");
                    return;
                }
                numConnectedUsers = reply.ConnectedUsers ?? numConnectedUsers;
                foreach (var entry in entries)
                {
                    if (firstIndex < 0) firstIndex = entry.Int("id");
                    lastIndex = entry.Int("id") + 1;
                    if (Message.Of(entry) is not { } message) continue;
                    _messages.Add(message);
                    if (_messages.Count > maxMessages) _messages.RemoveAt(0);
                    onMessage(message);
                    if (reading != run) return;
                }
                Poll();
            });
        }
    }

    public void StopReadMessages()
    {
        reading = null;
        (firstIndex, lastIndex) = (-1, -1);
        _messages.Clear();
    }

    /// <summary>One after the other, so that they stand in the order in which they were said.</summary>
    /// <param name="onWritten">Whether it was sent, and if not, whether there were too many.</param>
    public void WriteMessage(Message message, Action<bool, bool> onWritten)
    {
        writes.Enqueue((message, onWritten));
        if (writes.Count == 1) Write();
    }

    /// <summary>The entries from start to end; -1 leaves a bound out. Of those that are more than the bucket keeps the newest count.</summary>
    /// <param name="onArchived">Gets what went wrong, or the messages.</param>
    public void FetchArchive(int start, int end, Action<string, IReadOnlyList<Message>> onArchived)
    {
        if (type != BucketType.BUCKET_LOG) return;
        var (run, request) = (reading, Ask("get").AddField("longpoll", longPoll));
        if (start != -1) request.AddField("start", start);
        if (end != -1) request.AddField("end", end);
        request.SendAsText(reply =>
        {
            if (reading != run) return;
            if (reply.Json is not JsonArray entries)
            {
                onArchived(Unreadable, []);
                return;
            }
            var older = entries.Select(Message.Of).OfType<Message>().TakeLast(Math.Max(0, maxMessages - _messages.Count)).ToArray();
            if (older.Length > 0) firstIndex = older[0].id;
            _messages.InsertRange(0, older);
            onArchived("", older);
        });
    }

    /// <param name="onUsers">Gets what went wrong, or everybody who is there.</param>
    public void GetConnectedUsers(Action<string, IReadOnlyList<string>> onUsers) =>
        HalvernRequest.Get(session.cluster, "get_connected_users").AddField("game_session_id", session.id).AddField("bucket", id).Send(reply =>
        {
            if (reply.Error.Length > 0) onUsers(reply.Error, []);
            else if (reply.Json is JsonArray users) onUsers("", [.. users.Select(static user => user.Text("federateId"))]);
            else onUsers(Unreadable, []);
        });

    private void Write() => Ask("set").AddField("data", writes.Peek().Message.Data).Send(reply =>
    {
        var isSent = reply.Error.Length == 0 && reply.Json.Text("game_session_id").Length > 0;
        var (_, onWritten) = writes.Dequeue();
        onWritten(isSent, !isSent && reply.Status == 403 && reply.Json.Text("error") == "Forbidden" && reply.Json.Text("reason") == "Spam detected");
        if (writes.Count > 0) Write();
    });

    private HalvernRequest Ask(string action) => HalvernRequest.Post(session.cluster, action).AddField("game_session_id", session.id).AddField("bucket", id);
}
