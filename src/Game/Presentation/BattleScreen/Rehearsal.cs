using Stonewake.Engine;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>
/// A small battle in a world that nobody sees: it gets the code ready and loads what every battle needs, so that the first real one runs without a pause.
/// </summary>
public static class Rehearsal
{
    private const int LongestLoading = 30_000, MostFrames = 12_000;

    public static Task Begin(AssetStore assets)
    {
        var over = new TaskCompletionSource();
        QuietThread.Start("Rehearsal", () =>
        {
            try { Play(assets); }
            catch (Exception error) { assets.Log.Warning($"The first battle may begin with a pause: {error.Message}"); }
            over.SetResult();
        });
        return over.Task;
    }

    private static void Play(AssetStore assets)
    {
        var host = HeadlessHost.Beside(assets);
        var cameras = assets.Load<ObjectTemplate>("Scene/Main")!.Root.FindChild("Scene Cameras")!.Copy();
        cameras.Name = "Scene Cameras";
        host.World.Scenes.Keep(cameras);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var flow = ManagerGameFlow.getThis();
        flow.CurrentState = E_PLAYING;
        // Until then nobody knows how finely the place is to be built.
        for (var end = Environment.TickCount64 + LongestLoading; assets.HasSmallPictures is null && Environment.TickCount64 < end;) Thread.Sleep(5);
        var loader = ScreenManager.Instance.open<ScreenScenarioLoader>();
        loader.loadScenario("level_0001", "difficulty_level_0000", ["creature_0002", "creature_0204"], enemyAvatar: false);
        for (var end = Environment.TickCount64 + LongestLoading; loader.Exists() && Environment.TickCount64 < end; Thread.Sleep(1)) host.RunFrame();
        if (!ScreenUI.Open.Exists(out var battle)) return;
        battle.AutoMode = true;
        host.RunUntil(() => flow.CurrentState is E_VICTORY or E_FAILURE or E_FAILURE_NAV, MostFrames);
        host.RunSeconds(2);
        PopupManager.Instance.closeAll();
        PopupManager.Instance.open<PopupSettingsBattle>();
        host.RunSeconds(2);
        PopupManager.Instance.closeAll();
        ScreenManager.Instance.closeAll();
        host.RunFrame();
        // The code is what takes long to get ready; the rest would only lie there until somebody fights.
        assets.UnloadUnused();
    }
}
