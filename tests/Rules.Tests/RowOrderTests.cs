using Stonewake.Rules.Definitions;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Runes;

namespace Stonewake.Rules.Tests;

/// <summary>What rows mean doesn't depend on their order, or on rows that nobody has finished.</summary>
public sealed class RowOrderTests
{
    private readonly DefinitionTables tables = new();

    private void Add(string file, params string[] rows) =>
        tables.Add(file, file, $"<D>{string.Concat(rows.Select(static (row, index) => $"<Definition sku='{row.Split('\'')[1]}_{index}' {row}/>"))}</D>");

    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 1)]
    [InlineData(10, 2)]
    [InlineData(40, 3)]
    [InlineData(90, 4)]
    public void A_place_is_paid_by_the_nearest_tier(int place, int tier)
    {
        Add("guildsQuestLeaderboardTopNumberDefinitions", "amount='2' tid=''", "amount='1' tid=''");
        Add("guildsQuestLeaderboardTopPercentageDefinitions", "amount='50' tid=''", "amount='25' tid=''", "amount='100' tid=''");
        Assert.Equal(tier, tables.getTier(place, 100));
    }

    /// <summary>The last step has no chance: a rune ends at the one before it, and nothing is paid there.</summary>
    [Fact]
    public void Raising_ends_with_the_last_chance()
    {
        Add("runeLevelUpSuccessDefinitions", "probability='90'");
        Add("runeUpgradeDefinitions", "level='1' rarity='r' price='' levelUpSuccess='90_0'", "level='2' rarity='r' price='' levelUpSuccess='90_0'",
            "level='3' rarity='r' price='' levelUpSuccess=''");
        Assert.Equal([true, false, false], new[] { 1, 2, 3 }.Select(level =>
            RuneTry.StepFrom(tables.Table<TRuneUpgrade>(), tables.Table<TRuneLevelUpSuccess>(), level, "r") is not null));
    }
}
