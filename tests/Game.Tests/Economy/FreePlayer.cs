using System.Globalization;
using Stonewake.Rules.Missions;

namespace Stonewake.Game.Tests.Economy;

/// <summary>Somebody who pays nothing and plays for half an hour a day: nine battles, three errands out of four, two visits to the
/// mill, a night's outing, the day's card and parcel. New battles come first, as soon as the team of four is as far as the enemies; helpers are
/// counted in creatures of one star.</summary>
public sealed partial class FreePlayer
{
    public sealed record Day(int Level, int Stars, int TeamLevel, Goods Earned, Goods Spent, double Pep, List<string> New);

    private sealed record Battle(DefinitionNode Row, int Stars, int Level);

    /// <summary>Battles that open one after the other, all of them after another road or with a feature.</summary>
    private sealed record Road(string Name, string After, string Feature, string Gift, List<Battle> Battles)
    {
        public int Won { get; set; }
        public Battle? Next => Won < Battles.Count ? Battles[Won] : null;
    }

    private static readonly int[] Helpers = [0, 1, 2, 6, 24, 120];
    private static readonly DateTime FirstDay = new(2027, 3, 1, 0, 0, 0, DateTimeKind.Utc);
    private readonly DefinitionTables tables;
    private readonly EventCalendar events;
    private readonly Dictionary<long, int> eventLevels = [];
    private readonly List<Road> campaign = [], elsewhere = [];
    private readonly Goods purse = new();
    private Battle? usual;
    private int level = 1, stars = 1, teamLevel = 1, sash;
    private double practice, teamPractice, helpers, stamps;

    private readonly bool hasAnHour;

    public FreePlayer(DefinitionTables tables, bool hasAnHour = false)
    {
        (this.tables, this.hasAnHour) = (tables, hasAnHour);
        events = new EventCalendar(JsonNode.Parse(File.ReadAllText(Path.Combine(AssetFolder.Find().Root, "Server", "events.json"))), tables, static fault => throw new FormatException(fault));
        var profile = Rows("defaultPlayerProfileDefinitions").Single();
        purse.Add($"sc:{profile.Get("soft")};hc:{profile.Get("hard")}");
        foreach (var region in Rows("regionsDefinitions").Where(region => region.GetAsBool("inGame")))
        {
            string[] steps = ["easyLevel", "mediumLevel", "hardLevel"], gifts = ["firstReward", "secondReward", "thirdReward"];
            for (var i = 0; i < steps.Length; i++)
                campaign.Add(new(region.sku + steps[i], i > 0 ? region.sku + steps[i - 1] : region.Has("prev") ? region.Get("prev") + steps[0] : "", "", region.Get(gifts[i]),
                    Battles("levelsDefinitions", region.sku, steps[i])));
        }
        campaign = [.. campaign.OrderBy(road => road.Name.EndsWith("easyLevel") ? 0 : road.Name.EndsWith("mediumLevel") ? 1 : 2)];
        foreach (var region in Rows("specialDungeonRegionsDefinitions").Where(region => region.Has("group")))
            elsewhere.Add(new(region.sku, "", region.Get("group"), "", Battles("specialDungeonLevelsDefinitions", region.sku, "level")));
    }

    public Day Play(int day)
    {
        var earned = Income(day);
        var spent = new Goods();
        var news = new List<string>();
        var pep = 0.0;
        var most = 2 * Rows("avatarProgressionDefinitions")[level - 1].GetAsInt("energy");
        for (var i = 0; i < (hasAnHour ? 18 : day == 1 ? 14 : 9) && pep < most; i++)
        {
            // Two of them in the special places, where there is something new.
            var road = (i < 2 ? elsewhere.Where(IsReady).MinBy(road => road.Won) : null) ?? campaign.FirstOrDefault(IsReady);
            var battle = road?.Next ?? usual!;
            pep += Fight(battle, earned);
            if (road is not null)
            {
                news.Add(battle.Row.sku);
                if (++road.Won == road.Battles.Count) earned.Add(road.Gift);
                if (campaign.Contains(road) && (usual is null || Practice(battle) >= Practice(usual))) usual = battle;
            }
            for (; level < 50 && practice >= Rows("avatarProgressionDefinitions")[level].GetAsInt("xpNeeded"); news.Add($"level {level}"))
                earned.Add(Rows("avatarProgressionDefinitions")[level++].Get("rewards"));
        }
        if (hasAnHour) MeetOthers(earned, news);
        EndEvents(day, earned);
        WearSash(day, earned);
        purse.Add(earned);
        WakeAndRaise(spent, news);
        return new(level, stars, teamLevel, earned, spent, pep, news);
    }

    private IReadOnlyList<DefinitionNode> Rows(string table) => tables.GetDefinitions(table)!.Values;

    private DefinitionNode Latest(string table) => Rows(table).Last(row => row.GetAsInt("avatarLevel") <= level);

    private bool Has(string feature) => feature.Length == 0 || Rows("avatarFeatureUnlockDefinitions").Single(row => row.Get("feature") == feature).GetAsInt("unlockAt") <= level;

    private bool IsReady(Road road) =>
        road.Next is { } battle && (battle.Stars, battle.Level).CompareTo((stars, teamLevel)) <= 0 && Has(road.Feature)
        && (road.After.Length == 0 || campaign.Single(other => other.Name == road.After).Next is null);

    private List<Battle> Battles(string table, string region, string step)
    {
        var special = table.StartsWith("special");
        var enemies = tables.GetDefinitionsMap().Where(waves => waves.Key.StartsWith(special ? "specialDungeonWaves" : "waves")).SelectMany(waves => waves.Value.Values)
            .SelectMany(wave => wave.Get("enemies").Split(';').Select(enemy => (Battle: wave.Get("difficultyLevel"), Stars: Number(enemy, "rank:", 9), Level: Number(enemy, "level:", 1))))
            .ToLookup(enemy => enemy.Battle, enemy => (enemy.Stars, enemy.Level));
        return [.. Rows(table).Where(row => row.Get("region") == region && row.Has(step)).Select(row =>
        {
            var (needsStars, needsLevel) = enemies[row.Get(step)].Min();
            return new Battle(tables.GetDefinition(special ? "specialDungeonDifficultyLevelsDefinitions" : "difficultyLevelsDefinitions", row.Get(step))!, needsStars, needsLevel);
        })];
    }

    private static int Number(string enemy, string name, int otherwise) =>
        enemy.Split(',').FirstOrDefault(part => part.StartsWith(name)) is { } part ? int.Parse(part[name.Length..], CultureInfo.InvariantCulture) : otherwise;

    private static double Practice(Battle battle)
    {
        var prizes = new Goods();
        prizes.Add(battle.Row.Get("rewards"));
        return prizes["xp"] / battle.Row.GetAsInt("allies");
    }

    private double Fight(Battle battle, Goods earned)
    {
        var prizes = new Goods();
        prizes.Add(battle.Row.Get("rewards"));
        var share = prizes.TakeAll("xp") / battle.Row.GetAsInt("allies");
        teamPractice += share;
        practice += prizes.TakeAll("xpAvatar") + 0.3 * share;
        earned["practice"] += share;
        earned.Add(prizes);
        var price = new Goods();
        price.Add(battle.Row.Get("price"));
        return price["energy"];
    }

    /// <summary>What comes without a battle.</summary>
    private Goods Income(int day)
    {
        var income = new Goods();
        var calendar = Rows("monthlyRewardsDefinitions").Where(row => row.GetAsInt("month") == 1).ToArray();
        income.Add(calendar[Math.Min((day - 1) % 30, calendar.Length - 1)].Get("reward"));
        var cards = Rows("dailyLotteryDefinitions");
        foreach (var triple in cards.SelectMany(card => card.Get("pattern").Split(';')).Select(triple => triple.Split(',')))
            income.Add($"{triple[1]}:{triple[2]}", 1.0 / 3 / cards.Count);
        var night = Rows("questMissionsDefinitions")[^1];
        income.Add($"sc:{night.Get("sc")};hc:{night.Get("hc")}");
        income.Add(tables.GetDefinition("shop_free_daily")!.Get("goodies") + ";smallGatchaStone:1");
        if (Has("hard"))
        {
            foreach (var rate in Latest("afkConstantRewards").Get("currenciesPerSecond").Split(';').Select(rate => rate.Split(':')))
                income[rate[0]] += 20 * 3600 * double.Parse(rate[1], CultureInfo.InvariantCulture);
            income.Add(Latest("afkExceptionalRewards").Get("currenciesProbability"), 2);
        }
        if (!Has("dailyMissions")) return income;
        foreach (var errand in Rows("dailyMissionsDefinitions").Where(errand => errand.Get("type") != "completeAllDaily"))
            if (errand.Get("avatarLevel").Split('-') is [var from, var to] && int.Parse(from) <= level && level <= int.Parse(to)) income.Add(errand.Get("rewards"), 0.75);
        return income;
    }

    /// <summary>An event that the player has seen from its first day on is finished on its last one.</summary>
    private void EndEvents(int day, Goods earned)
    {
        var today = FirstDay.AddDays(day - 1);
        foreach (var run in events.Around(today, FirstDay).Where(run => run.IsRunning(today)))
        {
            eventLevels.TryAdd(run.Code, level);
            if (run.End == today.AddDays(1))
                foreach (var goal in run.Event.GoalsFor(eventLevels[run.Code], Has)) earned.Add(goal.Prize);
        }
    }

    private void WearSash(int day, Goods earned)
    {
        if (!Has("battlePass")) return;
        if (day % 30 == 0) stamps = sash = 0;
        stamps += earned["battleToken"];
        var steps = Rows("battlePassSeasonsRewards").Where(step => step.sku.StartsWith("season_01")).ToArray();
        while (sash < steps.Length && steps[sash].GetAsInt("battleTokens") <= stamps) earned.Add(steps[sash++].Get("freeRewards"));
    }

    /// <summary>All stones are opened, Starmarbles buy Boulders, tea goes to the team, and Clinks to the next star.</summary>
    private void WakeAndRaise(Goods spent, List<string> news)
    {
        foreach (var stone in Rows("gatchaCreatureDefinitions"))
        {
            var good = stone.Get("stoneType") + "GatchaStone";
            var chips = stone.Get("stoneType").Contains("ark") ? 20 : 10;
            var stones = purse.TakeAll(good) + Math.Floor(purse[good + "Part"] / chips);
            purse[good + "Part"] %= chips;
            if (good == "mediumGatchaStone") stones += Buy("hc", stone.GetAsInt("priceHC"), 1 + (int)(purse["hc"] / stone.GetAsInt("priceHC")), spent);
            Wake(stone, stones, spent);
        }
        foreach (var tea in Rows("xpPotionsDefinitions")) teamPractice += 0.7 / 4 * tea.GetAsInt("xp") * purse.TakeAll(tea.Get("type") + "Potion");
        while (true)
        {
            var star = Rows("rankUpConstantsDefinitions")[stars - 1];
            while (teamLevel < star.GetAsInt("maxLevelByRank") && teamPractice >= Rows("xpNeededDefinitions")[teamLevel].GetAsInt($"rank{stars}")) teamLevel++;
            if (teamLevel < star.GetAsInt("maxLevelByRank") || stars == 5) return;
            var needed = 4 * stars * Helpers[stars];
            if (helpers < needed)
            {
                var pebble = Rows("gatchaCreatureDefinitions")[0];
                if (purse["sc"] < 4 * star.GetAsInt("rankUpSC") + pebble.GetAsInt("priceSC")) return;
                Wake(pebble, Buy("sc", pebble.GetAsInt("priceSC"), 1, spent), spent);
                continue;
            }
            if (Buy("sc", 4 * star.GetAsInt("rankUpSC"), 1, spent) == 0) return;
            helpers -= needed;
            (stars, teamLevel, teamPractice) = (stars + 1, 1, 0);
            news.Add($"{stars} stars");
        }
    }

    private void Wake(DefinitionNode stone, double amount, Goods spent)
    {
        spent["stones"] += amount;
        for (var rank = 1; rank <= 4; rank++) helpers += amount * stone.GetAsDouble($"chanceRank{rank}") * Helpers[rank];
    }

    private int Buy(string good, int price, int most, Goods spent)
    {
        var amount = Math.Min(most, (int)(purse[good] / price));
        purse[good] -= amount * price;
        spent[good] += amount * price;
        return amount;
    }
}
