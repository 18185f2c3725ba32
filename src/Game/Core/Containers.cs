namespace Stonewake.Game.Core;

/// <summary>A dictionary whose keys stay in the order of their first, and whose values in the order of their last assignment.</summary>
public sealed class IndexedDictionary<TKey, TValue> where TKey : notnull
{
    private readonly Dictionary<TKey, TValue> dictionary = [];
    private readonly List<TKey> keys = [];
    private readonly List<TValue> values = [];

    public int Count => keys.Count;
    public IReadOnlyList<TKey> Keys => keys;
    public IReadOnlyList<TValue> Values => values;

    /// <summary>An unknown key has the type's default value.</summary>
    public TValue? this[TKey key]
    {
        get => dictionary.GetValueOrDefault(key);
        set => Add(key, value!);
    }

    public bool ContainsKey(TKey key) => dictionary.ContainsKey(key);

    /// <summary>A known key gets a new value.</summary>
    public void Add(TKey key, TValue value)
    {
        if (dictionary.TryGetValue(key, out var before)) values.Remove(before);
        else keys.Add(key);
        values.Add(value);
        dictionary[key] = value;
    }

    public void Remove(TKey key)
    {
        if (!dictionary.Remove(key, out var value)) throw new KeyNotFoundException($"There is no {key}.");
        keys.Remove(key);
        values.Remove(value);
    }

    public void Clear()
    {
        dictionary.Clear();
        keys.Clear();
        values.Clear();
    }
}

public sealed class Pair<T1, T2>(T1 first, T2 second)
{
    public T1 First { get; set; } = first;
    public T2 Second { get; set; } = second;
}

/// <summary>Keeps the first value that it is given.</summary>
public sealed class WriteOnce<T>
{
    private T? value;
    private bool hasValue;

    public T? Value
    {
        get => value;
        set
        {
            if (!hasValue) (this.value, hasValue) = (value, true);
        }
    }

    public override string ToString() => value?.ToString() ?? "";

    public static implicit operator T?(WriteOnce<T> once) => once.Value;
}
