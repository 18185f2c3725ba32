using System.Runtime.InteropServices;

namespace Stonewake.Engine.Desktop;

/// <summary>Drawing without a graphics card takes large pieces of memory in every frame, and the system library would give them back in every frame as well.</summary>
internal static partial class DrawingMemory
{
    private const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3, MostArenas = -8, Megabyte = 1 << 20;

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

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
