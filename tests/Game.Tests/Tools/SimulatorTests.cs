using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Tools;

public sealed class SimulatorTests : IDisposable
{
    private readonly PlayedGame game = new(tools: true, lessons: true);

    public SimulatorTests()
    {
        game.LogIn();
        game.Press(Key.F1);
    }

    public void Dispose() => game.Dispose();

    private static string Collection => string.Join(' ', CreatureManager.Instance.Obtained.Keys);

    [Fact]
    public void A_battle_of_ones_own_is_played_and_counts_for_nothing()
    {
        var before = (Collection, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
        game.Tap("Simulator");
        foreach (var (side, count) in new[] { ("Allies", 4), ("Enemies", 1) })
        {
            game.Tap(side);
            game.Write("InputField", "creature_000");
            for (var i = 0; i < 6 && i < count + 1; i++) game.Tap("Add");
        }
        game.Tap("Play");
        game.RunUntil(static () => ScreenUI.Open.Exists() && ScreenUI.Open.levelLoaded());
        Assert.Equal((4, 2), (Scene.Current!.CountAllies, Scene.Current.CountEnemies));
        ScreenUI.Open!.AutoMode = true;
        ScreenUI.Open.Speed = 3;
        game.RunUntil(static () => PopupManager.Instance.exists("GameplaySimResult"));
        Assert.Matches(@"Wins: 1 \| Loses: 0|Wins: 0 \| Loses: 1", game.Text("TabResults(Clone)"));
        Assert.InRange(Scene.Current.DeadEnemies.Count, 0, 2);
        game.RunUntil(static () => ManagerGameFlow.getThis().CanChangeState && PopupManager.Instance.get<IPopup>("GameplaySimResult")!.Loaded);

        // The same teams once more, and then one of them alone, again and again.
        game.Tap("ButtonAgain");
        game.RunUntil(static () => ScreenUI.Open.Exists() && ScreenUI.Open.levelLoaded() && !PopupManager.Instance.exists("GameplaySimResult"));
        Assert.Equal((4, 2), (Scene.Current!.CountAllies, Scene.Current.CountEnemies));
        ScreenUI.Open!.AutoMode = true;
        ScreenUI.Open.Speed = 3;
        game.RunUntil(static () => PopupManager.Instance.exists("GameplaySimResult") && ManagerGameFlow.getThis().CanChangeState
            && PopupManager.Instance.get<IPopup>("GameplaySimResult")!.Loaded);
        game.Tap("ButtonSimulator");
        // The other three come back with the other kind of battle.
        game.Tap("Series");
        Assert.StartsWith("1 against 1", game.Text("Summary"));
        game.Tap("Series");
        Assert.StartsWith("4 against 2", game.Text("Summary"));
        game.Tap("Series");
        game.Tap("Play");
        game.RunUntil(() => game.Text("Details").EndsWith("% of 1", StringComparison.Ordinal));
        Assert.Single(Scene.Current!.SelectedAllies);
        game.RunUntil(static () => ManagerGameFlow.getThis().CanChangeState && PopupManager.Instance.get<IPopup>("GameplaySimResult")!.Loaded);
        game.Tap("ButtonAgain");
        game.RunUntil(() => game.Text("Details").EndsWith("% of 2", StringComparison.Ordinal));

        game.Tap("ButtonClose");
        game.RunUntil(static () => ManagerGameFlow.getThis() is { CurrentState: E_CITY_BUILDING, CanChangeState: true });
        game.Settle();
        Assert.Equal(before, (Collection, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT)));
        Assert.Empty(LevelManager.Instance.Played);
    }

    [Fact]
    public void All_tests_of_the_balancing_table_are_played_and_leave_no_trace()
    {
        var before = Collection;
        game.Tap("Balancing");
        game.Tap("StartButton");
        for (var i = 0; i < 600 && game.Text("TestResultsText") != "All tests performed"; i++) game.Run(1);
        Assert.Equal("All tests performed", game.Text("TestResultsText"));
        Assert.Equal((before, 1f), (Collection, GlobalConfiguration.SPEED_MULTIPLIER));

        // Again, and away in the middle.
        game.Tap("StartButton");
        game.RunUntil(static () => GlobalConfiguration.SPEED_MULTIPLIER > 1 && ScreenUI.Open.Exists() && ScreenUI.Open.levelLoaded());
        game.Tap("ButtonClose");
        game.RunUntil(static () => ManagerGameFlow.getThis() is { CurrentState: E_CITY_BUILDING, CanChangeState: true });
        Assert.Equal((before, 1f), (Collection, GlobalConfiguration.SPEED_MULTIPLIER));
    }
}
