using System.Runtime.InteropServices;

namespace Stonewake.Engine.Desktop;

/// <summary>The display's library ends the program when the display has gone. Before that this tells the program.</summary>
internal sealed partial class LostDisplay : IDisposable
{
    private const string X = "libX11.so.6";

    /// <summary>The library keeps only its address.</summary>
    private readonly Handler handler;
    private readonly int thread = Environment.CurrentManagedThreadId;
    private bool isKnown;

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    private delegate int Handler(nint display);

    private LostDisplay(Action lost) => handler = _ =>
    {
        // Other threads look at the display too. The game belongs to this one, which notices in a moment.
        if (Environment.CurrentManagedThreadId != thread) Thread.Sleep(Timeout.Infinite);
        if (!isKnown)
        {
            isKnown = true;
            lost();
        }
        Environment.Exit(0);
        return 0;
    };

    /// <exception cref="PlatformNotSupportedException">There is no display, or no library that opens one.</exception>
    public static LostDisplay Watch(Action lost)
    {
        if (!NativeLibrary.TryLoad(X, out _)) throw new PlatformNotSupportedException($"The game needs the library {X} to open a window.");
        // Each window asks anew, because the display may be another one by now, and stays connected: some displays start anew when nobody is left,
        // and refuse whoever comes at that moment.
        if (Open(0) == 0) throw new PlatformNotSupportedException("There is no display to open a window on.");
        var watch = new LostDisplay(lost);
        SetHandler(Marshal.GetFunctionPointerForDelegate(watch.handler));
        return watch;
    }

    public void Dispose() => SetHandler(0);

    [LibraryImport(X, EntryPoint = "XOpenDisplay")] private static partial nint Open(nint name);
    [LibraryImport(X, EntryPoint = "XSetIOErrorHandler")] private static partial nint SetHandler(nint handler);
}
