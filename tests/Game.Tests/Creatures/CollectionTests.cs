namespace Stonewake.Game.Tests.Creatures;

/// <summary>The player's creatures: how they come, change and go.</summary>
public sealed class CollectionTests
{
    private readonly TestGame game = new();
    private readonly CreatureManager creatures = CreatureManager.Instance;

    private void Load(string owned, string favourites = "") => creatures.loadPersistence(JsonNode.Parse(
        $$"""{ "creatures": [{{owned}}], "creaturesDistribution": { "favourites": [{{favourites}}] } }"""));

    [Fact]
    public void The_server_tells_which_creatures_there_are()
    {
        Load("""
            { "id": 42, "sku": "creature_0000", "rank": 2, "level": 5, "xp": 12.5, "heroicRank": 1, "heroicStat": "attack%", "spells": [2, 1, 5, 9] },
            { "sku": "creature_0001" }, { "id": "7", "sku": "unknown" },
            { "id": "43", "sku": "creature_0024" }
            """, "\"43\", 99");
        Assert.Equal(["42", "43"], creatures.ObtainedSkus);
        var creature = creatures.get("42")!;
        Assert.Equal((2, 5, 12.5f, 1, "attack%"), (creature.Rank, creature.Level, creature.XP, creature.HeroicRank, creature.HeroicStat));
        Assert.Equal([2, 1], creature.AllSpells().Select(static spell => spell.Level));
        Assert.Equal((1, true), (creatures.CountFavs, creatures.get("43")!.IsFavorite));
        Assert.Equal("44", creatures.addCreature("creature_0000"));
        Assert.Equal((true, false, 1),
            (creatures.Obtained.isNewCreature("44"), creatures.Obtained.isNewCreature("42"), PersistenceManager.Instance.NewCreatures!.Count));
        Assert.Equal(["42", "44"], creatures.Obtained.ids("fire", "attacker"));
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void A_creature_that_evolves_keeps_what_the_player_made_of_it()
    {
        Load("""{ "id": 1, "sku": "creature_0000", "rank": 3, "level": 4, "spells": [2], "skin": "s" }""", "1");
        var rune = RuneManager.Instance.addRune("5", "rune_01_1_3", null, isNew: false);
        creatures.get("1")!.addRuneSku(rune);
        Assert.Equal("1", creatures.swapCreature("creature_0001", "1"));
        var next = creatures.get("1")!;
        Assert.Equal(("creature_0001", 3, 4, true, ""), (next.Sku, next.Rank, next.Level, next.IsFavorite, next.SkinSku));
        Assert.Equal((2, "1"), (next.getSpellAt(0)!.Level, creatures.Obtained.getCreatureSkuWithRune("5")));

        creatures.removeCreature("1");
        Assert.Null(RuneManager.Instance.getRune("5"));
        Assert.Equal("", creatures.swapCreature("creature_0001", "1"));
    }

    [Fact]
    public void Who_becomes_one_of_another_element_is_found_there_alone()
    {
        Load("""{ "id": 1, "sku": "creature_0000" }""");
        var other = creatures.Skus.Select(creatures.get).First(static creature => creature!.Element != "fire")!;
        creatures.swapCreature(other.Sku, "1");
        Assert.Equal(["1"], creatures.Obtained.ids());
        Assert.Equal(["1"], creatures.Obtained.ids(other.Element));
    }

    [Fact]
    public void The_codex_remembers_creatures_by_their_numbers()
    {
        var codex = creatures.Codex;
        codex.creatureCollected("creature_0000");
        Assert.Equal([1], codex.Words);
        codex.creatureCollected("creature_130b");
        Assert.Equal([4, 0, 1], codex.Words);
        Assert.True(codex.hasCollectedCreature("creature_0130")
            && !codex.hasCollectedCreature("creature_0131") && !codex.hasCollectedCreature("creature_9999"));
        Assert.Equal(["creature_0000"], codex.creaturesInCollection());
    }

    /// <summary>Rank 1 ends with level 10.</summary>
    [Theory]
    [InlineData(0, 1, false)]
    [InlineData(100, 3, false)]
    [InlineData(5000, 10, true)]
    public void Experience_raises_levels_up_to_the_cap(float xp, int level, bool canRankUp)
    {
        var creature = creatures.cloneFromBase("creature_0000")!;
        var told = 0;
        creature.incXP(xp, () => told++);
        Assert.Equal((level, canRankUp, level > 1 ? 1 : 0), (creature.Level, creature.CanRankUp, told));
        Assert.True(creature.XP <= creature.MaxXPForRank);
        if (!canRankUp) return;
        creature.rankUp();
        Assert.Equal((2, 1, 0f), (creature.Rank, creature.Level, creature.XP));
    }

    [Fact]
    public void A_set_of_runes_and_their_own_stats_strengthen_a_creature()
    {
        Load("""{ "id": 1, "sku": "creature_0000" }""");
        var creature = creatures.get("1")!;
        var before = creature.getStatAndIncrement(CreatureData.eStatType.attack);
        var rune = RuneManager.Instance.addRune("5", "rune_01_1_3", [("attack", 30)], isNew: false);
        // Trying it on a copy doesn't take it away.
        creature.clone().addRuneSku(rune);
        Assert.Equal(1, RuneManager.Instance.countNotEngraved);
        creature.addRuneSku(rune);
        Assert.Equal(0, RuneManager.Instance.countNotEngraved);
        var main = RuneManager.Instance.getMainStatValue("attack%", "rune_rarity_0003", 1);
        Assert.True(main > 0);
        Assert.Equal(before * (1 + main / 100) + 30, creature.getStatAndIncrement(CreatureData.eStatType.attack), 0.01f);
        Assert.Empty(creature.getBonus());
    }

    [Fact]
    public void Evolution_takes_items_and_books()
    {
        var creature = creatures.cloneFromBase("creature_0000")!;
        var stock = EvolveItemsManager.Instance;
        var price = stock.getPattern(creature.EvolutionPattern)!;
        Assert.Equal((600, 1, 1, 10), (price.SC, price.Books, price.Count, price.getItemAt(0)!.Value.Amount));
        Assert.False(creature.CanEvolve);
        stock.addObtainedItem(price.getItemAt(0)!.Value.Sku, 10);
        Assert.False(creature.CanEvolve);
        stock.addBook(1);
        Assert.True(creature.CanEvolve);
    }

    [Fact]
    public void Lists_show_the_best_first_and_offer_the_worst_as_food()
    {
        Load("""
            { "id": 1, "sku": "creature_0000", "level": 3 }, { "id": 2, "sku": "creature_0000", "level": 8 },
            { "id": 3, "sku": "creature_0000" }, { "id": 4, "sku": "creature_0002" }
            """, "3");
        Assert.Equal(["3", "4", "2", "1"], creatures.SorteredObtainedSkus);
        Assert.Equal(["1", "2", "4", "3"], creatures.SorteredObtainedSkusBlockedLast);
        Assert.Equal(["1", "2", "4", "3"], creatures.ObtainedSkus);
    }
}
