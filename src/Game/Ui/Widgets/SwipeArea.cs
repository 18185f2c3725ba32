using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Tells of swipes over its object. What lies beside it can be pressed with an unsteady hand.</summary>
public sealed class SwipeArea : Component, IDrag, IEndDrag
{
    /// <summary>In pixels.</summary>
    private const float Shortest = 60;

    /// <summary>Raised with 1 or -1 for the way of the pointer, along the axis on which it went further.</summary>
    public event Action<Vector2>? Swiped;

    public void OnDrag(PointerEvent pointer) { }

    public void OnEndDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        var isSteep = MathF.Abs(way.Y) > MathF.Abs(way.X);
        if (MathF.Abs(isSteep ? way.Y : way.X) > Shortest)
            Swiped?.Invoke(isSteep ? new Vector2(0, MathF.Sign(way.Y)) : new Vector2(MathF.Sign(way.X), 0));
    }
}
