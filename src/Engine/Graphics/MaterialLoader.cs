/*
 * Builds a material by applying the lines of its file from top to bottom, fetching shaders and
 * pictures through the same store. Without such a file the path is handed to ModelMaterials. A
 * missing shader or picture, or an unknown word, throws an error made by its line, so no half-read
 * material is returned.
 */
using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Models;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Graphics;

/// <summary>
/// Reads a material from text, in the words of a shader: "shader NAME", "value",
/// "texture NAME PATH", "keyword". Models know the materials of their other looks.
/// </summary>
public sealed class MaterialLoader : IAssetLoader
{
    private const string Ending = ".material";
    private static readonly RecipeWords Words = new("", "");

    public Type AssetType => typeof(SurfaceMaterial);

    public Asset? Load(AssetStore store, string path)
    {
        if (store.Folder.FileOf(path, Ending) is not { } file) return ModelMaterials.Variant(store, path);
        var material = new SurfaceMaterial();
        foreach (var line in RecipeLine.ReadAll(File.ReadAllText(file), Words, path + Ending))
            switch (line.Kind)
            {
                case "shader":
                    // The names are joined again because a shader's name may hold spaces.
                    material.Shader = store.Load<ShaderProgram>("Shaders/" + string.Join(' ', line.Names)) ?? throw line.Error("there is no such shader");
                    break;
                case "keyword": material.SetKeyword(line.Name, true); break;
                case "texture": material.Set(line.Name, store.Load<Texture>(line.Names[1]) ?? throw line.Error("there is no such picture")); break;
                case "value":
                    var value = Vector4.Zero;
                    // The numbers begin at the second name. Parts that are not given stay 0, and a
                    // fifth number would throw, as the vector has four.
                    for (var i = 1; i < line.Names.Length; i++) value[i - 1] = line.Parse(line.Names[i]);
                    material.Set(line.Name, value);
                    break;
                default: throw line.Error("unknown line");
            }
        return material;
    }
}
