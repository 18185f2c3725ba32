using Stonewake.Engine;

namespace Stonewake.Server.Tests;

/// <summary>The game without a window, and its own local server on the loopback interface.</summary>
public sealed class PlayedGame : IDisposable
{
    private const string Secret = "a secret of tests";

    /// <summary>It is always noon: at midnight the missions of the day begin anew.</summary>
    private readonly TimeSpan clockShift = DateTime.UtcNow.Date.AddHours(12) - DateTime.UtcNow;

    private PreferenceStore preferences = new(null, new EngineLog());
    private HeadlessHost host = null!;

    /// <param name="newAccount">Changes the account with which a new player begins.</param>
    public PlayedGame(Action<JsonObject>? newAccount = null)
    {
        var templates = Directory.CreateDirectory(Path.Combine(Folder, "assets", "Server")).FullName;
        Directory.CreateSymbolicLink(Path.Combine(Folder, "assets", "Content"), Path.Combine(Assets.Root, "Content"));
        foreach (var file in Directory.GetFiles(Path.Combine(Assets.Root, "Server"))) File.Copy(file, Path.Combine(templates, Path.GetFileName(file)));
        var template = (JsonObject)JsonNode.Parse(File.ReadAllText(Path.Combine(templates, "newAccount.json")))!;
        newAccount?.Invoke(template);
        File.WriteAllText(Path.Combine(templates, "newAccount.json"), template.ToJsonString());
        StartServer();
        StartClient();
    }

    public static AssetFolder Assets { get; } = AssetFolder.Find();

    public string Folder { get; } = Directory.CreateTempSubdirectory("stonewake-test-").FullName;
    public string DataFile => Path.Combine(Folder, "player.db");
    public LocalServer Server { get; private set; } = null!;

    /// <summary>What client and server logged.</summary>
    public List<string> Messages { get; } = [];

    public void StartServer(int port = 0) => Server = Task.Run(() => LocalServer.Start(new()
    {
        DataFile = DataFile, AssetFolder = Path.Combine(Folder, "assets"), Secret = Secret, Port = port, ClockShift = clockShift,
        Log = message => { lock (Messages) Messages.Add("Server: " + message); },
    })).Result;

    /// <summary>A new run of the program on the same device.</summary>
    public void StartClient()
    {
        host = new HeadlessHost(Assets, new ManualClock(DateTime.UtcNow + clockShift), preferences: preferences);
        host.World.Device.DataFolder = Folder;
        host.World.Log.Written += (kind, message, _) => { lock (Messages) Messages.Add($"{kind}: {message}"); };
        LaunchSettings.Current.ApplicationSecret = Secret;
        LaunchSettings.Current.ServerPort = Server.Port;
        PersistenceManager.Instance.AcceptedLegal = true;
        ContentManager.InitDefinitions();
        ServerManager.SharedInstance.Initialise(new ServerConfig { m_strServerURL = "127.0.0.1", m_strServerPort = Server.Port.ToString(), m_strApplicationParole = Secret, m_strClientVersion = "1.0.0" });
        ManagerGameFlow.getThis();
        ManagerLogin.getThis();
    }

    public World World => host.World;

    public void LogIn() => RunUntil(() => ManagerLogin.getThis().Finished);

    /// <summary>Until the server has answered everything that the client has told it.</summary>
    public void Settle()
    {
        GameSessionManager.SharedInstance.FlushAllGamePlayActions();
        RunUntil(ManagerGameFlow.getThis().finishedPendingActions);
    }

    /// <summary>The program ends and starts again.</summary>
    public void Restart()
    {
        Settle();
        StartClient();
        LogIn();
    }

    /// <summary>The same server, another device.</summary>
    public void ChangeDevice()
    {
        Settle();
        // It has played before, with an account of its own.
        LosePreferences("another device");
        using (var device = new WireClient(Server.Port, Secret)) device.Post("/fakeAuth", "?platformUserId=another%20device", "");
        StartClient();
        LogIn();
    }

    /// <summary>The file with the player's settings gets lost.</summary>
    public void LosePreferences(string id = "")
    {
        preferences = new PreferenceStore(null, new EngineLog());
        preferences.SetText("Login.AnonymousPlatformUserID", id);
    }

    /// <summary>Frames until an answer from outside has come.</summary>
    public void RunUntil(Func<bool> condition, int milliseconds = 10_000)
    {
        for (var end = Environment.TickCount64 + milliseconds; !condition() && Environment.TickCount64 < end; Thread.Sleep(1)) host.RunFrame();
        Assert.True(condition(), "It took too long. " + string.Join("\n", Messages));
    }

    public void StopServer() => Task.Run(() => Server.DisposeAsync().AsTask()).Wait();

    public void Dispose()
    {
        StopServer();
        Directory.Delete(Folder, recursive: true);
    }
}
