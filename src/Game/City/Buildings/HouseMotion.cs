namespace Stonewake.Game.City.Buildings;

/// <summary>
/// Makes a house of wood and stone behave as if it were alive: it stirs in its sleep, ducks under a finger and hops. Its foot stays where it is.
/// </summary>
public sealed class HouseMotion : Component
{
    private const float Step = 1 / 120f, Stiffness = 320, Damping = 13, Gravity = 26;
    private const float Duck = -0.07f, Jump = 3.4f, Landing = 0.9f, Shake = 70, Stir = 0.32f;
    private const double LongestSleep = 9;

    private float squash, squashSpeed, lean, leanSpeed, height, fall, time;
    private double wakes;

    /// <summary>A finger lies on it.</summary>
    public bool IsHeld { get; set; }

    public void Hop() => (fall, squashSpeed) = (Jump, squashSpeed + Landing);

    /// <summary>Nobody is let in.</summary>
    public void Refuse() => leanSpeed += Shake;

    protected override void OnFrame()
    {
        var now = World.Current.Clock.RealTime;
        if (now > wakes)
        {
            // The first time too, so that they don't all stir at once.
            if (wakes > 0) squashSpeed += Stir;
            wakes = now + LongestSleep * World.Current.Random.Range(0.3f, 1f);
        }
        for (time = MathF.Min(time + World.Current.Clock.RealDelta, 0.1f); time >= Step; time -= Step) Move();
        var settled = MathF.Abs(squash) + MathF.Abs(squashSpeed) + MathF.Abs(lean) + MathF.Abs(leanSpeed) + height < 0.001f;
        var wide = settled ? 1 : 1 - squash / 2;
        Node.LocalScale = new Vector3(wide, settled ? 1 : 1 + squash, wide);
        Node.LocalAngles = new Vector3(0, 0, settled ? 0 : lean);
        Node.LocalPosition = new Vector3(0, height, 0);
    }

    private void Move()
    {
        squashSpeed += ((IsHeld ? Duck : 0) - squash) * Stiffness * Step - squashSpeed * Damping * Step;
        squash += squashSpeed * Step;
        leanSpeed += -lean * Stiffness * Step - leanSpeed * Damping * Step;
        lean += leanSpeed * Step;
        if (height <= 0 && fall <= 0) return;
        fall -= Gravity * Step;
        height += fall * Step;
        if (height > 0) return;
        (height, fall, squashSpeed) = (0, 0, squashSpeed - Landing);
    }
}
