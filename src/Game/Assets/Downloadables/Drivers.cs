namespace Stonewake.Game.Assets.Downloadables;

/// <summary>What downloads ask of the disk.</summary>
public class DiskDriver
{
    public virtual void Directory_CreateDirectory(string path) => Directory.CreateDirectory(path);
    public virtual bool Directory_Exists(string path) => Directory.Exists(path);
    /// <summary>Also those of all folders in it.</summary>
    public virtual string[] Directory_GetFiles(string path) => Directory.GetFiles(path, "*", SearchOption.AllDirectories);
    public virtual Stream File_Open(string path, FileMode mode) => new FileStream(path, mode);
    public virtual ValueTask File_Write(Stream file, ReadOnlyMemory<byte> bytes) => file.WriteAsync(bytes);
    public virtual void File_Delete(string path) => File.Delete(path);
}

/// <summary>What downloads ask of the network.</summary>
public class NetworkDriver : IDisposable
{
    private readonly HttpClient client = new(new SocketsHttpHandler { Proxy = new DeviceProxy() }) { Timeout = Timeout.InfiniteTimeSpan };

    public virtual NetworkReachability CurrentNetworkReachability => World.Current.Device.Network;

    /// <summary>Milliseconds of rest before each block, to see how a slow connection does.</summary>
    public virtual int GetThrottleSleepTime => 0;

    /// <summary>Waits for the head of the answer only.</summary>
    public virtual Task<HttpResponseMessage> GetResponse(HttpRequestMessage request, CancellationToken ended) =>
        client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, ended);

    public void Dispose()
    {
        client.Dispose();
        GC.SuppressFinalize(this);
    }
}
