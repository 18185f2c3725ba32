namespace Stonewake.Engine.Objects;

/// <summary>
/// Takes the place of something that a template lacks, so that nobody has to test for it. It can be used like the real one, but never runs and is never seen.
/// </summary>
internal static class StandIn
{
    /// <summary>The object that keeps them; it is switched off for good.</summary>
    public const string Place = "Missing parts";

    public static EngineObject Make(SceneObject below, Type type, string name)
    {
        var place = new SceneObject(Place, rect: true, below.World);
        place.SetActive(false);
        place.Node.Attach(below.Node);
        var made = new SceneObject(name, rect: true, below.World);
        made.Node.Attach(place.Node);
        if (type == typeof(SceneObject)) return made;
        if (type.IsInstanceOfType(made.Node)) return made.Node;
        var component = made.Add(type.IsAbstract ? type.Assembly.GetTypes().First(other => !other.IsAbstract && other.IsSubclassOf(type)) : type);
        // A stand-in has none of its parts, and nobody needs to be told.
        component.FindParts(static _ => { });
        return component;
    }
}
