/*
 * Finds presses that change holdings or tell the server something, and plays each again from the
 * same kept state in several ways. RunFound searches the game for them with an Explorer, RunDeep
 * takes them from DeepPresses, and both hand them to Judge. Judge calls Play for one plain press
 * and for each variant, and compares the holdings. Play restores the Snapshot and calls Begin,
 * which starts a client that speaks to the server through Line, where the connection can be cut.
 * Listen gathers in Told what is sent meanwhile.
 */
using System.Diagnostics;
using Stonewake.Engine.Input;
using Stonewake.Monkeys;
using Stonewake.Tests;

namespace Stonewake.Sweeps;

/// <summary>
/// Every press that tells the server something: once, twice in a row, with the program closed at once, with the server
/// away and back, and with its answer lost. What the player has afterwards is the same, or as if he had not pressed.
/// </summary>
internal static class DoubleSweep
{
    /// <summary>
    /// The most rounds in which plain presses are played again to learn what chance changes.
    /// </summary>
    private const int Repeats = 30;
    private const string Minutes = "minutes:";
    private static readonly Stonewake.Monkeys.Line Line = new();
    /// <summary>
    /// Pieces of names in small letters. A deed that contains one of them only asks, and does not
    /// count as telling.
    /// </summary>
    private static readonly string[] Questions =
    [
        "versioning", "/get", "sync", "config", "status", "detail", "seen", "track", "board",
        "info", "list", "log", "refresh", "outgoing", "incoming", "suggest", "analytics"
    ];
    /// <summary>Switches, and lists whose next prize moves under the pointer.</summary>
    private static readonly string[] MeansAnother = ["ButtonAddFavs", "ZoneFree/ButtonClaim", "ItemCompleted/ButtonCollect"];
    private static readonly List<string> Told = [];
    /// <summary>
    /// The list as Listen last read it. It has to be emptied with each new client, whose list
    /// begins anew.
    /// </summary>
    private static List<string> sent = [];

    public static void Run(Faults faults, string[] arguments)
    {
        // After "deep" come names from DeepPresses.All, or none for all of them. Otherwise the
        // words are an optional limit such as "minutes:90", then part/parts, the depth and where
        // to begin.
        if (arguments.ElementAtOrDefault(0) == "deep") RunDeep(faults, arguments[1..]);
        else RunFound(faults, arguments);
    }

    private static void RunDeep(Faults faults, string[] names)
    {
        using var player = DeepPresses.Begin();
        DeepPresses.Earn(player);
        Line.ServerPort = player.Game.Server.Port;
        // Kept after Earn, so that each play finds the earned things still waiting.
        using var start = new Snapshot(player);
        var explorer = new Explorer(player, 0);
        foreach (var (name, prepare, press) in DeepPresses.All)
        {
            if (names.Length > 0 && !names.Contains(name)) continue;
            var tried = faults.Tried;
            Judge(player, faults, explorer, start, new Way(press, []), name, () =>
            {
                prepare(player);
                player.Rest();
                return true;
            });
            // Judge counts a try only if the plain press worked. If the count has not moved, the
            // way no longer leads there, and that is a fault of its own.
            faults.Check(faults.Tried > tried, name + ": can't be tried");
        }
    }

    private static void RunFound(Faults faults, string[] arguments)
    {
        var longest = TimeSpan.MaxValue;
        // The limit may stand anywhere. It is taken out first, so that the other words keep their
        // places.
        if (Array.Find(arguments, static word => word.StartsWith(Minutes)) is { } limit)
            (longest, arguments) = (TimeSpan.FromMinutes(int.Parse(limit[Minutes.Length..])), [.. arguments.Except([limit])]);
        // "2/5" gives part 2 of 5. Without it there is one part, number 0, which holds everything.
        var (part, parts) = arguments.ElementAtOrDefault(0)?.Split('/') is [var one, var all] ? (int.Parse(one), int.Parse(all)) : (0, 1);
        var depth = arguments.ElementAtOrDefault(1) is { } deep ? int.Parse(deep) : 3;
        using var player = Player.BeginNamed();
        // Each press begins anew, and so would the lessons before it.
        foreach (var lesson in PlayedGame.Lessons) TutorialManager.Instance.SetGroupComplete(lesson, sendToPersistence: true);
        Line.ServerPort = player.Game.Server.Port;
        // Kept after the lessons are marked as done, so that they don't come back with each
        // restore.
        using var start = new Snapshot(player);
        Begin(player);
        var explorer = new Explorer(player, depth);
        explorer.Begin(arguments.ElementAtOrDefault(2) ?? "");
        var (watch, told, telling) = (Stopwatch.StartNew(), new HashSet<string>(), new List<(Way Way, string Deeds)>());
        // The search gets half of the time at most, so that some is left for judging.
        while (watch.Elapsed < longest / 2 && explorer.Next() is { } way)
        {
            if (!player.InTown && !player.GoBack()) Begin(player);
            if (!explorer.Reach(way)) continue;
            var before = Holdings.Now();
            // Emptied after the way there, so that only what the press itself sends is counted.
            Told.Clear();
            if (!explorer.Press(way.Name)) continue;
            explorer.Look([.. way.Before, way.Name]);
            var changes = Different(before, Holdings.Now());
            // A press that changed nothing and only asked is of no interest here.
            if (changes.Count == 0 && !Told.Any(static deed => !Asks(deed))) continue;
            string[] deeds = [.. Told.Select(static deed => deed.Split(' ')[0]).Distinct()];
            // Filled for presses of other parts too, so the list of what was never told speaks for
            // the whole search.
            told.UnionWith(deeds);
            if (way.IsIn(part, parts)) telling.Add((way, string.Join(", ", deeds)));
            // The player has it now; the next one finds the beginning again.
            start.Restore();
            Begin(player);
        }
        if (explorer.Left > 0) Console.WriteLine($"{explorer.Left} of {explorer.All.Count} things have not been pressed at all");
        // If time is short, one press of each kind goes before a second one.
        foreach (var (way, deeds) in telling.GroupBy(static press => press.Deeds).SelectMany(static same => same.Index()).OrderBy(static press => press.Index).Select(static press => press.Item))
            if (watch.Elapsed < longest) Judge(player, faults, explorer, start, way, deeds, () => explorer.Follow(way.Before));
        Console.WriteLine($"{telling.Count} presses tell the server something, {faults.Tried} of them were tried");
        Console.WriteLine("never told: " + string.Join(' ', Actions().Except(told).Order(StringComparer.Ordinal)));
    }

    /// <summary>All that the server can be told.</summary>
    private static IEnumerable<string> Actions() => typeof(Server.LocalServer).Assembly.GetTypes()
        .SelectMany(static type => type.GetMethods()).SelectMany(static method => method.GetCustomAttributesData())
        .Where(static mark => mark.AttributeType.Name == "GameActionAttribute").Select(static mark => (string)mark.ConstructorArguments[0].Value!)
        .Where(static action => !Asks(action));

    /// <summary>
    /// Only the first word counts, in small letters: "x/GetList 5" becomes "x/getlist", which
    /// contains "/get" and so is a question.
    /// </summary>
    private static bool Asks(string deed) => Array.Exists(Questions, deed.Split(' ')[0].ToLowerInvariant().Contains);


    /// <summary>With every restart the game is a new one.</summary>
    private static void Begin(Player player)
    {
        // A cut left from the play before would keep the new client from logging in.
        Line.Mend();
        player.Game.StartClient();
        // Set before the login, so that the client speaks to Line and not straight to the server.
        // Otherwise a cut would touch nothing.
        LaunchSettings.Current.ServerPort = Line.Port;
        sent = [];
        player.Game.World.Loop.ReadInput += Listen;
        player.Game.LogIn();
        // The guilds' hall stays shut until its service has answered.
        player.Until(static () => ManagerGuilds.getThis().IsInitialized);
        player.Rest();
    }

    private static void Listen()
    {
        // Before the client is up there is no list to read.
        if (!Known.IsUp(World.Current)) return;
        var now = Known.Sent();
        // Adds only what was not in the list at the last reading, so nothing is told twice while
        // the list still holds it.
        Told.AddRange(now.Except(sent));
        sent = now;
    }

    /// <summary>
    /// Plays the press once as the measure, then each variant from the same beginning. A variant is
    /// right if it leaves what one press leaves or, except for pressing twice, what no press
    /// leaves.
    /// </summary>
    private static void Judge(Player player, Faults faults, Explorer explorer, Snapshot start, Way way, string deeds, Func<bool> reach)
    {
        if (Play(player, explorer, start, way, reach, null) is not var (before, once))
        {
            Console.Error.WriteLine($"{way}: {deeds}: can't be judged");
            return;
        }
        faults.Try();
        Console.Error.WriteLine($"{faults.Tried} tried; {way}: {deeds}");
        // Here chance holds the keys that differ between plain presses, single the keys a plain
        // press has changed, and most the largest number of them in one play. All three grow with
        // each repeat and serve all variants of this press.
        var (chance, repeated) = (new HashSet<string>(), 0);
        var (single, most) = (Different(before, once).Keys.ToHashSet(), Different(before, once).Count);
        foreach (var (name, how) in ((string, Action)[])
        [
            ("pressed twice", () =>
            {
                // The target is looked up anew. If the first press has taken it away, there is
                // nothing to press twice, and the result is judged as it is.
                if (explorer.Sight().Targets.FirstOrDefault(target => IsMeant(target, way)) is { } again) explorer.Press(again.Name, 0.04);
            }),
            ("closed at once", () => Begin(player)),
            ("server away", () => { player.Wait(1); Line.Mend(); Again(player, explorer); }),
            ("answer lost", () => { player.Wait(1); Line.Mend(); Again(player, explorer); }),
        ])
        {
            // False cuts the line before the press, true after the request has gone out, and null
            // leaves it whole.
            bool? cuts = name switch { "server away" => false, "answer lost" => true, _ => null };
            if (Play(player, explorer, start, way, reach, how, cuts) is not var (_, after))
            {
                faults.Add($"{way} ({deeds}), {name}: the game can't be played on");
                continue;
            }
            var (fromOnce, fromNothing) = (Different(once, after), Different(before, after));
            // Counted before the keys of chance are taken out, since it is held against most,
            // which counts them too.
            var changed = fromNothing.Count;
            // What chance brings is another thing each time. With few outcomes it can be the same several times in a row.
            for (var time = 0; time < Repeats && !IsRight(); time++)
            {
                // Repeats made for an earlier variant are used again. After four of them, the next
                // variant goes through rounds 0 to 3 with the known keys of chance only, and plays
                // anew from round 4.
                if (time >= repeated && Play(player, explorer, start, way, reach, null) is var (_, again))
                {
                    chance.UnionWith(Different(once, again).Keys);
                    var changes = Different(before, again).Keys;
                    single.UnionWith(changes);
                    most = Math.Max(most, changes.Count);
                    repeated++;
                }
                foreach (var key in chance)
                {
                    fromOnce.Remove(key);
                    fromNothing.Remove(key);
                }
            }
            // Right is one of three: nothing differs from one press; or chance is at work, no more
            // keys changed than a plain press can change, and none of those left over is one that
            // a plain press changes; or the exception holds, which is a name in MeansAnother for
            // pressing twice, and an unchanged player for the others.
            if (!IsRight()) faults.Add($"{way} ({deeds}), {name}: {string.Join("; ", fromOnce.Take(6).Select(static pair => $"{pair.Key} {pair.Value}"))}");

            // Where chance draws one of many goods, it may be one that has not come before, but not one more.
            bool IsRight() => fromOnce.Count == 0 || chance.Count > 0 && changed <= most && !fromOnce.Keys.Any(single.Contains)
                || (name == "pressed twice" ? Array.Exists(MeansAnother, way.Name.Contains) : fromNothing.Count == 0);
        }
    }

    /// <summary>
    /// The ways in DeepPresses give the bare name, while a target may carry its path: "ButtonBless"
    /// fits "CBox/ButtonBless" but not "BigButtonBless".
    /// </summary>
    private static bool IsMeant(Target target, Way way) =>
        target.Name == way.Name || target.Name.EndsWith("/" + way.Name, StringComparison.Ordinal);

    /// <summary>As a player does who is told that the server is away.</summary>
    private static void Again(Player player, Explorer explorer)
    {
        // Gives the game eight rounds to recover. Trying again comes first, and the popup's
        // "ButtonOk" is pressed only where that button can't be tapped.
        for (var time = 0; time < 8; time++)
        {
            player.Wait(1);
            if (!player.TryTap("ButtonTryAgain") && PopupManager.Instance.exists("ServerFeedback")) player.TryTap("ButtonOk");
        }
    }

    /// <param name="cuts">The line is cut before the press, or after the request.</param>
    private static (SortedDictionary<string, string> Before, SortedDictionary<string, string> After)? Play(Player player,
        Explorer explorer, Snapshot start, Way way, Func<bool> reach, Action? then, bool? cuts = null)
    {
        try
        {
            start.Restore();
            Begin(player);
            // Read before the way there, so what the way itself changes is part of both the plain
            // press and the variants.
            var before = Holdings.Now();
            if (!reach()) return null;
            var target = explorer.Sight().Targets.FirstOrDefault(target => IsMeant(target, way));
            // A house in the town may be missing among the targets and is pressed through the
            // explorer instead. For anything else a missing target means that the way failed.
            if (target is null && !Explorer.IsHouse(way.Name))
            {
                Console.Error.WriteLine($"{way}: it isn't there, open is {player.Open}");
                return null;
            }
            // Cut only now, since the way to the target needs a whole line.
            if (cuts is { } afterRequest) Line.Cut(afterRequest);
            if (target is null) explorer.Press(way.Name);
            else
            {
                // The input is driven directly, so that the next step follows 0.04 seconds after
                // the release, while the press is still being dealt with.
                var input = InputState.Current;
                input.Move(target.At);
                input.Press(target.At);
                player.Wait(0.04);
                input.Release(target.At);
                player.Wait(0.04);
            }
            then?.Invoke();
            player.Wait(1);
            player.Rest();
            // What is still on its way must be settled first, or the restart below would read
            // holdings that are not final.
            if (!player.Until(static () => { Known.Flush(); return Known.IsSettled; }, 15000)) return null;
            // The result is read from a new client, so it shows what the server kept and not what
            // the old client believed. This also mends the line.
            Begin(player);
            return (before, Holdings.Now());
        }
        catch (Exception error) when (error is TimeoutException or InvalidOperationException)
        {
            // The steps of a way throw when something isn't there. That ends this play, not the
            // whole sweep.
            Console.Error.WriteLine($"{way}: {error.Message.Split('\n')[0]}");
            return null;
        }
    }

    /// <summary>
    /// A key missing on one side counts as "-", so new and vanished things show up too, as in "-
    /// &lt;&gt; 1". Energy, "today/" and "achievements/" are left out of every comparison.
    /// </summary>
    private static SortedDictionary<string, string> Different(SortedDictionary<string, string> one, SortedDictionary<string, string> other) =>
        new(one.Keys.Union(other.Keys)
            .Where(key => one.GetValueOrDefault(key, "-") != other.GetValueOrDefault(key, "-")
                && !key.Contains("ENERGY") && !key.StartsWith("today/") && !key.StartsWith("achievements/"))
            .ToDictionary(static key => key, key => $"{one.GetValueOrDefault(key, "-")} <> {other.GetValueOrDefault(key, "-")}"));
}
