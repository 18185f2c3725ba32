using System.Reflection;
using System.Xml;
using DefinitionTable = System.Collections.Generic.OrderedDictionary<string, Stonewake.Rules.Definitions.DefinitionNode>;

namespace Stonewake.Rules.Definitions;

/// <summary>Content tables in categories. A category holds the rows of one or more files by sku, in the order of the files.
/// Nothing here copies a row, and a look-up by sku allocates nothing.</summary>
public class DefinitionTables(Action<string>? report = null)
{
    public enum SortType { NUMERIC, ALPHABETIC, ALPHANUMERIC }

    private readonly Dictionary<Type, object> records = [];
    private OrderedDictionary<string, DefinitionTable> tables = [];

    /// <summary>Reads every table of a folder; each file is a category named after it, like "levelsDefinitions".</summary>
    public static DefinitionTables ReadFolder(string folder, Action<string>? report = null)
    {
        var made = new DefinitionTables(report);
        foreach (var file in Directory.GetFiles(folder, "*.xml").Order(StringComparer.Ordinal))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            made.Add(name, name, File.ReadAllText(file));
        }
        return made;
    }

    /// <summary>The content table of a record.</summary>
    public Table<T> Table<T>() where T : class
    {
        if (records.TryGetValue(typeof(T), out var known)) return (Table<T>)known;
        var files = typeof(T).GetCustomAttribute<TableAttribute>()!;
        var rows = RowsOf(files);
        if (!IsReady) return new Table<T>(rows ?? [], null);
        if (rows is null) report?.Invoke($"The table {string.Join(", ", files.Files)} is missing.");
        var table = new Table<T>(rows ?? [], report);
        records[typeof(T)] = table;
        return table;
    }

    public OrderedDictionary<string, DefinitionTable> GetDefinitionsMap() => tables;

    public DefinitionTable? GetDefinitions(string category) => tables.GetValueOrDefault(category);

    /// <summary>Leaves the list alone if there is no such category.</summary>
    public void GetDefinitions(string category, List<DefinitionNode> into)
    {
        if (GetDefinitions(category) is not { } table) return;
        into.Clear();
        into.AddRange(table.Values);
    }

    public List<DefinitionNode> GetDefinitionsList(string category) => [.. Rows(category)];

    /// <summary>The rows of a category as records. One that lacks a column is reported and left out. Unlike a table this throws for a value that
    /// can't be read, so that whoever has older rows keeps them.</summary>
    public IEnumerable<T> Records<T>(string category) where T : class
    {
        foreach (var row in Rows(category))
        {
            T record;
            try
            {
                record = row.As<T>(report);
            }
            catch (MissingColumnException error)
            {
                report?.Invoke(error.Message);
                continue;
            }
            yield return record;
        }
    }

    public DefinitionNode? GetDefinition(string category, string sku) => GetDefinitions(category)?.GetValueOrDefault(sku);

    /// <summary>The first one in any category.</summary>
    public DefinitionNode? GetDefinition(string sku)
    {
        for (var i = 0; i < tables.Count; i++)
            if (tables.GetAt(i).Value.TryGetValue(sku, out var node)) return node;
        return null;
    }

    public string GetCategoryForSku(string sku) => tables.FirstOrDefault(table => table.Value.ContainsKey(sku)).Key ?? "";

    public List<DefinitionNode> GetDefinitionsWithPrefix(string category, string prefix) =>
        [.. Rows(category).Where(node => node.sku.StartsWith(prefix, StringComparison.Ordinal))];

    public List<DefinitionNode> GetDefinitionsWithType(string category, string type) =>
        [.. Rows(category).Where(node => node.Get("type") == type)];

    public DefinitionNode? GetDefinitionByVariable(string category, string property, string value) =>
        Rows(category).FirstOrDefault(node => node.Get(property) == value);

    /// <summary>None, not an empty list, for an unknown category.</summary>
    public List<DefinitionNode>? GetDefinitionsByVariable(string category, string property, string value) =>
        tables.ContainsKey(category) ? [.. Rows(category).Where(node => node.Get(property) == value)] : null;

    public IReadOnlyList<string> GetSkuList(string category) => GetDefinitions(category) is { } table ? table.Keys : [];

    /// <summary>"creature_fire" for "creature_fire_01".</summary>
    public static string GetSkuPrefx(string sku) => sku.LastIndexOf('_') is >= 0 and var end ? sku[..end] : sku;

    /// <summary>Rows without a number come last.</summary>
    public static void SortByProperty(List<DefinitionNode> list, string property, SortType by)
    {
        if (by == SortType.NUMERIC) list.Sort((a, b) => a.GetAsDouble(property, double.MaxValue).CompareTo(b.GetAsDouble(property, double.MaxValue)));
        else if (by == SortType.ALPHABETIC) list.Sort((a, b) => string.Compare(a.Get(property), b.Get(property), StringComparison.CurrentCulture));
        else if (by == SortType.ALPHANUMERIC) list.Sort((a, b) => AlphanumComparatorFast.Compare(a.Get(property), b.Get(property)));
    }

    /// <summary>Adds the rows of a file, or none of them if it is damaged or repeats a sku of its category.</summary>
    public bool Add(string category, string file, string text)
    {
        if (!tables.TryGetValue(category, out var table)) tables.Add(category, table = []);
        if (Parse(file, text, table) is not { } rows) return false;
        foreach (var row in rows) table.Add(row.sku, row);
        return true;
    }

    /// <summary>Before that a table is empty, and whoever reads it asks again later.</summary>
    protected virtual bool IsReady => true;

    /// <summary>None if there is no such file.</summary>
    protected virtual IEnumerable<DefinitionNode>? RowsOf(TableAttribute table)
    {
        DefinitionTable[] found = [.. tables.Where(entry => table.Covers(entry.Key)).Select(static entry => entry.Value)];
        return found.Length == 0 ? null : found.SelectMany(static rows => rows.Values);
    }

    /// <summary>Rows have changed: records are made of them again. True if somebody has read one of these files as records.</summary>
    public bool ForgetRecords(params IEnumerable<string> changed)
    {
        var wasRead = records.Keys.Any(type => changed.Any(type.GetCustomAttribute<TableAttribute>()!.Covers));
        records.Clear();
        return wasRead;
    }

    /// <summary>Puts the tables of another one, which is not used any more, in the place of its own.</summary>
    protected void Take(DefinitionTables other) => tables = other.tables;

    /// <summary>Adds the categories of another one, which is not used any more, to its own.</summary>
    protected void Join(DefinitionTables other)
    {
        foreach (var (category, table) in other.tables) tables[category] = table;
    }

    /// <summary>The rows of a text, or none, and a line in the report, if one of them cannot be used beside those of the table.</summary>
    protected List<DefinitionNode>? Parse(string file, string text, DefinitionTable? beside = null)
    {
        var rows = new List<DefinitionNode>();
        var skus = new Dictionary<string, DefinitionNode>();
        // The older reader keeps line breaks inside values as they are written.
        using var reader = new XmlTextReader(new StringReader(text))
        {
            DtdProcessing = DtdProcessing.Ignore, XmlResolver = null, WhitespaceHandling = WhitespaceHandling.None
        };
        try
        {
            while (reader.Read())
            {
                if (reader.NodeType != XmlNodeType.Element || reader.Name != "Definition") continue;
                var row = new DefinitionNode { Origin = $"{file}, line {reader.LineNumber}" };
                while (reader.MoveToNextAttribute()) row.Read(reader.Name, reader.Value);
                rows.Add(row);
                if (skus.TryAdd(row.sku, row) && beside?.ContainsKey(row.sku) != true) continue;
                var other = beside?.GetValueOrDefault(row.sku) ?? skus[row.sku];
                report?.Invoke($"{row.Origin}: the sku \"{row.sku}\" exists already in {other.Origin}, so the whole file is left out.");
                return null;
            }
            return rows;
        }
        catch (Exception error) when (error is XmlException or FormatException)
        {
            report?.Invoke($"{file}, line {reader.LineNumber}: {error.Message} The whole file is left out.");
            return null;
        }
    }

    private IEnumerable<DefinitionNode> Rows(string category) => GetDefinitions(category)?.Values ?? Enumerable.Empty<DefinitionNode>();
}
