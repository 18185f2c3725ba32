using Stonewake.Engine;

namespace Stonewake.RandomBattles;

/// <summary>A battle that goes on with the frames, with its stage or without.</summary>
internal sealed class Match : IDisposable
{
    private readonly HeadlessHost host;
    private readonly SceneObject stepper = new("Match");

    public Match(HeadlessHost host, IBattleView? view)
    {
        this.host = host;
        Scene = new Scene(view);
        Scene.Ended += end => End = end;
        // The place opens while the battle waits for it.
        host.World.Scenes.Keep(stepper);
        stepper.Add<Stepper>().Scene = Scene;
    }

    public Scene Scene { get; }

    /// <summary>None while the battle goes on.</summary>
    public Scene.TEnd? End { get; set; }

    public void Dispose()
    {
        Scene.destroy();
        stepper.DestroyNow();
        // What was there goes at the end of a frame.
        host.RunFrame();
    }

    private sealed class Stepper : Component
    {
        public Scene? Scene;

        protected override void OnFrame() => Scene?.update();
    }
}
