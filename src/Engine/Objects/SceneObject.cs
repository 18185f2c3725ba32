using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Objects;

/// <summary>A named thing in the scene: a place in the tree and its components.</summary>
public sealed class SceneObject : EngineObject
{
    public const string DefaultName = "New Game Object";

    internal readonly List<Component> ComponentList = [];
    private bool activeSelf = true;

    /// <summary>Makes a new object at the root of the active scene, or below a parent.</summary>
    public SceneObject(string name = DefaultName, Node? parent = null, bool rect = false) : this(name, rect, World.Current)
    {
        if (parent == null) World!.ActiveScene.Add(this);
        else Node.SetParent(parent, keepWorld: false);
    }

    internal SceneObject(string name, bool rect, World? world)
    {
        Name = name;
        World = world;
        Node = rect ? new RectNode(this) : new Node(this);
    }

    public string Name { get; set; }
    public int Layer { get; set; }
    public string Tag { get; set; } = "";
    public Node Node { get; }

    /// <summary>None for the inert objects of a template.</summary>
    public World? World { get; internal set; }

    public IReadOnlyList<Component> Components => ComponentList;

    public bool ActiveSelf => activeSelf;
    public bool ActiveInTree
    {
        get
        {
            for (var node = Node; node is not null; node = node.ParentNode)
                if (!node.Owner.activeSelf) return false;
            return true;
        }
    }

    /// <summary>An object of a template: it runs nothing and exists to be read and copied.</summary>
    public static SceneObject Inert(string name, bool rect = false, SceneObject? parent = null)
    {
        var made = new SceneObject(name, rect, null);
        if (parent is not null) made.Node.SetParent(parent.Node, keepWorld: false);
        return made;
    }

    public void SetActive(bool active)
    {
        if (activeSelf == active) return;
        activeSelf = active;
        Node.TreeChanged();
        if (Node.ParentNode is not { } parent || parent.Owner.ActiveInTree) ComponentLife.Refresh(this);
    }

    public T Add<T>() where T : Component => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        var kind = ComponentKind.Of(type);
        var component = kind.Create();
        component.Kind = kind;
        component.Owner = this;
        component.Attached();
        ComponentList.Add(component);
        ComponentLife.Refresh(component);
        return component;
    }

    public T? Get<T>() where T : class
    {
        // By number: another thread may add one meanwhile.
        for (var i = 0; i < ComponentList.Count; i++)
            if (ComponentList[i] is T wanted) return wanted;
        return null;
    }

    public T GetOrAdd<T>() where T : Component => Get<T>() ?? Add<T>();

    public IEnumerable<T> GetAll<T>() where T : class => ComponentList.OfType<T>();

    /// <summary>Copies the whole tree, inert or alive, and starts the copy before it returns.</summary>
    public SceneObject Copy(Node? parent = null, bool keepWorld = false) => ObjectCopy.Make(this, parent, keepWorld);

    /// <summary>Removes the object at the end of the frame; until then it keeps its place and can be found.</summary>
    public void Destroy() => World?.DestroyLater(this);

    /// <summary>Removes the object before the call returns.</summary>
    public void DestroyNow() => ComponentLife.Destroy(this);

    public override string ToString() => Name;
}
