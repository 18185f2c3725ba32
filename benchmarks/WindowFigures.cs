using System.Diagnostics;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Ui;

namespace Stonewake.Benchmarks;

/// <summary>Needs a screen; without one there is nothing to measure.</summary>
internal static class WindowFigures
{
    private static readonly string[] Hub = ["UI/Screens/ScreenCity"], Popup = [.. Hub, "UI/Popups/PopupCreatures"];

    public static bool HasScreen => !OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("DISPLAY") is not null;

    public static IEnumerable<Figure> All => !HasScreen ? [] :
    [
        new("interface of the hub painted anew", "ms", () => Paint(Hub).Cost),
        new("draw calls of the hub's interface", "calls", () => Paint(Hub).Calls),
        new("popup with 400 objects painted anew", "ms", () => Paint(Popup).Cost),
        new("longest frame while 500 creatures scroll by in 5 s", "ms", () => Scroll().Max()),
        new("usual frame while they do", "ms", () => Scroll().Order().ElementAt(75)),
    ];

    private static (double Cost, int Calls) Paint(string[] templates)
    {
        using var host = Open();
        var canvas = new SceneObject("canvas", null, rect: true).Add<UiCanvas>();
        foreach (var path in templates) host.World.Assets.Load<ObjectTemplate>(path)!.Create(canvas.Node);
        if (canvas.Owner.FindBelow("Container") is { } list)
            for (var i = 0; i < 14; i++) host.World.Assets.Load<ObjectTemplate>("UI/Prefabs/CreatureCard")!.Create(list.Node);
        do host.World.Loop.RunFrame();
        while (!host.Ui.IsComplete);
        var costs = new List<double>();
        for (var i = 0; i < 100; i++)
        {
            canvas.Node.Children[0].LocalPosition += new Vector3(i % 2 == 0 ? 1 : -1, 0, 0);
            host.World.Loop.RunFrame();
            costs.Add(host.Ui.PaintTime.TotalMilliseconds);
        }
        return (costs.Order().ElementAt(costs.Count / 2), host.Ui.Calls);
    }

    /// <summary>The work of 150 frames, without the wait for the next picture.</summary>
    private static List<double> Scroll()
    {
        using var host = Open();
        host.World.Window.TargetFrameRate = 1000;
        var list = InterfaceFigures.ShowAll(InterfaceFigures.ManyCreatures());
        for (var i = 0; i < 100 || !list.Loaded; i++) host.World.Loop.RunFrame();
        var costs = new List<double>();
        for (var i = 1; i <= 150; i++)
        {
            list.scrollTo(i / 150f);
            var start = Stopwatch.GetTimestamp();
            host.World.Loop.RunFrame();
            costs.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return costs;
    }

    internal static DesktopHost Open(params string[] first)
    {
        var log = new EngineLog(Console.Error);
        return new DesktopHost("Benchmark", AssetFolder.Find(), new PreferenceStore(null, log), log, first: first);
    }
}
