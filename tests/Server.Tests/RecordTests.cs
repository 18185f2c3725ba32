using System.IO.Compression;

namespace Stonewake.Server.Tests;

public sealed class RecordTests : ServerTest
{
    private const string Collect = "/api/sessionTracking/collect";

    private static readonly HttpClient Http = new();

    private string Player => $"?uid={Client.Identity.Uid}&token={Client.Identity.Token}";

    private void Allow(bool allowed) => Client.Post("/api/privacy/set", $"{Player}&tracking={(allowed ? 1 : 0)}", "");

    private int Send(string path, string more, string text)
    {
        using var zipped = new MemoryStream();
        using (var zip = new GZipStream(zipped, CompressionLevel.Fastest, leaveOpen: true)) zip.Write(System.Text.Encoding.UTF8.GetBytes(text));
        using var content = new ByteArrayContent(text.Length == 0 ? [] : zipped.ToArray());
        return (int)Http.PostAsync(new Uri($"http://127.0.0.1:{Client.Port}{path}{Player}{more}"), content).Result.StatusCode;
    }

    private int Tell(string name, string filling = "") => Send(Collect, $"&trackingID={Client.Identity.Uid}",
        new JsonObject
        {
            ["t"] = Clock.Now.ToUnixTimeMilliseconds(),
            ["l"] = new JsonArray(new JsonObject { ["e"] = name, ["o"] = 0, ["p"] = new JsonObject { ["text"] = filling } })
        }.ToJsonString());

    private string ExportAddress => "?code=" + JsonNode.Parse(Client.Post("/api/export/code", Player, "").Body).Text("code");

    private JsonNode Stored() => JsonNode.Parse(Client.Post("/api/export/userdata", ExportAddress, "").Body)!;

    private string[] Events() => [.. Stored().Items("record")!.Select(static happened => happened.Text("event"))];

    [Theory]
    [InlineData("?page=stored&language=de", "de", "Gespeichertes")]
    [InlineData("?page=nowhere&language=../english", "en", "Help")]
    public async Task Help_is_a_page_for_any_browser(string query, string language, string title)
    {
        using var reply = await Http.GetAsync(new Uri($"http://127.0.0.1:{Client.Port}/help{query}"));
        var page = await reply.Content.ReadAsStringAsync();
        Assert.Equal("text/html", reply.Content.Headers.ContentType!.MediaType);
        Assert.Contains($"<html lang=\"{language}\">", page);
        Assert.Contains($"<h1>{title}</h1>", page);
    }

    [Fact]
    public void Players_read_what_all_that_is_before_they_see_it()
    {
        var page = Client.Post("/api/export/userdata", ExportAddress + "&language=de", "").Body;
        Assert.InRange(page.IndexOf("<h1>Gespeichertes</h1>", StringComparison.Ordinal), 0, page.IndexOf("&quot;player&quot;", StringComparison.Ordinal));
    }

    [Fact]
    public void Only_players_who_have_said_yes_are_recorded()
    {
        Assert.Equal(406, Tell("early"));
        Allow(true);
        Assert.Equal(411, Send(Collect, $"&trackingID={Client.Identity.Uid}", ""));
        Assert.Equal(406, Send(Collect, "&trackingID=1;DROP TABLE tracked", "{}"));
        Assert.Equal((200, 200), (Tell("yes"), Tell("yes")));
        Assert.Equal(440, Client.Post(Collect, $"?uid={Client.Identity.Uid}&token=wrong&trackingID={Client.Identity.Uid}", "").Status);
        Assert.Equal(["yes"], Events());
        Allow(false);
        Assert.Empty(Events());
    }

    [Fact]
    public void The_record_is_kept_for_thirty_days_and_never_grows_large()
    {
        Allow(true);
        Tell("old");
        Clock.Now += TimeSpan.FromDays(20);
        Tell("newer");
        Clock.Now += TimeSpan.FromDays(11);
        Tell("newest");
        Assert.Equal(["newer", "newest"], Events());
        for (var i = 0; i < 5; i++)
        {
            Clock.Now += TimeSpan.FromSeconds(1);
            Tell("large" + i, new string('x', 5_000_000));
        }
        Assert.Equal(["large2", "large3", "large4"], Events());
    }

    [Fact]
    public void A_player_who_takes_back_his_consent_is_deleted_from_every_record()
    {
        Allow(true);
        Tell("secret");
        // While one copy is being made, no other begins.
        Assert.True(Patience.Await(() => IsIn("*.copy") && IsIn("player.db*"), () =>
        {
            Clock.Now += TimeSpan.FromMinutes(2);
            Tell("another");
        }, pause: 100));
        Allow(false);
        Assert.True(Patience.Await(() => !IsIn("*"), pause: 100));

        bool IsIn(string files) => Directory.GetFiles(Folder, files).Any(static place =>
        {
            try
            {
                using var file = new FileStream(place, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
                using var reader = new StreamReader(file, System.Text.Encoding.Latin1);
                return reader.ReadToEnd().Contains("secret", StringComparison.Ordinal);
            }
            // The server had it only for a moment.
            catch (FileNotFoundException) { return false; }
        });
    }

    [Fact]
    public void The_last_fifty_reports_are_kept()
    {
        Allow(true);
        for (var i = 1; i <= 60; i++) Send("/api/report/send", $"&code={i}", "[]");
        var reports = Stored().Items("reports")!;
        Assert.Equal((50, "11", "60"), (reports.Count, reports[0].Text("code"), reports[^1].Text("code")));
    }
}
