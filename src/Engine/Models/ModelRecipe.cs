using Stonewake.Engine.Assets;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Models;

/// <summary>A creature, a person or a piece of one as written in a text file.</summary>
public sealed class ModelRecipe
{
    public const string FileEnding = ".creature";
    private const string PartEnding = ".part";      // only of use to others

    private static readonly RecipeWords Words = new(
        """
        at on size radius blend turn colour tip aim bend length width thick count to round seed iris only sides face curve lid slant pupil
        style sink scale amount spread axis gloss soft end grow jitter edge curl over ragged embers
        """,
        flags: "pair single loose", plain: "name palette variant without extends");

    private readonly AssetFolder assets;

    private ModelRecipe(AssetFolder assets, string path) => (this.assets, FileName) = (assets, Path.GetFileName(path));

    public string FileName { get; }
    public string Name { get; private set; } = "";
    public string Plan { get; private set; } = "biped";
    public string Element { get; private set; } = "";
    public List<RecipeLine> Bones { get; } = [];

    /// <summary>The body itself, which has no name, then the named parts, each a piece of its own.</summary>
    public List<RecipePart> Parts { get; } = [new("")];

    /// <summary>What a piece lies on although it does not belong to it, such as the head below a hat.</summary>
    public ModelRecipe? Worn { get; private set; }

    /// <summary>None if there is no such recipe.</summary>
    public static ModelRecipe? Load(AssetFolder assets, string path)
    {
        if (assets.FileOf(path, FileEnding) is not { } file) return null;
        var recipe = new ModelRecipe(assets, path);
        recipe.Read(file, path);
        return recipe;
    }

    private void Read(string file, string path)
    {
        var part = Parts[0];
        foreach (var line in RecipeLine.ReadAll(File.ReadAllText(file), Words, Path.GetRelativePath(assets.Root, file)))
        {
            switch (line.Kind)
            {
                case "extends":
                    foreach (var other in line.Names) Extend(line, other, path);
                    break;
                case "wears":
                    Worn = new ModelRecipe(assets, path);
                    Worn.Extend(line, line.Name, path);
                    break;
                case "part": part = Open(line.Name); break;
                case "without": part.Lines.RemoveAll(known => line.Names.Contains(known.Kind) || line.Names.Contains("all")); break;
                case "name": Name = string.Join(' ', line.Names); break;
                case "plan": Plan = line.Name; break;
                case "element": Element = line.Name; break;
                case "bone": Bones.Add(line); break;
                default: part.Add(line); break;
            }
        }
    }

    private void Extend(RecipeLine line, string name, string path)
    {
        var other = Other(name, path);
        Read(assets.FileOf(other, FileEnding, PartEnding) ?? throw line.Error($"there is no recipe '{name}'"), other);
    }

    /// <summary>A bare name is a recipe in the same folder, all others are paths below "Scene".</summary>
    private static string Other(string name, string path) => name.Contains('/') ? "Scene/" + name : Path.Combine(Path.GetDirectoryName(path)!, name);

    /// <summary>A part that is named again goes on, so a recipe can change what it took over from another.</summary>
    private RecipePart Open(string name)
    {
        var part = Parts.Find(known => known.Name == name);
        if (part is null) Parts.Add(part = new RecipePart(name, Parts[0]));
        return part;
    }
}
