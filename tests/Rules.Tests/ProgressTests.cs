using System.Text.Json.Nodes;
using Stonewake.Rules.Missions;

namespace Stonewake.Rules.Tests;

public sealed class ProgressTests
{
    /// <summary>Whoever comes with five victories to a new day's list has one there after the next.</summary>
    [Fact]
    public void A_new_list_begins_at_the_first_victory_of_a_row()
    {
        var (known, fresh) = (new JsonObject(), new JsonObject());
        for (var streak = 1; streak <= 5; streak++) MissionCounters.incPVP("winStreak", streak).AddTo(known);
        foreach (var list in (JsonObject[])[known, fresh]) MissionCounters.incPVP("winStreak", 6).AddTo(list);
        Assert.Equal((6, 1), (Best(known), Best(fresh)));
        MissionCounters.incPVP("winStreak", 1).AddTo(known);
        Assert.Equal(6, Best(known));

        static int Best(JsonObject list) => Progress.getAmount(list, "winStreak", "pvp");
    }
}
