using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Time;

/// <summary>Code that goes on over several frames. Ends when its object is switched off or destroyed.</summary>
public sealed class Routine : IPending
{
    internal readonly Component Owner;
    internal readonly IEnumerator<Wait?> Steps;
    internal Wait? Pending;

    internal Routine(Component owner, IEnumerator<Wait?> steps) => (Owner, Steps) = (owner, steps);

    public bool IsDone { get; private set; }

    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        // A routine that stops itself is still inside its own step and cannot be disposed there.
        if (!Moving) Steps.Dispose();
    }

    internal bool Moving { get; private set; }

    internal bool Step(GameClock clock)
    {
        Moving = true;
        try
        {
            if (!Steps.MoveNext()) IsDone = true;
            else
            {
                Pending = Steps.Current;
                Pending?.Begin(clock);
            }
        }
        catch
        {
            IsDone = true;
            throw;
        }
        finally
        {
            Moving = false;
            if (IsDone) Steps.Dispose();
        }
        return !IsDone;
    }
}
