using System.Globalization;
using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>Somebody who pays nothing, plays a while each evening and does what lies at hand: takes what is free, does errands, wakes stones,
/// serves tea, and fights what he has not fought yet. Whoever plays longer than half an hour comes twice a day.</summary>
public sealed class HonestPlayer : IDisposable
{
    private const int LongestVisit = 30;

    /// <summary>Minutes of a visit that are not spent with battles.</summary>
    private const double TownShare = 0.15;

    private readonly PlayedGame game;
    private readonly Gifts gifts;
    private readonly Waking waking;
    private readonly Training training;
    private readonly Glyphs glyphs;
    private readonly FirstWeeks firstWeeks;
    private readonly Company company;
    private readonly Raids raids;
    private readonly Roads roads;
    private readonly Trials trials;
    private readonly Shelves shelves;
    private readonly int visits;
    private readonly double seconds;

    /// <param name="luck">Another number, another game.</param>
    /// <param name="keeps">His game can be kept.</param>
    public HonestPlayer(int minutesADay, int luck = 0, bool keeps = false)
    {
        visits = minutesADay > LongestVisit ? 2 : 1;
        seconds = 60.0 * minutesADay / visits * (1 - TownShare);
        game = new PlayedGame(now: new DateTime(2027, 1, 11, 17, luck, 0, DateTimeKind.Utc), keeps: keeps);
        game.LogIn();
        Team.Known = [];
        Diary = new Diary(game);
        shelves = new Shelves(game, Diary);
        (gifts, waking, training, firstWeeks) = (new(game, Diary), new(game, Diary), new(game, Diary, shelves), new(game));
        glyphs = new Glyphs(game, training);
        company = new Company(game, Diary);
        raids = new Raids(game, Diary);
        roads = new Roads(game, Diary, training);
        trials = new Trials(game);
    }

    public Diary Diary { get; }
    public static int Level => AvatarManager.Instance.Level;

    /// <param name="goal">A level at which he goes to bed.</param>
    /// <returns>The day's line in the table.</returns>
    public string PlayDay(int goal = int.MaxValue)
    {
        Diary.Goal = goal;
        Diary.Begin();
        for (var visit = 1; visit <= visits && !Diary.HasReachedGoal; visit++)
        {
            if (visit > 1) Leave(TimeSpan.FromHours(4));
            Visit(isLast: visit == visits);
        }
        var line = Diary.End();
        var now = game.World.Clock.UtcNow;
        Leave(now.Date.AddDays(now.Hour < 17 ? 0 : 1).AddHours(17) - now);
        return line;
    }

    /// <returns>The day on which he comes next.</returns>
    public DateTime Keep(string folder)
    {
        var unheard = Diary.Lessons.Forget();
        game.Keep(folder);
        foreach (var lesson in unheard) ManagerGameFlow.getThis().addActionTutorialModuleCompleted(lesson, mainTutoCompleted: true);
        game.Restart();
        return game.World.Clock.UtcNow;
    }

    /// <summary>How much stronger the enemies of a battle could be today.</summary>
    internal double Try(Schedule.Stop stop) => trials.Try(stop);

    public void Dispose() => game.Dispose();

    private void Visit(bool isLast)
    {
        Diary.BeginVisit(seconds);
        Action[] evening =
        [
            Prepare, company.Join, company.Contests, raids.Visit, roads.Walk, shelves.SkipBattles, Prepare, () => company.SendOut(isLast),
        ];
        foreach (var part in evening)
            if (!Diary.HasReachedGoal) part();
    }

    private void Prepare()
    {
        gifts.Take();
        shelves.Visit();
        waking.Wake();
        training.School();
        training.Raise();
        glyphs.Wear();
        firstWeeks.FitGlyphs();
        firstWeeks.SellGlyphs();
        gifts.TakeErrands();
        Diary.Look();
    }

    /// <summary>The program ends. After its next start the player must have what he had.</summary>
    private void Leave(TimeSpan time)
    {
        game.Settle();
        var before = Holdings.Now();
        game.Restart();
        var after = Holdings.Now();
        foreach (var good in new[] { nameof(Currency.eType.E_ENERGY), nameof(Currency.eType.E_PVP_ENERGY) })
            if (Math.Abs(Amount(before, good) - Amount(after, good)) <= 1) before[good] = after[good];
        // Others fight against the player's defence at any time.
        before[nameof(Currency.eType.E_RANKING_POINT)] = after[nameof(Currency.eType.E_RANKING_POINT)];
        Diary.Compare(Holdings.Differences(before, after));
        game.Pass(time);
        game.Restart();
        Diary.Look();
    }

    /// <summary>What comes with time begins to come when the server hears that some of it was used: a few seconds later than here.</summary>
    private static double Amount(SortedDictionary<string, string> held, string good) => double.Parse(held[good], CultureInfo.InvariantCulture);
}
