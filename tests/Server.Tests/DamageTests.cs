using Microsoft.Data.Sqlite;
using Stonewake.Rules.Platform;
using Stonewake.Server.Players;
using static Stonewake.Server.Tests.WireTests;

namespace Stonewake.Server.Tests;

/// <summary>Whatever happens to the player's file, his game goes on from the newest state that is left of it.</summary>
public sealed class DamageTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("stonewake-damage-").FullName;
    private readonly MovedClock clock = new();

    private string DataFile => Path.Combine(folder, "player.db");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>The first two prizes are in the copies that were made while playing; the third came after the last one, and then the program was killed.</summary>
    [Theory]
    [InlineData("nothing", 3)]
    [InlineData("empty", 2)]
    [InlineData("cut", 2)]
    [InlineData("noise", 2)]
    [InlineData("deleted", 2)]
    [InlineData("a folder", 2)]
    [InlineData("another file", 2)]
    [InlineData("a document", 2)]
    [InlineData("no log", 2)]
    [InlineData("a cut log", 2)]
    [InlineData("a spoiled log", 2)]
    [InlineData("the newest copy too", 1)]
    public void A_damaged_game_goes_on_from_its_newest_sound_copy(string damage, int prizes)
    {
        var kept = 0;
        Play(client =>
        {
            kept = client.Money() + new[] { Many, Few, Few }.Take(prizes).Sum();
            Win(client, Many);
            WaitForCopy(client);
            Win(client, Few);
            WaitForCopy(client);
            Win(client, Few);
            foreach (var file in Directory.GetFiles(folder)) File.Copy(file, file + ".killed");
        });
        foreach (var file in Directory.GetFiles(folder).Where(file => !file.EndsWith(".killed", StringComparison.Ordinal))) File.Delete(file);
        foreach (var file in Directory.GetFiles(folder)) File.Move(file, file[..^".killed".Length]);
        Damage(damage);

        var recovery = Play(client => Assert.Equal(kept, client.Money()));
        Assert.Equal(damage != "nothing", recovery is not null);
        if (recovery is not null) Assert.InRange(clock.Now.UtcDateTime - recovery.CopyFrom!.Value, TimeSpan.Zero, TimeSpan.FromMinutes(5));
        // It is as sound as ever.
        Assert.Null(Play(client => Assert.Equal(kept, client.Money())));
    }

    /// <summary>As where a virus scanner reads each new file.</summary>
    [Fact]
    public void A_copy_that_can_be_neither_written_nor_deleted_does_not_end_the_game()
    {
        var coins = 0;
        Play(client =>
        {
            WaitForCopy(client);
            clock.Now += TimeSpan.FromSeconds(30);
            Directory.CreateDirectory($"{DataFile}.{clock.Now:yyyyMMdd-HHmmss}.copy.new");
            Win(client, Few);
            coins = client.Money();
        });
        Assert.Null(Play(client => Assert.Equal(coins, client.Money())));
    }

    /// <summary>Once there is nothing left to do in the first weeks, the game still asks what is to be done.</summary>
    [Fact]
    public void After_the_last_task_none_is_wanted()
    {
        var tasks = System.Xml.Linq.XDocument.Load(Path.Combine(PlayedGame.Assets.Root, "Content", "bubblesTasksDefinitions.xml")).Root!.Elements();
        Play(static client => Assert.Equal("", client.Do("bubbles/status").At("bubbles").Text("currentTask")), account => account["bubbles"] = new JsonObject
        {
            ["currentTask"] = "bubble_task_01_02", ["completedTasks"] = new JsonObject(tasks.GroupBy(static task => task.Attribute("chapterSku")!.Value)
                .Select(static chapter => KeyValuePair.Create<string, JsonNode?>(chapter.Key,
                    new JsonArray([.. chapter.Select(static task => (JsonNode)task.Attribute("sku")!.Value)])))),
        });
    }

    [Fact]
    public void A_newer_game_is_left_alone()
    {
        Play(static _ => { });
        using (var database = new SqliteConnection($"Data Source={DataFile};Pooling=False"))
        {
            database.Open();
            using var command = database.CreateCommand();
            command.CommandText = "PRAGMA user_version = 1000";
            command.ExecuteNonQuery();
        }
        var before = File.ReadAllBytes(DataFile);
        var error = Assert.Throws<AggregateException>(() => Play(static _ => { }));
        Assert.Equal(WhyClosed.IsFromNewerVersion, Assert.IsType<ClosedGameException>(error.InnerException).Why);
        Assert.Equal(before, File.ReadAllBytes(DataFile));
    }

    [Fact]
    public void A_damaged_game_without_a_copy_is_kept_and_a_new_one_begins()
    {
        File.WriteAllText(DataFile, "These are not the coins that you are looking for.");
        Assert.Equal(new(null), Play(static client => client.Money()));
        Assert.Contains(Directory.GetFiles(folder), static file => file.Contains(".damaged-"));
    }

    /// <summary>As the game tells him to: the folder of one computer is laid over that of another, where somebody has started the game more often.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_game_brought_from_another_computer_stays(bool wasKilledThere)
    {
        var (brought, coins) = (Path.Combine(folder, "brought"), 0);
        Play(client =>
        {
            Win(client, Many);
            WaitForCopy(client);
            coins = client.Money();
        });
        Directory.CreateDirectory(brought);
        foreach (var file in Directory.GetFiles(folder)) File.Move(file, Path.Combine(brought, Path.GetFileName(file)));

        for (var i = 0; i < 5; i++) Play(WaitForCopy);
        Play(client =>
        {
            WaitForCopy(client);
            Win(client, Few);
            if (wasKilledThere) File.Copy(DataFile + "-wal", DataFile + ".log");
        });
        if (wasKilledThere) File.Move(DataFile + ".log", DataFile + "-wal");
        foreach (var file in Directory.GetFiles(brought)) File.Copy(file, Path.Combine(folder, Path.GetFileName(file)), overwrite: true);

        Assert.Null(Play(client => Assert.Equal(coins, client.Money())));
        // Its own copies came along, and no other one ever takes their place.
        File.Delete(DataFile);
        Assert.NotNull(Play(client => Assert.Equal(coins, client.Money())));
    }

    [Fact]
    public void An_older_game_that_the_player_puts_back_stays()
    {
        var (kept, coins) = (DataFile + ".kept", 0);
        Play(client => coins = client.Money());
        File.Copy(DataFile, kept);
        Play(client =>
        {
            Win(client, Few);
            WaitForCopy(client);
        });
        File.Copy(kept, DataFile, overwrite: true);
        Assert.Null(Play(client => Assert.Equal(coins, client.Money())));
        File.Delete(DataFile);
        Play(client => Assert.Equal(coins, client.Money()));
    }

    [Theory]
    [InlineData("events.json")]
    [InlineData("german.json")]
    public void A_mistake_in_the_content_names_its_file(string name)
    {
        var server = Directory.CreateDirectory(Path.Combine(folder, "Server", "Languages")).Parent!.FullName;
        var own = Path.Combine(PlayedGame.Assets.Root, "Server");
        foreach (var file in Directory.GetFiles(own, "*", SearchOption.AllDirectories)) File.Copy(file, Path.Combine(server, Path.GetRelativePath(own, file)));
        Directory.CreateSymbolicLink(Path.Combine(folder, "Content"), Path.Combine(PlayedGame.Assets.Root, "Content"));
        File.AppendAllText(Directory.GetFiles(server, name, SearchOption.AllDirectories)[0], "}");
        Assert.EndsWith(name, Assert.Throws<ClosedGameException>(() => new ServerContent(folder, static _ => { })).Place);
    }

    private void Damage(string how)
    {
        if (how is not ("nothing" or "no log" or "a cut log" or "a spoiled log")) Settle();
        switch (how)
        {
            case "empty": File.WriteAllBytes(DataFile, []); break;
            case "cut": File.WriteAllBytes(DataFile, File.ReadAllBytes(DataFile)[..5000]); break;
            case "noise": Spoil(DataFile, 4096); break;
            case "deleted": File.Delete(DataFile); break;
            case "a folder":
                File.Delete(DataFile);
                Directory.CreateDirectory(DataFile);
                break;
            case "another file": File.WriteAllText(DataFile, """{"sc":1000000}"""); break;
            case "a document": SpoilDocument(DataFile); break;
            case "no log": File.Delete(DataFile + "-wal"); break;
            case "a cut log": File.WriteAllBytes(DataFile + "-wal", File.ReadAllBytes(DataFile + "-wal")[..100]); break;
            case "a spoiled log": Spoil(DataFile + "-wal", 40); break;
            case "the newest copy too":
                File.WriteAllBytes(DataFile, []);
                SpoilDocument(Copies().Max(StringComparer.Ordinal)!);
                break;
        }
    }

    /// <summary>Brings the log into the file.</summary>
    private void Settle()
    {
        using var database = new SqliteConnection($"Data Source={DataFile};Pooling=False");
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = "PRAGMA wal_checkpoint(TRUNCATE)";
        command.ExecuteScalar();
    }

    private static void SpoilDocument(string file)
    {
        var bytes = File.ReadAllBytes(file);
        // What is no longer in use stands in the file, too.
        for (int at = 0, next; (next = bytes.AsSpan(at).IndexOf("\"sc\":"u8)) >= 0; at += next + 1) bytes[at + next] = (byte)'x';
        File.WriteAllBytes(file, bytes);
    }

    private static void Spoil(string file, int from)
    {
        using var stream = File.OpenWrite(file);
        stream.Position = from;
        stream.Write(new byte[4096]);
    }

    private string[] Copies() => Directory.GetFiles(folder, "*.copy");

    private static void Win(WireClient client, int amount) => client.Send(client.Batch(WireTests.Win(amount)));

    /// <summary>The copy is there, and the oldest one of today has gone for it.</summary>
    private void WaitForCopy(WireClient client)
    {
        clock.Now += TimeSpan.FromMinutes(2);
        for (var i = 0; !Copies().Any(copy => copy.Contains($"{clock.Now:HHmmss}")) || Copies().Count(copy => copy.Contains($"{clock.Now:yyyyMMdd}")) > 2; i++)
        {
            Assert.True(i < 500, "There is no copy.");
            client.Do("noop");
            Thread.Sleep(5);
        }
    }

    private Recovery? Play(Action<WireClient> play, Action<JsonObject>? newPlayer = null)
    {
        var server = Task.Run(() => LocalServer.Start(new()
        {
            DataFile = DataFile, AssetFolder = PlayedGame.Assets.Root, Secret = ServerProcess.Secret, Clock = clock, NewPlayer = newPlayer
        })).Result;
        using (var client = new WireClient(server.Port, ServerProcess.Secret))
        {
            client.LogIn();
            play(client);
        }
        Task.Run(() => server.DisposeAsync().AsTask()).Wait();
        return server.Recovery;
    }
}
