namespace Stonewake.Game.Ui.Widgets;

/// <summary>An element that moves between its own place and a second one.</summary>
public sealed class AnimableUIObject(SceneObject original, SceneObject secondaryAnchor)
{
    private readonly Vector3 mOriginalPosition = original.Node.LocalPosition;

    public SceneObject GO => original;

    /// <summary>"AnchorCoin" and "2ndAnchorCoin" belong to the name "Coin".</summary>
    public static AnimableUIObject? search(string name, IReadOnlyList<SceneObject> among)
    {
        var thing = among.LastOrDefault(one => one.Name == "Anchor" + name);
        var place = among.LastOrDefault(one => one.Name == "2ndAnchor" + name);
        return thing.Exists() && place.Exists() ? new AnimableUIObject(thing, place) : null;
    }

    public void animate(VisualFXManager vfx, bool forward, float time)
    {
        if (!original.Exists() || !secondaryAnchor.Exists()) return;
        var way = (forward ? secondaryAnchor.Node.LocalPosition : mOriginalPosition) - original.Node.LocalPosition;
        vfx.addMovementOffset(original, time, 0, IEaseFunction.eType.E_LINEAL, false, false, way with { Z = 0 });
    }
}

/// <summary>Several of them that move together.</summary>
public sealed class AnimableUIObjectList
{
    private readonly IndexedDictionary<string, AnimableUIObject> mObjects = new();

    /// <summary>Nothing if the object or its second place is missing.</summary>
    public void add(string name, IReadOnlyList<SceneObject> among)
    {
        if (AnimableUIObject.search(name, among) is { } found) mObjects.Add(name, found);
    }

    public AnimableUIObject? get(string name) => mObjects[name];

    public void animate(VisualFXManager vfx, bool forward, float time)
    {
        foreach (var one in mObjects.Values) one.animate(vfx, forward, time);
    }
}
