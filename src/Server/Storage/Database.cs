using Microsoft.Data.Sqlite;

namespace Stonewake.Server.Storage;

/// <summary>One SQLite file. What a transaction has committed survives the end of the program, however sudden. To be safe from a loss
/// of power the log has to reach the disk too: that happens a moment later, for all commits of that moment together.</summary>
internal sealed class Database : IDisposable
{
    private static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(20);

    private readonly SqliteConnection connection;
    private readonly string log;
    private readonly Dictionary<string, SqliteCommand> commands = [];
    private int isFlushing;

    public Database(string file)
    {
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        connection.Open();
        log = file + "-wal";
    }

    /// <summary>The library opens a file that it may not write to all the same.</summary>
    public bool IsReadOnly => SQLitePCL.raw.sqlite3_db_readonly(connection.Handle, "main") == 1;

    /// <summary>Something new is in the file.</summary>
    public event Action? Committed;

    /// <summary>Runs everything or nothing.</summary>
    public T Transaction<T>(Func<T> work)
    {
        Execute("BEGIN IMMEDIATE");
        try
        {
            var result = work();
            Execute("COMMIT");
            if (Interlocked.Exchange(ref isFlushing, 1) == 0) _ = FlushLog();
            Committed?.Invoke();
            return result;
        }
        catch
        {
            // A full disk may have ended the transaction already.
            if (SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0) Execute("ROLLBACK");
            throw;
        }
    }

    /// <summary>Values stand for $0, $1 and so on. Returns the number of changed rows.</summary>
    public int Execute(string sql, params ReadOnlySpan<object?> values) => Command(sql, values).ExecuteNonQuery();

    /// <summary>The first column of the first row, or none.</summary>
    public object? Value(string sql, params ReadOnlySpan<object?> values) => Command(sql, values).ExecuteScalar() is { } value and not DBNull ? value : null;

    public List<T> Rows<T>(Func<SqliteDataReader, T> read, string sql, params ReadOnlySpan<object?> values)
    {
        var rows = new List<T>();
        using var reader = Command(sql, values).ExecuteReader();
        while (reader.Read()) rows.Add(read(reader));
        return rows;
    }

    public void Dispose()
    {
        foreach (var command in commands.Values) command.Dispose();
        connection.Dispose();
    }

    private async Task FlushLog()
    {
        await Task.Delay(Moment).ConfigureAwait(false);
        // What is committed from here on needs another time.
        Volatile.Write(ref isFlushing, 0);
        try
        {
            using var file = File.OpenHandle(log, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
            RandomAccess.FlushToDisk(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The database was closed meanwhile, which puts everything on the disk. A disk that fails shows with the next commit.
        }
    }

    private SqliteCommand Command(string sql, ReadOnlySpan<object?> values)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            command = connection.CreateCommand();
            command.CommandText = sql;
            for (var i = 0; i < values.Length; i++) command.Parameters.Add(new SqliteParameter { ParameterName = "$" + i });
            commands[sql] = command;
        }
        for (var i = 0; i < values.Length; i++) command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }
}
