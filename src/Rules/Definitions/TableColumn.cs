using System.Globalization;
using System.Reflection;

namespace Stonewake.Rules.Definitions;

/// <summary>Reads one parameter of a record from the columns of a row.</summary>
public sealed class TableColumn
{
    private readonly ParameterInfo parameter;
    private readonly string name, ending = "";
    private readonly Type type;
    private readonly SeparatedAttribute? separated;
    private readonly NumberedAttribute? numbered;
    private readonly IReadOnlyList<TableColumn>? inner;

    private TableColumn(ParameterInfo parameter)
    {
        this.parameter = parameter;
        name = parameter.GetCustomAttribute<ColumnAttribute>()?.Name ?? char.ToLowerInvariant(parameter.Name![0]) + parameter.Name[1..];
        separated = parameter.GetCustomAttribute<SeparatedAttribute>();
        numbered = parameter.GetCustomAttribute<NumberedAttribute>();
        if (numbered is not null && name.IndexOf('#') is > 0 and var place) (name, ending) = (name[..place], name[(place + 1)..]);
        type = parameter.ParameterType;
        if (separated is null && numbered is null)
        {
            // A record inside the record has columns of the same row.
            if (type.IsClass && type != typeof(string)) inner = Of(type);
            return;
        }
        type = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
    }

    public static IReadOnlyList<TableColumn> Of(Type record) => Array.ConvertAll(record.GetConstructors()[0].GetParameters(), static parameter => new TableColumn(parameter));

    /// <exception cref="FormatException">A column is missing or holds something else.</exception>
    public static object Make(Type record, IReadOnlyList<TableColumn> columns, DefinitionNode row) => record.GetConstructors()[0].Invoke([.. columns.Select(column => column.Read(row))]);

    /// <summary>The column with this name is read here.</summary>
    public bool Reads(string column) => inner is not null ? inner.Any(one => one.Reads(column)) : numbered is null
        ? column == name
        : column.Length > name.Length + ending.Length && column.StartsWith(name, StringComparison.Ordinal) && column.EndsWith(ending, StringComparison.Ordinal)
            && int.TryParse(column.AsSpan(name.Length, column.Length - name.Length - ending.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            && number >= numbered.First && (numbered.Last < 0 || number <= numbered.Last);

    /// <exception cref="FormatException">The column is missing or holds something else.</exception>
    public object? Read(DefinitionNode row)
    {
        if (inner is not null) return Make(type, inner, row);
        if (numbered is not null) return ReadNumbered(row, numbered);
        if (!row.Has(name)) return parameter.HasDefaultValue ? parameter.DefaultValue : throw new FormatException($"{row}: the column {name} is missing.");
        if (separated is null) return Value(row, name, type, row.Get(name));
        var parts = row.Get(name).Split(separated.By, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return List(parts.Length, index => Value(row, name, type, parts[index]));
    }

    private Array ReadNumbered(DefinitionNode row, NumberedAttribute places)
    {
        var count = places.Last - places.First + 1;
        if (places.Last < 0)
            for (count = 0; row.Has(Name(count)); count++) { }
        return List(count, index => row.Has(Name(index)) ? Value(row, Name(index), type, row.Get(Name(index))) : Empty(type));

        string Name(int index) => name + (places.First + index).ToString(CultureInfo.InvariantCulture) + ending;
    }

    private Array List(int count, Func<int, object?> value)
    {
        var list = Array.CreateInstance(type, count);
        for (var index = 0; index < count; index++) list.SetValue(value(index), index);
        return list;
    }

    private static object? Empty(Type type) => type == typeof(string) ? "" : Activator.CreateInstance(type);

    private static object? Value(DefinitionNode row, string column, Type type, string text)
    {
        var wanted = Nullable.GetUnderlyingType(type) ?? type;
        if (wanted == typeof(string)) return text;
        if (text.Length == 0) return Empty(type);
        if (wanted == typeof(bool) && bool.TryParse(text, out var flag)) return flag;
        if (wanted.IsEnum && !char.IsAsciiDigit(text[0]) && Enum.TryParse(wanted, text, ignoreCase: true, out var member)) return member;
        const NumberStyles Number = NumberStyles.Float | NumberStyles.AllowThousands;
        if (wanted == typeof(int) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var whole)) return whole;
        if (wanted == typeof(long) && long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var large)) return large;
        if (wanted == typeof(float) && float.TryParse(text, Number, CultureInfo.InvariantCulture, out var single)) return single;
        if (wanted == typeof(double) && double.TryParse(text, Number, CultureInfo.InvariantCulture, out var number)) return number;
        throw new FormatException($"{row}: {column}=\"{text}\" is {(wanted.IsPrimitive && wanted != typeof(bool) ? "not a number" : "no " + wanted.Name)}.");
    }
}
