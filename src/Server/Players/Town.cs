using Stonewake.Server.Storage;

namespace Stonewake.Server.Players;

/// <summary>All players of this server. Whoever came first has brought the town along: its people are his, and what all share lies among his
/// documents.</summary>
internal sealed class Town(Database database, ServerContent content, ServerSettings settings)
{
    private readonly Dictionary<long, ServerPlayer> players = [];
    private long? first;

    public ServerPlayer First => Find(first ??= (long)database.Value("SELECT min(uid) FROM account")!)!;

    /// <summary>None for townsfolk and for an unknown account.</summary>
    public ServerPlayer? Find(long uid)
    {
        if (players.TryGetValue(uid, out var player)) return player;
        if (uid >= People.FirstUid || database.Value("SELECT uid FROM account WHERE uid = $0", uid) is null) return null;
        return players[uid] = new ServerPlayer(uid, this, database, content, settings);
    }

    /// <summary>Writes what anybody has done, or nothing if something of it has no text form.</summary>
    public void Save()
    {
        foreach (var write in players.Values.Select(static player => player.Documents.Prepare()).ToArray()) write();
    }

    /// <summary>The next reader sees what the database holds.</summary>
    public void Forget()
    {
        foreach (var player in players.Values) player.Documents.Forget();
    }

    /// <summary>Everybody is another object from now on.</summary>
    public void Leave() => players.Clear();
}
