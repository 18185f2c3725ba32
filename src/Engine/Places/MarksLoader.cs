using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Places;

/// <summary>
/// Templates that only mark places. A file with the ending ".marks" holds all those of its folder:
/// "marks NAME ... mirrored NAME ...", then one line for each mark.
/// </summary>
public sealed class MarksLoader : IAssetLoader
{
    private static readonly RecipeWords Words = new("at turn size mirrored", "");

    public Type AssetType => typeof(ObjectTemplate);

    public Asset? Load(AssetStore store, string path)
    {
        var (folder, name) = (store.Folder.Root + Path.GetDirectoryName(path), Path.GetFileName(path));
        if (!Directory.Exists(folder)) return null;
        foreach (var file in Directory.EnumerateFiles(folder, "*.marks"))
        {
            SceneObject? root = null;
            var side = 1;
            foreach (var line in RecipeLine.ReadAll(File.ReadAllText(file), Words, Path.GetFileName(file)))
            {
                if (line.Kind == "marks")
                {
                    if (root is not null) return new ObjectTemplate(root);
                    side = line.Words("mirrored").Contains(name) ? -1 : 1;
                    if (side < 0 || line.Names.Contains(name)) root = SceneObject.Inert(name);
                }
                else if (root is not null)
                {
                    var at = line.Numbers("at", 0, 0);
                    SceneObject.Inert(line.Kind, parent: root).Node.Place(
                        new Vector3(at[0] * side, 0, at[1]), Angles.ToRotation(new Vector3(0, line.Number("turn", 0) * side, 0)),
                        new Vector3(line.Number("size", 1)));
                }
            }
            if (root is not null) return new ObjectTemplate(root);
        }
        return null;
    }
}
