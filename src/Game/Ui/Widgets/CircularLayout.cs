namespace Stonewake.Game.Ui.Widgets;

/// <summary>Places its children on an arc around its middle.</summary>
public sealed class CircularLayout : Component
{
    /// <summary>Where angle 0 lies.</summary>
    public enum Origin { TOP, RIGHT, BOTTOM, LEFT }

    [TemplateField] public float radius { get; set; } = 10;
    [TemplateField] public Origin origin { get; set; }
    [TemplateField] public bool clockwise { get; set; } = true;
    [TemplateField] public float minAngle { get; set; }
    [TemplateField] public float maxAngle { get; set; } = 360;
    /// <summary>For a full circle, whose ends are one place.</summary>
    [TemplateField] public bool skipMinAngle { get; set; }
    [TemplateField] public bool skipMaxAngle { get; set; }
    [TemplateField] public bool rotateItemsTangentially { get; set; }
    [TemplateField] public float itemRotationOffset { get; set; }

    /// <summary>Called after an angle or a child has changed.</summary>
    public void Refresh()
    {
        var items = Node.Children.Where(static child => child is RectNode && child.Owner.ActiveSelf && child.Owner.Get<Stonewake.Engine.Ui.IgnoreLayout>() == null).ToArray();
        var gaps = Math.Max(1, items.Length - 1 + (skipMinAngle ? 1 : 0) + (skipMaxAngle ? 1 : 0));
        var step = MathF.Abs(maxAngle - minAngle) / gaps;
        var at = minAngle + (skipMinAngle ? step : 0);
        foreach (var item in items)
        {
            var angle = (clockwise ? 360 - at : at) + origin switch { Origin.TOP => 90, Origin.BOTTOM => -90, Origin.LEFT => 180, _ => 0 };
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            ((RectNode)item).AnchoredPosition = new Vector2(cos, sin) * radius;
            item.LocalAngles = new Vector3(0, 0, itemRotationOffset + (rotateItemsTangentially ? angle : 0));
            at += step;
        }
    }

    protected override void OnEnabled() => Refresh();
}
