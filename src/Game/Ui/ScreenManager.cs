namespace Stonewake.Game.Ui;

/// <summary>The open screens by their names. A screen named X is the template UI/Screens/ScreenX.</summary>
public sealed class ScreenManager
{
    private readonly Dictionary<string, SceneObject> mScreens = [];

    public static ScreenManager Instance => SingletonManager.Get<ScreenManager>();

    public static string GetScreenPath(string name) => "UI/Screens/Screen" + name;

    public bool exists(string name) => mScreens.TryGetValue(name, out var screen) && screen.Exists();

    /// <summary>The open screen of that name, or a new one. Null without a template.</summary>
    public SceneObject? enqueue(string name, string parameters, UIManager.eUILayer layer)
    {
        if (exists(name)) return mScreens[name];
        var template = World.Current.Assets.Load<ObjectTemplate>(GetScreenPath(name));
        return template == null ? null : mScreens[name] = template.Create();
    }

    public void closeAll()
    {
        foreach (var name in mScreens.Keys.ToArray()) close(name);
    }

    public bool close(string name)
    {
        if (!mScreens.Remove(name, out var screen)) return false;
        screen.DestroyNow();
        return true;
    }
}
