using System.Globalization;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text;

/// <summary>What the program says, in a file of its own for each start. The last few stay, for whoever has to report a fault.</summary>
internal sealed class LogFile : TextWriter
{
    private const int Kept = 5;
    private const long Longest = 1024 * 1024;

    private readonly TextWriter console;
    private readonly StreamWriter? file;
    private readonly Lock gate = new();

    private LogFile(TextWriter console, StreamWriter? file) => (this.console, this.file) = (console, file);

    public override Encoding Encoding => Encoding.UTF8;

    /// <summary>From now on the errors of the whole program go there too.</summary>
    /// <param name="folder">Where the player's game is.</param>
    public static void Open(string folder)
    {
        var console = Console.Error;
        StreamWriter? file = null;
        try
        {
            var logs = Directory.CreateDirectory(Path.Combine(folder, "Logs"));
            foreach (var old in logs.GetFiles("*.log").OrderByDescending(static log => log.Name, StringComparer.Ordinal).Skip(Kept - 1))
            {
                // Another program may hold it. The next start clears it up.
                try { old.Delete(); }
                catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
            }
            var name = DateTime.Now.ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture) + ".log";
            file =
                new StreamWriter(new FileStream(Path.Combine(logs.FullName, name),
                    FileMode.Append, FileAccess.Write, FileShare.ReadWrite))
                { AutoFlush = true };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            console.WriteLine($"Warning: There is no log: {error.Message}");
        }
        var log = new LogFile(console, file);
        Console.SetError(log);
        var version = typeof(LogFile).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion;
        var machine = $"{RuntimeInformation.OSDescription}, {RuntimeInformation.ProcessArchitecture}, {RuntimeInformation.FrameworkDescription}";
        log.Note($"Stonewake {version}, {machine}");
        // The console hears of it from the system.
        AppDomain.CurrentDomain.UnhandledException += (_, end) => log.Note($"The game has fallen: {end.ExceptionObject}");
        AppDomain.CurrentDomain.ProcessExit += (_, _) => log.Note($"The game has ended with {Environment.ExitCode}.");
    }

    public override void Write(char value) => Say(() => console.Write(value));

    public override void WriteLine(string? value)
    {
        Say(() => console.WriteLine(value));
        Note(value);
    }

    /// <summary>The terminal may have been closed.</summary>
    private static void Say(Action what)
    {
        try { what(); }
        catch (IOException) { }
    }

    /// <summary>A full disk, or a fault that comes again and again, must not make it worse.</summary>
    private void Note(string? line)
    {
        if (file is null) return;
        lock (gate)
        {
            try
            {
                if (file.BaseStream.Length < Longest) file.WriteLine($"{DateTime.Now:HH:mm:ss.fff} {line}");
            }
            catch (IOException) { }
        }
    }
}
