using System.Runtime.InteropServices;

namespace Stonewake.Engine.Platform;

/// <summary>Threads for work that nobody looks at: where the processor also draws, the picture goes first.</summary>
public static partial class QuietThread
{
    private const int ThisThread = 0, Politeness = 10;

    /// <summary>For work that is cut into pieces: they stay with the threads of whoever cut it.</summary>
    public static readonly ParallelOptions Pieces = new() { TaskScheduler = null };

    [ThreadStatic] private static bool isQuiet;

    [ThreadStatic] private static bool isPolite;

    /// <summary>This thread is one of them.</summary>
    public static bool IsCurrent => isQuiet;

    /// <param name="isAwaited">Somebody waits for it, so it is one like others until it <see cref="StepBack">steps back</see>.</param>
    public static void Start(string name, Action work, bool isAwaited = false)
    {
        var thread = new Thread(() =>
        {
            isQuiet = true;
            if (!isAwaited) StepBack();
            work();
        })
        { IsBackground = true, Name = name };
        thread.UnsafeStart();
    }

    /// <summary>From now on this thread lets others go first. There is no way back: systems don't allow that to everybody.</summary>
    public static void StepBack()
    {
        if (isPolite) return;
        isPolite = true;
        Thread.CurrentThread.Priority = ThreadPriority.BelowNormal;
        // On Linux the runtime ignores the priority above.
        if (OperatingSystem.IsLinux()) _ = SetPriority(ThisThread, ThisThread, Politeness);
    }

    [LibraryImport("libc", EntryPoint = "setpriority")]
    private static partial int SetPriority(int which, int who, int priority);
}
