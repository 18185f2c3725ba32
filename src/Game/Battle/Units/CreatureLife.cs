namespace Stonewake.Game.Battle.Units;

/// <summary>The life of a unit. Its overlay only shows it.</summary>
public sealed class CreatureLife
{
    public float Life { get; private set; }
    public float TotalLife { get; private set; }

    /// <summary>The total with which the unit entered the battle.</summary>
    public float InitialTotalLife { get; private set; }

    public void setUp(float totalLife) => Life = TotalLife = InitialTotalLife = totalLife;

    public void setLife(float life) => Life = Math.Clamp(life, 0, TotalLife);

    public void addLife(float delta) => setLife(Life + delta);

    /// <summary>Keeps the share of life.</summary>
    public void setTotalLife(float totalLife)
    {
        var share = TotalLife > 0 ? Life / TotalLife : 1;
        TotalLife = Math.Max(totalLife, 0);
        Life = share * TotalLife;
    }
}
