using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Stonewake.Game.Net;

/// <summary>
/// Named connections between two games on this machine, as host or as guest; other machines
/// are not heard. Every message begins with its length in four bytes, the highest first.
/// </summary>
public sealed class TCPConnectionManager : Component
{
    private const int PROTO_SIZE = 4;

    /// <summary>In bytes. A guest who announces a longer message is cut off.</summary>
    private const int LongestMessage = 1 << 20;

    /// <summary>Hears everything in the frame step.</summary>
    public class TCPConnectionListenerBase
    {
        public virtual void onConnectedToIP(string ip) { }
        public virtual void onReceivedMessage(MemoryStream message) { }
        public virtual void onSentMessageFailed(string error) { }
    }

    private sealed class Connection
    {
        public readonly ConcurrentQueue<Action<TCPConnectionListenerBase>> News = new();
        public TCPConnectionListenerBase? Listener;
        public TcpClient? Client;
        public CancellationTokenSource? Hosting;
        public double LastOperationTime;
    }

    private readonly Dictionary<string, Connection> m_kTCPConnections = [];

    public static TCPConnectionManager SharedInstance => GameContext.SharedInstance.AddMainComponent<TCPConnectionManager>();

    public void SetTCPConnectionListener(string id, TCPConnectionListenerBase? listener) => GetTCPConnectionByID(id).Listener = listener;
    public bool IsConnected(string id) => m_kTCPConnections.GetValueOrDefault(id)?.Client is { Connected: true };

    /// <summary>Real time since the start at which something was sent or received; 0 before.</summary>
    public double GetLastOperationTime(string id) => m_kTCPConnections.GetValueOrDefault(id)?.LastOperationTime ?? 0;

    /// <summary>Waits so many milliseconds for a guest.</summary>
    public void ConnectAsHost(string id, int port, int maxTimeWaiting)
    {
        var connection = GetTCPConnectionByID(id);
        if (connection.Hosting is { IsCancellationRequested: false }) return;
        connection.Hosting = new CancellationTokenSource(maxTimeWaiting);
        _ = Host(connection, port, connection.Hosting);
    }

    public void ConnectAsClient(string id, string ip, int port) => _ = Join(GetTCPConnectionByID(id), ip, port);

    /// <summary>The message brings its length along.</summary>
    public void Send(string id, MemoryStream message)
    {
        if (!IsConnected(id)) return;
        var connection = GetTCPConnectionByID(id);
        try
        {
            message.WriteTo(connection.Client!.GetStream());
            connection.LastOperationTime = World.Current.Clock.RealTime;
        }
        catch (Exception error) when (error is IOException or InvalidOperationException)
        {
            connection.Listener?.onSentMessageFailed(error.Message);
        }
    }

    public void Disconnect(string id)
    {
        if (m_kTCPConnections.GetValueOrDefault(id) is { } connection) Close(connection);
    }

    protected override void OnFrame()
    {
        foreach (var connection in m_kTCPConnections.Values.ToArray())
            while (connection.News.TryDequeue(out var news))
            {
                connection.LastOperationTime = World.Current.Clock.RealTime;
                if (connection.Listener is { } listener) news(listener);
            }
    }

    protected override void OnDestroyed()
    {
        foreach (var connection in m_kTCPConnections.Values) Close(connection);
    }

    private Connection GetTCPConnectionByID(string id)
    {
        if (!m_kTCPConnections.TryGetValue(id, out var connection)) m_kTCPConnections[id] = connection = new();
        return connection;
    }

    private static void Close(Connection connection)
    {
        connection.Hosting?.Cancel();
        connection.Client?.Dispose();
        connection.Client = null;
    }

    private static async Task Host(Connection connection, int port, CancellationTokenSource hosting)
    {
        using var listener = new TcpListener(IPAddress.Loopback, port);
        try
        {
            listener.Start(1);
            var guest = await listener.AcceptTcpClientAsync(hosting.Token).ConfigureAwait(false);
            hosting.Cancel();
            await Read(connection, guest).ConfigureAwait(false);
        }
        catch (Exception error) when (error is SocketException or OperationCanceledException)
        {
            hosting.Cancel();
        }
    }

    private static async Task Join(Connection connection, string ip, int port)
    {
        var client = new TcpClient();
        try
        {
            await client.ConnectAsync(ip, port).ConfigureAwait(false);
            await Read(connection, client).ConfigureAwait(false);
        }
        catch (SocketException)
        {
            client.Dispose();
        }
    }

    private static async Task Read(Connection connection, TcpClient client)
    {
        connection.Client = client;
        var peer = ((IPEndPoint)client.Client.RemoteEndPoint!).Address.ToString();
        connection.News.Enqueue(listener => listener.onConnectedToIP(peer));
        try
        {
            var stream = client.GetStream();
            var length = new byte[PROTO_SIZE];
            while (true)
            {
                await stream.ReadExactlyAsync(length).ConfigureAwait(false);
                var size = BinaryPrimitives.ReadUInt32BigEndian(length);
                if (size > LongestMessage) break;
                var message = new byte[size];
                await stream.ReadExactlyAsync(message).ConfigureAwait(false);
                connection.News.Enqueue(listener => listener.onReceivedMessage(new MemoryStream(message)));
            }
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException or InvalidOperationException) { }
        client.Dispose();
    }
}
