using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;

namespace Stonewake.Server.Players;

/// <summary>Letters between people of the chat. Townsfolk answer theirs after a while.</summary>
/// <param name="self">What the service calls the player.</param>
internal sealed class ChatMail(ServerPlayer player, string self)
{
    private const string Kind = "chatMail";
    private const int MostLetters = 50, MostReceivers = 20, LongestText = 1000;
    private const long Writing = 60_000;

    private IEnumerable<KeyValuePair<string, JsonObject>> Here => player.Documents.All(Kind)
        .Where(letter => letter.Value.Long("at") - player.Now is <= 0 or > Writing && letter.Value.Long("until", long.MaxValue) > player.Now);

    public void Send(JsonObject fields)
    {
        var (text, title) = (fields.Text("message"), fields.Text("title"));
        if (text.Length is 0 or > LongestText || title.Length > LongestText) return;
        foreach (var receiver in fields.Text("destinations").Split('|').Distinct().Take(MostReceivers))
        {
            if (receiver == self) Put(self, title, text, player.Now, fields);
            else if (long.TryParse(receiver, CultureInfo.InvariantCulture, out var uid) && player.People.Find(uid) is { } person
                && new ChatAnswers(player.Content, player.Speech, []).To(text, person.Taste.Of(player.Now)).FirstOrDefault() is { } answer)
                Put(receiver, title, answer, player.Now + Writing, fields);
        }
    }

    public JsonArray List(string portal) =>
        new([.. Here.Where(letter => portal.Length == 0 || letter.Value.Text("portal") == portal)
            .OrderBy(static letter => letter.Value.Long("at"))
            .Select(static letter => new JsonObject { ["message_id"] = letter.Key })]);

    /// <summary>Most letters go when they are read.</summary>
    public JsonObject? Read(string id)
    {
        if (Here.FirstOrDefault(letter => letter.Key == id).Value is not { } letter) return null;
        if (!letter.Flag("stays")) player.Documents.Remove(Kind, id);
        return new()
        {
            ["from_fedid"] = letter.Text("from"), ["from_source"] = letter.Text("portal"), ["title"] = letter.Text("title"), ["message"] = letter.Text("text")
        };
    }

    private void Put(string from, string title, string text, long at, JsonObject fields)
    {
        foreach (var (old, _) in player.Documents.All(Kind).OrderByDescending(static letter => letter.Value.Long("at")).Skip(MostLetters - 1))
            player.Documents.Remove(Kind, old);
        var letter = player.Documents.Change(Kind, Guid.NewGuid().ToString("N"));
        (letter["from"], letter["title"], letter["text"], letter["at"], letter["portal"]) = (from, title, text, at, fields.Text("portal"));
        if (fields.Text("autodestruct") == "0") letter["stays"] = true;
        if (fields.Long("expiry") is > 0 and var seconds) letter["until"] = at + Math.Min(seconds, int.MaxValue) * 1000;
    }
}
