using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

internal static partial class MissionTexts
{
    /// <summary>Won or fought battles.</summary>
    private static string BattleText(MissionGoal goal, int total)
    {
        var wins = goal.Type == "win";
        if (goal.Category == "pvp") return Counted(wins ? "TID_MISSION_WIN_IN_THE_ARENA_X_TIME" : "TID_MISSION_FIGHT_IN_THE_ARENA_X_TIME", total);
        if (IsAny(goal.Region))
            return goal.Location switch
            {
                "dungeon" => Counted(wins ? "TID_MISSION_WIN_ANY_REGION_X_TIME" : "TID_MISSION_FIGHT_ANY_REGION_X_TIME", total),
                "specialDungeon" when wins => Counted("TID_MISSION_WIN_ANY_REGION_SPECIAL_X_TIME", total),
                "specialDungeon" => Say(total == 1 ? "TID_MISSION_FIGHT_IN_SPECIAL_1_TIME" : "TID_MISSION_FIGHT_IN_SPECIAL_X_TIMES", Text(total)),
                _ => Counted(wins ? "TID_MISSION_WIN_ANY_LOCATION_X_TIME" : "TID_MISSION_FIGHT_ANY_LOCATION_X_TIME", total),
            };
        if (Place(goal) is not { Region.Length: > 0 } place) return "";
        if (IsAny(goal.Dungeon))
            return wins ? Say(total == 1 ? "TID_MISSION_WIN_IN_X_Y_TIME" : "TID_MISSION_WIN_IN_X_Y_TIMES", place.Region, Text(total))
                : Numbered(goal.Region) is { } number
                    ? Say((total == 1 ? "TID_MISSION_FIGHT_IN_X_Y_TIME" : "TID_MISSION_FIGHT_IN_X_Y_TIMES") + number, Text(total))
                : total == 1 ? Say("TID_MISSION_FIGHT_IN_SPECIAL_X_REGION_1_TIME", place.Region)
                : Say("TID_MISSION_FIGHT_IN_SPECIAL_X_REGION_Y_TIMES", place.Region, Text(total));
        if (place.Level.Length == 0) return "";
        var end = place.Difficulty.Length > 0 ? "_DIFFICULTY" : "";
        if (total == 1 && !goal.HigherDifficulty)
            return Say((wins ? "TID_MISSION_WIN_LEVEL_REGION" : "TID_MISSION_FIGHT_LEVEL_REGION") + end, place.Level, place.Region, place.Difficulty);
        var id = (wins, goal.HigherDifficulty) switch
        {
            (true, true) => "TID_MISSION_WIN_HIGHER_X_TIMES_LEVEL_REGION",
            (true, false) => "TID_MISSION_WIN_X_TIMES_LEVEL_REGION",
            (false, true) => "TID_MISSION_FIGHT_HIGHER_X_TIMES_LEVEL_REGION",
            _ => "TID_MISSION_FIGHT_X_TIMES_LEVEL_REGION",
        };
        return Say(id + end, place.Level, Text(total), place.Region, place.Difficulty);
    }

    /// <summary>Victories of a small team.</summary>
    private static string TeamText(MissionGoal goal, int total)
    {
        var (size, alone) = (Text(goal.NumCreatures), goal.NumCreatures == 1);
        if (goal.Category == "pvp")
            return Won(alone ? "TID_MISSION_WIN_WITH_ONE_CREATURES_IN_THE_ARENA_Y_TIME" : "TID_MISSION_WIN_WITH_X_CREATURES_IN_THE_ARENA_Y_TIME");
        if (IsAny(goal.Region))
            return Won(goal.Location switch
            {
                "dungeon" => alone ? "TID_MISSION_WIN_WITH_ONE_CREATURES_ANY_REGION_Y_TIME" : "TID_MISSION_WIN_WITH_X_CREATURES_ANY_REGION_Y_TIME",
                "specialDungeon" => alone
                    ? "TID_MISSION_WIN_WITH_ONE_CREATURES_ANY_REGION_SPECIAL_Y_TIME"
                    : "TID_MISSION_WIN_WITH_X_CREATURES_ANY_REGION_SPECIAL_Y_TIME",
                _ => "TID_MISSION_WIN_WITH_ONE_CREATURES_ANY_LOCATION_Y_TIME",
            });
        var there = alone ? "TID_MISSION_WIN_WITH_ONE_CREATURES_IN_Y_Z_TIME" : "TID_MISSION_WIN_WITH_X_CREATURES_IN_Y_Z_TIME";
        if (Numbered(goal.Region) is { } number) return Won(there, number);
        if (goal.Region.Contains(';')) return Say(total == 1 ? there : there + "S", size, Regions(goal.Region), Text(total));
        return Region(goal.Region) is not { Length: > 0 } region ? ""
            : total == 1 ? Say("TID_MISSION_WIN_WITH_ONE_CREATURES_REGION_SPECIAL_Y_TIME", size, region)
            : Say("TID_MISSION_WIN_WITH_X_CREATURES_REGION_SPECIAL_Y_TIME", size, Text(total), region);

        string Won(string id, string end = "") => Say((total == 1 ? id : id + "S") + end, size, Text(total));
    }

    /// <summary>Victories in a row.</summary>
    private static string StreakText(MissionGoal goal, int total)
    {
        if (goal.Category == "pvp") return Counted("TID_MISSION_WIN_STREAK_IN_THE_ARENA_X_TIME", total);
        if (IsAny(goal.Region))
            return Counted(goal.Location switch
            {
                "dungeon" => "TID_MISSION_WIN_STREAK_ANY_REGION_X_TIME",
                "specialDungeon" => "TID_MISSION_WIN_STREAK_ANY_REGION_SPECIAL_X_TIME",
                _ => "TID_MISSION_WIN_STREAK_ANY_LOCATION_X_TIME",
            }, total);
        var there = total == 1 ? "TID_MISSION_WIN_STREAK_IN_X_Y_TIME" : "TID_MISSION_WIN_STREAK_IN_X_Y_TIMES";
        if (Numbered(goal.Region) is { } number) return Say(there + number, Text(total));
        if (goal.Region.Contains(';')) return Say(there, Regions(goal.Region), Text(total));
        return Region(goal.Region) is { Length: > 0 } region
            ? Say(total == 1 ? "TID_MISSION_WIN_STREAK_IN_SPECIAL_X_Y_TIME" : "TID_MISSION_WIN_STREAK_IN_SPECIAL_X_Y_TIMES", Text(total), region)
            : "";
    }

    private static string KillText(MissionGoal goal, int total)
    {
        if (IsAny(goal.Region) && IsAny(goal.CreatureType) && IsAny(goal.Location)) return Counted("TID_MISSION_KILL_ANY_CREATURE_X_TIME", total);
        var (who, one) = (CreatureTypes(goal, total), total == 1);
        if (IsAny(goal.Region))
            return Say(goal.Location switch
            {
                "dungeon" => one ? "TID_MISSION_KILL_CREATURES_X_ANY_REGION_ONE_TIME" : "TID_MISSION_KILL_CREATURES_X_ANY_REGION_Y_TIMES",
                "specialDungeon" => one
                    ? "TID_MISSION_KILL_CREATURES_X_ANY_REGION_SPECIAL_ONE_TIME"
                    : "TID_MISSION_KILL_CREATURES_X_ANY_REGION_SPECIAL_X_TIMES",
                _ => one ? "TID_MISSION_KILL_CREATURES_X_ANY_LOCATION_ONE_TIME" : "TID_MISSION_KILL_CREATURES_X_ANY_LOCATION_Y_TIMES",
            }, who, Text(total));
        var there = one ? "TID_MISSION_KILL_CREATURES_X_IN_Y_ONE_TIME" : "TID_MISSION_KILL_CREATURES_X_IN_Y_Z_TIMES";
        if (Numbered(goal.Region) is { } number) return Say(there + number, who, Text(total));
        if (goal.Region.Contains(';')) return Say(there, who, Regions(goal.Region), Text(total));
        return Region(goal.Region) is not { Length: > 0 } region ? ""
            : one ? Say("TID_MISSION_KILL_CREATURES_X_REGION_Y_SPECIAL_ONE_TIME", who, region)
            : Say("TID_MISSION_KILL_CREATURES_X_REGION_Y_SPECIAL_X_TIMES", who, Text(total), region);
    }

    private static string ArenaKillText(MissionGoal goal, int total) =>
        Say(total == 1 ? "TID_MISSION_KILL_CREATURES_OF_TYPE_X_IN_PVP_ONE_TIME" : "TID_MISSION_KILL_CREATURES_OF_TYPE_X_IN_PVP_Y_TIMES",
            CreatureTypes(goal, total), Text(total));

    private static string SpendInBattleText(MissionGoal goal, int total)
    {
        if (Good(goal.Class, total) is not { Length: > 0 } good) return "";
        if (goal.Category == "pvp") return Say("TID_MISSION_SPEND_CURRENCY_DUNGEON_ARENA", Text(total), good);
        if (!IsAny(goal.Region))
            return At("TID_MISSION_SPEND_CURRENCY_DUNGEON", goal with { Dungeon = IsAny(goal.Dungeon) ? "" : goal.Dungeon + ";" }, [Text(total), good]);
        return Say(goal.Location switch
        {
            "dungeon" => "TID_MISSION_SPEND_CURRENCY_DUNGEON_PVE",
            "specialDungeon" => "TID_MISSION_SPEND_CURRENCY_DUNGEON_PVE_SPECIAL",
            _ => "TID_MISSION_SPEND_CURRENCY_DUNGEON",
        }, Text(total), good);
    }

    /// <summary>Ids that end with where it happens: a region, a difficulty of it, or one level.</summary>
    private static string At(string id, MissionGoal goal, string[] words, bool anywhere = false)
    {
        if (IsAny(goal.Region)) return anywhere ? Say(id, words) : "";
        if (Place(goal) is not { Region.Length: > 0 } place) return "";
        if (IsAny(goal.Dungeon)) return Say(id + "_REGION", [.. words, place.Region]);
        var isHigher = goal is { HigherDifficulty: true, Type: "obtainCurrencyDungeon" };
        // Without difficulties it can be said from which level on it counts.
        if ((place.Difficulty.Length > 0 || goal.Type == "spendCurrencyDungeon")
            && MissionCount.AddHigherLevels(goal, DefinitionsManager.SharedInstance).Count > 1)
            return Say(id + (place.Difficulty.Length > 0 ? "_REGION_DIFFICULTY" : "_REGION"), [.. words, place.Region, place.Difficulty]);
        if (place.Level.Length == 0) return "";
        var end = (place.Difficulty.Length > 0 ? "_REGION_LEVEL_DIFFICULTY" : "_REGION_LEVEL") + (isHigher ? "_HIGHER" : "");
        return Say(id + end, [.. words, place.Level, place.Region, place.Difficulty]);
    }

    /// <summary>The names of a goal's regions, and the number and difficulty of its first level.</summary>
    private static (string Region, string Level, string Difficulty)? Place(MissionGoal goal)
    {
        var (campaign, dungeons, first) = (LevelManager.Instance, SpecialDungeonManager.Instance, goal.Dungeon.Split(';')[0]);
        if (campaign.getLevelWithDifficultyLevel(first) is { } level)
            return (Regions(goal.Region), Text(campaign.playedLevelNumber(level.Sku) + 1), Say(campaign.getDifficultyTIDForDifficultyLevelSku(first)));
        return (Regions(goal.Region), dungeons.getLevelWithDifficultyLevel(first) is { } special ? Text(dungeons.playedLevelNumber(special.Sku) + 1) : "", "");
    }

    /// <summary>Regions of the campaign have texts of their own, for languages in which names change with the sentence.</summary>
    private static string? Numbered(string region) =>
        LevelManager.Instance.getRegion(region) is { } found ? "_" + found.Sku[(found.Sku.LastIndexOf('_') + 1)..].PadLeft(4, '0') : null;

    private static string Region(string sku) =>
        (LevelManager.Instance.getRegion(sku) ?? SpecialDungeonManager.Instance.getRegion(sku)) is { } region ? Say(region.Name) : "";

    /// <summary>Several regions have names that go together. Closed dungeons are named only if there is nothing else.</summary>
    private static string Regions(string list)
    {
        var campaign = LevelManager.Instance;
        DungeonContent.TRegion[] all = [.. list.Split(';')
            .Select(sku => campaign.getRegion(sku) ?? SpecialDungeonManager.Instance.getRegion(sku)).OfType<DungeonContent.TRegion>()];
        var open = Array.FindAll(all, region => region.IsUnlocked || campaign.getRegion(region.Sku) is not null);
        if (open.Length > 0) all = open;
        return string.Join(", ", all.Select(region => all.Length > 1 && region.AchievementName.Length > 0 ? region.AchievementName : region.Name).Distinct().Select(static name => Say(name)));
    }

    private static string CreatureTypes(MissionGoal goal, int total)
    {
        if (IsAny(goal.CreatureType)) return Say(total == 1 ? "TID_MISSION_CREATURE" : "TID_MISSION_CREATURES");
        var families = goal.CreatureType.Split(';').Distinct().Select(CreatureManager.Instance.getCreatureType)
            .OfType<CreatureManager.TCreatureType>().GroupBy(static type => (type.GroupTIDSingular, type.GroupTIDPlural));
        // A single one of a family is called by its own name.
        return string.Join(", ",
            families.Select(family => Say(family.Count() == 1 ? total == 1 ? family.First().TIDSingular : family.First().TIDPlural
                : total == 1 ? family.Key.GroupTIDSingular
                : family.Key.GroupTIDPlural)));
    }
}
