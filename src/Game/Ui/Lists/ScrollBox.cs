using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Lists;

/// <summary>Elements that scroll along one axis. What is out of view is switched off, so long lists cost no more than short ones.</summary>
public sealed partial class ScrollBox : Component
{
    public enum eScrollType { E_HORIZONTAL, E_VERTICAL }

    /// <summary>Seconds in which elements go to their new places.</summary>
    private const float CloseGap = 0.2f;

    private readonly List<SceneObject> mObjects = [];
    private readonly VisualFXManager mMoves = new();
    private ScrollView view = null!;
    private bool mIsArranged = true, mMovesElements;
    private Vector2 mLeastSize;

    /// <summary>Room between the elements, and around all of them.</summary>
    [TemplateField] public Vector2 Gap { get; set; }
    [TemplateField] public Vector2 Pad { get; set; }

    public eScrollType ScrollType { get; private set; }
    /// <summary>Several elements stand in a line.</summary>
    public bool Multi { get; private set; }
    public RectNode Content { get; private set; } = null!;

    /// <summary>What sticks out of the box fades.</summary>
    public bool CalculateAlpha { get; set; } = true;

    private bool mCenterWhenPossible;

    public int Count => mObjects.Count;
    public IReadOnlyList<SceneObject> Objects => mObjects;

    /// <summary>The visible area.</summary>
    public Vector2 OriginalArea => RectNode.Rect.Size;

    /// <summary>The content runs.</summary>
    public bool Updating => Along(view.Velocity) is > 0.1f or < -0.1f;

    /// <summary>0 at the start and 1 at the end.</summary>
    public float ScrollPosition
    {
        get => IsVertical ? 1 - view.NormalisedPosition.Y : view.NormalisedPosition.X;
        set
        {
            Arrange();
            view.NormalisedPosition = IsVertical ? new Vector2(0, 1 - value) : new Vector2(value, 0);
            ShowVisible();
        }
    }

    private bool IsVertical => ScrollType == eScrollType.E_VERTICAL;

    /// <summary>Makes a box of the object that marks its place in a template. None if there is no such object.</summary>
    public static ScrollBox? create(bool multi, bool centerWhenPossible, bool createScrollBar, SceneObject searchParent, string place, eScrollType scrollType, bool canPickElements)
    {
        if (!searchParent.FindBelow(place).Exists(out var target) || target.Node is not Stonewake.Engine.Objects.RectNode) return null;
        var box = target.GetOrAdd<ScrollBox>();
        (box.Multi, box.mCenterWhenPossible, box.ScrollType, box.canPick) = (multi, centerWhenPossible, scrollType, canPickElements);
        box.SetUp(createScrollBar);
        return box;
    }

    public void add(SceneObject element)
    {
        mObjects.Add(element);
        element.Node.SetParent(Content, keepWorld: false);
        var rect = (RectNode)element.Node;
        var size = rect.Rect.Size;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0, 1);
        rect.SetSize(size);
        element.SetActive(false);
        mIsArranged = false;
    }

    /// <summary>Takes an element out and lets the others close the gap.</summary>
    public void remove(SceneObject? element, bool instant)
    {
        if (element == null || !mObjects.Remove(element)) return;
        element.Destroy();
        element.SetActive(false);
        (mIsArranged, mMovesElements) = (false, !instant);
    }

    public void removeFirst() => remove(getHolderAt(0), instant: false);

    public void swap(SceneObject previous, SceneObject replacement)
    {
        var index = mObjects.IndexOf(previous);
        if (index < 0) return;
        add(replacement);
        mObjects.RemoveAt(mObjects.Count - 1);
        mObjects[index] = replacement;
        previous.DestroyNow();
    }

    /// <summary>Moves the elements into the order of their numbers; those without one leave the box.</summary>
    public void reorder(IReadOnlyDictionary<SceneObject, int> positions)
    {
        var sorted = mObjects.Where(positions.ContainsKey).OrderBy(element => positions[element]).ToArray();
        mObjects.Clear();
        mObjects.AddRange(sorted);
        (mIsArranged, mMovesElements) = (false, true);
    }

    public void clear()
    {
        foreach (var element in mObjects)
            if (element.Exists()) element.DestroyNow();
        mObjects.Clear();
        mDividers.Clear();
        mMoves.clear();
        mLeastSize = default;
        mIsArranged = false;
        resetPosition();
    }

    public void resetPosition() => ScrollPosition = 0;

    /// <summary>What the element at this place shows; none out of range or while it shows nothing.</summary>
    public SceneObject? getAt(int index) => getHolderAt(index) is var holder && holder != null && holder.Get<IScrollBoxItem>().Exists(out var item) ? item.getObject() : holder;
    public SceneObject? getHolderAt(int index) => (uint)index < (uint)mObjects.Count ? mObjects[index] : null;

    /// <summary>For lists that know how large they will be before all elements are there.</summary>
    public void setPrecalculatedSize(Vector2 size)
    {
        mLeastSize = size;
        mIsArranged = false;
    }

    public void translate()
    {
        foreach (var element in mObjects)
            if (element.Get<IScrollBoxItem>().Exists(out var item)) item.translate();
    }

    private readonly List<ScrollBoxDivider> mDividers = [];

    public void addDivider(ScrollBoxDivider divider) => mDividers.Add(divider);
    public bool hasDivider(string data) => mDividers.Exists(divider => divider.Data == data);

    public void goToDivider(string data)
    {
        if (mDividers.Find(divider => divider.Data == data).Exists(out var wanted)) showElement(wanted.Owner);
    }

    /// <summary>Scrolls until an element stands at the start, as far as the list reaches.</summary>
    public void showElement(SceneObject element)
    {
        Arrange();
        var free = Along(Content.SizeDelta) - Along(OriginalArea);
        if (free > 0 && element.Node is RectNode rect) ScrollPosition = Math.Clamp(MathF.Abs(Along(rect.AnchoredPosition)) / free, 0, 1);
    }

    protected override void OnFrame()
    {
        if (Content == null) return;
        mMoves.update();
        StepTouch();
    }

    protected override void OnLateFrame()
    {
        if (Content == null) return;
        Arrange();
        ShowVisible();
    }

    private void SetUp(bool createScrollBar)
    {
        view = Owner.GetOrAdd<ScrollView>();
        Owner.GetOrAdd<RectClip>();
        if (Get<Graphic>() == null) Owner.Add<TouchArea>();
        Content = (RectNode)new SceneObject("Content", Node, rect: true).Node;
        Content.AnchorMin = Content.AnchorMax = Content.Pivot = new Vector2(0, 1);
        Content.SizeDelta = OriginalArea;
        view.Content = Content;
        SetScrolling(true);
        if (!createScrollBar || !World.Current.Assets.Load<ObjectTemplate>(IsVertical ? "UI/Prefabs/Form/ScrollbarVertical" : "UI/Prefabs/Form/ScrollbarHorizontal").Exists(out var template)) return;
        var bar = template.Create(Node);
        if (bar.Get<ScrollBar>().Exists(out var grip)) grip.View = view;
    }

    private void SetScrolling(bool on) => (view.Horizontal, view.Vertical) = (on && !IsVertical, on && IsVertical);

    private float Along(Vector2 v) => IsVertical ? v.Y : v.X;
    private float Across(Vector2 v) => IsVertical ? v.X : v.Y;
}
