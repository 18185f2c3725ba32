using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Audio;
using Stonewake.Engine.Desktop.Audio;
using Stonewake.Engine.Desktop.Drawing;
using Stonewake.Engine.Desktop.Ui;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Input;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Time;

namespace Stonewake.Engine.Desktop;

/// <summary>Runs a world in a window until the player closes it.</summary>
public sealed unsafe partial class DesktopHost : IDisposable
{
    private const int Width = 1280, Height = 720;

    private readonly DesktopWindow window = new();
    private readonly List<IDrawPass> passes = [];
    private readonly HashSet<uint> refusals = [];
    private readonly SoundOutput sound;
    private readonly DesktopInput input;
    private readonly ScreenSleep sleep;
    private Picture? cover;
    private long frameEnd;
    private bool isHeld;
    private readonly LostDisplay? lostDisplay;

    /// <param name="clock">Another one than that of the machine, for films whose frames take longer to draw than they last.</param>
    /// <param name="first">Templates that are loaded while the window opens.</param>
    /// <param name="firstPicture">Fills the window until the interface does.</param>
    public DesktopHost(string title, AssetFolder assets, PreferenceStore preferences, EngineLog log,
        ClockSource? clock = null, string[]? first = null, string? firstPicture = null, bool isHidden = false)
    {
        ShareMemory();
        var store = new AssetStore(assets, log) { PictureFile = new PictureFile(PicturePixels.Read) };
        store.Unloaded += DrawingMemory.GiveBack;
        var picture = Task.Run(() => firstPicture is null ? null : store.Load<Texture>(firstPicture) as Picture);
        Task.Run(() => PicturePainter.Warm(store));
        var loading = Array.ConvertAll(first ?? [], path => Task.Run(() => store.Load<ObjectTemplate>(path)));
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // The library would wait inside its own loop while the window is minimised, deaf to everything but the window.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (isHidden ? ConfigFlags.HiddenWindow : 0));
        // The library would go on without a display, and fall.
        if (OperatingSystem.IsLinux()) lostDisplay = LostDisplay.Watch(() => DisplayLost?.Invoke());
        Raylib.SetTraceLogCallback(&Hear);
        Raylib.InitWindow(Width, Height, title);
        MainButton.Listen();
        if (!isHidden) FitScreen();
        window.TargetFrameRate = 60;
        Raylib.SetTraceLogCallback(null);
        Raylib.SetExitKey(KeyboardKey.Null);
        cover = picture.Result;
        if (cover is not null)
        {
            Raylib.BeginDrawing();
            DrawCover(cover);
            Raylib.EndDrawing();
            window.Notice();
        }
        World = new World(clock ?? new SystemClock(), store, preferences, log, window);
        World.Device.OpenAddress = page => _ = Browser.Open(page, World.Device);
        World.Device.Notify = SystemNotices.Find(title);
        sleep = new ScreenSleep(title);
        World.Device.PicturesFolder = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify);
        input = new DesktopInput(World.Service<InputState>(), window);
        World.Loop.Draw += Draw;
        World.Loop.Show += Show;
        sound = new SoundOutput(World.Service<SoundMixer>(), log);
        Ui = new UiPass(World, Textures);
        Ui.Window.Measure = () =>
        {
            Look();
            return window.Size;
        };
        foreach (var template in loading) Ui.Prepare(template.Result);
        Add(new WorldPass(World, Textures, Ui));
    }

    /// <summary>
    /// Has threads keep little memory for themselves. That only works while there are few of them, so a program that starts others first calls it before.
    /// </summary>
    public static void ShareMemory() => DrawingMemory.Share();

    /// <summary>The display has gone, as at a logout. The program ends right after this, and may not ask for its window any more.</summary>
    public event Action? DisplayLost;

    public World World { get; }
    public TextureStore Textures { get; } = new();

    /// <summary>Nobody looks at the next frames, so they are not drawn.</summary>
    public bool IsBlind { get; set; }

    /// <summary>The interface, which lies over everything else.</summary>
    public UiPass Ui { get; }

    public void Add(IDrawPass pass) => passes.Add(pass);

    /// <summary>Two thirds of a large screen, and no more than a small one has. In a smaller window nobody could read anything.</summary>
    private static void FitScreen()
    {
        var screen = Raylib.GetCurrentMonitor();
        var (usual, room) = (new Vector2(Width, Height), new Vector2(Raylib.GetMonitorWidth(screen), Raylib.GetMonitorHeight(screen)));
        if (room.X <= 0 || room.Y <= 0) room = usual;
        var size = Vector2.Min(room, usual * MathF.Max(1, MathF.Min(room.X / usual.X, room.Y / usual.Y) * 2 / 3));
        // Windows would lay the title above such a screen, and what the task bar leaves of it is not told.
        var isLow = OperatingSystem.IsWindows() && room.Y < Height + 100;
        if (isLow) size = room * 0.8f;
        Raylib.SetWindowMinSize((int)MathF.Min(1024, room.X), (int)MathF.Min(576, room.Y));
        if (size == usual) return;
        var corner = Raylib.GetMonitorPosition(screen) + (room - size) / 2;
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
        if (isLow) Raylib.MaximizeWindow();
    }

    public void Run()
    {
        while (!window.CloseWanted)
        {
            if (Raylib.IsWindowMinimized()) StandStill();
            else World.Loop.RunFrame();
        }
        World.Quit();
    }

    private void StandStill()
    {
        World.Pause(true);
        sound.IsSilent = true;
        sleep.IsAllowed = true;
        while (Raylib.IsWindowMinimized() && !window.CloseWanted)
        {
            Raylib.WaitTime(0.05);
            Raylib.PollInputEvents();
            window.Notice();
            World.Loop.RunRest();
        }
        Ui.Window.Restart();
        sound.IsSilent = false;
        World.Pause(false);
    }

    public void Dispose()
    {
        sleep.Dispose();
        sound.Dispose();
        foreach (var pass in passes) pass.Dispose();
        Ui.Dispose();
        Textures.Dispose();
        Raylib.CloseWindow();
        lostDisplay?.Dispose();
    }

    /// <summary>Where no context for drawing can be had, the library would go on as well, and fall: then the program says so and ends.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* format, sbyte* values)
    {
        // No OpenGL, too old a version, or no fitting format of pictures.
        string[] fatal = ["GLFW: Error: 65542", "GLFW: Error: 65543", "GLFW: Error: 65545"];
        var line = Logging.GetLogMessage((nint)format, (nint)values);
        Console.Error.WriteLine(line);
        if (!fatal.Any(line.StartsWith)) return;
        Console.Error.WriteLine("Error: The display cannot draw the game: it needs OpenGL 3.3.");
        Environment.Exit(1);
    }

    private void Draw()
    {
        if (IsBlind) return;
        // The frame's work may have taken long.
        Look();
        Raylib.BeginDrawing();
        Ui.Paint(Stopwatch.GetElapsedTime(frameEnd));
        // The frame before stays in the window.
        if (isHeld = Ui.IsHeld) return;
        if (Ui.HidesScene) cover = null;
        if (cover is not null) DrawCover(cover);
        else foreach (var pass in passes) pass.Draw();
        // Also over the cover: whoever cannot play is told why.
        Ui.Draw();
        Textures.Sweep();
        if (World.Clock.Frame % 30 == 0) ReportRefusals();
    }

    /// <summary>What a driver refuses is missing from the picture, so a report of the player should tell it. Once is enough.</summary>
    public void ReportRefusals()
    {
        if (DrawingCalls.Error() is var error and not 0 && refusals.Add(error)) World.Log.Warning($"The driver refuses to draw something: 0x{error:X}.");
    }

    /// <summary>As large as the window at least, in its own shape.</summary>
    private void DrawCover(Picture picture)
    {
        int width = Raylib.GetScreenWidth(), height = Raylib.GetScreenHeight();
        var factor = MathF.Max((float)width / picture.Width, (float)height / picture.Height);
        var texture = new Texture2D
        {
            Id = Textures.Find(picture)!.Texture, Width = picture.Width, Height = picture.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8
        };
        Raylib.DrawTextureEx(texture, new Vector2(width - picture.Width * factor, height - picture.Height * factor) / 2, 0, factor, Color.White);
    }

    private void Show()
    {
        if (IsBlind || isHeld) Raylib.PollInputEvents();
        else Raylib.EndDrawing();
        Heed();
        sleep.IsAllowed = World.Device.CanSleep;
        if (!IsBlind && window.TargetFrameRate > 0) WaitForFrame(1.0 / window.TargetFrameRate);
        frameEnd = Stopwatch.GetTimestamp();
    }

    /// <summary>The library looks more often than once a frame, so that a tap is known by its place and length.</summary>
    private void Look()
    {
        Raylib.PollInputEvents();
        Heed();
    }

    private void Heed()
    {
        input.Read();
        window.Notice();
    }

    private void WaitForFrame(double seconds)
    {
        const double longestNap = 0.004;
        while (seconds - Stopwatch.GetElapsedTime(frameEnd).TotalSeconds is > 0 and var left)
        {
            Raylib.WaitTime(Math.Min(left, longestNap));
            Look();
        }
    }
}
