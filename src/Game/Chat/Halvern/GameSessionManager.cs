using System.Globalization;

namespace Stonewake.Game.Chat.Halvern;

/// <summary>Asks the chat service which clusters it has and which sessions they keep. What comes last of an answer says what went wrong.</summary>
public sealed class GameSessionManager
{
    private const int LongPoll = 4;
    private const string Unreadable = "Error reading json";

    private static readonly PerWorld<string> sessionURL = new(static () => "");

    private string productId = "";
    private string[] clusters = [];
    private int maxMessages;
    private bool isInit;

    public static string GetSessionURL() => sessionURL.Value;

    public void Initialization(string productId, string sessionURL, int maxMessages, Action<string> onInit)
    {
        (this.productId, this.maxMessages, GameSessionManager.sessionURL.Value) = (productId, maxMessages, sessionURL);
        Ask("clusters").AddField("productid", productId).Send(reply =>
        {
            if (reply.Error.Length == 0 && reply.Json.Items("clusters") is { } names)
                (clusters, isInit) = ([.. names.Select(static name => AddressOf(name.AsText()))], true);
            onInit(reply.Error.Length > 0 ? reply.Error : isInit ? "" : Unreadable);
        });
    }

    /// <param name="allowed">Who may enter besides the player.</param>
    /// <param name="expirationInSecond">0 keeps it for as long as the service likes.</param>
    /// <param name="type">"global" lets everybody in.</param>
    public void CreateGameSession(Action<GameSession?, string> onCreated, IEnumerable<string> allowed,
        int expirationInSecond = 0, string portal = "google", string matchmaking = "", string type = "", string mutex = "")
    {
        if (!isInit)
        {
            onCreated(null, "Not initialised");
            return;
        }
        Ask("start").AddField("productid", productId).AddField("allowed", new JsonArray([.. allowed]).ToJsonString())
            .AddField("expiration", expirationInSecond > 0 ? expirationInSecond.ToString(CultureInfo.InvariantCulture) : "")
            .AddField("portal", portal).AddField("matchmaking", matchmaking).AddField("type", type).AddField("mutex", mutex).Send(reply =>
        {
            if (reply.Error.Length > 0) onCreated(null, "Failed with error : " + reply.Error);
            else if (reply.Json.Text("error").Length > 0) onCreated(null, $"Failed with error : {reply.Json.Text("error")} {reply.Json.Text("reason")}");
            else if (reply.Json.Text("cluster").Length == 0 || reply.Json.Text("game_session_id").Length == 0) onCreated(null, Unreadable);
            else onCreated(SessionOf(reply.Json), "");
        });
    }

    /// <summary>Those of one cluster, or of all. A cluster that fails takes nothing from the others.</summary>
    public void ListGameSession(Action<IReadOnlyList<GameSession>, string> onListed, string cluster = "")
    {
        var (found, error, left) = (new List<GameSession>(), "", new Queue<string>(cluster.Length > 0 ? [cluster] : clusters));
        Next();

        void Next()
        {
            if (!left.TryDequeue(out var url)) onListed(found, error);
            else HalvernRequest.Post(url, "list").AddField("productid", productId).Send(reply =>
            {
                if (reply.Error.Length > 0) error = $"Error with cluster {url} : {reply.Error}";
                else if (reply.Json is not JsonArray sessions) error = Unreadable + " array";
                else found.AddRange(sessions.Select(SessionOf));
                Next();
            });
        }
    }

    public void JoinSession(Action<string, string> onJoined, string sessionID) => Ask("join").AddField("game_session_id", sessionID).Send(reply =>
        onJoined(sessionID,
            reply.Error.Length > 0 ? reply.Error
                : reply.Json is not JsonObject answer ? Unreadable
                : answer.Text("error").Length > 0 ? $"{answer.Text("error")} : {answer.Text("reason")}"
                : ""));

    private GameSession SessionOf(JsonNode? session) => new(session.Text("game_session_id"), AddressOf(session.Text("cluster")), maxMessages, LongPoll);

    /// <summary>A cluster is spoken to like the service itself.</summary>
    private static string AddressOf(string cluster) =>
        (GetSessionURL().StartsWith("http:", StringComparison.OrdinalIgnoreCase) ? "http://" : "https://") + cluster;

    private static HalvernRequest Ask(string action) => HalvernRequest.Post(GetSessionURL(), action);
}
