namespace Stonewake.Game.Collection;

/// <summary>Keeps lists that took their time to build, and where they stood, while the player moves between the screens that share them.</summary>
public sealed class CreatureListManager : Component
{
    /// <param name="Filter">The object that runs the list's content.</param>
    public sealed record CreatureListManagerData(SceneObject? Filter, SceneObject Content, IReadOnlyList<SceneObject> Objects);

    private readonly Dictionary<string, CreatureListManagerData> mLoadedObjects = [];
    private readonly Dictionary<string, Vector2> mPositions = [];

    public void storeElements(string name, SceneObject? filter, SceneObject content, IReadOnlyList<SceneObject> objects)
    {
        storePosition(name, ((RectNode)content.Node).AnchoredPosition);
        mLoadedObjects[name] = new CreatureListManagerData(filter, content, [.. objects]);
        foreach (var kept in new[] { filter, content })
            if (kept.Exists()) kept.Node.SetParent(Node, keepWorld: false);
        foreach (var element in objects)
            if (element.Exists() && element.Get<IScrollBoxItem>().Exists(out var item)) item.resetState();
    }

    /// <summary>None if nothing was kept, or if it went with the screen that used it last.</summary>
    public CreatureListManagerData? loadElements(string name)
    {
        if (!mLoadedObjects.TryGetValue(name, out var stored) || stored.Content.Exists()) return stored;
        if (stored.Filter.Exists()) stored.Filter.DestroyNow();
        clear();
        return null;
    }

    public void storePosition(string name, Vector2 position) => mPositions[name] = position;
    public bool hasPosition(string name) => mPositions.ContainsKey(name);
    public Vector2 loadPosition(string name) => mPositions.GetValueOrDefault(name);

    /// <summary>Forgets the lists, but not where they stood.</summary>
    public void clear()
    {
        Node.DestroyChildren();
        mLoadedObjects.Clear();
    }
}
