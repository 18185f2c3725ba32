using Stonewake.Engine;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Platform;
using Stonewake.Game.Content;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>A small battle in a world that nobody sees: it gets the code ready and has loaded what every battle needs, so that the first real one opens without a pause.</summary>
public static class Rehearsal
{
    /// <summary>The first screen has so many milliseconds for itself.</summary>
    private const int HeadStart = 400;

    private const int Frames = 300;

    public static void Begin(AssetStore assets) => QuietThread.Start("Rehearsal", () =>
    {
        Thread.Sleep(HeadStart);
        var host = HeadlessHost.Beside(assets);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var loader = ScreenManager.Instance.enqueue("ScenarioLoader", "", UIManager.eUILayer.E_NORMAL_UI)!.Get<ScreenScenarioLoader>()!;
        loader.loadScenario("level_0001", "difficulty_level_0000", ["creature_0002", "creature_0204"], enemyAvatar: false);
        while (loader.Exists())
        {
            host.RunFrame();
            Thread.Sleep(1);
        }
        if (!ScreenUI.Open.Exists(out var battle)) return;
        battle.AutoMode = true;
        for (var frame = 0; frame < Frames; frame++) host.RunFrame();
        ScreenManager.Instance.closeAll();
        host.RunFrame();
    });
}
