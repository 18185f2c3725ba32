/*
 * Gives the interface tests a running host without a window on screen, an empty canvas and helpers
 * that act like a user. Add and Fill build elements; the other helpers pass input to the input
 * state and then run frames, since input takes effect only in a frame. A test that needs several
 * inputs within one frame uses Input and Host directly.
 */
using System.Numerics;
using Stonewake.Engine.Input;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Tests.Ui;

/// <summary>A canvas on a window of the reference size, so that units are pixels, and a hand to touch it.</summary>
public abstract class UiTest
{
    protected readonly HeadlessHost Host = new();
    protected readonly UiCanvas Canvas;
    protected readonly InputState Input;

    protected UiTest()
    {
        Canvas = new SceneObject("Canvas", null, rect: true).Add<UiCanvas>();
        Input = Host.World.Service<InputState>();
    }

    /// <summary>An element with its lower left corner at a place of its parent.</summary>
    protected static T Add<T>(Node parent, string name, float x, float y, float width, float height) where T : Component
    {
        // With anchors and pivot at 0,0 the anchored position is the lower left corner and
        // SizeDelta the size itself.
        var node = (RectNode)new SceneObject(name, parent, rect: true).Node;
        (node.AnchorMin, node.AnchorMax, node.Pivot) = (Vector2.Zero, Vector2.Zero, Vector2.Zero);
        (node.AnchoredPosition, node.SizeDelta) = (new Vector2(x, y), new Vector2(width, height));
        // The component comes last, so it finds its rectangle already in place.
        return node.Owner.Add<T>();
    }

    /// <summary>
    /// Gives a button or list a graphic, which the pointer needs to hit it.
    /// </summary>
    protected static void Fill(Component component) => component.Owner.Add<ImageView>();

    protected void Click(float x, float y)
    {
        Input.Press(new Vector2(x, y));
        Host.RunFrame();
        Input.Release(new Vector2(x, y));
        Host.RunFrame();
    }

    protected void Drag(Vector2 from, Vector2 to, int frames = 5, bool release = true)
    {
        Input.Press(from);
        Host.RunFrame();
        for (var i = 1; i <= frames; i++)
        {
            // The last step lands exactly on the target: from 50 to 250 in 5 frames goes 90, 130,
            // 170, 210, 250.
            Input.Move(Vector2.Lerp(from, to, i / (float)frames));
            Host.RunFrame();
        }
        if (!release) return;
        Input.Release(to);
        Host.RunFrame();
    }

    protected void TypeKey(Key key)
    {
        Input.PressKey(key);
        Input.ReleaseKey(key);
        Host.RunFrame();
    }

    protected void Type(string text)
    {
        Input.Type(text);
        Host.RunFrame();
    }
}
