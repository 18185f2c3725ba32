using System.Globalization;

namespace Stonewake.Server.Tests;

/// <summary>The year as the server tells it, and what it pays.</summary>
public sealed class EventTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("stonewake-events-").FullName;
    private readonly MovedClock clock = new() { Now = new(2028, 1, 1, 12, 0, 0, TimeSpan.Zero) };
    private readonly List<IDisposable> clients = [];
    private LocalServer server = null!;

    public void Dispose()
    {
        clients.ForEach(static client => client.Dispose());
        Close();
        Directory.Delete(folder, recursive: true);
    }

    private void Close() => Task.Run(() => server.DisposeAsync().AsTask()).Wait();

    private WireClient Play(int level, string? assets = null)
    {
        server = Task.Run(() => LocalServer.Start(new()
        {
            DataFile = Path.Combine(folder, "player.db"), AssetFolder = assets ?? PlayedGame.Assets.Root,
            Secret = ServerProcess.Secret, Clock = clock, NewPlayer = account => account["profile"]!["level"] = level,
        })).Result;
        var client = new WireClient(server.Port, ServerProcess.Secret);
        clients.Add(client);
        client.LogIn();
        client.Do("universe");
        return client;
    }

    private static JsonNode[] EventsOf(WireClient client) =>
        [.. JsonNode.Parse(client.Game("customizer", new JsonObject { ["sid"] = JsonNode.Parse(client.Batch()).Long("sid") }.ToJsonString()).Body)
            .At("data").At("res").Items("liveEvents")!.Select(static told => told!)];

    private static JsonNode? Details(WireClient client, long code) =>
        JsonNode.Parse(client.Post("/api/geventm/detail",
            $"?uid={client.Identity.Uid}&token={client.Identity.Token}&codes={code.ToString(CultureInfo.InvariantCulture)}", "").Body)!.AsArray()[0];

    [Theory]
    [InlineData(1, "pvp", "upgrade", "specialDungeon", "purchaseMagicalShopCounter")]
    [InlineData(10, "specialDungeon")]
    [InlineData(50)]
    public void Every_day_of_a_year_has_an_event_with_something_to_do_and_another_one_to_look_forward_to(int level, params string[] closed)
    {
        var client = Play(level);
        var known = new HashSet<long>();
        for (var day = 0; day < 366; day++, clock.Now += TimeSpan.FromDays(1))
        {
            var events = EventsOf(client);
            var running = Array.FindAll(events, static told => told.Long("timeToStart") <= 0 && told.Long("timeToEnd") > 0);
            Assert.True(running.Length > 0 && Array.Exists(events, static told => told.Long("timeToStart") > 0), $"{clock.Now}");
            foreach (var code in running.Select(static told => told.Long("code")).Where(known.Add))
            {
                Assert.InRange(code, 1, int.MaxValue);
                var goals = Details(client, code).Members("goals")!;
                Assert.InRange(goals.Count, 5, 10);
                Assert.DoesNotContain(closed, feature => goals.ToJsonString().Contains($"\"{feature}\""));
            }
        }
        var festivals = JsonNode.Parse(File.ReadAllText(Path.Combine(PlayedGame.Assets.Root, "Server", "events.json"))).Items("festivals")!;
        Assert.Equal(53 + festivals.Count + 1, known.Count);
    }

    [Fact]
    public async Task The_poster_of_an_event_is_there_at_the_address_that_its_details_tell()
    {
        var client = Play(10);
        using var http = new HttpClient();
        foreach (var told in EventsOf(client))
        {
            var answer = await http.GetByteArrayAsync(new Uri(Details(client, told.Long("code")).At("images").Text("en")));
            Assert.Equal([0xFF, 0xD8, 0xFF], answer[..3]);
        }
    }

    /// <summary>The Borrowed Light shines from the 6th to the 15th of January.</summary>
    [Theory]
    [InlineData(5, 8)]
    [InlineData(6, 8)]
    [InlineData(11, 4)]
    [InlineData(14, 2)]
    [InlineData(15, 0)]
    public void Whoever_comes_late_to_an_event_can_still_finish_it(int day, int visits)
    {
        clock.Now = new(2028, 1, day, 20, 0, 0, TimeSpan.Zero);
        var client = Play(1);
        var goals = Details(client, 2028010602).Members("goals")!;
        Assert.Equal(visits, goals.Select(static goal => goal.Value).FirstOrDefault(static goal => goal.Text("type") == "dailyConnectionInEvent").Int("amount"));
    }

    [Fact]
    public void An_event_that_has_begun_stays_as_it_is_when_the_game_is_updated()
    {
        var older = Directory.CreateDirectory(Path.Combine(folder, "older")).FullName;
        var real = PlayedGame.Assets.Root;
        foreach (var entry in Directory.GetFileSystemEntries(real).Where(static entry => Path.GetFileName(entry) != "Server"))
            Directory.CreateSymbolicLink(Path.Combine(older, Path.GetFileName(entry)), entry);
        Directory.CreateDirectory(Path.Combine(older, "Server"));
        foreach (var entry in Directory.GetFileSystemEntries(Path.Combine(real, "Server")).Where(static entry => Path.GetFileName(entry) != "events.json"))
            Directory.CreateSymbolicLink(Path.Combine(older, "Server", Path.GetFileName(entry)), entry);
        var calendar = JsonNode.Parse(File.ReadAllText(Path.Combine(real, "Server", "events.json")))!;
        foreach (var asked in calendar.Items("weeks")!.Select(static week => week.Items("errands")!))
            while (asked.Count > 2) asked.RemoveAt(0);
        File.WriteAllText(Path.Combine(older, "Server", "events.json"), calendar.ToJsonString());

        var client = Play(1, older);
        var code = EventsOf(client).First(static told => told.Long("timeToStart") <= 0 && told.Long("code") % 100 == 1).Long("code");
        var errands = Details(client, code).Members("goals")!.ToJsonString();
        Close();
        client = Play(1);
        Assert.Equal(errands, Details(client, code).Members("goals")!.ToJsonString());
        clock.Now += TimeSpan.FromDays(7);
        code = EventsOf(client).First(static told => told.Long("timeToStart") <= 0 && told.Long("code") % 100 == 1).Long("code");
        Assert.NotEqual(errands.Count(static sign => sign == '{'), Details(client, code).Members("goals")!.ToJsonString().Count(static sign => sign == '{'));
    }

    [Fact]
    public void An_event_pays_what_is_done_once_and_whatever_the_clock_does()
    {
        var client = Play(1);
        var code = EventsOf(client).First(static told => told.Long("timeToStart") <= 0 && told.Long("code") % 100 == 3).Long("code");
        Grant(code, 1);
        Assert.Empty(Paid());
        for (var i = 0; i < 5; i++)
        {
            client.Do("dungeon/start", new() { ["dungeonDifficultyLevel"] = "difficulty_level_0000" });
            client.Do("dungeon/end", new() { ["dungeonDifficultyLevel"] = "difficulty_level_0000", ["success"] = true });
        }
        var money = client.Money();
        Grant(code, 1);
        client.Do("universe");
        var paid = client.Money();
        Assert.True(paid > money);
        Grant(code, 1);
        Grant(code, 99);
        Grant(code + 1, 1);
        Assert.Equal(["1"], Paid());
        client.Do("universe");
        Assert.Equal(paid, client.Money());
        foreach (var days in (int[])[30, -30])
        {
            clock.Now += TimeSpan.FromDays(days);
            client.Do("universe");
            Grant(code, 1);
            client.Do("universe");
            Assert.Equal(paid, client.Money());
        }

        void Grant(long from, int errand) =>
            client.Do("event/mission/grant", new() { ["eventId"] = from.ToString(CultureInfo.InvariantCulture), ["missionId"] = errand });
        string[] Paid() => [.. Details(client, code).At("progressData").Items("completed")!.Select(static id => id.AsText())];
    }
}
