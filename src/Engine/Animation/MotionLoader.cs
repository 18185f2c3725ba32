using Stonewake.Engine.Assets;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Animation;

/// <summary>
/// Reads clips that move any fields from files with the ending ".motion": "length SECONDS [loop]", then "PATH:Component.Member.part" with a curve.
/// Example: <c>Model/Armature/Bone:Node.LocalPosition.z keys 0 0 1 10</c>
/// </summary>
public sealed class MotionLoader : IAssetLoader
{
    private static readonly RecipeWords Words = new("", "");

    public Type AssetType => typeof(Clip);

    public Asset? Load(AssetStore store, string path)
    {
        if (store.Folder.FileOf(path, ".motion") is not { } file) return null;
        var clip = new FieldClip();
        foreach (var line in RecipeLine.ReadAll(File.ReadAllText(file), Words, path))
        {
            if (line.Kind == "length") (clip.Length, clip.Loops) = (line.Parse(line.Name), line.Names.Contains("loop"));
            else clip.Add(line.Kind, Curve.Read(line.Names, line.Parse));
        }
        return clip;
    }
}
