using System.Numerics;

namespace Stonewake.Engine.Animation;

/// <summary>Offsets from the rest pose, one of each per bone, and the placement of the bones that follows from them.</summary>
internal sealed class BonePose
{
    private readonly Skeleton skeleton;
    private readonly Matrix4x4[] toModel;
    private readonly Leg?[] legOfHip;

    public readonly Vector3[] Moves, Turns, Sizes;  // degrees; a size of 0 is the rest size
    public readonly float[] Plants;                 // 1 holds a foot on its place on the ground, whatever the body does
    public readonly Vector3[] LocalPlaces;
    public readonly Quaternion[] LocalTurns;

    public BonePose(Skeleton skeleton)
    {
        this.skeleton = skeleton;
        var count = skeleton.Bones.Count;
        (Moves, Turns, Sizes, LocalPlaces) = (new Vector3[count], new Vector3[count], new Vector3[count], new Vector3[count]);
        (Plants, LocalTurns, toModel, legOfHip) = (new float[count], new Quaternion[count], new Matrix4x4[count], new Leg?[count]);
        foreach (var leg in skeleton.Legs) legOfHip[leg.Hip] = leg;
    }

    public void Reset()
    {
        Array.Clear(Moves);
        Array.Clear(Turns);
        Array.Clear(Sizes);
        Array.Clear(Plants);
    }

    /// <summary>Places every bone, with legs bent so that planted feet stay on the ground.</summary>
    public void Solve()
    {
        const float degree = MathF.PI / 180;
        var bones = skeleton.Bones;
        for (var i = 0; i < Moves.Length; i++)
        {
            LocalPlaces[i] = bones[i].Offset + Moves[i];
            LocalTurns[i] = Turns[i] == Vector3.Zero
                ? Quaternion.Identity
                : Quaternion.CreateFromYawPitchRoll(Turns[i].Y * degree, Turns[i].X * degree, Turns[i].Z * degree);
        }
        if (skeleton.Legs.Count == 0) return;
        for (var i = 0; i < Moves.Length; i++)
        {
            var parent = bones[i].Parent;
            if (legOfHip[i] is { } leg && Plants[leg.Foot] > 0) Plant(leg, toModel[parent]);
            var own = Matrix4x4.CreateScale(Vector3.One + Sizes[i]) * Matrix4x4.CreateFromQuaternion(LocalTurns[i]);
            own.Translation = LocalPlaces[i];
            toModel[i] = parent < 0 ? own : own * toModel[parent];
        }
    }

    private void Plant(Leg leg, Matrix4x4 body)
    {
        var firm = MathF.Min(Plants[leg.Foot], 1);
        Vector3 upper = skeleton.Bones[leg.Knee].Offset, lower = skeleton.Bones[leg.Foot].Offset;
        Matrix4x4.Invert(body, out var toBody);
        var target = Vector3.Transform(skeleton.Bones[leg.Foot].Position + Moves[leg.Foot], toBody) - LocalPlaces[leg.Hip];
        // A leg that is too short for the step becomes a little longer: nobody sees it, but all see a sliding foot.
        var stretch = MathF.Max(1, target.Length() / (upper.Length() + lower.Length()) * 1.001f);
        float a = upper.Length() * stretch, b = lower.Length() * stretch, reach = MathF.Max(target.Length(), MathF.Abs(a - b) + .001f);
        var along = Vector3.Normalize(target);

        // The knee keeps to the side to which it is bent at rest.
        var side = Vector3.Normalize(Across(upper, Vector3.Normalize(upper + lower)) + Vector3.UnitZ * 1e-4f);
        side = Vector3.Normalize(Across(side, along));
        var down = (a * a - b * b + reach * reach) / (2 * reach);
        var knee = along * down + side * MathF.Sqrt(MathF.Max(a * a - down * down, 0));

        var first = Between(upper, knee);
        var second = Between(lower, Vector3.Transform(along * reach - knee, Quaternion.Inverse(first)));
        var flat = Quaternion.Inverse(first * second) * LocalTurns[leg.Foot];
        LocalTurns[leg.Hip] = Quaternion.Slerp(LocalTurns[leg.Hip], first, firm);
        LocalTurns[leg.Knee] = Quaternion.Slerp(LocalTurns[leg.Knee], second, firm);
        LocalTurns[leg.Foot] = Quaternion.Slerp(LocalTurns[leg.Foot], flat, firm);
        LocalPlaces[leg.Knee] += upper * ((stretch - 1) * firm);
        LocalPlaces[leg.Foot] += (lower * (stretch - 1) - Moves[leg.Foot]) * firm;
    }

    private static Vector3 Across(Vector3 vector, Vector3 axis) => vector - axis * Vector3.Dot(vector, axis);

    private static Quaternion Between(Vector3 from, Vector3 to)
    {
        from = Vector3.Normalize(from);
        to = Vector3.Normalize(to);
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + Vector3.Dot(from, to)));
    }
}
