namespace Stonewake.Game.Ui;

/// <summary>The open screens by their names. A screen named X is the template UI/Screens/ScreenX.</summary>
public sealed class ScreenManager
{
    private readonly OpenElements<IScreen> mScreens = new();

    public static ScreenManager Instance => SingletonManager.Get<ScreenManager>();

    /// <summary>The battle that the player sees, once it has a place.</summary>
    public static Battle.Scenes.Scene? getGameScene() =>
        Instance.exists("UI") && Battle.Scenes.Scene.Current is { CurrentScenario: not null } scene ? scene : null;

    public static bool InGameScene() => getGameScene() is not null;

    /// <summary>What the running battle has taken so far.</summary>
    public static int getBattleTimerInMillis() => Battle.Scenes.Scene.Current is { } battle ? (int)(battle.Timer.Seconds * 1000) : 0;

    public static string GetScreenPath(string name) => "UI/Screens/Screen" + name;

    public bool exists(string name) => get(name).Exists();
    public SceneObject? get(string name) => mScreens.Get(name);
    public T? get<T>(string name) where T : Component => get(name).Exists(out var open) ? open.Get<T>() : null;

    /// <summary>
    /// Opens the screen whose template is called like its class. It is never null: if
    /// it cannot be opened, the log says why, and what comes back is gone already.
    /// </summary>
    public T open<T>(string parameters = "", UIManager.eUILayer layer = UIManager.eUILayer.E_NORMAL_UI) where T : IScreen =>
        enqueue(typeof(T).Name["Screen".Length..], parameters, layer).Exists(out var made) ? made.Get<T>()! : TemplateMaking.Gone<T>();

    /// <summary>The open screen of that name as it is, or a new one. Null if it cannot be opened.</summary>
    public SceneObject? enqueue(string name, string parameters, UIManager.eUILayer layer)
    {
        if (mScreens.Take(name).Exists(out var open)) return open;
        if (!mScreens.Make(name, GetScreenPath(name), layer).Exists(out var screen)) return null;
        var isOpen = mScreens.Begin(screen, () =>
        {
            screen.loadNavBar();
            screen.configure(parameters);
            screen.loadMusic();
            screen.translate();
        });
        if (!isOpen) return null;
        screen.forceUpdate();
        if (screen.NeedsToLoadBackground) ScreenBackground.Show(screen);
        UIManager.Instance.OnLoadedScreen(screen);
        if (SingletonManager.Instance.isManagerAdded<TutorialManager>()) TutorialManager.Instance.KeepBackInNewPlace();
        return screen.Owner;
    }

    /// <summary>What the open screen of this class answers; nothing, 0 or false if there is none.</summary>
    public TAnswer? ask<TScreen, TAnswer>(Func<TScreen, TAnswer> question) where TScreen : IScreen =>
        mScreens.First<TScreen>().Exists(out var screen) ? question(screen) : default;

    /// <summary>Something is still on its way into an open screen.</summary>
    public bool IsAnyLoading => mScreens.StartingWith("").Any(static screen => !screen.Get<IScreen>()!.IsFullyLoaded);

    public SceneObject? getStartsWith(string prefix) => mScreens.StartingWith(prefix).FirstOrDefault();

    public bool IAmIn(string name) => UIManager.Instance.IAmIn("Screen" + name);
    public bool IAmInStartsWith(string prefix) => UIManager.Instance.IAmInStartsWith("Screen" + prefix);
    public bool isOnTop(SceneObject? screen) => UIManager.Instance.isScreenOnTop(screen);
    public bool isOnTop(string name) => exists(name) && isOnTop(mScreens.Get(name));

    /// <summary>At once; a screen's own close lets it disappear first.</summary>
    public bool close(SceneObject? screen)
    {
        if (!mScreens.Close(screen)) return false;
        ManagerMemory.getThis().dirtyUI();
        return true;
    }

    public bool close(string name) => close(mScreens.Get(name));
    public void closeAll() => closeStartingWith("");

    /// <summary>The others disappear as they always do.</summary>
    public void leaveOnly(string name)
    {
        foreach (var screen in mScreens.StartingWith("").Where(screen => screen != get(name)).ToArray()) screen.Get<IScreen>()!.close();
    }

    public bool closeStartingWith(string prefix)
    {
        foreach (var screen in mScreens.StartingWith(prefix)) close(screen);
        return true;
    }

    public void uiTrigger(string trigger) => mScreens.Each(screen => screen.trigger(trigger));
    public void stopUITrigger(string trigger) => mScreens.Each(screen => screen.stopTrigger(trigger));
}
