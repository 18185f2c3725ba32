namespace Stonewake.Engine.Time;

/// <summary>What a routine waits for before it goes on.</summary>
public abstract class Wait
{
    /// <summary>After the picture of this frame is finished.</summary>
    public static readonly Wait EndOfFrame = new FrameEnd();

    /// <summary>Real seconds: they pass in pauses too.</summary>
    public static Wait Seconds(double seconds) => new RealWait(seconds);
    public static Wait GameSeconds(double seconds) => new GameWait(seconds);
    public static Wait For(Routine routine) => new RoutineWait(routine);
    public static Wait For(IPending request) => new RequestWait(request);
    public static Wait Until(Func<bool> condition) => new ConditionWait(condition);

    internal virtual void Begin(GameClock clock) { }
    internal abstract bool IsOver(GameClock clock);

    private sealed class FrameEnd : Wait
    {
        internal override bool IsOver(GameClock clock) => true;
    }

    private sealed class RealWait(double seconds) : Wait
    {
        private double end;
        internal override void Begin(GameClock clock) => end = clock.RealTime + seconds;
        internal override bool IsOver(GameClock clock) => clock.RealTime >= end;
    }

    private sealed class GameWait(double seconds) : Wait
    {
        private double end;
        internal override void Begin(GameClock clock) => end = clock.GameTime + seconds;
        internal override bool IsOver(GameClock clock) => clock.GameTime >= end;
    }

    private sealed class RoutineWait(Routine routine) : Wait
    {
        internal override bool IsOver(GameClock clock) => routine.IsDone;
    }

    private sealed class RequestWait(IPending request) : Wait
    {
        internal override bool IsOver(GameClock clock) => request.IsDone;
    }

    private sealed class ConditionWait(Func<bool> condition) : Wait
    {
        internal override bool IsOver(GameClock clock) => condition();
    }
}

/// <summary>Work that goes on elsewhere and can be asked whether it is finished.</summary>
public interface IPending
{
    bool IsDone { get; }
}
