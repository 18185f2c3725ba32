namespace Stonewake.Game.Assets.Downloadables;

/// <summary>What downloads ask of the disk.</summary>
public class DiskDriver
{
    public virtual bool Directory_Exists(string path) => Directory.Exists(path);
    public virtual void Directory_CreateDirectory(string path) => Directory.CreateDirectory(path);
    /// <summary>An empty one.</summary>
    public virtual void Directory_Delete(string path) => Directory.Delete(path);
    /// <summary>Also those of all folders in it.</summary>
    public virtual string[] Directory_GetFiles(string path) => Directory.GetFiles(path, "*", SearchOption.AllDirectories);
    public virtual string File_ReadAllText(string path) => File.ReadAllText(path);
    public virtual byte[] File_ReadAllBytes(string path) => File.ReadAllBytes(path);
    public virtual void File_WriteAllText(string path, string content) => File.WriteAllText(path, content);
    public virtual ValueTask File_Write(Stream file, ReadOnlyMemory<byte> bytes) => file.WriteAsync(bytes);
    public virtual bool File_Exists(string path) => File.Exists(path);
    public virtual FileInfo File_GetInfo(string path) => new(path);
    public virtual Stream File_Open(string path, FileMode mode) => new FileStream(path, mode);
    public virtual void File_Delete(string path) => File.Delete(path);
}

/// <summary>What downloads ask of the network.</summary>
public class NetworkDriver : IDisposable
{
    private readonly HttpClient client = new(new SocketsHttpHandler { Proxy = new DeviceProxy() }) { Timeout = Timeout.InfiniteTimeSpan };

    public virtual NetworkReachability CurrentNetworkReachability => World.Current.Device.Network;

    /// <summary>Milliseconds of rest before each block, to see how a slow connection does.</summary>
    public virtual int GetThrottleSleepTime => 0;

    public virtual HttpRequestMessage CreateHttpWebRequest(string url) => new(HttpMethod.Get, new Uri(url));

    /// <summary>Waits for the head of the answer only.</summary>
    public virtual Task<HttpResponseMessage> GetResponse(HttpRequestMessage request, CancellationToken ended) =>
        client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, ended);

    /// <summary>Null if the server doesn't say it.</summary>
    public virtual long? GetResponseContentLength(HttpResponseMessage response) => response.Content.Headers.ContentLength;
    public virtual int GetResponseStatusCodeAsInt(HttpResponseMessage response) => (int)response.StatusCode;

    public void Dispose()
    {
        client.Dispose();
        GC.SuppressFinalize(this);
    }
}
