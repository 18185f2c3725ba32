namespace Stonewake.Game.Graphics.Scenery;

/// <summary>A little light that wanders about and glimmers.</summary>
public sealed class Firefly : Component
{
    private const float LongestWay = 2, LongestGlimmer = 0.5f, Size = 0.5f;
    private static readonly Vector3 Room = new(10, 2, 10);

    private readonly VisualFXManager mFXs = new(), mLightFXs = new();
    private Vector3 mDestination;

    private static UniformRandom Random => World.Current.Service<UniformRandom>();

    protected override void OnFirstFrame()
    {
        mDestination = new Vector3(Random.Range(-Room.X, Room.X), Random.Range(-Room.Y, Room.Y), Random.Range(-Room.Z, Room.Z));
        mFXs.addMovementOffset(Owner, Random.Range(0, LongestWay), 0, IEaseFunction.eType.E_SIN_PI, false, false, mDestination);
        mLightFXs.addScale(Owner, Random.Range(0, LongestGlimmer), 0, IEaseFunction.eType.E_LINEAL, true, true, Vector3.Zero, new Vector3(Size));
    }

    protected override void OnFrame()
    {
        if (mFXs.hasFXs() && !mFXs.Updating)
        {
            mDestination[Random.Range(0, 3)] *= -1;
            mFXs.changeMovementOffset(0, Owner, Random.Range(0, LongestWay), 0, IEaseFunction.eType.E_SIN_PI, false, false, mDestination);
        }
        mFXs.update();
        mLightFXs.update();
    }
}
