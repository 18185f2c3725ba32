/*
 * Checks how single values of a definition row are read: colours, ranges, and the columns that
 * records need. Colours and ranges are tested on rows made with DefinitionNode.Of. The large
 * theory writes a table with one row and has every record type that covers the table read it,
 * comparing the faults reported on the way. Its cases thus state which columns a server may leave
 * out without losing the row.
 */
using System.Reflection;
using Stonewake.Engine;

namespace Stonewake.Game.Tests.Content;

public sealed class DefinitionValuesTests
{
    /// <summary>
    /// Eight digits begin with red and green: in 0x0000ff80 both are 00. If the first pair were
    /// something else, ff would land in green and the second case would fail. A word and an empty
    /// text both give red.
    /// </summary>
    [Theory]
    [InlineData("#00FF00", 0, 1)]
    [InlineData("0x0000ff80", 0, 0)]
    [InlineData("green", 1, 0)]
    [InlineData("", 1, 0)]
    public void A_colour_that_cannot_be_read_is_red(string written, float red, float green)
    {
        var colour = DefinitionNode.Of("sky", ("shade", written)).GetAsColor("shade");
        // Only red and green are compared, which is enough to tell the fallback (1, 0) from each
        // colour that can be read.
        Assert.Equal((red, green), (colour.R, colour.G));
    }

    /// <summary>Other servers and makers of content write no more than they must.</summary>
    /// <param name="columns">Those that a row needs. They may be empty.</param>
    /// <param name="fault">Why it is left out all the same.</param>
    [Theory]
    [InlineData("creaturesDefinitions", "rank animation")]
    [InlineData("bossCreaturesDefinitions", "rank animation")]
    [InlineData("bossCreaturesDefinitions", "rank=x animation", "rank=\"x\" is not a number.")]
    [InlineData("creatureTagsDefinitions", "tag name")]
    [InlineData("elementsDefinitions", "name enabled counters")]
    [InlineData("elementsDefinitions", "name counters", "the column enabled is missing.")]
    [InlineData("creatureSpellsDefinitions", "image turns")]
    [InlineData("creatureAurasDefinitions", "spellup")]
    [InlineData("creatureSpellCostsDefinitions", "")]
    [InlineData("creatureCastRandomSpellsDefinitions", "")]
    [InlineData("creaturesSkinsDefinitions", "creatureSku price")]
    [InlineData("creaturesSkinsDefinitions", "creatureSku", "the column price is missing.")]
    [InlineData("rankUpConstantsDefinitions",
        "maxLevelByRank rankUpMultiplierHp rankUpMultiplierAtk rankUpMultiplierDef rankUpReductorHp rankUpReductorAtk rankUpReductorDef")]
    [InlineData("statsUIDataDefinitions", "statName tid multiplier")]
    [InlineData("spellIconsDefinitions", "spell icon buff tidTitle tidDesc")]
    [InlineData("spellTidsDefinitions", "spell")]
    [InlineData("avatarFeatureUnlockDefinitions", "")]
    [InlineData("avatarNodesDefinitions", "isNewIngredient position TID magicHouse")]
    [InlineData("avatarMainNodesDefinitions", "position magicHouse TID TIDDesc")]
    [InlineData("avatarBasicSpellDefinitions", "image TID")]
    [InlineData("magicHousesDefinitions", "name icon raysColor chargeColor iconColor")]
    [InlineData("magicHousesDefinitions", "name icon raysColor chargeColor", "the column iconColor is missing.")]
    [InlineData("wikiFieldsDefinitions", "section field tid")]
    [InlineData("regionsDefinitions", "name path inGame enabled")]
    [InlineData("levelsDefinitions", "path file camera region")]
    [InlineData("difficultyLevelsDefinitions", "enemyAvatar price allies")]
    [InlineData("tutorialDifficultyLevelsDefinitions", "dlReplacement allies")]
    [InlineData("wavesDefinitions", "difficultyLevel incLifeAfterFinish numEnemies enemies")]
    [InlineData("wavesDefinitions", "difficultyLevel incLifeAfterFinish numEnemies", "the column enemies is missing.")]
    [InlineData("specialDungeonRegionsDefinitions", "name path inGame unlock")]
    [InlineData("towerOfTrialsUniqueRewards1Definitions", "difficultyLevel rewards")]
    [InlineData("raidsDungeonRegionsDefinitions", "name path inGame unlock difficulty price escape cooldown")]
    [InlineData("raidsDungeonDifficultyLevelsDefinitions", "allies")]
    [InlineData("guildsRaidLeaderboardTopNumberDefinitions", "amount tid rewards raidRegion")]
    [InlineData("guildsQuestLeaderboardTopPercentageDefinitions", "amount tid")]
    [InlineData("helpGuildMainDefinitions", "tab group body")]
    [InlineData("runeDefinitions", "type shape rarity trackingName stars")]
    [InlineData("runeTypesDefinitions", "name upgradeStats comboBonus comboBonusValue iconName")]
    [InlineData("runeSecondaryStatDefinitions", "statName statValueRank1 statValueRank2 statValueRank3 statValueRank4 statValueRank5 statValueRank6")]
    [InlineData("runeSecondaryStatDefinitions",
        "statName statValueRank1 statValueRank3 statValueRank4 statValueRank5 statValueRank6", "the column statValueRank2 is missing.")]
    [InlineData("runeStatDefinitions", "name")]
    [InlineData("gatchaCreatureDefinitions", "enabled stoneType prefab icon")]
    [InlineData("gatchaCreaturePartDefinitions", "enabled stonePartType prefab icon amount")]
    [InlineData("gatchaLimitationDefinitions", "smallStoneCreatures mediumStoneCreatures")]
    [InlineData("exclusiveDropDefinitions", "stone content")]
    [InlineData("shopItemsDefinitions", "enabled price priceType tab uiType")]
    [InlineData("specialOffersDefinitions", "shopItem")]
    [InlineData("slotsUpgradesDefinitions", "amount")]
    [InlineData("monthlyRewardsDefinitions", "path reward day month")]
    [InlineData("afkConstantRewards", "avatarLevel")]
    [InlineData("afkExceptionalRewards", "avatarLevel")]
    [InlineData("achievementsGameDefinitions", "type order group rewards")]
    [InlineData("dailyMissionsDefinitions", "type order group rewards")]
    [InlineData("bubblesMissionsDefinitions", "type order taskSku")]
    [InlineData("bubblesTasksDefinitions", "chapterSku points rewards")]
    [InlineData("expeditionsProgressionDefinitions", "level expRequired rerollPerSlot slotAmount")]
    [InlineData("battleEventsDefinitions", "")]
    [InlineData("tutorialDefinitions", "group")]
    [InlineData("notificationsDefinitions", "source vexoId gameId")]
    public void A_row_needs_no_more_than_this(string table, string columns, string fault = "")
    {
        // Table reports faults through this callback instead of throwing, so the list stays empty
        // for a good row. The cases tell three states apart: an empty value is accepted even for a
        // number such as rank, a value like "x" is reported as no number, and a needed column that
        // is absent is reported as missing. A record that starts to need a further column fails
        // its case here, which shows that tables without it would lose rows.
        var reports = new List<string>();
        var tables = new DefinitionTables(reports.Add);
        // An entry is a bare column name or name=value, and an empty list gives a row with nothing
        // but its sku. RemoveEmptyEntries matters there, since a plain split would yield one
        // column without a name.
        var values = columns.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static column => column.Split('='));
        // A bare name has no second part, so its value is null and is written as an empty text.
        // "rank=x animation" becomes <Definition sku="one" rank="x" animation=""/>.
        tables.Add(table, table, $"<Definitions><Definition sku=\"one\" {string.Join(' ',
            values.Select(static value => $"{value[0]}=\"{value.ElementAtOrDefault(1)}\""))}/></Definitions>");
        // The record types are found by their attribute in two assemblies, the one that declares
        // TableAttribute and the one of ContentManager, so a new record for a listed table is
        // tested without a change here. Table is generic and the type is known only at run time,
        // hence the call by reflection. With inherit: false a type counts only if it bears the
        // attribute itself.
        foreach (var record in new[] { typeof(TableAttribute), typeof(ContentManager) }.SelectMany(static type => type.Assembly.GetTypes())
            .Where(type => type.GetCustomAttribute<TableAttribute>(inherit: false)?.Covers(table) == true))
            typeof(DefinitionTables).GetMethod(nameof(DefinitionTables.Table))!.MakeGenericMethod(record).Invoke(tables, null);
        // Each report names the row before its fault, so the text up to and including "one: " is
        // cut off, which takes 5 characters from where it begins. Several records may read the
        // same table and report the same fault, and Distinct leaves one of them. Different faults
        // would be joined by line breaks and fail the comparison.
        Assert.Equal(fault, string.Join('\n', reports.Select(static report => report[(report.IndexOf("one: ", StringComparison.Ordinal) + 5)..]).Distinct()));
    }

    [Fact]
    public void A_range_is_thrown_with_both_its_ends()
    {
        _ = new HeadlessHost();
        // The name "damage" stands for the pair of columns damageMin and damageMax.
        var damage = DefinitionNode.Of("claw", ("damageMin", "1"), ("damageMax", "3")).GetAsRangeInt("damage");
        // The upper end has to turn up too, so a range that stops short of 3 fails. If the three
        // numbers are equally likely, the chance that 200 throws miss one of them is negligible.
        Assert.Equal([1, 2, 3], Enumerable.Range(0, 200).Select(_ => damage.GetRandom()).Distinct().Order());
    }
}
