using System.Diagnostics;

namespace Stonewake.Monkeys;

/// <summary>The player: prefers what it has not pressed yet, and does what players and machines do besides.</summary>
internal sealed partial class Monkey
{
    private const double Patience = 30;
    private const int Often = 5, Asleep = 4, Excursion = 50;
    private static readonly string[] Seasonal = ["ENERGY", "TICKET", "RANKING", "REPUTATION", "PASS", "TOKEN", "EXPEDITION", "GUILD"];
    private static readonly string[] Words =
    [
        "Pebble", "x", "Zoë 岩 🐉", "   ", "<b>Stone</b>", "-1", "999999999999", "'; drop table account; --", new string('W', 300)
    ];

    private sealed class Habit
    {
        public int Presses, Effects;
        public bool IsButton, IsHeard;
    }

    private readonly Random random;
    private readonly double seconds;
    private readonly string data;
    private readonly bool isSeen, isRich, isSlow;
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private readonly PlayerClock clock;
    private readonly Line line = new();
    private readonly Eyes eyes;
    private readonly Dictionary<string, Habit> habits = [];
    private readonly HashSet<string> states = [];

    /// <summary>What each button did in each place and state. One that answers elsewhere should answer here, too.</summary>
    private readonly Dictionary<string, Dictionary<string, Habit>> customs = [];

    /// <summary>How often something has moved without anybody's doing.</summary>
    private readonly Dictionary<string, int> restless = [];

    // What the server has to be told, and where the two sides differ.
    private List<string> sent = [];
    private HashSet<string> doubtful = [];
    private readonly HashSet<string> told = [];

    // Where a press leads, what each place offers, and how much there is still to try from there on.
    private readonly Dictionary<string, string> leads = [];
    private readonly Dictionary<string, HashSet<string>> offers = [];
    private readonly Dictionary<string, double> worth = [];
    private readonly List<string> memory = [];
    private Play play = null!;
    private SortedDictionary<string, double>? before;
    private string how = "";
    private int starts, mostMegabytes, comparisons, compared, audits;
    private double mended = double.MaxValue, slowestFrame;
    private bool isCompared, hasState;
    private DateTime day;
    private int settledFrames;

    // Since when nothing that was done has changed anything.
    private double stuckSince, stuckSinceReal;
    private int escapes, sameFor;
    private readonly HashSet<string> tried = [], triedHere = [];
    private string signature = "";

    public Monkey(int seed, double seconds, string data, bool isSeen, bool isRich, bool isLoud, double haste = 1, bool isSlow = false)
    {
        (random, this.seconds, this.data, this.isSeen, this.isRich, this.isSlow) = (new Random(seed), seconds, data, isSeen, isRich, isSlow);
        Report = new Report(seed) { IsLoud = isLoud };
        eyes = new Eyes(Report);
        // A folder that was played in before goes on at its own time.
        var file = ClockFile(data);
        var start = File.Exists(file) ? new DateTime(long.Parse(File.ReadAllText(file)), DateTimeKind.Utc) : DateTime.UtcNow;
        clock = new PlayerClock(start, isSeen, haste);
    }

    public Report Report { get; }

    /// <summary>Kept by somebody who never closes the program.</summary>
    public Diary? Diary { get; init; }

    /// <summary>A place that it comes back to.</summary>
    public string? Home { get; init; }

    /// <summary>When the last frame has ended.</summary>
    public long LastFrame { get; private set; } = Environment.TickCount64;
    public TimeSpan LastFrameCpu { get; private set; }

    /// <summary>Somebody else has played in this folder until then.</summary>
    public static void Begin(string data, DateTime now) => File.WriteAllText(ClockFile(data), now.Ticks.ToString());

    private static string ClockFile(string data) => Path.Combine(data, "clock");

    public void Play()
    {
        Start();
        while (watch.Elapsed.TotalSeconds < seconds)
        {
            try { Step(); }
            catch (Exception error) when (error is not OutOfMemoryException)
            {
                Report.Add(Report.Exception, $"a frame fell: {error.GetType().Name}: {error.Message}",
                    detail: string.Join(" ", (error.StackTrace ?? "").Split('\n').Take(4).Select(static part => part.Trim())));
                Restart("after a fall", politely: false, settled: false);
            }
        }
        Remember();
        play.End(politely: true);
        Begin(data, clock.UtcNow);
    }

    public int Finish()
    {
        foreach (var (name, habit) in habits)
        {
            // Now and then something else changes at the same moment.
            if (habit is not { IsButton: true, Presses: >= 4 } || habit.Effects * 20 >= habit.Presses && habit.Effects > 0 || Known.Quiet.Any(name.Contains))
                continue;
            Report.Place = name.Split('/')[0];
            Report.Add("dead button",
                $"pressed {habit.Presses} times, {(habit.Effects > 0 ? "hardly anything" : "nothing")} ever changed{(habit.IsHeard ? "" : "; nobody listens to it")}",
                name);
        }
        Report.Print(Console.Out);
        var ui = Path.Combine(AssetFolder.Find().Root, "UI");
        var screens = Coverage("screens", Path.Combine(ui, "Screens"), "Screen");
        var popups = Coverage("popups", Path.Combine(ui, "Popups"), "Popup");
        var all = Known.AllStates;
        Console.WriteLine($"coverage\tstates {states.Count} of {all.Length}, visited: {string.Join(' ', states.Order())}");
        Console.WriteLine(
            $"memory\t{string.Join(", ", memory)}, highest {mostMegabytes} MB; slowest frame {slowestFrame:0} ms; {starts} starts, {clock.Seconds / 60:0} minutes of play");
        Console.WriteLine(
            $"restarts\t{comparisons} times the player's things were compared, {compared} the last time; {audits} times with what the server had stored");
        int exceptions = Report.Count(Report.Exception), ends = Report.Count(Report.DeadEnd), losses = Report.Count(Report.Loss) + Report.Count(Report.Apart);
        Console.WriteLine($"{Report.Presses} presses, {screens}, {popups}, {exceptions} exceptions, {ends} dead ends, {losses} losses");
        return exceptions + ends + losses > 0 ? 1 : 0;
    }

    private string Coverage(string what, string folder, string prefix)
    {
        var all = Directory.GetFiles(folder, prefix + "*.xml").Select(Path.GetFileNameWithoutExtension).Order().ToArray();
        var missing = all.Where(name => !eyes.Opened.Contains(name!)).ToArray();
        Console.WriteLine($"coverage\t{what} {all.Length - missing.Length} of {all.Length}, never opened: {string.Join(' ', missing)}");
        return $"{all.Length - missing.Length} {what} of {all.Length}";
    }

    private void Start()
    {
        starts++;
        play = new Play(data, clock, line, Report, isSeen, isRich, isSlow) { Watch = Watch, Speed = 4 };
        (isCompared, hasState, settledFrames) = (false, false, 0);
        sent = [];
        doubtful = [];
        told.Clear();
        Free();
        // Something may go wrong while the player logs in.
        if (starts > 1 && random.Next(3) == 0) SpoilAnswer(random.Next(8));
    }

    private void SpoilAnswer(int after)
    {
        var mishap = (eMishap)random.Next(1, Enum.GetValues<eMishap>().Length);
        Report.Pressed($"[{mishap} answer after {after}]");
        line.Spoil(mishap, after);
    }

    /// <summary>After each frame.</summary>
    private void Watch()
    {
        (LastFrame, LastFrameCpu) = (Environment.TickCount64, Environment.CpuUsage.TotalTime);
        slowestFrame = Math.Max(slowestFrame, play.SlowestFrame);
        Diary?.Note(play.World, play.LastFrame);
        eyes.Glance(play.World);
        if (clock.Seconds > mended)
        {
            line.Mend();
            mended = double.MaxValue;
        }
        if (!Known.IsUp(play.World)) return;
        states.Add(Known.State);
        Listen();
        if (hasState) return;
        // The first moment at which the player's whole state is there.
        settledFrames = Known.HasSession && Known.IsSettled ? settledFrames + 1 : 0;
        hasState = settledFrames >= 3;
        if (isCompared || !hasState && !play.HasHadTime) return;
        isCompared = true;
        play.Speed = 1000;
        if (before is not null && hasState) Compare(before, Known.Holdings());
        if (hasState) day = clock.UtcNow.Date;
        else Report.Add("warning", $"{play.RealSeconds:0} s after the start there is no session with the server");
    }

    private void Compare(SortedDictionary<string, double> old, SortedDictionary<string, double> now)
    {
        // What belongs to a day or a season may begin anew with it.
        if (clock.UtcNow.Date != day) foreach (var name in old.Keys.Where(static name => Array.Exists(Seasonal, name.Contains)).ToArray()) old.Remove(name);
        comparisons++;
        compared = old.Count;
        // Some goods come back by themselves; what was won in the last moment may arrive later. Less is a loss.
        var lost = old.Where(pair => !(now.GetValueOrDefault(pair.Key, double.NaN) >= pair.Value - 0.01))
            .Select(pair => $"{pair.Key} {pair.Value:0.##} -> {(now.TryGetValue(pair.Key, out var left) ? left.ToString("0.##") : "gone")}")
            .ToArray();
        if (lost.Length > 0)
            Report.Add(Report.Loss, $"after the restart ({how}) {lost.Length} things are less: {string.Join(", ", lost.Take(12))}", cause: how);
        var gains = now.Where(pair => pair.Key.StartsWith("balance") && !pair.Key.Contains("ENERGY")
            && !pair.Key.Contains("TICKET") && old.TryGetValue(pair.Key, out var had) && pair.Value > had + 0.01).ToArray();
        foreach (var (name, amount) in gains)
            Report.Add("note", $"{name}: {old.GetValueOrDefault(name):0.##} before, {amount:0.##} after the restart", "-", how);
    }

    /// <summary>What the game tells the server.</summary>
    private void Listen()
    {
        var now = Known.Sent();
        // Those that were answered are gone from the front.
        var gone = 0;
        while (gone < sent.Count && !sent.Skip(gone).SequenceEqual(now.Take(sent.Count - gone))) gone++;
        foreach (var action in now.Skip(sent.Count - gone)) Report.Did(action);
        sent = now;
    }

    /// <summary>When nothing is under way, the server has what the player sees.</summary>
    private void Audit()
    {
        // The server knows what a battle brings before its result has counted it up.
        if (Scene.Current is { IsDecided: true } || hasState && Known.State is "E_VICTORY" or "E_FAILURE_NAV") return;
        if (!hasState || !Known.HasSession || !Known.IsSettled || sent.Count > 0 || line.IsWaiting || line.IsCut) return;
        audits++;
        var (seen, stored) = (Known.Holdings(), Known.Stored(Path.Combine(data, "player.db")));
        var apart = new HashSet<string>();
        foreach (var name in stored.Keys.Union(seen.Keys)
            .Where(name => name.StartsWith("rune ") || name.StartsWith("creature ") || stored.ContainsKey(name) && seen.ContainsKey(name)))
            if (Math.Abs(seen.GetValueOrDefault(name) - stored.GetValueOrDefault(name)) > 0.01)
                apart.Add($"{name}: {seen.GetValueOrDefault(name):0.##} here, {stored.GetValueOrDefault(name):0.##} on the server");
        // What has just come may still be on its way into the game.
        foreach (var difference in apart.Where(difference => doubtful.Contains(difference) && told.Add(difference.Split(':')[0])))
            Report.Add(Report.Apart, difference, "", detail: Report.Deeds);
        told.RemoveWhere(name => !apart.Any(difference => difference.StartsWith(name + ":")));
        doubtful = apart;
    }

    private void Restart(string reason, bool politely, bool settled)
    {
        if (settled)
        {
            line.Mend();
            Known.Flush();
            for (var end = watch.Elapsed.TotalSeconds + 8; watch.Elapsed.TotalSeconds < end && !(Known.IsSettled && !line.IsWaiting);) play.Run(0.2);
            play.Run(1);
        }
        before = hasState ? Known.Holdings() : before;
        how = reason + (hasState && !Known.HasSession ? ", without a session" : "");
        Remember();
        // Who leaves without a line can't expect more than he was told; so it is whole again when the program says goodbye.
        line.Mend();
        play.End(politely);
        play = null!;
        Start();
    }

    private void Remember()
    {
        using var process = Process.GetCurrentProcess();
        var megabytes = (int)(process.WorkingSet64 >> 20);
        mostMegabytes = Math.Max(mostMegabytes, megabytes);
        memory.Add($"{megabytes} MB");
    }

    private void Step()
    {
        if (play.IsClosed) { Restart("the game closed itself", politely: true, settled: false); return; }
        var sight = eyes.Look(play.World);
        Report.Place = sight.Signature;
        if (sight.Signature != signature)
        {
            (signature, sameFor) = (sight.Signature, 0);
            if (isCompared) WaitForLoading();
            if (play.IsClosed) return;
            sight = eyes.Look(play.World);
        }
        if (sameFor == 0) triedHere.Clear();
        if (sameFor++ % 50 == 0) mostMegabytes = Math.Max(mostMegabytes, (int)(Environment.WorkingSet >> 20));
        Audit();
        // Nothing comes between a player and a dead end.
        if (play.RealSeconds > 3 && isCompared && clock.Seconds - stuckSince < Patience && FromOutside()) return;

        if (Home is { } home && isCompared && Known.State != home && random.Next(Excursion) == 0 && Known.Go(home))
        {
            Report.Pressed($"[{home}]");
            play.Run(1);
            return;
        }

        var outside = play.Outside;
        string? done = null;
        Target? button = null;
        if (sight.Targets.Count == 0 && random.Next(3) > 0 || random.Next(12) == 0) Wait(sight);
        else (done, button) = Act(sight);
        if (play.IsClosed)
        {
            if (button is not null) habits[done!].Effects++;
            return;
        }

        var after = eyes.Look(play.World);
        var changed = after.Signature != sight.Signature || play.Outside != outside || play.IsClosed
            || Changes(sight, after).Any(name => restless.GetValueOrDefault(name) < Often);
        if (done is not null) leads[done] = after.Top;
        if (done is null)
        {
            // What moves without anybody's doing says nothing about a press.
            if (after.Signature == sight.Signature)
                foreach (var name in Changes(sight, after).Distinct().Where(static name => !name.Contains("FloatingFeedbackText")))
                    restless[name] = restless.GetValueOrDefault(name) + 1;
        }
        else
        {
            if (button is not null)
            {
                var habit = habits[done];
                // Without a line much has to wait.
                habit.Effects += changed || line.IsCut ? 1 : 0;
                // Somebody may have wished to leave the very place where it was loading.
                if (!line.IsCut && Known.IsLoaded(play.World)) Remark(sight.Signature, done, changed);
            }
            tried.Add(done);
            triedHere.Add(done);
        }
        Judge(after, done is not null && changed || after.Signature != sight.Signature);
    }

    /// <summary>That takes real time, and a monkey is quicker than any player.</summary>
    private void WaitForLoading()
    {
        play.Speed = 4;
        for (var end = watch.Elapsed.TotalSeconds + 3; !play.IsClosed && !Known.IsLoaded(play.World) && watch.Elapsed.TotalSeconds < end;) play.Run(0.1);
        play.Speed = 1000;
    }

    /// <summary>
    /// A dead end: for half a minute neither the pointer nor Escape has changed anything. A trap: much can be pressed, but nothing leads out.
    /// </summary>
    private void Judge(Sight sight, bool goesOn)
    {
        if (goesOn) { Free(); return; }
        var patience = sight.Targets.Count == 0 || !Known.IsLoaded(play.World) ? 25 : 4;
        var isStuck = clock.Seconds - stuckSince > Patience && watch.Elapsed.TotalSeconds - stuckSinceReal > patience
            && escapes >= 2 && sight.Targets.All(target => tried.Contains(target.Name)) && (sight.Painted.Count == 0 || tried.Contains(sight.Top + Scratch));
        var isTrapped = sameFor > 500 && sight.Targets.All(target => triedHere.Contains(target.Name)) && triedHere.Contains(sight.Top + " Escape");
        if (!isStuck && !isTrapped) return;
        var offers = string.Join(", ", sight.Targets.Select(static target => target.Name).Distinct().Take(6));
        Report.Add(Report.DeadEnd,
            isStuck
                ? $"nothing leads on, nor does Escape; to press: {(offers.Length > 0 ? offers : "nothing")}"
                : $"500 presses have not led out of it; to press: {offers}",
            sight.Signature);
        Restart("after a dead end", politely: true, settled: false);
    }

    /// <summary>
    /// A place that has fallen asleep: buttons that lead on at other times do nothing, though a few others, or Escape, still help a player out.
    /// </summary>
    private void Remark(string place, string button, bool hasAnswered)
    {
        if (!customs.TryGetValue(place, out var here)) customs[place] = here = [];
        if (!here.TryGetValue(button, out var habit)) here[button] = habit = new Habit();
        habit.Presses++;
        habit.Effects += hasAnswered ? 1 : 0;
        if (hasAnswered) return;
        var silent = here.Where(pair => pair.Value.Effects == 0
            && customs.Any(other => other.Key != place && other.Value.GetValueOrDefault(pair.Key) is { Effects: >= 2 } known
                && known.Effects * 2 > known.Presses))
            .Select(static pair => pair.Key)
            .ToArray();
        if (silent.Length < Asleep || silent.Length * 2 < here.Count) return;
        Report.Add(Report.DeadEnd, $"asleep: {silent.Length} of {here.Count} buttons do nothing here and lead on at other times: {string.Join(", ", silent)}",
            place, cause: "asleep");
    }

    private void Free()
    {
        (stuckSince, stuckSinceReal, escapes) = (clock.Seconds, watch.Elapsed.TotalSeconds, 0);
        tried.Clear();
    }

    private static IEnumerable<string> Changes(Sight before, Sight after)
    {
        foreach (var (id, (name, look)) in after.Elements)
            if (!before.Elements.TryGetValue(id, out var old) || old.Look != look) yield return name;
        foreach (var (id, (name, _)) in before.Elements)
            if (!after.Elements.ContainsKey(id)) yield return name;
    }

    /// <summary>What comes over every player: the program ends, time passes, the line breaks.</summary>
    private bool FromOutside()
    {
        switch (random.Next(Diary is null ? 0 : 3, 1500))
        {
            case 0: Report.Pressed("[quit at once]"); Restart("quit at once", politely: true, settled: false); return true;
            case 1: Report.Pressed("[quit]"); Restart("quit", politely: true, settled: true); return true;
            case 2: Report.Pressed("[killed]"); Restart("killed when all was stored", politely: false, settled: true); return true;
            case < 6:
                var hours = random.Next(2) == 0 ? random.Next(1, 24) : 24 * random.Next(1, 9);
                Report.Pressed($"[{hours} hours pass]");
                clock.Skip(TimeSpan.FromHours(hours));
                play.Run(1);
                return true;
            case < 10 when !line.IsCut:
                var after = random.Next(2) == 0;
                Report.Pressed(after ? "[line cut before an answer]" : "[line cut]");
                line.Cut(after);
                mended = clock.Seconds + random.Next(2, 25);
                return true;
            case < 16 when !line.IsCut:
                SpoilAnswer(0);
                return true;
        }
        return false;
    }
}
