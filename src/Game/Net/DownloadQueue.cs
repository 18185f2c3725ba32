namespace Stonewake.Game.Net;

/// <summary>A file on its way into the device's storage.</summary>
public sealed class FileDownload(string key, string url, string saveFile, Action<bool, string, long>? done, bool mustRetry)
{
    private long received = -1;

    public string Key => key;

    /// <summary>-1 until the first bytes have come.</summary>
    public long BytesReceived => Interlocked.Read(ref received);

    internal bool MustRetry => mustRetry;
    internal bool HasCallback => done is not null;
    internal void Finish(bool failed) => done?.Invoke(failed, key, failed ? 0 : BytesReceived);

    /// <summary>The file appears under its name only when it is complete.</summary>
    /// <param name="patience">How long nothing may come.</param>
    internal async Task<bool> Run(HttpClient client, TimeSpan patience, CancellationToken cancelled)
    {
        var part = saveFile + ".part";
        try
        {
            using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancelled);
            var stop = limit.Token;
            limit.CancelAfter(patience);
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(saveFile))!);
            using var response = await client.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, stop).ConfigureAwait(false);
            response.EnsureSuccessStatusCode();
            await using (var target = File.Create(part))
            {
                await using var source = await response.Content.ReadAsStreamAsync(stop).ConfigureAwait(false);
                var buffer = new byte[81920];
                var total = 0L;
                for (int count; (count = await source.ReadAsync(buffer, stop).ConfigureAwait(false)) > 0;)
                {
                    await target.WriteAsync(buffer.AsMemory(0, count), stop).ConfigureAwait(false);
                    Interlocked.Exchange(ref received, total += count);
                    limit.CancelAfter(patience);
                }
            }
            File.Move(part, saveFile, overwrite: true);
            return true;
        }
        catch (Exception)
        {
            // Also an address that is none: the next download waits for the end of this one.
            return false;
        }
    }
}

/// <summary>Loads one file at a time.</summary>
internal sealed class DownloadQueue
{
    private const double SecondsBetweenRetries = 2;

    private readonly List<FileDownload> waiting = [];
    private CancellationTokenSource stop = new();
    private Task<bool>? running;
    private double retryAt;

    public void Add(FileDownload download) => waiting.Add(download);

    public void Update(HttpExchange exchange, GameClock clock)
    {
        if (running is { IsCompleted: true })
        {
            var (download, succeeded, cancelled) = (waiting[0], running.Result, stop.IsCancellationRequested);
            running = null;
            if (cancelled) stop = new();
            if (!succeeded && download.MustRetry && !cancelled) retryAt = clock.RealTime + SecondsBetweenRetries;
            else
            {
                waiting.RemoveAt(0);
                download.Finish(!succeeded);
            }
        }
        if (running is null && waiting.Count > 0 && clock.RealTime >= retryAt) running = waiting[0].Run(exchange.Client, exchange.Patience, stop.Token);
    }

    /// <summary>Cancels the running download, whose failure is told in a later frame, and all that wait and have a callback.</summary>
    public void Reset()
    {
        if (running is not null) stop.Cancel();
        for (var i = waiting.Count - 1; i >= (running is null ? 0 : 1); i--)
        {
            var download = waiting[i];
            if (!download.HasCallback) continue;
            waiting.RemoveAt(i);
            download.Finish(failed: true);
        }
    }
}
