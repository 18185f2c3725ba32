using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Stonewake.Play.Tests;

/// <summary>What this thread has worked, in milliseconds. Other programs on the machine do not count.</summary>
internal static partial class ThreadClock
{
    public static double Now
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;
            const int ofThread = 3;
            GetTime(ofThread, out var time);
            return time.Seconds * 1000.0 + time.Nanoseconds / 1e6;
        }
    }

    private struct Span
    {
        public long Seconds, Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out Span time);
}
