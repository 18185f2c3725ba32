using Stonewake.Engine;
using Stonewake.Rules.Campaign;
using Stonewake.Server;

namespace Stonewake.Tests;

/// <summary>The whole game without a window: content, screens and a local server of its own. Everything goes by one clock, which moves
/// with the frames.</summary>
public sealed partial class PlayedGame : IDisposable
{
    public const string Secret = "a secret of tests";
    private const string Device = "0123456789abcdef0123456789abcdef", OtherDevice = "fedcba9876543210fedcba9876543210";
    private const int QuickFrames = 10;

    private readonly bool isRich, isDeveloper, isSlow;
    private readonly Action<JsonObject> newPlayer;
    private readonly AssetFolder assets;
    private readonly ManualClock clock;
    private PreferenceStore preferences = new(null, new EngineLog());
    private readonly Func<ManualClock, PreferenceStore, World>? window;
    private readonly int? otherServer;
    private HeadlessHost? host;
    private PlayedGame? neighbour;
    private ExecutionContext context = null!;
    private bool isServing;

    /// <param name="rich">The player has something of everything.</param>
    /// <param name="newPlayer">Changes what a new player begins with.</param>
    /// <param name="now">Noon on a Wednesday, if the date does not matter.</param>
    /// <param name="assets">Other content than the game's own.</param>
    /// <param name="lessons">A new player is shown around. Otherwise he knows everything.</param>
    /// <param name="tools">It is a developer's own game.</param>
    /// <param name="window">Opens a window for each run of the program, so that something is to be seen.</param>
    /// <param name="language">The player's, from the first start on.</param>
    /// <param name="otherServer">The port of a server in the place of the game's own.</param>
    /// <param name="beside">The game of another player, on whose server and by whose clock this one is played. Each frame of one is a frame of both.</param>
    /// <param name="keeps">Writes the player's settings to the disk, so that <see cref="Keep"/> has all of his game.</param>
    /// <param name="slow">The machine is, and a list gets one element in a frame.</param>
    /// <param name="folder">A kept game, which is played on in this folder.</param>
    public PlayedGame(bool rich = false, Action<JsonObject>? newPlayer = null, DateTime? now = null, AssetFolder? assets = null,
        bool lessons = false, bool tools = false, Func<ManualClock, PreferenceStore, World>? window = null, string language = "en", bool keeps = false,
        int? otherServer = null, PlayedGame? beside = null, bool slow = false, string? folder = null)
    {
        Folder = folder ?? Directory.CreateTempSubdirectory("stonewake-test-").FullName;
        if (keeps || folder is not null) preferences = new PreferenceStore(Path.Combine(Folder, "preferences.json"), new EngineLog());
        (isRich, isDeveloper, isSlow, this.assets, this.window) = (rich, tools, slow, assets ?? Assets, window);
        this.newPlayer = account =>
        {
            if (!lessons) LeaveOutLessons(account);
            newPlayer?.Invoke(account);
        };
        clock = beside?.clock ?? new ManualClock(now ?? new DateTime(2027, 3, 10, 12, 0, 0, DateTimeKind.Utc));
        if (language != "en") preferences.SetText("language", language);
        this.otherServer = otherServer ?? beside?.Server.Port;
        if (this.otherServer is null) StartServer();
        if (otherServer is null)
        {
            // Townsfolk depend on the moment in which an account begins: on a busy machine it would be another one each time.
            var id = beside is null ? Device : OtherDevice;
            preferences.SetText("Login.AnonymousPlatformUserID", id);
            using var device = new WireClient(this.otherServer ?? Server.Port, Secret);
            device.Post("/fakeAuth", $"?platformUserId={id}", "");
        }
        if (beside is null) StartClient();
        else
        {
            // The world in which the test goes on is still the other one.
            ExecutionContext.Run(beside.context, _ => StartClient(), null);
            (neighbour, beside.neighbour) = (beside, this);
        }
    }

    public static AssetFolder Assets { get; } = AssetFolder.Find();

    private static readonly DefinitionTables Content = DefinitionTables.ReadFolder(Path.Combine(Assets.Root, "Content"));
    /// <summary>All that a new player is shown.</summary>
    public static readonly string[] Lessons = [.. Rows<Rules.Tutorial.TutorialStep>().Select(static step => step.Group).Distinct()];

    /// <summary>A table of the game's own content, for tests in which no game runs.</summary>
    public static Table<T> Rows<T>() where T : class
    {
        // Tests run side by side.
        lock (Content) return Content.Table<T>();
    }

    /// <summary>The game's own content, but for something in one table.</summary>
    /// <param name="folder">An empty one, in which it is made.</param>
    public static AssetFolder Altered(string folder, string table, string old, string altered)
    {
        foreach (var real in Directory.GetFileSystemEntries(Assets.Root).Where(static entry => Path.GetFileName(entry) != "Content"))
            Directory.CreateSymbolicLink(Path.Combine(folder, Path.GetFileName(real)), real);
        var content = Directory.CreateDirectory(Path.Combine(folder, "Content")).FullName;
        foreach (var real in Directory.GetFiles(Path.Combine(Assets.Root, "Content"))) File.Copy(real, Path.Combine(content, Path.GetFileName(real)));
        var file = Path.Combine(content, table);
        File.WriteAllText(file, File.ReadAllText(file).Replace(old, altered));
        return new(folder);
    }

    /// <summary>What somebody has won who is through so many regions, in its order.</summary>
    public static IEnumerable<string> EasyLevels(int regions = 1)
    {
        var passed = Rows<CampaignRegion>().Take(regions).Select(static region => region.Sku).ToArray();
        return Rows<CampaignLevel>().Where(level => passed.Contains(level.Region)).Select(static level => level.EasyLevel);
    }

    /// <summary>A new player who knows everything.</summary>
    public static void LeaveOutLessons(JsonObject account) =>
        account["tutorial"] = new JsonObject { ["groups"] = new JsonArray([.. Lessons.Select(static lesson => JsonValue.Create(lesson))]) };

    public World World { get; private set; } = null!;
    public string Folder { get; }
    public string DataFile => Path.Combine(Folder, "player.db");
    public LocalServer Server { get; private set; } = null!;

    /// <summary>The town opens by itself what waits for the player.</summary>
    public bool GreetsPlayer { get; set; }

    /// <summary>What client and server logged.</summary>
    public List<string> Messages { get; } = [];

    public void StartServer(int port = 0)
    {
        Server = Task.Run(() => LocalServer.Start(new()
        {
            DataFile = DataFile, AssetFolder = assets.Root, Secret = Secret, Port = port, Clock = new ServerClock(clock),
            HasRichPlayers = isRich, HasCheats = isDeveloper, HasTestAccounts = true, NewPlayer = newPlayer,
            Log = message => { lock (Messages) Messages.Add("Server: " + message); },
        })).Result;
        isServing = true;
    }

    public void StopServer()
    {
        if (!isServing) return;
        isServing = false;
        Task.Run(() => Server.DisposeAsync().AsTask()).Wait();
    }

    /// <summary>A new run of the program on the same device.</summary>
    public void StartClient()
    {
        host = window is null ? new HeadlessHost(assets, clock, preferences: preferences) : null;
        World = host?.World ?? window!(clock, preferences);
        World.Device.DataFolder = Folder;
        World.Device.Notify = static _ => { };
        World.Log.Written += (kind, message, _) => { lock (Messages) Messages.Add($"{kind}: {message}"); };
        LaunchSettings.Current.ApplicationSecret = Secret;
        LaunchSettings.Current.ServerPort = otherServer ?? Server.Port;
        LaunchSettings.Current.GreetsPlayer = GreetsPlayer;
        LaunchSettings.Current.HasTools = isDeveloper;
        if (isSlow) LaunchSettings.Current.ListTime = 0;
        PersistenceManager.Instance.AcceptedLegal = true;
        preferences.SetInt("ShaderPreloader.Cached", 1);
        World.Scenes.Open("Init");
        context = ExecutionContext.Capture()!;
    }

    /// <summary>Meanwhile this game is the current one.</summary>
    public T Do<T>(Func<PlayedGame, T> work)
    {
        var result = default(T)!;
        ExecutionContext.Run(context, _ => result = work(this), null);
        return result;
    }

    public void Do(Action<PlayedGame> work) => ExecutionContext.Run(context, _ => work(this), null);

    /// <summary>Until the player stands in the town.</summary>
    public void LogIn() => RunUntil(static () => GameLoop.getThis().Exists() && ManagerLogin.getThis().Finished
        && ScreenManager.Instance.exists("CityBuilding") && !ScreenManager.Instance.exists("Splash"));

    public void Dispose()
    {
        StopServer();
        Patience.Delete(Folder);
    }

    /// <summary>Until the server has answered everything that the game has told it.</summary>
    public void Settle()
    {
        do
        {
            GameSessionManager.SharedInstance.FlushAllGamePlayActions();
            RunUntil(IsAnswered);
            RunFrame();
        }
        // An answer may have made the game tell something more.
        while (!IsAnswered());

        bool IsAnswered() => ManagerGameFlow.getThis().finishedPendingActions() && !((isServing || otherServer is not null) && NetworkManager.SharedInstance.IsWaitingForCommandResponse());
    }

    /// <summary>A battle without its picture, beside what is open.</summary>
    public HeadlessBattle BeginBattle() => new(host ?? throw new InvalidOperationException("This game has a window."));

    /// <summary>The program ends and starts again.</summary>
    public void Restart()
    {
        Settle();
        StartClient();
        LogIn();
    }

    /// <summary>Copies the player's game, as the program finds it in its folder, and goes on.</summary>
    public void Keep(string folder)
    {
        Settle();
        preferences.Save().Wait();
        StopServer();
        foreach (var file in Directory.EnumerateFiles(Folder, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(folder, Path.GetRelativePath(Folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
        StartServer();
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

    /// <summary>Time goes by while the game is open and nobody plays, as on a machine that sleeps.</summary>
    public void Pass(TimeSpan time)
    {
        // An answer that is on its way would belong to both times.
        RunFrame();
        Patience.Await(() => !isServing || !NetworkManager.SharedInstance.IsWaitingForCommandResponse()
            || NetworkManager.SharedInstance.IsServerDownReportingNeeded(), RunFrame);
        clock.Skip(time);
        Run(1);
    }

    public void RunFrame() => RunFrame(HeadlessHost.FrameLength);

    public void RunFrame(double seconds)
    {
        clock.Advance(seconds);
        World.Loop.RunFrame();
        neighbour?.Do(static game => game.World.Loop.RunFrame());
    }

    /// <summary>Time goes by without a frame.</summary>
    public void Skip(TimeSpan time) => clock.Skip(time);

    /// <summary>
    /// While a server that runs has not answered, or something still loads, the game's clock
    /// must not run far ahead of it: on a busy machine minutes of the game would pass.
    /// </summary>
    public void Run(double seconds)
    {
        var waited = 0;
        for (var end = clock.Seconds + seconds; clock.Seconds < end - 1e-9;)
        {
            RunFrame();
            if (World.Assets.IsLoading || (isServing || otherServer is not null) && GameLoop.getThis().Exists() && NetworkManager.SharedInstance.IsWaitingForCommandResponse())
                Thread.Sleep(waited++ < QuickFrames ? 1 : 10);
        }
    }

    /// <summary>Frames until an answer from outside has come.</summary>
    /// <param name="milliseconds">On a quiet machine.</param>
    public void RunUntil(Func<bool> condition, int milliseconds = Patience.Quiet)
    {
        var start = Environment.TickCount64;
        while (!condition() && !Patience.HasEnded(start, milliseconds))
        {
            RunFrame();
            // On a busy machine answers take long. Then the game's clock must not run far ahead.
            Thread.Sleep(Environment.TickCount64 - start < 3000 ? 1 : 16);
        }
        if (!condition())
            throw new TimeoutException(
                $"It took too long. Open: {string.Join(", ", Places().Select(static place => place.Name))}\n{string.Join('\n', Messages)}");
    }
}
