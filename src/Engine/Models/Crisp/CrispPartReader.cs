using System.Numerics;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Models.Soft;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Models.Crisp;

/// <summary>Reads the lines of parts with hard edges and sets them onto the body.</summary>
public sealed class CrispPartReader(Skeleton skeleton, BodyField field)
{
    private static readonly Vector3 Mirror = new(-1, 1, 1);

    public void Read(RecipeLine line, MeshData mesh)
    {
        ForBothSides(line, mirrored =>
        {
            switch (line.Kind)
            {
                case "fan": Row(line, mesh, mirrored, Outline(line), line.Names.Skip(1), (int)line.Number("count", 5)); break;
                case "ring": Ring(line, mesh, mirrored); break;
                case "web": ReadWeb(line, mesh, mirrored); break;
                case "hoop": ReadHoop(line, mesh, mirrored); break;
                case "mouth": Mouth(line, mesh); break;
                case "line": DrawnLine(line, mesh, mirrored); break;
                case "cloth": ReadCloth(line, mesh, mirrored); break;
                case var word when BladeOutline.Named(word) is { } outline: Row(line, mesh, mirrored, outline, line.Names, 1); break;
                default: throw line.Error("unknown part");
            }
        });
    }

    public void Eyes(RecipeLine line, MeshData mesh)
    {
        int bone = skeleton.Index(line.Names[0]);
        Vector3 middle = skeleton.Bones[bone].Position, offset = line.Vector("at", Vector3.Zero);
        var aim = line.Vector("on", new(.4f, .1f, 1f));
        float[] size = line.Numbers("size", .13f, .15f);
        var disc = new Vector2(size[0], size.Length > 1 ? size[1] : size[0]);
        float bulge = line.Number("thick", .3f), roll = line.Number("turn", 0f);
        Face.Eye(mesh, field, middle + offset, aim, disc, bulge, 1f, roll);
        if (!line.Has("single")) Face.Eye(mesh, field, middle + offset * Mirror, aim * Mirror, disc, bulge, -1f, roll);
    }

    private static void ForBothSides(RecipeLine line, Action<bool> build)
    {
        build(false);
        bool twin = line.Has("pair") || line.Names.Any(name => name.EndsWith("_l", StringComparison.Ordinal));
        if (twin && !line.Has("single")) build(true);
    }

    private int[] Bones(IEnumerable<string> names, bool mirrored) =>
        names.Select(name => skeleton.Index(mirrored ? Skeleton.MirrorName(name) : name)).ToArray();

    /// <summary>A row of blades whose place, aim, length and width run from a first to a last value.</summary>
    private void Row(RecipeLine line, MeshData mesh, bool mirrored, BladeOutline outline, IEnumerable<string> boneNames, int count)
    {
        int[] bones = Bones(boneNames, mirrored);
        var flip = mirrored ? Mirror : Vector3.One;
        float[] length = line.Numbers("length", .3f), width = line.Numbers("width", line.Numbers("radius", .07f));
        for (int i = 0; i < count; i++)
        {
            float along = count == 1 ? 0f : i / (float)(count - 1);
            (var root, var outward) = Place(line, bones[0], along, flip);
            var aim = line.Has("aim") ? line.Vector("aim", Vector3.UnitY) * flip : outward;
            if (line.Has("to")) aim = Vector3.Lerp(Vector3.Normalize(aim), Vector3.Normalize(line.Vector("to", aim) * flip), along);
            BladeFrom(line, outline, root, aim, flip, SoftMath.Run(length, along), SoftMath.Run(width, along)).Build(mesh, bones, field);
        }
    }

    /// <summary>Blades around an axis: petals, manes, collars, crowns.</summary>
    private void Ring(RecipeLine line, MeshData mesh, bool mirrored)
    {
        var flip = mirrored ? Mirror : Vector3.One;
        int[] bones = Bones(line.Names.Skip(1), mirrored);
        int count = (int)line.Number("count", 8);
        Vector3 axis = Vector3.Normalize(line.Vector("axis", Vector3.UnitY) * flip);
        Vector3 first = Vector3.Normalize(Vector3.Cross(axis, MathF.Abs(axis.X) > .9f ? Vector3.UnitY : Vector3.UnitX));
        Vector3 second = Vector3.Cross(axis, first);
        float spread = line.Number("spread", 60f) * MathF.PI / 180, radius = line.Number("grow", 0f), jitter = line.Number("jitter", 0f);
        float[] length = line.Numbers("length", .3f), width = line.Numbers("width", .1f);
        var middle = Place(line, bones[0], 0f, flip).Root;
        for (int i = 0; i < count; i++)
        {
            float angle = MathF.Tau * (i + .5f) / count;
            var outward = first * MathF.Cos(angle) + second * MathF.Sin(angle);
            var aim = axis * MathF.Cos(spread) + outward * MathF.Sin(spread);
            float size = 1f + jitter * MathF.Sin(i * 2.4f);
            var blade = BladeFrom(line, Outline(line), middle + outward * radius, aim, flip, length[i % length.Length] * size, width[i % width.Length]);
            float[] bend = line.Numbers("bend", 0f);     // one number bends along the axis
            (blade with { Face = axis, Bend = bend.Length == 1 ? axis * bend[0] : blade.Bend }).Build(mesh, bones, field);
        }
    }

    private static BladeOutline Outline(RecipeLine line) =>
        BladeOutline.Named(line.Names[0]) ?? throw line.Error($"there is no outline \"{line.Names[0]}\"");

    private static Blade BladeFrom(RecipeLine line, BladeOutline outline, Vector3 root, Vector3 aim, Vector3 flip, float length, float width) => new()
    {
        Outline = outline,
        Base = root,
        Aim = aim,
        Bend = line.Numbers("bend", 0f).Length >= 3 ? line.Vector("bend", Vector3.Zero) * flip : Vector3.Zero,
        Face = line.Vector("face", Vector3.UnitZ) * flip,
        Curl = line.Number("curl", 0f),
        Length = length,
        Width = width,
        Thick = line.Number("thick", outline.Depth > 0 ? width * outline.Depth : .03f),
        Sides = (int)line.Number("sides", width > .2f ? outline.BroadSides : outline.Sides),
        Slot = Palette.Slot(line.Word("colour", "accent")),
        FollowsSkin = line.Has("on"),
        TipSlot = line.Has("tip") ? Palette.Slot(line.Word("tip", "glow")) : -1,
        TipStart = line.Number("edge", .6f),
    };

    private void ReadWeb(RecipeLine line, MeshData mesh, bool mirrored)
    {
        var flip = mirrored ? Mirror : Vector3.One;
        int[] bones = Bones(line.Names, mirrored);
        float[] length = line.Numbers("length", .8f, .5f);
        new Web
        {
            Base = Place(line, bones[0], 0f, flip).Root,
            From = line.Vector("aim", Vector3.UnitY) * flip,
            To = line.Vector("to", Vector3.UnitX) * flip,
            Bend = line.Vector("bend", Vector3.Zero) * flip,
            FirstLength = length[0],
            LastLength = length[^1],
            Fingers = (int)line.Number("count", 4),
            Scallop = line.Number("curve", .2f),
            Thick = line.Number("thick", .025f),
            Slot = Palette.Slot(line.Word("colour", "second")),
            FingerSlot = Palette.Slot(line.Word("tip", "main")),
        }.Build(mesh, bones, field);
    }

    private void ReadHoop(RecipeLine line, MeshData mesh, bool mirrored)
    {
        var flip = mirrored ? Mirror : Vector3.One;
        int bone = Bones(line.Names, mirrored)[0];
        var middle = Place(line, bone, 0f, flip).Root;
        Hoop.Build(mesh, bone, middle, line.Vector("axis", Vector3.UnitY) * flip, line.Number("radius", .25f),
            line.Number("thick", .03f), Palette.Slot(line.Word("colour", "glow")));
    }

    private void Mouth(RecipeLine line, MeshData mesh)
    {
        int bone = skeleton.Index(line.Names[0]);
        var centre = skeleton.Bones[bone].Position + line.Vector("at", Vector3.Zero);
        float width = line.Number("width", .2f), curve = line.Number("curve", .04f);
        string style = line.Word("style", "smile");
        int slot = Palette.Slot(line.Word("colour", style == "open" ? "accent" : "dark"));
        if (style == "open") Face.OpenMouth(mesh, field, centre, width, curve, slot);
        else Face.Line(mesh, field, centre, width, curve, line.Number("thick", .012f), style, slot);
    }

    private void DrawnLine(RecipeLine line, MeshData mesh, bool mirrored)
    {
        var flip = mirrored ? Mirror : Vector3.One;
        var centre = skeleton.Bones[Bones(line.Names, mirrored)[0]].Position + line.Vector("at", Vector3.Zero) * flip;
        Face.Line(mesh, field, centre, line.Number("width", .12f), line.Number("curve", 0f), line.Number("thick", .02f),
            "smile", Palette.Slot(line.Word("colour", "main")), line.Number("turn", 0f) * flip.X);
    }

    private void ReadCloth(RecipeLine line, MeshData mesh, bool mirrored)
    {
        var flip = mirrored ? Mirror : Vector3.One;
        int[] bones = Bones(line.Names, mirrored);
        new Cloth
        {
            Top = Place(line, bones[0], 0f, flip).Root,
            Axis = Vector3.Normalize(line.Vector("axis", -Vector3.UnitY) * flip),
            Front = line.Vector("face", Vector3.UnitZ) * flip,
            Bend = line.Vector("bend", Vector3.Zero) * flip,
            Length = line.Number("length", .4f),
            Radii = line.Numbers("radius", .2f, .3f),
            Depth = line.Number("size", 1f),
            Covered = line.Number("amount", 1f),
            Folds = (int)line.Number("count", 0f),
            FoldDepth = line.Number("curve", .06f),
            Thick = line.Number("thick", .02f),
            Slot = Palette.Slot(line.Word("colour", "second")),
            TrimSlot = Palette.Slot(line.Word("tip", line.Word("colour", "second"))),
            TrimStart = line.Number("edge", .88f),
        }.Build(mesh, bones, field);
    }

    /// <summary>"on" names a direction from the bone and finds the skin there; "at" is an exact offset.</summary>
    private (Vector3 Root, Vector3 Outward) Place(RecipeLine line, int bone, float along, Vector3 flip)
    {
        var centre = skeleton.Bones[bone].Position;
        var offset = line.Vector("at", Vector3.Zero);
        if (!line.Has("on"))
        {
            if (line.Has("end")) offset = Vector3.Lerp(offset, line.Vector("end", offset), along);
            return (centre + offset * flip, Vector3.UnitY);
        }
        Vector3 direction = Vector3.Normalize(line.Vector("on", Vector3.UnitY));
        if (line.Has("end")) direction = Vector3.Lerp(direction, Vector3.Normalize(line.Vector("end", direction)), along);
        Vector3 skin = field.SkinPoint(centre + offset * flip, direction * flip), normal = field.Normal(skin);
        return (skin - normal * line.Number("sink", .03f), normal);
    }
}
