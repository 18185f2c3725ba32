namespace Stonewake.Game.Ui.Lists;

/// <summary>Knows what one list shows. A list of the game derives from it and says in Fill what its elements are.</summary>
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
        (Selected, Box, IsLoaded) = (selected, box, false);
        if (box.Exists())
        {
            var steps = Fill(box).Paced();
            while (steps.MoveNext()) yield return steps.Current;
        }
        IsLoaded = true;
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

    public virtual void setElementEnabled(string sku, ScrollBox box, bool enabled)
    {
        if (Item(getHolderElement(sku, box)).Exists(out var item)) item.Enabled = enabled;
    }

    public virtual void setElementState(string sku, ScrollBox box, EScrollListElementState state)
    {
        if (Item(getHolderElement(sku, box)).Exists(out var item)) item.State = state;
    }

    public virtual bool getElementEnabled(string sku, ScrollBox box) => Item(getHolderElement(sku, box)).Exists(out var item) && item.Enabled;
    public virtual EScrollListElementState getElementState(string sku, ScrollBox box) => Item(getHolderElement(sku, box)).Exists(out var item) ? item.State : EScrollListElementState.E_NORMAL;
    public bool existsElement(string sku, ScrollBox box) => getHolderElement(sku, box).Exists();

    /// <summary>What is shown of the element with this id; none while it is out of view.</summary>
    public SceneObject? getElement(string sku, ScrollBox box) => Item(getHolderElement(sku, box)).Exists(out var item) ? item.getObject() : null;
    public SceneObject? getHolderElement(string sku, ScrollBox box) => box.Objects.FirstOrDefault(element => Item(element).Exists(out var item) && item.Id == sku);

    private static IScrollBoxItem? Item(SceneObject? element) => element.Exists() ? element.Get<IScrollBoxItem>() : null;
}
