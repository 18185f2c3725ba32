using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Runes;
using static Stonewake.Rules.Missions.ProgressPath;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Rules.Missions;

/// <summary>How far a mission is. Client and server ask the same.</summary>
public sealed partial class MissionCount
{
    private readonly Func<JsonNode?, IMissionPlayer, int, int> count;
    private readonly ProgressPath[] paths;

    /// <param name="count">Reads the tree of progress and the player. It gets the total for those that look at several places one after the other.</param>
    private MissionCount(int total, Func<JsonNode?, IMissionPlayer, int, int> count, params ProgressPath[] paths) =>
        (Total, this.count, this.paths) = (total, count, paths);

    public int Total { get; }

    /// <summary>Ready when all others of its list are collected. Whoever has the list counts them.</summary>
    public bool CountsOthers { get; private init; }

    /// <summary>At least the total when it is done.</summary>
    public int Count(JsonNode? progress, IMissionPlayer player) => count(progress, player, Total);

    /// <summary>This event moves it on.</summary>
    public bool meetRequirements(in Progress progress)
    {
        foreach (var path in paths)
            if (path.Takes(progress)) return true;
        return false;
    }

    /// <summary>None for a goal that cannot be counted.</summary>
    public static MissionCount? Of(MissionGoal goal, DefinitionTables content) => goal.Type switch
    {
        "completeAllDaily" or "completeAllInEvent" => new(0, static (_, _, _) => 0) { CountsOthers = true },
        "rename" => Sum(1, "rename"),
        "selectHouse" => Has(1, "selectHouse", static player => player.House),
        "joinGuild" => Has(1, "joinGuild", static player => player.Guild),
        "reachLevel" => goal.Category switch
        {
            "avatar" => Look(Number(goal.Level), static player => player.AvatarLevel, new ProgressPath("reachLevel", "avatar")),
            "rune" or "toe" => Sum(Number(goal.Level), "reachLevel", goal.Category),
            _ => null,
        },
        "reachDungeon" => ReachDungeon(goal, content),
        "completeRegion" => CompleteRegion(goal, content),
        "get" => goal.Category == "rune" && goal.Item.Length > 0
            ? Look(Math.Max(1, goal.Amount), player => player.Runes.Count(sku => goal.Item == "*" || sku == goal.Item))
            : null,
        _ => goal.Amount > 0 ? Counted(goal, content) : null,
    };

    private static MissionCount? Counted(MissionGoal goal, DefinitionTables content) => goal.Type switch
    {
        "dailyConnection" or "dailyConnectionInEvent" or "completeAllDailyXTimes" or "purchaseMagicalShopCounter" => Sum(goal.Amount, goal.Type),
        "purchaseShop" or "purchaseMagicalShop" => Sum(goal.Amount, goal.Type, goal.Item),
        "upgrade" => goal.Category is "rune" or "spell" or "allSpells" ? Sum(goal.Amount, "upgrade", goal.Category) : null,

        "summonCreature" => Sum(goal.Amount, "summonCreature", Element(goal.Category), "*", new Step("*", goal.Level.Length > 0 ? Number(goal.Level) : 1)),
        "summonCreatureBySku" => Sum(goal.Amount, "summonCreatureBySku", goal.Category, goal.Item),
        "obtainCreature" => Sum(goal.Amount, "obtainCreature", Element(goal.Category), "*"),
        "obtainCreatureDungeon" => goal.Item.Length > 0 ? Sum(goal.Amount, [.. Place(goal, content), "obtainCreatureDungeon", goal.Item]) : null,
        "evolveCreature" => Sum(goal.Amount, "evolveCreature", goal.House, Element(goal.Category), Role(goal.Class)),
        "rankUpCreature" => goal.Level == "*" || Number(goal.Level) is >= 1 and <= 5 ? Sum(goal.Amount, "rankUpCreature", goal.Level, Element(goal.Category)) : null,
        "rankUpCreatureDistinctElement" => Number(goal.Level) is >= 1 and <= 5 ? EachElement(goal) : null,
        "reachCreatureLevel" => Sum(goal.Amount, "reachCreatureLevel", goal.Rank, goal.Level),
        "upgradeCreatureSpell" => Sum(goal.Amount, "upgradeCreatureSpell", "spell", goal.House, goal.Element, goal.Class),
        "useItemInSameCreature" => MostOf(goal.Amount, "useItemInSameCreature", "*", "potion", Size(goal.Class)),

        "equipRune" => content.Table<TRuneType>()[goal.Category] is not null
            ? Sum(goal.Amount, "equipRune", goal.House, goal.Element, goal.Class, goal.Category, goal.Rarity, goal.SubStat)
            : null,
        "obtainRune" => Sum(goal.Amount, "obtainRune", goal.Category, goal.Class),
        "obtainRuneDungeon" => Sum(goal.Amount, [.. Place(goal, content), "obtainRuneDungeon", goal.Category, goal.Class, goal.Rarity, goal.SubStat]),
        "upgradeRune" => Sum(goal.Amount, "upgradeRune", goal.Category, goal.Rarity, goal.Level),
        "completeRuneSet" => Sum(goal.Amount, "completeRuneSet", goal.Category, goal.Class),
        "sellGlyph" => Sum(goal.Amount, "sellGlyph", goal.Category, goal.Rarity),
        "creaturesGlyphs" => goal.NumGlyphs > 0 ? Look(goal.Amount, player => player.Creatures.Count(creature => Wears(creature, goal)), new ProgressPath("creaturesGlyphs")) : null,

        "useItem" => goal.Category switch
        {
            "potion" => Sum(goal.Amount, "useItem", "potion", Size(goal.Class)),
            "lottery" => Sum(goal.Amount, "useItem", "lottery", Known(goal.Class, "free", "paid")),
            _ => null,
        },
        "useGatcha" => goal.Category.Length > 0 ? Sum(goal.Amount, "useGatcha", Known(goal.Category, "chest", "stone"), goal.Item) : null,
        "obtainCurrency" => IsGood(goal.Category) ? Sum(goal.Amount, "obtainCurrency", goal.Category) : null,
        "spendCurrency" => Spendable.Contains(goal.Category) ? Sum(goal.Amount, "spendCurrency", goal.Category) : null,
        "obtainCurrencyDungeon" => IsGood(goal.Category) ? Sum(goal.Amount, [.. Place(goal, content), "obtainCurrencyDungeon", goal.Category]) : null,
        "killCreatureDungeon" => Sum(goal.Amount, [.. Place(goal, content), "killCreatureDungeon", goal.CreatureType]),
        _ => goal.Category == "pve" ? Battle(goal, content) : goal.Category == "pvp" ? Arena(goal) : null,
    };

    private static MissionCount? Battle(MissionGoal goal, DefinitionTables content) => goal.Type switch
    {
        "win" or "fight" => Sum(goal.Amount, [.. Place(goal, content), goal.Type]),
        "spendCurrencyDungeon" => goal.Class.Length > 0 ? Sum(goal.Amount, [.. Place(goal, content), "spendCurrencyDungeon", goal.Class]) : null,
        "killCreature" => Sum(goal.Amount, "killCreature", "pve", goal.CreatureType, goal.Region),
        "winWithXCreatures" => goal.NumCreatures > 0
            ? Regions(goal, region => new("winWithXCreatures", Text(goal.NumCreatures), "pve", Location(goal), region))
            : null,
        "winStreak" => Streak(goal),
        _ => null,
    };

    private static MissionCount? Arena(MissionGoal goal) => goal.Type switch
    {
        "win" or "fight" => Sum(goal.Amount, ByDungeon, "pvp", goal.Type),
        "spendCurrencyDungeon" => goal.Class.Length > 0 ? Sum(goal.Amount, ByDungeon, "pvp", "spendCurrencyDungeon", goal.Class) : null,
        "killCreature" => Sum(goal.Amount, "killCreature", "pvp", goal.CreatureType),
        "winWithXCreatures" => goal.NumCreatures > 0 ? Sum(goal.Amount, "winWithXCreatures", Text(goal.NumCreatures), "pvp") : null,
        "winStreak" => ArenaStreak(goal.Amount, new("winStreak", "pvp")),
        _ => null,
    };

    private static MissionCount Sum(int total, params Step[] steps)
    {
        var path = new ProgressPath(steps);
        return new(total, (tree, _, _) => path.Sum(tree), path);
    }

    private static MissionCount MostOf(int total, params Step[] steps)
    {
        var path = new ProgressPath(steps);
        return new(total, (tree, _, _) => path.Highest(tree), path);
    }

    /// <param name="events">What moves it on in guild quests, which don't look at the player.</param>
    private static MissionCount Look(int total, Func<IMissionPlayer, int> count, params ProgressPath[] events) =>
        new(total, (_, player, _) => count(player), events);

    /// <summary>For missions about what the player has: it counts whenever he got it, also before the mission began.</summary>
    private static MissionCount Has(int total, string key, Func<IMissionPlayer, string> held)
    {
        var path = new ProgressPath(key);
        return new(total, (tree, player, _) => path.Sum(tree) is > 0 and var times ? times : held(player).Length > 0 ? 1 : 0, path);
    }

    /// <summary>Each region counts for itself, and one of them has to reach the total.</summary>
    private static MissionCount Regions(MissionGoal goal, Func<string, ProgressPath> make)
    {
        var paths = Array.ConvertAll(Words(goal.Region), region => make(region));
        return new(goal.Amount, (tree, _, total) =>
        {
            var count = 0;
            foreach (var path in paths)
                if ((count = path.Sum(tree)) >= total) break;
            return count;
        }, paths);
    }

    /// <summary>The row that goes on is seen, the longest one counts.</summary>
    private static MissionCount Streak(MissionGoal goal)
    {
        var regions = Array.ConvertAll(Words(goal.Region),
            region => (Now: new ProgressPath(Location(goal), region), Best: new ProgressPath("winStreak", "pve", Location(goal), region)));
        return new(goal.Amount,
            (tree, player, total) => regions.Any(region => region.Best.Sum(tree) >= total) ? total : Math.Min(total - 1, regions[^1].Now.Sum(player.Streaks)),
            Array.ConvertAll(regions, static region => region.Best));
    }

    private static MissionCount ArenaStreak(int amount, ProgressPath best) =>
        new(amount, (tree, player, total) => best.Sum(tree) is var longest && longest >= total ? longest : Math.Min(total - 1, player.ArenaStreak), best);

    private static MissionCount EachElement(MissionGoal goal)
    {
        var paths = Array.ConvertAll(["fire", "water", "earth", "air"], element => new ProgressPath("rankUpCreature", goal.Level, element));
        return new(goal.Amount, (tree, _, _) => paths.Min(path => path.Sum(tree)), paths);
    }
}
