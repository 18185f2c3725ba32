using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Time;

namespace Stonewake.Rules.Missions;

/// <summary>The events of the year. They come again every year, and every quarter, and find their days by themselves.</summary>
public sealed class EventCalendar
{
    /// <summary>How long before its first day an event is announced, and how long after its last one it still pays.</summary>
    public const int DaysBefore = 14, DaysAfter = 3;

    private const int WelcomeDays = 7;

    private readonly LiveEvent?[] weeks;
    private readonly LiveEvent[] festivals;
    private readonly LiveEvent? welcome;
    private readonly JsonArray weekdays;

    /// <param name="calendar">A row that cannot be read is reported and left out.</param>
    public EventCalendar(JsonNode? calendar, DefinitionTables content, Action<string> report)
    {
        var errands = calendar.Members("errands") ?? [];
        weeks = [.. (calendar.Items("weeks") ?? []).Select(row => Read(row)).Where(static week => week is not null)];
        festivals = [.. (calendar.Items("festivals") ?? []).Select(row => Read(row, isFestival: true)).OfType<LiveEvent>()];
        welcome = Read(calendar.At("welcome"));
        weekdays = calendar.Items("weekdays") ?? [];

        LiveEvent? Read(JsonNode? row, bool isFestival = false)
        {
            try
            {
                return new LiveEvent(row as JsonObject ?? throw new FormatException("It is no event."), errands, isFestival, content);
            }
            catch (Exception error) when (error is FormatException or ArgumentException)
            {
                report($"The event \"{row.Text("name")}\" is left out: {error.Message}");
                return null;
            }
        }
    }

    /// <summary>How the missions of this day differ: values of rows by their skus.</summary>
    public JsonObject? Weekday(DateTime now) => weekdays.ElementAtOrDefault(((int)now.DayOfWeek + 6) % 7) as JsonObject;

    /// <summary>All that is announced, runs or still pays, by their first days.</summary>
    /// <param name="since">When the player's game began.</param>
    public IEnumerable<EventRun> Around(DateTime now, DateTime since) =>
        All(now, since).Where(run => run.Begin.AddDays(-DaysBefore) <= now && now < run.Gone && since < run.End).OrderBy(static run => run.Begin);

    /// <summary>The one with this code, whenever it was.</summary>
    public EventRun? Find(long code, DateTime since) =>
        DateTime.TryParseExact((code / 100).ToString(CultureInfo.InvariantCulture), "yyyyMMdd",
            CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var day)
            ? All(day, since).FirstOrDefault(run => run.Code == code) : null;

    private IEnumerable<EventRun> All(DateTime now, DateTime since)
    {
        if (weeks.Length > 0)
            for (var week = Period.WeekOf(now) + -1; week.Begin < now.AddDays(DaysBefore + 1); week += 1)
                yield return new(weeks[week.Number % weeks.Length]!, 1, week.Begin, week.End);
        for (var year = now.Year - 1; year <= now.Year + 1; year++)
            foreach (var festival in festivals) yield return new(festival, 2, festival.FirstDay(year), festival.FirstDay(year).AddDays(festival.Days));
        if (welcome is not null) yield return new(welcome, 3, Period.DayOf(since).Begin, Period.DayOf(since).Begin.AddDays(WelcomeDays));
    }
}

/// <summary>An event at its days.</summary>
/// <param name="Number">Tells those apart that begin on one day.</param>
/// <param name="End">The first moment after it.</param>
public sealed record EventRun(LiveEvent Event, int Number, DateTime Begin, DateTime End)
{
    /// <summary>New each time, and within 32 bits.</summary>
    public long Code => long.Parse(Begin.ToString("yyyyMMdd", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture) * 100 + Number;

    public bool IsWelcome => Number == 3;
    public bool IsFestival => Number == 2;

    /// <summary>From then on it pays no more.</summary>
    public DateTime Gone => End.AddDays(EventCalendar.DaysAfter);

    public bool IsRunning(DateTime now) => Begin <= now && now < End;

    /// <summary>Its errands for a player who first saw it at this moment and level. The last one is to finish all others.</summary>
    /// <param name="isOpen">Whether the player has a feature.</param>
    public IEnumerable<EventGoal> GoalsFor(DateTime seen, int level, Func<string, bool> isOpen) =>
        Event.GoalsFor(level, isOpen, End - seen > TimeSpan.FromDays(1) ? Math.Min(1, (End - seen) / (End - Begin)) : 0);
}

/// <summary>What an event tells and asks for.</summary>
public sealed class LiveEvent
{
    /// <summary>Levels from which more is asked and paid.</summary>
    private static readonly int[] Steps = [1, 10, 20, 35];

    /// <summary>Festivals pay so many times as much as a week, and have amounts of their own: one errand after the other gets done on their days.</summary>
    private const int FestivalPrizes = 2;

    private readonly bool isFestival;
    private readonly JsonObject row;
    private readonly Errand[] errands;

    /// <param name="IsDaily">No day brings it on by more than one.</param>
    private sealed record Errand(JsonObject Goal, int[] Amounts, string[] Prizes, string Needs, bool IsDaily);

    /// <exception cref="FormatException">A value is missing or cannot be read.</exception>
    internal LiveEvent(JsonObject row, JsonObject known, bool isFestival, DefinitionTables content)
    {
        (this.row, this.isFestival) = (row, isFestival);
        foreach (var text in (string[])["name", "picture", "tab", "text", "story"])
            if (row.Text(text).Length == 0) throw new FormatException($"It has no {text}.");
        errands = [.. (row.Items("errands") ?? throw new FormatException("It has no errands.")).Select(errand => Read(errand, known, isFestival ? "festival" : "amount"))];
        if (row.Has("month")) FirstDay(2023);
        foreach (var level in Steps)
            foreach (var goal in GoalsFor(level, static _ => true, 1))
                if (MissionCount.Of(goal.Goal, content) is null) throw new FormatException($"Nobody can count {goal.Goal.Type}.");
    }

    public string Name => row.Text("name");
    public string Picture => row.Text("picture");

    /// <summary>What is told before it begins.</summary>
    public string Teaser => row.Text("teaser");
    public string Tab => row.Text("tab");
    public string Text => row.Text("text");
    public string Story => row.Text("story");
    public int Days => row.Int("days");

    /// <summary>Rows of content that differ while it runs.</summary>
    public JsonObject? Rules => row.Members("rules");

    /// <param name="left">The share of its time that is left, 0 on its last day. Whoever comes late is asked less often for what takes a day each.</param>
    internal IEnumerable<EventGoal> GoalsFor(int level, Func<string, bool> isOpen, double left)
    {
        var step = Array.FindLastIndex(Steps, from => from <= Math.Max(1, level));
        for (var i = 0; i < errands.Length; i++)
        {
            var errand = errands[i];
            if (errand.Needs.Length > 0 && !isOpen(errand.Needs) || errand.IsDaily && left == 0) continue;
            var goal = (JsonObject)errand.Goal.DeepClone();
            goal["amount"] = errand.IsDaily ? Math.Max(2, (int)Math.Ceiling(errand.Amounts[step] * left)) : errand.Amounts[step];
            yield return new(i + 1, goal, Times(errand.Prizes[step], isFestival ? FestivalPrizes : 1));
        }
        yield return new(errands.Length + 1, new() { ["type"] = "completeAllInEvent" }, isFestival ? "bigGatchaStone:1;skinCell:60;thirdJokerGatchaPart:3" : "mediumGatchaStone:1");
    }

    internal DateTime FirstDay(int year) => new(year, row.Int("month"), row.Int("day"), 0, 0, 0, DateTimeKind.Utc);

    /// <summary>A name of a known errand, or an object that names one and says what is different.</summary>
    private static Errand Read(JsonNode? errand, JsonObject known, string size)
    {
        var name = errand is JsonObject ? errand.Text("errand") : errand.AsText();
        var goal = (JsonObject)(known.Members(name) ?? throw new FormatException($"There is no errand \"{name}\".")).DeepClone();
        foreach (var (key, value) in errand as JsonObject ?? [])
            if (key != "errand") goal[key] = value?.DeepClone();
        int[] amounts = [.. (goal.Items(size) ?? []).Select(static amount => amount.AsInt())];
        string[] prizes = [.. (goal.Items("prizes") ?? []).Select(static prize => prize.AsText())];
        if (amounts.Length != Steps.Length || prizes.Length != Steps.Length || amounts.Any(static amount => amount < 1))
            throw new FormatException($"The errand \"{name}\" needs {Steps.Length} amounts and prizes.");
        foreach (var prize in prizes)
            if (PrizeFormulaParser.Parse(prize, static fault => throw new FormatException(fault)).Any(static term => term is not SimpleReward { Sku: "" }))
                throw new FormatException($"\"{prize}\" is more than plain goods.");
        var (needs, isDaily) = (goal.Text("needs"), goal.Flag("daily"));
        foreach (var own in (string[])["prizes", "needs", "amount", "festival", "daily"]) goal.Remove(own);
        return new(goal, amounts, prizes, needs, isDaily);
    }

    private static string Times(string prize, int times) =>
        string.Join(';',
            PrizeFormulaParser.Parse(prize).OfType<SimpleReward>().Select(good => string.Create(CultureInfo.InvariantCulture, $"{good.Good}:{good.Amount * times}")));
}

/// <param name="Id">The same for every player.</param>
/// <param name="Words">As the client reads it.</param>
/// <param name="Prize">A formula of plain goods.</param>
public sealed record EventGoal(int Id, JsonObject Words, string Prize)
{
    public MissionGoal Goal { get; } = MissionGoal.Read(Words);
}
