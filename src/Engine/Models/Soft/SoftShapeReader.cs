using System.Numerics;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Models.Soft;

/// <summary>Reads ball, tube, block and boulder lines, for the body and for paint on it.</summary>
public sealed class SoftShapeReader(Skeleton skeleton)
{
    public static bool Reads(string kind) => kind is "ball" or "tube" or "block" or "boulder";

    /// <summary>"on" names a direction from the bone, and the shape lies on the skin there.</summary>
    public static bool LiesOnSkin(RecipeLine line) => line.Kind is "ball" or "block" or "boulder" && line.Has("on");

    public void Read(RecipeLine line, string kind, IEnumerable<string> boneNames, List<SoftShape> target, BodyField? skin = null)
    {
        string[] names = boneNames.ToArray();
        target.Add(Make(line, kind, names, false, skin));
        bool twin = line.Has("pair") || names[0].EndsWith("_l", StringComparison.Ordinal);
        if (twin && !line.Has("single")) target.Add(Make(line, kind, names, true, skin));
    }

    private SoftShape Make(RecipeLine line, string kind, string[] names, bool mirrored, BodyField? skin)
    {
        var flip = new Vector3(mirrored ? -1 : 1, 1, 1);
        int[] bones = names.Select(name => skeleton.Index(mirrored ? Skeleton.MirrorName(name) : name)).ToArray();
        var offset = line.Vector("at", Vector3.Zero) * flip;
        var centre = skeleton.Bones[bones[0]].Position + offset;
        if (skin is { IsEmpty: false }) centre = skin.SkinPoint(centre - offset, line.Vector("on", Vector3.UnitY) * flip) + offset;
        var turn = line.Vector("turn", Vector3.Zero) * (mirrored ? new Vector3(1, -1, -1) : Vector3.One);
        var rotation = Angles.ToRotation(turn);
        string[] only = line.Words("only");

        SoftShape shape;
        switch (kind)
        {
            case "ball": shape = new Ball(bones[0], centre, rotation, line.Vector("size", new(.3f))); break;
            case "block": shape = new Block(bones[0], centre, rotation, line.Vector("size", new(.3f)), line.Number("round", .08f)); break;
            case "boulder":
                shape = new Boulder(bones[0], centre, rotation, line.Vector("size", new(.3f)), (int)line.Number("seed", 1), line.Number("edge", .04f));
                break;
            case "tube":
                bones = skeleton.ThroughKnees(bones);
                var joints = line.Has("to") ? Around(line, centre, flip) : bones.Select(bone => skeleton.Bones[bone].Position + offset).ToList();
                if (line.Has("end")) joints.Add(joints[^1] + line.Vector("end", Vector3.Zero) * flip);
                if (line.Has("bend")) joints.Insert(joints.Count - 1, (joints[^2] + joints[^1]) / 2f + line.Vector("bend", Vector3.Zero) * flip);
                float[] radii = line.Numbers("radius", .1f);
                shape = new Tube(bones, joints.ToArray(), joints.Select((_, i) => SoftMath.Run(radii, i / (float)Math.Max(joints.Count - 1, 1))).ToArray());
                break;
            default: throw line.Error("unknown shape");
        }
        shape.Blend = line.Number("blend", .08f);
        shape.Slot = Palette.Slot(line.Word("colour", "main"));
        shape.Carves = line.Word("style", "") == "carve";
        shape.Only = only;
        shape.Loose = kind == "boulder" || line.Has("loose") || only.Length > 0;
        return shape;
    }

    /// <summary>A path that hugs a round shape, such as a lock of hair: from the direction "on" to the direction "to".</summary>
    private static List<Vector3> Around(RecipeLine line, Vector3 centre, Vector3 flip)
    {
        const int steps = 4;
        Vector3 from = Vector3.Normalize(line.Vector("on", Vector3.UnitY)), to = Vector3.Normalize(line.Vector("to", Vector3.UnitZ));
        float[] distance = line.Numbers("grow", .41f);
        float angle = MathF.Acos(Math.Clamp(Vector3.Dot(from, to), -.999f, .999f));
        return Enumerable.Range(0, steps + 1).Select(i =>
        {
            float t = i / (float)steps;
            var direction = (from * MathF.Sin((1f - t) * angle) + to * MathF.Sin(t * angle)) / MathF.Sin(angle);
            return centre + direction * SoftMath.Run(distance, t) * flip;
        }).ToList();
    }
}
