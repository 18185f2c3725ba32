using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Stonewake.Rules.Json;

namespace Stonewake.Server.Storage;

/// <summary>The JSON documents of one player: a group of the state ("state"), or a thing with an id ("creature", "rune", "letter").
/// They stay in memory until what has changed is written.</summary>
internal sealed class Documents(Database database, long uid)
{
    private sealed class Entry
    {
        public JsonObject? Json;
    }

    private readonly Dictionary<string, OrderedDictionary<string, Entry>> kinds = [];
    private readonly HashSet<(string Kind, string Id)> changed = [];

    /// <summary>For reading only.</summary>
    public JsonObject? Find(string kind, string id) => Kind(kind).GetValueOrDefault(id)?.Json;

    /// <summary>For changing. A missing document is made.</summary>
    public JsonObject Change(string kind, string id)
    {
        var entries = Kind(kind);
        if (!entries.TryGetValue(id, out var entry)) entries[id] = entry = new();
        changed.Add((kind, id));
        return entry.Json ??= [];
    }

    public void Put(string kind, string id, JsonObject json)
    {
        Change(kind, id);
        Kind(kind)[id].Json = json;
    }

    public bool Remove(string kind, string id)
    {
        if (Find(kind, id) is null) return false;
        Kind(kind)[id].Json = null;
        changed.Add((kind, id));
        return true;
    }

    public void RemoveAll()
    {
        foreach (var kind in database.Rows(static row => row.GetString(0), "SELECT DISTINCT kind FROM document WHERE uid = $0", uid).Union(kinds.Keys)
            .ToArray())
            foreach (var (id, _) in All(kind)) Remove(kind, id);
    }

    public IEnumerable<KeyValuePair<string, JsonObject>> All(string kind) =>
        Kind(kind).Where(entry => entry.Value.Json is not null).Select(entry => KeyValuePair.Create(entry.Key, entry.Value.Json!)).ToArray();

    /// <summary>Fails if one of them has no text form.</summary>
    /// <returns>Writes what has changed.</returns>
    public Action Prepare()
    {
        var texts = changed.Select(document => (document.Kind, document.Id, Find(document.Kind, document.Id)?.ToJsonString())).ToArray();
        return () =>
        {
            foreach (var (kind, id, text) in texts)
            {
                if (text is not null) database.Execute("INSERT OR REPLACE INTO document VALUES ($0, $1, $2, $3)", uid, kind, id, text);
                else
                {
                    database.Execute("DELETE FROM document WHERE uid = $0 AND kind = $1 AND id = $2", uid, kind, id);
                    Kind(kind).Remove(id);
                }
            }
            changed.Clear();
        };
    }

    /// <summary>The next reader sees what the database holds.</summary>
    public void Forget()
    {
        changed.Clear();
        kinds.Clear();
    }

    private OrderedDictionary<string, Entry> Kind(string kind)
    {
        if (kinds.TryGetValue(kind, out var entries)) return entries;
        entries = [];
        foreach (var (id, json) in database.Rows(row => (row.GetString(0), row.GetString(1)),
            "SELECT id, json FROM document WHERE uid = $0 AND kind = $1", uid, kind))
            entries[id] = new()
            {
                Json = JsonReading.Parse(json) as JsonObject
                    ?? throw new SqliteException($"The stored {kind} {id} cannot be read.", SQLitePCL.raw.SQLITE_CORRUPT)
            };
        return kinds[kind] = entries;
    }
}
