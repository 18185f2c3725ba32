using System.Globalization;

namespace Stonewake.Tests;

/// <summary>
/// How long tests wait for what comes sooner or later: two minutes, and on a machine that others keep busy as many times longer as it is slower.
/// </summary>
public static class Patience
{
    public const int Quiet = 120_000;
    private const int MostBusy = 10;

    /// <summary>For calls that take their limit beforehand, like <c>WaitForExit</c>.</summary>
    public static TimeSpan Longest => TimeSpan.FromMilliseconds(Quiet * MostBusy);

    /// <summary>False if it never came.</summary>
    /// <param name="meanwhile">Done again and again.</param>
    public static bool Await(Func<bool> condition, Action? meanwhile = null, int pause = 1)
    {
        for (var start = Environment.TickCount64; !condition(); Thread.Sleep(pause))
        {
            if (HasEnded(start)) return false;
            meanwhile?.Invoke();
        }
        return true;
    }

    /// <summary>A picture that was being fetched, or a package that was being unpacked, may still be written there.</summary>
    public static void Delete(string folder)
    {
        for (var tries = 0; Directory.Exists(folder); tries++)
        {
            try { Directory.Delete(folder, recursive: true); }
            catch (IOException) when (tries < 50) { Thread.Sleep(20); }
        }
    }

    /// <param name="start">When the waiting began, by the system's ticks.</param>
    /// <param name="milliseconds">On a quiet machine.</param>
    public static bool HasEnded(long start, int milliseconds = Quiet) =>
        Environment.TickCount64 - start is var waited && waited > milliseconds && waited > milliseconds * Busyness;

    /// <summary>How many programs want each processor.</summary>
    private static double Busyness =>
        OperatingSystem.IsLinux() && double.TryParse(File.ReadAllText("/proc/loadavg").Split(' ')[0], CultureInfo.InvariantCulture, out var load)
            ? Math.Clamp(load / Environment.ProcessorCount, 1, MostBusy)
            : MostBusy / 2;
}
