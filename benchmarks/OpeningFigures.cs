using System.Diagnostics;
using System.Globalization;
using Stonewake.Server;

namespace Stonewake.Benchmarks;

/// <summary>The way from the splash screen to the first turn. It has a process of its own, in which nothing else has got the same code ready.</summary>
internal static class OpeningFigures
{
    private static readonly Lazy<double[]> Measured = new(static () => Run("opening"));

    public static IEnumerable<Figure> All => !WindowFigures.HasScreen ? [] :
    [
        new("start to the first picture", "ms", () => Measured.Value[0]),
        new("longest frame while the first battle opens", "ms", () => Measured.Value[1], AtMost: 100),
    ];

    /// <summary>What the process runs.</summary>
    public static void Print() => Console.WriteLine(string.Join(' ', Play().Select(static value => value.ToString(CultureInfo.InvariantCulture))));

    private static readonly Lazy<string> Compiled = new(Compile);

    /// <summary>Figures that a process of its own prints.</summary>
    internal static double[] Run(string what)
    {
        var start = new ProcessStartInfo("dotnet", [Compiled.Value, what]) { RedirectStandardOutput = true };
        // As in the game.
        start.Environment["DOTNET_TieredCompilation"] = "1";
        start.Environment["MALLOC_ARENA_MAX"] = "1";
        using var game = Process.Start(start)!;
        return Array.ConvertAll(game.StandardOutput.ReadToEnd().Split(' '), static value => double.Parse(value, CultureInfo.InvariantCulture));
    }

    /// <summary>Compiled for this machine, as "./play" does with the game.</summary>
    private static string Compile()
    {
        var root = Path.GetDirectoryName(Path.TrimEndingDirectorySeparator(AssetFolder.Find().Root))!;
        var folder = Path.Combine(root, "artifacts", "benchmarks");
        using var work = Process.Start(new ProcessStartInfo("dotnet",
            [
                "publish", Path.Combine(root, "benchmarks"), "-c", "Release", "-v", "q", "--nologo", "-o", folder,
                "--use-current-runtime", "--self-contained", "true", "-p:PublishReadyToRun=true", "-p:PublishReadyToRunComposite=true"
            ])
        { RedirectStandardOutput = true })!;
        var messages = work.StandardOutput.ReadToEnd();
        work.WaitForExit();
        return work.ExitCode == 0
            ? Path.Combine(folder, Path.GetFileName(typeof(OpeningFigures).Assembly.Location))
            : throw new InvalidOperationException(messages);
    }

    private static double[] Play()
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-opening-").FullName;
        var server = Task.Run(() => LocalServer.Start(new()
        {
            DataFile = Path.Combine(folder, "player.db"), AssetFolder = AssetFolder.Find().Root, Secret = "opening"
        }));
        var (picture, longest) = (0.0, 0.0);
        using (var host = WindowFigures.Open("Scene/Init", "UI/Screens/ScreenPerformanceUI", "UI/Screens/ScreenSplash", "Scene/Main"))
        {
            host.World.Device.DataFolder = folder;
            LaunchSettings.Current.ApplicationSecret = "opening";
            LaunchSettings.Current.ServerPort = server.Result.Port;
            host.World.Scenes.Open("Init");
            var player = new SceneObject("FirstBattle");
            host.World.Scenes.Keep(player);
            player.Add<FirstBattle>();
            BeforeFirstBattle.Await(isNewPlayer: true);
            while (Scene.Current is not { IsAllysTurn: true })
            {
                var start = Stopwatch.GetTimestamp();
                host.World.Loop.RunFrame();
                if (picture == 0 && host.Ui.HidesScene) picture = (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
                if (ScreenManager.Instance.exists("UI")) longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
        }
        Task.Run(async () => await server.Result.DisposeAsync()).Wait();
        Directory.Delete(folder, recursive: true);
        return [picture, longest];
    }
}
