using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel.eDifficultyLevel;
using static Stonewake.Game.Summoning.GatchaManager;

namespace Stonewake.Game.Tests.Campaign;

public sealed class LimitationTests : IDisposable
{
    private static readonly DateTime Now = new(2027, 3, 10, 12, 0, 0, DateTimeKind.Utc);
    private readonly TestGame game = new(Now);

    public void Dispose() => game.Dispose();

    private static LimitationsManager Limits => LimitationsManager.Instance;

    /// <summary>Ten Starmarbles, then twice as many each time, until a day has passed since the last shortcut.</summary>
    [Theory]
    [InlineData(-1, 10)]
    [InlineData(1, 40)]
    public void Each_new_start_of_a_day_costs_more_than_the_last(int hoursLeft, int price)
    {
        var until = new DateTimeOffset(Now.AddHours(hoursLeft)).ToUnixTimeMilliseconds();
        Limits.loadPersistence(new JsonObject
        {
            ["easy"] = new JsonObject { ["spentTickets"] = 19, ["dateNextUse"] = until, ["spentHc"] = new JsonArray(10, 20) }
        });
        Assert.Equal((1, 0, 0), (Limits.getTickets(E_EASY), Limits.getTimeStampNextUse(E_EASY), Limits.getTickets(E_HARD)));
        Limits.addTickets(E_EASY, 1);
        Assert.Equal((0, price), (Limits.getTickets(E_EASY), Limits.getPriceToUnlock(E_EASY)));
        Assert.Equal(new DateTimeOffset(Now.AddDays(1)).ToUnixTimeSeconds(), Limits.getTimeStampNextUse(E_EASY));
        Limits.resetTickets(E_EASY);
        Assert.Equal((20, 2 * price), (Limits.getTickets(E_EASY), Limits.getPriceToUnlock(E_EASY)));
    }

    /// <summary>He would be shown loot that the server does not grant.</summary>
    [Fact]
    public void Who_has_used_more_than_an_update_still_allows_waits()
    {
        var until = new DateTimeOffset(Now.AddHours(1));
        Limits.loadPersistence(new JsonObject
        {
            ["easy"] = new JsonObject { ["spentTickets"] = 25, ["dateNextUse"] = until.ToUnixTimeMilliseconds(), ["spentHc"] = new JsonArray() }
        });
        Assert.Equal(until.ToUnixTimeSeconds(), Limits.getTimeStampNextUse(E_EASY));
    }

    [Fact]
    public void Small_napstones_hold_smaller_creatures_than_medium_ones()
    {
        Assert.All(Enumerable.Range(0, 50), static _ => Assert.Equal((1, 2), (Rank(eRewardSize.E_SMALL), Rank(eRewardSize.E_MEDIUM))));
        Assert.Equal("", Limits.getGatchaSku(eRewardSize.E_BIG));

        static int Rank(eRewardSize size) => CreatureManager.Instance.get(Limits.getGatchaSku(size))!.Rank;
    }
}
