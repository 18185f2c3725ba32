using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Lists;

/// <summary>Where the elements stand, and which of them are seen.</summary>
public sealed partial class ScrollBox
{
    /// <summary>Seconds in which elements go to their new places.</summary>
    private const float RemoveTime = 0.2f, ReorderTime = 0.25f;

    /// <summary>From where to where each element reaches, in the direction of scrolling.</summary>
    private readonly List<(float Start, float End)> mSpans = [];
    private readonly List<SceneObject> mObjectsFirstRowColumn = [];
    private (int First, int Last) mShown = (0, -1);
    private Vector2 mLeastSize, mArrangedFor;
    private bool mIsArranged = true, mGoesToStart;
    private float mStaysAt;
    /// <summary>What the player sees first, and how far it lies before the view. He stays there in a window of another shape.</summary>
    private SceneObject? mRead;
    private float mReadBefore;
    private bool mReadsEnd;
    /// <summary>Where the last change of the window has left him. Until he moves on, the next one knows where he was before.</summary>
    private float? mLeftAt;
    private (float Time, IEaseFunction.eType Ease)? mMotion;

    /// <summary>The first element of each line.</summary>
    public IReadOnlyList<SceneObject> FirstObjects => mObjectsFirstRowColumn;

    /// <summary>Makes the content at least this large.</summary>
    public void setSize(Vector2 size)
    {
        mLeastSize = size;
        Rearrange(null);
    }

    /// <summary>For lists that know how large they will be before all elements are there. Later ones do not scroll them back to the start.</summary>
    public void setPrecalculatedSize(Vector2 size)
    {
        mReadjustPosition = false;
        setSize(Vector2.Max(size, mLeastSize));
    }

    /// <summary>How large so many elements of this size will be.</summary>
    public Vector2 calculateSize(int count, Vector2 size)
    {
        var room = Across(OriginalArea) - 2 * Across(Pad);
        var lines = Multi ? (count + Fitting(room, Across(size)) - 1) / Fitting(room, Across(size)) : count;
        var length = 2 * Along(Pad) + lines * (Along(size) + Along(Gap)) - Along(Gap);
        return lines == 0 ? default : IsVertical ? new Vector2(0, length) : new Vector2(length, 0);
    }

    /// <param name="resetSize">Forgets a size that was set.</param>
    public void readjustPositions(bool resetSize)
    {
        if (resetSize) mLeastSize = default;
        Rearrange(null);
    }

    private void Rearrange((float, IEaseFunction.eType)? motion) => (mIsArranged, mMotion, mLeftAt) = (false, motion, null);

    /// <summary>Gives every element its place; done once a frame however many were added.</summary>
    private void Arrange()
    {
        if (mIsArranged) return;
        (mIsArranged, mArrangedFor) = (true, OriginalArea);
        mMoves.clear();
        var room = Across(OriginalArea) - 2 * Across(Pad);
        float start = Along(Pad), side = 0, thickness = 0;
        mSpans.Clear();
        mObjectsFirstRowColumn.Clear();
        var places = new Vector2[mObjects.Count];
        var wasDivider = false;
        for (var i = 0; i < mObjects.Count; i++)
        {
            var size = SizeOf(mObjects[i]);
            // Nothing stands beside a divider, however much room there is.
            var isDivider = mDividers.Exists(divider => divider.Owner == mObjects[i]);
            if (i > 0 && (!Multi || isDivider || wasDivider || side + Across(size) > room + 0.5f))
            {
                start += thickness + Along(Gap);
                side = thickness = 0;
            }
            if (side == 0) mObjectsFirstRowColumn.Add(mObjects[i]);
            places[i] = new Vector2(side, start);
            mSpans.Add((start, start + Along(size)));
            side += Across(size) + Across(Gap);
            wasDivider = isDivider;
            thickness = MathF.Max(thickness, Along(size));
        }
        var length = MathF.Max(start + thickness + Along(Pad), Along(mLeastSize));
        if (mStaysAt > 0) length = MathF.Max(length, mStaysAt + Along(OriginalArea));
        var visible = Along(OriginalArea);
        var lead = mCenterWhenPossible && length < visible ? (visible - length) / 2 : 0;
        var margin = mObjects.Count == 0 ? 0 : Across(Pad) + Margin(room);
        for (var i = 0; i < places.Length; i++)
        {
            mSpans[i] = (mSpans[i].Start + lead, mSpans[i].End + lead);
            Move(mObjects[i], IsVertical ? new Vector2(places[i].X + margin, -places[i].Y - lead) : new Vector2(places[i].Y + lead, -places[i].X - margin));
        }
        mMotion = null;
        SetScrolling(length > visible && mState is not (eState.E_MOVING or eState.E_DESTROY));
        // What was scrolled and fits now would stay out of sight.
        if (length <= visible) Content.AnchoredPosition = Vector2.Zero;
        length = MathF.Max(length, visible);
        Content.SizeDelta = IsVertical ? new Vector2(OriginalArea.X, length) : new Vector2(length, OriginalArea.Y);
        if (!mGoesToStart) return;
        mGoesToStart = false;
        resetPosition(false);
    }

    /// <summary>Puts a full line into the middle, and one that is alone if the list may stand there; a last one that is shorter begins where the others do.</summary>
    private float Margin(float room)
    {
        var size = Across(SizeOf(mObjects[0]));
        var fit = Multi ? Fitting(room, size) : 1;
        if (mCenterWhenPossible && mObjectsFirstRowColumn.Count == 1) fit = Math.Min(fit, mObjects.Count);
        return MathF.Max(0, (room - fit * size - (fit - 1) * Across(Gap)) / 2);
    }

    /// <summary>Elements in a line.</summary>
    private int Fitting(float room, float size) => size <= 0 ? 1 : Math.Max(1, (int)((room + Across(Gap) + 0.5f) / (size + Across(Gap))));

    private void Move(SceneObject element, Vector2 place)
    {
        var rect = (RectNode)element.Node;
        if (rect.AnchoredPosition == place) return;
        if (mMotion is { } motion)
            mMoves.addMovementRT(element, motion.Time, 0, motion.Ease, false, false, new Vector3(place, 0), local: true);
        else rect.AnchoredPosition = place;
    }

    /// <summary>The same things are about to come again: whoever is in their middle stays there, with room around him until they have come.</summary>
    public void stay(Func<bool> isFilled)
    {
        if (mStaysAt > 0 || !Owner.ActiveInTree) return;
        mStaysAt = ScrollPosition * Free;
        if (mStaysAt > 0) Run(Stay());

        IEnumerator<Wait?> Stay()
        {
            do yield return null;
            while (!isFilled());
            (var place, mStaysAt) = (mStaysAt, 0);
            Rearrange(null);
            ScrollTo(place);
        }
    }

    /// <summary>As far as the list reaches.</summary>
    private void ScrollTo(float place)
    {
        Arrange();
        ScrollPosition = Free > 0 ? Math.Clamp(place / Free, 0, 1) : 0;
    }

    /// <summary>The window has got another shape: other elements may stand in a line, and more or fewer lines fit.</summary>
    private void Reshape()
    {
        // It was reckoned for the old shape.
        if (mArrangedFor != default) mLeastSize = default;
        Rearrange(null);
        Arrange();
        var index = mRead.Exists() ? mObjects.IndexOf(mRead) : -1;
        if (index < 0) return;
        var readsEnd = mReadsEnd;
        ScrollTo(readsEnd ? Free : mSpans[index].Start + mReadBefore);
        (mReadsEnd, mLeftAt) = (readsEnd, Place);
    }

    private void NotePlace()
    {
        if (Place == mLeftAt) return;
        mLeftAt = null;
        (mRead, mReadBefore) = mShown.First <= mShown.Last ? (mObjects[mShown.First], Place - mSpans[mShown.First].Start) : default;
        if (Free > 0) mReadsEnd = Place > Free - 1;
    }

    /// <summary>How far it has been scrolled.</summary>
    private float Place => IsVertical ? Content.AnchoredPosition.Y : -Content.AnchoredPosition.X;

    /// <summary>How far the list can be scrolled.</summary>
    private float Free => Along(Content.SizeDelta) - Along(OriginalArea);

    private void ShowFrom(SceneObject element, bool after)
    {
        Arrange();
        if (mObjects.IndexOf(element) is >= 0 and var index) ScrollTo(after ? mSpans[index].End : mSpans[index].Start - Along(Pad));
    }

    /// <summary>Only what has come into view or left it is touched.</summary>
    private void ShowVisible()
    {
        if (mSpans.Count == 0) mShown = (0, -1);
        // Before the start where the list is pulled beyond it.
        var from = Place;
        var to = from + Along(OriginalArea);
        var first = mSpans.FindIndex(span => span.End > from);
        var last = first < 0 ? -1 : mSpans.FindLastIndex(span => span.Start < to);
        if (first < 0) first = 0;
        for (var i = mShown.First; i <= Math.Min(mShown.Last, mObjects.Count - 1); i++)
            if ((i < first || i > last) && mObjects[i].Exists()) mObjects[i].SetActive(false);
        for (var i = first; i <= last; i++)
        {
            var element = mObjects[i];
            if (!element.Exists()) continue;
            var (start, end) = mSpans[i];
            // In proportion to what sticks out.
            var seen = end <= start ? 0 : CalculateAlpha ? (MathF.Min(end, to) - MathF.Max(start, from)) / (end - start) : 1;
            element.SetActive(seen > 0);
            if (seen < 0.999f || element.Get<AlphaGroup>() != null) element.GetOrAdd<AlphaGroup>().Alpha = Math.Clamp(seen, 0, 1);
        }
        mShown = (first, last);
    }

    private static Vector2 SizeOf(SceneObject element) =>
        element.Exists() ? ((RectNode)element.Node).Rect.Size * new Vector2(element.Node.LocalScale.X, element.Node.LocalScale.Y) : default;
}
