using System.Collections.Concurrent;
using System.Reflection;

namespace Stonewake.Rules.Definitions;

/// <summary>Makes records of one type from rows. The parameters of its constructor are the columns.</summary>
public sealed class RecordReader
{
    private static readonly ConcurrentDictionary<Type, RecordReader> Known = new();

    private readonly ConstructorInfo constructor;

    private RecordReader(Type record)
    {
        constructor = record.GetConstructors()[0];
        Columns = Array.ConvertAll(constructor.GetParameters(), static parameter => new TableColumn(parameter));
    }

    public IReadOnlyList<TableColumn> Columns { get; }

    public static RecordReader Of(Type record) => Known.GetOrAdd(record, static type => new RecordReader(type));

    /// <summary>The column with this name is read here.</summary>
    public bool Reads(string column) => Columns.Any(one => one.Reads(column));

    /// <inheritdoc cref="TableColumn.Names(string)"/>
    public NamesAttribute? Names(string column) => Columns.Select(one => one.Names(column)).FirstOrDefault(static found => found is not null);

    /// <summary>Rows can do without this column.</summary>
    public bool IsOptional(string column) => Columns.All(one => one.IsOptional(column));

    /// <param name="number">Of the columns, for one of several records in a row.</param>
    /// <param name="report">Hears of what is left out inside the row.</param>
    /// <exception cref="FormatException">A column is missing or holds something else.</exception>
    public object Read(DefinitionNode row, string number = "", Action<string>? report = null)
    {
        var values = new object?[Columns.Count];
        for (var i = 0; i < values.Length; i++) values[i] = Columns[i].Read(row, number, report);
        return constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, values, null);
    }
}
