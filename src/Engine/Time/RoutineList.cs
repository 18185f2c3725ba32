using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Time;

/// <summary>All running routines, in the order of their start.</summary>
internal sealed class RoutineList(World world)
{
    private readonly List<Routine> running = [];

    public Routine Start(Component owner, IEnumerator<Wait?> steps)
    {
        var routine = new Routine(owner, steps);
        if (owner.WasDestroyed || !owner.Owner.ActiveInTree)
        {
            world.Log.Warning($"{owner.Owner.Name}: a routine of {owner.GetType().Name} was not started, because its object is switched off.");
            routine.Stop();
            return routine;
        }
        Step(routine);
        if (!routine.IsDone) running.Add(routine);
        return routine;
    }

    public void StopAll(Component owner)
    {
        foreach (var routine in running)
            if (ReferenceEquals(routine.Owner, owner)) routine.Stop();
    }

    /// <summary>Goes on with every routine whose wait is over; those that wait for the finished picture have a turn of their own.</summary>
    public void Resume(bool frameEnd)
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = running[i];
            if (routine.IsDone || ReferenceEquals(routine.Pending, Wait.EndOfFrame) != frameEnd) continue;
            if (routine.Pending is null || routine.Pending.IsOver(world.Clock)) Step(routine);
        }
        running.RemoveAll(static routine => routine.IsDone);
    }

    private void Step(Routine routine)
    {
        try { routine.Step(world.Clock); }
        catch (Exception error) { world.Log.Exception(error, routine.Owner); }
    }
}
