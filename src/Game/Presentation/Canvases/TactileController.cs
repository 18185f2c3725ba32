using Stonewake.Engine.Input;

namespace Stonewake.Game.Presentation.Canvases;

/// <summary>
/// Lets the player turn a model in the interface. It turns on after a fling, snaps to slots if told so, and turns slowly by itself when left alone.
/// </summary>
public sealed class TactileController : Component
{
    public enum eInertiaType { E_DEFAULT_INERTIA, E_SLOTS_INERTIA }

    private const float DragTurn = 0.3f, SlotTurn = 0.1f, Brake = 0.9f, StillSpeed = 1, SnapTime = 0.2f, QuickTurn = 0.1f, HighestTilt = -80;
    private const int DizzyAfter = 4;

    private bool mAllowRotateX, mAllowRotateY, mAutorotateBlocked, mEnabled = true;
    private float mAutoRotateX, mMultiplier = DragTurn;
    private MathUtils.Tween? mFXs;
    private VisualFXManager? mVFXs;
    private SceneObject? mGO;
    private Vector2 mTouchedPosition, mMouseLastPosition, mMouseSpeed;
    private float mInitialRotationX, mInitialRotationY, mCurrentRotationX, mCurrentRotationY;
    private int mRotations, mSlots;
    private eInertiaType mIntertiaType;

    public bool Moving { get; private set; }
    public bool IsStopped { get; private set; } = true;
    public bool IsDizzy => mRotations >= DizzyAfter && mGO != null;
    public bool HasIntertia => !InputState.Current.IsHeld && IsFlung;

    public bool Enabled
    {
        set
        {
            mEnabled = value;
            if (value) TurnByItself();
            else Moving = false;
        }
    }

    public bool AutoRotationBlocked
    {
        set
        {
            mAutorotateBlocked = value;
            if (value) mFXs = null;
            else TurnByItself();
        }
    }

    /// <summary>Speeds are counted for a thirtieth of a second, however long a frame takes. This one has taken so many.</summary>
    private static float Steps => World.Current.Clock.RealDelta * 30;

    private bool IsFlung => MathF.Abs(mMouseSpeed.X) > StillSpeed || MathF.Abs(mMouseSpeed.Y) > StillSpeed;

    public void configure(SceneObject? target, bool allowX, bool allowY, float autoRotateX, float initialYAngle)
    {
        if (target == null) return;
        (mGO, Moving, mCurrentRotationY) = (target, false, initialYAngle);
        (mAllowRotateX, mAllowRotateY, mAutoRotateX) = (allowX, allowY, 2 * autoRotateX);
        TurnByItself();
    }

    public void setRotation(Vector3 angles)
    {
        if (mGO == null) return;
        (mCurrentRotationX, mCurrentRotationY) = (angles.X, angles.Y);
        mFXs = Turn(angles.Y + 360, mAutoRotateX, loop: true);
    }

    public void replace(SceneObject target) => mGO = target;
    public void front() => mFXs = Turn(180, QuickTurn, loop: false);
    public void back45() => mFXs = Turn(45, QuickTurn, loop: false);
    public void stop() => (mMouseSpeed, mRotations, IsStopped) = (Vector2.Zero, 0, true);

    public void setIntertiaToSlots(int slots)
    {
        if (slots >= 1) (mIntertiaType, mSlots, mMultiplier) = (eInertiaType.E_SLOTS_INERTIA, slots, SlotTurn);
    }

    public void setInertiaToDefault() => (mIntertiaType, mSlots, mMultiplier) = (eInertiaType.E_DEFAULT_INERTIA, 0, 1);

    /// <summary>Applies the two angles.</summary>
    public void Rotate()
    {
        if (mGO != null)
            mGO.Node.LocalRotation = Angles.ToRotation(new Vector3(mCurrentRotationX, 0, 0)) * Angles.ToRotation(new Vector3(0, mCurrentRotationY, 0));
    }

    protected override void OnFrame()
    {
        if (!mEnabled) return;
        if (mGO == null)
        {
            stop();
            return;
        }
        if (Moving && UIUtils.hasReleased()) Moving = false;
        else if (!Moving && UIUtils.getTouchedUIGO() == Owner) Touch();
        if (Moving) Drag();
        else if (mIntertiaType == eInertiaType.E_SLOTS_INERTIA) Snap();
        else Fling();

        if (mAutoRotateX != 0 && mFXs is { } turn)
        {
            turn.Update();
            mCurrentRotationY = turn.Get();
            Rotate();
        }
        if (mVFXs is null) return;
        mVFXs.update();
        mCurrentRotationY = mGO.Node.LocalAngles.Y;
    }

    private void Touch()
    {
        mTouchedPosition = mMouseLastPosition = InputState.Current.Position;
        (mInitialRotationX, mInitialRotationY) = (mCurrentRotationX, mCurrentRotationY);
        (mMouseSpeed, mRotations, mFXs, mVFXs, Moving) = (Vector2.Zero, 0, null, null, true);
    }

    private void Drag()
    {
        var pointer = InputState.Current.Position;
        // A shorter frame only adds to what was before: the pointer may have rested in it.
        mMouseSpeed = mMouseSpeed * MathF.Max(1 - Steps, 0) + (pointer - mMouseLastPosition) * new Vector2(mMultiplier, 1) / MathF.Max(Steps, 1);
        mMouseLastPosition = pointer;
        TurnTo(
            mInitialRotationX + (mAllowRotateY ? pointer.Y - mTouchedPosition.Y : 0),
            mInitialRotationY + (mAllowRotateX ? mMultiplier * (mTouchedPosition.X - pointer.X) : 0));
        IsStopped = false;
    }

    private void Fling()
    {
        if (!IsFlung)
        {
            if (mFXs is not null) return;
            stop();
            if (!mAutorotateBlocked) TurnByItself();
            return;
        }
        // Only full turns away from where the drag began make dizzy.
        var turned = mMouseSpeed.X > 0 ? mInitialRotationY - mCurrentRotationY : mCurrentRotationY - mInitialRotationY;
        if (turned > 0) mRotations = (int)turned / 360;
        var left = MathF.Pow(Brake, Steps);
        var way = mMouseSpeed * (1 - left) / (1 - Brake);
        mMouseSpeed *= left;
        TurnTo(mCurrentRotationX + (mAllowRotateY ? way.Y : 0), mCurrentRotationY - (mAllowRotateX ? way.X : 0));
    }

    /// <summary>Once after each release: to the middle of the slot in which the model stands.</summary>
    private void Snap()
    {
        if (mVFXs is not null) return;
        mVFXs = new VisualFXManager();
        var node = mGO!.Node;
        var angle = (node.LocalAngles.Y % 360 + 360) % 360;
        var slot = 360f / mSlots;
        node.LocalAngles = node.LocalAngles with { Y = angle };
        mVFXs.addRotation(mGO, SnapTime, 0, IEaseFunction.eType.E_LINEAL, false, false, node.LocalAngles,
            new Vector3(0, (MathF.Floor(angle / slot) + 0.5f) * slot, 0), shortest: true);
    }

    private void TurnTo(float x, float y)
    {
        (mCurrentRotationX, mCurrentRotationY) = (Math.Clamp(x, HighestTilt, 0), y);
        Rotate();
    }

    private void TurnByItself()
    {
        if (mAutoRotateX != 0) mFXs = Turn(mCurrentRotationY + 360, mAutoRotateX, loop: true);
    }

    private MathUtils.Tween Turn(float to, float seconds, bool loop) => MathUtils.GetTween(mCurrentRotationY, to, seconds, loop, IEaseFunction.eType.E_LINEAL);
}
