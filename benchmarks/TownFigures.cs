/*
 * Walks through the town as a player who comes back: start, rest, every screen in Places, twenty
 * battles, rest again. Walk starts a process in which Program calls Play, and Play tells its
 * twelve numbers in groups as they are ready. The figures read them by index, so the order of the
 * Tell calls and the indices in All must change together. Play runs the game by hand, frame by
 * frame, through TownWalk and the nested Rest.
 */
using System.Diagnostics;
using Stonewake.Server;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Benchmarks;

/// <summary>A later start, and the way from the town into its screens and back, in a process of its own.</summary>
internal static class TownFigures
{
    /// <summary>
    /// Passed on the command line of the first process; Play looks for it to take the short way.
    /// </summary>
    private const string Preparing = "first";
    private const int Battles = 20;

    /// <summary>A graphics card keeps textures and meshes itself, and needs no program that draws in its place: some 150 MB less.
    /// Music that plays takes 80 MB more.</summary>
    private const string WithoutCard = "promised without a graphics card and sound";

    private static readonly ManagerGameFlow.eGameState[] Places =
        [E_MAP, E_GATCHA, E_CHARACTER_MANAGEMENT, E_CHARACTER_COLLECTION, E_MISSIONS, E_EVENTS, E_BATTLE_PASS, E_AVATAR, E_ARENA, E_INVENTORY, E_MAGICAL_SHOP, E_SKINS_MANAGEMENT, E_GUILDS_MAIN, E_LAND_EXPEDITIONS, E_CITY_BUILDING_SETTINGS];

    /// <summary>A first walk prepares the machine, as "./play" does.</summary>
    private static readonly Lazy<OtherProcess> Walk = new(static () =>
    {
        new OtherProcess("town", Preparing).RunToItsEnd();
        return new("town");
    });

    /// <summary>
    /// Indices 0 to 4 are told before the first screen opens, 5 to 7 after the screens, 8 after a
    /// rest, and 9 to 11 after the battles. Asking for an early one doesn't wait for the later
    /// ones.
    /// </summary>
    public static IEnumerable<Figure> All => WindowFigures.OnScreen(
    [
        new("start to the town", "ms", static () => Walk.Value[0], AtMost: 3300, Promised: WithoutCard),
        new("memory in the town", "MB", static () => Walk.Value[1], AtMost: 480, Promised: WithoutCard),
        new("town at rest", "pictures a second", static () => Walk.Value[2], AtLeast: 59),
        new("processors busy in the town at rest", "processors", static () => Walk.Value[3], AtMost: 1),
        new("draw calls of the town's interface", "calls", static () => Walk.Value[4]),
        new("a screen opens, usually", "ms", static () => Walk.Value[5]),
        new("the slowest screen opens", "ms", static () => Walk.Value[6]),
        new("longest frame while screens open", "ms", static () => Walk.Value[7], AtMost: 100),
        new("memory after all screens, twice", "MB", static () => Walk.Value[8], AtMost: 600, Promised: WithoutCard),
        new("memory after twenty battles as well", "MB", static () => Walk.Value[9], AtMost: 640, Promised: WithoutCard),
        new("town at rest after battles", "pictures a second", static () => Walk.Value[10], AtLeast: 59),
        new("processors busy in the town at rest after battles", "processors", static () => Walk.Value[11], AtMost: 1),
    ]);

    /// <summary>What the process runs.</summary>
    public static void Play(string[] words)
    {
        var isPreparing = words.Contains(Preparing);
        var folder = Directory.CreateTempSubdirectory("stonewake-town-").FullName;
        // Runs beside the opening of the window; server.Result below waits for it. The secret has
        // to match ApplicationSecret.
        var server = Task.Run(() => LocalServer.Start(new() { DataFile = Path.Combine(folder, "player.db"), AssetFolder = AssetFolder.Find().Root, Secret = "town", HasRichPlayers = true }));
        var opened = new List<double>();
        var longest = 0.0;
        // Host and walk share this clock, so that the walk can change the pace of the game that it
        // drives.
        var clock = new HastyClock();
        using (var host = WindowFigures.Open(clock, ["Scene/Init", "UI/Screens/ScreenPerformanceUI", "UI/Screens/ScreenSplash", "Scene/Main"]))
        {
            host.World.Device.DataFolder = folder;
            LaunchSettings.Current.ApplicationSecret = "town";
            LaunchSettings.Current.ServerPort = server.Result.Port;
            LaunchSettings.Current.GreetsPlayer = false;
            host.World.Scenes.Open("Init");
            var rehearsal = BeforeFirstBattle.Await(isNewPlayer: false);
            PersistenceManager.Instance.AcceptedLegal = true;
            var walk = new TownWalk(host, clock);
            walk.Until(static () => GameLoop.getThis().Exists() && ManagerLogin.getThis().Finished && ScreenManager.Instance.exists("CityBuilding") && !ScreenManager.Instance.exists("Splash") && TownWalk.IsStill());
            // Counted from the start of the process, so it includes the start of the runtime.
            var town = (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
            // Until it is over, the town isn't at rest.
            walk.Until(() => !rehearsal.Exists());
            // A rest whose result is dropped: the town settles before memory and draw calls are
            // read.
            Rest(5);
            var (townMemory, calls) = (Memory(), host.Ui.Calls);
            var (pictures, processors) = Rest(5);
            OtherProcess.Tell(town, townMemory, pictures, processors, calls);
            for (var round = 0; round < (isPreparing ? 1 : 2); round++)
                foreach (var place in Places)
                {
                    var start = Stopwatch.GetTimestamp();
                    var frame = walk.Open(place);
                    // Only the first round is timed, when a screen has not been open before. The
                    // second is there for the memory afterwards. The way back to the town is in
                    // neither time.
                    if (round == 0)
                    {
                        opened.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                        longest = Math.Max(longest, frame);
                    }
                    walk.Return();
                }
            // Of fifteen sorted times, the one at index 7 is the usual one.
            OtherProcess.Tell(opened.Order().ElementAt(opened.Count / 2), opened.Max(), longest);
            Rest(5);
            OtherProcess.Tell(Memory());
            if (!isPreparing) Fight(walk);
            Rest(5);
            OtherProcess.Tell(Memory());
            (pictures, processors) = Rest(5);
            OtherProcess.Tell(pictures, processors);

            (double Pictures, double Processors) Rest(double seconds)
            {
                // While preparing, nothing is measured, so the rests are skipped and zeros are
                // told in their place.
                if (isPreparing) return default;
                var (start, work, frames) = (Stopwatch.GetTimestamp(), Environment.CpuUsage.TotalTime, 0);
                // The last frame may end after the wanted time, so the time is read again below
                // and both results are divided by that.
                for (; Stopwatch.GetElapsedTime(start).TotalSeconds < seconds; frames++) host.World.Loop.RunFrame();
                var time = Stopwatch.GetElapsedTime(start).TotalSeconds;
                // Processor time over elapsed time: 2.5 s of work in 5 s are 0.5 processors, and
                // more than 1 means that several threads were busy.
                return (frames / time, (Environment.CpuUsage.TotalTime - work).TotalSeconds / time);
            }
        }
        // Window first, then server, then folder: the database in it is in use until the server
        // has ended.
        Task.Run(async () => await server.Result.DisposeAsync()).Wait();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Twenty battles that are open to the player, in all regions that he has won.</summary>
    private static void Fight(TownWalk walk)
    {
        // Takes the first twenty levels whose easiest entry, the first of DifficultyLevels, counts
        // as played.
        var open = LevelManager.Instance.Levels.Where(static level => LevelManager.Instance.getPlayed(level.DifficultyLevels[0])).Take(Battles).ToArray();
        // Fewer battles would give a smaller memory figure under the same name, so the run ends
        // instead.
        if (open.Length < Battles) throw new InvalidOperationException($"Only {open.Length} battles are open to this player.");
        foreach (var level in open) walk.Fight(level);
    }

    /// <summary>
    /// What the process holds in physical memory at this moment, in millions of bytes.
    /// </summary>
    private static double Memory() => Process.GetCurrentProcess().WorkingSet64 / 1e6;
}
