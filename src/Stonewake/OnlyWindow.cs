using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;

/// <summary>One player has one window. Whoever starts the game again gets the first one to see.</summary>
internal sealed class OnlyWindow : IDisposable
{
    private const int LongestCall = 2000;

    private readonly string folder;
    private readonly FileStream? held;
    private readonly CancellationTokenSource end = new();
    private Task listening = Task.CompletedTask;

    private OnlyWindow(string folder, FileStream? held) => (this.folder, this.held) = (folder, held);

    /// <summary>None if the player's game is open already; it has been called to the front then.</summary>
    /// <param name="folder">Where the player's game is.</param>
    public static OnlyWindow? Open(string folder)
    {
        var sign = Path.Combine(folder, "open");
        try
        {
            Directory.CreateDirectory(folder);
            return new(folder, Hold(sign));
        }
        catch (IOException) when (File.Exists(sign))
        {
            if (Call(folder)) return null;
            // Without an answer the other window only doesn't come to the front. Or there is none: scanners and backups hold a file for a moment, too.
            try { return new(folder, Hold(sign)); }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return null; }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Nothing can be written there; the server says so.
            return new(folder, null);
        }
    }

    private static bool Call(string folder)
    {
        using var call = new NamedPipeClientStream(".", Name(folder), PipeDirection.Out, PipeOptions.CurrentUserOnly);
        try
        {
            call.Connect(LongestCall);
            return true;
        }
        catch (Exception) { return false; }
    }

    private static FileStream Hold(string sign)
    {
        try { return new(sign, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None); }
        // A write-protected disk may have the file of an earlier start, held by nobody.
        catch (IOException) when (File.Exists(sign)) { return new(sign, FileMode.Open, FileAccess.Read, FileShare.None); }
    }

    /// <param name="called">Another start wants to see the window.</param>
    public void Listen(Action called, EngineLog log) => listening = Hear(called, log);

    private async Task Hear(Action called, EngineLog log)
    {
        try
        {
            while (true)
            {
                using var pipe = new NamedPipeServerStream(Name(folder), PipeDirection.In, 1,
                    PipeTransmissionMode.Byte, PipeOptions.CurrentUserOnly | PipeOptions.Asynchronous);
                await pipe.WaitForConnectionAsync(end.Token).ConfigureAwait(false);
                called();
            }
        }
        catch (OperationCanceledException) { }
        // The name can be taken, or too long for the system. The game needs it for nothing else.
        catch (Exception error) { log.Warning($"A second start of the game cannot call this window: {error.Message}"); }
    }

    public void Dispose()
    {
        end.Cancel();
        // The pipe is a file that goes with its listener.
        listening.Wait(LongestCall);
        held?.Dispose();
    }

    private static string Name(string folder) => "stonewake-" + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(folder)))[..16];
}
