namespace Stonewake.Game.Ui;

/// <summary>Where the player is, and the way back.</summary>
public sealed partial class UIManager
{
    /// <summary>Every screen and popup shows all that it has.</summary>
    public bool UIIsLoaded => !LazyObjectLoader.getThis().CanUnload || BackLayers.SelectMany(OpenIn).All(static element => element.IsFullyLoaded);

    public void UINotDirty()
    {
        if (!LazyObjectLoader.getThis().CanUnload) return;
        foreach (var element in BackLayers.SelectMany(OpenIn)) element.Dirty = false;
    }

    /// <summary>Whatever lay below the shop hears that it closes.</summary>
    public void shopClosed()
    {
        foreach (var element in BackLayers.SelectMany(OpenIn).ToArray()) element.shopClosed();
    }

    /// <summary>The front screen or popup bears this name.</summary>
    public bool IAmIn(string name) => getTopElementName("") == name;
    public bool IAmInStartsWith(string prefix) => getTopElementName("") is { Length: > 0 } name && name.StartsWith(prefix, StringComparison.Ordinal);

    /// <summary>Without those whose names stand between the ";".</summary>
    public string getTopElementName(string excluded)
    {
        var passedBy = excluded.Split(';').Select(NameOf).ToArray();
        foreach (var layer in (ReadOnlySpan<eUILayer>)[eUILayer.E_FRONT_UI, eUILayer.E_NORMAL_UI])
            if (OpenIn(layer)
                .Where(element => !passedBy.Contains(NameOf(element.Owner.Name)))
                .MaxBy(static element => element.Node.SiblingIndex)
                .Exists(out var top)) return NameOf(top.Owner.Name);
        return "";
    }

    /// <summary>The screen of this layer that came last.</summary>
    public SceneObject? getTopScreenGOPerLayer(eUILayer layer) => OpenIn(layer).OfType<IScreen>().LastOrDefault().Exists(out var screen) ? screen.Owner : null;

    public bool isOnTop(SceneObject? element) => IsLast<UIBase>(element);
    public bool isScreenOnTop(SceneObject? element) => IsLast<IScreen>(element);
    public bool isPopupOnTop(SceneObject? element) => IsLast<IPopup>(element);

    /// <summary>Nothing below it can be pressed until the server has answered.</summary>
    private ScreenLogin? Lock => OpenIn(eUILayer.E_BLOCKER_UI).OfType<ScreenLogin>().FirstOrDefault(static cover => cover.Locked);
    public bool IsLocked => Lock.Exists();

    /// <summary>What the back key means where the player is, after the front screen or popup has done its part.</summary>
    public ManagerBack.eBackSecondaryAction backAction()
    {
        if (!LazyObjectLoader.getThis().CanUnload) return ManagerBack.eBackSecondaryAction.E_NOT_EXECUTED;
        foreach (var layer in BackLayers)
        {
            if (!Top(layer).Exists(out var top)) continue;
            var next = top.BackSecondaryAction;
            // What the pointer can't leave before the server has answered, the key can't either. Whoever has waited in vain may leave the game.
            if (layer < eUILayer.E_BLOCKER_UI && next != ManagerBack.eBackSecondaryAction.E_EXIT_GAME && Lock.Exists(out var cover))
                return cover.LockedForLong ? ManagerBack.eBackSecondaryAction.E_EXIT_GAME : ManagerBack.eBackSecondaryAction.E_NOT_EXECUTED;
            if (!top.IsFullyLoaded) continue;
            // The second of two quick presses means the same element as the first.
            if (top.State == UIBase.eState.E_DISAPPEARING) return ManagerBack.eBackSecondaryAction.E_NOT_EXECUTED;
            // Nor does it go back once more for a press that came too early.
            top.whenLoaded(top.back);
            return next;
        }
        return ManagerBack.eBackSecondaryAction.E_NOT_EXECUTED;
    }

    /// <summary>In a screen that is still loading the back key waits as its back button does.</summary>
    /// <returns>False if there is no such screen in front.</returns>
    public bool backWhenLoaded()
    {
        if (BackLayers.Select(Top).FirstOrDefault(static top => top.Exists()) is not IScreen { IsFullyLoaded: false } screen
            || !screen.LeftNavBarComponents.Contains(INavBar.eItem.E_BACK_BUTTON)) return false;
        screen.whenLoaded(screen.back);
        return true;
    }

    /// <summary>Goes back until this element is the front one, or nothing moves any more.</summary>
    public void backTopUIElementsToElement(string name)
    {
        if (!LazyObjectLoader.getThis().CanUnload) return;
        UIBase? before = null;
        while (Staying().Exists(out var top) && top != before && top.IsFullyLoaded && NameOf(top.Owner.Name) != name) (before = top).back();

        // What is on its way out has been gone back from.
        UIBase? Staying() =>
            new[] { eUILayer.E_FRONT_UI, eUILayer.E_NORMAL_UI }.Select(layer => OpenIn(layer)
                .Where(static element => element.State != UIBase.eState.E_DISAPPEARING)
                .MaxBy(static element => element.Node.SiblingIndex))
                .FirstOrDefault(static top => top.Exists());
    }

    /// <summary>Another screen or popup lies over it on the same layer. Nothing counts as covered in front of the screens or while the game starts.</summary>
    public bool isCovered(UIBase element)
    {
        if (!element.Node.Parent.Exists(out var canvas) || canvas.Owner == getCanvasFromLayer(eUILayer.E_FRONT_UI)) return false;
        for (var i = canvas.Children.Count - 1; i >= 0; i--)
            if (canvas.Children[i].Owner.Get<UIBase>().Exists(out var above)) return above != element && !ScreenManager.Instance.exists("Splash");
        return false;
    }

    /// <summary>The player would not be left before nothing if this screen went.</summary>
    public bool hasOtherScreen(IScreen screen) =>
        OpenIn(eUILayer.E_NORMAL_UI).OfType<IScreen>().Any(other => other != screen && other.State != UIBase.eState.E_DISAPPEARING);

    private static string NameOf(string instance) => instance.Replace("(Clone)", "");

    private IEnumerable<UIBase> OpenIn(eUILayer layer)
    {
        foreach (var element in mLayers[(int)layer]?.Elements ?? [])
            if (element.Exists() && element.Get<UIBase>().Exists(out var open)) yield return open;
    }

    /// <summary>The one that is drawn over the others.</summary>
    private UIBase? Top(eUILayer layer) => OpenIn(layer).MaxBy(static element => element.Node.SiblingIndex);

    private bool IsLast<T>(SceneObject? element) where T : UIBase =>
        element.Exists() && getLayer(element, out var layer) && OpenIn(layer).OfType<T>().LastOrDefault().Exists(out var last) && last.Owner == element;
}
