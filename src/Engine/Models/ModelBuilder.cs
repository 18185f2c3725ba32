using Stonewake.Engine.Animation;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Models.Crisp;
using Stonewake.Engine.Models.Soft;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Models;

/// <summary>A finished model: meshes, skeleton and clips. x is the creature's left, y up, z forward.</summary>
public sealed record BuiltModel(ModelRecipe Recipe, Skeleton Skeleton, List<Clip> Clips, List<MeshData> Meshes);

/// <summary>Builds a model from its recipe: soft shapes become the body, crisp parts are set onto its skin.</summary>
/// <param name="shelf">Where meshes wait for the next start.</param>
public sealed class ModelBuilder(AssetFolder assets, bool coarse = false, WorkShelf? shelf = null)
{
    // Of the grid that the body is cut from; creatures are about two units tall.
    private const float FineCell = .036f, CoarseCell = .12f;
    private const float StoneCoarseness = 1.45f;    // flat faces need fewer triangles
    private const string Plans = "Scene/Plans/";

    public BuiltModel Build(ModelRecipe recipe)
    {
        var plan = Text(recipe.Plan + ".bones");
        var skeleton = Skeleton.Read(plan, recipe.Plan + ".bones", recipe.Bones);
        var clips = new BoneClipReader(skeleton);
        clips.Read(Text("common.clips"), "common.clips");
        clips.Read(Text(recipe.Plan + ".clips"), recipe.Plan + ".clips");

        var source = shelf is null
            ? ""
            : string.Join('\n',
            [
                coarse, plan, .. recipe.Bones, recipe.Name, .. recipe.Parts.SelectMany(Source), "wears", .. (recipe.Worn?.Parts ?? []).SelectMany(Source)
            ]);
        if (shelf?.Find(source) is { } kept) return new BuiltModel(recipe, skeleton, clips.Finish(), MeshFile.Read(kept, recipe.Parts));

        var name = recipe.Name.Replace(" ", "").ToLowerInvariant();
        var shown = recipe.Parts.Where(part => part.Lines.Count > 0).Select(part => new PartBuild(part, name, skeleton)).ToList();
        var below = (recipe.Worn?.Parts ?? [])
            .Where(worn => worn.Lines.Count > 0 && shown.All(part => part.Part.Name != worn.Name))
            .Select(part => new PartBuild(part, name, skeleton));
        var parts = shown.Concat(below).ToList();

        // What is held in a hand neither throws soft shadows on the rest nor takes any.
        var whole = new BodyField(parts.Where(part => !part.Part.IsHeld).SelectMany(part => part.Lasting).ToList(), [], skeleton.Bones.Count);
        foreach (var part in shown) Build(part, parts, whole, skeleton);
        var meshes = shown.SelectMany(part => part.Meshes).ToList();
        shelf?.Keep(source, MeshFile.Write(meshes, recipe.Parts));
        return new BuiltModel(recipe, skeleton, clips.Finish(), meshes);
    }

    /// <summary>All that the shape of a part comes from.</summary>
    private static IEnumerable<object> Source(RecipePart part) => [part.Name, part.Skin, .. part.Lines];

    private void Build(PartBuild part, List<PartBuild> parts, BodyField whole, Skeleton skeleton)
    {
        var first = part.Part.Lines[0];
        var around = part.Part.IsHeld ? part.Skin : whole;
        SkinPiece(part.Mesh(first, MeshRole.Body, []), part.Fused, around);
        foreach (var (shape, field) in part.Loose) SkinPiece(part.Mesh(first, MeshRole.Body, shape.Only), field, around);

        foreach (var line in part.Part.Lines)
        {
            if (line.Kind == "paint" || SoftShapeReader.Reads(line.Kind)) continue;
            var skin = line.Has("over") ? Other(line, parts).Skin : part.Skin;
            var reader = new CrispPartReader(skeleton, skin.IsEmpty ? whole : skin);    // a part without a soft body sits on the others
            var only = line.Words("only");
            try
            {
                if (line.Kind == "eyes")
                {
                    reader.Eyes(line, part.Mesh(line, MeshRole.EyesOpen, only));
                    reader.Eyes(line, part.Mesh(line, MeshRole.EyesClosed, only));
                }
                else reader.Read(line, part.Mesh(line, MeshRole.Body, only));
            }
            catch (FormatException error) when (error is not RecipeException) { throw line.Error(error.Message); }
        }
    }

    private static PartBuild Other(RecipeLine line, List<PartBuild> parts) =>
        parts.Find(other => other.Part.Name == line.Word("over", "")) ?? throw line.Error("there is no such part to lie on");

    private void SkinPiece(MeshData mesh, BodyField field, BodyField whole)
    {
        if (field.IsEmpty) return;
        var cell = coarse ? CoarseCell : FineCell;
        var (points, triangles) = SurfaceMesher.Build(field, field.IsStone ? cell * StoneCoarseness : cell);
        var vertices = new SkinVertex[points.Length];
        Parallel.For(0, points.Length, QuietThread.Pieces, () => (Weights: new float[field.BoneCount], Marks: new float[6]), (i, _, scratch) =>
        {
            var vertex = SkinVertex.Blank;
            vertex.Position = points[i];
            vertex.Normal = field.Normal(points[i]);
            vertex.Openness = whole.Openness(points[i], vertex.Normal);
            field.Marks(points[i], scratch.Marks);
            for (var slot = 1; slot < 6; slot++) vertex.Paint(slot, scratch.Marks[slot]);
            field.Weights(points[i], scratch.Weights);
            SkinWeights.Apply(scratch.Weights, ref vertex);
            vertices[i] = vertex;
            return scratch;
        }, _ => { });
        mesh.Append(vertices, triangles);
    }

    private string Text(string plan) =>
        assets.FileOf(Plans + plan, "") is { } file ? File.ReadAllText(file) : throw new FormatException($"there is no body plan '{plan}'");
}
