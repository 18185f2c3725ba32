namespace Stonewake.Game.Core;

/// <summary>Gives ids to what the client makes before the server confirms it, and remembers the highest of each kind.</summary>
public sealed class IDManager
{
    public enum eKeyType { E_CREATURES, E_RUNES, E_BUILDINGS, E_PLOTS, E_COUNT }

    private readonly int[] mBiggestID = [.. Enumerable.Range(0, (int)eKeyType.E_COUNT).Select(kind => PersistenceManager.Instance.loadID((eKeyType)kind))];
    private readonly Dictionary<eKeyType, Func<IEnumerable<string>>> owned = [];

    public static IDManager Instance => SingletonManager.Get<IDManager>();

    public int generateNewID(eKeyType kind)
    {
        useIDFromContent(kind, mBiggestID[(int)kind] + 1);
        return mBiggestID[(int)kind];
    }

    /// <summary>Takes note of an id that somebody else has given.</summary>
    public void useIDFromContent(eKeyType kind, int id)
    {
        if (id <= mBiggestID[(int)kind]) return;
        mBiggestID[(int)kind] = id;
        PersistenceManager.Instance.saveID(kind, id);
    }

    /// <summary>Says where the ids of a kind are that the player owns.</summary>
    public void setOwned(eKeyType kind, Func<IEnumerable<string>> ids) => owned[kind] = ids;

    /// <summary>One more than the highest owned id; 1 if nothing is owned. Stores nothing.</summary>
    public int generateNewIDFromRealIDs(eKeyType kind)
    {
        if (!owned.TryGetValue(kind, out var ids)) return kind is eKeyType.E_CREATURES or eKeyType.E_RUNES ? 1 : 0;
        return 1 + ids().Select(id => int.TryParse(id, out var number) ? number : 0).DefaultIfEmpty().Max();
    }
}
