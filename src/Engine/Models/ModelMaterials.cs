using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Models;

/// <summary>
/// Materials of models. A piece with colours for other elements or houses names the one it wears between underscores
/// ("Emberling_fire_skin"), so that the game finds the others by changing that name.
/// </summary>
public static class ModelMaterials
{
    private const string Folder = "/Materials/";
    private static readonly string[] SkinKinds = ["smooth", "fur", "scales", "stone", "wood"];
    private static readonly string[] PatternKinds = ["none", "spots", "stripes", "bands", "cracks"];
    private static readonly string[] PupilKinds = ["round", "slit", "bead", "shining"];

    /// <param name="height">Lowest and highest point of the model.</param>
    public static SurfaceMaterial Make(AssetStore store, ModelRecipe recipe, MeshData mesh, Vector2 height)
    {
        var hasEmbers = mesh.Role == MeshRole.Body && mesh.Part.Skin.Has("embers");
        var material = new SurfaceMaterial(store.Load<ShaderProgram>(hasEmbers ? "Shaders/Models/Models Noise Animated" : "Shaders/Models/Models"));
        material.Set("_Height", new Vector4(height, 0, 0));
        if (mesh.Role == MeshRole.Body) SetSkin(material, mesh.Part);
        else SetEyes(material, mesh);
        var look = recipe.Element.Length > 0 ? recipe.Element : "nohouse";
        var role = mesh.Role switch { MeshRole.EyesOpen => "-eyes", MeshRole.EyesClosed => "-lids", _ => "" };
        material.Name = $"{recipe.FileName}_{(mesh.Part.HasVariants ? look + "_" : "")}{(mesh.Part.Name.Length > 0 ? mesh.Part.Name : "skin")}{role}";
        Paint(material, mesh.Part, mesh.Role, look);
        return material;
    }

    /// <summary>The material of a model in another look, by the name that it would have: "FOLDER/Materials/RECIPE_LOOK_PIECE".</summary>
    public static SurfaceMaterial? Variant(AssetStore store, string path)
    {
        var folderEnd = path.LastIndexOf(Folder, StringComparison.Ordinal);
        if (folderEnd < 0 || path[(folderEnd + Folder.Length)..].Split('_') is not { Length: > 2 } words) return null;
        var (piece, look) = (words[^1], words[^2]);
        var model = path[..(folderEnd + 1)] + string.Join('_', words[..^2]);
        if (ModelRecipe.Load(store.Folder, model) is not { } recipe || store.Load<ObjectTemplate>(model) is not { } template) return null;
        var part = recipe.Parts.Find(part => part.HasVariants && piece.Split('-')[0] == (part.Name.Length > 0 ? part.Name : "skin"));
        var known = template.Root.GetAllBelow<SkinnedMeshView>()
            .Select(view => view.SharedMaterial!)
            .FirstOrDefault(material => material.Name.EndsWith('_' + piece, StringComparison.Ordinal));
        if (part is null || known == null) return null;
        var painted = known.Copy();
        Paint(painted, part, piece.Contains('-') ? MeshRole.EyesOpen : MeshRole.Body, look);
        return painted;
    }

    private static void Paint(SurfaceMaterial material, RecipePart part, MeshRole role, string look)
    {
        var palette = part.PaletteFor(look);
        for (var slot = 0; slot < 6; slot++) material.Set($"_MaskColor{slot + 1}", palette[slot]);
        // The colour that players choose for the eyes is that of the iris.
        if (role != MeshRole.Body) material.Set("_MaskColor1", palette[Palette.Slot(part.Lines.Find(line => line.Kind == "eyes")!.Word("iris", "accent"))]);
        material.Look = look;
    }

    private static void SetSkin(SurfaceMaterial material, RecipePart part)
    {
        var skin = part.Skin;
        material.Set("_Skin", new Vector4(Kind(SkinKinds, skin), skin.Number("amount", 1), skin.Number("gloss", .15f), skin.Number("soft", .004f)));
        material.Set("_Ragged", skin.Number("ragged", skin.Name == "fur" ? .035f : 0));
        if (skin.Has("embers")) material.Set("_Embers", skin.Number("embers", 0));
        if (part.Pattern is not { } pattern) return;
        material.Set("_Pattern",
            new Vector4(Kind(PatternKinds, pattern), pattern.Number("scale", 5),
                pattern.Number("amount", .3f), Palette.Slot(pattern.Word("colour", "second"))));
        material.Set("_PatternOver", Palette.Slot(pattern.Word("over", "main")));
    }

    private static void SetEyes(SurfaceMaterial material, MeshData mesh)
    {
        var line = mesh.First;
        material.SetKeyword("EYES", true);
        var pupil = Array.IndexOf(PupilKinds, line.Word("pupil", "round"));
        material.Set("_Eye", new Vector4(pupil, line.Number("lid", 0), line.Number("slant", 0), mesh.Role == MeshRole.EyesClosed ? 1 : 0));
    }

    private static int Kind(string[] kinds, RecipeLine line) =>
        Array.IndexOf(kinds, line.Name) is >= 0 and var kind ? kind : throw line.Error($"there is no '{line.Name}'");
}
