using System.Collections;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Objects;

/// <summary>Copies trees. References inside the tree go to the new parts, all others stay as they are.</summary>
internal static class ObjectCopy
{
    /// <summary>A copy that was larger than this keeps no memory.</summary>
    private const int MostKept = 4096;

    /// <summary>What has become of each part. Worlds, and loaders beside them, copy the same templates at the same time.</summary>
    [ThreadStatic] private static Dictionary<EngineObject, EngineObject>? made;

    public static SceneObject Make(SceneObject source, Node? parent, bool keepWorld)
    {
        Begin();
        var world = World.Current;
        var copy = Shape(source, world);
        copy.Name = source.Name.EndsWith("(Clone)", StringComparison.Ordinal) ? source.Name : source.Name + "(Clone)";
        Fill(source);
        End();
        if (parent == null) world.ActiveScene.Add(copy);
        else copy.Node.SetParent(parent, keepWorld);
        ComponentLife.Refresh(copy);
        return copy;
    }

    /// <summary>Copies what is below the source into a scene. All of it is in place before the first callback runs.</summary>
    public static void MakeScene(SceneObject source, LoadedScene scene)
    {
        Begin();
        var copies = source.Node.ChildList.ConvertAll(child => Shape(child.Owner, World.Current));
        foreach (var child in source.Node.ChildList) Fill(child.Owner);
        End();
        foreach (var copy in copies) scene.Add(copy);
        foreach (var copy in copies) ComponentLife.Refresh(copy);
    }

    private static SceneObject Shape(SceneObject source, World world)
    {
        var copy = new SceneObject(source.Name, source.Node is RectNode, world) { Layer = source.Layer, Tag = source.Tag };
        // The tree is not in the scene yet, so switching here starts nothing.
        if (!source.ActiveSelf) copy.SetActive(false);
        Pair(source, copy);
        Pair(source.Node, copy.Node);
        foreach (var component in source.ComponentList)
        {
            var kind = component.Kind!;
            var twin = kind.Create();
            twin.Kind = kind;
            twin.Owner = copy;
            twin.Attached();
            copy.ComponentList.Add(twin);
            Pair(component, twin);
        }
        copy.Node.CopyPlacement(source.Node);
        foreach (var child in source.Node.ChildList) Shape(child.Owner, world).Node.Attach(copy.Node);
        return copy;
    }

    private static void Fill(SceneObject source)
    {
        foreach (var component in source.ComponentList)
        {
            var twin = (Component)made![component];
            component.Kind!.CopyFields(component, twin);
            // Only a template's parts are sure to be where they were found.
            twin.HasParts = component.HasParts && source.World is null;
        }
        foreach (var child in source.Node.ChildList) Fill(child.Owner);
    }

    private static void Begin()
    {
        made ??= new(ReferenceEqualityComparer.Instance);
        made.Clear();
    }

    private static void End()
    {
        if (made!.Count > MostKept) made = null;
        else made.Clear();
    }

    private static void Pair(EngineObject source, EngineObject copy) => made!.Add(source, copy);

    internal static EngineObject? Counterpart(EngineObject? value) => value is not null && made!.TryGetValue(value, out var copy) ? copy : value;

    internal static Array? CopyArray(Array? values)
    {
        var copy = (Array?)values?.Clone();
        if (copy is object?[] references) Replace(references);
        return copy;
    }

    internal static IList? CopyList(IList? values)
    {
        if (values is null) return null;
        var copy = (IList)Activator.CreateInstance(values.GetType())!;
        foreach (var value in values) copy.Add(value is EngineObject reference ? Counterpart(reference) : value);
        return copy;
    }

    private static void Replace(object?[] values)
    {
        for (var i = 0; i < values.Length; i++)
            if (values[i] is EngineObject reference) values[i] = Counterpart(reference);
    }
}
