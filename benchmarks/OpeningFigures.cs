/*
 * Plays a new player's way from the start of the process to the first turn, against a local server
 * with an empty folder. Opening starts the process, Program calls Play in it, and Play hands back
 * two numbers through OtherProcess.Tell. The figures read them by index, so 0 must stay the first
 * picture and 1 the longest frame.
 */
using System.Diagnostics;
using Stonewake.Server;

namespace Stonewake.Benchmarks;

/// <summary>The way from the splash screen to the first turn. It has a process of its own, in which nothing else has got the same code ready.</summary>
internal static class OpeningFigures
{
    /// <summary>A first opening prepares the machine, as "./play" does.</summary>
    private static readonly Lazy<OtherProcess> Opening = new(static () =>
    {
        // The figures of this first process are dropped; only the second one is read.
        new OtherProcess("opening").RunToItsEnd();
        return new("opening");
    });

    public static IEnumerable<Figure> All => WindowFigures.OnScreen(
    [
        new("start to the first picture", "ms", static () => Opening.Value[0]),
        new("longest frame while the first battle opens", "ms", static () => Opening.Value[1], AtMost: 150, Promised: "promised without a graphics card"),
    ]);

    /// <summary>What the process runs.</summary>
    public static void Play()
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-opening-").FullName;
        // Starts beside the opening of the window, so that the two don't wait for each other.
        // Reading server.Result below waits until the port is known.
        var server = Task.Run(() => LocalServer.Start(new()
        {
            DataFile = Path.Combine(folder, "player.db"), AssetFolder = AssetFolder.Find().Root, Secret = "opening"
        }));
        var (picture, longest) = (0.0, 0.0);
        using (var host = WindowFigures.Open("Scene/Init", "UI/Screens/ScreenPerformanceUI", "UI/Screens/ScreenSplash", "Scene/Main"))
        {
            host.World.Device.DataFolder = folder;
            // The same word as the server's Secret above; the two have to be changed together.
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
                // Taken once, at the first frame after which the interface hides the scene. It
                // counts from the start of the process, so the start of the runtime is in it.
                if (picture == 0 && host.Ui.HidesScene) picture = (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
                // Frames count only once the "UI" screen exists; the longer ones of loading before
                // that are left out.
                if (ScreenManager.Instance.exists("UI")) longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
        }
        // The window is closed by now, and the server has to end before the folder with its
        // database is deleted.
        Task.Run(async () => await server.Result.DisposeAsync()).Wait();
        Directory.Delete(folder, recursive: true);
        OtherProcess.Tell(picture, longest);
    }
}
