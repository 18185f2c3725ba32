using System.Reflection;
using Stonewake.Engine;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Core;

public sealed class PersistenceTests : IDisposable
{
    private readonly string file = Path.Combine(Path.GetTempPath(), $"stonewake-test-{Guid.NewGuid():N}.json");

    private PreferenceStore? running;

    public void Dispose()
    {
        running?.Save().Wait();
        File.Delete(file);
    }

    /// <summary>A start of the program with what the last one has left on the disk, as after a kill.</summary>
    private PersistenceManager Start(string language = "en-US", string today = "2030-05-06 07:08:09")
    {
        running?.Save().Wait();
        var log = new EngineLog();
        var now = DateTime.SpecifyKind(DateTime.Parse(today, System.Globalization.CultureInfo.InvariantCulture), DateTimeKind.Utc);
        var host = new HeadlessHost(clock: new ManualClock(now), log: log, preferences: running = new PreferenceStore(file, log));
        host.World.Device.Language = language;
        return PersistenceManager.Instance;
    }

    [Fact]
    public void What_was_set_survives_a_kill()
    {
        var first = Start();
        first.AcceptedLegal = true;
        first.SpeedSelected = 3;
        first.MusicVolume = 0.25f;
        first.NewRunes = ["7", "12"];
        first.addSeenEvent("summer");
        first.addSeenEvent("summer");
        first.setTeamByLevelSku("level_0001", "1=>2");
        first.setTeamByLevelSku("level_0002", "4,5");
        first.incSpecialOffer("starter");
        first.incSpecialOffer("starter");
        first.setTimestampForRoomName("town", 1L << 40);

        var second = Start(today: "2031-01-01 00:00:00");
        second.addSeenEvent("winter");
        var third = Start();
        Assert.Equal((true, 3, 0.25f), (third.AcceptedLegal, third.SpeedSelected, third.MusicVolume));
        Assert.Equal(["7", "12"], third.NewRunes!);
        Assert.Equal(["summer", "winter"], third.SeenEvents!);
        Assert.Equal(("1=>2", "4,5", ""),
            (third.getTeamByLevelSku("level_0001"), third.getTeamByLevelSku("level_0002"), third.getTeamByLevelSku("level_0003")));
        Assert.Equal((2, 0), (third.getSpecialOffer("starter"), third.getSpecialOffer("other")));
        Assert.Equal((1L << 40, -1), (third.getTimestampForRoomName("town"), third.getTimestampForRoomName("harbour")));
        Assert.Equal(new DateTime(2030, 5, 6, 7, 8, 9), third.TimeRefreshExpeditions);
    }

    [Fact]
    public void Whoever_begins_anew_finds_only_settings()
    {
        var manager = Start();
        manager.setPlayer("1001", isNew: true);
        (manager.SpeedSelected, manager.Team0Name, manager.BubbleTaskInfo) = (2, "Mine", false);
        manager.addInfoButton("pvp");
        manager.setPlayer("1001", isNew: true);
        Assert.Equal((2, "", true, 0), (manager.SpeedSelected, manager.Team0Name, manager.BubbleTaskInfo, manager.InfoButtons!.Count));
    }

    [Theory]
    [InlineData("pt-BR", "pt")]
    [InlineData("zh-HK", "zh_tw")]
    [InlineData("zh-XX", "en")]
    [InlineData("sv-SE", "en")]
    public void Until_the_player_chooses_the_device_chooses_the_language(string device, string code)
    {
        Assert.Equal(code, Start(device).ISOLanguage);
        Start().ISOLanguage = "ja";
        Assert.Equal("ja", Start(device).ISOLanguage);
    }

    [Fact]
    public void Only_a_new_speed_is_told()
    {
        var manager = Start();
        var told = new List<int>();
        manager.OnSpeedChanged += told.Add;
        manager.SpeedSelected = 1;
        manager.SpeedSelected = 2;
        manager.SpeedSelected = 2;
        Assert.Equal([2], told);
    }

    [Fact]
    public async Task Damaged_values_count_as_none()
    {
        var log = new EngineLog();
        var store = new PreferenceStore(file, log);
        store.SetText("SpecialOffer", "{broken");
        store.SetText("SaveTeamBySku", "a=>;=>b;c;d=>1");
        store.SetInt("legal", 2);
        await store.Save();
        var manager = Start();
        Assert.Equal((0, false), (manager.getSpecialOffer("starter"), manager.AcceptedLegal));
        manager.incSpecialOffer("starter");
        Assert.Equal(1, manager.getSpecialOffer("starter"));
        Assert.Equal(("", "1"), (manager.getTeamByLevelSku("a"), manager.getTeamByLevelSku("d")));
    }

    [Theory]
    [InlineData("cut")]
    [InlineData("a list")]
    [InlineData("a folder")]
    public async Task Whatever_lies_in_the_place_of_the_file_makes_way(string what)
    {
        if (what == "a folder") Directory.CreateDirectory(file);
        else File.WriteAllText(file, what == "cut" ? "{ \"legal\": \"i1" : "[1]");
        Start().SpeedSelected = 3;
        Assert.True(await running!.Save());
        Assert.Equal(3, Start().SpeedSelected);
        if (what == "a folder") Directory.Delete(file + ".damaged");
        else File.Delete(file + ".damaged");
    }

    [Fact]
    public async Task What_no_disk_takes_is_never_said_to_be_there()
    {
        // A file is no folder, so nothing can be written below it.
        File.WriteAllText(file, "");
        var store = new PreferenceStore(Path.Combine(file, "below"), new EngineLog());
        store.SetInt("first", 1);
        var first = store.Save();
        store.SetInt("second", 2);
        await store.Save();
        Assert.False(await first);
    }

    /// <summary>Scanners and backups do that, above all on Windows. What the game begins with then must never replace the player's own.</summary>
    [Fact]
    public async Task Settings_that_another_program_holds_are_there_again_at_the_next_start()
    {
        Start().SpeedSelected = 3;
        Assert.True(await running!.Save());
        using (new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) Start().SpeedSelected = 2;
        Assert.False(await running.Save());
        Assert.Equal(3, Start().SpeedSelected);
        var held = new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        var release = Task.Delay(200).ContinueWith(_ => held.Dispose(), TaskScheduler.Default);
        Assert.Equal(3, Start().SpeedSelected);
        await release;
    }

    /// <summary>Otherwise the player would be greeted like a new one.</summary>
    [Theory]
    [InlineData((byte)',', (byte)'-')]
    [InlineData((byte)'"', (byte)0xff)]
    public async Task One_wrong_byte_costs_one_value_at_most(byte right, byte wrong)
    {
        var store = new PreferenceStore(file, new EngineLog());
        foreach (var key in "abcd") store.SetText(key.ToString(), "Grüße, {\"" + key);
        Assert.True(await store.Save());
        var bytes = File.ReadAllBytes(file);
        bytes[Array.LastIndexOf(bytes, right)] = wrong;
        File.WriteAllBytes(file, bytes);
        // The program may end before it has written anything.
        for (var start = 0; start < 2; start++)
            Assert.InRange("abcd".Count(key => new PreferenceStore(file, new EngineLog()).GetText(key.ToString()) == "Grüße, {\"" + key), 3, 4);
        File.Delete(file + ".damaged");
    }

    /// <summary>The file is text that anything may have spoiled. Whatever stands in it, the town opens, and so does all that reads from it.</summary>
    [Fact]
    public void No_value_keeps_the_player_out()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var manager = PersistenceManager.Instance;
        foreach (var property in typeof(PersistenceManager).GetProperties().Where(static property => property is { CanRead: true, CanWrite: true }
            && !property.GetMethod!.IsStatic)) property.SetValue(manager, property.GetValue(manager));
        Visit(game);
        var values = (Dictionary<string, object>)typeof(PreferenceStore).GetField("values", BindingFlags.Instance | BindingFlags.NonPublic)!
            .GetValue(game.World.Preferences)!;
        var written = values.ToArray();
        Assert.True(written.Length > 100);
        (int, float, string)[] spoiled =
        [
            (int.MinValue, float.NaN, ""), (int.MaxValue, float.PositiveInfinity, "-1"),
            (13, -1, ",x;=>,{"), (2, 1e30f, """{"a":[null,{}],"0":"x"}"""), (-1, 0, "[1,{},null,\"x\"]")
        ];
        foreach (var (number, fraction, text) in spoiled)
        {
            foreach (var (key, value) in written) values[key] = value switch { int => number, float => fraction, _ => text };
            game.Messages.Clear();
            game.StartClient();
            game.LogIn();
            Visit(game);
            Assert.Equal("", string.Join('\n', game.Messages.Where(static message => message.StartsWith("E", StringComparison.Ordinal)).Distinct()));
        }
    }

    private static void Visit(PlayedGame game)
    {
        foreach (var place in (ManagerGameFlow.eGameState[])
        [
            E_MAP, E_GATCHA, E_ARENA, E_GUILDS_MAIN, E_CHARACTER_COLLECTION, E_LAND_EXPEDITIONS, E_CITY_BUILDING_SETTINGS
        ])
        {
            game.Go(place);
            game.Go(E_CITY_BUILDING);
        }
    }
}
