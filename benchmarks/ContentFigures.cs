namespace Stonewake.Benchmarks;

internal static class ContentFigures
{
    public static IEnumerable<Figure> All => [new("loading all content tables", "ms", Load)];

    private static double Load()
    {
        var folder = Path.Combine(AssetFolder.Find().Root, "Content");
        return Figure.Milliseconds(1, () => DefinitionTables.ReadFolder(folder));
    }
}
