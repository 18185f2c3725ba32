using System.Runtime.InteropServices;

namespace Stonewake.Engine.Desktop;

/// <summary>
/// Drawing without a graphics card takes large pieces of memory in every frame, and the system library would give them back in every frame as well.
/// </summary>
internal static partial class DrawingMemory
{
    private const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3, MostArenas = -8, Megabyte = 1 << 20;
    private static readonly TimeSpan Quiet = TimeSpan.FromSeconds(2);

    private static int isAsked;

    /// <summary>Otherwise each thread that paints keeps what it has once needed.</summary>
    public static void Share()
    {
        if (OperatingSystem.IsLinux()) _ = SetOption(MostArenas, 4);
    }

    /// <summary>From now on it is kept.</summary>
    public static void Keep()
    {
        if (!OperatingSystem.IsLinux()) return;
        _ = SetOption(TrimThreshold, 256 * Megabyte);
        _ = SetOption(TopPad, 16 * Megabyte);
        _ = SetOption(MapThreshold, 32 * Megabyte);
    }

    /// <summary>
    /// Gives back once what is free by now, a little later and on another thread: screens
    /// often change one after another, and let go only when they are gone.
    /// </summary>
    public static void GiveBack()
    {
        if (Interlocked.Exchange(ref isAsked, 1) != 0) return;
        // Otherwise the timer would keep the whole world of whoever asks.
        using var alone = ExecutionContext.SuppressFlow();
        Task.Run(Tidy);
    }

    private static async Task Tidy()
    {
        await Task.Delay(Quiet);
        isAsked = 0;
        // The window frees its share once the collector has found what nobody needs.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        await Task.Delay(Quiet);
        if (OperatingSystem.IsLinux()) _ = Trim(0);
    }

    [LibraryImport("libc.so.6", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
