using Stonewake.Engine.Input;
using Stonewake.Game.City;

namespace Stonewake.Game.Tests.City;

public sealed class OutingTests : IDisposable
{
    private readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    private static ManagerQuests Quests => ManagerQuests.getThis();
    private static double Clinks => PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);

    /// <summary>Also when the game is closed meanwhile, and however often somebody asks.</summary>
    [Fact]
    public void A_team_that_went_out_comes_home_and_pays_once()
    {
        game.LogIn();
        ScreenCityBuilding.gotoBuilding(CityBuildingManager.eBuildingType.quest);
        game.RunUntil(static () => ScreenManager.Instance.exists("Quests"));
        var team = CreatureManager.Instance.SorteredObtainedSkus.Take(3).ToArray();
        game.RunUntil(() => team.All(id => game.Find("Circular_" + id) is not null));
        game.Run(1);
        foreach (var id in team) game.Tap(game.Find("Circular_" + id)!);
        game.Tap("ButtonConfirm");
        game.Press(Key.Back);
        game.Tap("ButtonConfirm");
        game.Tap("ButtonSelectQuest");
        Assert.All(team, static id => Assert.True(Quests.isOnMission(id)));
        var (before, brings) = (Clinks, Quests.AssignedMission!.SC);

        game.Restart();
        Assert.All(team, static id => Assert.True(Quests.isOnMission(id)));
        ManagerGameFlow.getThis().__postAction(new ManagerGameFlowActionGameActionQuestEnd(Quests.AssignedMission!));
        game.Restart();
        Assert.Equal(before, Clinks);

        game.Pass(TimeSpan.FromHours(1));
        Assert.True(Quests.wasOnMission(team[0]));
        game.Go(ManagerGameFlow.eGameState.E_QUESTS);
        game.RunUntil(static () => PopupManager.Instance.exists("TeamBack"));
        Assert.Equal(before + brings, Clinks);
        game.Run(1);
        game.Tap("ButtonQuestAgain");
        game.RunUntil(static () => ScreenManager.Instance.exists("Quests") && !PopupManager.Instance.PopupsOpen);
        game.Run(1);
        game.Tap("ButtonSelectQuest");
        game.Restart();
        Assert.Equal((before + brings, true), (Clinks, Quests.isOnMission(team[2])));
    }
}
