namespace Stonewake.Game.Ui;

/// <summary>The open popups by their names.</summary>
public sealed class PopupManager
{
    private readonly Dictionary<string, SceneObject> mPopups = [];

    public static PopupManager Instance => SingletonManager.Get<PopupManager>();

    public bool exists(string name) => mPopups.TryGetValue(name, out var popup) && popup.Exists();

    /// <summary>The open popup of that name, or a new one from UI/Popups/Popup and the path. Null without a template.</summary>
    public SceneObject? enqueue(string name, string path, string parameters, UIManager.eUILayer layer)
    {
        if (exists(name)) return mPopups[name];
        var template = World.Current.Assets.Load<ObjectTemplate>("UI/Popups/Popup" + path);
        return template == null ? null : mPopups[name] = template.Create();
    }

    public void closeAll()
    {
        foreach (var name in mPopups.Keys.ToArray()) close(name);
    }

    public bool close(string name)
    {
        if (!mPopups.Remove(name, out var popup)) return false;
        popup.DestroyNow();
        return true;
    }

    public void update() { }
}
