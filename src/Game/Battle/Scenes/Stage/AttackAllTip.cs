namespace Stonewake.Game.Battle.Scenes.Stage;

/// <summary>A glow on the ground under a whole side: the chosen spell reaches everybody there.</summary>
public sealed class AttackAllTip : Component
{
    private const float AboveGround = 0.08f, FurthestGround = 2000, Cycle = 4;
    private const float STARTING_GLOW_A = 0.25f, WAVE_GLOW_A = 0.25f;

    private static readonly Colour Friends = Colour.FromBytes(0, 254, 255), Foes = Colour.FromBytes(255, 0, 24);

    private SpriteView? glow;
    private Colour colour;
    private double begun;

    public bool IsShown
    {
        get => glow != null && glow.ComponentEnabled;
        set
        {
            if (glow != null) glow.ComponentEnabled = value;
        }
    }

    public void enable(Node anchor, bool allies)
    {
        var from = anchor.Position + Vector3.UnitY;
        var ground = RayQuery.First(new Ray(from, -Vector3.UnitY), FurthestGround, GlobalConstants.LAYER_GROUND_COLLIDER);
        Node.Position = anchor.Position with { Y = (ground?.Point.Y ?? anchor.Position.Y) + AboveGround };
        Node.LocalAngles = new Vector3(90, allies ? 180 : 0, 0);
        colour = allies ? Friends : Foes;
        begun = World.Current.Clock.RealTime;
        IsShown = true;
    }

    protected override void OnCreated()
    {
        var ground = Owner.FindBelow("AoE-groundFX");
        glow = ground == null ? null : ground.Get<SpriteView>();
        IsShown = false;
    }

    protected override void OnLateFrame()
    {
        if (!IsShown) return;
        var share = (World.Current.Clock.RealTime - begun) % Cycle / Cycle;
        glow!.Colour = colour with { A = STARTING_GLOW_A + WAVE_GLOW_A * (float)Math.Sin(share * Math.PI) };
    }
}
