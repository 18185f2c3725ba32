using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Stonewake.Server.Storage;

/// <summary>Opens the player's file. A damaged one is set aside and the newest sound copy takes its place.</summary>
internal static class DatabaseFile
{
    private const int Copies = 3;

    /// <summary>Each step runs once, in a transaction of its own. Add steps, never change one.</summary>
    private static readonly string[] Steps =
    [
        """
        CREATE TABLE account (uid INTEGER PRIMARY KEY, platform TEXT NOT NULL UNIQUE, created INTEGER NOT NULL, new INTEGER NOT NULL, played INTEGER NOT NULL DEFAULT 0, lastSeen INTEGER NOT NULL DEFAULT 0) STRICT;
        CREATE TABLE session (sid INTEGER PRIMARY KEY, uid INTEGER NOT NULL, token TEXT NOT NULL, lastAction INTEGER NOT NULL DEFAULT 0, open INTEGER NOT NULL DEFAULT 0) STRICT;
        CREATE TABLE document (uid INTEGER NOT NULL, kind TEXT NOT NULL, id TEXT NOT NULL, json TEXT NOT NULL, PRIMARY KEY (uid, kind, id)) STRICT, WITHOUT ROWID;
        CREATE TABLE reply (sid INTEGER NOT NULL, pid INTEGER NOT NULL, hash TEXT NOT NULL, body TEXT NOT NULL, PRIMARY KEY (sid, pid, hash)) STRICT, WITHOUT ROWID;
        CREATE TABLE result (sid INTEGER NOT NULL, aid INTEGER NOT NULL, json TEXT NOT NULL, PRIMARY KEY (sid, aid)) STRICT, WITHOUT ROWID;
        """,
        // The results of its actions are all that a repeated packet needs.
        """
        DROP TABLE reply;
        ALTER TABLE session DROP COLUMN lastAction;
        """,
    ];

    public static Database Open(string file, DateTime now, Action<string> log)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        var database = TryOpen(file, log) ?? Restore(file, now, log);
        Migrate(database);
        Copy(database, file, now, log);
        return database;
    }

    private static Database? TryOpen(string file, Action<string> log)
    {
        Database? database = null;
        try
        {
            if (!File.Exists(file) && CopiesOf(file).Any()) return null;
            database = new Database(file);
            database.Execute("PRAGMA journal_mode = WAL");
            // A commit is in the hands of the system then: it survives the end of this program at once, and a loss of power a moment later.
            database.Execute("PRAGMA synchronous = NORMAL");
            // What is read often is kept as documents anyway.
            database.Execute("PRAGMA cache_size = -256");
            if (database.Value("PRAGMA quick_check(1)") is "ok") return database;
            log("The player's file is damaged.");
        }
        catch (SqliteException error) when (error.SqliteErrorCode is 11 or 26) // damaged, or no database at all
        {
            log($"The player's file is damaged: {error.Message}");
        }
        database?.Dispose();
        return null;
    }

    private static Database Restore(string file, DateTime now, Action<string> log)
    {
        var aside = $"{file}.damaged-{now.ToString("yyyyMMdd-HHmmss", CultureInfo.InvariantCulture)}";
        foreach (var part in new[] { "", "-wal", "-shm" })
            if (File.Exists(file + part)) File.Move(file + part, aside + part, overwrite: true);
        foreach (var copy in CopiesOf(file))
        {
            File.Copy(copy, file, overwrite: true);
            if (TryOpen(file, log) is not { } database) continue;
            log($"It was replaced by the copy {Path.GetFileName(copy)}.");
            return database;
        }
        if (File.Exists(aside)) log($"There is no copy of it. It is kept as {Path.GetFileName(aside)}, and a new game begins.");
        return TryOpen(file, log) ?? throw new IOException("The player's file cannot be made.");
    }

    private static void Migrate(Database database)
    {
        var done = Convert.ToInt32(database.Value("PRAGMA user_version"), CultureInfo.InvariantCulture);
        if (done > Steps.Length) throw new IOException("The player's file was written by a newer version of the game.");
        for (; done < Steps.Length; done++)
            database.Transaction(() => database.Execute($"{Steps[done]} PRAGMA user_version = {done + 1}"));
    }

    /// <summary>One a day, before the day's first change.</summary>
    private static void Copy(Database database, string file, DateTime now, Action<string> log)
    {
        var today = $"{file}.{now.ToString("yyyyMMdd", CultureInfo.InvariantCulture)}.copy";
        if (File.Exists(today) || database.Value("SELECT uid FROM account LIMIT 1") is null) return;
        try
        {
            File.Delete(today + ".new");
            database.Execute("VACUUM INTO $0", today + ".new");
            File.Move(today + ".new", today);
            foreach (var old in CopiesOf(file).Skip(Copies)) File.Delete(old);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            log($"The daily copy of the player's file could not be made: {error.Message}");
            // Half a copy would only fill the disk further.
            File.Delete(today + ".new");
        }
    }

    /// <summary>The newest first.</summary>
    private static IEnumerable<string> CopiesOf(string file) =>
        Directory.GetFiles(Path.GetDirectoryName(Path.GetFullPath(file))!, Path.GetFileName(file) + ".*.copy").OrderDescending(StringComparer.Ordinal).ToArray();
}
