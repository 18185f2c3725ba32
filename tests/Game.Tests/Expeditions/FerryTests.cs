using Stonewake.Engine.Input;
using Stonewake.Game.Expeditions;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Expeditions;

public sealed class FerryTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static LandExpeditionsManager Ferry => LandExpeditionsManager.Instance;

    /// <summary>By the buttons that a player has, with a look at who could come along.</summary>
    [Fact]
    public void A_boat_sails_with_a_crew_and_comes_home()
    {
        Enter();
        game.Tap("ButtonGo");
        game.RunUntil(static () => ScreenManager.Instance.exists("LandExpeditionsManualSelect"));
        game.Run(1);
        game.Tap("ButtonToCharacterManagement");
        game.RunUntil(() => ScreenManager.Instance.exists("CharacterManagement") && game.Places().First().Get<UIBase>() is { IsFullyLoaded: true });
        game.Press(Key.Back);
        game.RunUntil(static () => ScreenManager.Instance.exists("CityBuilding"));

        Enter();
        game.Tap("ButtonGo");
        game.RunUntil(static () => ScreenManager.Instance.exists("LandExpeditionsManualSelect"));
        game.Tap("ButtonAutoselect");
        game.RunUntil(() => game.Find("ButtonCreatureDetail").Exists());
        game.Tap("ButtonCreatureDetail");
        game.RunUntil(static () => PopupManager.Instance.exists("CharacterDetail"));
        game.Press(Key.Back);
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        game.Tap("ButtonStart");
        game.RunUntil(static () => ScreenManager.Instance.exists("LandExpeditions") && Ferry.GetEarliestExpeditionCompletionTime() > 0);

        game.Restart();
        game.Pass(TimeSpan.FromHours(20));
        Enter();
        game.Tap("ButtonCollect");
        game.RunUntil(static () => PopupManager.Instance.exists("SellCreaturesReward"));
        Assert.Contains(Ferry.Slots, static slot => slot.CurrentExpedition.Collected);
        game.Press(Key.Back);
        game.Tap("ButtonCollect");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen && Ferry.GetEarliestExpeditionCompletionTime() < 0);
    }

    private void Enter()
    {
        game.LogIn();
        game.Go(E_LAND_EXPEDITIONS);
        game.RunUntil(static () => Ferry.Slots.Count > 0);
    }
}
