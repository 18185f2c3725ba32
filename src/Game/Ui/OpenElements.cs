namespace Stonewake.Game.Ui;

/// <summary>The open screens, or popups, by name and in the order of their opening.</summary>
internal sealed class OpenElements<T> where T : UIBase
{
    private readonly List<(string Name, SceneObject Element)> open = [];

    public bool Any => open.Exists(static entry => entry.Element.Exists());

    public SceneObject? Get(string name) => open.Find(entry => entry.Name == name).Element;

    public TWanted? First<TWanted>() where TWanted : T =>
        open.Select(static entry => entry.Element.Exists() ? entry.Element.Get<T>() : null).OfType<TWanted>().FirstOrDefault();

    public SceneObject[] StartingWith(string prefix) =>
        [.. open.Where(entry => entry.Name.StartsWith(prefix, StringComparison.Ordinal)).Select(static entry => entry.Element)];

    public bool AnyStartingWith(string prefix) => open.Exists(entry => entry.Name.StartsWith(prefix, StringComparison.Ordinal));

    /// <summary>Forgets what was destroyed without its manager. True if there was any.</summary>
    public bool Tidy()
    {
        var lost = open.FindAll(static entry => !entry.Element.Exists());
        foreach (var entry in lost)
        {
            open.Remove(entry);
            UIManager.Instance.removeElementFromLayer(entry.Element);
        }
        return lost.Count > 0;
    }

    /// <summary>The open one of that name, unless it is on its way out: it makes room for its successor.</summary>
    public SceneObject? Take(string name)
    {
        Tidy();
        var element = Get(name);
        if (element == null || element.Get<T>() is not { State: UIBase.eState.E_DISAPPEARING }) return element;
        Close(element);
        return null;
    }

    /// <summary>Null, and nothing changes, for a template that does not exist or has no class of its own.</summary>
    public T? Make(string name, string path, UIManager.eUILayer layer)
    {
        var template = World.Current.Assets.Load<ObjectTemplate>(path);
        if (template == null || template.Root.Get<T>() == null)
        {
            World.Current.Log.Error($"{name} cannot be opened: {(template == null ? "there is no" : "no class is named in")} {path}");
            return null;
        }
        var element = template.Create(UIManager.Instance.openLayer(layer));
        open.Add((name, element));
        UIManager.Instance.addElementToLayer(element, layer, keepTransform: false);
        if (element.FindChild("Container").Exists(out var container)) ScreenResolutionManager.SharedInstance.SetCustomContainerSize(container.Node as RectNode, avoidHeight: false);
        ParticlesHolder.Attach(element.Get<T>()!);
        return element.Get<T>();
    }

    /// <summary>False, and it is gone, if it has closed itself or if something failed: half a screen would be worse than none.</summary>
    public bool Begin(T element, Action begin)
    {
        var failed = false;
        try { begin(); }
        catch (Exception error)
        {
            World.Current.Log.Exception(error, element);
            failed = true;
        }
        if (element.Exists() && (failed || element.GoesAtOnce)) Close(element.Owner);
        return element.Exists();
    }

    public bool Close(SceneObject? element)
    {
        var index = open.FindIndex(entry => ReferenceEquals(entry.Element, element));
        if (index < 0) return false;
        open.RemoveAt(index);
        UIManager.Instance.removeElementFromLayer(element!);
        ParticlesHolder.Release(element!.Get<T>()!);
        element!.DestroyNow();
        return true;
    }

    public void Each(Action<T> action)
    {
        foreach (var (_, element) in open.ToArray())
            if (element.Exists() && element.Get<T>().Exists(out var found)) action(found);
    }
}
