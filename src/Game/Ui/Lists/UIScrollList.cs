using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Lists;

/// <summary>The list of a screen: a box of elements, and a row of tabs if its template has a place for them and there are several contents.</summary>
public sealed class UIScrollList
{
    private const string Tab = "UIScrollListFilter";
    private const float mScrollDuration = 0.7f;

    private readonly UIScrollListFilterClass[] entries;
    private readonly List<UIScrollListUniqueFilter> runners = [];
    private readonly List<CheckToggle> tabs = [];
    private readonly SceneObject? mGOTabBox;
    private Action? mCallbackTabChanged;
    private (float From, float To, float Passed)? mScroll;

    /// <param name="multiple">Several elements stand in a line.</param>
    /// <param name="center">A list that is shorter than its place stands in the middle.</param>
    public UIScrollList(ScrollBox.eScrollType scrollType, SceneObject parent,
        bool multiple, bool center, bool canPick, params UIScrollListFilterClass[] entries)
        : this(scrollType, parent, multiple, center, canPick, "Filter", "Box", false, "", entries) { }

    public UIScrollList(ScrollBox.eScrollType scrollType, SceneObject parent, bool multiple, bool center,
        bool canPick, string filterName, string boxName, params UIScrollListFilterClass[] entries)
        : this(scrollType, parent, multiple, center, canPick, filterName, boxName, false, "", entries) { }

    public UIScrollList(ScrollBox.eScrollType scrollType, SceneObject parent, bool multiple, bool center,
        bool canPick, string filterName, string boxName, bool scrollBar, params UIScrollListFilterClass[] entries)
        : this(scrollType, parent, multiple, center, canPick, filterName, boxName, scrollBar, "", entries) { }

    /// <param name="listName">Under which a screen before may have left the list, with all its elements.</param>
    public UIScrollList(ScrollBox.eScrollType scrollType, SceneObject parent, bool multiple, bool center,
        bool canPick, string filterName, string boxName, string listName, params UIScrollListFilterClass[] entries)
        : this(scrollType, parent, multiple, center, canPick, filterName, boxName, false, listName, entries) { }

    private UIScrollList(ScrollBox.eScrollType scrollType, SceneObject parent, bool multiple, bool center, bool canPick,
        string filterName, string boxName, bool scrollBar, string listName, UIScrollListFilterClass[] entries)
    {
        this.entries = entries;
        Box = ScrollBox.create(multiple, center, scrollBar, parent, boxName, scrollType, canPick, listName);
        if (Box == null || entries.Length == 0) return;
        Filter = entries[0];
        mGOTabBox = parent.FindBelow(filterName);
        if (mGOTabBox.Exists()) AddTabs(mGOTabBox);
        // Without tabs all contents share the box.
        if (tabs.Count > 0) Show(entries[0]);
        else if (!TakeOver(listName))
            foreach (var entry in entries) Start(entry);
    }

    public ScrollBox? Box { get; }

    /// <summary>The content that is shown; of several without tabs, the first.</summary>
    public UIScrollListFilterClass? Filter { get; private set; }
    /// <summary>The object that runs it.</summary>
    public SceneObject? FilterObject => runners is [var first, ..] && first.Exists() ? first.Owner : null;
    public int Selected { get; set; }

    /// <summary>Nothing more is on its way. What was hidden before it was full goes on when it is seen again, and nobody has to wait for that.</summary>
    public bool Loaded => runners.TrueForAll(static runner => runner.Filter!.IsLoaded || !runner.IsFilling);
    public int Count => Box.Exists() ? Box.Count : 0;
    public SceneObject? First => getAt(0);
    public SceneObject? FirstHolder => getHolderAt(0);
    public SceneObject? getAt(int index) => Box.Exists() ? Box.getAt(index) : null;
    public SceneObject? getHolderAt(int index) => Box.Exists() ? Box.getHolderAt(index) : null;
    public SceneObject? PickedElement => Box.Exists() ? Box.PickedElement : null;
    public SceneObject? OriginalElement => Box.Exists() ? Box.OriginalElement : null;
    public float ScrollPosition => Box.Exists() ? Box.ScrollPosition : 0;
    public bool ScrollEnabled => mScroll is not null;
    public bool isBox(SceneObject? thing) => Box.Exists() && Box.Owner == thing;

    public bool CalculateAlpha { set => With(box => box.CalculateAlpha = value); }

    public bool Visible
    {
        set
        {
            With(box => UIUtils.setGOVisible(box.Owner, value));
            UIUtils.setGOVisible(mGOTabBox, value);
        }
    }

    public void setCallbackTabChanged(Action? call) => mCallbackTabChanged = call;
    public void setCallbackTapElement(Action<SceneObject>? call) => With(box => box.setCallbackTapElement(call));
    public void setCallbackTapDisabledElement(Action<SceneObject>? call) => With(box => box.setCallbackTapDisabledElement(call));
    public void setCallbackClickElement(Action<SceneObject>? call) => With(box => box.setCallbackClickElement(call));
    public void setCallbackHoldElement(Action<SceneObject>? call) => With(box => box.setCallbackHold(call));
    public void setCallbackHoldElementDisabled(Action<SceneObject>? call) => With(box => box.setCallbackHoldDisabled(call));
    public void setCallbackPickElements(Action<SceneObject, SceneObject>? call) => With(box => box.setCallbackPickElements(call));
    public void setCallbackReleaseElements(Action? call) => With(box => box.setCallbackReleaseElements(call));

    /// <summary>Called at once if the list is there already.</summary>
    public void setCallbackLoaded(Action? call)
    {
        foreach (var runner in runners) runner.Filter!.CallbackWhenLoaded = call;
        if (Loaded) call?.Invoke();
    }

    public void setElementEnabled(string sku, bool enabled) => Each((content, box) => content.setElementEnabled(sku, box, enabled));
    public void setElementEnabled(SceneObject element, bool enabled) => Each((content, box) => content.setElementEnabled(element, box, enabled));
    public void setElementState(string sku, EScrollListElementState state) => Each((content, box) => content.setElementState(sku, box, state));
    public void setElementState(SceneObject element, EScrollListElementState state) => Each((content, box) => content.setElementState(element, box, state));
    public bool getElementEnabled(string sku) => Box.Exists() && Filter is not null && Filter.mFilterType.getElementEnabled(sku, Box);
    public bool getElementEnabled(SceneObject element) => Box.Exists() && Filter is not null && Filter.mFilterType.getElementEnabled(element, Box);

    public EScrollListElementState getElementState(string sku) =>
        Box.Exists() && Filter is not null ? Filter.mFilterType.getElementState(sku, Box) : EScrollListElementState.E_NORMAL;

    public EScrollListElementState getElementState(SceneObject element) =>
        Box.Exists() && Filter is not null ? Filter.mFilterType.getElementState(element, Box) : EScrollListElementState.E_NORMAL;

    public bool existsElement(string sku) => getHolderElement(sku).Exists();
    public SceneObject? getElement(string sku) => Box.Exists() ? Filter?.mFilterType.getElement(sku, Box) : null;
    public SceneObject? getHolderElement(string sku) => Box.Exists() ? Filter?.mFilterType.getHolderElement(sku, Box) : null;

    public void setState(EScrollListElementState state) => Items(item => item.State = state);
    public void setEnabled(bool enabled) => Items(item => item.Enabled = enabled);
    public void CenterAt(string elementId) => Filter?.mFilterType.CenterAt(elementId);
    public void translate() => With(static box => box.translate());

    /// <summary>Shows anew what has changed, and the player stays where he is in it.</summary>
    public void refillCurrent()
    {
        if (!Box.Exists()) return;
        Box.stay(() => Loaded);
        Box.clear();
        foreach (var runner in runners) runner.fill(Box, Selected);
    }

    /// <summary>Greys a tab out, and shows the next one if that was the one shown.</summary>
    public void setFilterEnabled(int filterID, bool enabled)
    {
        if ((uint)filterID >= (uint)tabs.Count || tabs[filterID].Interactable == enabled) return;
        tabs[filterID].Interactable = enabled;
        if (enabled || entries[filterID] != Filter) return;
        for (var i = 1; i < tabs.Count; i++)
            if (tabs[(filterID + i) % tabs.Count] is var next && next.Interactable)
            {
                next.IsOn = true;
                return;
            }
    }

    public void scrollTo(float position) => With(box => box.ScrollPosition = position);
    public void centerList(float position) => scrollTo(position);

    /// <summary>Glides to a position; the screen calls update once a frame.</summary>
    public void animateCenterList(float position)
    {
        if (ScrollPosition != position) mScroll = (ScrollPosition, position, 0);
    }

    public void update()
    {
        if (mScroll is not { } scroll) return;
        scroll.Passed += World.Current.Clock.GameDelta;
        var share = MathF.Min(1, scroll.Passed / mScrollDuration);
        scrollTo(scroll.From + share * (scroll.To - scroll.From));
        mScroll = share < 1 ? scroll : null;
    }

    /// <summary>Takes the list off its screen; another one can be built in its place.</summary>
    public void clean()
    {
        With(static box => box.Owner.DestroyNow());
        tabs.ForEach(static tab => tab.Owner.DestroyNow());
        runners.Clear();
        tabs.Clear();
    }

    private void AddTabs(SceneObject place)
    {
        foreach (var old in place.Node.Children.Where(static child => child.Owner.Name == Tab + "(Clone)").ToArray()) old.Owner.DestroyNow();
        if (entries.Length < 2) return;
        var group = place.GetOrAdd<ToggleGroup>();
        foreach (var entry in entries)
        {
            var toggle = place.Node.Make<CheckToggle>("UI/Prefabs/Lists/" + Tab);
            var tab = toggle.Owner;
            if (tab.FindBelow("Text").Exists(out var title)) title.GetOrAdd<Translator>().SetTID(entry.TitleTID);
            if (tab.FindBelow("Icon").Exists(out var icon) && entry.Icon.Length > 0 && icon.Get<ImageView>().Exists(out var image))
                (image.Sprite, image.RectNode.SizeDelta) = (World.Current.Assets.Load<Sprite>(entry.Icon), new Vector2(44));
            toggle.Group = group;
            toggle.SetSilently(tabs.Count == 0);
            toggle.Changed += on =>
            {
                if (!on) return;
                Show(entry);
                mCallbackTabChanged?.Invoke();
            };
            tabs.Add(toggle);
        }
    }

    private void Show(UIScrollListFilterClass entry)
    {
        foreach (var runner in runners) runner.Owner.DestroyNow();
        runners.Clear();
        Filter = entry;
        Box!.clear();
        Start(entry);
    }

    private void Start(UIScrollListFilterClass entry)
    {
        var runner = new SceneObject(nameof(UIScrollListUniqueFilter), Box!.Node, rect: true).Add<UIScrollListUniqueFilter>();
        runner.configure(entry);
        runner.SeenUnfinished = refillCurrent;
        runners.Add(runner);
        runner.fill(Box, Selected);
    }

    /// <summary>The box has the elements already; their content comes with them.</summary>
    private bool TakeOver(string listName)
    {
        if (listName.Length == 0 || entries.Length > 1 || UIManager.Instance.CreatureListManager.loadElements(listName) is not { Filter: var kept })
            return false;
        if (!kept.Exists() || !kept.Get<UIScrollListUniqueFilter>().Exists(out var runner)) return false;
        runner.setBox(Box);
        runner.SeenUnfinished = refillCurrent;
        runners.Add(runner);
        Filter = runner.FilterType;
        kept.Node.SetParent(Box!.Node, keepWorld: false);
        Box.StartWaitAndMove(listName);
        return true;
    }

    private void With(Action<ScrollBox> action)
    {
        if (Box.Exists()) action(Box);
    }

    private void Each(Action<IUIScrollListFilterType, ScrollBox> action)
    {
        if (Box.Exists()) runners.ForEach(runner => action(runner.Filter!, Box));
    }

    private void Items(Action<IScrollBoxItem> action)
    {
        for (var i = 0; i < Count; i++)
            if (getHolderAt(i)!.Get<IScrollBoxItem>().Exists(out var item)) action(item);
    }
}
