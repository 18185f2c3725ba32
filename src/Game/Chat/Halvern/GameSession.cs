namespace Stonewake.Game.Chat.Halvern;

/// <summary>Buckets of the chat service for those who may enter.</summary>
/// <param name="cluster">The address that keeps it.</param>
public sealed class GameSession(string id, string cluster, int maxMessages, int longPoll)
{
    /// <summary>All that the service tells about a session.</summary>
    public sealed record SessionInfoJson(string status, string cluster, string owner, string product, string portal, string created, string expiration,
        IReadOnlyList<string> allowed, IReadOnlyList<string> joined, IReadOnlyList<string> banned, string matchmacking, string game_session_id);

    private readonly OrderedDictionary<string, Bucket> _buckets = [];

    public string id { get; } = id;
    public string cluster { get; } = cluster;
    public IReadOnlyDictionary<string, Bucket> buckets => _buckets;

    /// <param name="onCreated">Is told what went wrong; nothing if the bucket is there.</param>
    /// <param name="rights">Who may read and write.</param>
    public void CreateBucket(string bucket, Bucket.BucketType type, Action<string> onCreated, string rights = "rw") =>
        HalvernRequest.Post(GameSessionManager.GetSessionURL(), "bucket_create").AddField("game_session_id", id)
            .AddField("type", Bucket.BucketTypeToString(type)).AddField("bucket", bucket).AddField("rights", rights).Send(reply =>
        {
            var error = reply.Error.Length > 0 ? reply.Error
                : reply.Json is not JsonObject answer ? "Error reading json"
                : answer.Text("error").Length > 0 ? $"An error occured : {answer.Text("error")} Reason : {answer.Text("reason")}"
                : answer.Text("game_session_id").Length == 0 ? "game_Session_id not found in json" : "";
            if (error.Length == 0) _buckets[bucket] = new(bucket, rights, type, maxMessages, longPoll, this);
            onCreated(error);
        });

    /// <summary>Finds out which buckets there are. Those that are known stay as they are.</summary>
    public void ListBucket(Action<string> onListed) =>
        HalvernRequest.Post(GameSessionManager.GetSessionURL(), "bucket_list").AddField("game_session_id", id).Send(reply =>
        {
            if (reply.Error.Length == 0)
                foreach (var bucket in reply.Json as JsonArray ?? [])
                    _buckets.TryAdd(bucket.Text("id"),
                        new(bucket.Text("id"), bucket.Text("rights"),
                            bucket.Text("type").Contains("log", StringComparison.Ordinal) ? Bucket.BucketType.BUCKET_LOG : Bucket.BucketType.BUCKET_OBJECT,
                            maxMessages, longPoll, this));
            onListed(reply.Error.Length > 0 ? reply.Error : reply.Json is JsonArray ? "" : "Error reading json array");
        });

    /// <summary>Ends it for everybody.</summary>
    public void Stop(Action<bool> onClosed) => Ask("stop").Send(reply => onClosed(reply.Error.Length == 0 && reply.Json.Text("game_session_id").Length > 0));

    public void GetHalvernInfo(Action<string, SessionInfoJson?> onInfo) => Ask("info").Send(reply =>
    {
        if (reply.Error.Length > 0) onInfo(reply.Error, null);
        else if (reply.Json is not JsonObject info) onInfo("Error reading json", null);
        else
            onInfo("",
                new(info.Text("status"), info.Text("cluster"), info.Text("owner"), info.Text("product"),
                    info.Text("portal"), info.Text("created"), info.Text("expiration"),
                    Texts("allowed"), Texts("joined"), Texts("banned"), info.Text("matchmacking"), info.Text("game_session_id")));

        string[] Texts(string name) => [.. (reply.Json.Items(name) ?? []).Select(static text => text.AsText())];
    });

    public void Leave(Action<string> onLeft) => Ask("leave").Send(reply => onLeft(Failure(reply)));

    public void Ban(IEnumerable<string> ids, Action<string> onBanned) =>
        Ask("ban").AddField("banned", $"[{string.Join(',', ids)}]").Send(reply => onBanned(Failure(reply)));

    private HalvernRequest Ask(string action) => HalvernRequest.Post(cluster, action).AddField("game_session_id", id);

    private string Failure(HalvernReply reply) =>
        reply.Error.Length > 0 ? reply.Error
        : reply.Json is not JsonObject answer ? "Error reading json"
        : answer.Text("error").Length > 0 ? $"{answer.Text("error")} {answer.Text("reason")}"
        : answer.Text("game_session_id") == id ? "" : "Error while leaving the session: " + reply.Body;
}
