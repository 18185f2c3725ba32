/*
 * Builds a ShaderProgram from a recipe under "Shaders/". Load flattens the recipe with Lines,
 * which puts the lines of an extended shader where its "extends" line stood, then fetches both
 * stage texts through Source and applies the lines in order. For stages, blend mode and values a
 * later line overrides an earlier one; textures, matrices, keywords and defines add up instead.
 */
using System.Numerics;
using System.Text;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Graphics;

/// <summary>
/// Reads what a shader offers to materials and the texts of its stages, which lie in "Shaders/Source".
/// "extends" takes over another shader; "value" lists a name and up to four numbers.
/// </summary>
public sealed class ShaderLoader : IAssetLoader
{
    private const string Folder = "Shaders/", Sources = "Shaders/Source/", Ending = ".shader";
    private static readonly RecipeWords Words = new("", "");

    public Type AssetType => typeof(ShaderProgram);

    public Asset? Load(AssetStore store, string path)
    {
        // Null only says that this path names no shader file; a shader that is found but malformed
        // throws.
        if (!path.StartsWith(Folder, StringComparison.Ordinal) || store.Folder.FileOf(path, Ending) is null) return null;
        var lines = Lines(store.Folder, path).ToList();
        // Searching from the end lets a stage named after "extends" replace the inherited one.
        string Stage(string kind) =>
            Source(store.Folder, lines.FindLast(line => line.Kind == kind)?.Name ?? throw new FormatException($"the shader has no {kind} stage"));
        var shader = new ShaderProgram(Stage("vertex"), Stage("fragment")) { Name = "Stonewake/" + path[Folder.Length..] };
        foreach (var line in lines)
            switch (line.Kind)
            {
                case "vertex" or "fragment": break;
                case "blend": shader.Blend = Enum.Parse<BlendMode>(line.Name, ignoreCase: true); break;
                case "define": shader.Defines.Add(line.Name); break;
                case "keyword": shader.Keywords.UnionWith(line.Names); break;
                case "texture": shader.Textures.UnionWith(line.Names); break;
                case "matrix": shader.Matrices.UnionWith(line.Names); break;
                case "value":
                    var value = Vector4.Zero;
                    // Names[0] is the value's own name, so "value tint 1 0.5" gives (1, 0.5, 0,
                    // 0). A fifth number is outside the vector and throws.
                    for (var i = 1; i < line.Names.Length; i++) value[i - 1] = line.Parse(line.Names[i]);
                    shader.Values[line.Name] = value;
                    break;
                default: throw line.Error("unknown line");
            }
        return shader;
    }

    private static IEnumerable<RecipeLine> Lines(AssetFolder assets, string path)
    {
        var file = assets.FileOf(path, Ending) ?? throw new FormatException($"there is no shader '{path}'");
        foreach (var line in RecipeLine.ReadAll(File.ReadAllText(file), Words, path + Ending))
            if (line.Kind != "extends") yield return line;
            else
                foreach (var taken in Lines(assets, Folder + string.Join(' ', line.Names))) yield return taken;
    }

    /// <summary>Lines that begin with "#include" are replaced by the file they name.</summary>
    private static string Source(AssetFolder assets, string name)
    {
        const string include = "#include ";
        var text = new StringBuilder();
        // Included names count from the source folder, not from the including file, and included
        // texts may include others. Their lines bring their own line breaks, so the one added here
        // leaves a blank line after them.
        foreach (var line in File.ReadLines(assets.FileOf(Sources + name, "") ?? throw new FormatException($"there is no shader text '{name}'")))
            text.Append(line.StartsWith(include, StringComparison.Ordinal) ? Source(assets, line[include.Length..].Trim()) : line).Append('\n');
        return text.ToString();
    }
}
