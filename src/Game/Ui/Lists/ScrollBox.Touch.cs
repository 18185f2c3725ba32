using Stonewake.Engine.Input;

namespace Stonewake.Game.Ui.Lists;

/// <summary>Tells taps, long presses and drags of elements apart.</summary>
public sealed partial class ScrollBox
{
    public enum eState { E_IDLE, E_TOUCHING, E_TOUCHING_DISABLED, E_MOVING }

    private const double TapTime = 500;

    /// <summary>Pixels that a pointer may tremble, and pixels a second from which a touch only stops the list.</summary>
    private const float Trembling = 14, Running = 150;

    private bool canPick;
    private eState mState;
    private FixedCronoMilliseconds? mCrono;
    private SceneObject? mHolder;
    private Vector2 mStart;
    private Vector3 mGrip;
    private bool mHasMoved;
    private float speedBefore;

    private Action<SceneObject>? mCallWhenTap, mCallWhenTapDisabled, mCallWhenClick, mCallWhenHold, mCallWhenHoldDisabled;
    private Action<SceneObject, SceneObject>? mCallWhenPick;
    private Action? mCallWhenRelease, mCallWhenFinishRelease;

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
    public void setCallbackFinishRelease(Action? call) => mCallWhenFinishRelease = call;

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
            case eState.E_MOVING:
                Carry(input);
                break;
        }
        speedBefore = Along(view.Velocity);
    }

    private void Begin(Vector2 place)
    {
        if (!UIUtils.getTouchedUIGO().Exists(out var touched) || !UIUtils.is1stChildOf2nd(touched, Content.Owner)) return;
        mHolder = mObjects.Find(element => UIUtils.is1stChildOf2nd(touched, element));
        if (mHolder == null || !mHolder.Get<IScrollBoxItem>().Exists(out var item)) return;
        OriginalElement = item.getObject();
        if (OriginalElement == null) return;
        (mStart, mHasMoved, mCrono) = (place, false, new FixedCronoMilliseconds(TapTime));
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
        mHasMoved |= MathF.Abs(Along(way)) > Trembling;
        if (!input.IsHeld) End(!mHasMoved && !mCrono!.Finished ? usable ? mCallWhenTap : mCallWhenTapDisabled : null);
        else if (!mHasMoved && usable && canPick && (mCrono!.Finished || MathF.Abs(Across(way)) > Trembling)) Pick();
        else if (!mHasMoved && mCrono!.CurrentTime > GlobalConstants.UI_TAP_AND_HOLD_TIMER * 1000) End(usable ? mCallWhenHold : mCallWhenHoldDisabled);
    }

    private void End(Action<SceneObject>? call = null)
    {
        mState = eState.E_IDLE;
        if (OriginalElement.Exists()) call?.Invoke(OriginalElement);
        OriginalElement = mHolder = null;
    }

    /// <summary>A copy over everything else follows the pointer.</summary>
    private void Pick()
    {
        mState = eState.E_MOVING;
        SetScrolling(false);
        Node above = Node;
        while (above.Parent.Exists(out var next) && next.Owner != UIManager.Instance.getCanvasFromLayer(UIManager.eUILayer.E_NORMAL_UI)) above = next;
        PickedElement = OriginalElement!.Copy(above);
        if (PickedElement.Get<IScrollBoxItem>().Exists(out var copy)) copy.clone(OriginalElement);
        PickedElement.Node.Position = OriginalElement.Node.Position;
        mGrip = PickedElement.Node.Position - new Vector3(mStart, 0);
        mCallWhenPick?.Invoke(OriginalElement, PickedElement);
    }

    private void Carry(InputState input)
    {
        if (PickedElement.Exists()) PickedElement.Node.Position = new Vector3(input.Position, 0) + mGrip;
        if (input.IsHeld) return;
        mCallWhenRelease?.Invoke();
        mCallWhenFinishRelease?.Invoke();
        if (PickedElement.Exists()) PickedElement.DestroyNow();
        PickedElement = null;
        SetScrolling(true);
        End();
    }
}
