namespace Stonewake.Game.Ui.Lists;

/// <summary>Knows what one list shows. A list of the game derives from it and says in Fill what its elements are.
/// An element is asked for by its id, or by the object that is seen of it.</summary>
public abstract class IUIScrollListFilterType
{
    private bool mLoaded;

    public int Selected { get; protected set; }
    public ScrollBox? Box { get; set; }
    public Action? CallbackWhenLoaded { get; set; }

    public bool IsLoaded
    {
        get => mLoaded;
        protected set
        {
            mLoaded = value;
            if (value) CallbackWhenLoaded?.Invoke();
        }
    }

    /// <summary>Fills an empty box over as many frames as it takes.</summary>
    public IEnumerator<Wait?> fill(ScrollBox? box, int selected)
    {
        // At once: in a hidden list no step follows until it is seen.
        (Selected, Box, IsLoaded) = (selected, box, false);
        return Steps();

        IEnumerator<Wait?> Steps()
        {
            if (box.Exists())
            {
                // What comes later must not take the player back to the start.
                box.setPrecalculatedSize(Vector2.One);
                var steps = Fill(box).Paced();
                while (steps.MoveNext()) yield return steps.Current;
            }
            IsLoaded = true;
        }
    }

    /// <summary>Adds the elements. Yields null after each one, and a wait for what has to be loaded.</summary>
    protected abstract IEnumerable<Wait?> Fill(ScrollBox box);

    /// <summary>Once a frame while the list is shown.</summary>
    public virtual void update() { }

    /// <summary>Sorts the elements again after what they show has changed.</summary>
    public virtual bool reorder(ScrollBox box) => true;

    public virtual void CenterAt(string elementId)
    {
        if (Box.Exists() && getHolderElement(elementId, Box).Exists(out var element)) Box.showElement(element);
    }

    public void setElementEnabled(string sku, ScrollBox box, bool enabled) => Enable(Find(sku, box), enabled);
    public void setElementEnabled(SceneObject element, ScrollBox box, bool enabled) => Enable(Find(element, box), enabled);
    public bool getElementEnabled(string sku, ScrollBox box) => Find(sku, box).Exists(out var item) && item.Enabled;
    public bool getElementEnabled(SceneObject element, ScrollBox box) => Find(element, box).Exists(out var item) && item.Enabled;

    public void setElementState(string sku, ScrollBox box, EScrollListElementState state) => Change(Find(sku, box), state);
    public void setElementState(SceneObject element, ScrollBox box, EScrollListElementState state) => Change(Find(element, box), state);
    public EScrollListElementState getElementState(string sku, ScrollBox box) => StateOf(Find(sku, box));
    public EScrollListElementState getElementState(SceneObject element, ScrollBox box) => StateOf(Find(element, box));

    public bool existsElement(string sku, ScrollBox box) => Find(sku, box).Exists();

    /// <summary>What is shown of the element with this id; none while it is out of view.</summary>
    public SceneObject? getElement(string sku, ScrollBox box) => Find(sku, box).Exists(out var item) ? item.getObject() : null;
    public SceneObject? getHolderElement(string sku, ScrollBox box) => Find(sku, box).Exists(out var item) ? item.Owner : null;

    protected static IEnumerable<IScrollBoxItem> ItemsOf(ScrollBox box)
    {
        foreach (var element in box.Objects)
            if (element.Exists() && element.Get<IScrollBoxItem>().Exists(out var item)) yield return item;
    }

    private static IScrollBoxItem? Find(string sku, ScrollBox box) => ItemsOf(box).FirstOrDefault(item => item.Id == sku);

    private static IScrollBoxItem? Find(SceneObject element, ScrollBox box) =>
        ItemsOf(box).FirstOrDefault(item => item.Owner == element || item.getObject() == element);

    private static EScrollListElementState StateOf(IScrollBoxItem? item) => item.Exists() ? item.State : EScrollListElementState.E_NORMAL;

    private static void Enable(IScrollBoxItem? item, bool enabled)
    {
        if (item.Exists()) item.Enabled = enabled;
    }

    private static void Change(IScrollBoxItem? item, EScrollListElementState state)
    {
        if (item.Exists()) item.State = state;
    }
}

/// <summary>Runs the fill of one content and gives it its frames.</summary>
public sealed class UIScrollListUniqueFilter : Component
{
    private Routine? filling;

    /// <summary>Called when a list is seen again that was hidden before it was full.</summary>
    public Action? SeenUnfinished { get; set; }

    public bool IsFilling => filling is { IsDone: false };
    public UIScrollListFilterClass? FilterType { get; private set; }
    public IUIScrollListFilterType? Filter => FilterType?.mFilterType;

    public void configure(UIScrollListFilterClass entry) => FilterType = entry;

    /// <summary>For a list that was filled in another box.</summary>
    public void setBox(ScrollBox? box)
    {
        if (Filter is not null) Filter.Box = box;
    }

    /// <summary>Adds to what is in the box.</summary>
    public void fill(ScrollBox? box, int selected)
    {
        stopFilling();
        if (box.Exists() && Filter is not null) filling = Run(Filter.fill(box, selected));
    }

    public void stopFilling() => filling?.Stop();

    protected override void OnEnabled()
    {
        if (filling is not null && !IsFilling && !Filter!.IsLoaded) SeenUnfinished?.Invoke();
    }

    protected override void OnFrame() => Filter?.update();
}
