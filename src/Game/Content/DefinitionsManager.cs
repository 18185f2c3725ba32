namespace Stonewake.Game.Content;

/// <summary>The game's content tables. Managers read them in the callbacks that they give to <see cref="GameContentManager"/>.</summary>
public sealed class DefinitionsManager() : DefinitionTables(World.Current.Log.Error)
{
    private OrderedDictionary<string, string[]> m_kDefinitionFiles = [];

    public static DefinitionsManager SharedInstance => SingletonManager.Get<DefinitionsManager>();

    /// <summary>Reads every file into its categories. A file that does not exist is skipped: its feature has no content yet.</summary>
    /// <param name="files">For each category the paths of its files.</param>
    public void Initialise(OrderedDictionary<string, string[]> files)
    {
        m_kDefinitionFiles = files;
        Clear();
        foreach (var (category, paths) in files)
            foreach (var path in paths)
                if (ContentTexts.Instance.Get(path) is { } text) Add(category, path, text);
    }

    /// <summary>Puts the rows of changed files in the place of the old ones. If one of the files is damaged nothing changes.</summary>
    public bool Reload(IReadOnlyDictionary<string, string> changedTexts)
    {
        var staged = new List<(string Category, List<DefinitionNode> Rows)>();
        foreach (var (category, paths) in m_kDefinitionFiles)
        {
            foreach (var path in paths)
            {
                if (!changedTexts.TryGetValue(path, out var text)) continue;
                if (Parse(path, text) is not { } rows) return false;
                staged.Add((category, rows));
            }
        }
        foreach (var (category, rows) in staged)
            foreach (var row in rows) GetDefinitions(category)![row.sku] = row;
        return true;
    }

    /// <summary>The first category with a file whose path contains the name.</summary>
    public string? GetCategoryForContentFile(string name) => m_kDefinitionFiles.FirstOrDefault(entry => entry.Value.Any(path => path.Contains(name))).Key;
}
