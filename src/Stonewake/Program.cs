using System.Globalization;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Stonewake.Engine.Desktop;
using Stonewake.Rules.Platform;
using Stonewake.Server;

// Systems wait about that long for a program that they want to end.
const int LongestEnd = 5000;

DesktopHost.ShareMemory();
// "prepare" draws the first pictures on this machine, in a hidden window and with a player of its own.
var isPreparing = args is ["prepare"];
var place = OnePlace.Read(args);
var door = Doors.Read(args);
var isTrial = isPreparing || place is not null;
var home = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Stonewake");
var data = isTrial ? Directory.CreateTempSubdirectory("stonewake-").FullName : door.DataFolder(home);
using var only = OnlyWindow.Open(data);
if (only is null)
{
    Console.Error.WriteLine("The game is open already; its window comes to the front.");
    return;
}
if (!isTrial)
{
    PrivateFolder.Close(home);
    LogFile.Open(data);
}
var log = new EngineLog(Console.Error);
var assets = AssetFolder.Find();
var over = new ManualResetEventSlim();
PosixSignalRegistration[] signals = [];
var isNewPlayer = !File.Exists(Path.Combine(data, "player.db"));
var secret = RandomNumberGenerator.GetHexString(17);

// To try out events and seasons before their time.
_ = double.TryParse(Environment.GetEnvironmentVariable("STONEWAKE_DAYS_AHEAD"), CultureInfo.InvariantCulture, out var daysAhead);

// The server begins while the window opens, and outlives it: the last actions still have to be stored.
var server = door == Door.Editor ? null : Task.Run(() => LocalServer.Start(new()
{
    DataFile = Path.Combine(data, "player.db"), AssetFolder = assets.Root, Secret = secret,
    HasRichPlayers = place is not null, HasCheats = door == Door.Tools, ClockShift = TimeSpan.FromDays(daysAhead), Log = line => log.Info(line)
}));

try
{
    using var host = new DesktopHost("Stonewake", assets, new PreferenceStore(Path.Combine(data, "preferences.json"), log), log,
        first: door == Door.Editor
            ? ["Scene/ActionsEditor", "ActionsEditorRes/Prefab/UI/Editor"]
            : ["Scene/Init", "UI/Screens/ScreenPerformanceUI", "UI/Screens/ScreenSplash", "Scene/Main"],
        firstPicture: door == Door.Editor ? null : "Scene/Backgrounds/Thistlehithe/UI/title", isHidden: isPreparing || place?.PictureFile is not null);
    host.World.Device.DataFolder = data;
    host.World.Assets.MusicFolder = Path.Combine(home, "Music");
    host.World.Assets.Shelf = new WorkShelf(Path.Combine(home, "Models"));
    if (PlayersLanguage.Find() is { } language) host.World.Device.Language = language;
    host.World.Device.Country = PlayersLanguage.FindCountry();
    var program = Path.Combine(AppContext.BaseDirectory, "Stonewake.dll");
    // The game that is handed on is a single file.
    if (!File.Exists(program)) program = Environment.ProcessPath ?? program;
    host.World.Device.InstallDate = new DateTimeOffset(File.GetLastWriteTimeUtc(program)).ToUnixTimeMilliseconds();
    LaunchSettings.Current.ApplicationSecret = secret;
    if (server is not null) Meet(server);
    LaunchSettings.Current.HasTools = door == Door.Tools;
    void CloseWindow(PosixSignalContext signal)
    {
        signal.Cancel = true;
        host.World.Window.Close();
        // There the program ends as soon as this returns.
        if (OperatingSystem.IsWindows()) over.Wait(LongestEnd);
    }
    // The last one comes when the terminal is closed. At a logout they come together, so they are heard until all is stored.
    signals = Array.ConvertAll([PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP], signal => PosixSignalRegistration.Create(signal, CloseWindow));
    host.DisplayLost += () =>
    {
        host.World.Quit();
        Task.WaitAny([Finish()], LongestEnd);
    };
    only.Listen(host.World.Window.Show, log);
    host.World.Scenes.Open(door == Door.Editor ? "ActionsEditor" : "Init");
    if (isPreparing)
    {
        var pictures = new SceneObject("FirstPictures");
        host.World.Scenes.Keep(pictures);
        pictures.Add<FirstBattle>();
        pictures.Add<FirstPictures>();
    }
    if (place is not null)
    {
        var guide = new SceneObject("OnePlace");
        host.World.Scenes.Keep(guide);
        var shown = guide.Add<OnePlace>();
        (shown.Wanted, shown.IsPainted) = (place, () => host.Ui.IsComplete);
    }
    if (door != Door.Editor && !isTrial) BeforeFirstBattle.Await(isNewPlayer);
    host.Run();
}
catch (Exception error) when (error is PlatformNotSupportedException or DllNotFoundException)
{
    log.Error(error.Message);
    Environment.ExitCode = 1;
}

await Finish();
over.Set();
foreach (var signal in signals) signal.Dispose();

async Task Finish()
{
    if (server is { IsFaulted: false }) await (await server).DisposeAsync();
    // Some systems delete no file that is open.
    only.Dispose();
    if (isTrial) Directory.Delete(data, recursive: true);
}

// Without a server the game only says why.
void Meet(Task<LocalServer> starting)
{
    try
    {
        LaunchSettings.Current.KeptGame = starting.Result;
        LaunchSettings.Current.ServerPort = starting.Result.Port;
    }
    catch (AggregateException error)
    {
        var closed = error.InnerException as ClosedGameException;
        log.Error($"The player's game cannot be opened. {closed?.Message ?? error.InnerException?.ToString()}");
        LaunchSettings.Current.Closed = closed ?? new ClosedGameException(WhyClosed.Other, Path.Combine(assets.Root, "Server"), error.Message, error);
        Environment.ExitCode = 1;
    }
}
