using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Objects;

/// <summary>Finds objects and components. Order: roots as created, then depth first, the object itself before its children.</summary>
public static class ObjectSearch
{
    /// <summary>An active object by name, or by path from a root ("Scene Cameras/Scene Camera").</summary>
    public static SceneObject? Find(string nameOrPath)
    {
        var parts = nameOrPath.Trim('/').Split('/');
        foreach (var root in World.Current.Roots)
        {
            if (!root.ActiveSelf) continue;
            if (parts.Length == 1)
            {
                if (FindBelow(root, parts[0], inactive: false) is { } found) return found;
            }
            else if (root.Name == parts[0] && FindChild(root.Node, parts.AsSpan(1), inactive: false) is { } child) return child;
        }
        return null;
    }

    /// <summary>The object itself or the first one below it with this name.</summary>
    public static SceneObject? FindBelow(this SceneObject start, string name, bool inactive = true)
    {
        if (!inactive && !start.ActiveSelf) return null;
        if (start.Name == name) return start;
        foreach (var child in start.Node.ChildList)
            if (FindBelow(child.Owner, name, inactive) is { } found) return found;
        return null;
    }

    /// <summary>A child by path, beginning with the direct children; sees inactive ones.</summary>
    public static SceneObject? FindChild(this SceneObject start, string path) => FindChild(start.Node, path.Split('/'), inactive: true);

    private static SceneObject? FindChild(Node start, ReadOnlySpan<string> path, bool inactive)
    {
        foreach (var child in start.ChildList)
        {
            if (child.Owner.Name != path[0] || !inactive && !child.Owner.ActiveSelf) continue;
            if (path.Length == 1) return child.Owner;
            if (FindChild(child, path[1..], inactive) is { } found) return found;
        }
        return null;
    }

    /// <summary>The component on the object itself or on the first one below it.</summary>
    public static T? GetBelow<T>(this SceneObject start, bool inactive = true) where T : class
    {
        if (!inactive && !start.ActiveSelf) return null;
        if (start.Get<T>() is { } own) return own;
        foreach (var child in start.Node.ChildList)
            if (GetBelow<T>(child.Owner, inactive) is { } found) return found;
        return null;
    }

    public static List<T> GetAllBelow<T>(this SceneObject start, bool inactive = true) where T : class
    {
        var found = new List<T>();
        Collect(start, inactive, found);
        return found;
    }

    /// <summary>The component on the nearest ancestor that carries it.</summary>
    public static T? GetAbove<T>(this SceneObject start, bool itself = true) where T : class
    {
        for (var node = itself ? start.Node : start.Node.ParentNode; node is not null; node = node.ParentNode)
            if (node.Owner.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>A running component of this type anywhere in the world.</summary>
    public static T? FindAny<T>() where T : class
    {
        foreach (var root in World.Current.Roots)
            if (GetBelow<T>(root, inactive: false) is { } found) return found;
        return null;
    }

    public static List<T> FindAll<T>(bool inactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in World.Current.Roots) Collect(root, inactive, found);
        return found;
    }

    public static List<SceneObject> FindTagged(string tag)
    {
        var found = new List<SceneObject>();
        foreach (var root in World.Current.Roots) CollectTagged(root, tag, found);
        return found;
    }

    private static void Collect<T>(SceneObject start, bool inactive, List<T> found) where T : class
    {
        if (!inactive && !start.ActiveSelf) return;
        foreach (var component in start.ComponentList)
            if (component is T wanted) found.Add(wanted);
        foreach (var child in start.Node.ChildList) Collect(child.Owner, inactive, found);
    }

    private static void CollectTagged(SceneObject start, string tag, List<SceneObject> found)
    {
        if (!start.ActiveSelf) return;
        if (start.Tag == tag) found.Add(start);
        foreach (var child in start.Node.ChildList) CollectTagged(child.Owner, tag, found);
    }
}
