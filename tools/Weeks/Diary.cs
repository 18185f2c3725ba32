/*
 * Keeps the books of a simulated player: a line for each day, and a summary over all days. A day
 * goes from Begin through one or more visits to End; BeginVisit sets the seconds that battles then
 * use up through Fought. Look is the heart of it: it compares the game's present state with what
 * was remembered at the last look, and turns differences into sums, news and milestones. News,
 * lost battles and currency sums are emptied each morning, while milestones, known creatures,
 * features and the bag stay for the summary.
 */
using System.Globalization;
using Stonewake.Tests;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Weeks;

/// <summary>What happened on a day: battles, what was new, what came and went. Also knows how much time the visit has left.</summary>
public sealed class Diary
{
    public const string Head =
        "| day | level | First weeks | story: easy, medium, hard | best four (stars/level) | Clinks got, spent, left | Starmarbles got, spent, left | Pep used, left | won: story, again, odd places, Bandstand | new | lost against |\n|---|---|---|---|---|---|---|---|---|---|---|";

    /// <summary>As long as a turn takes at the middle speed, what lies between two battles, and what people say and show at a new one.</summary>
    private const double SecondsATurn = 1.6, SecondsBetween = 20, SecondsOfStory = 20;

    /// <summary>So long somebody does what newcomers do: he keeps his tea, and fights with those whom he knows.</summary>
    private const int NewcomersDays = 7;

    /// <summary>After so many days it is written down how far he has come in the places beside the story.</summary>
    private static readonly int[] Stations = [15, 30, 45, 60];

    /// <summary>
    /// The order counts: got, spent and last share these indexes, and End reads 0, 1 and 2 for its
    /// currency columns.
    /// </summary>
    private static readonly Currency.eType[] Shown = [Currency.eType.E_SOFT, Currency.eType.E_HARD, Currency.eType.E_ENERGY];
    private readonly PlayedGame game;
    private readonly HashSet<string> kinds = [], features = [];
    private readonly Dictionary<string, int> milestones = [];
    private readonly List<string> news = [], lost = [];
    private readonly List<int> dullDays = [];
    private readonly List<(string Kind, bool Won)> battles = [];
    private readonly Dictionary<string, int[]> steps = [];
    private readonly Bag bag = new();
    private readonly double[] got = new double[Shown.Length], spent = new double[Shown.Length], last = new double[Shown.Length];
    /// <summary>
    /// Level and stars up to which Look has already reported, and the number of claimed tasks with
    /// the day on which it last grew.
    /// </summary>
    private int level = 1, stars = 1, tasks, lastTask;
    private (int Days, string Task) wait;
    /// <summary>
    /// The length of the whole visit, kept to know when half is over, and the seconds that remain
    /// of it.
    /// </summary>
    private double visit, left;

    /// <summary>
    /// The first look takes in what the player starts with, so that it is not reported later as
    /// new; its news is thrown away for the same reason. Lessons must exist before it, because Look
    /// calls them.
    /// </summary>
    internal Diary(PlayedGame game)
    {
        this.game = game;
        Lessons = new Lessons(Walls);
        Look();
        news.Clear();
    }

    public IReadOnlyList<int> DullDays => dullDays;

    /// <summary>Restarts after which something was not as before.</summary>
    public int Faults { get; private set; }

    internal Walls Walls { get; } = new();
    internal Lessons Lessons { get; }
    internal RaidBook Raids { get; } = new();
    internal int Day { get; private set; }
    internal bool IsNewcomer => Day <= NewcomersDays;
    /// <summary>He goes to bed as soon as he has reached it.</summary>
    internal int Goal { get; set; } = int.MaxValue;
    /// <summary>
    /// Goes by the level of the last look, so a level gained since then does not count yet.
    /// </summary>
    internal bool HasReachedGoal => level >= Goal;
    internal bool HasTime => left > 0 && !HasReachedGoal;
    internal bool HasHalfTheTime => left > visit / 2 && !HasReachedGoal;

    /// <summary>The first day of each thing that happens once, and what was noticed over all days.</summary>
    public string Summary => $"""
        {Table("on which day", milestones.Select(static milestone => $"{milestone.Key} | {milestone.Value}"))}
        {Table("what", [
            $"battles of the story that stopped the player on more than {Walls.Patience(eDifficultyLevel.E_EASY)} days (easy) or {Walls.Patience(eDifficultyLevel.E_HARD)} (medium, hard) | {Walls.Describe()}",
            $"days without something new | {(dullDays.Count == 0 ? "none" : string.Join(", ", dullDays))}",
            $"differences between player and server after a restart | {Faults}",
            $"the longest time that \"First weeks\" stood still | {wait.Days} days ({wait.Task})",
            $"the task of \"First weeks\" that was left | {FirstWeeks.Asked?.Text ?? "none"}"])}
        {Table($"battles won for the first time after {string.Join(", ", Stations)} days", steps.Select(static place => $"{place.Key} | {string.Join(", ", place.Value)}"))}
        {Table("raid: battles, most damage in one, prizes for it, part of a battle after which the last prize came", Raids.Lines)}
        {Table("good: got, used, left", bag.Lines)}
        """;

    /// <summary>
    /// Null as long as the milestone has not been reached.
    /// </summary>
    public int? DayOf(string milestone) => milestones.TryGetValue(milestone, out var found) ? found : null;

    /// <summary>
    /// Leaves last alone: it is the baseline from which the new day's gains and losses are
    /// measured.
    /// </summary>
    internal void Begin()
    {
        Day++;
        foreach (var list in new[] { news, lost }) list.Clear();
        battles.Clear();
        Array.Clear(got);
        Array.Clear(spent);
    }

    internal void BeginVisit(double seconds)
    {
        left = visit = seconds;
        Lessons.Begin();
    }

    /// <summary>
    /// Ten turns of a story battle take 1.6 * 10 + 20 + 20 = 56 seconds, elsewhere 36. Both the
    /// visit and the game's clock move on by that. The time left may fall below zero, as it is only
    /// asked for before a battle.
    /// </summary>
    internal void Fought(string kind, bool won, int turns)
    {
        battles.Add((kind, won));
        var seconds = SecondsATurn * turns + SecondsBetween + (kind == "story" ? SecondsOfStory : 0);
        left -= seconds;
        game.Pass(TimeSpan.FromSeconds(seconds));
        Look();
    }

    internal void Won(DungeonContent.TLevel place, eDifficultyLevel difficulty)
    {
        Note("a road");
        // The region counts as won when all its levels are played at this difficulty, so the win
        // must be recorded in LevelManager before this is called. The milestone's name drops the
        // "E_" of the enum: E_HARD ends as ", hard", and easy gets no ending.
        var region = LevelManager.Instance.getRegion(place.Region)!;
        if (region.Levels.All(level => LevelManager.Instance.getPlayed(level.difficultyLevel(difficulty))))
            Reach(
                $"{TranslationsManager.Instance.get(region.Name)} is won{(difficulty == eDifficultyLevel.E_EASY ? "" : $", {difficulty.ToString()[2..].ToLowerInvariant()}")}");
    }

    internal void Lost(string place) => lost.Add(place);

    /// <summary>Something beside the story that he had not won before.</summary>
    internal void Climbed(string place)
    {
        Note("an odd place");
        if (!steps.TryGetValue(place, out var count)) steps[place] = count = new int[Stations.Length];
        // The counts are cumulative: a win on day 20 adds to the stations 30, 45 and 60, but not
        // to 15. After day 60 nothing is added.
        for (var i = 0; i < Stations.Length; i++)
            if (Day <= Stations[i]) count[i]++;
    }

    internal void Note(string what) => news.Add(what);

    /// <summary>
    /// An empty text means that player and server agree, and is no fault.
    /// </summary>
    internal void Compare(string differences)
    {
        if (differences.Length == 0) return;
        Faults++;
        Console.Error.WriteLine($"day {Day}, after the restart:\n{differences}");
    }

    /// <summary>Notices what has changed since the last look.</summary>
    internal void Look()
    {
        for (var i = 0; i < Shown.Length; i++)
        {
            // Only the net change between two looks is seen: from 100 to 150 and down to 120 gives
            // 20 got, unless a look in between finds the 150, which gives 50 got and 30 spent.
            var now = PlayerProfile.Instance.getCurrency(Shown[i]);
            (now > last[i] ? got : spent)[i] += Math.Abs(now - last[i]);
            last[i] = now;
        }
        bag.Look();
        Lessons.Look();
        foreach (var creature in Team.All)
            if (kinds.Add(creature.Sku)) Note("a creature");
        // Goes up one level at a time, so that a jump over several notes each of them and misses
        // no tenth: from 9 to 11 it reaches "level 10" on the way. The features below need the new
        // level.
        for (; level < AvatarManager.Instance.Level; level++)
        {
            Note("a level");
            if ((level + 1) % 10 == 0) Reach($"level {level + 1}");
        }
        foreach (var unlock in DefinitionsManager.SharedInstance.Table<TFeatureUnlock>())
            if (level >= unlock.UnlockAt && features.Add(unlock.Feature)) Note("a feature");
        // The weakest of the best team decides. The count only rises, so a later team with fewer
        // stars neither takes a milestone back nor reports it twice.
        var weakest = Team.Best().Min(static creature => creature.Rank);
        for (; stars < weakest; stars++) Reach($"all four have {stars + 1} stars");
    }

    /// <returns>The day's line in the table.</returns>
    internal string End()
    {
        // Takes in what happened since the last battle before the day is judged dull or not. Call
        // it once a day, since a dull day is added to the list each time.
        Look();
        if (news.Count == 0) dullDays.Add(Day);
        Wait();
        var roads = Enum.GetValues<eDifficultyLevel>()
            .Select(static difficulty => LevelManager.Instance.DifficultyLevelsCompleted.Count(sku => LevelManager.Instance.DifficultyOf(sku) == difficulty));
        // The cells must stay in the order and number of the columns in Head. Battles are counted
        // by the four kinds named here; one of another kind would not show.
        string[] cells =
        [
            $"{Day}", $"{level}", $"{MissionsManager.Instance.ClaimedBubbleTasks.Count}", string.Join(' ', roads),
            string.Join(' ', Team.Best().Select(static creature => $"{creature.Rank}/{creature.Level}")),
            $"{Number(got[0])}, {Number(spent[0])}, {Number(last[0])}",
            $"{Number(got[1])}, {Number(spent[1])}, {Number(last[1])}", $"{Number(spent[2])}, {Number(last[2])}",
            string.Join(", ",
                new[] { "story", "again", "odd", "Bandstand" }.Select(
                    kind => $"{battles.Count(battle => battle.Kind == kind && battle.Won)}/{battles.Count(battle => battle.Kind == kind)}")),
            string.Join(", ",
                news.GroupBy(static what => what)
                    .Select(static what => what.Count() == 1 ? what.Key : $"{what.Count()} x {what.Key}")
                    .DefaultIfEmpty("nothing")),
            string.Join("; ", lost.Distinct().DefaultIfEmpty("–")),
        ];
        return $"| {string.Join(" | ", cells)} |";
    }

    /// <summary>How long the same task of "First weeks" stands there.</summary>
    private void Wait()
    {
        // A newly claimed task restarts the count before the comparison. With the last claim on
        // day 3, day 10 gives 7 days, which replaces the record only if that was shorter.
        if (MissionsManager.Instance.ClaimedBubbleTasks.Count is var claimed && claimed > tasks) (tasks, lastTask) = (claimed, Day);
        if (FirstWeeks.Asked is { } asked && Day - lastTask > wait.Days) wait = (Day - lastTask, asked.Text);
    }

    /// <summary>
    /// Has two columns, so a row must bring the bar between its cells with it.
    /// </summary>
    private static string Table(string head, IEnumerable<string> rows) =>
        $"| {head} | |\n|---|---|\n{string.Concat(rows.Select(static row => $"| {row} |\n"))}";

    /// <summary>
    /// The first day stays when a milestone is reached again. What the constructor's look finds
    /// happens on day 0 and is written as day 1.
    /// </summary>
    private void Reach(string milestone)
    {
        milestones.TryAdd(milestone, Math.Max(1, Day));
        Note(milestone);
    }

    private static string Number(double amount) => amount.ToString("#,0", CultureInfo.InvariantCulture);
}
