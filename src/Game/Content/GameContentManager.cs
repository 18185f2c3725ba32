using System.Security.Cryptography;

namespace Stonewake.Game.Content;

/// <summary>Knows which manager reads which content files. The files are parsed once; each manager's content is built when
/// it is first read.</summary>
public sealed class GameContentManager
{
    private readonly List<IContentData> mContentData = [];
    private readonly HashSet<string> mFilesToReload = [];
    private bool mListOfContentDone;

    public static GameContentManager Instance => SingletonManager.Get<GameContentManager>();

    /// <summary>Called after content that was in use has been built again.</summary>
    public event Action? Reloaded;

    /// <param name="files">Paths like "Content/regionsDefinitions".</param>
    public ContentData<T> addContent<T>(ContentData<T>.CallbackToFillType fill, params string[] files) =>
        addContentWithDependencies(fill, null, files);

    /// <param name="dependencies">Called in order after each time the content was built.</param>
    public ContentData<T> addContentWithDependencies<T>(ContentData<T>.CallbackToFillType fill, Action[]? dependencies, params string[] files)
    {
        var holder = new ContentData<T>(Convert.ToBase64String(RandomNumberGenerator.GetBytes(32)), files, fill, dependencies);
        mContentData.Add(holder);
        return holder;
    }

    /// <summary>Begins to parse every registered file in the background.</summary>
    public void preloadContent() => DefinitionsManager.SharedInstance.Preload(FilesByCategory());

    /// <summary>From here on content can be read. Parses every registered file, once.</summary>
    public void initializeContent()
    {
        if (mListOfContentDone) return;
        mListOfContentDone = true;
        DefinitionsManager.SharedInstance.Initialise(FilesByCategory());
    }

    /// <summary>The first category that has the file, or "".</summary>
    public string getCategoryForFile(string path) => mContentData.Find(holder => holder.Files.Contains(path))?.Category ?? "";

    /// <param name="names">Names of tables, without their folder.</param>
    public void addFilesToReload(IEnumerable<string> names) => mFilesToReload.UnionWith(names.Select(name => "Content/" + name));

    /// <summary>Builds content that is in use and whose files were named since the last time.</summary>
    public void reloadContent()
    {
        var changed = mContentData.FindAll(holder => holder.Files.Any(mFilesToReload.Contains));
        var wasRead = DefinitionsManager.SharedInstance.ForgetRecords(mFilesToReload.Select(static file => Path.GetFileName(file)));
        mFilesToReload.Clear();
        if (changed.Count(holder => holder.reloadContentIfNecessary()) > 0 || wasRead) Reloaded?.Invoke();
    }

    private OrderedDictionary<string, string[]> FilesByCategory()
    {
        var files = new OrderedDictionary<string, string[]>();
        foreach (var holder in mContentData) files.Add(holder.Category, [.. holder.Files.Distinct()]);
        // What no manager builds its content from is read as records.
        var known = mContentData.SelectMany(static holder => holder.Files).ToHashSet();
        foreach (var file in Directory.GetFiles(Path.Combine(World.Current.Assets.Folder.Root, "Content"), "*.xml")
            .Select(static file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal))
            if (!known.Contains("Content/" + file)) files.Add(file, ["Content/" + file]);
        return files;
    }
}
