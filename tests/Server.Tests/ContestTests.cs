using Stonewake.Engine;
using Stonewake.Rules.Arena;
using Stonewake.Server.Players;

namespace Stonewake.Server.Tests;

/// <summary>Contests that play themselves, between somebody who has come as far as most have by then and those whom he meets there.</summary>
public sealed class ContestTests : IDisposable
{
    /// <summary>In each league.</summary>
    private const int Contests = 8;
    private const int DaysOfLeague = 7, FirstDays = 4, Choice = 5;

    private static readonly DateTime Now = new(2027, 3, 10, 12, 0, 0, DateTimeKind.Utc);

    private readonly HeadlessHost host = new();
    private readonly ServerContent content = new(PlayedGame.Assets.Root, static message => Assert.Fail(message));

    public ContestTests()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
    }

    public void Dispose()
    {
        if (Directory.Exists(host.World.Device.DataFolder)) Directory.Delete(host.World.Device.DataFolder, recursive: true);
    }

    [Fact]
    public void Two_of_three_are_won_in_every_league()
    {
        host.World.Random.Seed(5);
        var people = new People(content, 7, Now);
        Person[] all = [.. Enumerable.Range(0, people.Count).Select(number => people[number])];
        var won = new List<int>();
        foreach (var league in content.Table<TPVPLeague>().Select(static league => league.Sort))
        {
            won.Add(Enumerable.Range(0, Contests).Count(number =>
            {
                // He climbs a league a week.
                var days = DaysOfLeague * (league + (number + 0.5) / Contests - 0.5) + FirstDays;
                var skill = Rivals.FirstSkill + Rivals.SkillOfLeague * (days - FirstDays) / DaysOfLeague;
                return Play(people[number * 31 + league], days,
                    all.OrderBy(person => Math.Abs(Rivals.SkillOf(person, Now) - skill)).ElementAt(number % Choice));
            }));
        }
        var report = string.Join(' ', won.Select(static victories => 100 * victories / Contests));
        Assert.True(won.Sum() is var sum && sum > 0.55 * Contests * won.Count && sum < 0.78 * Contests * won.Count, report);
    }

    private bool Play(Person player, double days, Person other)
    {
        var (creatures, runes) = player.Team(days);
        CreatureManager.Instance.loadPersistence(new JsonObject { ["creatures"] = creatures });
        RuneManager.Instance.loadPersistence(runes);
        var level = (int)content.Road.At(days).Level;
        AvatarManager.Instance.loadAvatar(player.Avatar(level), level, 0);
        var (theirs, worn) = other.Team(other.DaysPlayed(Now));
        PVPManager.Instance.EnemyInfo = TPVPEnemyInfo.Read(new JsonObject
        {
            ["userId"] = "1", ["name"] = other.Name, ["level"] = other.Level(Now),
            ["avatar"] = other.Avatar(other.Level(Now)), ["creatures"] = theirs, ["runes"] = worn,
        });
        using var battle = new HeadlessBattle(host);
        battle.Scene.loadLevelPVPBattle([.. CreatureManager.Instance.Obtained.Keys], autoBattle: false, revenge: false, new SceneSimulationData(1));
        Assert.True(battle.Run());
        return battle.End!.Value.Victory;
    }
}
