using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Scenes;

/// <summary>An open scene and its root objects in the order of their creation.</summary>
public sealed class LoadedScene(string name)
{
    internal readonly List<Node> RootNodes = [];

    public string Name => name;
    public bool IsLoaded { get; internal set; } = true;
    public IEnumerable<SceneObject> Roots => RootNodes.Select(node => node.Owner);

    internal void Add(SceneObject root)
    {
        RootNodes.Add(root.Node);
        root.Node.HomeScene = this;
    }

    internal void Remove(Node root)
    {
        RootNodes.Remove(root);
        root.HomeScene = null;
    }
}
