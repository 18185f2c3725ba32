using Stonewake.Server.Players;

namespace Stonewake.Server.Tests;

public sealed class PeopleTests
{
    private static readonly DateTime Start = new(2027, 3, 10, 12, 0, 0, DateTimeKind.Utc);
    private static readonly ServerContent Content = new(PlayedGame.Assets.Root, static message => Assert.Fail(message));
    private readonly People people = new(Content, 7, Start);

    private IEnumerable<Person> All => Enumerable.Range(0, people.Count).Select(number => people[number]);

    [Fact]
    public void Townsfolk_differ_from_each_other_and_never_change()
    {
        Assert.True(people.Count > 1000);
        Assert.Equal(people.Count, All.Select(static person => person.Name).Distinct().Count());
        Assert.All(All, static person => Assert.InRange(person.Name.Length, 3, Person.LongestName));
        var (again, elsewhere) = (new People(Content, 7, Start), new People(Content, 8, Start));
        foreach (var number in new[] { 300, 5, 0 })
        {
            var (one, same) = (people[number], again.Find(people[number].Uid)!);
            Assert.Equal(Describe(one), Describe(same));
            Assert.NotEqual(Describe(one), Describe(elsewhere[number]));
        }
        Assert.Null(people.Find(1001));

        static string Describe(Person person) =>
            $"{person.Name} {person.Avatar(30).ToJsonString()} {person.Team(60)} {person.LastSeen(Start):O} {person.DaysPlayed(Start)}";
    }

    [Fact]
    public void There_are_beginners_and_masters_at_all_times_and_nobody_goes_back()
    {
        foreach (var days in new[] { 0, 90, 700 })
        {
            var levels = All.Take(400).Select(person => person.Level(Start.AddDays(days))).ToArray();
            Assert.InRange(levels.Count(static level => level <= 12), 40, 200);
            Assert.InRange(levels.Count(static level => level >= 40), 10, 200);
        }
        Assert.All(All.Take(100), static person => Assert.True(person.DaysPlayed(Start) <= person.DaysPlayed(Start.AddDays(20))));
    }

    /// <summary>Nobody could begin a contest against them otherwise.</summary>
    [Fact]
    public void Where_content_keeps_a_class_out_of_the_arena_teams_are_smaller()
    {
        var content = new ServerContent(PlayedGame.Assets.Root, static message => Assert.Fail(message));
        var kept = new JsonObject(content.Creatures.Where(static creature => creature.Class == "support")
            .Select(static creature => KeyValuePair.Create<string, JsonNode?>(creature.Sku, new JsonObject { ["inPVP"] = "false" })));
        content.Customise(((string[])["", "1", "2", "3"]).Select(file => new JsonObject { ["creaturesDefinitions" + file] = kept.DeepClone() }));
        Assert.Equal(3, new People(content, 7, Start)[0].Team(60).Creatures.Count);
    }

    /// <summary>What the player would have by then.</summary>
    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(21, 3, 1)]
    [InlineData(60, 4, 4)]
    [InlineData(200, 5, 6)]
    public void A_team_grows_with_its_owner(double days, int stars, int glyphs)
    {
        foreach (var person in All.Take(50))
        {
            var (creatures, runes) = person.Team(days);
            Assert.Equal(4, creatures.Select(static creature => creature.Text("sku")).Distinct().Count());
            Assert.All(creatures, creature => Assert.Equal(stars, creature.Int("rank")));
            Assert.Equal(4 * glyphs, runes.Count);
            Assert.All(runes, static rune => Assert.NotEmpty(rune.Members("stats")!));
        }
        // One knows them by their creatures.
        Assert.True(All.Take(50).Select(person => string.Join(' ', person.Team(days).Creatures.Select(static creature => creature.Text("sku")))).Distinct()
            .Count() > 10);
    }

    [Fact]
    public void People_come_at_their_hours_and_are_seen_while_they_are_there()
    {
        var (from, to) = (Start.AddDays(-28), Start);
        foreach (var person in All.Take(50))
        {
            var visits = person.Visits(from, to).ToArray();
            Assert.InRange(visits.Length, 8, 28);
            Assert.Equal(visits, person.Visits(from, Start.AddDays(-9)).Concat(person.Visits(Start.AddDays(-9), to)));
            var (begin, end) = visits[^1];
            Assert.True(person.IsThere(begin.AddMinutes(1)) && !person.IsThere(end.AddMinutes(1)));
            Assert.Equal(end, person.LastSeen(end.AddMinutes(5)));
        }
    }
}
