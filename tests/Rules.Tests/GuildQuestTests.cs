using System.Text.Json.Nodes;
using Stonewake.Rules.Guilds;

namespace Stonewake.Rules.Tests;

public sealed class GuildQuestTests
{
    /// <summary>Two goals of 10 and 20; what cannot be counted is told as "-".</summary>
    [Theory]
    [InlineData("5 10", false, 50)]
    [InlineData("10 20", true, 100)]
    [InlineData("10 -", true, 100)]
    [InlineData("- 5", false, 25)]
    [InlineData("- -", false, 0)]
    public void Nobody_waits_for_a_goal_that_cannot_be_counted(string counts, bool isDone, double percentage)
    {
        var quest = new GuildQuest(JsonNode.Parse("""
            {"goals":{"objectives":{"0":{"tab":"0","type":"win","weight":1,"rewards":{"10":{}}},"1":{"tab":"0","type":"juggle","weight":2,"rewards":{"20":{}}}}}}
            """)!);
        long? Count(string goal) => counts.Split(' ')[goal == "0" ? 0 : 1] is var count && count == "-" ? null : long.Parse(count);
        Assert.Equal((isDone, percentage), (quest.IsDone(Count), quest.Percentage(Count)));
    }

    [Theory]
    [InlineData("""{"guildCoin": 4, "hc": "2"}""", "guildCoin:4;hc:2")]
    [InlineData("""[{"type": "guildCoin", "amount": 4}, {"type": "hc"}]""", "guildCoin:4;hc:1")]
    [InlineData("""{"type": "guildCoin", "amount": 4}""", "guildCoin:4")]
    [InlineData("[]", "")]
    public void A_step_pays_in_whatever_form_its_prize_is_written(string prize, string expected) =>
        Assert.Equal(expected, new QuestStep(10, JsonNode.Parse(prize)).Rewards);

    [Theory]
    [InlineData("{}", "yes yes yes")]
    [InlineData("""{"from":86400000,"until":172800000}""", "no yes no")]
    [InlineData("""{"from":86400000}""", "yes yes yes")]
    public void A_quest_can_be_chosen_in_its_days(string range, string expected)
    {
        var quest = new GuildQuest(new JsonObject { ["gameData"] = new JsonObject { ["purchaseRange"] = JsonNode.Parse(range) } });
        Assert.Equal(expected, string.Join(' ', new[] { 0.5, 1.5, 2.5 }.Select(day => quest.Available(DateTime.UnixEpoch.AddDays(day)) ? "yes" : "no")));
    }
}
