using Stonewake.Engine.Input;


namespace Stonewake.Game.Tests.Tools;

public sealed class CheatTests
{
    /// <summary>After each change the whole state comes from the server, so the client shows what the server has.</summary>
    [Fact]
    public void A_developer_changes_his_own_game_and_finds_it_so_after_a_restart()
    {
        using var game = new PlayedGame(tools: true);
        game.LogIn();
        game.Press(Key.F1);
        var marbles = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        game.Write("Reward", "hc:120");
        game.Tap("Give");
        game.RunUntil(() => PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD) == marbles + 120);

        foreach (var (wrong, said) in new[] { ("abc", "abc"), ("hc:-100", "hc:-100"), ("creature:nobody", "nobody"), ("xpGuild:100", "guild") })
        {
            game.Write("Reward", wrong);
            game.Tap("Give");
            game.RunUntil(() => game.Text("Actions").Contains(said) && !game.Text("Actions").StartsWith("Given", StringComparison.Ordinal));
        }

        game.Write("Reward", "xpAvatar:90000");
        game.Tap("Give");
        game.RunUntil(static () => AvatarManager.Instance.Level > 10 && AvatarManager.Instance.Level == AvatarManager.Instance.GetLevelFromXP(AvatarManager.Instance.XP));

        var creatures = CreatureManager.Instance.CountObtained;
        game.Tap("AddCreature");
        game.RunUntil(() => CreatureManager.Instance.CountObtained == creatures + 1);

        game.Find("LevelDropdown")!.Get<Dropdown>()!.Value = 7;
        game.Tap("OpenLevels");
        game.RunUntil(static () => LevelManager.Instance.Played.Count == 7);
        Assert.True(LevelManager.Instance.levelIsEnabled(LevelManager.Instance.Levels.ElementAt(7), DungeonContent.TLevel.eDifficultyLevel.E_EASY));

        game.Write("StairLevel", "42");
        game.Tap("GoToStair");
        game.RunUntil(static () => TowerOfEternityManager.Instance.Current == 42);

        var before = TimeUtils.NowServer;
        game.Tap("Week");
        game.RunUntil(() => TimeUtils.NowServer >= before.AddDays(7));
        game.LogIn();
        game.StopServer();
        game.StartServer();
        game.StartClient();
        game.LogIn();
        Assert.True(TimeUtils.NowServer >= before.AddDays(7));
        Assert.Equal((creatures + 1, 7, 42),
            (CreatureManager.Instance.CountObtained, LevelManager.Instance.Played.Count, TowerOfEternityManager.Instance.Current));

        game.Press(Key.F1);
        game.Tap("Reset");
        game.Tap("Reset");
        game.RunUntil(() => CreatureManager.Instance.CountObtained == creatures);
        game.LogIn();
        Assert.Equal((0, 1), (LevelManager.Instance.Played.Count, TowerOfEternityManager.Instance.Current));
    }

    [Fact]
    public void A_player_has_no_tools_and_his_server_refuses_cheats()
    {
        using var game = new PlayedGame();
        game.LogIn();
        game.Press(Key.F1);
        Assert.False(ManagerGameFlow.getThis().openCheats());
        Assert.False(PopupManager.Instance.PopupsOpen || ScreenManager.Instance.exists("CheatsEnabler"));
        using var wire = new WireClient(game.Server.Port, PlayedGame.Secret);
        wire.LogIn();
        var before = wire.Do("universe").Members("profile")!.ToJsonString();
        (string, JsonObject)[] cheats =
        [
            ("give", new() { ["prize"] = "hc:500" }), ("creature", new() { ["sku"] = "creature_0000" }), ("levels", new() { ["level"] = "level_0305" }),
            ("stair", new() { ["level"] = 9 }), ("time", new() { ["seconds"] = 90000 }), ("reset", []), ("universe", new() { ["uid"] = 1001 }),
        ];
        foreach (var (cheat, arguments) in cheats)
            Assert.Equal("{}", wire.Do("cheat/" + cheat, arguments)!.ToJsonString());
        Assert.Equal(before, wire.Do("universe").Members("profile")!.ToJsonString());
    }
}
