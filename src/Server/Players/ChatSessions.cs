using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;

namespace Stonewake.Server.Players;

/// <summary>Chat rooms that the player opens himself: for people whom he invites, or for everybody.</summary>
internal sealed class ChatSessions(ServerPlayer player)
{
    public const string Private = "Private ", Global = "Global ";

    private const string Kind = "chatSession";
    private const int MostSessions = 20, MostBuckets = 10, MostGuests = 100;

    public static bool IsOwn(string session) => session.StartsWith(Private, StringComparison.Ordinal) || session.StartsWith(Global, StringComparison.Ordinal);

    /// <summary>None that has been left or is over.</summary>
    public IEnumerable<string> Open => player.Documents.All(Kind).Select(static session => session.Key).Where(IsOpen);

    public bool IsOpen(string session) => Find(session) is { } found && !found.Flag("left");

    public bool Has(string session, string bucket) => Find(session).Members("buckets").Has(bucket);

    /// <summary>Whom the player has invited and not sent away.</summary>
    public Person[] Guests(string session)
    {
        var (found, banned) = (Find(session), Texts(Find(session), "banned"));
        return [.. Texts(found, "allowed").Except(banned)
            .Select(id => long.TryParse(id, CultureInfo.InvariantCulture, out var uid) ? player.People.Find(uid) : null).OfType<Person>()];
    }

    public string Start(JsonObject wishes)
    {
        foreach (var (old, _) in player.Documents.All(Kind).OrderByDescending(static session => session.Value.Long("created")).Skip(MostSessions - 1))
            Stop(old);
        var id = (wishes.Text("type") == "global" ? Global : Private) + RandomNumberGenerator.GetHexString(24, lowercase: true);
        var session = player.Documents.Change(Kind, id);
        (session["created"], session["allowed"], session["buckets"]) = (player.Now, Array(Ids(wishes.Text("allowed"))), new JsonObject());
        if (wishes.Long("expiration") is > 0 and var seconds) session["until"] = player.Now + Math.Min(seconds, int.MaxValue) * 1000;
        foreach (var name in new[] { "portal", "matchmaking" }) session[name] = wishes.Text(name);
        return id;
    }

    /// <summary>Also for somebody who has left.</summary>
    public bool Join(string session)
    {
        if (Find(session) is null) return false;
        player.Documents.Change(Kind, session).Remove("left");
        return true;
    }

    public void Leave(string session) => player.Documents.Change(Kind, session)["left"] = true;

    public void Stop(string session)
    {
        foreach (var (bucket, _) in Find(session).Members("buckets") ?? []) player.Documents.Remove(ChatRooms.Kind, ChatRooms.LogOf(session, bucket));
        player.Documents.Remove(Kind, session);
    }

    public void Ban(string session, string ids)
    {
        var found = player.Documents.Change(Kind, session);
        found["banned"] = Array(Texts(found, "banned").Union(Ids(ids)));
    }

    public bool AddBucket(string session, JsonObject wishes)
    {
        var buckets = player.Documents.Change(Kind, session).Members("buckets")!;
        if (wishes.Text("bucket").Length is 0 or > 40 || buckets.Count >= MostBuckets) return false;
        buckets.TryAdd(wishes.Text("bucket"), new JsonObject { ["type"] = wishes.Text("type", "log"), ["rights"] = wishes.Text("rights", "rw") });
        return true;
    }

    public JsonArray Buckets(string session) =>
        new([.. Find(session).Members("buckets")!
            .Select(static bucket => new JsonObject { ["id"] = bucket.Key, ["type"] = bucket.Value.Text("type"), ["rights"] = bucket.Value.Text("rights") })]);

    /// <param name="self">What the service calls the player.</param>
    public JsonObject Info(string session, string self)
    {
        var found = Find(session);
        return new()
        {
            ["game_session_id"] = session, ["status"] = "open", ["owner"] = self, ["portal"] = found.Text("portal"),
            ["matchmacking"] = found.Text("matchmaking"), ["created"] = found.Text("created"), ["expiration"] = found.Text("until"),
            ["allowed"] = Array(Texts(found, "allowed")), ["banned"] = Array(Texts(found, "banned")),
            ["joined"] = Array(Guests(session).Select(static guest => guest.Uid.ToString(CultureInfo.InvariantCulture)).Prepend(self)),
        };
    }

    private JsonObject? Find(string session) =>
        player.Documents.Find(Kind, session) is { } found && found.Long("until", long.MaxValue) > player.Now ? found : null;

    private static IEnumerable<string> Texts(JsonNode? session, string name) => (session.Items(name) ?? []).Select(static text => text.AsText());

    /// <summary>With or without quotes around them.</summary>
    private static IEnumerable<string> Ids(string list) =>
        list.Trim('[', ']').Split(',').Select(static id => id.Trim(' ', '"')).Where(static id => id.Length is > 0 and <= 40).Distinct().Take(MostGuests);

    private static JsonArray Array(IEnumerable<string> texts) => new([.. texts.Select(static text => JsonValue.Create(text))]);
}
