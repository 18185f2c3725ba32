using System.Diagnostics;
using System.Runtime;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text.RegularExpressions;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Input;
using Stonewake.Server;

namespace Stonewake.Monkeys;

/// <summary>Moves with the frames, or with the machine if somebody watches. Hours can pass as while a machine sleeps.</summary>
/// <param name="haste">How many times as fast the days go by.</param>
internal sealed class PlayerClock(DateTime start, bool isReal, double haste) : ClockSource
{
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private double seconds, hurriedAt;
    private TimeSpan skipped;

    public override double Seconds => isReal ? watch.Elapsed.TotalSeconds : Volatile.Read(ref seconds);
    public override DateTime UtcNow => start.AddSeconds(Seconds) + skipped;
    public void Advance(double by) => Volatile.Write(ref seconds, seconds + by);
    public void Skip(TimeSpan time) => skipped += time;

    /// <summary>Once a frame. Not while a pointer is down: the game would take each tap for a long press.</summary>
    public void Hurry(bool isTouched)
    {
        if (!isTouched) skipped += TimeSpan.FromSeconds((Seconds - hurriedAt) * (haste - 1));
        hurriedAt = Seconds;
    }
}

internal sealed class ServerClock(PlayerClock clock) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => new(clock.UtcNow, TimeSpan.Zero);
}

/// <summary>A window that nobody sees, but that the game can close.</summary>
internal sealed class ClosableWindow : IWindow
{
    public bool IsClosed { get; private set; }
    public Vector2 Size => new(1920, 1080);
    public bool IsFullScreen { get; set; }
    public int TargetFrameRate { get; set; } = 30;
    public string Clipboard { get; set; } = "";
    public void Close() => IsClosed = true;
}

/// <summary>The program from one start to its end.</summary>
internal sealed partial class Play
{
    public const double FrameLength = 1 / 30.0;
    private const double LongestFrame = 50;

    private readonly PlayerClock clock;
    private readonly Line line;
    private readonly Report report;
    private readonly LocalServer server;
    private readonly DesktopHost? desktop;
    private readonly ClosableWindow? window;
    private readonly double started = Environment.TickCount64 / 1000.0;
    private readonly TimeSpan startedAt = Environment.CpuUsage.TotalTime;
    private double pace;

    public Play(string data, PlayerClock clock, Line line, Report report, bool isSeen, bool isRich, bool isSlow)
    {
        (this.clock, this.line, this.report) = (clock, line, report);
        var log = new EngineLog();
        log.Written += (kind, message, stack) => Hear(kind, message, stack);
        var assets = AssetFolder.Find();
        var secret = RandomNumberGenerator.GetHexString(17);
        var settings = new ServerSettings
        {
            DataFile = Path.Combine(data, "player.db"), AssetFolder = assets.Root, Secret = secret, Clock = new ServerClock(clock), HasRichPlayers = isRich,
            Log = message => { if (Failure().IsMatch(message)) report.Add("error", "server: " + message); },
        };
        using (ExecutionContext.SuppressFlow()) server = Task.Run(() => LocalServer.Start(settings)).GetAwaiter().GetResult();
        line.ServerPort = server.Port;
        var preferences = new PreferenceStore(Path.Combine(data, "preferences.json"), log);
        if (isSeen) World = (desktop = new DesktopHost("Stonewake", assets, preferences, log, clock)).World;
        else World = new World(clock, new AssetStore(assets, log), preferences, log, window = new ClosableWindow());
        World.Loop.ReadInput += () => World.Service<InputState>().Move(Pointer);
        World.Device.DataFolder = data;
        World.Device.OpenAddress = _ => Effects++;
        LaunchSettings.Current.ApplicationSecret = secret;
        LaunchSettings.Current.ServerPort = line.Port;
        if (isSlow) LaunchSettings.Current.ListTime = 0;
        World.Scenes.Open("Init");
    }

    public World World { get; }
    public Vector2 Pointer { get; set; }
    /// <summary>The game has ended itself.</summary>
    public bool IsClosed => window?.IsClosed ?? World.Window is DesktopWindow { CloseWanted: true };
    /// <summary>What went out of the program: pages opened and requests to the server.</summary>
    public int Effects { get; private set; }
    public int Outside => Effects + line.Requests;
    public double RealSeconds => Environment.TickCount64 / 1000.0 - started;
    /// <summary>Enough to start and log in, on a busy machine too.</summary>
    public bool HasHadTime => RealSeconds > 40 && (Environment.CpuUsage.TotalTime - startedAt).TotalSeconds > 25;
    /// <summary>Called after each frame.</summary>
    public Action Watch { get; set; } = static () => { };

    /// <summary>Milliseconds of processor time.</summary>
    public double SlowestFrame { get; private set; }
    public double LastFrame { get; private set; }

    /// <summary>Most seconds of game time in a second: loading takes real time.</summary>
    public double Speed { get; set; } = 1000;

    public void Frame()
    {
        if (desktop is null)
        {
            clock.Advance(FrameLength);
            // The server is as near as in life.
            for (var i = 0; i < 20 && line.IsWaiting; i++) Thread.Sleep(1);
            pace = Math.Max(pace + FrameLength / Speed, Environment.TickCount64 / 1000.0 - 0.05);
            if (pace - Environment.TickCount64 / 1000.0 is > 0.001 and var early) Thread.Sleep(TimeSpan.FromSeconds(early));
        }
        var (cpu, jit, pause) = (ThreadMilliseconds(), JitInfo.GetCompilationTime(currentThread: true), GC.GetTotalPauseDuration());
        World.Loop.RunFrame();
        clock.Hurry(World.Service<InputState>() is { IsHeld: true } or { WentUp: true });
        var spent = ThreadMilliseconds() - cpu - (JitInfo.GetCompilationTime(currentThread: true) - jit).TotalMilliseconds
            - (GC.GetTotalPauseDuration() - pause).TotalMilliseconds;
        report.Time = clock.Seconds;
        LastFrame = spent;
        SlowestFrame = Math.Max(SlowestFrame, spent);
        if (spent > LongestFrame && desktop is null) report.Add("slow frame", $"a frame took {spent:0} ms of processor time", report.Place);
        Watch();
    }

    public void Run(double seconds)
    {
        for (var end = clock.Seconds + seconds - 1e-6; clock.Seconds < end && !IsClosed;) Frame();
    }

    /// <param name="politely">The window is closed; otherwise the program is gone from one moment to the next.</param>
    public void End(bool politely)
    {
        if (politely) World.Quit();
        desktop?.Dispose();
        Task.Run(async () => await server.DisposeAsync()).Wait(TimeSpan.FromSeconds(30));
    }

    private void Hear(LogKind kind, string message, string stack)
    {
        if (kind == LogKind.Info) { if (Failure().IsMatch(message)) report.Add("error", message); return; }
        if (kind == LogKind.Exception)
        {
            var frames = stack.Split('\n', StringSplitOptions.RemoveEmptyEntries)
                .Select(static frame => Folder().Replace(frame.Trim(), " in $1"))
                .Where(static frame => frame.Contains("Stonewake"))
                .Take(3)
                .ToArray();
            // One fault reaches many components.
            report.Add(Report.Exception, message, detail: string.Join(" ", frames), cause: message.Split("): ")[^1] + frames.FirstOrDefault());
        }
        // Who has no line may say so.
        else if (!line.IsPoor) report.Add(kind.ToString().ToLowerInvariant(), message);
    }

    private static double ThreadMilliseconds()
    {
        if (!OperatingSystem.IsLinux()) return Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;
        const int ofThread = 3;
        GetTime(ofThread, out var time);
        return time.Seconds * 1000.0 + time.Nanoseconds / 1e6;
    }

    private struct Span { public long Seconds, Nanoseconds; }

    [LibraryImport("libc", EntryPoint = "clock_gettime")] private static partial int GetTime(int clock, out Span time);
    [GeneratedRegex(@"\w(Exception|Error)\b| failed\b|could not|have not come")] private static partial Regex Failure();
    [GeneratedRegex(@" in \S*/([\w.]+\.cs)")] private static partial Regex Folder();
}
