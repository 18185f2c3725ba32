using Raylib_cs;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Time;

namespace Stonewake.Engine.Desktop;

/// <summary>Runs a world in a window until the player closes it.</summary>
public sealed class DesktopHost : IDisposable
{
    private readonly DesktopWindow window = new();
    private readonly List<IDrawPass> passes = [];

    public DesktopHost(string title, AssetFolder assets, PreferenceStore preferences, EngineLog log)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow);
        Raylib.InitWindow(1280, 720, title);
        Raylib.SetExitKey(KeyboardKey.Null);
        window.TargetFrameRate = 60;
        World = new World(new SystemClock(), new AssetStore(assets, log), preferences, log, window);
        World.Loop.Draw += Draw;
    }

    public World World { get; }

    public void Add(IDrawPass pass) => passes.Add(pass);

    public void Run()
    {
        while (!window.CloseWanted && !Raylib.WindowShouldClose()) World.Loop.RunFrame();
        World.Quit();
    }

    public void Dispose()
    {
        foreach (var pass in passes) pass.Dispose();
        Raylib.CloseWindow();
    }

    private void Draw()
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Color.Black);
        foreach (var pass in passes) pass.Draw();
        Raylib.EndDrawing();
    }
}
