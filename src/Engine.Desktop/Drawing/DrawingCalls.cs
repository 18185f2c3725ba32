using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Calls for drawing that the window library has loaded, but doesn't offer on every system.</summary>
internal static unsafe class DrawingCalls
{
    private const uint Renderer = 0x1F01;

    /// <summary>Where the library keeps their addresses. Each window may bring other ones.</summary>
    private static readonly void** flush = Find("glFlush"), getString = Find("glGetString"), blit = Find("glBlitFramebuffer"),
        drawBuffer = Find("glDrawBuffer"), readBuffer = Find("glReadBuffer"), getError = Find("glGetError");

    /// <summary>What draws: the graphics card, or the processors. Empty if it can't be known.</summary>
    public static string CardName =>
        getString != null && *getString != null ? Marshal.PtrToStringUTF8(((delegate* unmanaged<uint, nint>)*getString)(Renderer)) ?? "" : "";

    /// <summary>
    /// Without a graphics card all processors draw, but only once the whole picture is
    /// described. This lets them draw what has been described so far while the rest follows.
    /// </summary>
    public static void Begin()
    {
        if (flush != null && *flush != null) ((delegate* unmanaged<void>)*flush)();
    }

    /// <summary>The first call that the driver has refused since it was last asked; 0 for none.</summary>
    public static uint Error() => getError != null && *getError != null ? ((delegate* unmanaged<uint>)*getError)() : 0;

    /// <summary>The bound framebuffer has no colours. Without this, OpenGL 3.3 calls it incomplete and draws nothing into it.</summary>
    public static void HasNoColours()
    {
        if (drawBuffer != null && *drawBuffer != null) ((delegate* unmanaged<uint, void>)*drawBuffer)(0);
        if (readBuffer != null && *readBuffer != null) ((delegate* unmanaged<uint, void>)*readBuffer)(0);
    }

    /// <summary>Fills the window with the colours of a framebuffer, softly enlarged. False where it can't be done.</summary>
    public static bool Enlarge(uint framebuffer, Vector2 size, Vector2 window)
    {
        const uint readTarget = 0x8CA8, drawTarget = 0x8CA9, colours = 0x4000, linear = 0x2601;
        if (blit == null || *blit == null) return false;
        Rlgl.BindFramebuffer(readTarget, framebuffer);
        Rlgl.BindFramebuffer(drawTarget, 0);
        ((delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void>)*blit)(0,
            0, (int)size.X, (int)size.Y, 0, 0, (int)window.X, (int)window.Y, colours, linear);
        Rlgl.DisableFramebuffer();
        return true;
    }

    private static void** Find(string name) =>
        NativeLibrary.TryLoad("raylib", typeof(Raylib).Assembly, null, out var library) && NativeLibrary.TryGetExport(library, "glad_" + name, out var place)
            ? (void**)place
            : null;
}
