using Stonewake.Engine.Audio;
using Stonewake.Engine.Input;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Time;

/// <summary>Runs one frame in its fixed order.</summary>
public sealed class FrameLoop(World world)
{
    /// <summary>Reads pointer and keys; what it sets holds for the whole frame.</summary>
    public event Action? ReadInput;

    /// <summary>Cameras in depth order, then overlay canvases.</summary>
    public event Action? Draw;

    /// <summary>Brings the finished picture to the screen. Until then routines that wait for the end of the frame can read it.</summary>
    public event Action? Show;

    /// <summary>Now and then while the window is put away and no frames run, for whoever has to watch the clock all the same. Game time stands still.</summary>
    public event Action? Rest;

    public bool IsInFrame { get; private set; }

    public void RunRest() => Rest?.Invoke();

    public void RunFrame()
    {
        IsInFrame = true;
        world.Clock.BeginFrame();
        world.Service<SoundMixer>().Advance(world.Clock.RealDelta);
        ReadInput?.Invoke();
        world.Service<CanvasList>().FitAll();
        var input = world.Service<InputState>();
        input.BeginFrame();
        world.Service<PointerRouter>().Route(input);
        while (world.Clock.NextFixedStep()) world.Steps.Run(Step.Fixed);
        world.Steps.FirstFrames();
        world.Steps.Run(Step.Frame);
        world.Routines.Resume(frameEnd: false);
        world.Steps.Run(Step.Animate);
        world.Steps.Run(Step.Late);
        world.DestroyDue();
        Draw?.Invoke();
        world.Routines.Resume(frameEnd: true);
        Show?.Invoke();
        IsInFrame = false;
        world.Scenes.FinishChanges();
    }
}
