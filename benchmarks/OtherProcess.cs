using System.Diagnostics;
using System.Globalization;

namespace Stonewake.Benchmarks;

/// <summary>Figures of a process of its own, which tells each as soon as it has it. It begins when the first one is asked for.</summary>
internal sealed class OtherProcess(params string[] words)
{
    private static readonly Lazy<string> Compiled = new(Compile);

    private readonly List<double> told = [];
    private Process? game;

    public double this[int figure]
    {
        get
        {
            game ??= Start();
            while (told.Count <= figure)
                told.Add(game.StandardOutput.ReadLine() is { } line
                    ? double.Parse(line, CultureInfo.InvariantCulture)
                    : throw new InvalidOperationException($"\"{string.Join(' ', words)}\" ended after {told.Count} figures; why stands above."));
            return told[figure];
        }
    }

    /// <summary>What the process calls.</summary>
    public static void Tell(params ReadOnlySpan<double> figures)
    {
        foreach (var figure in figures) Console.WriteLine(figure.ToString(CultureInfo.InvariantCulture));
    }

    public void RunToItsEnd()
    {
        game ??= Start();
        game.StandardOutput.ReadToEnd();
        game.WaitForExit();
    }

    private Process Start()
    {
        var start = new ProcessStartInfo("dotnet", [Compiled.Value, .. words]) { RedirectStandardOutput = true };
        // As in the game.
        start.Environment["DOTNET_TieredCompilation"] = "1";
        start.Environment["MALLOC_ARENA_MAX"] = "1";
        var process = Process.Start(start)!;
        // Who asked for its first figures only doesn't wait for the rest.
        AppDomain.CurrentDomain.ProcessExit += (_, _) => process.Kill();
        return process;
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
            ? Path.Combine(folder, Path.GetFileName(typeof(OtherProcess).Assembly.Location))
            : throw new InvalidOperationException(messages);
    }
}
