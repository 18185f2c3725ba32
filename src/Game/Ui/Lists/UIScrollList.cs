using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Lists;

/// <summary>The list of a screen: a box of elements, and a row of tabs if its template has a place for them and there are several contents.</summary>
public sealed class UIScrollList
{
    /// <summary>Runs the fill of one content and gives it its frames.</summary>
    private sealed class Runner : Component
    {
        public IUIScrollListFilterType? Content;
        private Routine? filling;

        public void Fill(ScrollBox box, int selected)
        {
            filling?.Stop();
            filling = Run(Content!.fill(box, selected));
        }

        protected override void OnFrame() => Content?.update();
    }

    private const float mScrollDuration = 0.7f;

    private readonly UIScrollListFilterClass[] entries;
    private readonly List<Runner> runners = [];
    private readonly List<CheckToggle> tabs = [];
    private Action? mCallbackTabChanged;
    private (float From, float To, float Passed)? mScroll;

    /// <param name="multiple">Several elements stand in a line.</param>
    /// <param name="center">A list that is shorter than its place stands in the middle.</param>
    public UIScrollList(ScrollBox.eScrollType scrollType, SceneObject parent, bool multiple, bool center, bool canPick, params UIScrollListFilterClass[] entries)
        : this(scrollType, parent, multiple, center, canPick, "Filter", "Box", entries) { }

    public UIScrollList(ScrollBox.eScrollType scrollType, SceneObject parent, bool multiple, bool center, bool canPick, string filterName, string boxName, params UIScrollListFilterClass[] entries)
    {
        this.entries = entries;
        Box = ScrollBox.create(multiple, center, false, parent, boxName, scrollType, canPick);
        if (Box == null || entries.Length == 0) return;
        Filter = entries[0];
        var place = parent.FindBelow(filterName);
        if (place.Exists()) AddTabs(place);
        // Without tabs all contents share the box.
        if (tabs.Count > 0) Show(entries[0]);
        else foreach (var entry in entries) Start(entry);
    }

    public ScrollBox? Box { get; }

    /// <summary>The content that is shown; of several without tabs, the first.</summary>
    public UIScrollListFilterClass? Filter { get; private set; }
    public int Selected { get; set; }

    public bool Loaded => runners.TrueForAll(static runner => runner.Content!.IsLoaded);
    public int Count => Box.Exists() ? Box.Count : 0;
    public SceneObject? First => getAt(0);
    public SceneObject? getAt(int index) => Box.Exists() ? Box.getAt(index) : null;
    public SceneObject? getHolderAt(int index) => Box.Exists() ? Box.getHolderAt(index) : null;
    public SceneObject? PickedElement => Box.Exists() ? Box.PickedElement : null;
    public SceneObject? OriginalElement => Box.Exists() ? Box.OriginalElement : null;
    public float ScrollPosition => Box.Exists() ? Box.ScrollPosition : 0;
    public bool ScrollEnabled => mScroll is not null;

    public bool Visible { set => With(box => UIUtils.setGOVisible(box.Owner, value, value)); }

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
        foreach (var runner in runners) runner.Content!.CallbackWhenLoaded = call;
        if (Loaded) call?.Invoke();
    }

    public void setElementEnabled(string sku, bool enabled) => Each((content, box) => content.setElementEnabled(sku, box, enabled));
    public void setElementState(string sku, EScrollListElementState state) => Each((content, box) => content.setElementState(sku, box, state));
    public bool getElementEnabled(string sku) => Box.Exists() && Filter is not null && Filter.Content.getElementEnabled(sku, Box);
    public EScrollListElementState getElementState(string sku) => Box.Exists() && Filter is not null ? Filter.Content.getElementState(sku, Box) : EScrollListElementState.E_NORMAL;
    public bool existsElement(string sku) => getHolderElement(sku).Exists();
    public SceneObject? getElement(string sku) => Box.Exists() ? Filter?.Content.getElement(sku, Box) : null;
    public SceneObject? getHolderElement(string sku) => Box.Exists() ? Filter?.Content.getHolderElement(sku, Box) : null;

    public void setState(EScrollListElementState state) => Items(item => item.State = state);
    public void setEnabled(bool enabled) => Items(item => item.Enabled = enabled);
    public void CenterAt(string elementId) => Filter?.Content.CenterAt(elementId);
    public void translate() => With(static box => box.translate());

    public void refillCurrent()
    {
        if (!Box.Exists()) return;
        Box.clear();
        foreach (var runner in runners) runner.Fill(Box, Selected);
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

    private void AddTabs(SceneObject place)
    {
        var template = World.Current.Assets.Load<ObjectTemplate>("UI/Prefabs/Lists/UIScrollListFilter");
        if (template == null || entries.Length < 2) return;
        var group = place.GetOrAdd<ToggleGroup>();
        foreach (var entry in entries)
        {
            var tab = template.Create(place.Node);
            UIUtils.setText(tab.FindBelow("Text"), TranslationsManager.Instance.get(entry.TitleTID));
            if (tab.FindBelow("Icon").Exists(out var icon) && entry.Icon.Length > 0 && icon.Get<ImageView>().Exists(out var image)) (image.Sprite, image.RectNode.SizeDelta) = (World.Current.Assets.Load<Sprite>(entry.Icon), new Vector2(44));
            var toggle = tab.Get<CheckToggle>()!;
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
        var runner = new SceneObject("Filling", Box!.Node, rect: true).Add<Runner>();
        runner.Content = entry.Content;
        runners.Add(runner);
        runner.Fill(Box, Selected);
    }

    private void With(Action<ScrollBox> action)
    {
        if (Box.Exists()) action(Box);
    }

    private void Each(Action<IUIScrollListFilterType, ScrollBox> action)
    {
        if (Box.Exists()) runners.ForEach(runner => action(runner.Content!, Box));
    }

    private void Items(Action<IScrollBoxItem> action)
    {
        for (var i = 0; i < Count; i++)
            if (getHolderAt(i)!.Get<IScrollBoxItem>().Exists(out var item)) action(item);
    }
}
