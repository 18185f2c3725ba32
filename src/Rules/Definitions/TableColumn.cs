/*
 * Turns the text of a row's columns into the value for one constructor parameter. Reflection
 * happens once, in the constructor, which settles the name, the type and the values for gaps; the
 * fields don't change after that, so one instance serves many rows. RecordReader calls Read for
 * each parameter, and Read turns to a numbered list, a nested record, a separated list or a single
 * value. A nested record goes back through RecordReader, which hands the number on to its columns.
 * Reads, Names and IsOptional answer for a column name alone, without a row, and follow the same
 * nesting.
 */
using System.Globalization;
using System.Reflection;

namespace Stonewake.Rules.Definitions;

/// <summary>A row lacks a column that it needs.</summary>
public sealed class MissingColumnException(string message) : FormatException(message);

/// <summary>Reads one parameter of a record from the columns of a row.</summary>
public sealed class TableColumn
{
    // Found out once: to ask the parameter each time would take longer than reading the row.
    private readonly bool isOptional;
    /// <summary>
    /// The first is the parameter's default, for a column that is missing; the second is for one
    /// that is there without text.
    /// </summary>
    private readonly object? otherwise, empty;

    /// <summary>Stands in a list where a column is missing.</summary>
    private readonly object? none;
    /// <summary>
    /// Made from the name without a number, so that Find needn't work it out again for each row.
    /// </summary>
    private readonly int key;

    /// <summary>Before and behind the number, if the column has one.</summary>
    private readonly string name, ending = "";

    /// <summary>Of one value; a list has several.</summary>
    private readonly Type type, wanted;
    private readonly SeparatedAttribute? separated;
    private readonly NumberedAttribute? numbered;
    private readonly NamesAttribute? names;

    /// <summary>A record inside the record has columns of the same row.</summary>
    private readonly RecordReader? inner;

    internal TableColumn(ParameterInfo parameter)
    {
        isOptional = parameter.HasDefaultValue;
        if (isOptional) otherwise = parameter.DefaultValue;
        // A parameter "Sku" reads the column "sku". A ColumnAttribute, met in the loop below,
        // replaces this name as it is written.
        name = char.ToLowerInvariant(parameter.Name![0]) + parameter.Name[1..];
        WhenEmptyAttribute? whenEmpty = null;
        foreach (var mark in parameter.GetCustomAttributes(false))
        {
            whenEmpty ??= mark as WhenEmptyAttribute;
            if (mark is ColumnAttribute column) name = column.Name;
            separated ??= mark as SeparatedAttribute;
            numbered ??= mark as NumberedAttribute;
            names ??= mark as NamesAttribute;
        }
        key = DefinitionNode.KeyOf(name);
        // "wave#Sku" becomes "wave" and "Sku", so that the number 2 gives "wave2Sku". Without a
        // "#" the ending stays empty and the number comes last.
        if (name.IndexOf('#') is > 0 and var place) (name, ending) = (name[..place], name[(place + 1)..]);
        type = parameter.ParameterType;
        // From here on the type is that of one element. The lists are made as arrays, so the
        // parameter must be an array or an interface that an array fulfils, like IReadOnlyList.
        if (separated is not null || numbered is not null) type = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
        // For "int?" this is int, which Value can compare with; the type itself stays nullable, so
        // that a gap in a list of them is null and not 0.
        wanted = Nullable.GetUnderlyingType(type) ?? type;
        // A nested record leaves the value for gaps null. Its reader is made at once, before the
        // outer one is known, so a record must not contain itself.
        if (type == typeof(string)) none = "";
        else if (type.IsClass) inner = RecordReader.Of(type);
        else none = Activator.CreateInstance(type);
        // The value of the attribute is converted because the constructor needs the exact type: 1
        // becomes 1L for a long. The default of a list stands for the whole list and not for an
        // element, so an empty element of a list gets the value for gaps instead.
        empty = whenEmpty is not null ? Convert.ChangeType(whenEmpty.Value, wanted, CultureInfo.InvariantCulture)
            : isOptional && separated is null && numbered is null ? otherwise : none;
    }

    /// <summary>The column with this name is read here.</summary>
    public bool Reads(string column) => Reads(column, numbered);

    /// <summary>What the column with this name names; none if it may say anything.</summary>
    public NamesAttribute? Names(string column) => Names(column, numbered);

    /// <summary>Those with a number are what the row is about.</summary>
    internal bool IsOptional(string column) => !Reads(column) || numbered is null && (inner?.IsOptional(column) ?? isOptional);

    private bool Reads(string column, NumberedAttribute? places)
    {
        // The columns of a nested record take the numbers of the list around it, unless they are
        // numbered themselves. In a list from 1 to 3 its column "type" is read as "type1" to
        // "type3", and plain "type" is not.
        if (inner is not null) return inner.Columns.Any(one => one.Reads(column, one.numbered ?? places));
        if (places is null) return column == name;
        // What is left between name and ending must be the number: "wave12Sku" has 9 - 4 - 3 = 2
        // digits. The check for more than 0 comes first, since the slice below would throw for a
        // negative length.
        var digits = column.Length - name.Length - ending.Length;
        return digits > 0 && column.StartsWith(name, StringComparison.Ordinal) && column.EndsWith(ending, StringComparison.Ordinal)
            && int.TryParse(column.AsSpan(name.Length, digits), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            && number >= places.First && (places.Last < 0 || number <= places.Last);
    }

    private NamesAttribute? Names(string column, NumberedAttribute? places) =>
        !Reads(column, places) ? null
        : inner is null ? names
        : inner.Columns.Select(one => one.Names(column, one.numbered ?? places)).FirstOrDefault(static found => found is not null);

    /// <summary>The row needs this column and lacks it.</summary>
    internal bool IsMissing(DefinitionNode row, string number) => !isOptional && numbered is null && inner is null && Find(row, number) is null;

    internal object? Read(DefinitionNode row, string number, Action<string>? report)
    {
        // This must come before the nested record, because a list of records has both and needs
        // one read for each number.
        if (numbered is not null) return ReadNumbered(row, numbered, report);
        if (inner is not null) return inner.Read(row, number, report);
        // Only a missing column gets the default here. An empty one goes on, to become an empty
        // list or whatever Value makes of it.
        if (Find(row, number) is not { } text) return isOptional ? otherwise : throw new MissingColumnException(Missing(row, number));
        if (separated is null) return Value(row, number, text);
        // Empty parts are dropped, so with a comma "a, ,b" gives two values and later ones move
        // up.
        var parts = text.Split(separated.By, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var list = Array.CreateInstance(type, parts.Length);
        for (var i = 0; i < parts.Length; i++) list.SetValue(Value(row, number, parts[i]), i);
        return list;
    }

    private Array ReadNumbered(DefinitionNode row, NumberedAttribute places, Action<string>? report)
    {
        var count = places.Last - places.First + 1;
        // Without a last number the places are counted up to the first gap: with 1, 2 and 4 in the
        // row the list has two values, and 4 is not read.
        if (places.Last < 0)
            for (count = 0; Has(Number(count)); count++) { }
        var list = Array.CreateInstance(type, count);
        for (var i = 0; i < count; i++)
        {
            var number = Number(i);
            // A place that is missing keeps its position, so that the index still tells the
            // number. One that is there but empty goes through Value instead.
            list.SetValue(!Has(number) ? none : inner is not null ? inner.Read(row, number, report) : Value(row, number, Find(row, number)!), i);
        }
        return list;

        string Number(int index) => (places.First + index).ToString(CultureInfo.InvariantCulture);

        bool Has(string number)
        {
            if (inner is null) return Find(row, number) is not null;
            // A nested record is there if none of its needed columns is missing. In a list without
            // a last number it must have such a column, because nothing else ends the count.
            if (inner.Columns.FirstOrDefault(one => one.IsMissing(row, number)) is not { } missing) return true;
            // Without its first column the place simply counts as unused. If a later one is the
            // first to be missing, as "amount2" beside a "type2", the record was begun, so the gap
            // is reported and the place left out.
            if (missing != inner.Columns[0]) report?.Invoke(missing.Missing(row, number));
            return false;
        }
    }

    private string Missing(DefinitionNode row, string number) => $"{row}: the column {Name(number)} is missing.";

    private string Name(string number) => number.Length == 0 ? name : name + number + ending;

    private string? Find(DefinitionNode row, string number) => row.Find(number.Length == 0 ? key : DefinitionNode.KeyOf(Name(number)));

    private object? Value(DefinitionNode row, string number, string text)
    {
        // Text comes before the check for emptiness, so an empty string stays empty whatever the
        // default is.
        if (wanted == typeof(string)) return text;
        if (text.Length == 0) return empty;
        if (wanted == typeof(bool) && bool.TryParse(text, out var flag)) return flag;
        // Numbers serve as switches too: 1 is true, 0 is false, and a negative one counts as if
        // the column were empty, so -1 gives true where the default is true.
        if (wanted == typeof(bool) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var sign)) return sign < 0 ? empty : sign > 0;
        // Enum.TryParse would also take "7", even if no member has that value. Text that begins
        // with a digit is therefore refused and ends in the exception below.
        if (wanted.IsEnum && !char.IsAsciiDigit(text[0]) && Enum.TryParse(wanted, text, ignoreCase: true, out var member)) return member;
        // The invariant culture reads "1.5" alike on every machine. A number too large for its
        // type, like 3000000000 for an int, fails to parse and is reported, not cut short.
        if (wanted == typeof(int) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var whole)) return whole;
        if (wanted == typeof(long) && long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var large)) return large;
        if (wanted == typeof(float) && float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var single)) return single;
        if (wanted == typeof(double) && double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var fraction)) return fraction;
        // Table catches this and leaves out the row. DefinitionTables.Records catches only the
        // exception for a missing column, so there this one reaches the caller.
        throw new FormatException(
            $"{row}: {Name(number)}=\"{text}\" is {(wanted.IsPrimitive && wanted != typeof(bool) ? "not a number" : "no " + wanted.Name)}.");
    }
}
