using System.Globalization;

namespace Stonewake.Server.Tests;

public sealed class ChatTests
{
    private static JsonObject Asking(string token, string session, string action = "get") =>
        new() { ["action"] = action, ["norvmobi_access_token"] = token, ["game_session_id"] = session, ["bucket"] = "chat" };

    /// <summary>A device gets a token for the asking, but only a player who is logged in gives it a place in a room.</summary>
    [Fact]
    public void Only_players_hear_what_is_said_and_only_where_they_belong()
    {
        using var game = new PlayedGame();
        using var client = new WireClient(game.Server.Port, PlayedGame.Secret);
        client.LogIn();
        var device = JsonNode.Parse(client.Post("/chat", "?action=register&productid=735&deviceuid=somebody", "").Body).At("device");
        var (token, id) = (device.Text("norvmobi_access_token"), device.Text("federated_id"));
        Assert.Equal([403, 403], [Ask(token, "General"), Ask("", "General")]);

        var (uid, secret) = client.Identity;
        Assert.Equal(440, client.Post("/api/halvern/register", $"?uid={uid}&token=wrong&federatedId={id}", "").Status);
        Assert.Equal(500, client.Post("/api/halvern/register", $"?uid={uid}&token={secret}&federatedId=another", "").Status);
        Assert.Equal(200, client.Post("/api/halvern/register", $"?uid={uid}&token={secret}&federatedId={id}", "").Status);
        Assert.Equal([200, 200, 403, 403, 403],
        [
            Ask(token, "General"), Ask(token, "Channel#012"), Ask(token, "Channel#-1"), Ask(token, "Guild 1"), Ask(token, "state")
        ]);

        int Ask(string token, string session) => client.Post("/chat", "", Asking(token, session).ToJsonString()).Status;
    }

    [Fact]
    public void Players_in_one_room_are_counted()
    {
        using var game = new PlayedGame();
        using var first = new WireClient(game.Server.Port, PlayedGame.Secret);
        using var second = new WireClient(game.Server.Port, PlayedGame.Secret);
        var token = Enter(first, "one");
        var before = Present();
        Assert.Equal(200, second.Post("/fakeAuth", "?platformUserId=another", "").Status);
        Enter(second, "another");
        Assert.Equal([.. before, $"{second.Identity.Uid}"], Present());

        string[] Present() => [.. ((JsonArray)JsonNode.Parse(first.Post("/chat", "", Asking(token, "Channel#012", "get_connected_users").ToJsonString()).Body)!)
            .Select(static user => user.Text("federateId"))];
    }

    /// <summary>Also when nobody has listened for a day, in the middle of a talk.</summary>
    [Fact]
    public void People_are_heard_when_they_speak_and_once()
    {
        using var game = new PlayedGame();
        using var client = new WireClient(game.Server.Port, PlayedGame.Secret);
        var token = Enter(client, "one");
        for (var step = 0; step < 300; step++)
        {
            game.Skip(step == 150 ? TimeSpan.FromDays(1) : TimeSpan.FromSeconds(3));
            var lines = (JsonArray)JsonNode.Parse(client.Post("/chat", "", Asking(token, "Channel#012").ToJsonString()).Body)!;
            var dates = lines.Select(static line => DateTime.Parse(line.Text("date"), CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal)).ToArray();
            Assert.Equal(dates.Order().Distinct(), dates);
            Assert.True(dates[^1] <= TimeUtils.NowUTC.AddSeconds(1));
        }
    }

    private static string Enter(WireClient client, string device)
    {
        client.LogIn(device);
        var known = JsonNode.Parse(client.Post("/chat", "?action=register&productid=735&deviceuid=" + device, "").Body).At("device");
        var (uid, secret) = client.Identity;
        Assert.Equal(200, client.Post("/api/halvern/register", $"?uid={uid}&token={secret}&federatedId={known.Text("federated_id")}", "").Status);
        Assert.Equal(200, client.Post("/chat", "", Asking(known.Text("norvmobi_access_token"), "Channel#012").ToJsonString()).Status);
        return known.Text("norvmobi_access_token");
    }
}
