using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Tells of drags on the scroll view of its object, and lets the view glide to a place.</summary>
public sealed class ScrollEvents : Component, IBeginDrag, IDrag, IEndDrag, IWheelTurn
{
    private const float None = -1;

    private ScrollView? mScrollRect;
    private float mTargetHorizontalPosition = None, mTargetVerticalPosition = None, mSnapSpeed;
    private Action<PointerEvent>? mBeginDragCallback, mDragCallback, mEndDragCallback;

    /// <summary>The wheel turns while the view doesn't glide.</summary>
    public Action<PointerEvent>? Turned { get; set; }

    /// <summary>From 0 to 1, as the positions of the view.</summary>
    public float TargetHorizontalPosition { set => mTargetHorizontalPosition = value; }
    public float TargetVerticalPosition { set => mTargetVerticalPosition = value; }

    /// <param name="snapSpeed">How many lengths of the whole way it glides in a second.</param>
    public void configure(float snapSpeed, Action<PointerEvent>? beginDrag, Action<PointerEvent>? drag, Action<PointerEvent>? endDrag) =>
        (mSnapSpeed, mBeginDragCallback, mDragCallback, mEndDragCallback) = (snapSpeed, beginDrag, drag, endDrag);

    /// <summary>The finger takes over.</summary>
    public void OnBeginDrag(PointerEvent pointer)
    {
        mTargetHorizontalPosition = mTargetVerticalPosition = None;
        mBeginDragCallback?.Invoke(pointer);
    }

    public void OnDrag(PointerEvent pointer) => mDragCallback?.Invoke(pointer);
    public void OnEndDrag(PointerEvent pointer) => mEndDragCallback?.Invoke(pointer);

    public void OnWheelTurn(PointerEvent pointer)
    {
        if (mTargetHorizontalPosition < 0) Turned?.Invoke(pointer);
    }

    protected override void OnCreated() => mScrollRect = Get<ScrollView>();

    protected override void OnFrame()
    {
        if (mScrollRect == null || mTargetHorizontalPosition < 0 && mTargetVerticalPosition < 0) return;
        var at = mScrollRect.NormalisedPosition;
        mScrollRect.NormalisedPosition = new Vector2(Glide(at.X, ref mTargetHorizontalPosition), Glide(at.Y, ref mTargetVerticalPosition));
    }

    private float Glide(float at, ref float target)
    {
        if (target < 0) return at;
        var (way, step) = (target - at, mSnapSpeed * World.Current.Clock.GameDelta);
        if (MathF.Abs(way) > step) return at + MathF.CopySign(step, way);
        (at, target) = (target, None);
        return at;
    }
}
