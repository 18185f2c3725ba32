using Stonewake.Engine.Input;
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
        game.RunUntil(static () => IsAt("LandExpeditionsManualSelect"));
        game.Run(1);
        game.Tap("ButtonToCharacterManagement");
        game.RunUntil(() => ScreenManager.Instance.exists("CharacterManagement") && game.Places().First().Get<UIBase>() is { IsFullyLoaded: true });
        game.Go(E_CITY_BUILDING);

        Enter();
        game.Tap("ButtonGo");
        game.RunUntil(static () => IsAt("LandExpeditionsManualSelect"));
        game.Tap("ButtonAutoselect");
        game.RunUntil(() => game.Find("ButtonCreatureDetail").Exists());
        game.Tap("ButtonCreatureDetail");
        game.RunUntil(static () => PopupManager.Instance.exists("CharacterDetail") && ManagerGameFlow.getThis().CanChangeState);
        game.Press(Key.Back);
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen && IsAt("LandExpeditionsManualSelect"));
        game.Tap("ButtonStart");
        game.RunUntil(static () => IsAt("LandExpeditions") && Ferry.GetEarliestExpeditionCompletionTime() > 0);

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

    /// <summary>The way there is over, and another one can begin.</summary>
    private static bool IsAt(string screen) => ScreenManager.Instance.exists(screen) && ManagerGameFlow.getThis().CanChangeState;

    private void Enter()
    {
        game.LogIn();
        game.Go(E_LAND_EXPEDITIONS);
        game.RunUntil(static () => Ferry.Slots.Count > 0);
    }
}
