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

    internal static DesktopHost Open(params string[] first)
    {
        var log = new EngineLog(Console.Error);
        return new DesktopHost("Benchmark", AssetFolder.Find(), new PreferenceStore(null, log), log, first: first);
    }
}
