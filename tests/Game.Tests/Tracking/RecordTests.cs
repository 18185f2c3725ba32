namespace Stonewake.Game.Tests.Tracking;

public sealed class RecordTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    private string Logs => Path.Combine(game.Folder, "trackingLogs");

    public void Dispose() => game.Dispose();

    /// <summary>What the page shows that tells the player what is stored.</summary>
    private JsonObject Stored()
    {
        JsonObject? all = null;
        ServerManager.SharedInstance.Ask("/api/export/code", null, [200], (_, reply) =>
        {
            using var browser = new HttpClient();
            all = (JsonObject)JsonNode.Parse(browser.GetStringAsync(new Uri($"http://127.0.0.1:{game.Server.Port}/api/export/userdata?code={reply.Text("code")}")).Result)!;
        });
        game.RunUntil(() => all is not null);
        return all!;
    }

    private string[] Buttons() => [.. Stored().Items("record")!.Where(static happened => happened.Text("event") == "STWK_SHOP_ENTRY").Select(static happened => happened.At("values").Text("Button"))];

    private static void Allow(bool allowed) => GDPRManager.SharedInstance.SetUserConsentGiven(allowed, false);

    /// <summary>Until all that was recorded lies on the disk.</summary>
    private void Write(params string[] buttons)
    {
        foreach (var button in buttons) TrackingStatesManager.Instance.TrackShopEntry(button);
        game.RunUntil(() => Directory.Exists(Logs) && Array.TrueForAll(buttons, button => Directory.GetFiles(Logs, "*.txt", SearchOption.AllDirectories).Any(file => File.ReadAllText(file).Contains($"\"{button}\""))));
    }

    [Fact]
    public void Without_a_yes_a_day_of_play_leaves_no_file_and_no_row()
    {
        game.LogIn();
        for (var hour = 0; hour < 24; hour++)
        {
            game.Go(ManagerGameFlow.eGameState.E_MAP);
            game.Go(ManagerGameFlow.eGameState.E_CITY_BUILDING);
            TrackingStatesManager.Instance.TrackShopEntry("ButtonShop");
            game.World.Log.Exception(new InvalidOperationException("a test"));
            game.Pass(TimeSpan.FromHours(1));
        }
        game.Restart();
        game.World.Pause(true);
        game.World.Pause(false);
        game.Settle();
        var stored = Stored();
        Assert.False(Directory.Exists(Logs));
        Assert.Equal((0, 0, false), (stored.Items("record")!.Count, stored.Items("reports")!.Count, stored.Members("state").Has("counters")));
    }

    [Fact]
    public void With_it_every_event_arrives_once_whatever_ends_the_program()
    {
        game.LogIn();
        Allow(true);
        Write("first", "second", "second");
        // Killed: nobody has ended the session.
        game.StartClient();
        game.LogIn();
        game.RunUntil(() => Buttons().Length > 0);
        Assert.Equal(["first", "second", "second"], Buttons());

        // Killed between the server's answer and the deletion of what it has.
        Write("third");
        game.World.Pause(true);
        game.RunUntil(() => Directory.GetFiles(Logs, "*.json", SearchOption.AllDirectories).Length > 0);
        var logs = Directory.GetFiles(Logs, "*.json", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllText);
        game.World.Pause(false);
        game.RunUntil(() => Buttons().Contains("third"));
        game.StartClient();
        foreach (var (file, text) in logs)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, text);
        }
        game.LogIn();
        game.RunUntil(() => logs.Keys.All(static file => !File.Exists(file)));
        Assert.Equal(["first", "second", "second", "third"], Buttons());
        Assert.Equal(3, Stored().Items("record")!.Count(static happened => happened.Text("event") == "01_START_SESSION"));
    }

    [Fact]
    public void A_yes_that_is_taken_back_leaves_nothing()
    {
        game.LogIn();
        Allow(true);
        Write("first");
        game.Restart();
        game.RunUntil(() => Buttons().Length > 0);
        Write("second");
        Allow(false);
        game.RunUntil(() => !Directory.Exists(Logs) && GDPRManager.SharedInstance.NotifyConsentState == GDPRManager.ENotifyConsentState.InSync);
        var stored = Stored();
        Assert.Equal((0, false), (stored.Items("record")!.Count, stored.Members("state").Has("counters")));
    }
}
