using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ar;

/// <summary>A surface that the device has found, in its own space.</summary>
public sealed class ARTrackedPlane(Vector3 centre, Vector3[] boundary)
{
    public Vector3 Centre => centre;
    public Vector3[] Boundary { get; set; } = boundary;
    public bool IsTracking { get; set; } = true;

    /// <summary>Shows itself, without lines.</summary>
    public bool IsPlain { get; init; }

    /// <summary>The larger one that has taken its place.</summary>
    public ARTrackedPlane? SubsumedBy { get; set; }

    /// <summary>Whether a point at its height lies inside it.</summary>
    public bool Contains(Vector3 point)
    {
        var inside = false;
        for (int i = 0, j = Boundary.Length - 1; i < Boundary.Length; j = i++)
        {
            var (a, b) = (Boundary[i], Boundary[j]);
            if (a.Z > point.Z != b.Z > point.Z && point.X < (b.X - a.X) * (point.Z - a.Z) / (b.Z - a.Z) + a.X) inside = !inside;
        }
        return inside;
    }
}

/// <summary>What the eye of a device would be: it stands before a place of the game and finds one surface, the floor.
/// The pointer says which point of it is meant.</summary>
public class ARSession : Component
{
    /// <summary>Things of the game have their own size in a place when they are shown this large.</summary>
    public const float PlaceScale = 0.2f;

    private const float PlaceReach = 200;
    /// <summary>From where a place shows whoever stands in it.</summary>
    private static readonly Vector3 Portrait = new(0, 1.5f, -8);
    private const float PortraitTilt = 3;
    private const int Corners = 24;
    private const float PlaceFloor = 4.6f;

    private readonly List<ARTrackedPlane> found = [];
    private ARTrackedPlane? floor;
    private MarketingSceneData? seen;
    private Vector2? aim;
    private Vector3? near;

    /// <summary>Of the eye.</summary>
    public Vector3 Position { get; protected set; }
    public Quaternion Rotation { get; protected set; } = Quaternion.Identity;

    /// <summary>How high the eye sees, in degrees. Here wider windows see more at the sides, narrow ones more of the height.</summary>
    public virtual float FieldOfView => BattleCameraManager.GAME_CAMERA_FOV_DEFAULT * MathF.Max(1, 16 / 9f / BattleCameraManager.ScreenShape);

    /// <summary>How far there is something to see.</summary>
    public static float Reach => PlaceReach * PlaceScale;

    public virtual bool IsTracking => floor is not null;

    /// <summary>In pixels; the middle of the floor until the player points somewhere else.</summary>
    public Vector2 Aim => aim ?? World.Current.Window.Size * new Vector2(0.5f, 0.36f);

    /// <summary>Goes up to what stands at this point, or back to where all of the place can be seen.</summary>
    public virtual void Approach(Vector3? point)
    {
        near = point;
        Look();
    }

    /// <summary>Hands over the surfaces that nobody has asked for yet.</summary>
    public virtual void TakeNewPlanes(List<ARTrackedPlane> planes)
    {
        planes.AddRange(found);
        found.Clear();
    }

    /// <summary>The point of a surface that is seen there.</summary>
    public virtual Vector3? Raycast(Vector2 pixels)
    {
        if (floor is null) return null;
        var (window, high) = (World.Current.Window.Size, MathF.Tan(FieldOfView * MathF.PI / 360));
        var seenAt = (pixels / window * 2 - Vector2.One) * new Vector2(high * window.X / window.Y, high);
        var way = Vector3.Transform(new Vector3(seenAt, 1), Rotation);
        if (way.Y >= 0) return null;
        var point = Position - way * (Position.Y / way.Y);
        return floor.Contains(point) ? point with { Y = 0 } : null;
    }

    /// <summary>How large something may be shown at a point of the floor, so that all of it is still seen. Its box is told from that point.</summary>
    public float LargestScaleAt(Vector3 point, Bounds body)
    {
        var (right, up) = (Vector3.Transform(Vector3.UnitX, Rotation), Vector3.Transform(Vector3.UnitY, Rotation));
        var ahead = Vector3.Transform(Vector3.UnitZ, Rotation) * MathF.Tan(FieldOfView * MathF.PI / 360);
        var largest = float.MaxValue;
        foreach (var inside in (ReadOnlySpan<Vector3>)
            [ahead - up, ahead + up, ahead - right / BattleCameraManager.ScreenShape, ahead + right / BattleCameraManager.ScreenShape])
            if (Vector3.Dot(inside, body.Centre) - Vector3.Dot(Vector3.Abs(inside), body.Size / 2) is < 0 and var way)
                largest = MathF.Min(largest, Vector3.Dot(inside, Position - point) / way);
        return largest;
    }

    protected override void OnCreated() => Look();

    protected override void OnFrame()
    {
        var input = InputState.Current;
        // Later taps are for who stands there, and the sky is no place to stand.
        if (near is null && input.IsHeld && PointerRouter.Current.Under == null && Raycast(input.Position) is not null) aim = input.Position;
        Look();
    }

    private void Look()
    {
        var place = ARStages.Instance.Chosen;
        (Position, Rotation) = near is { } guest
            ? (guest + Portrait * PlaceScale, Angles.ToRotation(new Vector3(PortraitTilt, 0, 0)))
            : (place.m_kCameraPosition * PlaceScale, place.m_kCameraRotation);
        if (place == seen) return;
        (seen, aim) = (place, null);
        var next = new ARTrackedPlane(Vector3.Zero,
            [.. Enumerable.Range(0, Corners).Select(static i => PlaceFloor * PlaceScale * new Vector3(MathF.Cos(i * MathF.Tau / Corners),
                0, MathF.Sin(i * MathF.Tau / Corners)))])
        { IsPlain = true };
        if (floor is not null) floor.SubsumedBy = next;
        found.Add(floor = next);
    }
}
