using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Assets;

public static class TemplateMaking
{
    /// <summary>
    /// Makes a template below a node and returns its component. It is never null: if there is none, the log says so and an inert one takes its place.
    /// </summary>
    public static T Make<T>(this Node parent, string path) where T : EngineObject
    {
        var world = World.Current;
        var template = world.Assets.Load<ObjectTemplate>(path);
        if (template == null) world.Log.Error($"There is no template {path}");
        else if (Part.Wanted(template.Root, typeof(T)) is null) world.Log.Error($"{path} has no {typeof(T).Name}");
        else return (T)Part.Wanted(template.Create(parent), typeof(T))!;
        return (T)StandIn.Make(parent.Owner, typeof(T), Path.GetFileName(path));
    }

    /// <summary>A component that was destroyed at once: it can be told anything, and nothing comes of it.</summary>
    public static T Gone<T>() where T : Component
    {
        var place = new SceneObject(typeof(T).Name, rect: true);
        var made = (T)StandIn.Make(place, typeof(T), place.Name);
        place.DestroyNow();
        return made;
    }

    public static SceneObject Make(this Node parent, string path) => parent.Make<SceneObject>(path);
}
