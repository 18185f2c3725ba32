namespace Stonewake.Game.Battle.Scenes;

/// <summary>Colours of the level names, by the path that a level belongs to.</summary>
public sealed class ColorPathManager
{
    [Table("pathColorDefinitions")]
    private sealed record PathColour(string Path, string Color);

    private static readonly Colour Unknown = Colour.FromBytes(0x22, 0x22, 0x22);

    private ContentData<Dictionary<string, Colour>> colours = null!;

    public static ColorPathManager Instance => SingletonManager.Get<ColorPathManager>();

    public void addContentCategories() => colours = GameContentManager.Instance.addContent<Dictionary<string, Colour>>(Fill, "Content/pathColorDefinitions");

    public Colour getPathColor(string path) => colours.Data.GetValueOrDefault(path, Unknown);

    private static void Fill(string category, ref Dictionary<string, Colour> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<PathColour>(category))
            if (Colour.TryParse(row.Color, out var colour)) content[row.Path] = colour;
    }
}
