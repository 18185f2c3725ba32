using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Stonewake.Engine.Desktop;

/// <summary>
/// Hears from the system each press of the main button and where it was. The window's library only keeps how things stand when it has looked:
/// after a slow frame the pointer is elsewhere, and of several presses nothing is left.
/// </summary>
internal static unsafe partial class MainButton
{
    private static readonly List<(bool Down, Vector2 At)> heard = [];

    /// <summary>What the system called before, for a press and for its end.</summary>
    private static nint press, release;

    /// <summary>On Windows, others of the same thread are told of as well: those in which signs of some languages are chosen.</summary>
    private static nint window;

    [StructLayout(LayoutKind.Sequential)]
    private struct XEvent
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public nuint Window, Root, Child, Time;
        public int X, Y, RootX, RootY;
        public uint State, Button;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct WindowsMessage
    {
        public nint Window;
        public uint Kind;
        public nint Keys, Place;
    }

    /// <summary>Once the window is open. Where this can't be had, what the library knows has to do.</summary>
    public static void Listen()
    {
        const int retrievedMessages = 3, xPress = 4, xRelease = 5;
        heard.Clear();
        window = (nint)Raylib.GetWindowHandle();
        // There the first window has asked for all of them.
        if (press != 0 && (OperatingSystem.IsWindows() || OperatingSystem.IsMacOS())) return;
        try
        {
            if (OperatingSystem.IsWindows()) press = Hook(retrievedMessages, &HearWindows, 0, CurrentThread());
            else if (OperatingSystem.IsMacOS())
            {
                var view = ClassOf(Send(window, Selector("contentView")));
                press = Replace(Method(view, Selector("mouseDown:")), &HearMacPress);
                release = Replace(Method(view, Selector("mouseUp:")), &HearMacRelease);
            }
            else if (Display() is not 0 and var display)
            {
                press = Convert(display, xPress, &HearX);
                release = Convert(display, xRelease, &HearX);
            }
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }
    }

    /// <summary>What has been heard since the last call, in the library's points.</summary>
    public static (bool Down, Vector2 At)[] Take()
    {
        if (heard.Count == 0) return [];
        var taken = heard.ToArray();
        heard.Clear();
        return taken;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int HearX(nint display, XEvent* found, nint wire)
    {
        const int pressed = 4, main = 1;
        // Both have the same one.
        var isUsed = ((delegate* unmanaged[Cdecl]<nint, XEvent*, nint, int>)press)(display, found, wire);
        if (found->Button == main) heard.Add((found->Type == pressed, new(found->X, found->Y)));
        return isUsed;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint HearWindows(int code, nint isTaken, WindowsMessage* message)
    {
        const uint down = 0x201, up = 0x202;
        if (code == 0 && isTaken == 1 && message->Window == window && message->Kind is down or up)
            heard.Add((message->Kind == down, new((short)message->Place, (short)(message->Place >> 16))));
        return Next(0, code, isTaken, message);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearMacPress(nint view, nint selector, nint what) => HearMac(true, view, selector, what);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearMacRelease(nint view, nint selector, nint what) => HearMac(false, view, selector, what);

    /// <summary>The library has been told of each motion before this one.</summary>
    private static void HearMac(bool down, nint view, nint selector, nint what)
    {
        heard.Add((down, Raylib.GetMousePosition()));
        ((delegate* unmanaged[Cdecl]<nint, nint, nint, void>)(down ? press : release))(view, selector, what);
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")] private static partial nint Display();
    [LibraryImport("libX11.so.6", EntryPoint = "XESetWireToEvent")]
    private static partial nint Convert(nint display, int kind, delegate* unmanaged[Cdecl]<nint, XEvent*, nint, int> call);

    [LibraryImport("user32.dll", EntryPoint = "SetWindowsHookExW")]
    private static partial nint Hook(int kind, delegate* unmanaged[Stdcall]<int, nint, WindowsMessage*, nint> call, nint module, uint thread);
    [LibraryImport("user32.dll", EntryPoint = "CallNextHookEx")] private static partial nint Next(nint hook, int code, nint isTaken, WindowsMessage* message);
    [LibraryImport("kernel32.dll", EntryPoint = "GetCurrentThreadId")] private static partial uint CurrentThread();

    private const string Objects = "/usr/lib/libobjc.dylib";
    [LibraryImport(Objects, EntryPoint = "objc_msgSend")] private static partial nint Send(nint thing, nint selector);
    [LibraryImport(Objects, EntryPoint = "object_getClass")] private static partial nint ClassOf(nint thing);
    [LibraryImport(Objects, EntryPoint = "sel_registerName", StringMarshalling = StringMarshalling.Utf8)] private static partial nint Selector(string name);
    [LibraryImport(Objects, EntryPoint = "class_getInstanceMethod")] private static partial nint Method(nint type, nint selector);
    [LibraryImport(Objects, EntryPoint = "method_setImplementation")]
    private static partial nint Replace(nint method, delegate* unmanaged[Cdecl]<nint, nint, nint, void> call);
}
