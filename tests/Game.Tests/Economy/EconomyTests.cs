using System.Text.RegularExpressions;
using Stonewake.Rules.Guilds;
using Stonewake.Rules.Prizes;
using Stonewake.Tests;
using Stonewake.Weeks;

namespace Stonewake.Game.Tests.Economy;

/// <summary>What "economy.md" beside the tables promises to players.</summary>
public sealed partial class EconomyTests
{
    private static readonly string Root = AssetFolder.Find().Root, Folder = Path.Combine(Root, "Content");
    private static readonly DefinitionTables Tables = DefinitionTables.ReadFolder(Folder);
    private static readonly Dictionary<string, string> Names = TranslationFile.Read(File.ReadAllText(Path.Combine(Root, "Languages", "english.txt")));

    [Fact]
    public void Somebody_who_pays_nothing_has_a_good_first_week()
    {
        using var player = new HonestPlayer(minutesADay: 30);
        for (var day = 1; day <= 4; day++) player.PlayDay();
        Assert.InRange(player.Diary.DayOf("Pudding Moor is won") ?? int.MaxValue, 1, 2);
        // The story must last. Who has luck wins Kettle Crags on the fourth day, but not the region behind it.
        Assert.Null(player.Diary.DayOf("Upper Whistling is won"));
        Assert.Empty(player.Diary.DullDays);
        Assert.Equal(0, player.Diary.Faults);
    }

    [Theory]
    [InlineData("level_0101", "difficulty_level_0300", true, 4, 5, 5, 6)]
    [InlineData("level_0001", "difficulty_level_0001", true, 4, 5, 5, 6)]
    [InlineData("level_0004", "difficulty_level_0009", false, 1)]
    [InlineData("level_0004", "difficulty_level_0009", true, 1, 1, 2)]
    [InlineData("level_0008", "difficulty_level_0021", true, 3, 4, 4)]
    public void Friends_win_the_moor_and_what_comes_behind_it_and_nobody_wins_alone(string level, string battle, bool isWon, params int[] levels)
    {
        const int tries = 20;
        using var game = new PlayedGame();
        game.LogIn();
        string[] kinds = ["creature_0000", "creature_0100", "creature_0200", "creature_0300"];
        List<string> team = [.. levels.Select((reached, place) =>
        {
            var id = $"{9000 + place}";
            CreatureManager.Instance.addCreature(id, kinds[place], true);
            var friend = CreatureManager.Instance.get(id)!;
            while (friend.Level < reached) friend.incXP(10);
            return id;
        })];
        var won = 0;
        for (var tried = 0; tried < tries; tried++)
        {
            using var fight = game.BeginBattle();
            fight.Scene.loadLevel(level, battle, team, enemyAvatar: false, new SceneSimulationData(1));
            if (fight.Run() && fight.End!.Value.Victory) won++;
        }
        if (isWon) Assert.InRange(won, tries / 2, tries);
        else Assert.InRange(won, 0, tries / 4);
    }

    [Fact, Trait("Checks", "Content")]
    public void Formulas_of_prizes_and_prices_can_be_read()
    {
        var faults = new List<string>();
        foreach (var (row, _, formula) in Formulas()) PrizeFormulaParser.Parse(formula, fault => faults.Add($"{row}: {fault}"));
        var quests = JsonNode.Parse(File.ReadAllText(Path.Combine(Root, "Server", "quests.json")));
        foreach (var (list, brackets) in quests.Members("prizes")!)
            foreach (var place in ((JsonObject)brackets!).SelectMany(static bracket => (JsonObject)bracket.Value!))
                PrizeFormulaParser.Parse(place.Value.AsText(), fault => faults.Add($"quests.json, prizes of {list}: {fault}"));
        foreach (var quest in quests.Items("quests")!)
        {
            var (name, list) = (quest.Text("name"), quest.At("goals").Text("progression"));
            if (!quests.At("prizes").Has(list)) faults.Add($"quests.json, {name}: there are no prizes \"{list}\".");
            foreach (var step in new GuildQuest(quest!).Objectives.SelectMany(static goal => goal.Steps))
                PrizeFormulaParser.Parse(step.Rewards, fault => faults.Add($"quests.json, {name}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Whatever_a_price_asks_for_can_be_earned_without_money()
    {
        var (asked, earned) = (new Goods(), new Goods());
        earned.Add("energy:1;pvpEnergy:1;exclusiveTicket:1"); // with time
        foreach (var (row, column, formula) in Formulas())
            if (column.Contains("price", StringComparison.OrdinalIgnoreCase)) asked.Add(formula);
            else if (row.Get("priceType") != "real" && column != "premiumRewards") earned.Add(formula);
        foreach (var item in Tables.GetDefinitionsMap().Values
            .SelectMany(table => table.Values)
            .Where(row => row.Has("priceType") && row.Get("priceType") != "real"))
            asked[item.Get("priceType")] += 1;
        Assert.Empty(asked.Names.Except(earned.Names));
    }

    [Fact]
    public void Shown_chances_are_the_real_ones()
    {
        foreach (var stone in Tables.GetDefinitionsList("gatchaCreatureDefinitions")
            .Concat(Tables.GetDefinitionsList("jokerGatchaDefinitions")).Concat(Tables.GetDefinitionsList("exclusiveStoneDefinitions")))
            Assert.Equal(1, Enumerable.Range(1, 5).Sum(rank => stone.GetAsDouble($"chanceRank{rank}")), 6);
        foreach (var size in new[] { "small", "medium", "big" })
        {
            var rows = Tables.GetDefinitionsList(size + "ChestRewardsDefinitions");
            var real = rows.Where(row => row.Has("reward1")).Select(row => row.Get("proba1"));
            Assert.Equal(real, Percentage().Matches(Names[$"TID_OPEN_RATES_{size.ToUpperInvariant()}_CHEST"]).Select(match => match.Groups[1].Value));
        }
    }

    private static IEnumerable<(DefinitionNode Row, string Column, string Formula)> Formulas()
    {
        foreach (var (table, rows) in Tables.GetDefinitionsMap())
        {
            var columns = Attribute()
                .Matches(File.ReadAllText(Path.Combine(Folder, table + ".xml")))
                .Select(match => match.Groups[1].Value)
                .Distinct()
                .Where(name => Formula().IsMatch(name))
                .ToArray();
            foreach (var row in rows.Values)
                foreach (var column in columns)
                    if (row.Get(column) is var formula && formula.Contains(':')) yield return (row, column, formula);
        }
    }

    [GeneratedRegex(@"\s(\w+)=""")]
    private static partial Regex Attribute();

    [GeneratedRegex("reward|price|goodies|currenciesProbability|compensation", RegexOptions.IgnoreCase)]
    private static partial Regex Formula();

    [GeneratedRegex(@": (\d+)%")]
    private static partial Regex Percentage();

    [Theory]
    [InlineData(60_999, false)]
    [InlineData(61_000, true)]
    public void The_next_free_scratch_card_may_be_a_minute_off(long left, bool isReported)
    {
        var game = new TestGame();
        new ManagerGameFlowActionGameActionLotteryEnd(TSingleReward.eRewardType.sc, 1, null)
            .process(new() { ["freebies"] = new JsonObject { ["lottery"] = left } });
        Assert.Equal(isReported, game.Messages.Any(static message => message.Contains("Out of step", StringComparison.Ordinal)));
    }

    [Fact]
    public void Only_limits_that_still_hold_count_purchases()
    {
        var game = new TestGame();
        var freebies = FreebiesManager.Instance;
        freebies.setRemainingTimeShop("pebble", 100);
        freebies.setRemainingTimeShop("pebble", 10);
        Assert.Equal((2, false), (freebies.getAmountPurchasedShop("pebble"), freebies.isFreeShop("pebble")));
        game.Host.RunFrame(20);
        Assert.Equal((1, true), (freebies.getAmountPurchasedShop("pebble"), freebies.isFreeShop("pebble")));
    }
}
