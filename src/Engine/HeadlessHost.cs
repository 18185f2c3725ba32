using Stonewake.Engine.Assets;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Time;

namespace Stonewake.Engine;

/// <summary>Runs the game without window, graphics and sound; its clock moves only with its frames.</summary>
public sealed class HeadlessHost
{
    public const double FrameLength = 1 / 30.0;

    private readonly ManualClock clock;

    /// <param name="pictures">Builds everything as finely as for a window.</param>
    public HeadlessHost(AssetFolder? assets = null, ManualClock? clock = null,
        EngineLog? log = null, PreferenceStore? preferences = null, bool pictures = false)
        : this(new AssetStore(assets ?? AssetFolder.Find(), log ??= new EngineLog()) { HasPictures = pictures }, clock ?? new ManualClock(), log, preferences)
    {
    }

    private HeadlessHost(AssetStore assets, ManualClock clock, EngineLog log, PreferenceStore? preferences)
    {
        this.clock = clock;
        World = new World(clock, assets, preferences ?? new PreferenceStore(null, log), log, new NoWindow());
    }

    /// <summary>A world that shares its assets with another one.</summary>
    public static HeadlessHost Beside(AssetStore assets) => new(assets, new ManualClock(), new EngineLog(), null);

    public World World { get; }

    public void RunFrame(double seconds = FrameLength)
    {
        clock.Advance(seconds);
        World.Loop.RunFrame();
    }

    public void RunSeconds(double seconds)
    {
        for (var end = clock.Seconds + seconds; clock.Seconds < end - 1e-9;) RunFrame();
    }

    /// <summary>False if it has not come true after so many frames.</summary>
    public bool RunUntil(Func<bool> condition, int maxFrames = 10_000)
    {
        for (var frame = 0; frame < maxFrames; frame++)
        {
            if (condition()) return true;
            RunFrame();
        }
        return condition();
    }
}
