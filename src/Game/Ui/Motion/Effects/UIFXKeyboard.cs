/*
 * Each frame, turns the keyboard's height from window pixels into reference units and lifts the
 * element by that much from the local position it had at creation.
 */
namespace Stonewake.Game.Ui.Motion;

/// <summary>Keeps its element above a keyboard on the screen.</summary>
public sealed class UIFXKeyboard : Component
{
    private Vector3 rest;
    private float raised;

    protected override void OnCreated() => rest = Node.LocalPosition;

    protected override void OnFrame()
    {
        var window = World.Current.Window;
        // With a reference height of 1080, a keyboard of 400 pixels in a window 1600 high lifts by
        // 270.
        var height = window.KeyboardHeight * UIManager.REFERENCE_RESOLUTION.Y / window.Size.Y;
        if (height == raised) return;
        raised = height;
        Node.LocalPosition = rest + new Vector3(0, height, 0);
    }
}
