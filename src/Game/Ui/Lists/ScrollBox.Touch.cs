using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Lists;

/// <summary>Tells taps, long presses and drags of elements apart.</summary>
public sealed partial class ScrollBox
{
    public enum eState
    {
        E_IDLE, E_TOUCHING, E_TOUCHING_DISABLED,
        /// <summary>The copy that is dragged is made in the next frame.</summary>
        E_PICKING,
        E_MOVING,
        /// <summary>Let go; the copy stays until the others have made room.</summary>
        E_DESTROY,
    }

    private const double TapTime = 500;

    /// <summary>Seconds, and on a slow machine frames, in which a second press is still meant for what the first one has done.</summary>
    private const double DoublePress = 0.35;
    private const long Unseen = 2;

    /// <summary>
    /// Shares of an element's width by which a touch may move along the list and still mean the element, and by which it moves across to pick it up.
    /// </summary>
    private const float MovedShare = 0.1f, PickShare = 0.005f;

    /// <summary>Units that are a movement however wide the element is, and pixels a second from which a touch only stops the list.</summary>
    private const float SurelyMoved = 20, Running = 150;

    private bool mCanPickElement, mHasMoved, wasHeld, isSecond;
    private eState mState;
    private FixedCronoMilliseconds mCrono = new(TapTime);
    private Vector2 mStart;
    private Vector3 mOffset;
    private float speedBefore;
    private (IScrollBoxItem? On, bool WasClickable, double Time, long Frame) last;

    private Action<SceneObject>? mCallWhenTap, mCallWhenTapDisabled, mCallWhenClick, mCallWhenHold, mCallWhenHoldDisabled;
    private Action<SceneObject, SceneObject>? mCallWhenPick;
    private Action? mCallWhenRelease, mCallWhenFinishReleaseFXs;

    /// <summary>The copy that follows the pointer.</summary>
    public SceneObject? PickedElement { get; private set; }
    /// <summary>What is touched.</summary>
    public SceneObject? OriginalElement { get; private set; }

    /// <summary>Reports every press at once, instead of taps.</summary>
    public void setCallbackClickElement(Action<SceneObject>? call) => (mCallWhenClick, mCallWhenTap, mCallWhenTapDisabled) = (call, null, null);
    public void setCallbackTapElement(Action<SceneObject>? call) => (mCallWhenTap, mCallWhenClick) = (call, null);
    public void setCallbackTapDisabledElement(Action<SceneObject>? call) => (mCallWhenTapDisabled, mCallWhenClick) = (call, null);
    public void setCallbackHold(Action<SceneObject>? call) => mCallWhenHold = call;
    public void setCallbackHoldDisabled(Action<SceneObject>? call) => mCallWhenHoldDisabled = call;
    public void setCallbackPickElements(Action<SceneObject, SceneObject>? call) => mCallWhenPick = call;
    public void setCallbackReleaseElements(Action? call) => mCallWhenRelease = call;
    public void setCallbackFinishRelease(Action? call) => mCallWhenFinishReleaseFXs = call;

    /// <summary>Lets go of what is dragged.</summary>
    public void __destroy() => mState = eState.E_DESTROY;

    private void StepTouch()
    {
        var input = InputState.Current;
        switch (mState)
        {
            case eState.E_IDLE when input.WentDown && MathF.Abs(speedBefore) < Running:
                Begin(input.Position);
                break;
            case eState.E_TOUCHING or eState.E_TOUCHING_DISABLED:
                Classify(input);
                break;
            case eState.E_PICKING:
                Pick();
                break;
            case eState.E_MOVING when PickedElement.Exists():
                PickedElement.Node.Position = new Vector3(input.Position, 0) + mOffset;
                if (input.IsHeld) break;
                mState = eState.E_DESTROY;
                mCallWhenRelease?.Invoke();
                break;
            case eState.E_DESTROY when !mMoves.Updating && mIsArranged:
                Release();
                break;
        }
        speedBefore = Along(view.Velocity);
    }

    private void Begin(Vector2 place)
    {
        if (PointerRouter.Current.IsStray || !UIUtils.getTouchedUIGO().Exists(out var touched) || !UIUtils.is1stChildOf2nd(touched, Content.Owner)) return;
        if (!mObjects.Find(element => UIUtils.is1stChildOf2nd(touched, element)).Exists(out var holder) || !holder.Get<IScrollBoxItem>().Exists(out var item))
            return;
        OriginalElement = item.getObject();
        if (OriginalElement == null) return;
        // Who presses twice wants somebody chosen, and not sent away again. A long press still counts.
        var clock = World.Current.Clock;
        isSecond = item == last.On && item.IsClickable != last.WasClickable
            && (clock.RealTime - last.Time < DoublePress || clock.Frame - last.Frame <= Unseen);
        if (!isSecond) last = (item, item.IsClickable, 0, 0);
        (mStart, mHasMoved, wasHeld, mCrono) = (place, false, false, new FixedCronoMilliseconds(TapTime));
        mState = item.IsClickable ? eState.E_TOUCHING : eState.E_TOUCHING_DISABLED;
        mCallWhenClick?.Invoke(OriginalElement);
    }

    private void Classify(InputState input)
    {
        if (OriginalElement == null)
        {
            End();
            return;
        }
        var usable = mState == eState.E_TOUCHING;
        var way = (input.Position - mStart) / (World.Current.Window.Size.Y / UIManager.REFERENCE_RESOLUTION.Y);
        var width = SizeOf(OriginalElement).X;
        mHasMoved |= MathF.Abs(Along(way)) > MathF.Min(width * MovedShare, SurelyMoved);
        // What has come before the list in the meantime takes the touch away from it.
        if (!UIUtils.is1stChildOf2nd(UIUtils.getUnderMouseUIGO(), Content.Owner)) mHasMoved = true;
        // Too long for a tap: it counts as held.
        var isSlow = usable && !mHasMoved && wasHeld && mCrono.Finished && !mCanPickElement && mCallWhenTap is not null && mCallWhenHold is not null;
        // Whoever lets go in the next frame has tapped, however long that frame took.
        var isTap = !mHasMoved && !isSecond && !(wasHeld && mCrono.Finished);
        if (!input.IsHeld) End(isSlow ? mCallWhenHold : !isTap ? null : usable ? mCallWhenTap : mCallWhenTapDisabled);
        else if (!mHasMoved && usable && mCanPickElement && (mCrono.Finished || !isSecond && MathF.Abs(Across(way)) > width * PickShare)) mState = eState.E_PICKING;
        else if (!mHasMoved && mCrono.CurrentTime > GlobalConstants.UI_TAP_AND_HOLD_TIMER * 1000) End(usable ? mCallWhenHold : mCallWhenHoldDisabled);
        wasHeld = true;
    }

    private void End(Action<SceneObject>? call = null)
    {
        mState = eState.E_IDLE;
        if (OriginalElement.Exists())
        {
            call?.Invoke(OriginalElement);
            // Also after a second press: some press on and on.
            (last.Time, last.Frame) = (World.Current.Clock.RealTime, World.Current.Clock.Frame);
        }
        OriginalElement = null;
    }

    /// <summary>A copy over everything else of its screen follows the pointer.</summary>
    private void Pick()
    {
        if (OriginalElement == null)
        {
            End();
            return;
        }
        mState = eState.E_MOVING;
        SetScrolling(false);
        Node above = Node;
        while (above.Parent.Exists(out var next) && next.Owner != UIManager.Instance.getCanvasFromLayer(UIManager.eUILayer.E_NORMAL_UI)) above = next;
        PickedElement = OriginalElement.Copy(above);
        if (PickedElement.Get<IScrollBoxItem>().Exists(out var copy)) copy.clone(OriginalElement);
        PickedElement.Node.Position = OriginalElement.Node.Position;
        mOffset = PickedElement.Node.Position - new Vector3(mStart, 0);
        mCallWhenPick?.Invoke(OriginalElement, PickedElement);
    }

    private void Release()
    {
        mCallWhenFinishReleaseFXs?.Invoke();
        if (PickedElement.Exists()) PickedElement.DestroyNow();
        PickedElement = null;
        End();
        Rearrange(null);
    }
}
