using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>A light that runs over a name now and then.</summary>
public sealed class NameShine : Component
{
    /// <summary>Of the light, in units of the interface.</summary>
    private const float Width = 44;

    /// <summary>In seconds; a run takes one divided by the velocity.</summary>
    private const float animVelocity = 1.5f, timeToRepeat = 3;

    private TextView letters = null!;
    private RectNode light = null!;
    private float shineAnimTTL;

    protected override void OnCreated()
    {
        var band = new SceneObject("Shine", Node, rect: true);
        band.Add<RectClip>();
        light = (RectNode)band.Node;
        letters = new SceneObject("Letters", light, rect: true).Add<TextView>();
        foreach (var node in new[] { light, letters.RectNode }) node.AnchorMin = node.AnchorMax = node.Pivot = new Vector2(0, 0.5f);
    }

    protected override void OnDisabled() => light.Owner.SetActive(false);

    protected override void OnFrame()
    {
        shineAnimTTL += World.Current.Clock.RealDelta;
        if (shineAnimTTL > timeToRepeat) shineAnimTTL = 0;
        var run = shineAnimTTL * animVelocity;
        light.Owner.SetActive(run < 1);
        if (run >= 1 || !Get<TextView>().Exists(out var name)) return;
        var room = name.RectNode.Rect.Size;
        var at = run * run * (3 - 2 * run) * (MathF.Min(room.X, name.PreferredWidth) + Width) - Width;
        (light.SizeDelta, letters.RectNode.SizeDelta) = (new Vector2(Width, room.Y), room);
        (light.AnchoredPosition, letters.RectNode.AnchoredPosition) = (new Vector2(at, 0), new Vector2(-at, 0));
        (letters.Look, letters.Size, letters.Align, letters.Text) = (name.Look, name.Size, name.Align, name.Text.Replace("color=gold", "color=cream.light"));
    }
}
