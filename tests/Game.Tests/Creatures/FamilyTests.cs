namespace Stonewake.Game.Tests.Creatures;

/// <summary>Who evolves into whom, and who can feed whom.</summary>
public sealed class FamilyTests
{
    private readonly TestGame game = new();
    private readonly CreatureManager creatures = CreatureManager.Instance;

    /// <summary>creature_0275 becomes creature_0276 or creature_0277.</summary>
    [Theory]
    [InlineData("creature_0000", "", "creature_0000", "creature_0001", "creature_0001,creature_0002", "")]
    [InlineData("creature_0002", "creature_0001", "creature_0000", "", "", "")]
    [InlineData("creature_0275", "", "creature_0275", "creature_0276,creature_0277", "creature_0276,creature_0277", "")]
    [InlineData("creature_0277", "creature_0275", "creature_0275", "", "", "creature_0276")]
    [InlineData("unknown", "", "unknown", "", "", "")]
    public void Every_form_knows_its_line(string sku, string parent, string top, string children, string all, string brothers)
    {
        Assert.Equal((parent, top), (creatures.getParent(sku, topParent: false), creatures.getTopParent(sku)));
        Assert.Equal((children, all),
            (string.Join(',', creatures.getChilds(sku, allChilds: false)), string.Join(',', creatures.getChilds(sku, allChilds: true))));
        Assert.Equal((brothers, brothers), (string.Join(',', creatures.getBrothers(sku)), string.Join(',', creatures.getAllBrothers(sku))));
        if (sku == "unknown") return;
        Assert.Equal((parent == "" ? sku : parent, top), (creatures.FindBaseEvolutionFast(sku, top: false), creatures.FindBaseEvolutionFast(sku, top: true)));
        Assert.Equal((parent == "" ? sku : parent, top),
            (creatures.FindBaseEvolution(sku, recursive: false), creatures.FindBaseEvolution(sku, recursive: true)));
    }

    [Fact]
    public void A_creature_stands_in_its_own_place_of_the_line()
    {
        Load("""{ "id": 17, "sku": "creature_0001" }""");
        Assert.Equal(["creature_0000", "17", "creature_0002"], creatures.findEvolutionSkus("17"));
        Load("""{ "id": 17, "sku": "creature_0277" }""");
        Assert.Equal(["creature_0275", "17"], creatures.findEvolutionSkus("17"));
        Load("""{ "id": 17, "sku": "creature_0001" }""");
        Assert.True(creatures.areSameFamily("17", "creature_0002"));
        Assert.False(creatures.areSameFamily("17", "creature_0024") || creatures.areSameFamily("17", ""));
    }

    /// <summary>Who became him would be gone at the next start.</summary>
    [Fact]
    public void A_line_leaves_out_whom_content_has_switched_off()
    {
        TestGame.Change("creaturesDefinitions", ("creature_0001", "status", "disabled"), ("creature_0276", "status", "disabled"));
        Assert.Equal(["creature_0000"], creatures.findEvolutionSkus("creature_0000"));
        Assert.Equal(["creature_0002"], creatures.findEvolutionSkus("creature_0002"));
        Assert.Equal(["creature_0275", "creature_0277"], creatures.findEvolutionSkus("creature_0275"));
    }

    /// <summary>The next heroic star of a creature of rank 2 at its first level cap: what the player owns besides, and whether that is enough.</summary>
    [Theory]
    [InlineData("""{ "id": 2, "sku": "creature_0001", "rank": 1, "level": 10 }""", 5, 1, true)]
    [InlineData("""{ "id": 2, "sku": "creature_0001", "rank": 1, "level": 10 }""", 0, 1, false)]     // nothing to pay with
    [InlineData("""{ "id": 2, "sku": "creature_0001", "rank": 1, "level": 9 }""", 5, 0, false)]      // not grown
    [InlineData("""{ "id": 2, "sku": "creature_0024", "rank": 1, "level": 10 }""", 5, 0, false)]     // of another family
    [InlineData("""{ "id": 2, "sku": "creature_0496", "rank": 1, "level": 10 }""", 5, 1, true)]      // feeds everybody
    public void Heroic_stars_need_grown_relatives_and_an_item(string other, int items, int usable, bool can)
    {
        Load("""{ "id": 1, "sku": "creature_0000", "rank": 2, "level": 10 }, """ + other);
        var item = HeroicStarsManager.Instance.getAvailableItemsToUse(creatures.get("1")!)[0];
        PlayerProfile.Instance.incCurrency(Currency.nameStrToEnum(item.ToString()), items);
        Assert.Equal(usable, creatures.getHeroicData("1").Usable.Count + creatures.getHeroicSpider("1").Usable.Count);
        Assert.Equal(can, creatures.canHeroic("1"));
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void A_rise_in_rank_takes_others_of_the_same_rank()
    {
        var two = """{ "id": 1, "sku": "creature_0000", "rank": 2 }, { "id": 2, "sku": "creature_0024", "rank": 2 }""";
        Load(two);
        Assert.False(creatures.enoughForRankUp(2) || creatures.enoughForSkillUp("fire"));
        Load(two + """, { "id": 3, "sku": "creature_0000", "rank": 2 }""", "3");
        Assert.True(creatures.enoughForRankUp(2));
        Assert.Equal((3, 1), (creatures.numCreaturesByRank(2), creatures.numCreaturesByRankAvailable("1", 2)));
        Load(
            """{ "id": 1, "sku": "creature_0000", "rank": 5 }, { "id": 2, "sku": "creature_0002", "rank": 6 }, { "id": 3, "sku": "creature_0001", "rank": 4 }""");
        Assert.Equal(1, creatures.getDuplicatesForInfiniteRankUp("1"));
    }

    [Fact]
    public void Heroic_fodder_has_a_card_of_its_own()
    {
        Assert.True(creatures.isSpider("creature_0496") && !creatures.isSpider("creature_0000"));
        Assert.Equal(("ListCreatureCircularCardHeroic", "ListCreatureCircularCard"),
            (creatures.getCircularCard("creature_0496")!.Name, creatures.getCircularCard("creature_0000")!.Name));
        Assert.Null(creatures.getCircularCard("unknown"));
    }

    private void Load(string owned, string favourites = "") => creatures.loadPersistence(JsonNode.Parse(
        $$"""{ "creatures": [{{owned}}], "creaturesDistribution": { "favourites": [{{favourites}}] } }"""));
}
