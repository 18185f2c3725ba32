namespace Stonewake.Game.Tests.Creatures;

/// <summary>Whom the player is asked about before they leave for good.</summary>
public sealed class FarewellTests : IDisposable
{
    private const string Plain = """{ "id": 2, "sku": "creature_0000", "rank": 1, "level": 1 }, { "id": 3, "sku": "creature_0000", "rank": 1, "level": 1 }""";

    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>The first creature helps, with whoever is named besides; two plain ones of its kind are there, too.</summary>
    [Theory]
    [InlineData("\"rank\": 1, \"level\": 1", "1", "")]
    [InlineData("\"rank\": 1, \"level\": 2", "1", "Raised")]
    [InlineData("\"rank\": 2, \"level\": 1", "1", "Raised")]                          // a star that the player gave
    [InlineData("\"rank\": 1, \"level\": 1, \"spells\": [0, 1]", "1", "Raised")]
    [InlineData("\"rank\": 3, \"level\": 1", "1", "Raised Stars")]
    [InlineData("\"rank\": 1, \"level\": 1", "1,2", "")]
    [InlineData("\"rank\": 1, \"level\": 1", "1,2,3", "LastOfItsKind LastOfItsKind LastOfItsKind")]
    [InlineData("\"rank\": 1, \"level\": 1", "1 glyph", "Glyphs")]
    [InlineData("\"rank\": 1, \"level\": 1", "1 team", "Team")]
    public void The_player_is_asked_about_those_whom_he_might_miss(string first, string leaving, string why)
    {
        var creatures = CreatureManager.Instance;
        creatures.loadPersistence(JsonNode.Parse($$"""{ "creatures": [{ "id": 1, "sku": "creature_0000", {{first}} }, {{Plain}}] }"""));
        if (leaving.EndsWith("glyph", StringComparison.Ordinal))
            creatures.get("1")!.addRuneSku(RuneManager.Instance.addRune("5", "rune_01_1_3", [("attack", 30)], isNew: false));
        if (leaving.EndsWith("team", StringComparison.Ordinal)) PersistenceManager.Instance.setTeamByLevelSku("level", "{ids:[7,1]}");
        Assert.Equal(why, string.Join(' ', creatures.Missed(leaving.Split(' ')[0].Split(',')).SelectMany(static missed => missed.Why)));
        // Who would be missed is offered last.
        if (leaving.Split(' ')[0] == "1") Assert.Equal(why.Length == 0 ? "1" : "2", creatures.LeastMissedFirst(creatures.Obtained.items(), []).First().ID);
    }

    /// <summary>Where all would be missed, the last of its kind still goes after those who leave somebody behind.</summary>
    [Fact]
    public void Whoever_has_a_double_goes_before_the_last_of_its_kind()
    {
        var creatures = CreatureManager.Instance;
        creatures.loadPersistence(JsonNode.Parse("""
            { "creatures": [{ "id": 1, "sku": "creature_0003", "rank": 3, "level": 1 },
              { "id": 2, "sku": "creature_0000", "rank": 3, "level": 1 }, { "id": 3, "sku": "creature_0000", "rank": 3, "level": 1 }] }
            """));
        Assert.Equal(["2", "3", "1"], creatures.LeastMissedFirst(creatures.Obtained.items(), []).Select(static creature => creature.ID));
        Assert.Equal(["1", "2", "3"], creatures.LeastMissedFirst(creatures.Obtained.items(), ["2", "3"]).Select(static creature => creature.ID));
    }
}
