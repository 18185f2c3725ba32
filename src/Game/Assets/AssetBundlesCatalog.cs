namespace Stonewake.Game.Assets;

/// <summary>Which bundles of assets there are, what each one needs, and which come with the program.</summary>
public sealed class AssetBundlesCatalog
{
    private readonly OrderedDictionary<string, string[]> m_dependencies = [];
    private readonly HashSet<string> m_localList = [];

    public AssetBundlesCatalog(JsonNode? json)
    {
        foreach (var (id, needed) in json.Members("dependencies") ?? []) m_dependencies.Add(id, Texts(needed));
        foreach (var id in Texts(json.At("local"))) m_localList.UnionWith(GetDependenciesIncludingSelf(id));
        foreach (var group in json.Items("groups") ?? [])
            if (group.Text("id") is { Length: > 0 } id) Groups.TryAdd(id, Texts(group.At("assetBundles")));
    }

    public IReadOnlyList<string> GetAllAssetBundleIds() => m_dependencies.Keys;

    /// <summary>Bundles that are wanted together.</summary>
    public Dictionary<string, IReadOnlyList<string>> Groups { get; } = [];

    public bool Contains(string id) => m_dependencies.ContainsKey(id);

    /// <summary>It comes with the program, or with one that does.</summary>
    public bool IsAssetBundleLocal(string id) => m_localList.Contains(id);

    /// <summary>What the bundle needs, directly or not, and then the bundle itself. Empty for an unknown one.</summary>
    public List<string> GetDependenciesIncludingSelf(string id)
    {
        var found = new List<string>();
        var seen = new HashSet<string>();
        Add(id);
        return found;

        void Add(string next)
        {
            if (!m_dependencies.TryGetValue(next, out var needed) || !seen.Add(next)) return;
            foreach (var dependency in needed) Add(dependency);
            found.Add(next);
        }
    }

    /// <summary>As it is read.</summary>
    public JsonObject ToJSON() => new()
    {
        ["local"] = List(m_dependencies.Keys.Where(m_localList.Contains)),
        ["dependencies"] = new JsonObject(m_dependencies.Select(static bundle => KeyValuePair.Create<string, JsonNode?>(bundle.Key, List(bundle.Value)))),
        ["groups"] = new JsonArray([.. Groups.Select(static group => new JsonObject { ["id"] = group.Key, ["assetBundles"] = List(group.Value) })]),
    };

    private static JsonArray List(IEnumerable<string> texts) => new([.. texts.Select(static text => JsonValue.Create(text))]);

    private static string[] Texts(JsonNode? list) =>
        [.. (list as JsonArray ?? []).Select(item => item.AsText().Trim()).Where(text => text.Length > 0).Distinct()];
}
