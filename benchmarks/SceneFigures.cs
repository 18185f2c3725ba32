/*
 * Measures twelve creature models in three ways: building them, moving them without drawing, and
 * drawing them in a real window at a place of the game. Move and Draw share Fill, which sets up
 * the same fighters and one fire effect, so their difference is mostly what drawing and the place
 * cost. Build and Move use a headless host with pictures, while Draw is offered only where
 * WindowFigures.OnScreen allows it.
 */
using Stonewake.Engine;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Models;

namespace Stonewake.Benchmarks;

/// <summary>Models and places: to build, to move and to draw.</summary>
internal static class SceneFigures
{
    private const double Frame = 1 / 60.0;

    private static readonly string[] Fighters =
    [
        "Quadruped/EmberBadger2", "Blob/DewBlob2", "Plant/GardenSprite2", "Flyer/GustFinch2", "Golem/KettleGolem1", "Biped/KiteFolk2",
        "Quadruped/CloudSheep2", "Flyer/PoetRook2", "Golem/GateGolem1", "Serpent/BrookNewt2", "Quadruped/FenOtter2", "Blob/SootBlob2",
    ];

    public static IEnumerable<Figure> All =>
    [
        new("building a creature's model on one core", "ms", Build),
        new("frame of twelve fighters with an effect, not drawn", "ms", Move),
        .. WindowFigures.OnScreen([new Figure("the same frame drawn as this machine is able to", "ms", Draw)]),
    ];

    private static double Build()
    {
        var host = new HeadlessHost(pictures: true);
        var loader = new ModelLoader();
        return Figure.Milliseconds(1, () =>
        {
            // Goes through the loader itself and not through Assets.Load, as Fill does. The time
            // of all twelve is divided by their number below.
            foreach (var fighter in Fighters) loader.Load(host.World.Assets, "Scene/Creatures/" + fighter);
        }) / Fighters.Length;
    }

    private static double Move()
    {
        var host = new HeadlessHost(pictures: true);
        Fill(host.World.Assets);
        return Figure.Milliseconds(10, () => host.RunFrame(Frame));
    }

    private static double Draw()
    {
        using var host = WindowFigures.Open();
        // A target far above what a screen shows, so that waiting for the next picture adds little
        // to the measured frame.
        host.World.Window.TargetFrameRate = 1000;
        // Read only for what the first access sets up.
        _ = QualitySettingsManager.SharedInstance;
        host.World.Scenes.Open("PuddingMoor_01");
        host.World.Loop.RunFrame();
        Fill(host.World.Assets);
        var camera = new SceneObject("camera").Add<ViewCamera>();
        camera.FieldOfView = 25;
        (camera.Node.Position, camera.Node.LocalAngles) = (new(-17.5f, 4.1f, 0), new(7, 90, 0));
        return Figure.Milliseconds(1, host.World.Loop.RunFrame);
    }

    private static void Fill(AssetStore assets)
    {
        // Three in a row, four rows deep: x is -2, 0 or 2 and z begins at -4 and grows by 2.6.
        // Fighter 5 stands at x = 2, z = -1.4.
        for (var i = 0; i < Fighters.Length; i++)
        {
            var fighter = assets.Load<ObjectTemplate>("Scene/Creatures/" + Fighters[i])!.Create();
            fighter.Node.Position = new(i % 3 * 2 - 2, 0, i / 3 * 2.6f - 4);
            // A model without a ClipPlayer below it would end the run here with an exception.
            fighter.GetBelow<ClipPlayer>()!.Play("idle");
        }
        assets.Load<ObjectTemplate>("Scene/Effects/Fire")!.Create();
    }
}
