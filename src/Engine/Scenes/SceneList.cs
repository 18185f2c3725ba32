using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Time;

namespace Stonewake.Engine.Scenes;

/// <summary>The open scenes. A scene is the template Scene/NAME, whose children become the scene's roots.</summary>
public sealed class SceneList
{
    private readonly World world;
    private readonly List<LoadedScene> loaded = [];
    private readonly List<Action> changes = [];

    internal SceneList(World world)
    {
        this.world = world;
        Active = new LoadedScene("");
        loaded.Add(Active);
    }

    /// <summary>Objects that outlive every change of scene.</summary>
    internal LoadedScene Persistent { get; } = new("DontDestroyOnLoad");

    public LoadedScene Active { get; private set; }

    /// <summary>In the order of loading; the persistent objects are not among them.</summary>
    public IReadOnlyList<LoadedScene> Loaded => loaded;

    /// <summary>Raised when a scene and its objects are there.</summary>
    public event Action<LoadedScene>? Opened;

    public LoadedScene? Find(string name) => loaded.Find(scene => scene.Name == name);
    public bool IsLoaded(string name) => Find(name) is not null;

    /// <summary>Replaces everything that is not persistent. Old objects are destroyed first. Inside a frame the change waits for its end.</summary>
    public void Open(string name) => Soon(() =>
    {
        foreach (var scene in loaded.ToArray()) Remove(scene);
        Active = Fill(name, world.Assets.Load<ObjectTemplate>("Scene/" + name));
        Opened?.Invoke(Active);
    });

    /// <param name="assets">Where the scene is, if not among the program's own assets.</param>
    public SceneRequest OpenAsync(string name, AssetStore? assets = null)
    {
        var request = new SceneRequest(name, (assets ?? world.Assets).LoadAsync<ObjectTemplate>("Scene/" + name));
        request.Finish = template => Soon(() =>
        {
            foreach (var scene in loaded.ToArray()) Remove(scene);
            request.Scene = Active = Fill(name, template);
            Opened?.Invoke(Active);
        });
        Watch(request);
        return request;
    }

    /// <summary>Opens a scene beside those that are open.</summary>
    public SceneRequest AddAsync(string name, AssetStore? assets = null)
    {
        var request = new SceneRequest(name, (assets ?? world.Assets).LoadAsync<ObjectTemplate>("Scene/" + name));
        request.Finish = template => Soon(() =>
        {
            request.Scene = Fill(name, template);
            Opened?.Invoke(request.Scene);
        });
        Watch(request);
        return request;
    }

    /// <summary>One that is still being loaded does not stay when it comes.</summary>
    public void Close(string name) => Soon(() =>
    {
        if (Find(name) is { } scene) Leave(scene);
        else if (waiting.Find(request => request.Name == name && !request.IsUnwanted) is { } coming)
        {
            coming.IsUnwanted = true;
            coming.Finish += _ => Soon(() => Leave(coming.Scene!));
        }
    });

    private void Leave(LoadedScene scene)
    {
        if (loaded.Count == 1) return;
        Remove(scene);
        // New objects need a scene that is still open.
        if (Active == scene) Active = loaded[0];
    }

    /// <summary>Makes a root object outlive changes of scene.</summary>
    public void Keep(SceneObject root)
    {
        if (root.Node.Parent is not null) throw new InvalidOperationException($"{root.Name} is not a root, so it cannot be kept.");
        root.Node.HomeScene?.Remove(root.Node);
        Persistent.Add(root);
    }

    public void SetActive(LoadedScene scene) => Active = scene;

    internal void FinishChanges()
    {
        for (var i = waiting.Count - 1; i >= 0; i--)
        {
            if (!waiting[i].IsReady) continue;
            var request = waiting[i];
            waiting.RemoveAt(i);
            request.Finish!(request.Template);
        }
        while (changes.Count > 0)
        {
            var due = changes.ToArray();
            changes.Clear();
            foreach (var change in due) change();
        }
    }

    private readonly List<SceneRequest> waiting = [];

    private void Watch(SceneRequest request) => waiting.Add(request);

    private void Soon(Action change)
    {
        if (world.Loop.IsInFrame) changes.Add(change);
        else change();
    }

    private void Remove(LoadedScene scene)
    {
        foreach (var root in scene.RootNodes.ToArray()) root.Owner.DestroyNow();
        scene.IsLoaded = false;
        loaded.Remove(scene);
    }

    private LoadedScene Fill(string name, ObjectTemplate? template)
    {
        var scene = new LoadedScene(name);
        loaded.Add(scene);
        if (template is null)
        {
            world.Log.Error($"There is no scene {name}.");
            return scene;
        }
        var before = Active;
        Active = scene;
        ObjectCopy.MakeScene(template.Root, scene);
        Active = before;
        return scene;
    }
}

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneRequest : IPending
{
    private readonly AssetRequest<ObjectTemplate> load;

    internal SceneRequest(string name, AssetRequest<ObjectTemplate> load) => (Name, this.load) = (name, load);

    internal Action<ObjectTemplate?>? Finish;
    internal string Name { get; }
    internal bool IsUnwanted { get; set; }
    internal bool IsReady => load.IsDone && AllowActivation;
    internal ObjectTemplate? Template => load.Asset;

    /// <summary>As long as it is false, a scene that has come doesn't open.</summary>
    public bool AllowActivation { get; set; } = true;

    public LoadedScene? Scene { get; internal set; }
    public bool IsDone => Scene is not null;
    public float Progress => IsDone ? 1 : load.IsDone ? 0.9f : 0;
}
