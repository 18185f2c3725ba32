using Stonewake.Engine;
using Stonewake.Engine.Input;

namespace Stonewake.Game.Tests.Ui;

/// <summary>Screens and popups without a window: the game's own templates, and others that a test makes.</summary>
public sealed class InterfaceWorld : IAssetLoader
{
    private readonly Dictionary<string, Action<SceneObject>> made = [];

    public InterfaceWorld()
    {
        Host = new HeadlessHost(clock: Clock);
        Host.World.Log.Written += (kind, message, _) => Messages.Add($"{kind}: {message}");
        Host.World.Assets.Add(this);
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("en", persist: false);
    }

    public ManualClock Clock { get; } = new();
    public HeadlessHost Host { get; }
    public List<string> Messages { get; } = [];
    public Type AssetType => typeof(ObjectTemplate);

    /// <summary>A template as large as the window.</summary>
    public void Template(string path, Action<SceneObject> build) => made[path] = build;

    public Asset? Load(AssetStore store, string path)
    {
        if (!made.TryGetValue(path, out var build)) return null;
        var root = SceneObject.Inert(Path.GetFileName(path), rect: true);
        Fill(root);
        build(root);
        return new ObjectTemplate(root);
    }

    public static void Fill(SceneObject thing)
    {
        var rect = (RectNode)thing.Node;
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
    }

    public T Screen<T>(string name, string parameters = "") where T : IScreen
    {
        if (!made.ContainsKey("UI/Screens/Screen" + name)) Template("UI/Screens/Screen" + name, static root => root.Add<T>());
        return ScreenManager.Instance.enqueue(name, parameters, UIManager.eUILayer.E_NORMAL_UI)!.Get<T>()!;
    }

    public T Popup<T>(string name, string parameters = "", UIManager.eUILayer layer = UIManager.eUILayer.E_NORMAL_UI) where T : IPopup
    {
        if (typeof(T).Assembly == typeof(InterfaceWorld).Assembly && !made.ContainsKey("UI/Popups/Popup" + name))
            Template("UI/Popups/Popup" + name, static root => root.Add<T>());
        return PopupManager.Instance.enqueue(name, name, parameters, layer)!.Get<T>()!;
    }

    /// <summary>Frames with what the game loop does for the interface.</summary>
    public void Run(double seconds)
    {
        for (var i = 0; i < Math.Max(1, seconds * 30); i++)
        {
            Host.RunFrame();
            PopupManager.Instance.update();
            TooltipManager.Instance.update();
        }
    }

    public void Press(Vector2 place)
    {
        InputState.Current.Press(place);
        Run(0);
    }

    public void Tap(SceneObject target)
    {
        Press(((RectNode)target.Node).WorldRect.Center);
        InputState.Current.Release(((RectNode)target.Node).WorldRect.Center);
        Run(0);
    }

    public static ManagerBack.eBackSecondaryAction Back() => UIManager.Instance.backAction();
}
