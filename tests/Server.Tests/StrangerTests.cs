using System.Net;
using static Stonewake.Server.Tests.WireTests;

namespace Stonewake.Server.Tests;

/// <summary>Others on the same machine, and web pages in the player's browser, can reach the port. Without the secret that is all they can do.</summary>
public sealed class StrangerTests : ServerTest
{
    [Theory]
    [InlineData("/api/auth/b", "", """{"platformUserId":"device"}""")]
    [InlineData("/api/auth/b", "?platformUserId=device", "")]
    [InlineData("/fakeAuth", "?platformUserId=device", "")]
    public void Nobody_logs_in_or_ends_the_session_without_the_secret(string path, string query, string body)
    {
        Assert.DoesNotContain("token", Client.Post(path, query, body).Body);
        Assert.Equal(200, Client.Send(Client.Batch(Win(Few))).Status);
        using var other = new WireClient(Client.Port, "another secret");
        Assert.ThrowsAny<Exception>(() => other.LogIn());
        Assert.Equal(200, Client.Send(Client.Batch(Win(Few))).Status);
    }

    [Theory]
    [InlineData("Host", "127.0.0.1", HttpStatusCode.OK)]
    [InlineData("Host", "evil.example", HttpStatusCode.Forbidden)]
    [InlineData("Origin", "https://evil.example", HttpStatusCode.Forbidden)]
    [InlineData("Sec-Fetch-Site", "cross-site", HttpStatusCode.Forbidden)]
    [InlineData("Sec-Fetch-Site", "none", HttpStatusCode.OK)]
    public void A_web_page_gets_no_answer(string header, string value, HttpStatusCode answer)
    {
        using var http = new HttpClient();
        using var request = new HttpRequestMessage(HttpMethod.Get, $"http://127.0.0.1:{Client.Port}/help");
        request.Headers.Add(header, value);
        using var reply = http.Send(request);
        Assert.Equal(answer, reply.StatusCode);
    }

    [Fact]
    public void Devices_that_nobody_vouches_for_are_forgotten()
    {
        var mine = Register("mine");
        var (uid, token) = Client.Identity;
        Client.Post("/api/halvern/register", $"?uid={uid}&token={token}&federatedId={mine.Text("federated_id")}", "");
        var first = Register("stranger").Text("federated_id");
        for (var i = 0; i < 30; i++) Register("stranger" + i);
        Assert.NotEqual(first, Register("stranger").Text("federated_id"));
        Assert.Equal(mine.Text("federated_id"), Register("mine").Text("federated_id"));
        Assert.Equal("", Register(new string('x', 100_000)).Text("federated_id"));

        JsonNode? Register(string device) =>
            JsonNode.Parse(Client.Post("/chat", "", new JsonObject { ["action"] = "register", ["deviceuid"] = device }.ToJsonString()).Body).At("device");
    }
}
