namespace Stonewake.Game.Core;

/// <summary>Owned records by id, in buckets of those that share their filter keys (element, class, rank...), so that a screen
/// can list some of them quickly. All groups together hold at most 64 keys.</summary>
public abstract class TComplexDataManager<T> where T : class
{
    private readonly Dictionary<string, ulong> mKeysLUT = [];
    private readonly OrderedDictionary<ulong, OrderedDictionary<string, T>> mObtainedItems = [];
    private readonly OrderedDictionary<string, ulong> mIDsLUT = [];
    private string[]? mLastFiltersUsed;
    private List<T>? mLastItemsGot;

    public int Count => mIDsLUT.Count;

    /// <summary>The ids in the order of their addition, or in that of the last sorting.</summary>
    public IReadOnlyList<string> Keys => mIDsLUT.Keys;

    public bool exists(string id) => mIDsLUT.ContainsKey(id);

    /// <param name="ids">All of them.</param>
    internal void Sort(IEnumerable<string> ids)
    {
        KeyValuePair<string, ulong>[] sorted = [.. ids.Select(id => KeyValuePair.Create(id, mIDsLUT[id]))];
        mIDsLUT.Clear();
        foreach (var (id, combinedKey) in sorted) mIDsLUT.Add(id, combinedKey);
    }

    /// <summary>The groups of filter keys. A record has one key of each group.</summary>
    protected abstract IEnumerable<IEnumerable<string>> __getKeys();

    /// <summary>The mask of a filter key; 0 for an unknown one. A record's combined key is the sum of its masks.</summary>
    protected ulong __getKey(string filter)
    {
        if (mKeysLUT.Count == 0)
        {
            var bit = 1ul;
            foreach (var key in __getKeys().SelectMany(group => group))
            {
                mKeysLUT[key] = bit;
                bit <<= 1;
            }
        }
        return mKeysLUT.GetValueOrDefault(filter);
    }

    protected void __addItem(string id, ulong combinedKey, T record)
    {
        if (!mObtainedItems.TryGetValue(combinedKey, out var bucket)) mObtainedItems.Add(combinedKey, bucket = []);
        bucket.Remove(id);
        bucket.Add(id, record);
        mIDsLUT.Remove(id);
        mIDsLUT.Add(id, combinedKey);
        mLastItemsGot = null;
    }

    public void removeItem(string id)
    {
        if (!mIDsLUT.Remove(id, out var combinedKey)) return;
        mObtainedItems[combinedKey].Remove(id);
        mLastItemsGot = null;
    }

    /// <summary>Empty and unknown filters let everything through; two keys of one group let nothing through.</summary>
    public List<string> ids(params ReadOnlySpan<string> filters)
    {
        var found = new List<string>();
        foreach (var bucket in Matching(filters)) found.AddRange(bucket.Keys);
        return found;
    }

    /// <summary>The list belongs to this collection and is the same until something changes: read it only.</summary>
    public List<T> items(params ReadOnlySpan<string> filters)
    {
        var sorted = filters.ToArray();
        Array.Sort(sorted, StringComparer.Ordinal);
        if (mLastItemsGot is not null && sorted.AsSpan().SequenceEqual(mLastFiltersUsed)) return mLastItemsGot;
        mLastFiltersUsed = sorted;
        mLastItemsGot = [];
        foreach (var bucket in Matching(filters)) mLastItemsGot.AddRange(bucket.Values);
        return mLastItemsGot;
    }

    /// <summary>None for an unknown id.</summary>
    protected T? find(string id) => mIDsLUT.TryGetValue(id, out var combinedKey) ? mObtainedItems[combinedKey][id] : null;

    public int count(params ReadOnlySpan<string> filters) => Matching(filters).Sum(bucket => bucket.Count);

    private IEnumerable<OrderedDictionary<string, T>> Matching(ReadOnlySpan<string> filters)
    {
        var wanted = 0ul;
        foreach (var filter in filters) wanted |= __getKey(filter);
        return mObtainedItems.Where(bucket => (bucket.Key & wanted) == wanted).Select(bucket => bucket.Value);
    }
}
