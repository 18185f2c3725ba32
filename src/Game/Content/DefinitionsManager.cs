namespace Stonewake.Game.Content;

/// <summary>The game's content tables. Managers read them in the callbacks that they give to <see cref="GameContentManager"/>.</summary>
public sealed class DefinitionsManager() : DefinitionTables(World.Current.Log.Error)
{
    private OrderedDictionary<string, string[]> m_kDefinitionFiles = [];
    private readonly Queue<KeyValuePair<string, string[]>> m_kPendingContentRequests = [];
    private Task<DefinitionTables>? m_pCurrentRequestBeingProcessed;
    private Task<DefinitionTables>? reading;

    /// <summary>The tables are there, all of them.</summary>
    public bool IsInitialised => m_kDefinitionFiles.Count > 0 && m_pCurrentRequestBeingProcessed is null && m_kPendingContentRequests.Count == 0;
    protected override bool IsReady => IsInitialised;

    public static DefinitionsManager SharedInstance => SingletonManager.Get<DefinitionsManager>();

    /// <summary>Begins to read the files on another thread, so that nobody waits when the tables are wanted.</summary>
    /// <param name="files">For each category the paths of its files.</param>
    public void Preload(OrderedDictionary<string, string[]> files) => reading = Task.Run(() => LoadDefinitionFiles(files));

    public void Initialise(OrderedDictionary<string, string[]> files)
    {
        m_kDefinitionFiles = files;
        m_kPendingContentRequests.Clear();
        m_pCurrentRequestBeingProcessed = null;
        Take(reading?.Result ?? LoadDefinitionFiles(files));
        reading = null;
    }

    /// <summary>Begins to read one category after another while the game goes on. Each can be looked up as soon as it is there.</summary>
    /// <param name="files">For each category the paths of its files.</param>
    public void Initialise_OnDemand_Internal(OrderedDictionary<string, string[]> files)
    {
        m_kDefinitionFiles = files;
        m_kPendingContentRequests.Clear();
        m_pCurrentRequestBeingProcessed = null;
        foreach (var category in files) m_kPendingContentRequests.Enqueue(category);
    }

    /// <summary>Takes in the category that has been read meanwhile, so that nobody ever sees half a table, and begins the next one.</summary>
    public void Update()
    {
        if (m_pCurrentRequestBeingProcessed is { IsCompleted: false }) return;
        var read = m_pCurrentRequestBeingProcessed;
        m_pCurrentRequestBeingProcessed = m_kPendingContentRequests.TryDequeue(out var next) ? Task.Run(() => LoadDefinitionFiles(new() { [next.Key] = next.Value })) : null;
        if (read is not null) Join(read.Result);
    }

    private static DefinitionTables LoadDefinitionFiles(OrderedDictionary<string, string[]> files)
    {
        var tables = new DefinitionTables(World.Current.Log.Error);
        foreach (var (category, paths) in files)
            foreach (var path in paths)
                if (ContentTexts.Instance.ProcessContentDeltasForFile(path) is { } text) tables.Add(category, path, text);
                else World.Current.Log.Error($"The table {path} is missing.");
        return tables;
    }

    /// <summary>Puts the rows of changed files in the place of the old ones. If one of the files is damaged nothing changes.</summary>
    public bool Reload(IReadOnlyDictionary<string, string> changedTexts)
    {
        if (!IsInitialised) return true;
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

    /// <summary>Out of the first category that has each file.</summary>
    protected override IEnumerable<DefinitionNode>? RowsOf(TableAttribute table)
    {
        (string Category, string Path)[] files = [.. m_kDefinitionFiles.SelectMany(
            static category => category.Value.Select(path => (Category: category.Key, Path: path)))
            .Where(file => table.Covers(Path.GetFileName(file.Path))).DistinctBy(static file => file.Path)];
        return files.Length == 0
            ? null
            : files.SelectMany(file => GetDefinitionsList(file.Category).Where(row => row.Origin.StartsWith(file.Path + ",", StringComparison.Ordinal)));
    }

    /// <summary>What readers throw when a value is not what they expect.</summary>
    public static bool IsDamage(Exception error) => error is FormatException or ArgumentException or OverflowException or IndexOutOfRangeException;

    /// <summary>Finds the rows that cannot be read by trying each of them alone, names them and takes them out of the category.</summary>
    public void LeaveDamagedOut(string category, Action read)
    {
        if (GetDefinitions(category) is not { } table) return;
        DefinitionNode[] rows = [.. table.Values];
        List<DefinitionNode> sound = [];
        foreach (var row in rows)
        {
            table.Clear();
            table.Add(row.sku, row);
            try
            {
                read();
                sound.Add(row);
            }
            catch (Exception error) when (IsDamage(error))
            {
                var place = row.ToString();
                World.Current.Log.Error(
                    $"{(error.Message.StartsWith(place, StringComparison.Ordinal) ? "" : place + ": ")}{error.Message} The row is left out.");
            }
        }
        table.Clear();
        foreach (var row in sound) table.Add(row.sku, row);
    }

    /// <summary>The first category with a file whose path contains the name.</summary>
    public string? GetCategoryForContentFile(string name) => m_kDefinitionFiles.FirstOrDefault(entry => entry.Value.Any(path => path.Contains(name))).Key;
}
