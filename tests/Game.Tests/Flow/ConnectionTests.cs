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
}
