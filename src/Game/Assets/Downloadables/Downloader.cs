using System.Net;
using System.Net.Http.Headers;
using ICSharpCode.SharpZipLib.Checksum;

namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Brings one file at a time. What breaks off goes on later where it stopped.</summary>
internal sealed class Downloader(string urlBase, DiskDriver disk, NetworkDriver network) : IDisposable
{
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(30);

    private CancellationTokenSource ended = new();

    /// <summary>Bytes a second of the last transfer.</summary>
    public float Speed { get; private set; }

    /// <param name="refusal">Asked before every block: why the transfer may not go on.</param>
    public Task<Error?> StartDownloadThread(CatalogEntryStatus entry, Func<Error?> refusal)
    {
        var end = ended.Token;
        return Task.Run(() => DoDownload(entry, refusal, end));
    }

    private async Task<Error?> DoDownload(CatalogEntryStatus entry, Func<Error?> refusal, CancellationToken end)
    {
        try
        {
            disk.Directory_CreateDirectory(Path.GetDirectoryName(entry.PartPath)!);
            entry.DownloadedBytes = disk.File_Exists(entry.PartPath) ? disk.File_GetInfo(entry.PartPath).Length : 0;
            var isThere = entry.TotalBytes > 0 && entry.DownloadedBytes >= entry.TotalBytes;
            var error = isThere ? null : await Receive(entry, refusal, end).ConfigureAwait(false);
            end.ThrowIfCancellationRequested();
            return error ?? Accept(entry);
        }
        catch (Exception fault)
        {
            return new Error(fault);
        }
        finally
        {
            Speed = 0;
        }
    }

    public void AbortDownload()
    {
        ended.Cancel();
        ended = new CancellationTokenSource();
    }

    public void Dispose()
    {
        ended.Cancel();
        network.Dispose();
    }

    private async Task<Error?> Receive(CatalogEntryStatus entry, Func<Error?> refusal, CancellationToken end)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(end);
        patience.CancelAfter(LongestSilence);
        using var request = network.CreateHttpWebRequest($"{urlBase}{entry.Crc}/{entry.Id}");
        if (entry.DownloadedBytes > 0) request.Headers.Range = new RangeHeaderValue(entry.DownloadedBytes, null);
        using var response = await network.GetResponse(request, patience.Token).ConfigureAwait(false);
        var status = (HttpStatusCode)network.GetResponseStatusCodeAsInt(response);
        if ((int)status is < 200 or > 299) throw new HttpRequestException($"The server says {(int)status}.", null, status);
        if (entry.TotalBytes > 0 && network.GetResponseContentLength(response) == 0) return new Error(Error.EType.Network_Server_Size_Mismatch);

        // A server that does not continue a file sends it from the beginning.
        var continues = status == HttpStatusCode.PartialContent;
        if (!continues) entry.DownloadedBytes = 0;
        await using var target = disk.File_Open(entry.PartPath, continues ? FileMode.Append : FileMode.Create);
        await using var source = await response.Content.ReadAsStreamAsync(patience.Token).ConfigureAwait(false);
        var buffer = new byte[65536];
        var start = Environment.TickCount64;
        for (long received = 0; entry.DownloadedBytes < entry.TotalBytes;)
        {
            if (refusal() is { } reason) return reason;
            if (network.GetThrottleSleepTime > 0) await Task.Delay(network.GetThrottleSleepTime, end).ConfigureAwait(false);
            patience.CancelAfter(LongestSilence);
            int count;
            try { count = await source.ReadAsync(buffer, patience.Token).ConfigureAwait(false); }
            // Otherwise a line that breaks would pass for a full disk.
            catch (IOException fault) { return new Error(Error.EType.Network_Web_Exception_Other, fault.Message); }
            if (count == 0) break;
            await disk.File_Write(target, buffer.AsMemory(0, count)).ConfigureAwait(false);
            entry.DownloadedBytes += count;
            Speed = (received += count) * 1000f / Math.Max(Environment.TickCount64 - start, 10);
        }
        return null;
    }

    private Error? Accept(CatalogEntryStatus entry)
    {
        if (entry.DownloadedBytes < entry.TotalBytes) return new Error(Error.EType.Network_Server_Size_Mismatch);
        if (entry.DownloadedBytes == entry.TotalBytes && ChecksumOf(entry.PartPath) == entry.Crc)
        {
            File.Move(entry.PartPath, entry.FilePath, overwrite: true);
            entry.IsAvailable = true;
            return null;
        }
        disk.File_Delete(entry.PartPath);
        entry.DownloadedBytes = 0;
        return new Error(Error.EType.Internal_CRC_Mismatch, $"{entry.Id} is not the file that the catalog names.");
    }

    private static long ChecksumOf(string file)
    {
        var sum = new Crc32();
        var buffer = new byte[65536];
        using var source = File.OpenRead(file);
        for (int count; (count = source.Read(buffer)) > 0;) sum.Update(new ArraySegment<byte>(buffer, 0, count));
        return sum.Value;
    }
}
