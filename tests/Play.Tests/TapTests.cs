using System.Runtime.InteropServices;
using Raylib_cs;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Input;

namespace Stonewake.Play.Tests;

public sealed partial class TapTests : IDisposable
{
    private readonly VirtualScreen screen = new();

    public void Dispose() => screen.Dispose();

    /// <summary>Touchpads press and release at the same moment, and so does whoever plays from afar.</summary>
    [Fact]
    public void Taps_that_take_no_time_are_felt_once_each()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libXtst.so.6", out _)) return;
        const int Taps = 5, FramesBetween = 4;
        var log = new EngineLog();
        using var host = new DesktopHost("Taps", AssetFolder.Find(), new PreferenceStore(null, log), log);
        var (display, felt, frame) = (OpenDisplay(0), 0, 0);
        _ = Move(display, -1, 400, 300, 0);
        _ = Flush(display);
        host.World.Loop.Draw += () =>
        {
            if (host.World.Service<InputState>().WentUp) felt++;
            if (++frame % FramesBetween == 0 && frame <= Taps * FramesBetween)
            {
                _ = Press(display, 1, 1, 0);
                _ = Press(display, 1, 0, 0);
                _ = Flush(display);
            }
            if (frame > (Taps + 3) * FramesBetween) host.World.Window.Close();
        };
        host.Run();
        _ = CloseDisplay(display);
        Assert.Equal(Taps, felt);
    }

    /// <summary>The pointer has gone on when the frame ends. Who loses patience and presses the same twice doesn't want it twice.</summary>
    [Fact]
    public void Presses_during_a_slow_frame_count_where_they_were_made()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libXtst.so.6", out _)) return;
        Vector2[] places = [new(300, 200), new(600, 200), new(900, 500), new(900, 500), new(300, 200)];
        var log = new EngineLog();
        using var host = new DesktopHost("Taps", AssetFolder.Find(), new PreferenceStore(null, log), log);
        var (display, input, frame) = (OpenDisplay(0), host.World.Service<InputState>(), 0);
        List<Vector2> felt = [];
        host.World.Loop.Draw += () =>
        {
            if (input.WentDown || input.WentUp) felt.Add(input.Position);
            if (++frame == 5)
            {
                var corner = Raylib.GetWindowPosition();
                foreach (var place in places)
                {
                    _ = Move(display, -1, (int)(corner.X + place.X), (int)(corner.Y + place.Y), 0);
                    _ = Press(display, 1, 1, 0);
                    _ = Press(display, 1, 0, 0);
                }
                _ = Move(display, -1, (int)corner.X + 50, (int)corner.Y + 50, 0);
                _ = Flush(display);
            }
            if (frame > 20) host.World.Window.Close();
        };
        host.Run();
        _ = CloseDisplay(display);
        Vector2[] meant = [new(300, 520), new(600, 520), new(900, 220), new(300, 520)];
        Assert.Equal(meant.SelectMany(static place => new[] { place, place }), felt);
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
    private static partial nint OpenDisplay(nint name);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    private static partial int CloseDisplay(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XSync")]
    private static partial int Flush(nint display, int discards = 0);

    [LibraryImport("libXtst.so.6", EntryPoint = "XTestFakeMotionEvent")]
    private static partial int Move(nint display, int screen, int x, int y, nuint delay);

    [LibraryImport("libXtst.so.6", EntryPoint = "XTestFakeButtonEvent")]
    private static partial int Press(nint display, uint button, int isDown, nuint delay);
}
