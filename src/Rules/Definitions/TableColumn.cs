using System.Globalization;
using System.Reflection;

namespace Stonewake.Rules.Definitions;

/// <summary>Reads one parameter of a record from the columns of a row.</summary>
public sealed class TableColumn
{
    // Asking the parameter each time would take longer than reading the row.
    private readonly bool isOptional;
    private readonly object? otherwise;

    /// <summary>Before and behind the number, if the column has one.</summary>
    private readonly string name, ending = "";
    private readonly Type type;
    private readonly SeparatedAttribute? separated;
    private readonly NumberedAttribute? numbered;
    private readonly IReadOnlyList<TableColumn>? inner;

    private TableColumn(ParameterInfo parameter)
    {
        (isOptional, otherwise) = (parameter.HasDefaultValue, parameter.HasDefaultValue ? parameter.DefaultValue : null);
        name = parameter.GetCustomAttribute<ColumnAttribute>()?.Name ?? char.ToLowerInvariant(parameter.Name![0]) + parameter.Name[1..];
        if (name.IndexOf('#') is > 0 and var place) (name, ending) = (name[..place], name[(place + 1)..]);
        separated = parameter.GetCustomAttribute<SeparatedAttribute>();
        numbered = parameter.GetCustomAttribute<NumberedAttribute>();
        type = parameter.ParameterType;
        if (separated is not null || numbered is not null) type = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
        // A record inside the record has columns of the same row.
        if (type.IsClass && type != typeof(string)) inner = Of(type);
    }

    public static IReadOnlyList<TableColumn> Of(Type record) => Array.ConvertAll(record.GetConstructors()[0].GetParameters(), static parameter => new TableColumn(parameter));

    /// <param name="number">Of the columns, for one of several records in a row.</param>
    /// <exception cref="FormatException">A column is missing or holds something else.</exception>
    public static object Make(Type record, IReadOnlyList<TableColumn> columns, DefinitionNode row, string number = "")
    {
        var values = new object?[columns.Count];
        for (var i = 0; i < values.Length; i++) values[i] = columns[i].Read(row, number);
        return record.GetConstructors()[0].Invoke(values);
    }

    /// <summary>The column with this name is read here.</summary>
    public bool Reads(string column) => Reads(column, numbered);

    private bool Reads(string column, NumberedAttribute? places) => inner is not null ? inner.Any(one => one.Reads(column, one.numbered ?? places)) : places is null
        ? column == name
        : column.Length > name.Length + ending.Length && column.StartsWith(name, StringComparison.Ordinal) && column.EndsWith(ending, StringComparison.Ordinal)
            && int.TryParse(column.AsSpan(name.Length, column.Length - name.Length - ending.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            && number >= places.First && (places.Last < 0 || number <= places.Last);

    private object? Read(DefinitionNode row, string number)
    {
        if (numbered is not null) return ReadNumbered(row, numbered);
        if (inner is not null) return Make(type, inner, row, number);
        var column = Name(number);
        if (!row.Has(column)) return isOptional ? otherwise : throw new FormatException($"{row}: the column {column} is missing.");
        if (separated is null) return Value(row, column, type, row.Get(column));
        var parts = row.Get(column).Split(separated.By, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return List(parts.Length, index => Value(row, column, type, parts[index]));
    }

    private Array ReadNumbered(DefinitionNode row, NumberedAttribute places)
    {
        var first = inner?[0] ?? this;
        var count = places.Last - places.First + 1;
        if (places.Last < 0)
            for (count = 0; row.Has(first.Name(Number(count))); count++) { }
        return List(count, index =>
        {
            var column = first.Name(Number(index));
            return !row.Has(column) ? Empty(type) : inner is not null ? Make(type, inner, row, Number(index)) : Value(row, column, type, row.Get(column));
        });

        string Number(int index) => (places.First + index).ToString(CultureInfo.InvariantCulture);
    }

    private string Name(string number) => number.Length == 0 ? name : name + number + ending;

    private Array List(int count, Func<int, object?> value)
    {
        var list = Array.CreateInstance(type, count);
        for (var index = 0; index < count; index++) list.SetValue(value(index), index);
        return list;
    }

    private static object? Empty(Type type) => type == typeof(string) ? "" : type.IsValueType ? Activator.CreateInstance(type) : null;

    private static object? Value(DefinitionNode row, string column, Type type, string text)
    {
        var wanted = Nullable.GetUnderlyingType(type) ?? type;
        if (wanted == typeof(string)) return text;
        if (text.Length == 0) return Empty(type);
        if (wanted == typeof(bool) && bool.TryParse(text, out var flag)) return flag;
        if (wanted == typeof(bool) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var sign)) return sign > 0;
        if (wanted.IsEnum && !char.IsAsciiDigit(text[0]) && Enum.TryParse(wanted, text, ignoreCase: true, out var member)) return member;
        const NumberStyles Number = NumberStyles.Float | NumberStyles.AllowThousands;
        if (wanted == typeof(int) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var whole)) return whole;
        if (wanted == typeof(long) && long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var large)) return large;
        if (wanted == typeof(float) && float.TryParse(text, Number, CultureInfo.InvariantCulture, out var single)) return single;
        if (wanted == typeof(double) && double.TryParse(text, Number, CultureInfo.InvariantCulture, out var number)) return number;
        throw new FormatException($"{row}: {column}=\"{text}\" is {(wanted.IsPrimitive && wanted != typeof(bool) ? "not a number" : "no " + wanted.Name)}.");
    }
}
