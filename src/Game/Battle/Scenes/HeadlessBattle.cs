using Stonewake.Engine;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>Fights battles without a picture: for tests, for balancing and for the server. The AI plays both sides unless told otherwise.</summary>
public sealed class HeadlessBattle : IDisposable
{
    private readonly HeadlessHost host;
    private readonly SceneObject stepper = new("Battle");

    public HeadlessBattle(HeadlessHost host, bool playedByAI = true)
    {
        this.host = host;
        Scene = new Scene { AutoMode = playedByAI };
        Scene.Ended += end => End = end;
        stepper.Add<Stepper>().Scene = Scene;
    }

    public Scene Scene { get; }

    /// <summary>What somebody who watches does before each frame.</summary>
    public Action<Scene>? Watcher { get; set; }

    /// <summary>None while the battle goes on.</summary>
    public Scene.TEnd? End { get; private set; }

    /// <summary>False if the battle has no end after so many frames.</summary>
    public bool Run(double frameLength = HeadlessHost.FrameLength, int maxFrames = 200_000)
    {
        for (var frame = 0; frame < maxFrames && End is null; frame++)
        {
            Watcher?.Invoke(Scene);
            host.RunFrame(frameLength);
        }
        return End is not null;
    }

    /// <summary>After a defeat, another try at the same wave.</summary>
    public bool RunAgain()
    {
        End = null;
        Scene.restartCurrentWave();
        return Run();
    }

    public void Dispose()
    {
        Scene.destroy();
        stepper.DestroyNow();
    }

    private sealed class Stepper : Component
    {
        public Scene? Scene;

        protected override void OnFrame() => Scene?.update();
    }
}
