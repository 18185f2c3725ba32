using System.Runtime.InteropServices;

namespace Stonewake.Engine.Desktop;

/// <summary>
/// Asks the system for taps that begin and end between two looks of the window's library,
/// which doesn't notice them: those of touchpads last no time at all.
/// </summary>
internal abstract class QuickTaps
{
    private bool hasBegun;

    public static QuickTaps Find()
    {
        if (OperatingSystem.IsWindows()) return new WindowsTaps();
        if (OperatingSystem.IsMacOS()) return new MacTaps();
        return new XTaps();
    }

    /// <summary>Called after each look of the library.</summary>
    /// <param name="isKnown">The library has seen the button, so all is well.</param>
    public bool HaveBeenMissed(bool isKnown)
    {
        var (wentDown, isDown) = Look();
        hasBegun = !isKnown && (hasBegun || wentDown);
        if (!hasBegun || isDown) return false;
        hasBegun = false;
        return true;
    }

    /// <summary>Whether the main button went down since the last call, and whether it is down now.</summary>
    protected abstract (bool WentDown, bool IsDown) Look();
}

internal sealed partial class WindowsTaps : QuickTaps
{
    private const int ButtonsAreSwapped = 23, LeftButton = 1, RightButton = 2;

    protected override (bool WentDown, bool IsDown) Look()
    {
        var state = StateOf(Metric(ButtonsAreSwapped) != 0 ? RightButton : LeftButton);
        return ((state & 1) != 0, state < 0);
    }

    [LibraryImport("user32.dll", EntryPoint = "GetAsyncKeyState")]
    private static partial short StateOf(int key);

    [LibraryImport("user32.dll", EntryPoint = "GetSystemMetrics")]
    private static partial int Metric(int index);
}

internal sealed partial class MacTaps : QuickTaps
{
    private const string Graphics = "/System/Library/Frameworks/CoreGraphics.framework/CoreGraphics";
    private const int Session = 0, ButtonDown = 1;

    private uint known = Count(Session, ButtonDown);

    protected override (bool WentDown, bool IsDown) Look()
    {
        var before = known;
        known = Count(Session, ButtonDown);
        return (known != before, IsButtonDown(Session, 0) != 0);
    }

    [LibraryImport(Graphics, EntryPoint = "CGEventSourceCounterForEventType")]
    private static partial uint Count(int source, uint kind);

    [LibraryImport(Graphics, EntryPoint = "CGEventSourceButtonState")]
    private static partial byte IsButtonDown(int source, uint button);
}

/// <summary>Listens to the X server on a connection of its own.</summary>
internal sealed unsafe partial class XTaps : QuickTaps
{
    private const string X = "libX11.so.6", Input = "libXi.so.6";
    private const int AnyExtension = 35, RawDown = 15, RawUp = 16, AllPointers = 1, MainButton = 1;

    private readonly nint display;
    private readonly int extension;
    private bool isDown;

    [StructLayout(LayoutKind.Sequential)]
    private struct Wish { public int Device, Length; public byte* Events; }

    [StructLayout(LayoutKind.Sequential)]
    private struct Event
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension, Kind;
        public uint Cookie;
        public RawEvent* Data;
        public fixed long Rest[17];
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct RawEvent
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public int Extension, Kind;
        public nuint Time;
        public int Device, Source, Button;
    }

    public XTaps()
    {
        try
        {
            int major = 2, minor = 2;
            display = Open(0);
            if (display == 0 || Ask(display, "XInputExtension", out extension, out _, out _) == 0 || AskVersion(display, ref major, ref minor) != 0) return;
            var events = stackalloc byte[3] { 0, 1 << (RawDown - 8), 1 << (RawUp - 16) };
            var wish = new Wish { Device = AllPointers, Length = 3, Events = events };
            Select(display, Root(display), &wish, 1);
        }
        // Without the library the quickest taps stay unnoticed.
        catch (DllNotFoundException) { }
    }

    protected override (bool WentDown, bool IsDown) Look()
    {
        var wentDown = false;
        while (display != 0 && Waiting(display) > 0)
        {
            Event next;
            Next(display, &next);
            if (next.Type != AnyExtension || next.Extension != extension || Fetch(display, &next) == 0) continue;
            if (next.Data->Button == MainButton)
            {
                isDown = next.Kind == RawDown;
                wentDown |= isDown;
            }
            Free(display, &next);
        }
        return (wentDown, isDown);
    }

    [LibraryImport(X, EntryPoint = "XOpenDisplay")] private static partial nint Open(nint name);
    [LibraryImport(X, EntryPoint = "XDefaultRootWindow")] private static partial nuint Root(nint display);
    [LibraryImport(X, EntryPoint = "XQueryExtension", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Ask(nint display, string name, out int extension, out int firstEvent, out int firstError);
    [LibraryImport(X, EntryPoint = "XPending")] private static partial int Waiting(nint display);
    [LibraryImport(X, EntryPoint = "XNextEvent")] private static partial int Next(nint display, Event* next);
    [LibraryImport(X, EntryPoint = "XGetEventData")] private static partial int Fetch(nint display, Event* next);
    [LibraryImport(X, EntryPoint = "XFreeEventData")] private static partial void Free(nint display, Event* next);
    [LibraryImport(Input, EntryPoint = "XIQueryVersion")] private static partial int AskVersion(nint display, ref int major, ref int minor);
    [LibraryImport(Input, EntryPoint = "XISelectEvents")] private static partial int Select(nint display, nuint window, Wish* wishes, int count);
}
