using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Rules.Prizes;

namespace Stonewake.Game.Tests.Economy;

/// <summary>What "economy.md" beside the tables promises to players, worked out from the tables.</summary>
public sealed partial class EconomyTests
{
    private static readonly string Root = AssetFolder.Find().Root, Folder = Path.Combine(Root, "Content");
    private static readonly DefinitionTables Tables = DefinitionTables.ReadFolder(Folder);
    private static readonly Dictionary<string, string> Names = TranslationFile.Read(File.ReadAllText(Path.Combine(Root, "Languages", "english.txt")));
    private static readonly FreePlayer.Day[] Days = Play(56, hasAnHour: false), HundredDays = Play(100, hasAnHour: true);

    private static FreePlayer.Day[] Play(int days, bool hasAnHour)
    {
        var player = new FreePlayer(Tables, hasAnHour);
        return [.. Enumerable.Range(1, days).Select(player.Play)];
    }

    [Fact]
    public void Every_day_of_eight_weeks_brings_something_new() =>
        Assert.Empty(Days.Index().Where(day => day.Item.New.Count == 0).Select(day => day.Index + 1));

    [Fact]
    public void An_hour_a_day_brings_something_new_for_a_hundred_days_and_never_everything_at_once()
    {
        Assert.Empty(HundredDays.Index().Where(day => day.Item.New.Count is 0 or > 20).Select(day => (day.Index + 1, day.Item.New.Count)));
        // The team grows until the last month, the player until the end.
        Assert.InRange(DayOf(static day => day.Stars == 5), 30, 50);
        Assert.InRange(HundredDays[^1].Level, 40, 49);
    }

    [Fact]
    public void The_story_takes_about_six_weeks_and_no_more_Pep_than_there_is()
    {
        var last = Tables.GetDefinitionsList("levelsDefinitions").Last(level => level.Has("mediumLevel")).Get("easyLevel");
        Assert.InRange(Array.FindIndex(Days, day => day.New.Contains(last)) + 1, 36, 45);
        foreach (var day in Days) Assert.InRange(day.Pep, 1, 2 * Tables.GetDefinitionsList("avatarProgressionDefinitions")[day.Level - 1].GetAsInt("energy"));
    }

    [Fact]
    public void The_document_says_what_the_tables_say()
    {
        var document = File.ReadAllText(Path.Combine(Folder, "economy.md"));
        foreach (var table in new[] { ADay(), AWish(), AHundredDays() }) Assert.True(document.Contains(table), "The document should say:\n" + table);
    }

    [Fact]
    public void Formulas_of_prizes_and_prices_can_be_read()
    {
        var faults = new List<string>();
        foreach (var (row, _, formula) in Formulas()) PrizeFormula.Parse(formula, fault => faults.Add($"{row}: {fault}"));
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
        foreach (var item in Tables.GetDefinitionsMap().Values.SelectMany(table => table.Values).Where(row => row.Has("priceType") && row.Get("priceType") != "real"))
            asked[item.Get("priceType")] += 1;
        Assert.Empty(asked.Names.Except(earned.Names));
    }

    [Fact]
    public void Shown_chances_are_the_real_ones()
    {
        foreach (var stone in Tables.GetDefinitionsList("gatchaCreatureDefinitions").Concat(Tables.GetDefinitionsList("jokerGatchaDefinitions")).Concat(Tables.GetDefinitionsList("exclusiveStoneDefinitions")))
            Assert.Equal(1, Enumerable.Range(1, 5).Sum(rank => stone.GetAsDouble($"chanceRank{rank}")), 6);
        foreach (var size in new[] { "small", "medium", "big" })
        {
            var rows = Tables.GetDefinitionsList(size + "ChestRewardsDefinitions");
            var real = rows.Where(row => row.Has("reward1")).Select(row => row.Get("proba1")).ToList();
            real.AddRange(rows.SelectMany(row => Enumerable.Range(2, 3).Where(i => row.Get($"reward{i}").StartsWith("hc:")).Select(i => row.Get($"proba{i}"))));
            Assert.Equal(real, Percentage().Matches(Names[$"TID_OPEN_RATES_{size.ToUpperInvariant()}_CHEST"]).Select(match => match.Groups[1].Value));
        }
    }

    private static string ADay()
    {
        (string Name, Func<FreePlayer.Day, double> Amount)[] lines =
        [
            ("Pep used", day => day.Pep),
            ("Clinks", day => day.Earned["sc"]),
            ("Clinks spent on stars and Pebbles", day => day.Spent["sc"]),
            ("Starmarbles", day => day.Earned["hc"]),
            ("Starmarbles spent on Boulders", day => day.Spent["hc"]),
            ("Napstones woken", day => day.Spent["stones"]),
            ("Practice for each creature, from battles", day => day.Earned["practice"]),
            ("Glyphs", day => day.Earned["rune"]),
            ("Songbooks", day => day.Earned["book"] + day.Earned["lightBook"] + day.Earned["darkBook"]),
            ("Keys", day => day.Earned["smallKey"] + day.Earned["mediumKey"] + day.Earned["bigKey"] + day.Earned["darkKey"]),
            ("Honeyglass", day => day.Earned["amber"]),
            ("Hum", day => day.Earned["essence"]),
        ];
        return Table("a day", lines.Select(line => (line.Name, Week(1, line.Amount), Week(3, line.Amount), Week(8, line.Amount))));
    }

    /// <summary>Days of saving, if nothing else is bought.</summary>
    private static string AWish()
    {
        (string Name, string Good, double Price)[] wishes =
        [
            ("a Boulder Napstone", "hc", Tables.GetDefinition("gatcha_stone_medium")!.GetAsInt("priceHC")),
            ("a Monolith Napstone", "hc", Tables.GetDefinition("gatcha_stone_big")!.GetAsInt("priceHC")),
            .. Enumerable.Range(1, 4).Select(star => ($"Clinks for a creature's star {star + 1}", "sc", Tables.GetDefinition($"rank_{star}")!.GetAsDouble("rankUpSC"))),
        ];
        return Table("days for", wishes.Select(wish => (wish.Name, Time(1, wish), Time(3, wish), Time(8, wish))));

        static double Time(int week, (string Name, string Good, double Price) wish) => wish.Price / Week(week, day => day.Earned[wish.Good]);
    }

    /// <summary>The day on which somebody with an hour a day comes to it.</summary>
    private static int DayOf(Predicate<FreePlayer.Day> isThere) => Array.FindIndex(HundredDays, isThere) + 1;

    private static string AHundredDays()
    {
        var regions = Tables.GetDefinitionsList("levelsDefinitions").Where(static level => level.Has("mediumLevel")).GroupBy(static level => level.Get("region")).ToArray();
        (string, int)[] lines =
        [
            .. regions.Select(static region => ($"{Names[Tables.GetDefinition(region.Key)!.Get("name")]} is won", DayOf(day => day.New.Contains(region.Last().Get("easyLevel"))))),
            .. Enumerable.Range(2, 4).Select(static stars => ($"the team has {stars} stars", DayOf(day => day.Stars == stars))),
            ("level 20", DayOf(static day => day.Level >= 20)), ("level 30", DayOf(static day => day.Level >= 30)), ("level 40", DayOf(static day => day.Level >= 40)),
        ];
        return "| an hour a day | day |\n|---|---|\n" + string.Join("\n", lines.OrderBy(static line => line.Item2).Select(static line => $"| {line.Item1} | {line.Item2} |"));
    }

    private static double Week(int week, Func<FreePlayer.Day, double> amount) => Days.Skip(7 * (week - 1)).Take(7).Average(amount);

    private static string Table(string head, IEnumerable<(string Name, double First, double Third, double Eighth)> lines) =>
        $"| {head} | week 1 | week 3 | week 8 |\n|---|---|---|---|\n" + string.Join("\n", lines.Select(line => $"| {line.Name} | {Short(line.First)} | {Short(line.Third)} | {Short(line.Eighth)} |"));

    private static string Short(double amount) =>
        amount < 10 ? amount.ToString("0.#", CultureInfo.InvariantCulture) : (amount < 1000 ? Math.Round(amount) : 100 * Math.Round(amount / 100)).ToString("#,0", CultureInfo.InvariantCulture);

    private static IEnumerable<(DefinitionNode Row, string Column, string Formula)> Formulas()
    {
        foreach (var (table, rows) in Tables.GetDefinitionsMap())
        {
            var columns = Attribute().Matches(File.ReadAllText(Path.Combine(Folder, table + ".xml"))).Select(match => match.Groups[1].Value).Distinct().Where(name => Formula().IsMatch(name)).ToArray();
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
