using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>What screens and popups share: how they appear, live and go.</summary>
public abstract class UIBase : Component
{
    public enum eState { E_JUST_INSTANTIATED, E_APPEARING, E_IDLE, E_DISAPPEARING }

    private List<IUIFXAppear> mAppearFXs = [];
    private List<IUIFXDisappear> mDisappearFXs = [];
    private readonly Dictionary<string, SceneObject?> templates = [];
    private readonly Dictionary<string, Sprite?> icons = [];
    private Action? wanted;

    public eState State { get; private set; }
    public bool Loaded => State == eState.E_IDLE;

    /// <summary>Has loaded something since memory was last tidied up.</summary>
    public bool Dirty { get; set; } = true;

    public float MaxAppearTime => mAppearFXs.Select(static fx => fx.FXTime).DefaultIfEmpty().Max();
    public bool HasAppearingFXs => mAppearFXs.Exists(static fx => fx.Updating);
    public bool HasDisappearingFXs => mDisappearFXs.Exists(static fx => fx.Updating);

    /// <summary>Everything that it shows is there. Until then the back key passes it by.</summary>
    public virtual bool IsFullyLoaded => true;

    /// <summary>A press that comes too early is done as soon as everything is there. Only the last one counts.</summary>
    public void whenLoaded(Action press)
    {
        wanted = null;
        if (IsFullyLoaded) press();
        else wanted = press;
    }

    /// <summary>What the back key and the back button do; null if they do nothing here.</summary>
    public virtual Action? BackCallback => close;
    public virtual Action? HomeCallback => null;
    public virtual ManagerBack.eBackSecondaryAction BackSecondaryAction => ManagerBack.eBackSecondaryAction.E_NONE;

    /// <summary>The callback of the back key is running.</summary>
    protected bool IsGoingBack { get; private set; }

    public virtual void configure(string parameters) { }
    public virtual void translate() { }

    /// <summary>Once a frame, but not while another screen or popup covers it.</summary>
    public virtual void update() { }

    /// <summary>The shop that lay over it closes. Prices, balances and what the player has may be others now.</summary>
    public virtual void shopClosed() { }

    /// <summary>It has become the front element of its layer, or is it no more.</summary>
    public virtual void canvasEnabled(bool enabled) { }

    protected virtual void updateTabs() { }

    /// <summary>Sounds that are rendered while it appears. False if they need not be.</summary>
    protected virtual bool GetSoundsToLoad(List<string> sounds) => false;

    /// <summary>Once, when it opens.</summary>
    public virtual void loadMusic()
    {
        var sounds = new List<string>();
        if (GetSoundsToLoad(sounds)) sounds.ForEach(GameAudioManager.loadSound);
    }

    /// <summary>Whether a finished element still gets its steps.</summary>
    protected virtual bool StepsWhen(bool covered) => !covered;

    /// <summary>Takes it off the screen for good.</summary>
    protected abstract void Remove();

    /// <summary>It was closed before it could appear.</summary>
    internal bool GoesAtOnce { get; private set; }

    /// <summary>Lets it disappear and go. Its manager's close is without ceremony.</summary>
    public virtual void close()
    {
        GoesAtOnce = State == eState.E_JUST_INSTANTIATED;
        if (State is not (eState.E_APPEARING or eState.E_IDLE)) return;
        if (HasAppearingFXs) mAppearFXs.ForEach(static fx => fx.stop());
        State = eState.E_DISAPPEARING;
        // A second tap on its way out would do everything twice.
        Owner.GetOrAdd<AlphaGroup>().Interactable = false;
        foreach (var fx in Owner.GetAllBelow<IUIFXDisappear>(inactive: false)) fx.execute();
        mDisappearFXs = [.. Owner.GetAll<IUIFXDisappear>()];
        if (Get<PopupSound>().Exists(out var sound)) sound.playOut();
        if (!HasDisappearingFXs) Remove();
    }

    public void back()
    {
        if (State == eState.E_DISAPPEARING) return;
        IsGoingBack = true;
        try { BackCallback?.Invoke(); }
        finally { IsGoingBack = false; }
    }

    /// <summary>False if it has no way home of its own.</summary>
    public bool home()
    {
        HomeCallback?.Invoke();
        return HomeCallback is not null;
    }

    public void trigger(string name) => UIUtils.uiTrigger(name, Owner);
    public void stopTrigger(string name) => Owner.GetAllBelow<IUIFXTrigger>(inactive: false).ForEach(fx => fx.stop(name));

    /// <summary>Nothing that was triggered moves any more.</summary>
    public bool __triggerFinished => !Owner.GetAllBelow<IUIFXTrigger>(inactive: false).Exists(static fx => fx.Updating);

    /// <summary>Lets it begin to appear in the frame in which it was made.</summary>
    public void forceUpdate() => OnFrame();

    /// <summary>Loaded once for this element; also remembers what does not exist.</summary>
    public SceneObject? __getTemplate(string path)
    {
        if (templates.TryGetValue(path, out var known)) return known;
        var template = World.Current.Assets.Load<ObjectTemplate>(path);
        return templates[path] = template == null ? null : template.Root;
    }

    public Sprite? getBroadcastIcon(string path) => icons.TryGetValue(path, out var known) ? known : icons[path] = World.Current.Assets.Load<Sprite>(path);

    protected override void OnFrame()
    {
        if (!Dirty && !IsFullyLoaded)
        {
            Dirty = true;
            if (this is IScreen) ManagerMemory.getThis().dirtyUI();
        }
        switch (State)
        {
            case eState.E_IDLE when !StepsWhen(UIManager.Instance.isCovered(this)):
                wanted = null;
                return;
            case eState.E_JUST_INSTANTIATED:
                Appear();
                break;
            case eState.E_APPEARING when !HasAppearingFXs:
                State = eState.E_IDLE;
                trigger("");
                break;
            case eState.E_DISAPPEARING when !HasDisappearingFXs:
                Remove();
                return;
        }
        update();
        updateTabs();
        // A battle that is paid for meanwhile goes before it.
        if (wanted is { } press && IsFullyLoaded && !UIManager.Instance.IsLocked) whenLoaded(press);
    }

    private void Appear()
    {
        State = eState.E_APPEARING;
        mAppearFXs = [.. Owner.GetAll<IUIFXAppear>()];
        foreach (var fx in Owner.GetAllBelow<IUIFXAppear>(inactive: false)) fx.execute();
        if (Get<PopupSound>().Exists(out var sound)) sound.playIn();
    }
}
