using System.Diagnostics;
using System.Globalization;
using Stonewake.Damage;
using Stonewake.Tests;

// Starts a game for each table of the content, with a wrong value in each of its rows, and fights the first battle.
// Usage: dotnet run -c Release --project tools/Damage -- [sparse] [SEED] [PART OF A TABLE'S NAME]
// "sparse": nothing is wrong, but each row lacks a column that may be missing, or has it empty.
// "replies [SEED] [GAMES]": the server's answers have wrong values instead, and the game goes through its places.
if (args is ["replies", .. var rest])
    return DamagedReplies.Play(rest.Length > 0 ? int.Parse(rest[0], CultureInfo.InvariantCulture) : Environment.TickCount,
        rest.Length > 1 ? int.Parse(rest[1], CultureInfo.InvariantCulture) : 100);
const int LongestWait = 60;
var isSparse = args is ["sparse", ..];
if (isSparse) args = args[1..];
var seed = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : Environment.TickCount;

string[] tables = [.. Directory.GetFiles(Path.Combine(PlayedGame.Assets.Root, "Content"), "*.xml")
    .Select(static file => Path.GetFileName(file))
    .Where(table => args.Length < 2 || table.Contains(args[1]))
    .Order(StringComparer.Ordinal)];

Console.WriteLine($"{tables.Length} {(isSparse ? "sparse " : "")}tables with seed {seed}");
var clock = Stopwatch.StartNew();
var faults = 0;
foreach (var table in tables)
{
    using var content = new DamagedContent(PlayedGame.Assets.Root, table, isSparse, new Random(seed));
    var problem = Play(content);
    if (problem.Length == 0) continue;
    faults++;
    Console.WriteLine($"{table}: {problem}\n    {string.Join("\n    ", tables.Length > 3 ? [] : content.Changes)}".TrimEnd());
}
Console.WriteLine(FormattableString.Invariant($"{faults} of {tables.Length} tables stop the game, {clock.Elapsed.TotalSeconds:0} s"));
return faults == 0 ? 0 : 1;

static string Play(DamagedContent content)
{
    var step = "start";
    PlayedGame? game = null;
    try
    {
        game = new PlayedGame(assets: content.Assets);
        game.LogIn();
        step = "map";
        Reach(game, "BattleButton");
        Reach(game, "RegionPuddingMoor", "Island");
        step = "team";
        Reach(game, "ButtonPlay");
        // A level whose place is missing says so, and so does a drawer without room.
        if (PopupManager.Instance.PopupsOpen && !ScreenManager.Instance.exists("CharacterSelection")) return Exceptions(game);
        var choice = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        for (var seconds = 0; choice.ScrollList is not { Loaded: true, Count: > 0 }; seconds++)
        {
            if (seconds == LongestWait) return "nobody is there for a team" + Exceptions(game);
            game.Run(1);
        }
        game.Run(1);
        Listen(game);
        game.Tap(choice.ScrollList!.getAt(0)!);
        step = "battle";
        Reach(game, "Start");
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState is ManagerGameFlow.eGameState.E_PLAYING);
        for (var minutes = 0; ManagerGameFlow.getThis().CurrentState is ManagerGameFlow.eGameState.E_PLAYING; minutes++)
        {
            if (minutes == 20)
                return $"the battle has no end: {Scene.Current?.CurrentState} {ManagerGameFlow.getThis().CurrentState} turns {Scene.Current?.TurnsTaken}"
                    + Exceptions(game);
            Scene.Current?.AutoMode = true;
            Listen(game);
            game.Run(60);
        }
    }
    catch (Exception error)
    {
        return $"{step}: {error.GetType().Name} {error.Message.Split('\n')[0]} {string.Join(" < ", (error.StackTrace ?? "").Split('\n').Take(3).Select(static line => line.Trim()))}{Exceptions(game)}";
    }
    finally { game?.Dispose(); }
    return Exceptions(game);
}

// Lessons may speak or point elsewhere for a while, but hold nobody for ever.
static void Reach(PlayedGame game, string place, string part = "")
{
    for (var seconds = 0; ; seconds++)
    {
        Listen(game);
        var thing = game.Find(place);
        if (part.Length > 0) thing = thing?.FindBelow(part);
        if (thing.Exists() && (PlayedGame.CanReach(thing) || seconds == LongestWait))
        {
            game.Tap(thing);
            return;
        }
        if (seconds == LongestWait) throw new TimeoutException($"No {place} is there. Open: {string.Join(", ", game.Places().Select(static open => open.Name))}.");
        game.Run(1);
    }
}

static void Listen(PlayedGame game)
{
    if (TutorialDialog.Open.Exists(out var talk)) talk.OnSkip();
}

static string Exceptions(PlayedGame? game)
{
    lock (game?.Messages ?? [])
        return string.Concat((game?.Messages ?? [])
            .Where(static message => message.Contains("Exception") || message.Contains("   at "))
            .Distinct()
            .Take(3)
            .Select(static message => "\n    " + message.Split('\n')[0]));
}
