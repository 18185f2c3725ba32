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
        game.Tap("BattleButton");
        game.Tap(game.Find("RegionPuddingMoor")!.FindBelow("Island")!);
        step = "team";
        game.Tap("ButtonPlay");
        // A level whose place is missing says so, and so does a drawer without room.
        if (PopupManager.Instance.PopupsOpen && !ScreenManager.Instance.exists("CharacterSelection")) return Exceptions(game);
        var choice = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        game.RunUntil(() => choice.ScrollList is { Loaded: true, Count: > 0 });
        game.Run(1);
        game.Tap(choice.ScrollList!.getAt(0)!);
        step = "battle";
        game.Tap("Start");
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState is ManagerGameFlow.eGameState.E_PLAYING);
        for (var minutes = 0; ManagerGameFlow.getThis().CurrentState is ManagerGameFlow.eGameState.E_PLAYING; minutes++)
        {
            if (minutes == 20)
                return $"the battle has no end: {Scene.Current?.CurrentState} {ManagerGameFlow.getThis().CurrentState} turns {Scene.Current?.TurnsTaken}"
                    + Exceptions(game);
            Scene.Current?.AutoMode = true;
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

static string Exceptions(PlayedGame? game)
{
    lock (game?.Messages ?? [])
        return string.Concat((game?.Messages ?? [])
            .Where(static message => message.Contains("Exception") || message.Contains("   at "))
            .Distinct()
            .Take(3)
            .Select(static message => "\n    " + message.Split('\n')[0]));
}
