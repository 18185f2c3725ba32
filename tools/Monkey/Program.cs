using System.Globalization;
using Stonewake.Engine.Desktop;
using Stonewake.Monkeys;
using Grown = Stonewake.Weeks.Grown;

// Plays by itself through the real interface, without knowing any screen, and reports what is wrong.
//   dotnet run -c Release --project tools/Monkey -- [SEED] [SECONDS] [DATA FOLDER] [rich] [level:7] [window] [aloud] [stays] [x10] [@E_GUILDS_MAIN]
// A data folder that already holds a player is played on; without one the player is new and is thrown away afterwards.
// Each finding is one line: kind, how often, what, screen, object (or the last presses), seed with press and game time.
// Ends with 1 after an exception, a dead end or a loss. With "window" one can watch it; it then plays at a person's speed.
// With "rich" the new player has something of everything, so all that opens later is played, too.
// With "level:7" it is somebody who has just reached that level and hears his next lessons, on a machine on which lists take their time.
// With "aloud" each press is printed, to follow a case again.
// With "stays" the program never ends, and every five minutes a line tells what has grown and how long frames take.
// With "@" and the name of a place it goes there again and again, so all that lies behind it is played, too.
// With "x10" the days go by ten times as fast (or x100), so midnights, weeks and months come while it plays.
DesktopHost.ShareMemory();
const int LongestFrame = 90_000;
var hasFallen = 0;
var plain = args.Where(static arg => arg is not ("rich" or "window" or "aloud" or "stays") && arg[0] is not ('x' or '@') && !arg.StartsWith(Grown.Prefix)).ToArray();
var haste = args.FirstOrDefault(static arg => arg[0] == 'x') is { } factor ? double.Parse(factor[1..], CultureInfo.InvariantCulture) : 1;
var seed = plain.Length > 0 ? int.Parse(plain[0], CultureInfo.InvariantCulture) : 1;
var seconds = plain.Length > 1 ? double.Parse(plain[1], CultureInfo.InvariantCulture) : 120;
var data = plain.Length > 2 ? Directory.CreateDirectory(plain[2]).FullName : Directory.CreateTempSubdirectory("monkey-").FullName;
var level = Grown.LevelIn(args);
if (level > 0) Monkey.Begin(data, Grown.Keep(level, data));
var monkey = new Monkey(seed, seconds, data, isSeen: args.Contains("window"), isRich: args.Contains("rich"), isLoud: args.Contains("aloud"), haste, isSlow: level > 0)
{
    Diary = args.Contains("stays") ? new Diary() : null,
    Home = args.FirstOrDefault(static arg => arg[0] == '@')?[1..],
};

AppDomain.CurrentDomain.UnhandledException += (_, error) => Fall(Report.Exception, "the program fell: " + error.ExceptionObject);
// A frame that never ends can only be seen from outside. On a busy machine one may take long.
using var guard = new Timer(_ =>
{
    if (Environment.TickCount64 - monkey.LastFrame is var wait && wait > LongestFrame
        && (Environment.CpuUsage.TotalTime - monkey.LastFrameCpu).TotalMilliseconds > LongestFrame / 2
        || wait > 10 * LongestFrame) Fall(Report.DeadEnd, $"a frame has not ended for {wait / 1000} s");
}, null, 5000, 5000);

monkey.Play();
var code = monkey.Finish();
if (plain.Length <= 2) Directory.Delete(data, recursive: true);
Environment.Exit(code);

void Fall(string kind, string why)
{
    if (Interlocked.Exchange(ref hasFallen, 1) == 1) return;
    monkey.Report.Add(kind, why);
    monkey.Finish();
    Environment.Exit(1);
}
