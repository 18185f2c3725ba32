using System.Diagnostics;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Time;

namespace Stonewake.Benchmarks;

internal static class WindowFigures
{
    private static bool HasScreen => !OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("DISPLAY") is not null;

    /// <summary>Without a screen there is nothing to measure.</summary>
    public static IEnumerable<Figure> OnScreen(IEnumerable<Figure> figures) =>
        HasScreen ? figures : figures.Select(static figure => figure with { Measure = null });

    public static IEnumerable<Figure> All => OnScreen(
    [
        new("longest frame while 500 creatures scroll by in 5 s", "ms", () => Scroll().Max()),
        new("usual frame while they do", "ms", () => Scroll().Order().ElementAt(75)),
    ]);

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

    internal static DesktopHost Open(params string[] first) => Open(null, first);

    internal static DesktopHost Open(ClockSource? clock, string[] first)
    {
        var log = new EngineLog(Console.Error);
        var kept = Path.Combine(Path.GetTempPath(), "stonewake-benchmarks");
        var host = new DesktopHost("Benchmark", AssetFolder.Find(), new PreferenceStore(Path.Combine(kept, "preferences.json"), log), log, clock, first);
        host.World.Assets.MusicFolder = Path.Combine(kept, "Music");
        host.World.Assets.Shelf = new WorkShelf(Path.Combine(kept, "Models"));
        return host;
    }
}
