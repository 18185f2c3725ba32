using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Time;

/// <summary>For each step of a frame, the components that want it. A component joins once it has had its first frame.</summary>
internal sealed class StepLists(World world)
{
    private interface ICall
    {
        static abstract void Run(Component component);
    }

    private struct FixedCall : ICall { public static void Run(Component c) => c.OnFixedFrame(); }
    private struct FrameCall : ICall { public static void Run(Component c) => c.OnFrame(); }
    private struct AnimateCall : ICall { public static void Run(Component c) => c.OnAnimate(); }
    private struct LateCall : ICall { public static void Run(Component c) => c.OnLateFrame(); }

    private readonly List<Component?>[] lists = [[], [], [], [], []];
    private readonly int[] holes = new int[5];

    public void Add(Component component)
    {
        if (!component.HadFirstFrame) Put(Step.FirstFrame, component);
        else Join(component);
    }

    public void Remove(Component component)
    {
        for (var step = 0; step < lists.Length; step++) Take(step, component);
    }

    public void FirstFrames()
    {
        var due = lists[(int)Step.FirstFrame];
        var count = due.Count;
        for (var i = 0; i < count; i++)
        {
            if (due[i] is not { } component) continue;
            Take((int)Step.FirstFrame, component);
            component.HadFirstFrame = true;
            Join(component);
            if (component.Kind!.Wants[(int)Step.FirstFrame]) ComponentLife.Guard(world, component, static c => c.OnFirstFrame());
        }
        Close((int)Step.FirstFrame);
    }

    public void Run(Step step)
    {
        switch (step)
        {
            case Step.Fixed: Run<FixedCall>((int)step); break;
            case Step.Frame: Run<FrameCall>((int)step); break;
            case Step.Animate: Run<AnimateCall>((int)step); break;
            case Step.Late: Run<LateCall>((int)step); break;
        }
    }

    private void Run<TCall>(int step) where TCall : struct, ICall
    {
        var list = lists[step];
        var count = list.Count;
        for (var i = 0; i < count; i++)
        {
            if (list[i] is not { } component) continue;
            try { TCall.Run(component); }
            catch (Exception error) { world.Log.Exception(error, component); }
        }
        if (holes[step] > 0) Close(step);
    }

    private void Join(Component component)
    {
        var wants = component.Kind!.Wants;
        for (var step = (int)Step.Fixed; step < wants.Length; step++)
            if (wants[step]) Put((Step)step, component);
    }

    private void Put(Step step, Component component)
    {
        if (component.StepSlots[(int)step] >= 0) return;
        component.StepSlots[(int)step] = lists[(int)step].Count;
        lists[(int)step].Add(component);
    }

    private void Take(int step, Component component)
    {
        var slot = component.StepSlots[step];
        if (slot < 0) return;
        lists[step][slot] = null;
        component.StepSlots[step] = -1;
        holes[step]++;
    }

    private void Close(int step)
    {
        var list = lists[step];
        var kept = 0;
        for (var i = 0; i < list.Count; i++)
        {
            if (list[i] is not { } component) continue;
            component.StepSlots[step] = kept;
            list[kept++] = component;
        }
        list.RemoveRange(kept, list.Count - kept);
        holes[step] = 0;
    }
}
