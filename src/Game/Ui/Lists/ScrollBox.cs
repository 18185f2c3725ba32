using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Lists;

/// <summary>Elements that scroll along one axis. What is out of view is switched off, so long lists cost no more than short ones.</summary>
public sealed partial class ScrollBox : Component
{
    public enum eScrollType { E_HORIZONTAL, E_VERTICAL }

    private const string Made = "ScrollBox";

    private readonly List<SceneObject> mObjects = [];
    private readonly List<ScrollBoxDivider> mDividers = [];
    private readonly VisualFXManager mMoves = new();
    private ScrollView view = null!;
    private bool mCenterWhenPossible, mReadjustPosition = true, mBlocksClicks;

    /// <summary>Room between the elements, and around all of them.</summary>
    [TemplateField] public Vector2 Gap { get; set; }
    [TemplateField] public Vector2 Pad { get; set; }

    public eScrollType ScrollType { get; private set; }
    /// <summary>Several elements stand in a line.</summary>
    public bool Multi { get; private set; }
    public RectNode Content { get; private set; } = null!;

    /// <summary>What sticks out of the box fades.</summary>
    public bool CalculateAlpha { get; set; } = true;

    public int Count => mObjects.Count;
    public IReadOnlyList<SceneObject> Objects => mObjects;

    /// <summary>The visible area, and the size of the whole content.</summary>
    public Vector2 OriginalArea => RectNode.Rect.Size;
    public Vector2 mArea => Content.SizeDelta;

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
            mReadsEnd = value >= 1;
            ShowVisible();
        }
    }

    private bool IsVertical => ScrollType == eScrollType.E_VERTICAL;

    /// <summary>Builds a box in the place that a template has marked for it, instead of the one that was there. None if there is no such place.
    /// A ScrollBox on the place itself only says how large the gaps are.</summary>
    /// <param name="listName">Of a list that another screen may have left in the <see cref="CreatureListManager"/>.</param>
    public static ScrollBox? create(bool multi, bool centerWhenPossible, bool createScrollBar, SceneObject searchParent,
        string limitsName, eScrollType scrollType, bool canPickElements, string listName = "")
    {
        if (!searchParent.FindBelow(limitsName).Exists(out var place) || place.Node is not Stonewake.Engine.Objects.RectNode) return null;
        foreach (var old in place.Node.Children.Where(static child => child.Owner.Name == Made).ToArray()) old.Owner.DestroyNow();
        var box = new SceneObject(Made, place.Node, rect: true).Add<ScrollBox>();
        (box.RectNode.AnchorMin, box.RectNode.AnchorMax, box.RectNode.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        if (place.Get<ScrollBox>().Exists(out var settings)) (box.Gap, box.Pad) = (settings.Gap, settings.Pad);
        (box.Multi, box.mCenterWhenPossible, box.ScrollType, box.mCanPickElement) = (multi, centerWhenPossible, scrollType, canPickElements);
        box.SetUp(listName, createScrollBar);
        return box;
    }

    /// <summary>Scrolls back to the start, unless the list knew its size beforehand.</summary>
    public void add(SceneObject? element)
    {
        if (element.Exists())
        {
            mObjects.Add(element);
            Take(element);
        }
        if (mReadjustPosition) mGoesToStart = true;
    }

    /// <summary>Takes an element out and lets the others close the gap.</summary>
    public void remove(SceneObject? element, bool instant)
    {
        if (element == null || !mObjects.Contains(element)) return;
        // What came in this frame has to stand somewhere before it can glide.
        if (!instant) Arrange();
        mObjects.Remove(element);
        element.Destroy();
        element.SetActive(false);
        mLeastSize = default;
        Rearrange(instant ? null : (RemoveTime, IEaseFunction.eType.E_ACCEL_BREAK));
    }

    public void removeFirst() => remove(getHolderAt(0), instant: false);

    public void swap(SceneObject previous, SceneObject replacement)
    {
        var index = mObjects.IndexOf(previous);
        if (index < 0) return;
        mObjects[index] = replacement;
        Take(replacement);
        previous.DestroyNow();
    }

    /// <summary>Moves the elements into the order of their numbers; those without one leave the box.</summary>
    public void reorder(IReadOnlyDictionary<SceneObject, int> positions)
    {
        Arrange();
        var sorted = mObjects.Where(positions.ContainsKey).OrderBy(element => positions[element]).ToArray();
        mObjects.Clear();
        mObjects.AddRange(sorted);
        mShown = (0, mObjects.Count - 1);
        Rearrange((ReorderTime, IEaseFunction.eType.E_LINEAL));
    }

    public void clear()
    {
        foreach (var element in mObjects)
            if (element.Exists()) element.DestroyNow();
        mObjects.Clear();
        mDividers.Clear();
        mMoves.clear();
        mLeastSize = default;
        Rearrange(null);
        resetPosition(true);
    }

    /// <summary>Scrolls to the start, or to where the player stays.</summary>
    /// <param name="force">Also in a list that knew its size beforehand.</param>
    public void resetPosition(bool force)
    {
        if (mReadjustPosition || force) ScrollTo(mStaysAt);
    }

    /// <summary>What the element at this place shows; none out of range or while it shows nothing.</summary>
    public SceneObject? getAt(int index) =>
        getHolderAt(index) is var holder && holder != null && holder.Get<IScrollBoxItem>().Exists(out var item) ? item.getObject() : holder;

    public SceneObject? getHolderAt(int index) => (uint)index < (uint)mObjects.Count ? mObjects[index] : null;

    /// <summary>How many elements fit into the view.</summary>
    public int getVisibleElementsInHorizontalList() => mObjects.Count == 0 ? 0 : (int)(OriginalArea.X / SizeOf(mObjects[0]).X);
    public int getVisibleElementsInVerticalList() => mObjects.Count == 0 ? 0 : (int)(OriginalArea.Y / SizeOf(mObjects[0]).Y);

    public void translate()
    {
        foreach (var element in mObjects)
            if (element.Get<IScrollBoxItem>().Exists(out var item)) item.translate();
    }

    public void addDivider(ScrollBoxDivider divider) => mDividers.Add(divider);
    public bool hasDivider(string data) => mDividers.Exists(divider => divider.Data == data);

    /// <summary>Shows what follows a divider.</summary>
    public void goToDivider(string data)
    {
        if (mDividers.Find(divider => divider.Data == data).Exists(out var wanted)) ShowFrom(wanted.Owner, after: true);
    }

    /// <summary>Scrolls until an element stands at the start, as far as the list reaches.</summary>
    public void showElement(SceneObject element) => ShowFrom(element, after: false);

    /// <summary>Puts the content back to where it was when the player left a list of this name.</summary>
    public void StartWaitAndMove(string listName)
    {
        if (listName.Length > 0 && UIManager.Instance.CreatureListManager.hasPosition(listName)) Run(Restore());

        IEnumerator<Wait?> Restore()
        {
            yield return Wait.Seconds(0.1);
            Content.AnchoredPosition = UIManager.Instance.CreatureListManager.loadPosition(listName);
        }
    }

    protected override void OnFrame()
    {
        if (Content == null) return;
        mMoves.update();
        BlockClicks(mMoves.Updating);
        StepTouch();
        StepScrollBar();
    }

    protected override void OnLateFrame()
    {
        if (Content == null) return;
        if (OriginalArea != mArrangedFor) Reshape();
        Arrange();
        ShowVisible();
        NotePlace();
    }

    /// <summary>Nothing is carried out of a list that goes.</summary>
    protected override void OnDisabled()
    {
        if (PickedElement.Exists()) PickedElement.DestroyNow();
        PickedElement = null;
        mStaysAt = 0;
        End();
        if (Content.Exists()) Rearrange(null);
    }

    private void SetUp(string listName, bool createScrollBar)
    {
        view = Owner.GetOrAdd<ScrollView>();
        var inside = RectNode;
        if (createScrollBar)
        {
            // The bar stands beside what is seen of the content, and must not be cut off with it.
            inside = (RectNode)new SceneObject("Inside", Node, rect: true).Node;
            (inside.AnchorMin, inside.AnchorMax, inside.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        }
        inside.Owner.GetOrAdd<RectClip>();
        if (Get<Graphic>() == null) Owner.Add<TouchArea>();
        if (listName.Length > 0 && UIManager.Instance.CreatureListManager.loadElements(listName) is { } stored) Adopt(stored, inside);
        else
        {
            Content = (RectNode)new SceneObject("Content" + listName, inside, rect: true).Node;
            Content.AnchorMin = Content.AnchorMax = Content.Pivot = new Vector2(0, 1);
            Content.SizeDelta = OriginalArea;
        }
        view.Content = Content;
        if (createScrollBar) CreateScrollBar();
    }

    /// <summary>Takes over what another box has built.</summary>
    private void Adopt(CreatureListManager.CreatureListManagerData stored, Node inside)
    {
        Content = (RectNode)stored.Content.Node;
        Content.SetParent(inside, keepWorld: false);
        mReadjustPosition = false;
        mObjects.AddRange(stored.Objects.Where(static element => element.Exists()));
        mShown = (0, mObjects.Count - 1);
        Rearrange(null);
    }

    private void Take(SceneObject element)
    {
        element.Node.SetParent(Content, keepWorld: false);
        var rect = (RectNode)element.Node;
        var size = rect.Rect.Size;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0, 1);
        rect.SetSize(size);
        element.SetActive(false);
        if (element.Get<IScrollBoxItem>().Exists(out var item)) item.translate();
        Rearrange(null);
    }

    /// <summary>Nothing can be touched while elements are on their way.</summary>
    private void BlockClicks(bool blocked)
    {
        if (blocked == mBlocksClicks) return;
        mBlocksClicks = blocked;
        Owner.GetOrAdd<AlphaGroup>().BlocksTouches = !blocked;
    }

    private void SetScrolling(bool on) => (view.Horizontal, view.Vertical) = (on && !IsVertical, on && IsVertical);

    private float Along(Vector2 v) => IsVertical ? v.Y : v.X;
    private float Across(Vector2 v) => IsVertical ? v.X : v.Y;
}
