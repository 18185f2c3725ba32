using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Stonewake.Monkeys;

/// <summary>What can become of an answer on its way.</summary>
internal enum eMishap { NONE, HALF, TWICE, LATE, FAILED, REFUSED, UNAVAILABLE }

/// <summary>The line between the game and its server. It can be cut, also between a request and its answer.</summary>
internal sealed class Line
{
    private const int Late = 2500, Complaint = 10_000;

    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly HashSet<TcpClient> open = [];
    private int waiting, requests, good;
    private volatile bool isCut, cutsNextAnswer;
    private eMishap mishap;
    private long spoilt = -Complaint;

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
    /// <summary>The game has a reason to complain of it.</summary>
    public bool IsPoor => isCut || Environment.TickCount64 - Volatile.Read(ref spoilt) < Complaint;

    /// <param name="afterRequest">The next request still arrives; its answer is lost.</param>
    public void Cut(bool afterRequest)
    {
        if (afterRequest) cutsNextAnswer = true;
        else CutNow();
    }

    /// <summary>An answer does not arrive as it was sent.</summary>
    /// <param name="after">So many others come before it.</param>
    public void Spoil(eMishap how, int after = 0)
    {
        Volatile.Write(ref good, after);
        Interlocked.Exchange(ref mishap, how);
    }

    public void Mend()
    {
        isCut = cutsNextAnswer = false;
        Spoil(eMishap.NONE);
    }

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
                Pump(client.GetStream(), server.GetStream(), _ =>
                {
                    if (Interlocked.Exchange(ref isWaiting, 1) == 0) { Interlocked.Increment(ref waiting); Interlocked.Increment(ref requests); }
                    return Task.FromResult(true);
                }),
                Pump(server.GetStream(), client.GetStream(), async answer =>
                {
                    if (cutsNextAnswer) CutNow();
                    var arrives = !isCut && await Suffer(answer, client.GetStream());
                    if (Interlocked.Exchange(ref isWaiting, 0) == 1) Interlocked.Decrement(ref waiting);
                    return arrives;
                }));
        }
        catch (Exception error) when (error is IOException or SocketException or ObjectDisposedException or InvalidOperationException) { }
        if (Interlocked.Exchange(ref isWaiting, 0) == 1) Interlocked.Decrement(ref waiting);
        lock (open) open.Remove(client);
        client.Close();
    }

    /// <summary>False if nothing more comes.</summary>
    private async Task<bool> Suffer(ReadOnlyMemory<byte> answer, NetworkStream to)
    {
        if (Interlocked.Decrement(ref good) >= 0 || Interlocked.Exchange(ref mishap, eMishap.NONE) is not (> eMishap.NONE and var how)) return true;
        Volatile.Write(ref spoilt, Environment.TickCount64);
        switch (how)
        {
            case eMishap.HALF: await to.WriteAsync(answer[..(answer.Length / 2)]); return false;
            case eMishap.TWICE: await to.WriteAsync(answer); return true;
            case eMishap.LATE: await Task.Delay(Late); return true;
        }
        // The server has done what it was asked, but something between the two says that it has not.
        var status = how switch { eMishap.FAILED => "500 Internal Server Error", eMishap.REFUSED => "401 Unauthorized", _ => "503 Service Unavailable" };
        await to.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {status}\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"));
        return false;
    }

    private static async Task Pump(NetworkStream from, NetworkStream to, Func<ReadOnlyMemory<byte>, Task<bool>> passes)
    {
        var buffer = new byte[65536];
        try
        {
            while (await from.ReadAsync(buffer) is > 0 and var count && await passes(buffer.AsMemory(0, count))) await to.WriteAsync(buffer.AsMemory(0, count));
        }
        catch (Exception error) when (error is IOException or SocketException or ObjectDisposedException) { }
    }
}
