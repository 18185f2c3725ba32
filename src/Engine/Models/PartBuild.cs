using Stonewake.Engine.Animation;
using Stonewake.Engine.Models.Soft;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Models;

/// <summary>One part of a recipe on its way to meshes: its soft shapes, and the meshes that its lines ask for.</summary>
public sealed class PartBuild
{
    private readonly string name;
    private readonly int boneCount;
    private readonly List<SoftShape> shapes = new(), paints = new();
    private readonly List<MeshData> meshes = new();

    public RecipePart Part { get; }
    public IEnumerable<MeshData> Meshes => meshes.Where(mesh => !mesh.IsEmpty);

    /// <summary>The soft body that grew together.</summary>
    public BodyField Fused => FieldOf(shapes.Where(shape => !shape.Loose));

    /// <summary>Shapes such as the stones of a golem, each a piece of its own so that it never stretches.</summary>
    public IEnumerable<(SoftShape Shape, BodyField Field)> Loose => shapes.Where(shape => shape.Loose).Select(shape => (shape, FieldOf([shape])));

    /// <summary>What is shown for every element, house and mood.</summary>
    public IEnumerable<SoftShape> Lasting => shapes.Where(shape => shape.Only.Length == 0);

    /// <summary>The skin onto which crisp parts are set.</summary>
    public BodyField Skin { get; }

    public PartBuild(RecipePart part, string recipeName, Skeleton skeleton)
    {
        Part = part;
        name = part.Name == "" ? recipeName : part.Name;
        boneCount = skeleton.Bones.Count;
        var reader = new SoftShapeReader(skeleton);
        foreach (var line in part.Lines)
        {
            if (line.Kind == "paint") reader.Read(line, line.Names[0], line.Names.Skip(1), paints);
            else if (SoftShapeReader.Reads(line.Kind) && !SoftShapeReader.LiesOnSkin(line)) reader.Read(line, line.Kind, line.Names, shapes);
        }
        Skin = FieldOf(Lasting);
        // Buttons and badges, which need a skin to lie on.
        foreach (var line in part.Lines.Where(SoftShapeReader.LiesOnSkin)) reader.Read(line, line.Kind, line.Names, shapes, Skin);
    }

    /// <summary>The mesh for a role and for what it is shown, made when it is first asked for.</summary>
    public MeshData Mesh(RecipeLine line, MeshRole role, string[] only)
    {
        string ending = role switch { MeshRole.EyesOpen => "eyeopen_", MeshRole.EyesClosed => "eyeclose_", _ => only.Length == 0 ? "skin" : "" };
        string full = $"{name}_{string.Concat(only.Select(word => word + "_"))}{ending}";
        var mesh = meshes.Find(known => known.Name == full);
        if (mesh == null) meshes.Add(mesh = new MeshData(full, role, Part, only, line));
        return mesh;
    }

    private BodyField FieldOf(IEnumerable<SoftShape> some) => new(some.ToList(), paints, boneCount);
}
