using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Ui;

namespace Stonewake.Play.Tests;

public sealed partial class WindowTests : IDisposable
{
    private const string Title = "A window that shall close";
    private const int ClientMessage = 33;

    private readonly VirtualScreen screen = new();

    public void Dispose() => screen.Dispose();

    [Fact]
    public void The_window_closes_when_it_is_asked_for_the_first_time()
    {
        if (!OperatingSystem.IsLinux()) return;
        for (var i = 0; i < 3; i++)
        {
            var log = new EngineLog();
            using var host = new DesktopHost(Title, AssetFolder.Find(), new PreferenceStore(null, log), log);
            // The host looks for events many times in such a long frame.
            host.World.Window.TargetFrameRate = 10;
            var isLate = false;
            using var asking = new Timer(static _ => AskToClose(), null, 300 + 7 * i, Timeout.Infinite);
            using var limit = new Timer(_ =>
            {
                isLate = true;
                host.World.Window.Close();
            }, null, 3000, Timeout.Infinite);
            host.Run();
            Assert.False(isLate);
        }
    }

    /// <summary>Whose game cannot be opened is told why, long before anything fills the window.</summary>
    [Fact]
    public void A_message_lies_over_the_first_picture()
    {
        var log = new EngineLog();
        using var host = new DesktopHost(Title, AssetFolder.Find(), new PreferenceStore(null, log), log,
            firstPicture: "Scene/Backgrounds/Thistlehithe/UI/title");
        var message = new SceneObject("message", new SceneObject("canvas", null, rect: true).Add<UiCanvas>().Node, rect: true).Add<TextureView>();
        (message.RectNode.SizeDelta, message.Texture) = (new Vector2(200), new Picture(1, 1, [255, 0, 255, 255]));
        for (var frame = 0; frame < 3; frame++) host.World.Loop.RunFrame();
        var seen = host.World.Service<GraphicsDevice>().Backend!.Read(null)!;
        Assert.Equal([255, 0, 255], At(640, 360));
        Assert.NotEqual([0, 0, 0], At(100, 100));

        byte[] At(int x, int y) => seen.Pixels.AsSpan((y * seen.Width + x) * 4, 3).ToArray();
    }

    /// <summary>Its server is there before the window is.</summary>
    [Theory]
    [InlineData("TERM")]
    [InlineData("HUP")]
    public void A_game_that_is_told_to_end_while_it_opens_does_not_go_on(string signal)
    {
        if (!OperatingSystem.IsLinux()) return;
        var home = Directory.CreateTempSubdirectory("stonewake-home-");
        // Whoever runs the tests may ignore some signals, and a program that he starts would as well.
        var start = new ProcessStartInfo("env", ["--default-signal", "dotnet", Path.Combine(AppContext.BaseDirectory, "Stonewake.dll")])
        {
            RedirectStandardError = true
        };
        (start.Environment["DISPLAY"], start.Environment["HOME"], start.Environment["XDG_DATA_HOME"]) = (screen.Name, home.FullName, home.FullName);
        using (var game = Process.Start(start)!)
        {
            while (game.StandardError.ReadLine() is { } line && !line.Contains("listens on port")) { }
            // A program of that name isn't everywhere.
            Process.Start("bash", ["-c", $"kill -{signal} {game.Id.ToString(CultureInfo.InvariantCulture)}"]).WaitForExit();
            var hasEnded = game.WaitForExit(Patience.Longest);
            if (!hasEnded) game.Kill();
            Assert.True(hasEnded);
        }
        home.Delete(recursive: true);
    }

    [Fact]
    public void Only_a_sign_that_another_game_holds_keeps_the_game_closed()
    {
        if (!OperatingSystem.IsLinux()) return;
        var folder = Directory.CreateTempSubdirectory("stonewake-home-");
        using (var first = OnlyWindow.Open(folder.FullName))
        {
            Assert.NotNull(first);
            Assert.Null(OnlyWindow.Open(folder.FullName));
        }
        // Like a file on a write-protected disk, a running program can be written by nobody.
        var sign = Path.Combine(folder.FullName, "open");
        File.Copy("/bin/sleep", sign, overwrite: true);
        using (var running = Process.Start(sign, "600"))
        {
            using var second = OnlyWindow.Open(folder.FullName);
            running.Kill();
            running.WaitForExit();
            Assert.NotNull(second);
        }
        folder.Delete(recursive: true);
    }

    /// <summary>What a window manager does when somebody clicks the cross.</summary>
    private static unsafe void AskToClose()
    {
        var display = OpenDisplay(0);
        var message = stackalloc long[24];
        message[0] = ClientMessage;
        message[4] = Find(display, DefaultRootWindow(display));
        message[5] = InternAtom(display, "WM_PROTOCOLS", 0);
        message[6] = 32;
        message[7] = InternAtom(display, "WM_DELETE_WINDOW", 0);
        _ = SendEvent(display, (nint)message[4], 0, 0, message);
        _ = CloseDisplay(display);
    }

    private static unsafe nint Find(nint display, nint window)
    {
        if (FetchName(display, window, out var name) != 0 && Marshal.PtrToStringUTF8(name) == Title) return window;
        if (QueryTree(display, window, out _, out _, out var children, out var count) == 0) return 0;
        for (var i = 0; i < count; i++)
            if (Find(display, children[i]) is not 0 and var found) return found;
        return 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
    private static partial nint OpenDisplay(nint name);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    private static partial int CloseDisplay(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static partial nint DefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XFetchName")]
    private static partial int FetchName(nint display, nint window, out nint name);

    [LibraryImport("libX11.so.6", EntryPoint = "XQueryTree")]
    private static unsafe partial int QueryTree(nint display, nint window, out nint root, out nint parent, out nint* children, out int count);

    [LibraryImport("libX11.so.6", EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint InternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libX11.so.6", EntryPoint = "XSendEvent")]
    private static unsafe partial int SendEvent(nint display, nint window, int propagate, nint mask, long* message);
}
