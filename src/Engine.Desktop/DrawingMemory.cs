using System.Runtime.InteropServices;
using Stonewake.Engine.Platform;
using static System.Runtime.InteropServices.NativeMemory;

namespace Stonewake.Engine.Desktop;

/// <summary>Drawing without a graphics card takes large pieces of memory in every frame, and the system library would give them back in every frame as well.</summary>
internal static unsafe partial class DrawingMemory
{
    private const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3, MostArenas = -8, Megabyte = 1 << 20, PageSize = 4096;

    /// <summary>Otherwise each thread that paints keeps what it has once needed.</summary>
    public static void Share()
    {
        if (OperatingSystem.IsLinux()) _ = SetOption(MostArenas, 4);
    }

    /// <summary>From now on it is kept. What the first picture of a place would wait for is handed out in the background.</summary>
    public static void Keep()
    {
        if (!OperatingSystem.IsLinux()) return;
        _ = SetOption(TrimThreshold, 256 * Megabyte);
        _ = SetOption(TopPad, 16 * Megabyte);
        _ = SetOption(MapThreshold, 32 * Megabyte);
        const int size = 24 * Megabyte;
        // Memory that another thread has taken would not serve this one.
        var pieces = new nint[4];
        for (var i = 0; i < pieces.Length; i++) pieces[i] = (nint)Alloc(size);
        QuietThread.Start("Memory", () =>
        {
            foreach (var piece in pieces)
            {
                for (var at = 0; at < size; at += PageSize) ((byte*)piece)[at] = 0;
                Free((void*)piece);
            }
        });
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
