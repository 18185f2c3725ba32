using System.Runtime.InteropServices;

namespace Stonewake.Engine.Platform;

/// <summary>Threads for work that nobody looks at: where the processor also draws, the picture goes first.</summary>
public static partial class QuietThread
{
    private const int ThisThread = 0, Politeness = 10;

    /// <summary>For work that is cut into pieces: they stay with the threads of whoever cut it.</summary>
    public static readonly ParallelOptions Pieces = new() { TaskScheduler = null };

    [ThreadStatic] private static bool isQuiet;

    /// <summary>This thread is one of them.</summary>
    public static bool IsCurrent => isQuiet;

    public static void Start(string name, Action work)
    {
        var thread = new Thread(() =>
        {
            isQuiet = true;
            // The runtime has no priorities there.
            if (OperatingSystem.IsLinux()) _ = SetPriority(ThisThread, ThisThread, Politeness);
            work();
        })
        { IsBackground = true, Name = name, Priority = ThreadPriority.BelowNormal };
        thread.UnsafeStart();
    }

    [LibraryImport("libc", EntryPoint = "setpriority")]
    private static partial int SetPriority(int which, int who, int priority);
}
