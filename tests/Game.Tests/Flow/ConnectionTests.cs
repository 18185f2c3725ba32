using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Flow;

public sealed class ConnectionTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]       // the game notices by them that the server has gone
    public void News_of_the_server_never_cover_the_way_back_to_it(bool comeFirst)
    {
        using var game = new PlayedGame();
        game.LogIn();
        var port = game.Server.Port;
        game.StopServer();
        if (comeFirst) ManagerEvents.getThis().callCustomizerNeeded();
        else ManagerGameFlow.getThis().addActionTimeSync(true);
        game.RunUntil(static () => PopupManager.Instance.exists("ServerFeedback"));
        ManagerEvents.getThis().callCustomizerNeeded();
        game.Run(2);
        game.StartServer(port);
        game.Tap("ButtonTryAgain");
        game.RunUntil(static () => PopupManager.Instance.get("ServerFeedback")?.Get<PopupServerFeedback>() is { Tab: PopupServerFeedback.eTab.E_SUCCESS });
        game.Run(0.5);
        game.Tap("ButtonOk");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen && !ManagerGameFlow.getThis().ReloadingContent);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_told_while_new_content_comes_can_still_be_read_afterwards(bool isSomethingTold)
    {
        using var game = new PlayedGame();
        game.LogIn();
        ManagerGameFlow.getThis().reloadContent();
        if (isSomethingTold)
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_SPECIAL_DUNGEON_EXPIRED, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        game.RunUntil(static () => !ManagerGameFlow.getThis().ReloadingContent);
        game.Run(1);
        Assert.Equal(isSomethingTold, PopupManager.Instance.exists("DialogSystemMessage"));
    }

    [Fact]
    public void What_waited_for_an_answer_when_a_session_ended_goes_on_after_the_next_login()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Settle();
        var knowsBoats = false;
        LandExpeditionsManager.Instance.RequestExpeditionData();
        ShopManager.Instance.Blocked = true;
        PersistenceManager.Instance.ShowOOS = false;
        GameSessionManager.SharedInstance.LogOutFromServer(loginWasFailed: false, resetUserId: false);
        LandExpeditionsManager.Instance.ExpeditionsDataChanged += () => knowsBoats = true;
        game.RunUntil(static () => !ManagerLogin.getThis().Finished);
        game.LogIn();
        game.RunUntil(() => knowsBoats);
        Assert.False(ShopManager.Instance.Blocked);
    }

    /// <summary>The line was sound, so that nothing else tells of its recovery.</summary>
    [Fact]
    public void Whose_login_has_failed_goes_on_after_the_next_one()
    {
        using var game = new PlayedGame();
        game.LogIn();
        GameSessionManager.SharedInstance.LogOutFromServer(loginWasFailed: true, resetUserId: false);
        game.RunUntil(static () => PopupManager.Instance.exists("ServerFeedback"));
        game.Run(0.5);
        game.Tap("ButtonTryAgain");
        game.RunUntil(static () => PopupManager.Instance.get("ServerFeedback")?.Get<PopupServerFeedback>() is { Tab: PopupServerFeedback.eTab.E_SUCCESS });
        game.Run(0.5);
        game.Tap("ButtonOk");
        Assert.False(PopupManager.Instance.exists("ServerFeedback"));
    }

    /// <summary>The first answer after the loss is the one that begins the battle.</summary>
    [Fact]
    public void Who_begins_a_battle_as_the_line_comes_back_can_fight_it()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_MAP);
        game.Go(E_MAP_DETAIL, "region_0000");
        game.Go(E_TEAM_SELECTION, "level_0001", "difficulty_level_0000", bool.TrueString, bool.FalseString);
        var choice = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        game.RunUntil(() => choice.getFirstSelectableGO().Exists());
        game.Run(0.5);
        game.Tap(choice.getFirstSelectableGO()!);
        game.Settle();
        var port = game.Server.Port;
        game.StopServer();
        game.Tap("Start");
        game.RunUntil(static () => PopupManager.Instance.exists("ServerFeedback"));
        game.StartServer(port);
        game.Run(0.5);
        game.Tap("ButtonTryAgain");
        game.RunUntil(static () => Scene.Current is { IsAllysTurn: true });
        game.Tap("ButtonOk");
        Assert.False(PopupManager.Instance.PopupsOpen);
    }

    /// <summary>Another device has ended the session, and the player hears of it behind a covered screen.</summary>
    [Fact]
    public void A_shortcut_takes_no_message_of_the_system_along()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        ManagerGameFlow.getThis().executeShortcut("creatures");
        GameSessionManager.SharedInstance.LogOutFromServer(loginWasFailed: false, resetUserId: false);
        game.RunUntil(static () => ManagerGameFlow.getThis() is { CurrentState: E_CHARACTER_MANAGEMENT, CanChangeState: true });
        Assert.True(PopupManager.Instance.exists("DialogSystemMessage"));
    }

    /// <summary>The server hears of it only when the stone begins to open, and tells its own balance meanwhile.</summary>
    [Fact]
    public void What_a_stone_has_cost_does_not_come_back()
    {
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["hc"] = 5000);
        game.LogIn();
        game.Go(E_GATCHA, "gatcha_stone_big");
        game.RunUntil(static () => ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.IsFullyLoaded));
        game.Run(1);
        game.Settle();
        game.Tap("ButtonBuy");
        game.Run(1);
        game.Find("ButtonContinue")!.Get<Engine.Ui.PushButton>()!.Click();
        var left = Marbles;
        Assert.True(left < 5000);
        ManagerGameFlow.getThis().addActionTimeSync(true);
        game.RunUntil(() => Marbles != left || !ManagerGameFlow.getThis().isAwaiting<ManagerGameFlowActionGameActionTimeSync>());
        Assert.Equal(left, Marbles);
    }

    private static double Marbles => PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
}
