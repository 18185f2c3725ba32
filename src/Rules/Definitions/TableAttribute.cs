namespace Stonewake.Rules.Definitions;

/// <summary>The content files whose rows the record holds, without their ending. Each may go on in others that have a number behind the
/// name. The parameters of the record's constructor are the columns; one without a default must be there in every row.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TableAttribute(params string[] files) : Attribute
{
    public IReadOnlyList<string> Files => files;

    public bool Covers(string file) =>
        Array.Exists(files, own => file.StartsWith(own, StringComparison.Ordinal) && file.AsSpan(own.Length).IndexOfAnyExceptInRange('0', '9') < 0);
}

/// <summary>A column whose name the parameter cannot have.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class ColumnAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>What the words of the column name, so that the check of the content finds those that are misspelt. Each of these may be meant: rows, by
/// the record that reads them; "table.column" for what that column says; what the game loads, as a path with "{0}" for the word; or a word of the
/// code, like "effect", for which the check has a list.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class NamesAttribute(params object[] kinds) : Attribute
{
    public IReadOnlyList<object> Kinds => kinds;

    /// <summary>Only what follows this word and ":" is meant.</summary>
    public string After { get; init; } = "";
}

/// <summary>What the column says when it is there and empty, if that isn't what a missing one says. Without this an empty number, switch or word
/// counts as its default, and as 0 where it has none.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class WhenEmptyAttribute(object value) : Attribute
{
    public object Value => value;
}

/// <summary>A list in one column, with this sign between its values. An empty column is an empty list.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class SeparatedAttribute(char by) : Attribute
{
    public char By => by;
}

/// <summary>A list over several columns with a number behind their name, or where a <see cref="ColumnAttribute"/> has a "#": up to the last one, or as many as
/// the row has without a gap.
/// A column that is missing before the last one leaves its place empty. A record in the list must have all columns that it needs.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class NumberedAttribute(int first, int last = -1) : Attribute
{
    public int First => first;
    public int Last => last;
}
