using Stonewake.Engine.Assets;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Places;

/// <summary>All props by name. A prop is a list of shapes between one "prop" line and the next.</summary>
public sealed class PropBook : Asset
{
    public const string Folder = "Scene/Props";

    private readonly Dictionary<string, List<RecipeLine>> props = new(StringComparer.Ordinal);

    public PropBook(AssetFolder assets)
    {
        foreach (var file in Directory.EnumerateFiles(assets.Root + Folder, "*.props").Order(StringComparer.Ordinal))
        {
            List<RecipeLine>? shapes = null;
            foreach (var line in PlaceWords.Read(File.ReadAllText(file), Path.GetFileName(file)))
                switch (line.Kind)
                {
                    case "paint": Paints.Read(line); break;
                    case "prop": props[line.Name] = shapes = []; break;
                    default: (shapes ?? throw line.Error("a shape before the first prop")).Add(line); break;
                }
        }
    }

    /// <summary>Paints that props use where a place names none of its own.</summary>
    public Paints Paints { get; } = new();

    public IEnumerable<string> PropNames => props.Keys;

    public IReadOnlyList<RecipeLine> this[string name] =>
        props.TryGetValue(name, out var shapes) ? shapes : throw new FormatException($"no prop is called '{name}'");

    public bool Has(string name) => props.ContainsKey(name);

    public Prop Build(string name, Paints paints, int seed = 1) => new PropBuilder(this, paints, seed).Build(name);
}

/// <summary>The words that recipes of places, props and effects are written in.</summary>
public static class PlaceWords
{
    private static readonly RecipeWords Words = new(
        """
        at to on as for size radius turn colour top glow sway count ring arc seed sides profile bend aim length width spread sink swap power bumps
        leaves look allies enemies from height style shade sky rim burst rate speed life alpha gravity drag noise spin stretch swirl light lift
        grow strength keep path turns patch trim level ripple range amount box ball drift push
        """,
        flags: "flat even back", named: "paint prop use place scatter ridge water ground stage emit solid");

    public static List<RecipeLine> Read(string text, string file) => RecipeLine.ReadAll(text, Words, file);
}

public sealed class PropBookLoader : IAssetLoader
{
    public Type AssetType => typeof(PropBook);
    public Asset? Load(AssetStore store, string path) => path == PropBook.Folder ? new PropBook(store.Folder) : null;
}
