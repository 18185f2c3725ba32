using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Objects;

/// <summary>Brings the callbacks of components into line with the active flags of the tree.</summary>
internal static class ComponentLife
{
    public static void Refresh(SceneObject root)
    {
        if (root.World is null) return;
        for (var i = 0; i < root.ComponentList.Count; i++) Refresh(root.ComponentList[i]);
        var children = root.Node.ChildList;
        for (var i = 0; i < children.Count; i++) Refresh(children[i].Owner);
    }

    public static void Refresh(Component component)
    {
        var owner = component.Owner;
        if (owner.World is not { } world || component.WasDestroyed) return;
        var active = owner.ActiveInTree;
        if (active && !component.Created)
        {
            component.Created = true;
            component.FindParts();
            foreach (var tap in component.Kind!.Taps) tap.Bind(component);
            Guard(world, component, static c => c.OnCreated());
        }
        var running = component.Created && !component.WasDestroyed && component.ComponentEnabled && owner.ActiveInTree;
        if (running == component.Running) return;
        component.Running = running;
        if (running)
        {
            world.Steps.Add(component);
            Guard(world, component, static c => c.OnEnabled());
        }
        else
        {
            world.Steps.Remove(component);
            Guard(world, component, static c => c.OnDisabled());
            if (!active) world.Routines.StopAll(component);
        }
    }

    /// <summary>Ends a whole subtree at once: disabled, destroyed, gone from its parent.</summary>
    public static void Destroy(SceneObject root)
    {
        if (root.WasDestroyed) return;
        var world = root.World;
        if (world is not null) Stop(world, root);
        root.Node.Detach();
        Bury(root);
    }

    public static void Destroy(Component component)
    {
        if (component.WasDestroyed) return;
        if (component.Owner.World is { } world) Stop(world, component);
        component.Owner.ComponentList.Remove(component);
        component.WasDestroyed = true;
    }

    private static void Stop(World world, SceneObject root)
    {
        for (var i = 0; i < root.ComponentList.Count; i++) Stop(world, root.ComponentList[i]);
        var children = root.Node.ChildList;
        for (var i = 0; i < children.Count; i++) Stop(world, children[i].Owner);
    }

    private static void Stop(World world, Component component)
    {
        if (component.Running)
        {
            component.Running = false;
            world.Steps.Remove(component);
            Guard(world, component, static c => c.OnDisabled());
        }
        world.Routines.StopAll(component);
        if (component.Created) Guard(world, component, static c => c.OnDestroyed());
        component.Created = false;
    }

    private static void Bury(SceneObject root)
    {
        root.WasDestroyed = root.Node.WasDestroyed = true;
        foreach (var component in root.ComponentList) component.WasDestroyed = true;
        foreach (var child in root.Node.ChildList) Bury(child.Owner);
    }

    public static void Guard(World world, Component component, Action<Component> call)
    {
        try { call(component); }
        catch (Exception error) { world.Log.Exception(error, component); }
    }
}
