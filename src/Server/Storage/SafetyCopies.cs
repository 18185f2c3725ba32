using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Stonewake.Server.Storage;

/// <summary>Copies of the player's file beside it, made while he plays and when he ends. Of the last days the newest one stays.</summary>
internal sealed class SafetyCopies(string file, Reserve reserve, Func<DateTime> now, Action<string> log) : IDisposable
{
    private const int Days = 3, OfToday = 2;
    private static readonly TimeSpan Pause = TimeSpan.FromMinutes(1);

    /// <summary>Otherwise Windows leaves it to the file system what a pattern with several dots means.</summary>
    private static readonly EnumerationOptions Plain = new() { MatchType = MatchType.Simple, AttributesToSkip = 0, IgnoreInaccessible = false };

    private Task making = Task.CompletedTask;
    private DateTime last;
    private bool hasChanged;

    /// <summary>In no order that means anything: the clock may have been wrong.</summary>
    public static string[] Of(string file) => Directory.GetFiles(Path.GetDirectoryName(Path.GetFullPath(file))!, Path.GetFileName(file) + ".*.copy", Plain);

    /// <summary>Something was stored. Nobody waits for the copy.</summary>
    public void Changed()
    {
        hasChanged = true;
        if (!making.IsCompleted || (now() - last).Duration() < Pause) return;
        (last, hasChanged) = (now(), false);
        making = Task.Run(() => Make(last));
    }

    /// <summary>Takes something out of the copies too, also out of the one that is being made. Nobody waits for it. Neither they nor the player's
    /// file have it in their free pages afterwards.</summary>
    public void Correct(Action<Database> change) => making = making.ContinueWith(_ =>
    {
        foreach (var copy in Of(file)) Clean(copy, change);
        Clean(file, static database => { });
    }, TaskScheduler.Default);

    public void Dispose()
    {
        making.Wait();
        if (hasChanged) Make(now());
    }

    private void Clean(string place, Action<Database> change)
    {
        try
        {
            using var database = new Database(place);
            change(database);
            database.Execute("VACUUM");
            // The log of the last commits would still have it.
            database.Execute("PRAGMA wal_checkpoint(TRUNCATE)");
        }
        catch (SqliteException error)
        {
            log($"{Path.GetFileName(place)} could not be cleaned: {error.Message}");
        }
    }

    private void Make(DateTime time)
    {
        // On a full disk the game itself needs the room.
        if (!reserve.Take()) return;
        var copy = $"{file}.{time.ToString("yyyyMMdd-HHmmss", CultureInfo.InvariantCulture)}.copy";
        var next = copy + ".new";
        try
        {
            File.Delete(next);
            using (var database = new Database(file)) database.Execute("VACUUM INTO $0", next);
            if (!DatabaseFile.IsSound(next, log)) throw new IOException("It is damaged.");
            using (var written = File.OpenHandle(next, FileMode.Open, FileAccess.ReadWrite)) RandomAccess.FlushToDisk(written);
            File.Move(next, copy, overwrite: true);
            foreach (var old in Superfluous())
                if (old != copy) Leftover.Delete(old);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            log($"The player's file could not be copied: {error.Message}");
            // Half a copy would only fill the disk further.
            Leftover.Delete(next);
        }
    }

    private IEnumerable<string> Superfluous()
    {
        var day = Path.GetFileName(file).Length + 1;
        var days = Of(file).OrderDescending(StringComparer.Ordinal).GroupBy(copy => Path.GetFileName(copy).Substring(day, 8)).ToArray();
        return days.SelectMany(static (copies, age) => copies.Skip(age == 0 ? OfToday : age < Days ? 1 : 0));
    }
}
