/*
 * Builds the translated sentences for goals about creatures, stones and runes. Each text method
 * turns the goal's fields into words, where an empty string means there is nothing to say, and
 * picks or assembles a translation id from the words that remain and from whether the total is 1.
 * Say gets the id and the words by position, so an id and the order of its words must be changed
 * together. Several methods return an empty text when the goal names something that cannot be
 * found.
 */
using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

internal static partial class MissionTexts
{
    private static string SummonText(MissionGoal goal, int total)
    {
        var (element, one) = (TranslateElement(goal.Category), total == 1);
        if (goal.Level.Length == 0)
            return element.Length > 0
                ? Say(one ? "TID_MISSION_SUMMON_X_CREATURE_OF_TYPE_Y" : "TID_MISSION_SUMMON_X_CREATURES_OF_TYPE_Y", Text(total), element)
                : Say(one ? "TID_MISSION_SUMMON_X_CREATURE_OF_ANY_TYPE" : "TID_MISSION_SUMMON_X_CREATURES_OF_ANY_TYPE", Text(total));
        // The order of the values differs by id: with a rank but no element the rank comes before
        // the total, while with both it is total, element, rank, and the singular leaves the total
        // out.
        if (element.Length == 0)
            return Say(one ? "TID_MISSION_SUMMON_1_CREATURE_OF_TYPE_Y_RANK" : "TID_MISSION_SUMMON_X_CREATURES_OF_TYPE_Y_RANK", goal.Level, Text(total));
        return one
            ? Say("TID_MISSION_SUMMON_1_CREATURE_OF_TYPE_Y_RANK_Z_ELEMENT", element, goal.Level)
            : Say("TID_MISSION_SUMMON_X_CREATURES_OF_TYPE_Y_RANK_Z_ELEMENT", Text(total), element, goal.Level);
    }

    /// <summary>
    /// Expects an element that is already translated, so the empty string covers both an unset
    /// element and "*".
    /// </summary>
    private static string ObtainText(string element, int total) => element.Length == 0
        ? Say(total == 1 ? "TID_MISSION_OBTAIN_X_CREATURE_OF_ANY_TYPE" : "TID_MISSION_OBTAIN_X_CREATURES_OF_ANY_TYPE", Text(total))
        : Say(total == 1 ? "TID_MISSION_OBTAIN_X_CREATURE_OF_TYPE_Y" : "TID_MISSION_OBTAIN_X_CREATURES_OF_TYPE_Y", Text(total), element);

    /// <summary>
    /// Item names the creature and Category the stone, and either may be left open. The words are
    /// gathered as total, creature type, element, stone, and the id must fit those that were added.
    /// Total 3, a known creature and Category "*" give "3", the plural type name and the element,
    /// for the id ending in X_CREATURE_1_ELEMENT_USING_ANY_STONE.
    /// </summary>
    private static string StoneText(MissionGoal goal, int total)
    {
        var (creature, stone, words) = (CreatureManager.Instance.get(goal.Item),
            IsAny(goal.Category) ? "" : SummonGood(goal.Category, total), new List<string>());
        if (total != 1) words.Add(Text(total));
        if (creature is not null)
        {
            // A creature whose type is not found is called by its own name, which has one form for
            // all totals.
            var type = CreatureManager.Instance.getCreatureType(creature.CreatureType);
            words.Add(Say(type is null ? creature.NameTID : total == 1 ? type.GroupTIDSingular : type.GroupTIDPlural));
            words.Add(CreatureData.getElementName(creature.Element));
        }
        if (!IsAny(goal.Category)) words.Add(stone);
        return Say((creature is not null, IsAny(goal.Category)) switch
        {
            (true, true) => total == 1 ? "TID_MISSION_SUMMON_1_CREATURE_1_ELEMENT_USING_ANY_STONE" : "TID_MISSION_SUMMON_X_CREATURE_1_ELEMENT_USING_ANY_STONE",
            (true, false) => total == 1 ? "TID_MISSION_SUMMON_1_CREATURE_UNIQUE_USING_Y_STONE" : "TID_MISSION_SUMMON_X_CREATURE_UNIQUE_USING_Y_STONE",
            (false, true) => total == 1 ? "TID_MISSION_SUMMON_1_CREATURE_USING_ANY_STONE" : "TID_MISSION_SUMMON_X_CREATURE_USING_ANY_STONE",
            _ => total == 1 ? "TID_MISSION_SUMMON_1_CREATURE_USING_Y_STONE" : "TID_MISSION_SUMMON_X_CREATURE_USING_Y_STONE",
        }, [.. words]);
    }

    /// <summary>The name of a stone, a trunk, a card or a guest's stone.</summary>
    private static string SummonGood(string sku, int total)
    {
        // The first lookup that matches decides. All but the joker have a second form for totals
        // other than 1, so 0 takes the plural too. An unknown sku gives the empty string.
        var goods = GatchaManager.Instance;
        if (goods.getChest(sku) is { } chest) return Say(GatchaManager.getGatchaChestTIDForSize(chest.ChestType, total != 1));
        if (goods.getStone(sku) is { } stone) return Say(GatchaManager.getGatchaStoneTIDForSize(stone.StoneType, total != 1));
        if (goods.getJoker(sku) is { } joker) return Say(GatchaManager.getGatchaJokerTIDForType(joker.JokerType));
        return ExclusiveStonesManager.Instance.get(sku) is { } guest ? Say(total == 1 ? guest.TidSingularStone : guest.TidPluralStone) : "";
    }

    /// <summary>
    /// Only the number of words selects the id, not their kind, so whom must be free of empty ones.
    /// A role alone and an element alone both use the id for one word. The last arm is for three
    /// words, the most that the caller collects.
    /// </summary>
    private static string EvolveText(string[] whom, int total) => whom.Length == 0 && total == 1
        ? Say("TID_MISSION_EVOLVE_A_CREATURE")
        : Say(whom.Length switch
        {
            0 => "TID_MISSION_EVOLVE_CREATURES",
            1 => "TID_MISSION_EVOLVE_X_CREATURES_2",
            2 => "TID_MISSION_EVOLVE_X_Y_CREATURES",
            _ => "TID_MISSION_EVOLVE_X_Y_Z_CREATURES",
        }, [Text(total), .. whom]);

    /// <summary>
    /// Chooses by the number of words as EvolveText does, but has no id for one: the total is the
    /// first value even when it is 1.
    /// </summary>
    private static string TeachText(string[] whom, int total) => Say(whom.Length switch
    {
        0 => "TID_MISSION_UPGRADE_X_SPELL_CREATURE",
        1 => "TID_MISSION_UPGRADE_X_SPELL_X_CREATURE",
        2 => "TID_MISSION_UPGRADE_X_SPELL_X_Y_CREATURE",
        _ => "TID_MISSION_UPGRADE_X_SPELL_X_Y_Z_CREATURE",
    }, [Text(total), .. whom]);

    private static string StarText(MissionGoal goal, string element, int total)
    {
        // With "*" there is no rank to name, and the element is not mentioned either.
        if (goal.Level == "*") return Counted("TID_MISSION_NEW_STAR", total);
        var id = total == 1 ? "TID_MISSION_RANK_UP_X_CREATURE_TO_RANK_Y" : "TID_MISSION_RANK_UP_X_CREATURES_TO_RANK_Y";
        return element.Length == 0 ? Say(id, Text(total), goal.Level) : Say(id + "_ELEMENT", Text(total), element, goal.Level);
    }

    private static string EquipText(MissionGoal goal, int total)
    {
        string[] rune = [.. Words(Rarity(goal.Rarity), RuneType(goal.Category))], creature = [.. Words(TranslateElement(goal.Element), Role(goal.Class))];
        if (rune.Length == 0) return "";
        var stat = TranslateMainStats(goal.SubStat);
        if (total == 1 && rune.Length == 1 && creature.Length == 0 && stat.Length == 0) return Say("TID_MISSION_EQUIP_ONE_GLYPH", rune);
        // The letters start again at X for the creature. Total 2 with a rarity, a type and a role
        // gives TID_MISSION_EQUIP_X_Y_GLYPH_X_CREATURE and the values 2, rarity, type, role. A
        // stat's value stands before the creature's words, although _STAT ends the id.
        return Say($"TID_MISSION_EQUIP_{Letters(rune.Length)}GLYPH_{Letters(creature.Length)}CREATURE{(stat.Length > 0 ? "_STAT" : "")}",
            [Text(total), .. rune, .. Words(stat), .. creature]);
    }

    private static string FindText(int total, string type, string rarity)
    {
        var (anyType, anyRarity) = (IsAny(type), IsAny(rarity));
        var words = Words(RuneType(type), Rarity(rarity)).ToArray();
        // A type or rarity that is asked for but unknown leaves no word. If both are asked for and
        // one is unknown, 1 word is fewer than the 2 needed, and the goal gets no text instead of
        // a sentence with a gap.
        if (words.Length < (anyType ? 0 : 1) + (anyRarity ? 0 : 1)) return "";
        return total == 1
            ? Say((anyType, anyRarity) switch
            {
                (true, true) => "TID_MISSION_GET_1_RUNE",
                (false, true) => "TID_MISSION_GET_1_RUNE_OF_TYPE_X",
                (true, false) => "TID_MISSION_GET_1_RUNE_OF_RARITY_X",
                _ => "TID_MISSION_GET_1_RUNE_OF_TYPE_X_AND_RARITY_Y",
            }, words)
            : Say((anyType, anyRarity) switch
            {
                (true, true) => "TID_MISSION_GET_X_RUNE",
                (false, true) => "TID_MISSION_GET_X_RUNE_OF_TYPE_Y",
                (true, false) => "TID_MISSION_GET_X_RUNE_OF_RARITY_Y",
                _ => "TID_MISSION_GET_X_RUNE_OF_TYPE_Y_AND_RARITY_Z",
            }, [Text(total), .. words]);
    }

    /// <summary>
    /// Narrows the place step by step: none, region, region with difficulty, region with level.
    /// Each step puts its ending behind the same id and its values behind the same words.
    /// </summary>
    private static string DropText(MissionGoal goal, int total)
    {
        string[] rune = [.. Words(Rarity(goal.Rarity), Shape(goal.Class), RuneType(goal.Category))];
        var stat = TranslateMainStats(goal.SubStat);
        var (id, words) = ($"TID_MISSION_GET_{Letters(rune.Length)}GLYPH{(stat.Length > 0 ? "_STAT" : "")}", (string[])[Text(total), .. rune, .. Words(stat)]);
        if (IsAny(goal.Region)) return rune.Length == 0 && stat.Length == 0 ? "" : Say(id, words);
        if (Place(goal) is not { Region.Length: > 0 } place) return "";
        if (IsAny(goal.Dungeon)) return Say(id + "_REGION", [.. words, place.Region]);
        if (MissionCount.AddHigherLevels(goal, DefinitionsManager.SharedInstance).Count > 1)
            return Say(id + "_REGION_DIFFICULTY", [.. words, place.Region, place.Difficulty]);
        if (place.Level.Length == 0) return "";
        // Only the ending depends on the rune words; the values stay level, region, difficulty in
        // all three cases. Without a difficulty the last value is empty and the ending does not
        // mention it.
        var end = place.Difficulty.Length == 0 ? "_REGION_LEVEL" : rune.Length == 0 ? "_REGION_DIFFICULTY_LEVEL" : "_REGION_LEVEL_DIFFICULTY";
        return Say(id + end + (goal.HigherDifficulty ? "_HIGHER" : ""), [.. words, place.Level, place.Region, place.Difficulty]);
    }

    private static string RaiseText(MissionGoal goal, int total)
    {
        var rune = Words(Rarity(goal.Rarity), RuneType(goal.Category)).ToArray();
        if (rune.Length == 0)
            return IsAny(goal.Level) ? Counted("TID_MISSION_UPGRADE_A_RUNE_X_TIME", total) : Say("TID_MISSION_UPGRADE_RUNE_LEVEL", Text(total), goal.Level);
        // A level adds _LEVEL and one last value: total 3, a rarity and level 9 give
        // TID_MISSION_UPGRADE_X_RUNE_LEVEL with 3, rarity, 9.
        return Say($"TID_MISSION_UPGRADE_{Letters(rune.Length)}RUNE{(IsAny(goal.Level) ? "" : "_LEVEL")}",
            [Text(total), .. rune, .. IsAny(goal.Level) ? [] : new[] { goal.Level }]);
    }

    private static string SetText(MissionGoal goal, int total)
    {
        var (type, role) = (RuneType(goal.Category), Role(goal.Class));
        if (role.Length == 0)
            return type.Length == 0
                ? total == 1 ? Say("TID_MISSION_COMPLETE_ANY_SET_OF_RUNES") : Say("TID_MISSION_COMPLETE_X_SETS_OF_RUNES", Text(total))
                : Say("TID_MISSION_COMPLETE_SET_X_OF_RUNES", type);
        return type.Length == 0
            ? Say("TID_MISSION_COMPLETE_SET_X_CREATURE", Text(total), role)
            : Say("TID_MISSION_COMPLETE_SET_X_Y_CREATURE", Text(total), type, role);
    }

    private static string SellText(MissionGoal goal, int total)
    {
        var (type, rarity) = (RuneType(goal.Category), Rarity(goal.Rarity));
        // Rarity is tested first because its id also takes the type; after the type it would go
        // unnamed when both are set.
        if (rarity.Length > 0) return Say("TID_MISSION_SELL_X_Y_Z_RUNES", Text(total), rarity, type);
        if (type.Length > 0) return Say("TID_MISSION_SELL_X_Y_RUNES", Text(total), type);
        return total == 1 ? Say("TID_MISSION_SELL_ONE_RUNE") : Say("TID_MISSION_SELL_X_RUNES", Text(total));
    }

    /// <summary>Creatures that wear enough of some kind.</summary>
    private static string WearText(MissionGoal goal, int total)
    {
        // Class holds either a shape or this word. With this word no shape is named, and the id
        // ends in _EACH_SHAPE and never has ANY_. The role is therefore read from Item, unlike in
        // EquipText and SetText.
        var each = goal.Class == "oneOfEach";
        var rune = Words(Rarity(goal.Rarity), each ? "" : Shape(MissionCount.ShapeSku(goal.Class)), RuneType(goal.Category)).ToArray();
        var (role, stat, level) = (Role(goal.Item), TranslateMainStats(goal.SubStat), IsAny(goal.Level) ? "" : goal.Level);
        var id = $"TID_HAVE_CREATURES_{(rune.Length == 0 && !each ? "ANY_" : Letters(rune.Length))}GLYPH"
            + (role.Length > 0 ? "_ROLE" : "") + (level.Length > 0 ? "_LEVEL" : "") + (stat.Length > 0 ? "_STAT" : "") + (each ? "_EACH_SHAPE" : "");
        // Total 2, a role, NumGlyphs 3 and level 6 without rune words give
        // TID_HAVE_CREATURES_ANY_GLYPH_ROLE_LEVEL with 2, role, 3, 6.
        return Say(id, [Text(total), .. Words(role), Text(goal.NumGlyphs), .. rune, .. Words(level, stat)]);
    }

    /// <summary>
    /// Keeps the order and drops what is empty, so that the count of the rest can choose an id. A
    /// null word would throw.
    /// </summary>
    private static IEnumerable<string> Words(params string[] words) => words.Where(static word => word.Length > 0);
    private static string Rarity(string sku) => RuneManager.Instance.getRarity(sku) is { } rarity ? Say(rarity.Name) : "";
    private static string RuneType(string sku) => RuneManager.Instance.getType(sku) is { } type ? Say(type.Name) : "";
    private static string Shape(string sku) => RuneManager.Instance.getShape(sku) is { } shape ? Say(shape.NameTID) : "";

    /// <summary>
    /// Splits the list at semicolons and joins the names with commas. A stat that is not found
    /// keeps its raw name.
    /// </summary>
    private static string TranslateMainStats(string list) => IsAny(list) ? "" : string.Join(", ", list.Split(';').Select(static stat =>
    {
        var name = StatsManager.Instance.getRuneStatByName(stat) is { } shown ? Say(shown.TID) : stat;
        // The sign is added only if the stat has one and its name lacks it, so it does not appear
        // twice.
        return stat.Contains('%') && !name.Contains('%') ? name + Say("TID_PERCENT") : name;
    }));
}
