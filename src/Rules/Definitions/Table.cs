using System.Collections;

namespace Stonewake.Rules.Definitions;

/// <summary>A content table as records, in the order of its files. The record's <see cref="TableAttribute"/> says which files.</summary>
public sealed class Table<T> : IReadOnlyList<T> where T : class
{
    private readonly OrderedDictionary<string, T> rows = [];

    /// <summary>A row that cannot be read is reported and left out.</summary>
    internal Table(IEnumerable<DefinitionNode> source, Action<string>? report)
    {
        foreach (var row in source)
        {
            try
            {
                rows[row.sku] = row.As<T>(report);
            }
            catch (FormatException error)
            {
                report?.Invoke(error.Message);
            }
        }
    }

    public int Count => rows.Count;
    public T this[int index] => rows.GetAt(index).Value;

    /// <summary>None for a sku that the table does not have.</summary>
    public T? this[string sku] => rows.GetValueOrDefault(sku);

    public IEnumerator<T> GetEnumerator() => rows.Values.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
