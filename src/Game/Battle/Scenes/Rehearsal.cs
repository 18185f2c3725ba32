using Stonewake.Engine;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Platform;
using Stonewake.Game.Content;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>Some turns of a battle in a world that nobody sees: they get the code ready, so that the first real battle opens without a pause.</summary>
public static class Rehearsal
{
    private const int Frames = 300;

    public static void Begin(AssetFolder assets) => Task.Run(() =>
    {
        var host = new HeadlessHost(assets, log: new EngineLog(), pictures: true);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        using var battle = new HeadlessBattle(host);
        battle.Scene.loadLevel("level_0001", "difficulty_level_0000", ["creature_0002", "creature_0204"], enemies: "sku:creature_0101,level:1");
        battle.Run(maxFrames: Frames);
    });
}
