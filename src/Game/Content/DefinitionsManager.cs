namespace Stonewake.Game.Content;

/// <summary>The game's content tables. Managers read them in the callbacks that they give to <see cref="GameContentManager"/>.</summary>
public sealed class DefinitionsManager() : DefinitionTables(World.Current.Log.Error)
{
    private OrderedDictionary<string, string[]> m_kDefinitionFiles = [];

    public static DefinitionsManager SharedInstance => SingletonManager.Get<DefinitionsManager>();

    /// <param name="files">For each category the paths of its files.</param>
    public void Initialise(OrderedDictionary<string, string[]> files)
    {
        var texts = files.Values.SelectMany(paths => paths).Distinct()
            .ToDictionary(path => path, path => World.Current.Assets.LoadText(path));
        InitializeWithContent(files, texts);
    }

    /// <summary>From texts that are at hand. A file without a text is skipped: its feature has no content yet.</summary>
    public void InitializeWithContent(OrderedDictionary<string, string[]> files, IReadOnlyDictionary<string, string?> texts)
    {
        m_kDefinitionFiles = files;
        Clear();
        foreach (var (category, paths) in files)
            foreach (var path in paths)
                if (texts.GetValueOrDefault(path) is { } text) Add(category, path, text);
    }

    /// <summary>The first category with a file whose path contains the name.</summary>
    public string? GetCategoryForContentFile(string name) => m_kDefinitionFiles.FirstOrDefault(entry => entry.Value.Any(path => path.Contains(name))).Key;
}
