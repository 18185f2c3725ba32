namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Two rings that turn on the ground under a unit and glow once a second.</summary>
public sealed class CreatureSelection : Component
{
    private const float AboveGround = 0.01f, FurthestGround = 2000, Turn = 20, Pulse = 1;

    [Part("Inner")] private SpriteView inner = null!;
    [Part("Outer")] private SpriteView outer = null!;

    private Creature? marked;

    public void enable(Creature unit)
    {
        marked = unit;
        Follow();
        Show(true);
    }

    public void disable()
    {
        marked = null;
        Show(false);
    }

    protected override void OnCreated() => Show(marked != null);

    protected override void OnLateFrame()
    {
        if (marked == null) return;
        Follow();
        var time = World.Current.Clock.RealTime;
        inner.Node.LocalAngles = new Vector3(0, 0, (float)(time / Turn % 1 * 360));
        outer.Node.LocalAngles = new Vector3(0, 0, (float)(-time / Turn % 1 * 360));
        inner.Colour = outer.Colour = inner.Colour with { A = 0.5f + 0.5f * (float)Math.Sin(time / Pulse % 1 * Math.PI) };
    }

    private void Follow()
    {
        if (marked == null || marked.Model == null) return;
        var place = marked.Model.Node.Position;
        var ground = RayQuery.First(new Ray(place + Vector3.UnitY, -Vector3.UnitY), FurthestGround, GlobalConstants.LAYER_GROUND_COLLIDER);
        Node.Position = place with { Y = (ground?.Point.Y ?? place.Y) + AboveGround };
    }

    private void Show(bool shown)
    {
        inner.ComponentEnabled = shown;
        outer.ComponentEnabled = shown;
    }
}
