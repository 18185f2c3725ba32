using System.Globalization;
using System.Reflection;

namespace Stonewake.Rules.Definitions;

/// <summary>Reads one parameter of a record from the columns of a row.</summary>
public sealed class TableColumn
{
    // Found out once: to ask the parameter each time would take longer than reading the row.
    private readonly bool isOptional;
    private readonly object? otherwise, empty;
    private readonly int key;

    /// <summary>Before and behind the number, if the column has one.</summary>
    private readonly string name, ending = "";

    /// <summary>Of one value; a list has several.</summary>
    private readonly Type type, wanted;
    private readonly SeparatedAttribute? separated;
    private readonly NumberedAttribute? numbered;

    /// <summary>A record inside the record has columns of the same row.</summary>
    private readonly RecordReader? inner;

    internal TableColumn(ParameterInfo parameter)
    {
        isOptional = parameter.HasDefaultValue;
        if (isOptional) otherwise = parameter.DefaultValue;
        name = char.ToLowerInvariant(parameter.Name![0]) + parameter.Name[1..];
        foreach (var mark in parameter.GetCustomAttributes(false))
        {
            if (mark is ColumnAttribute column) name = column.Name;
            separated ??= mark as SeparatedAttribute;
            numbered ??= mark as NumberedAttribute;
        }
        key = DefinitionNode.KeyOf(name);
        if (name.IndexOf('#') is > 0 and var place) (name, ending) = (name[..place], name[(place + 1)..]);
        type = parameter.ParameterType;
        if (separated is not null || numbered is not null) type = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
        wanted = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) empty = "";
        else if (type.IsClass) inner = RecordReader.Of(type);
        else if (type.IsValueType) empty = Activator.CreateInstance(type);
    }

    /// <summary>The column with this name is read here.</summary>
    public bool Reads(string column) => Reads(column, numbered);

    private bool Reads(string column, NumberedAttribute? places)
    {
        if (inner is not null) return inner.Columns.Any(one => one.Reads(column, one.numbered ?? places));
        if (places is null) return column == name;
        var digits = column.Length - name.Length - ending.Length;
        return digits > 0 && column.StartsWith(name, StringComparison.Ordinal) && column.EndsWith(ending, StringComparison.Ordinal)
            && int.TryParse(column.AsSpan(name.Length, digits), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            && number >= places.First && (places.Last < 0 || number <= places.Last);
    }

    internal object? Read(DefinitionNode row, string number)
    {
        if (numbered is not null) return ReadNumbered(row, numbered);
        if (inner is not null) return inner.Read(row, number);
        if (Find(row, number) is not { } text) return isOptional ? otherwise : throw new FormatException($"{row}: the column {Name(number)} is missing.");
        if (separated is null) return Value(row, number, text);
        var parts = text.Split(separated.By, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var list = Array.CreateInstance(type, parts.Length);
        for (var i = 0; i < parts.Length; i++) list.SetValue(Value(row, number, parts[i]), i);
        return list;
    }

    private Array ReadNumbered(DefinitionNode row, NumberedAttribute places)
    {
        var first = inner?.Columns[0] ?? this;
        var count = places.Last - places.First + 1;
        if (places.Last < 0)
            for (count = 0; first.Find(row, Number(count)) is not null; count++) { }
        var list = Array.CreateInstance(type, count);
        for (var i = 0; i < count; i++)
        {
            var number = Number(i);
            list.SetValue(first.Find(row, number) is not { } text ? empty : inner is not null ? inner.Read(row, number) : Value(row, number, text), i);
        }
        return list;

        string Number(int index) => (places.First + index).ToString(CultureInfo.InvariantCulture);
    }

    private string Name(string number) => number.Length == 0 ? name : name + number + ending;

    private string? Find(DefinitionNode row, string number) => row.Find(number.Length == 0 ? key : DefinitionNode.KeyOf(Name(number)));

    private object? Value(DefinitionNode row, string number, string text)
    {
        if (wanted == typeof(string)) return text;
        if (text.Length == 0) return empty;
        if (wanted == typeof(bool) && bool.TryParse(text, out var flag)) return flag;
        if (wanted == typeof(bool) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var sign)) return sign > 0;
        if (wanted.IsEnum && !char.IsAsciiDigit(text[0]) && Enum.TryParse(wanted, text, ignoreCase: true, out var member)) return member;
        if (wanted == typeof(int) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var whole)) return whole;
        if (wanted == typeof(long) && long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var large)) return large;
        if (wanted == typeof(float) && float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var single)) return single;
        if (wanted == typeof(double) && double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var fraction)) return fraction;
        throw new FormatException(
            $"{row}: {Name(number)}=\"{text}\" is {(wanted.IsPrimitive && wanted != typeof(bool) ? "not a number" : "no " + wanted.Name)}.");
    }
}
