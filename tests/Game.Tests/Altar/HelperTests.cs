using static Stonewake.Game.Altar.ScreenGodAltar;

namespace Stonewake.Game.Tests.Altar;

/// <summary>Whom the Warming Stone counts as helpers.</summary>
public sealed class HelperTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>Two others are there, of the same kind and as far grown. The number, the badge and the list of what is missing say the same.</summary>
    [Theory]
    [InlineData(eAction.E_RANK_UP, "", 2, true)]
    [InlineData(eAction.E_RANK_UP, "favourite", 1, false)]
    [InlineData(eAction.E_RANK_UP, "defends", 1, false)]
    [InlineData(eAction.E_HEROIC, "", 2, true)]
    [InlineData(eAction.E_HEROIC, "defends", 1, true)]
    [InlineData(eAction.E_HEROIC, "both", 0, false)]
    public void Only_those_count_who_can_really_help(eAction rite, string busy, int helpers, bool isReady)
    {
        var creatures = CreatureManager.Instance;
        var favourites = busy is "favourite" or "both" ? "2" : "";
        creatures.loadPersistence(JsonNode.Parse($$"""
            { "creatures": [{ "id": 1, "sku": "creature_0000", "rank": 2, "level": 15 }, { "id": 2, "sku": "creature_0000", "rank": 2, "level": 15 },
                { "id": 3, "sku": "creature_0000", "rank": 2, "level": 15 }], "creaturesDistribution": { "favourites": [{{favourites}}] } }
            """));
        if (busy is "defends" or "both") PVPManager.Instance.setDefenseData(["3"]);
        var creature = creatures.get("1")!;
        PlayerProfile.Instance.incCurrency(Currency.nameStrToEnum(HeroicStarsManager.Instance.getAvailableItemsToUse(creature)[0].ToString()), 5);
        Assert.Equal((helpers, isReady, isReady, isReady),
            (creature.HelpersFor(rite).Count(), creature.IsReadyFor(rite), creature.IsWorthABadge(rite), creature.MissingFor(rite).Length == 0));
    }

    /// <summary>Coming home brings no songbook, and lessons are learnt anywhere.</summary>
    [Fact]
    public void Who_is_away_is_told_what_he_lacks()
    {
        CreatureManager.Instance.loadPersistence(JsonNode.Parse("""{ "creatures": [{ "id": 1, "sku": "creature_0000" }], "creaturesDistribution": {} }"""));
        var creature = CreatureManager.Instance.get("1")!;
        eAction[] rites = [eAction.E_SKILL_UP, eAction.E_EVOLVE];
        var atHome = rites.Select(creature.MissingFor).ToArray();
        ManagerQuests.getThis().loadPersistence(new JsonObject
        {
            ["mission"] = ManagerQuests.Missions[0].Sku, ["team"] = new JsonArray("1"), ["remaining"] = 60_000
        });
        Assert.True(creature.IsAway);
        Assert.Equal(atHome, rites.Select(creature.MissingFor));
    }
}
