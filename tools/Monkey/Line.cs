using System.Net;
using System.Net.Sockets;

namespace Stonewake.Monkeys;

/// <summary>The line between the game and its server. It can be cut, also between a request and its answer.</summary>
internal sealed class Line
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly HashSet<TcpClient> open = [];
    private int waiting, requests;
    private volatile bool isCut, cutsNextAnswer;

    public Line()
    {
        listener.Start();
        _ = Task.Run(Accept);
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;
    public int ServerPort { get; set; }

    /// <summary>The game has asked something and has no answer yet.</summary>
    public bool IsWaiting => Volatile.Read(ref waiting) > 0;
    public int Requests => Volatile.Read(ref requests);
    public bool IsCut => isCut;

    /// <param name="afterRequest">The next request still arrives; its answer is lost.</param>
    public void Cut(bool afterRequest)
    {
        if (afterRequest) cutsNextAnswer = true;
        else CutNow();
    }

    public void Mend() => isCut = cutsNextAnswer = false;

    private void CutNow()
    {
        (isCut, cutsNextAnswer) = (true, false);
        lock (open)
            foreach (var client in open) client.Close();
    }

    private async Task Accept()
    {
        while (true)
        {
            var client = await listener.AcceptTcpClientAsync();
            if (isCut) client.Close();
            else _ = Carry(client);
        }
    }

    private async Task Carry(TcpClient client)
    {
        var isWaiting = 0;
        using var server = new TcpClient();
        lock (open) open.Add(client);
        try
        {
            client.NoDelay = server.NoDelay = true;
            await server.ConnectAsync(IPAddress.Loopback, ServerPort);
            await Task.WhenAny(
                Pump(client.GetStream(), server.GetStream(), () =>
                {
                    if (Interlocked.Exchange(ref isWaiting, 1) == 0) { Interlocked.Increment(ref waiting); Interlocked.Increment(ref requests); }
                    return true;
                }),
                Pump(server.GetStream(), client.GetStream(), () =>
                {
                    if (cutsNextAnswer) CutNow();
                    if (Interlocked.Exchange(ref isWaiting, 0) == 1) Interlocked.Decrement(ref waiting);
                    return !isCut;
                }));
        }
        catch (Exception error) when (error is IOException or SocketException or ObjectDisposedException or InvalidOperationException) { }
        if (Interlocked.Exchange(ref isWaiting, 0) == 1) Interlocked.Decrement(ref waiting);
        lock (open) open.Remove(client);
        client.Close();
    }

    private static async Task Pump(NetworkStream from, NetworkStream to, Func<bool> passes)
    {
        var buffer = new byte[65536];
        try
        {
            while (await from.ReadAsync(buffer) is > 0 and var count && passes()) await to.WriteAsync(buffer.AsMemory(0, count));
        }
        catch (Exception error) when (error is IOException or SocketException or ObjectDisposedException) { }
    }
}
