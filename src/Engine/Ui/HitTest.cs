using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>Finds the graphics under a point, those drawn last first.</summary>
internal static class HitTest
{
    public static void Collect(Vector2 point, List<SceneObject> found, bool firstOnly)
    {
        var canvases = World.Current.Service<CanvasList>().Canvases;
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            // Nothing that stands in the scene takes touches.
            if (canvases[i].IsInWorld || !IsOpen(canvases[i].RectNode, point)) continue;
            Below(canvases[i].RectNode, point, found, firstOnly);
            if (firstOnly && found.Count > 0) return;
        }
    }

    /// <summary>A canvas inside another one still obeys the groups and clips around it.</summary>
    private static bool IsOpen(RectNode canvas, Vector2 point)
    {
        for (var node = canvas.Parent; node is not null; node = node.Parent)
            if (node is RectNode above && !LetsThrough(above, point)) return false;
        return true;
    }

    private static bool LetsThrough(RectNode node, Vector2 point) =>
        node.Group is not { BlocksTouches: false, IsRunning: true } && (node.Clip is not { IsRunning: true } || Covers(node, point));

    private static void Below(RectNode node, Vector2 point, List<SceneObject> found, bool firstOnly)
    {
        if (!LetsThrough(node, point)) return;
        for (var i = node.ChildList.Count - 1; i >= 0; i--)
        {
            if (node.ChildList[i] is not RectNode { Canvas: null, Owner.ActiveSelf: true } child) continue;
            Below(child, point, found, firstOnly);
            if (firstOnly && found.Count > 0) return;
        }
        foreach (var component in node.Owner.ComponentList)
        {
            if (component is not Graphic { IsTouchTarget: true, IsRunning: true }) continue;
            if (Covers(node, point)) found.Add(node.Owner);
            return;
        }
    }

    private static bool Covers(RectNode node, Vector2 point)
    {
        var m = node.ToWorld;
        var size = m.M11 * m.M22 - m.M12 * m.M21;
        if (MathF.Abs(size) < 1e-12f) return false;
        float x = point.X - m.M41, y = point.Y - m.M42;
        return node.Rect.Contains(new Vector2((x * m.M22 - y * m.M21) / size, (y * m.M11 - x * m.M12) / size));
    }
}
