using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Missions;

namespace Stonewake.Rules.Tests;

public sealed class EventCalendarTests
{
    [Theory]
    [InlineData("\"errands\":[\"sleep\"]", "sleep")]
    [InlineData("\"errands\":[\"odd\"]", "odder")]
    [InlineData("\"errands\":[\"win\"],\"month\":2,\"day\":30", "")]
    [InlineData("\"errands\":[\"win\"],\"story\":\"\"", "story")]
    public void A_damaged_event_is_left_out_and_the_others_take_place(string damage, string reason)
    {
        const string whole = "\"name\":\"Kettle Week\",\"picture\":\"kettle\",\"tab\":\"Tea\",\"text\":\"Tea.\",\"story\":\"Once.\"";
        var row = (JsonObject)JsonNode.Parse($"{{{whole},\"errands\":[\"win\"]}}")!;
        var bad = (JsonObject)row.DeepClone();
        foreach (var (key, value) in (JsonObject)JsonNode.Parse($"{{{damage}}}")!) bad[key] = value?.DeepClone();
        var faults = new List<string>();
        var calendar = new EventCalendar(new JsonObject
        {
            ["errands"] =
                JsonNode.Parse(
                    """{"win":{"type":"win","category":"pve","amount":[1,2,3,4],"prizes":["sc:1","sc:2","sc:3","sc:4"]},"odd":{"type":"odder","amount":[1,2,3,4],"prizes":["sc:1","sc:2","sc:3","sc:4"]}}"""),
            ["weeks"] = new JsonArray(bad, row),
        }, new DefinitionTables(), faults.Add);
        Assert.Contains(reason, Assert.Single(faults, static fault => fault.Contains("Kettle Week")));
        var now = new DateTime(2027, 5, 5, 0, 0, 0, DateTimeKind.Utc);
        Assert.Contains(calendar.Around(now, now), run => run.IsRunning(now));
    }
}
