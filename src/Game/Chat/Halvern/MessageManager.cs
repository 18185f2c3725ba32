namespace Stonewake.Game.Chat.Halvern;

/// <summary>The sessions that the player knows: those of the game's rooms, and those to which people were invited.</summary>
public sealed class MessageManager
{
    private const string ChatBucket = "Chat";

    private readonly OrderedDictionary<string, GameSession> sessions = [];
    private readonly GameSessionManager directory = new();

    public IReadOnlyList<GameSession> GameSessions => [.. sessions.Values];

    public GameSession? Find(string sessionId) => sessions.GetValueOrDefault(sessionId);

    /// <param name="onInit">Is told what went wrong; nothing if all sessions are known.</param>
    public void Initialization(string productId, string sessionURL, int maxMessages, Action<string> onInit) => directory.Initialization(productId,
        sessionURL, maxMessages, error =>
    {
        if (error.Length > 0) onInit(error);
        else UpdateListSession(onInit);
    });

    public void UpdateListSession(Action<string> onInit) => directory.ListGameSession((found, error) =>
    {
        if (error.Length == 0) Keep(found);
        onInit(error);
    });

    /// <summary>One that is known stays as it is.</summary>
    public void AddGameSession(string sessionId, string cluster, int maxMessages, int longPoll) =>
        sessions.TryAdd(sessionId, new(sessionId, cluster, maxMessages, longPoll));

    /// <summary>A room for the player and those whom he invites.</summary>
    /// <param name="onCreated">What went wrong, the session and its bucket.</param>
    public void CreateChat(Action<string, string, string> onCreated, IEnumerable<string> participants, int expirationInSeconds = 0) =>
        Create(onCreated, participants, expirationInSeconds, "");

    /// <summary>A room for everybody.</summary>
    public void CreateGlobalChat(Action<string, string, string> onCreated, int expirationInSeconds = 0) => Create(onCreated, [], expirationInSeconds, "global");

    /// <param name="onJoined">The session, and what went wrong.</param>
    public void JoinSession(Action<string, string> onJoined, string sessionId) => directory.JoinSession((_, refused) =>
    {
        if (refused.Length > 0) onJoined(sessionId, refused);
        else directory.ListGameSession((found, error) =>
        {
            if (error.Length == 0) Keep(found);
            if (error.Length > 0) onJoined(sessionId, error);
            else if (!found.Any(session => session.id == sessionId)) onJoined(sessionId, $"Error : Session {sessionId} not found in the updated list");
            else sessions[sessionId].ListBucket(failure => onJoined(sessionId, failure));
        });
    }, sessionId);

    private void Create(Action<string, string, string> onCreated, IEnumerable<string> participants, int expiration, string type) =>
        directory.CreateGameSession((session, error) =>
        {
            if (session is null)
            {
                onCreated(error, "", "");
                return;
            }
            sessions[session.id] = session;
            session.CreateBucket(ChatBucket, Bucket.BucketType.BUCKET_LOG,
                failure => onCreated(failure, failure.Length > 0 ? "" : session.id, failure.Length > 0 ? "" : ChatBucket));
        }, participants, expiration, type: type);

    /// <summary>Whoever reads in one of them goes on reading.</summary>
    private void Keep(IReadOnlyList<GameSession> found)
    {
        foreach (var session in found) sessions.TryAdd(session.id, session);
    }
}
