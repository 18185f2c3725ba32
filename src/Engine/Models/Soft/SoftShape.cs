using System.Numerics;

namespace Stonewake.Engine.Models.Soft;

/// <summary>A shape of the soft body, given as a signed distance: negative inside, positive outside.</summary>
public abstract class SoftShape
{
    public float Blend { get; set; } = .08f;   // width of the soft seam to the shapes before it
    public int Slot { get; set; }              // palette slot
    public bool Carves { get; set; }           // hollows the body instead of adding to it
    public bool Loose { get; set; }            // a piece of its own: never grows together with the rest
    public string[] Only { get; set; } = [];   // loose shapes may be shown for one element, house or mood

    /// <summary>A sphere around the shape, to skip far shapes.</summary>
    public Vector3 Centre { get; protected init; }
    public float Reach { get; protected init; }

    public abstract float Distance(Vector3 point);

    /// <summary>Adds this shape's bones, in total <paramref name="share"/>, to the skin weights of a point.</summary>
    public abstract void AddWeights(Vector3 point, float share, Span<float> weights);
}

/// <summary>Shapes that sit on one bone and may be turned.</summary>
public abstract class SingleBoneShape : SoftShape
{
    private readonly int bone;
    private readonly Quaternion toLocal;
    private readonly bool turned;

    protected SingleBoneShape(int bone, Vector3 centre, Quaternion rotation, float reach)
    {
        this.bone = bone;
        toLocal = Quaternion.Inverse(rotation);
        turned = !rotation.IsIdentity;
        Centre = centre;
        Reach = reach;
    }

    public sealed override float Distance(Vector3 point) => LocalDistance(turned ? Vector3.Transform(point - Centre, toLocal) : point - Centre);

    public override void AddWeights(Vector3 point, float share, Span<float> weights) => weights[bone] += share;

    protected abstract float LocalDistance(Vector3 point);
}

/// <summary>An ellipsoid.</summary>
public sealed class Ball(int bone, Vector3 centre, Quaternion rotation, Vector3 radii)
    : SingleBoneShape(bone, centre, rotation, MathF.Max(radii.X, MathF.Max(radii.Y, radii.Z)))
{
    private readonly Vector3 inverse = Vector3.One / radii;

    protected override float LocalDistance(Vector3 point)
    {
        var inUnits = point * inverse;
        float scaled = inUnits.Length();
        float slope = (inUnits * inverse).Length();
        return slope < 1e-6f ? -MathF.Min(radii.X, MathF.Min(radii.Y, radii.Z)) : scaled * (scaled - 1f) / slope;
    }
}

/// <summary>A box with round edges.</summary>
public sealed class Block(int bone, Vector3 centre, Quaternion rotation, Vector3 half, float round)
    : SingleBoneShape(bone, centre, rotation, half.Length())
{
    protected override float LocalDistance(Vector3 point)
    {
        var q = Vector3.Abs(point) - (half - new Vector3(round));
        return Vector3.Max(q, Vector3.Zero).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0f) - round;
    }
}

/// <summary>A stone: an ellipsoid cut by random planes, with worn edges.</summary>
public sealed class Boulder : SingleBoneShape
{
    private readonly Vector3[] normals;
    private readonly float[] depths;
    private readonly float edge;

    public Boulder(int bone, Vector3 centre, Quaternion rotation, Vector3 radii, int seed, float edge)
        : base(bone, centre, rotation, radii.Length())
    {
        this.edge = edge;
        var random = new Random(seed);
        const int cuts = 15;
        normals = new Vector3[cuts];
        depths = new float[cuts];
        for (int i = 0; i < cuts; i++)
        {
            // Evenly spread directions, then shaken, so that no side of the stone stays round.
            float height = 1f - 2f * (i + .5f) / cuts, angle = i * 2.399963f + (float)random.NextDouble() * .7f;
            float ring = MathF.Sqrt(1f - height * height);
            var direction = new Vector3(ring * MathF.Cos(angle), height, ring * MathF.Sin(angle));
            normals[i] = Vector3.Normalize(direction / radii);
            depths[i] = Vector3.Dot(normals[i], radii * direction) * (.80f + .14f * (float)random.NextDouble());
        }
    }

    protected override float LocalDistance(Vector3 point)
    {
        // Two sides meet in a worn edge; a third one hardly shows.
        float first = -1e9f, second = -1e9f;
        for (var i = 0; i < normals.Length; i++)
        {
            var distance = Vector3.Dot(normals[i], point) - depths[i];
            if (distance > first) (first, second) = (distance, first);
            else if (distance > second) second = distance;
        }
        return -SoftMath.Union(-first, -second, edge);
    }
}

/// <summary>A tapered tube through a chain of joints, each with its own bone and radius.</summary>
public sealed class Tube : SoftShape
{
    private readonly record struct Node(Vector3 Position, float Radius, float Joint);
    private readonly record struct Span(Vector3 From, Vector3 Way, float InverseSquare, float Radius, float Growth, float Joint, float Joints);

    private const int StepsPerJoint = 4;
    private readonly Span[] spans;
    private readonly int[] bones;

    public Tube(int[] bones, Vector3[] joints, float[] radii)
    {
        this.bones = bones;
        var list = new List<Node>();
        for (int i = 0; i + 1 < joints.Length; i++)
        {
            Vector3 before = joints[Math.Max(i - 1, 0)], after = joints[Math.Min(i + 2, joints.Length - 1)];
            for (int step = 0; step < StepsPerJoint; step++)
            {
                float t = step / (float)StepsPerJoint;
                list.Add(new Node(SoftMath.Curve(before, joints[i], joints[i + 1], after, t), radii[i] + (radii[i + 1] - radii[i]) * t, i + t));
            }
        }
        list.Add(new Node(joints[^1], radii[^1], joints.Length - 1));
        spans = list.Zip(list.Skip(1), (a, b) => new Span(a.Position, b.Position - a.Position,
            1 / MathF.Max((b.Position - a.Position).LengthSquared(), 1e-8f), a.Radius, b.Radius - a.Radius, a.Joint, b.Joint - a.Joint)).ToArray();

        Vector3 low = joints.Aggregate(Vector3.Min), high = joints.Aggregate(Vector3.Max);
        Centre = (low + high) / 2;
        Reach = (high - low).Length() / 2 + radii.Max() * 1.5f;
    }

    public override float Distance(Vector3 point) => Nearest(point).Distance;

    public override void AddWeights(Vector3 point, float share, Span<float> weights)
    {
        // A joint's own bone carries the stretch after it; around each joint the two neighbours share.
        float along = Nearest(point).Joint;
        int joint = Math.Min((int)along, bones.Length - 1);
        float t = along - joint;
        int partner = joint;
        float other = 0f;
        if (t < .5f && joint > 0) { partner = joint - 1; other = .5f - t; }
        else if (t > .5f && joint + 1 < bones.Length) { partner = joint + 1; other = t - .5f; }
        weights[bones[joint]] += share * (1f - other);
        weights[bones[partner]] += share * other;
    }

    private (float Distance, float Joint) Nearest(Vector3 point)
    {
        float best = float.MaxValue, joint = 0;
        foreach (ref readonly var span in spans.AsSpan())
        {
            var from = point - span.From;
            var t = Math.Clamp(Vector3.Dot(from, span.Way) * span.InverseSquare, 0, 1);
            var distance = (from - span.Way * t).Length() - (span.Radius + span.Growth * t);
            if (distance >= best) continue;
            best = distance;
            joint = span.Joint + span.Joints * t;
        }
        return (best, joint);
    }
}
