namespace Stonewake.Server.Tests;

/// <summary>Each test has a server of its own, and a player who is signed in.</summary>
public abstract class ServerTest : IDisposable
{
    private readonly LocalServer server;

    /// <param name="change">What this server has more than others.</param>
    protected ServerTest(Func<ServerSettings, ServerSettings>? change = null)
    {
        var settings = new ServerSettings
        {
            DataFile = Path.Combine(Folder, "player.db"), AssetFolder = PlayedGame.Assets.Root, Secret = ServerProcess.Secret, Clock = Clock
        };
        server = Task.Run(() => LocalServer.Start(change?.Invoke(settings) ?? settings)).Result;
        Client = new WireClient(server.Port, ServerProcess.Secret);
        Client.LogIn();
    }

    /// <summary>What the server has stored.</summary>
    protected string Folder { get; } = Directory.CreateTempSubdirectory("stonewake-server-").FullName;
    protected MovedClock Clock { get; } = new();
    protected WireClient Client { get; }

    public void Dispose()
    {
        Client.Dispose();
        Task.Run(() => server.DisposeAsync().AsTask()).Wait();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
