using Stonewake.Engine.Input;

namespace Stonewake.Game.Graphics.Scenery;

/// <summary>Dragging on this element moves a camera around a point.</summary>
public sealed class TactileCameraOrbit : Component
{
    private const float Lowest = 10, Highest = 80;

    private ViewCamera? mCamera;
    private Node? mAnchorPoint;
    private float mDistanceToAnchor, height = Lowest, turn;
    private Vector2? mLastMousePosition;

    public void configure(ViewCamera camera, Node anchor, float distance)
    {
        (mCamera, mAnchorPoint, mDistanceToAnchor, height, mLastMousePosition) = (camera, anchor, distance, Lowest, null);
        Place();
    }

    /// <param name="pitch">Degrees around the point.</param>
    /// <param name="yaw">Degrees above the ground.</param>
    public void SetAngles(float pitch, float yaw) => (turn, height) = (pitch, yaw);

    protected override void OnFrame()
    {
        var pointer = InputState.Current.Position;
        if (mLastMousePosition is { } last)
        {
            (height, turn) = (Math.Clamp(height - (pointer.Y - last.Y), Lowest, Highest), turn - (pointer.X - last.X));
            mLastMousePosition = UIUtils.hasReleased() ? null : pointer;
        }
        else if (UIUtils.getTouchedUIGO() == Owner) mLastMousePosition = pointer;
        Place();
    }

    private void Place()
    {
        if (mCamera == null || mAnchorPoint == null) return;
        var (up, flat) = MathF.SinCos(height * MathF.PI / 180);
        var (side, ahead) = MathF.SinCos(turn * MathF.PI / 180);
        mCamera.Node.Position = mAnchorPoint.Position + new Vector3(flat * ahead, up, flat * side) * mDistanceToAnchor;
        mCamera.Node.LookAt(mAnchorPoint.Position);
    }
}
