using Microsoft.Data.Sqlite;

namespace Stonewake.Game.Tests.Tracking;

public sealed class RecordTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    private string Logs => Path.Combine(game.Folder, "trackingLogs");

    public void Dispose()
    {
        // What is still being written would come back.
        game.World.Quit();
        game.Dispose();
    }

    /// <summary>What the page shows that tells the player what is stored.</summary>
    private JsonObject Stored()
    {
        JsonObject? all = null;
        game.World.Device.OpenAddress = address =>
        {
            using var browser = new HttpClient();
            var page = browser.GetStringAsync(address).Result;
            var below = page[(page.IndexOf("<pre>", StringComparison.Ordinal) + 5)..page.LastIndexOf("</pre>", StringComparison.Ordinal)];
            all = (JsonObject)JsonNode.Parse(System.Net.WebUtility.HtmlDecode(below))!;
            // Somebody who finds the address later sees nothing.
            Assert.Equal(System.Net.HttpStatusCode.NotFound, browser.GetAsync(address).Result.StatusCode);
        };
        game.Open<PopupCityBuildingSettings>(PopupCityBuildingSettings.NAME).setTab(1);
        game.Run(0.5);
        game.Tap("ButtonExportUserData");
        game.RunUntil(() => all is not null);
        PopupManager.Instance.closeAll();
        return all!;
    }

    private string[] Buttons() => Recorded("STWK_SHOP_ENTRY", "Button");

    private string[] Recorded(string happening, string value) => [.. Stored()
        .Items("record")!
        .Where(happened => happened.Text("event") == happening)
        .Select(happened => happened.At("values").Text(value))];

    private static void Allow(bool allowed) => GDPRManager.SharedInstance.SetUserConsentGiven(allowed, false);

    /// <summary>Until all that was recorded lies on the disk.</summary>
    private void Write(params string[] buttons)
    {
        foreach (var button in buttons) TrackingStatesManager.Instance.TrackShopEntry(button);
        game.RunUntil(() => Directory.Exists(Logs)
            && Array.TrueForAll(buttons,
                button => Directory.GetFiles(Logs, "*.txt", SearchOption.AllDirectories).Any(file => File.ReadAllText(file).Contains($"\"{button}\""))));
    }

    /// <summary>The log goes whenever the player looks away.</summary>
    private void Send(Func<bool> hasCome) => game.RunUntil(() =>
    {
        game.World.Pause(true);
        game.World.Pause(false);
        game.Run(0.5);
        return hasCome();
    });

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
    public void It_has_what_is_spent_at_the_Ring_and_at_the_Warming_Stone()
    {
        game.LogIn();
        Allow(true);
        var (flow, pupil) = (ManagerGameFlow.getThis(), CreatureManager.Instance.Obtained.items().First(static creature => creature.CanLevelUp));
        flow.addActionGatchaStone("gatcha_stone_medium", eOpenType.E_NONE, false, false, null);
        game.Settle();
        flow.addActionGatchaStone("gatcha_part_big", eOpenType.E_NONE, true, false, null);
        flow.addActionGatchaExclussiveOpen(null, "exclusive_stone_velvet", false);
        flow.addActionGatchaChest("chest_big", eOpenType.E_PAID, null);
        flow.addActionCreaturePotionConsume(pupil.ID, "potion_small", 2, null);
        game.Settle();
        Send(() => Recorded("STWK_ECO_SPENT", "Currency").Length > 5);
        Assert.Equal(["Medium_Soulstone", "Large_Soulstone_Part", "exclusiveStone", "Big_Key", "Large_Chest", "Small_Potion"],
            Recorded("STWK_ECO_SPENT", "Currency"));
        Assert.Equal(["Boulder", "MonolithChip", "Velvet"], Recorded("STWK_MONSTER", "Stone_Id").Where(static stone => stone.Length > 0));
    }

    [Fact]
    public void It_has_who_comes_into_a_guild_and_who_leaves()
    {
        game.LogIn();
        Allow(true);
        CatalogueTests.Join(game);
        ManagerGuilds.getThis().leave(static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(static () => ManagerGuilds.getThis() is { IsIdle: true, UserGuildId: "" });
        Send(() => Recorded("STWK_GUILD_RECRUIT", "Guild_Action").Length > 1);
        Assert.Equal(["Join", "Leave_Guild"], Recorded("STWK_GUILD_RECRUIT", "Guild_Action"));
    }

    [Fact]
    public void It_has_where_somebody_was_short_and_that_he_went_to_the_shop()
    {
        game.LogIn();
        Allow(true);
        ManagerGameFlow.getThis().spend("thing", null, null, [new(Currency.eType.E_HARD, 1_000_000)]);
        game.Run(0.5);
        game.Tap("ButtonContinue");
        Send(() => Recorded("STWK_NEC_POPUP", "Screen").Length > 1);
        Assert.Equal(["ScreenCityBuilding", "ScreenShop"], Recorded("STWK_NEC_POPUP", "Screen"));
    }

    /// <summary>The player's file was deleted, but the device remembers what he said.</summary>
    [Fact]
    public void A_server_that_has_forgotten_the_yes_is_told_again()
    {
        game.LogIn();
        Allow(true);
        Write("first");
        game.RunUntil(() => GDPRManager.SharedInstance.NotifyConsentState == GDPRManager.ENotifyConsentState.InSync);
        game.StopServer();
        foreach (var file in Directory.GetFiles(game.Folder, "player.db*")) File.Delete(file);
        game.StartServer();
        game.StartClient();
        game.LogIn();
        Send(() => Buttons().Length > 0);
        Assert.Equal(["first"], Buttons());
    }

    [Fact]
    public void A_server_that_cannot_take_it_does_not_disturb_the_player_and_gets_it_later()
    {
        game.LogIn();
        Allow(true);
        Write("first");
        Rename("tracked", "lost");
        Rename("report", "lost_report");
        game.World.Log.Exception(new InvalidOperationException("a test"));
        Send(() => HasFailed("report/send") && HasFailed("sessionTracking/collect"));
        game.Run(1);
        Assert.False(PopupManager.Instance.PopupsOpen);
        Rename("lost", "tracked");
        Rename("lost_report", "report");
        Send(() => Buttons().Length > 0);
        Assert.Equal(["first"], Buttons());

        bool HasFailed(string path)
        {
            // The server writes there at any time.
            lock (game.Messages) return game.Messages.Any(message => message.StartsWith($"Server: /api/{path}: ", StringComparison.Ordinal));
        }

        void Rename(string table, string name)
        {
            using var database = new SqliteConnection($"Data Source={game.DataFile};Pooling=False");
            database.Open();
            using var command = new SqliteCommand($"ALTER TABLE {table} RENAME TO {name}", database);
            command.ExecuteNonQuery();
        }
    }

    [Fact]
    public void The_choice_is_in_the_settings()
    {
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_CITY_BUILDING_SETTINGS);
        PopupManager.Instance.get<PopupCityBuildingSettings>(PopupCityBuildingSettings.NAME)!.setTab(1);
        game.Run(0.5);
        game.Tap("ButtonMoreInfo");
        game.RunUntil(static () => PopupManager.Instance.exists("DialogConfirmLegalCheck"));
        game.Run(0.5);
        game.Tap("ButtonCheck01");
        game.Tap("ButtonOk");
        game.RunUntil(static () => !PopupManager.Instance.exists("DialogConfirmLegalCheck"));
        Assert.Equal((ManagerGameFlow.eGameState.E_CITY_BUILDING_SETTINGS, true), (ManagerGameFlow.getThis().CurrentState, TrackingStatesManager.CanTrack));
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

    [Fact]
    public void Events_of_each_kind_are_recorded_while_somebody_plays()
    {
        game.LogIn();
        Allow(true);
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_CITY_BUILDING);
        PlayedGame.WinClinks();
        game.Settle();
        game.World.Log.Exception(new InvalidOperationException("a test"));
        game.World.Log.Exception(new InvalidOperationException("a test"));
        game.RunUntil(() => Stored().Items("reports")!.Count > 0);
        game.Restart();
        game.World.Pause(true);
        game.World.Pause(false);
        game.RunUntil(() => Stored().Items("record")!.Count(static happened => happened.Text("event") == "02_END_SESSION") == 1);
        var stored = Stored();
        var told = stored.Items("record")!.Select(static happened => happened.Text("event")).ToHashSet();
        Assert.Superset(new HashSet<string> { "01_START_SESSION", "STWK_MAP_FUNNEL", "STWK_ECO_EARN", "STWK_UNIVERSE", "STWK_LOADING", "02_END_SESSION" },
            told);
        var earned = stored.Items("record")!.First(static happened => happened.Text("event") == "STWK_ECO_EARN").At("values");
        Assert.Equal(("SC", $"{PlayedGame.Prize}", "Lottery", "false"),
            (earned.Text("Currency"), earned.Text("Amount_Delta"), earned.Text("Eco_Group"), earned.Text("Gift_Box")));
        Assert.Single(stored.Items("reports")!);
    }
}
