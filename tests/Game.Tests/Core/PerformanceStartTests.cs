namespace Stonewake.Game.Tests.Core;

public sealed class PerformanceStartTests
{
    [Fact]
    public void A_silent_battle_rates_a_device_that_the_server_does_not_know()
    {
        using var server = new FileServer();
        using var game = new TestGame();
        server.Answers["api/aquality/settings"] = (_, response) => response.StatusCode = 204;
        ServerManager.SharedInstance.Initialise(new ServerConfig { m_strServerPort = server.Port.ToString() });
        var audio = GameAudioManager.SharedInstance;
        audio.globalMusicVolume = 0.4f;
        var start = ManagerFirstInitialization.getThis();
        start.initPerformanceTest();
        game.RunUntil(() => ScreenManager.Instance.exists("UI"));
        Assert.Equal((0f, true), (audio.globalMusicVolume, ScreenManager.Instance.exists("PerformanceUI")));
        game.RunUntil(() => start.State == ManagerFirstInitialization.eState.E_FINISH);
        Assert.Equal((0.4f, false, false), (audio.globalMusicVolume, ScreenManager.Instance.exists("UI"), ScreenManager.Instance.exists("PerformanceUI")));
        Assert.Equal((1f, ManagerGameFlow.eGameState.E_SPLASH), (game.World.Clock.TimeScale, ManagerGameFlow.getThis().CurrentState));
    }
}
