using System.Runtime.InteropServices;
using Raylib_cs;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Without a graphics card all processors draw, but only once the whole picture is described.</summary>
internal static unsafe class DrawingThreads
{
    /// <summary>Where the window library keeps the address of the call. Each window may bring another address.</summary>
    private static readonly delegate* unmanaged<void>* flush = Find();

    /// <summary>Lets them draw what has been described so far while the rest follows.</summary>
    public static void Begin()
    {
        if (flush != null && *flush != null) (*flush)();
    }

    /// <summary>The library has loaded this call, but doesn't offer it on every system.</summary>
    private static delegate* unmanaged<void>* Find() =>
        NativeLibrary.TryLoad("raylib", typeof(Raylib).Assembly, null, out var library) && NativeLibrary.TryGetExport(library, "glad_glFlush", out var place)
            ? (delegate* unmanaged<void>*)place
            : null;
}
