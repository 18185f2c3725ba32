using System.Runtime.InteropServices;
using Raylib_cs;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Calls for drawing that the window library has loaded, but doesn't offer on every system.</summary>
internal static unsafe class DrawingCalls
{
    private const uint Renderer = 0x1F01;

    /// <summary>Where the library keeps their addresses. Each window may bring other ones.</summary>
    private static readonly void** flush = Find("glFlush"), getString = Find("glGetString");

    /// <summary>What draws: the graphics card, or the processors. Empty if it can't be known.</summary>
    public static string CardName => getString != null && *getString != null ? Marshal.PtrToStringUTF8(((delegate* unmanaged<uint, nint>)*getString)(Renderer)) ?? "" : "";

    /// <summary>Without a graphics card all processors draw, but only once the whole picture is described. This lets them draw what has been described so far while the rest follows.</summary>
    public static void Begin()
    {
        if (flush != null && *flush != null) ((delegate* unmanaged<void>)*flush)();
    }

    private static void** Find(string name) =>
        NativeLibrary.TryLoad("raylib", typeof(Raylib).Assembly, null, out var library) && NativeLibrary.TryGetExport(library, "glad_" + name, out var place) ? (void**)place : null;
}
