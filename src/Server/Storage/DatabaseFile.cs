using System.Globalization;
using Microsoft.Data.Sqlite;
using Stonewake.Rules.Platform;

namespace Stonewake.Server.Storage;

/// <summary>
/// Opens the player's file. If it is damaged, or has lost what a copy still knows, it is set aside and the newest sound copy takes its place.
/// </summary>
internal static class DatabaseFile
{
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
        // What players allow to record. Theirs are the only rows that are made to be thrown away.
        """
        CREATE TABLE tracked (uid INTEGER NOT NULL, at INTEGER NOT NULL, event TEXT NOT NULL, json TEXT NOT NULL, PRIMARY KEY (uid, at, event)) STRICT, WITHOUT ROWID;
        CREATE TABLE report (id INTEGER PRIMARY KEY, uid INTEGER NOT NULL, at INTEGER NOT NULL, code TEXT NOT NULL, json TEXT NOT NULL) STRICT;
        """,
    ];

    /// <summary>What the system says when a disk is full, when it is write-protected, and when another program has the file.</summary>
    private const int NoSpace = 28, NoSpaceOnWindows = unchecked((int)0x80070070), Protected = 30, ProtectedOnWindows = unchecked((int)0x80070013),
        HeldOnWindows = unchecked((int)0x80070020);

    /// <summary>The logs go first: read together with another file they would spoil that one.</summary>
    private static readonly string[] Parts = ["-wal", "-shm", "-journal", ""];

    /// <summary>Whose game a file holds, and how far it has come: the newest session and its newest action. Both only ever rise.</summary>
    private sealed record Progress(string Game, long Session, long Action, DateTime Time)
    {
        public static readonly Progress None = new("", 0, 0, default);

        public bool IsBeyond(Progress other) => (Session, Action).CompareTo((other.Session, other.Action)) > 0;
    }

    private sealed record Copy(string Path, Progress Progress);

    public static (Database Database, Recovery? Recovery) Open(string file, DateTime now, Action<string> log)
    {
        try
        {
            for (var left = 20; ; left--)
            {
                try { return OpenNewest(file, now, log); }
                // Scanners and backups keep a file to themselves for a moment.
                catch (IOException error) when (left > 0 && error.HResult == HeldOnWindows) { Thread.Sleep(100); }
            }
        }
        catch (Exception error) when (error is SqliteException or IOException and not ClosedGameException or UnauthorizedAccessException)
        {
            throw new ClosedGameException(Why(error), Path.GetFullPath(file), error.Message, error);
        }
    }

    private static WhyClosed Why(Exception error) => error switch
    {
        UnauthorizedAccessException or IOException { HResult: Protected or ProtectedOnWindows } or SqliteException
        {
            SqliteErrorCode: SQLitePCL.raw.SQLITE_READONLY
            or SQLitePCL.raw.SQLITE_CANTOPEN or SQLitePCL.raw.SQLITE_PERM
        } => WhyClosed.IsProtected,
        SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_FULL } or IOException { HResult: NoSpace or NoSpaceOnWindows } => WhyClosed.DiskIsFull,
        _ => WhyClosed.Other,
    };

    private static (Database Database, Recovery? Recovery) OpenNewest(string file, DateTime now, Action<string> log)
    {
        var folder = Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        // Whatever was being written when the program was killed.
        foreach (var ending in (string[])["*.new", "*.new-journal"])
            foreach (var unfinished in folder.GetFiles(Path.GetFileName(file) + ending)) Leftover.Delete(unfinished.FullName);
        var isWhole = IsWhole(file);
        // It belongs to the file that was here before, and would spoil this one.
        if (isWhole) SetAside(file, now, "-wal", "-shm", "-journal");
        var progress = Path.Exists(file) ? Check(file, log) : Progress.None;
        var copies = SafetyCopies.Of(file).Select(static path => new Copy(path, Reach(path))).ToArray();
        Recovery? recovery = null;
        // A file that is empty or has lost its last changes looks sound, but a copy knows more.
        if (Newer(copies, progress, isWhole, progress?.Game ?? Reach(file).Game).FirstOrDefault(copy => Check(copy.Path, log) is not null) is { } newest)
        {
            Replace(file, newest.Path, now);
            progress = newest.Progress;
            recovery = new(progress.Time);
            log($"The player's game goes on from {Path.GetFileName(newest.Path)}.");
        }
        else if (progress is null)
        {
            SetAside(file, now, Parts);
            recovery = new(null);
            log("There is no copy of the player's game, so a new one begins.");
        }
        // They came from another game, or from a later state that the player has replaced. One day they would take the place of his own.
        foreach (var copy in copies.Where(copy => copy.Progress.Game != progress?.Game || copy.Progress.IsBeyond(progress)))
        {
            try
            {
                File.Move(copy.Path, Path.ChangeExtension(copy.Path, "other"), overwrite: true);
                log($"{Path.GetFileName(copy.Path)} does not belong to this game and was set aside.");
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // Another program holds it, which may also be why it could not be read.
                log($"{Path.GetFileName(copy.Path)} stays where it is: {error.Message}");
            }
        }
        var database = new Database(file);
        // Otherwise only the first thing that the player does would tell.
        if (database.IsReadOnly) throw new UnauthorizedAccessException("The file is write-protected.");
        database.Execute("PRAGMA journal_mode = WAL");
        // A commit is in the hands of the system then: it survives the end of this program at once, and a loss of power a moment later.
        database.Execute("PRAGMA synchronous = NORMAL");
        // What is read often is kept as documents anyway.
        database.Execute("PRAGMA cache_size = -256");
        // The fewer pages wait in the log, the less is lost with it.
        database.Execute("PRAGMA wal_autocheckpoint = 100");
        Migrate(database);
        return (database, recovery);
    }

    /// <summary>Brings the log into the file, which from then on is whole without it.</summary>
    public static void Close(Database database, Action<string> log)
    {
        using (database)
        {
            try
            {
                database.Execute("PRAGMA journal_mode = DELETE");
            }
            catch (SqliteException error)
            {
                // The next start reads the log.
                log($"The player's file was not closed: {error.Message}");
            }
        }
    }

    /// <summary>Its head says that no log belongs to it: it was closed in order, or is a copy. So the player has it as he wants it.</summary>
    private static bool IsWhole(string file)
    {
        const int WayOfWriting = 18, WithoutLog = 1;
        if (!File.Exists(file)) return false;
        var head = new byte[WayOfWriting + 1];
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        return stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length
            && head.AsSpan().StartsWith("SQLite format 3"u8) && head[WayOfWriting] == WithoutLog;
    }

    /// <summary>The copies that know more than the file, the best first.</summary>
    /// <param name="progress">None if the file is damaged.</param>
    /// <param name="game">Whose file it is, as far as that can be read.</param>
    private static IEnumerable<Copy> Newer(Copy[] copies, Progress? progress, bool isWhole, string game)
    {
        if (progress is not null && progress != Progress.None)
            return isWhole ? [] : Sort(copies.Where(copy => copy.Progress.Game == game && copy.Progress.IsBeyond(progress)));
        return copies.Where(static copy => copy.Progress != Progress.None).GroupBy(static copy => copy.Progress.Game)
            .OrderByDescending(copies => copies.Key == game).ThenByDescending(static copies => copies.Max(static copy => copy.Progress.Time)).SelectMany(Sort);

        static IEnumerable<Copy> Sort(IEnumerable<Copy> copies) => copies.OrderByDescending(static copy => (copy.Progress.Session, copy.Progress.Action, copy.Progress.Time));
    }

    public static bool IsSound(string file, Action<string> log) => Check(file, log) is not null;

    /// <summary>Reads everything. None if something can't be read.</summary>
    private static Progress? Check(string file, Action<string> log)
    {
        try
        {
            using var database = new Database(file);
            if (database.Value("PRAGMA integrity_check(1)") is not "ok" and var problem) throw new SqliteException(problem as string, SQLitePCL.raw.SQLITE_CORRUPT);
            if (Version(database) > Steps.Length)
                throw new ClosedGameException(WhyClosed.IsFromNewerVersion, Path.GetFullPath(file), "A newer version of the game has written it.");
            if (Version(database) == 0) return Progress.None;
            if (database.Value("SELECT kind || ' ' || id FROM document WHERE NOT json_valid(json) OR json_type(json) <> 'object' LIMIT 1") is string unreadable)
                throw new SqliteException($"{unreadable} cannot be read.", SQLitePCL.raw.SQLITE_CORRUPT);
            return Reach(database);
        }
        catch (SqliteException error) when (error.SqliteErrorCode is SQLitePCL.raw.SQLITE_CORRUPT or SQLitePCL.raw.SQLITE_NOTADB or SQLitePCL.raw.SQLITE_ERROR
            || Directory.Exists(file))
        {
            log($"{Path.GetFileName(file)} is damaged: {error.Message}");
            return null;
        }
    }

    private static Progress Reach(string copy)
    {
        try
        {
            using var database = new Database(copy);
            return Reach(database);
        }
        catch (SqliteException)
        {
            return Progress.None;
        }
    }

    private static Progress Reach(Database database) => database.Rows(
        static row => new Progress(row.GetString(0), row.GetInt64(1), row.GetInt64(2), DateTime.UnixEpoch.AddMilliseconds(row.GetInt64(3))),
        """
        SELECT platform || ' ' || created, coalesce(sid, 0), (SELECT coalesce(max(aid), 0) FROM result WHERE result.sid = newest.sid), (SELECT max(lastSeen) FROM account)
        FROM account, (SELECT max(sid) AS sid FROM session) AS newest ORDER BY uid LIMIT 1
        """).FirstOrDefault(Progress.None);

    /// <summary>Whenever this stops, the next start finds the old file, or none and the copy.</summary>
    private static void Replace(string file, string copy, DateTime now)
    {
        var next = file + ".new";
        File.Copy(copy, next, overwrite: true);
        using (var written = File.OpenHandle(next, FileMode.Open, FileAccess.ReadWrite)) RandomAccess.FlushToDisk(written);
        SetAside(file, now, Parts);
        File.Move(next, file);
    }

    private static void SetAside(string file, DateTime now, params ReadOnlySpan<string> parts)
    {
        var aside = $"{file}.damaged-{now.ToString("yyyyMMdd-HHmmss", CultureInfo.InvariantCulture)}";
        foreach (var part in parts)
        {
            if (File.Exists(file + part)) File.Move(file + part, aside + part, overwrite: true);
            else if (Directory.Exists(file + part)) Directory.Move(file + part, aside + part);
        }
    }

    private static long Version(Database database) => (long)database.Value("PRAGMA user_version")!;

    private static void Migrate(Database database)
    {
        for (var done = Version(database); done < Steps.Length; done++)
            database.Transaction(() => database.Execute($"{Steps[done]} PRAGMA user_version = {done + 1}"));
    }
}
