using System.Text.Json.Nodes;
using Stonewake.Rules.Guilds;

namespace Stonewake.Rules.Tests;

public sealed class GuildQuestTests
{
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
