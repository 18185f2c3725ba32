using Stonewake.Engine;

namespace Stonewake.Game.Tests.Core;

public sealed class BootTests
{
    private readonly HeadlessHost host = new();
    private readonly List<string> messages = [];

    public BootTests()
    {
        host.World.Log.Written += (kind, message, _) => messages.Add($"{kind}: {message}");
        // This is not the first start.
        host.World.Preferences.SetInt("ShaderPreloader.Cached", 1);
        host.World.Scenes.Open("Init");
    }

    [Fact]
    public void The_first_scene_leads_to_the_splash_screen()
    {
        host.RunSeconds(0.45);
        Assert.Null(GameLoop.getThis());
        host.RunSeconds(0.2);
        Assert.NotNull(GameLoop.getThis());
        Assert.Equal(["GameContext", "InitGameFlowManager", "GameLoop", "Scene Cameras", "ChatManager", "GameFlowManager", "QuestsManager", "ManagerBack",
            "LazyObjectLoader", "ManagerQualitySettings", "UnloadingManager", "KeepSessionActiveManager", "BattleLogCacheManager", "ManagerEvents",
            "ManagerLogin", "ManagerLiveEvents", "ManagerGuilds", "SplashAudio(Clone)"],
            host.World.Roots.Select(root => root.Name).Where(name => !name.StartsWith("Canvas")));
        Assert.True(host.RunUntil(() => ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_SPLASH, 30));
        Assert.DoesNotContain(messages, message => !message.StartsWith("Info", StringComparison.Ordinal));

        host.World.Scenes.Open("Main");
        host.RunFrame();
        Assert.Single(ObjectSearch.FindAll<ManagerGameFlow>());
    }
}
