/*
 * Spreads the active children of its node evenly over an arc, leaving out those with IgnoreLayout.
 * Refresh does all the placing and starts from scratch each time. It runs when the component is
 * enabled, when a property is set while it is running, and late in a frame in which the number of
 * children has changed.
 */
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Places its children on an arc around its middle.</summary>
public sealed class CircularLayout : Component
{
    /// <summary>Where angle 0 lies.</summary>
    public enum Origin { TOP, RIGHT, BOTTOM, LEFT }

    private float m_radius = 10, m_minAngle, m_maxAngle = 360, m_itemRotationOffset;
    private Origin m_origin;
    private bool m_clockwise = true, m_skipMinAngle, m_skipMaxAngle, m_rotateItemsTangentially;
    /// <summary>
    /// Counts all children, also inactive and ignored ones, since OnLateFrame compares it with the
    /// full count.
    /// </summary>
    private int placed;

    [TemplateField] public float radius { get => m_radius; set => Set(ref m_radius, value); }
    [TemplateField] public Origin origin { get => m_origin; set => Set(ref m_origin, value); }
    [TemplateField] public bool clockwise { get => m_clockwise; set => Set(ref m_clockwise, value); }
    [TemplateField] public float minAngle { get => m_minAngle; set => Set(ref m_minAngle, value); }
    [TemplateField] public float maxAngle { get => m_maxAngle; set => Set(ref m_maxAngle, value); }
    /// <summary>For a full circle, whose ends are one place.</summary>
    [TemplateField] public bool skipMinAngle { get => m_skipMinAngle; set => Set(ref m_skipMinAngle, value); }
    [TemplateField] public bool skipMaxAngle { get => m_skipMaxAngle; set => Set(ref m_skipMaxAngle, value); }
    [TemplateField] public bool rotateItemsTangentially { get => m_rotateItemsTangentially; set => Set(ref m_rotateItemsTangentially, value); }
    [TemplateField] public float itemRotationOffset { get => m_itemRotationOffset; set => Set(ref m_itemRotationOffset, value); }

    /// <summary>Called after a child was switched on or off; others that come or go are noticed.</summary>
    public void Refresh()
    {
        placed = Node.Children.Count;
        var items = Node.Children.OfType<RectNode>().Where(static child => child.Owner.ActiveSelf && child.Owner.Get<IgnoreLayout>() == null).ToArray();
        // Each skipped end adds a gap. Four items from 0 to 360 with skipMaxAngle have 4 gaps and
        // stand at 0, 90, 180 and 270; without it the step is 120 and the first and last coincide.
        // The minimum of 1 avoids dividing by zero for a single item.
        var gaps = Math.Max(1, items.Length - 1 + (skipMinAngle ? 1 : 0) + (skipMaxAngle ? 1 : 0));
        var step = MathF.Abs(maxAngle - minAngle) / gaps;
        var at = minAngle + (skipMinAngle ? step : 0);
        foreach (var item in items)
        {
            // Clockwise from TOP, 90 becomes 360 - 90 + 90 = 360, which lies to the right: a
            // quarter turn from the top.
            var angle = CorrectAngle(at);
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            item.AnchoredPosition = new Vector2(cos, sin) * radius;
            item.LocalAngles = new Vector3(0, 0, itemRotationOffset + (rotateItemsTangentially ? angle : 0));
            at += step;
        }
    }

    /// <summary>From the angle on the arc to the one that is drawn.</summary>
    public float CorrectAngle(float angle) =>
        (clockwise ? 360 - angle : angle) + origin switch { Origin.TOP => 90, Origin.BOTTOM => -90, Origin.LEFT => 180, _ => 0 };

    protected override void OnEnabled() => Refresh();

    protected override void OnLateFrame()
    {
        if (placed != Node.Children.Count) Refresh();
    }

    /// <summary>
    /// Values set before the component runs are only stored; OnEnabled then places the children
    /// once with all of them.
    /// </summary>
    private void Set<T>(ref T field, T value)
    {
        field = value;
        if (IsRunning) Refresh();
    }
}
