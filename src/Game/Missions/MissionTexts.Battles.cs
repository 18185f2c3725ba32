using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

internal static partial class MissionTexts
{
    /// <summary>Won or fought battles.</summary>
    private static string BattleText(MissionGoal goal, int total)
    {
        var (wins, stem, times) = (goal.Type == "win", goal.Type.ToUpperInvariant(), Times(total));
        if (goal.Category == "pvp") return Say($"{stem}_IN_THE_ARENA_X_{times}", Text(total));
        if (IsAny(goal.Region))
            return Say(goal.Location switch
            {
                "dungeon" => $"{stem}_ANY_REGION_X_{times}",
                "specialDungeon" => wins ? $"WIN_ANY_REGION_SPECIAL_X_{times}" : $"FIGHT_IN_SPECIAL_{(total == 1 ? "1" : "X")}_{times}",
                _ => $"{stem}_ANY_LOCATION_X_{times}",
            }, Text(total));
        if (Place(goal) is not { Region.Length: > 0 } place) return "";
        if (IsAny(goal.Dungeon))
            return wins ? Say($"WIN_IN_X_Y_{times}", place.Region, Text(total))
                : Numbered(goal.Region) is { } number ? Say($"FIGHT_IN_X_Y_{times}{number}", Text(total))
                : total == 1 ? Say("FIGHT_IN_SPECIAL_X_REGION_1_TIME", place.Region) : Say("FIGHT_IN_SPECIAL_X_REGION_Y_TIMES", place.Region, Text(total));
        if (place.Level.Length == 0) return "";
        var end = "LEVEL_REGION" + (place.Difficulty.Length > 0 ? "_DIFFICULTY" : "");
        return goal.HigherDifficulty ? Say($"{stem}_HIGHER_X_TIMES_{end}", place.Level, Text(total), place.Region, place.Difficulty)
            : total == 1 ? Say($"{stem}_{end}", place.Level, place.Region, place.Difficulty)
            : Say($"{stem}_X_TIMES_{end}", place.Level, Text(total), place.Region, place.Difficulty);
    }

    /// <summary>Victories of a small team.</summary>
    private static string TeamText(MissionGoal goal, int total)
    {
        var (size, times, stem) = (Text(goal.NumCreatures), Times(total), $"WIN_WITH_{(goal.NumCreatures == 1 ? "ONE" : "X")}_CREATURES_");
        if (goal.Category == "pvp") return Say($"{stem}IN_THE_ARENA_Y_{times}", size, Text(total));
        if (IsAny(goal.Region))
            return goal.Location == "dungeon" ? Say($"{stem}ANY_REGION_Y_{times}", size, Text(total))
                : goal.Location == "specialDungeon" ? Say($"{stem}ANY_REGION_SPECIAL_Y_{times}", size, Text(total))
                : Say($"WIN_WITH_ONE_CREATURES_ANY_LOCATION_Y_{times}", size, Text(total));
        if (Numbered(goal.Region) is { } number) return Say($"{stem}IN_Y_Z_{times}{number}", size, Text(total));
        if (goal.Region.Contains(';')) return Say($"{stem}IN_Y_Z_{times}", size, Regions(goal.Region), Text(total));
        return Region(goal.Region) is not { Length: > 0 } region ? ""
            : total == 1 ? Say("WIN_WITH_ONE_CREATURES_REGION_SPECIAL_Y_TIME", size, region)
            : Say("WIN_WITH_X_CREATURES_REGION_SPECIAL_Y_TIME", size, Text(total), region);
    }

    /// <summary>Victories in a row.</summary>
    private static string StreakText(MissionGoal goal, int total)
    {
        var times = Times(total);
        if (goal.Category == "pvp") return Say($"WIN_STREAK_IN_THE_ARENA_X_{times}", Text(total));
        if (IsAny(goal.Region))
            return Say(
                $"WIN_STREAK_ANY_{(goal.Location == "dungeon" ? "REGION" : goal.Location == "specialDungeon" ? "REGION_SPECIAL" : "LOCATION")}_X_{times}",
                Text(total));
        if (Numbered(goal.Region) is { } number) return Say($"WIN_STREAK_IN_X_Y_{times}{number}", Text(total));
        if (goal.Region.Contains(';')) return Say($"WIN_STREAK_IN_X_Y_{times}", Regions(goal.Region), Text(total));
        return Region(goal.Region) is { Length: > 0 } region ? Say($"WIN_STREAK_IN_SPECIAL_X_Y_{times}", Text(total), region) : "";
    }

    private static string KillText(MissionGoal goal, int total)
    {
        if (IsAny(goal.Region) && IsAny(goal.CreatureType) && IsAny(goal.Location)) return Say("KILL_ANY_CREATURE_X_" + Times(total), Text(total));
        var (who, one) = (CreatureTypes(goal, total), total == 1);
        if (IsAny(goal.Region))
            return Say("KILL_CREATURES_X_ANY_" + goal.Location switch
            {
                "dungeon" => one ? "REGION_ONE_TIME" : "REGION_Y_TIMES",
                "specialDungeon" => one ? "REGION_SPECIAL_ONE_TIME" : "REGION_SPECIAL_X_TIMES",
                _ => one ? "LOCATION_ONE_TIME" : "LOCATION_Y_TIMES",
            }, who, Text(total));
        var times = one ? "ONE_TIME" : "Z_TIMES";
        if (Numbered(goal.Region) is { } number) return Say($"KILL_CREATURES_X_IN_Y_{times}{number}", who, Text(total));
        if (goal.Region.Contains(';')) return Say("KILL_CREATURES_X_IN_Y_" + times, who, Regions(goal.Region), Text(total));
        return Region(goal.Region) is not { Length: > 0 } region ? ""
            : one ? Say("KILL_CREATURES_X_REGION_Y_SPECIAL_ONE_TIME", who, region) : Say("KILL_CREATURES_X_REGION_Y_SPECIAL_X_TIMES", who, Text(total), region);
    }

    private static string ArenaKillText(MissionGoal goal, int total) =>
        Say("KILL_CREATURES_OF_TYPE_X_IN_PVP_" + (total == 1 ? "ONE_TIME" : "Y_TIMES"), CreatureTypes(goal, total), Text(total));

    private static string SpendInBattleText(MissionGoal goal, int total)
    {
        if (Good(goal.Class, total) is not { Length: > 0 } good) return "";
        if (goal.Category == "pvp") return Say("SPEND_CURRENCY_DUNGEON_ARENA", Text(total), good);
        if (!IsAny(goal.Region))
            return At("SPEND_CURRENCY_DUNGEON", goal with { Dungeon = IsAny(goal.Dungeon) ? "" : goal.Dungeon + ";" }, [Text(total), good]);
        return Say("SPEND_CURRENCY_DUNGEON" + (goal.Location == "dungeon" ? "_PVE" : goal.Location == "specialDungeon" ? "_PVE_SPECIAL" : ""),
            Text(total), good);
    }

    /// <summary>Ids that end with where it happens: a region, a difficulty of it, or one level.</summary>
    private static string At(string id, MissionGoal goal, string[] words, bool anywhere = false)
    {
        if (IsAny(goal.Region)) return anywhere ? Say(id, words) : "";
        if (Place(goal) is not { Region.Length: > 0 } place) return "";
        if (IsAny(goal.Dungeon)) return Say(id + "_REGION", [.. words, place.Region]);
        if (MissionCount.LevelsOf(goal, DefinitionsManager.SharedInstance).Count > 1)
            return Say(id + "_REGION_DIFFICULTY", [.. words, place.Region, place.Difficulty]);
        if (place.Level.Length == 0) return "";
        var end = (place.Difficulty.Length > 0 ? "_REGION_LEVEL_DIFFICULTY" : "_REGION_LEVEL")
            + (goal.HigherDifficulty && goal.Type == "obtainCurrencyDungeon" ? "_HIGHER" : "");
        return Say(id + end, [.. words, place.Level, place.Region, place.Difficulty]);
    }

    /// <summary>The names of a goal's regions, and the number and difficulty of its first level.</summary>
    private static (string Region, string Level, string Difficulty)? Place(MissionGoal goal)
    {
        var (campaign, dungeons, first) = (LevelManager.Instance, SpecialDungeonManager.Instance, goal.Dungeon.Split(';')[0]);
        if (campaign.getLevelWithDifficultyLevel(first) is { } level)
            return (Regions(goal.Region), Text(campaign.playedLevelNumber(level.Sku) + 1),
                Texts.get(campaign.DifficultyOf(first) switch
                {
                    DungeonContent.TLevel.eDifficultyLevel.E_EASY => "TID_EASY",
                    DungeonContent.TLevel.eDifficultyLevel.E_MEDIUM => "TID_NORMAL",
                    _ => "TID_HARD"
                }));
        return (Regions(goal.Region), dungeons.getLevelWithDifficultyLevel(first) is { } special ? Text(dungeons.playedLevelNumber(special.Sku) + 1) : "", "");
    }

    /// <summary>Regions of the campaign have texts of their own, for languages in which names change with the sentence.</summary>
    private static string? Numbered(string region) =>
        LevelManager.Instance.getRegion(region) is { } found ? "_" + found.Sku[(found.Sku.LastIndexOf('_') + 1)..].PadLeft(4, '0') : null;

    private static string Region(string sku) =>
        (LevelManager.Instance.getRegion(sku) ?? SpecialDungeonManager.Instance.getRegion(sku)) is { } region ? Texts.get(region.Name) : "";

    private static string Regions(string list) => string.Join(", ", list.Split(';').Select(Region).Where(static name => name.Length > 0).Distinct());

    private static string CreatureTypes(MissionGoal goal, int total)
    {
        if (IsAny(goal.CreatureType)) return Texts.get(total == 1 ? "TID_MISSION_CREATURE" : "TID_MISSION_CREATURES");
        var families = goal.CreatureType.Split(';').Distinct().Select(CreatureManager.Instance.getCreatureType)
            .OfType<CreatureManager.TCreatureType>().GroupBy(static type => (type.GroupTIDSingular, type.GroupTIDPlural));
        // A single one of a family is called by its own name.
        return string.Join(", ",
            families.Select(family => Texts.get(family.Count() == 1 ? total == 1 ? family.First().TIDSingular : family.First().TIDPlural
                : total == 1 ? family.Key.GroupTIDSingular
                : family.Key.GroupTIDPlural)));
    }
}
