using Stonewake.Engine.Input;
using Stonewake.Game.Tests.Net;

namespace Stonewake.Game.Tests.Core;

public sealed class PauseTests
{
    [Fact]
    public void A_battle_waits_for_its_player_however_long_he_is_away()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000");
        game.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, "level_0001", "difficulty_level_0000", bool.TrueString, bool.FalseString);
        ManagerGameFlow.getThis().playLevel(null, "level_0001", "difficulty_level_0000", "", allyAvatar: true, enemyAvatar: false, retry: false);
        game.RunUntil(static () => Stonewake.Game.Battle.Scenes.Scene.Current is { IsAllysTurn: true });
        LookAway();
        Assert.True(ManagerGameFlow.IsInRealBattle());

        // So does the question whether he tries again.
        Units(enemies: true).ForEach(static enemy => enemy.setLife(0));
        game.RunUntil(static () => Stonewake.Game.Battle.Scenes.Scene.Current is { IsAllysTurn: true, CurrentSceneConfig.Wave: 1 }, 60_000);
        Units(enemies: false).ForEach(static own => own.setLife(0));
        game.RunUntil(static () => PopupManager.Instance.exists("DefeatPrev"), 60_000);
        LookAway();
        Assert.True(PopupManager.Instance.exists("DefeatPrev"));

        static List<Creature> Units(bool enemies) => Stonewake.Game.Battle.Scenes.Scene.Current!.Units(enemies);

        void LookAway()
        {
            game.World.Pause(true);
            game.Pass(TimeSpan.FromDays(3));
            game.World.Pause(false);
            game.Run(5);
            game.Settle();
            Assert.True(GameSessionManager.SharedInstance.IsLogged() && !PopupManager.Instance.exists("DialogSystemMessage"));
        }
    }

    /// <summary>The game asks the server for the time then. A press meanwhile must not lead him away from what he has paid for.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_looks_away_or_presses_Escape_while_the_server_begins_his_battle_comes_to_it(bool looksAway)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000");
        game.Go(ManagerGameFlow.eGameState.E_TEAM_SELECTION, "level_0001", "difficulty_level_0000", bool.TrueString, bool.FalseString);
        game.Settle();
        var enemies = ((RectNode)game.Find("ButtonViewEnemies")!.Node).WorldRect.Center;
        ManagerGameFlow.getThis().playLevel(null, "level_0001", "difficulty_level_0000", "", allyAvatar: true, enemyAvatar: false, retry: false);
        if (looksAway)
        {
            game.World.Pause(true);
            game.World.Pause(false);
            InputState.Current.Press(enemies);
        }
        else InputState.Current.PressKey(Key.Back);
        game.RunFrame();
        InputState.Current.Release(enemies);
        InputState.Current.ReleaseKey(Key.Back);
        game.RunUntil(static () => Stonewake.Game.Battle.Scenes.Scene.Current is { IsAllysTurn: true });
    }

    /// <summary>While his team still loads Escape waits for it, but not past the moment in which he pays.</summary>
    [Fact]
    public void Who_waits_long_for_his_battle_may_leave_the_game_and_nothing_else()
    {
        using var line = new Messenger();
        using var game = new PlayedGame(rich: true, otherServer: line.Port);
        game.StartServer();
        line.Target = game.Server.Port;
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000");
        game.Settle();
        TeamsManager.Instance.loadTeamByDifficultyLevelSku("difficulty_level_0000", TeamsManager.eTeam.E_DEFAULT_TEAM);
        TeamsManager.Instance.setIDsOfTeam([.. CreatureManager.Instance.Obtained.Keys.Take(3)]);
        line.Expect("dungeon/start", Messenger.Fate.Late);
        var flow = ManagerGameFlow.getThis();
        flow.changeState(ManagerGameFlow.eGameState.E_TEAM_SELECTION, null, "level_0001", "difficulty_level_0000", bool.TrueString, bool.FalseString);
        flow.playLevel(null, "level_0001", "difficulty_level_0000", "", allyAvatar: true, enemyAvatar: false, retry: false);
        game.Press(Key.Back);
        Assert.False(PopupManager.Instance.exists("DialogExit"));
        game.Run(3);
        game.Press(Key.Back);
        Assert.True(PopupManager.Instance.exists("DialogExit"));
        game.Press(Key.Back);
        line.Deliver();
        game.RunUntil(static () => Stonewake.Game.Battle.Scenes.Scene.Current is { IsAllysTurn: true });
    }

    [Theory]
    [InlineData(119, false)]
    [InlineData(120, true)]
    public void After_two_hours_away_the_game_begins_again(int minutes, bool again)
    {
        var game = new TestGame();
        game.World.Preferences.SetInt("ShaderPreloader.Cached", 1);
        ManagerGameFlow.getThis();
        game.Host.RunFrame();
        var splash = ObjectSearch.FindAny<ScreenSplash>();
        Assert.NotNull(splash);
        game.World.Pause(true);
        game.Host.RunFrame(minutes * 60);
        game.World.Pause(false);
        game.Host.RunFrame();
        Assert.Equal(again, splash.WasDestroyed);
    }
}
