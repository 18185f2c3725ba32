using System.Text.RegularExpressions;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Runes;

namespace Stonewake.Game.Tests.Content;

/// <summary>What the game shows can be had, and what texts say of rules is true.</summary>
[Trait("Checks", "Content")]
public sealed partial class PromiseCheck
{
    private static readonly AssetFolder Assets = AssetFolder.Find();
    private readonly DefinitionTables tables = DefinitionTables.ReadFolder(Path.Combine(Assets.Root, "Content"), static _ => { });
    private readonly Dictionary<string, string> texts = TranslationFile.Read(File.ReadAllText(Path.Combine(Assets.Root, "Languages", "english.txt")));

    /// <summary>Goods of which the game says where there are more, and all that lies in the Waking Ring.</summary>
    [Fact]
    public void What_is_shown_can_be_had()
    {
        var cards = Rows("jokerGatchaDefinitions").Where(static row => row.Get("enabled") == "true").Select(static row => row.Get("currency")!).ToArray();
        var shown = Rows("currencyItemDefinitions").Select(static row => row.Get("type")!).Concat(cards).Concat(cards.Select(static card => card + "Part"));
        var given = Given().ToHashSet();
        Assert.Empty(shown.Where(good => !given.Contains(good)).Select(static good => $"Nothing gives {good}."));
    }

    [Fact]
    public void Levels_that_texts_name_are_the_rules()
    {
        var features = Rows("avatarFeatureUnlockDefinitions").ToDictionary(static row => Plain(row.Get("feature")!), static row => row.Get("unlockAt"));
        var houses =
            from text in texts
            where text.Key.StartsWith("TID_CITY_", StringComparison.Ordinal) && features.ContainsKey(Plain(text.Key[9..]))
            select (Name: text.Value, Level: features[Plain(text.Key[9..])]);
        var said = texts.Where(static text => text.Key.StartsWith("TID_HELP_", StringComparison.Ordinal)).Select(static text => text.Value)
            .Concat(Quoted().Matches(File.ReadAllText(Path.Combine(Assets.Root, "Server", "chat.json"))).Select(static text => text.Value));
        Assert.Empty(
            from text in said
            let level = Level().Match(text)
            from house in houses
            where level.Success && text.Contains(house.Name, StringComparison.Ordinal) && level.Groups[1].Value != house.Level
            select $"\"{text}\": it is level {house.Level}.");
    }

    /// <summary>Nobody could finish the day's list otherwise.</summary>
    [Fact]
    public void Errands_of_a_day_ask_for_nothing_that_is_still_closed()
    {
        using var game = new TestGame();
        foreach (var errand in tables.Table<Rules.Missions.DailyMission>())
        {
            AvatarManager.Instance.loadAvatar(null, Enumerable.Range(Math.Max(1, errand.MinAvatarLevel), 100).First(errand.IsFor), 0);
            var opens = ClosedPlaces.OpensAt(errand.Shortcut);
            Assert.True(opens is "", $"{errand.Sku} is asked for at level {AvatarManager.Instance.Level}. {opens}");
        }
    }

    /// <summary>It has no place for other goods, and the server would take them unseen.</summary>
    [Fact]
    public void Lessons_and_new_shapes_cost_what_the_Warming_Stone_can_show() =>
        Assert.Empty(
            from price in tables.Table<Rules.Altar.EvolutionPrice>().Select(static row => (row.Sku, row.Price))
                .Concat(tables.Table<Rules.Altar.LessonPrices>().Select(static row => (row.Sku, row.Price)))
            from good in PrizeFormulaParser.Parse(price.Price).OfType<SimpleReward>()
            where good.Good is not ("sc" or "book" or "lightBook" or "darkBook") && !good.Good.EndsWith("EvolutionItem", StringComparison.Ordinal)
            select $"{price.Sku} asks for {good.Good}.");

    /// <summary>Players choose a house by what its steps say.</summary>
    [Fact]
    public void A_step_that_may_fail_says_so() =>
        Assert.Empty(
            from row in Rows("avatarNodesDefinitions")
            where row.Get("isNewIngredient") == "true" && Chance().IsMatch(row.Get("ingredient0Parameters") ?? "")
            let text = texts[row.Get("TID")!]
            where !Doubt().IsMatch(text)
            select $"{row}: \"{text}\" sounds certain.");

    /// <summary>Who has just struck has an empty turn bar: nothing can be taken from it.</summary>
    [Fact]
    public void Answers_to_a_hit_do_something() =>
        Assert.Empty(
            from row in tables.Table<Rules.Creatures.SpellRow>()
            where row.Launch.Split(';')[0] is "attackReceived" or "attackCriticalReceived"
            where row.Effects.Any(static effect => effect is { Keyword: "unfillBar", Target: "one_enemy" })
            select $"{row.Sku} empties a bar that is empty.");

    /// <summary>From 1 on a new stat comes in whole steps: what a range has behind the point is cut.</summary>
    [Fact]
    public void A_rarer_glyph_gets_no_less()
    {
        string[] rarities = [.. tables.Table<TRuneRarity>().OrderBy(static rarity => rarity.SortingOrder).Select(static rarity => rarity.Sku)];
        Assert.Empty(
            from stat in tables.Table<TRuneSecondaryStat>()
            from rank in Enumerable.Range(1, 6)
            from pair in rarities.Zip(rarities.Skip(1))
            where Sum(stat, rank, pair.First) > Sum(stat, rank, pair.Second) + 0.0001f
            select $"{stat.Sku}, rank {rank}: {pair.Second} gets less than {pair.First}.");

        static float Sum(TRuneSecondaryStat stat, int rank, string rarity) =>
            stat.getValueAtRankAndRarity(rank, rarity, static _ => 0) + stat.getValueAtRankAndRarity(rank, rarity, static bound => bound - 1);
    }

    /// <summary>Steps, tasks and errands show one thing in the place of several that it may be.</summary>
    [Fact]
    public void What_is_promised_is_what_comes()
    {
        string[] surprises =
        [
            .. tables.Table<EvolutionPattern>().Where(static items => items.SmallEvolutionItemSku.Count > 1 || items.BigEvolutionItemSku.Count > 1)
                .Select(static items => items.Sku),
            .. tables.Table<CreaturePattern>().Where(static guests => guests.Creatures.Count > 1).Select(static guests => guests.Sku),
        ];
        Assert.Empty(
            from table in (string[])
            [
                "battlePassSeasonsRewards", "bubblesTasksDefinitions", "bubblesGaugesDefinitions", "achievementsGameDefinitions", "dailyMissionsDefinitions"
            ]
            from row in Rows(table)
            from column in (string[])["rewards", "freeRewards", "premiumRewards"]
            from surprise in surprises
            where row.Get(column)?.Contains($":{surprise}:", StringComparison.Ordinal) == true
            select $"{row}: {column} shows one thing of {surprise} and may give another.");
    }

    /// <summary>By prizes of tables and of the server's events, or by the server itself.</summary>
    private IEnumerable<string> Given()
    {
        foreach (var file in Directory.GetFiles(Path.Combine(Assets.Root, "Content"), "*.xml"))
            foreach (Match column in Column().Matches(File.ReadAllText(file)))
                if (!column.Groups[1].Value.Contains("rice", StringComparison.Ordinal))
                    foreach (Match good in Good().Matches(column.Groups[2].Value)) yield return good.Groups[1].Value;
        foreach (var file in Directory.GetFiles(Path.Combine(Assets.Root, "Server"), "*.json"))
            foreach (Match good in Good().Matches(File.ReadAllText(file))) yield return good.Groups[1].Value;
        foreach (var folder in (string[])["Server/Actions", "Server/Players", "Rules/Missions"])
            foreach (var file in Directory.GetFiles(Path.Combine(Assets.Root, "../src", folder), "*.cs"))
                foreach (Match text in Quoted().Matches(File.ReadAllText(file)))
                {
                    yield return text.Value.Trim('"');
                    foreach (Match good in Good().Matches(text.Value)) yield return good.Groups[1].Value;
                }
    }

    private IEnumerable<DefinitionNode> Rows(string table) => tables.GetDefinitionsMap()[table].Values;

    private static string Plain(string name) => name.Replace("_", "").ToUpperInvariant();

    [GeneratedRegex(@"\s(\w+)=""([^""]*)""")]
    private static partial Regex Column();

    [GeneratedRegex(@"(\w+):\d")]
    private static partial Regex Good();

    [GeneratedRegex("\"[^\"\n]*\"")]
    private static partial Regex Quoted();

    [GeneratedRegex(@"\blevel (\d+)")]
    private static partial Regex Level();

    [GeneratedRegex(@"\bprob:0?\.")]
    private static partial Regex Chance();

    [GeneratedRegex(@"\b([Mm]ay|[Mm]ight|[Cc]hance|[Ss]ometimes)\b|%|&&")]
    private static partial Regex Doubt();
}
