using System.Globalization;
using System.Runtime.InteropServices;
using Stonewake.Rules.Values;
using Range = Stonewake.Rules.Values.Range;

namespace Stonewake.Rules.Definitions;

/// <summary>One row of a content table: its attributes as texts, read through typed getters with defaults.</summary>
public sealed class DefinitionNode
{
    // Rows have a few dozen attributes at most: a scan over their hashes beats a dictionary in time and memory.
    private readonly List<int> keys = [];
    private readonly List<string> values = [];
    private Dictionary<int, string>? originals;

    public string sku { get; private set; } = "";

    /// <summary>The customisation applied last; -1 for none.</summary>
    public long customizationCode { get; private set; } = -1;

    /// <summary>File and line of the row, for messages.</summary>
    public string Origin { get; init; } = "";

    public static int KeyOf(string name)
    {
        var hash = 2166136261u;
        foreach (var letter in name) hash = (hash ^ letter) * 16777619u;
        return (int)hash;
    }

    /// <summary>A row that stands in no table.</summary>
    public static DefinitionNode Of(string sku, params ReadOnlySpan<(string Name, string Value)> values)
    {
        var row = new DefinitionNode { sku = sku };
        foreach (var (name, value) in values) row.SetValue(name, value);
        return row;
    }

    /// <summary>The row as a record, whose parameters are its columns.</summary>
    /// <param name="report">Hears of what is left out inside the row.</param>
    /// <exception cref="FormatException">A column is missing or holds something else.</exception>
    public T As<T>(Action<string>? report = null) where T : class => (T)RecordReader.Of(typeof(T)).Read(this, report: report);

    /// <summary>What this row says, and beside it what only the other one says.</summary>
    public DefinitionNode Over(DefinitionNode other)
    {
        var joined = new DefinitionNode { sku = sku, Origin = Origin };
        foreach (var row in new[] { other, this })
            for (var i = 0; i < row.keys.Count; i++) joined.Set(row.keys[i], row.values[i]);
        return joined;
    }

    public bool Has(string name) => Has(KeyOf(name));
    public bool Has(int key) => IndexOf(key) >= 0;
    public string Get(string name) => GetAsString(name, "");
    public List<int> GetPropertyList() => [.. keys];

    public string GetAsString(string name, string otherwise = "") => Find(name) ?? otherwise;
    public int GetAsInt(string name, int otherwise = 0) => Number(name, otherwise, NumberStyles.Integer);
    public long GetAsLong(string name, long otherwise = 0) => Number(name, otherwise, NumberStyles.Integer);
    public float GetAsFloat(string name, float otherwise = 0) => Number(name, otherwise, NumberStyles.Float);
    public double GetAsDouble(string name, double otherwise = 0) => Number(name, otherwise, NumberStyles.Float);

    public bool GetAsBool(string name, bool otherwise = false)
    {
        var text = Find(name);
        if (string.IsNullOrEmpty(text)) return otherwise;
        if (text.Equals("true", StringComparison.OrdinalIgnoreCase)) return true;
        if (text.Equals("false", StringComparison.OrdinalIgnoreCase)) return false;
        var number = GetAsInt(name);
        return number == 0 ? false : number > 0 || otherwise;
    }

    public Range GetAsRange(string name, float defaultMin = 0, float defaultMax = 1) =>
        new(GetAsFloat(name + "Min", defaultMin), GetAsFloat(name + "Max", defaultMax));

    public RangeInt GetAsRangeInt(string name, int defaultMin = 0, int defaultMax = 1) =>
        new(GetAsInt(name + "Min", defaultMin), GetAsInt(name + "Max", defaultMax));

    /// <summary>Empty parts are kept; a missing attribute gives one part made from the empty text.</summary>
    public List<T> GetAsList<T>(string name, string separator) => [.. GetAsArray<T>(name, separator)];

    public T[] GetAsArray<T>(string name, string separator) =>
        Array.ConvertAll(Get(name).Split(separator), part => ParseValue<T>(part, default!));

    /// <summary>Never fails: what does not read as a T is the other value.</summary>
    public static T ParseValue<T>(string raw, T otherwise)
    {
        if (typeof(T) == typeof(string)) return (T)(object)raw;
        if (typeof(T) == typeof(int)) return int.TryParse(raw, NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? (T)(object)number : otherwise;
        if (typeof(T) == typeof(long))
            return long.TryParse(raw, NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? (T)(object)number : otherwise;
        if (typeof(T) == typeof(float))
            return float.TryParse(raw, NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? (T)(object)number : otherwise;
        if (typeof(T) == typeof(double))
            return double.TryParse(raw, NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? (T)(object)number : otherwise;
        if (typeof(T).IsEnum)
            return int.TryParse(raw, NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? (T)Enum.ToObject(typeof(T), number) : otherwise;
        if (typeof(T) != typeof(bool)) return otherwise;
        if (bool.TryParse(raw, out var flag)) return (T)(object)flag;
        var value = ParseValue(raw, -1);
        return value < 0 ? otherwise : (T)(object)(value > 0);
    }

    public void SetValue(string name, string value) => Set(KeyOf(name), value);

    /// <summary>Does nothing if the row has no such attribute.</summary>
    public void ChangeValue(string name, string value, bool keepOriginal) => ChangeValue(KeyOf(name), value, keepOriginal);

    public void ChangeValue(int key, string value, bool keepOriginal)
    {
        var index = IndexOf(key);
        if (index < 0) return;
        if (keepOriginal) (originals ??= []).TryAdd(key, values[index]);
        values[index] = value;
    }

    /// <summary>Does nothing if the row has the attribute already.</summary>
    public void AddValue(string name, string value, bool keepOriginal) => AddValue(KeyOf(name), value, keepOriginal);

    public void AddValue(int key, string value, bool keepOriginal)
    {
        if (Has(key)) return;
        if (keepOriginal) (originals ??= []).TryAdd(key, "");
        Set(key, value);
    }

    public void ChangeValueByCustomizer(string name, string value, long code)
    {
        ChangeValue(name, value, keepOriginal: true);
        customizationCode = code;
    }

    public void AddValueByCustomizer(string name, string value, long code)
    {
        AddValue(name, value, keepOriginal: true);
        customizationCode = code;
    }

    /// <summary>Takes back what the customiser did. An attribute that was empty before is removed.</summary>
    public void ResetToOriginalValues()
    {
        foreach (var (key, value) in originals ?? [])
        {
            if (value.Length > 0) ChangeValue(key, value, keepOriginal: false);
            else if (IndexOf(key) is >= 0 and var index)
            {
                keys.RemoveAt(index);
                values.RemoveAt(index);
            }
        }
        originals = null;
        customizationCode = -1;
    }

    public void WriteToFile(BinaryWriter writer)
    {
        writer.Write(sku);
        writer.Write(keys.Count);
        for (var i = 0; i < keys.Count; i++)
        {
            writer.Write(keys[i]);
            writer.Write(values[i]);
        }
    }

    public void ReadFromFile(BinaryReader reader)
    {
        sku = reader.ReadString();
        for (var left = reader.ReadInt32(); left > 0; left--) Set(reader.ReadInt32(), reader.ReadString());
    }

    public override string ToString() => Origin.Length > 0 ? $"{Origin}, {sku}" : sku;

    internal void Read(string name, string value)
    {
        if (Has(name)) throw new FormatException($"{name} cannot be told from another attribute of the row; one of them needs another name.");
        Set(KeyOf(name), value);
        if (name == "sku") sku = value;
    }

    private void Set(int key, string value)
    {
        var index = IndexOf(key);
        if (index >= 0)
        {
            values[index] = value;
            return;
        }
        keys.Add(key);
        values.Add(value);
    }

    private int IndexOf(int key) => CollectionsMarshal.AsSpan(keys).IndexOf(key);

    private string? Find(string name) => Find(KeyOf(name));

    internal string? Find(int key) => IndexOf(key) is >= 0 and var index ? values[index] : null;

    private T Number<T>(string name, T otherwise, NumberStyles style) where T : System.Numerics.INumberBase<T>
    {
        var text = Find(name);
        if (string.IsNullOrEmpty(text)) return otherwise;
        return T.TryParse(text, style, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"{this}: {name}=\"{text}\" is not a number.");
    }
}
