using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>The open popups by their names, with a veil just behind the front one.</summary>
public sealed class PopupManager
{
    private const string Veil = "UI/Prefabs/Screens & Popups/PopupBlocker";
    private const float VeilIn = 0.15f, VeilOut = 0.2f;

    private readonly OpenElements<IPopup> mPopups = new();
    private readonly VisualFXManager mVeilFXs = new();
    private SceneObject? mGOVeil, unasked;
    private bool isSurprise;

    public static PopupManager Instance => SingletonManager.Get<PopupManager>();

    public bool Enabled { get; set; } = true;

    public bool PopupsOpen => mPopups.Any;

    /// <summary>Of the last popup that has one.</summary>
    public INavBar? Bar
    {
        get
        {
            INavBar? last = null;
            if (PopupsOpen) mPopups.Each(popup => last = popup.Bar.Exists(out var bar) ? bar : last);
            return last;
        }
    }

    public static string GetPopupPath(string path) => "UI/Popups/Popup" + path;

    public bool exists(string name) => get(name).Exists();
    public SceneObject? get(string name) => mPopups.Get(name);
    public T? get<T>(string name) where T : Component => get(name).Exists(out var open) ? open.Get<T>() : null;

    public bool IAmIn(string path) => UIManager.Instance.IAmIn("Popup" + path);
    public bool IAmInStartingWith(string path) => mPopups.AnyStartingWith(path);

    /// <summary>
    /// Opens the popup whose template is called like its class. It is never null: if
    /// it cannot be opened, the log says why, and what comes back is gone already.
    /// </summary>
    public T open<T>(string parameters = "", UIManager.eUILayer layer = UIManager.eUILayer.E_NORMAL_UI) where T : IPopup
    {
        var name = typeof(T).Name["Popup".Length..];
        return enqueue(name, name, parameters, layer).Exists(out var made) ? made.Get<T>()! : TemplateMaking.Gone<T>();
    }

    /// <summary>The open popup of that name as it is, or a new one from UI/Popups/Popup and the path. Null if it cannot be opened.
    /// What asks or tells something else than the open one gets a name of its own.</summary>
    public SceneObject? enqueue(string name, string path, string parameters, UIManager.eUILayer layer)
    {
        if (mPopups.Take(name).Exists(out var open))
        {
            if (open.Get<IPopup>()!.standsFor(parameters)) return open;
            name = FreeName(name);
        }
        if (!mPopups.Make(name, GetPopupPath(path), layer).Exists(out var popup)) return null;
        var isOpen = mPopups.Begin(popup, () =>
        {
            popup.loadNavBars();
            popup.configure(parameters);
            popup.translate();
            popup.loadMusic();
        });
        __updateVeil();
        if (!isOpen) return null;
        if (isSurprise) unasked = popup.Owner;
        popup.forceUpdate();
        return popup.Owner;
    }

    /// <summary>Opens a popup for which nobody asked. Until it could be seen, presses were meant for what it covers, and don't count.</summary>
    public void surprise(Action open)
    {
        isSurprise = true;
        try { open(); }
        finally { isSurprise = false; }
    }

    /// <summary>For another popup of a kind that is open.</summary>
    public string FreeName(string name)
    {
        var free = name;
        for (var i = 1; exists(free); i++) free = name + i.ToString(CultureInfo.InvariantCulture);
        return free;
    }

    public SceneObject? addTab(string popup, string placement, string name, string path, string parameters) =>
        get(popup).Exists(out var open) ? open.Get<IPopup>()!.addTab(placement, name, path, parameters) : null;

    /// <summary>At once; a popup's own close lets it disappear first.</summary>
    public bool close(SceneObject? popup)
    {
        if (!mPopups.Close(popup)) return false;
        __updateVeil();
        return true;
    }

    public bool close(string name) => close(get(name));
    public void closeAll() => closeStartingWith("");

    public void closeAll(UIManager.eUILayer layer)
    {
        foreach (var popup in mPopups.StartingWith(""))
            if (UIManager.Instance.getLayer(popup, out var own) && own == layer) close(popup);
    }

    public bool closeStartingWith(string path)
    {
        foreach (var popup in mPopups.StartingWith(path)) close(popup);
        return true;
    }

    /// <summary>What a tap beside the front popup does.</summary>
    public void closeUpper()
    {
        if (Front().Exists(out var popup) && popup.Loaded) popup.forceClose();
    }

    public void veilVisible(bool visible)
    {
        if (mGOVeil.Exists() && mGOVeil.FindBelow("Overlay").Exists(out var overlay)) UIUtils.setAlpha(overlay, visible ? 1 : 0);
    }

    public void uiTrigger(string trigger) => mPopups.Each(popup => popup.trigger(trigger));
    public void stopUITrigger(string trigger) => mPopups.Each(popup => popup.stopTrigger(trigger));

    public void update()
    {
        if (mPopups.Tidy()) __updateVeil();
        mVeilFXs.update();
        if (unasked.Exists(out var shown))
        {
            PointerRouter.Current.Surprised();
            if (shown.Get<IPopup>()!.Loaded) unasked = null;
        }
        if (PopupsOpen || mVeilFXs.Updating || !mGOVeil.Exists()) return;
        mGOVeil.DestroyNow();
        mGOVeil = null;
    }

    /// <summary>The front popup wants another shade behind it.</summary>
    public void refreshVeil() => __updateVeil();

    private void __updateVeil()
    {
        if (Front().Exists(out var front))
        {
            if (!mGOVeil.Exists())
            {
                mGOVeil = front.Node.Parent!.Make(Veil);
                UIUtils.setAlpha(mGOVeil, 0);
            }
            Fade(front.Shade, VeilIn);
            mGOVeil.Node.SetParent(front.Node.Parent, keepWorld: false);
            mGOVeil.Node.SiblingIndex = front.Node.SiblingIndex;
            front.Node.SiblingIndex = mGOVeil.Node.SiblingIndex + 1;
        }
        else if (mGOVeil.Exists()) Fade(0, VeilOut);
    }

    private void Fade(float alpha, float time)
    {
        mVeilFXs.clear();
        mVeilFXs.addAlpha(mGOVeil, time, 0, IEaseFunction.eType.E_LINEAL, false, false, alpha);
    }

    /// <summary>The popup that nothing covers: on the highest layer, and there the last one.</summary>
    private IPopup? Front()
    {
        IPopup? front = null;
        var best = (Layer: UIManager.eUILayer.E_BACKGROUND, Index: -1);
        mPopups.Each(popup =>
        {
            if (!UIManager.Instance.getLayer(popup.Owner, out var layer) || (layer, popup.Node.SiblingIndex).CompareTo(best) < 0) return;
            (front, best) = (popup, (layer, popup.Node.SiblingIndex));
        });
        return front;
    }
}

/// <summary>Darkens what lies behind a popup and takes the taps there.</summary>
public sealed class PopupBlocker : Component
{
    [Part("Button")] private Stonewake.Engine.Ui.PushButton button = null!;

    protected override void OnCreated() => button.Clicked += PopupManager.Instance.closeUpper;
}
