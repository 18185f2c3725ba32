using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

internal static partial class MissionTexts
{
    private static string SummonText(MissionGoal goal, int total)
    {
        var (element, creatures) = (Element(goal.Category), total == 1 ? "CREATURE" : "CREATURES");
        if (goal.Level.Length == 0)
            return element.Length > 0 ? Say($"SUMMON_X_{creatures}_OF_TYPE_Y", Text(total), element) : Say($"SUMMON_X_{creatures}_OF_ANY_TYPE", Text(total));
        var id = $"SUMMON_{(total == 1 ? "1" : "X")}_{creatures}_OF_TYPE_Y_RANK";
        if (element.Length == 0) return Say(id, goal.Level, Text(total));
        return total == 1 ? Say(id + "_Z_ELEMENT", element, goal.Level) : Say(id + "_Z_ELEMENT", Text(total), element, goal.Level);
    }

    private static string StoneText(MissionGoal goal, int total)
    {
        var (creature, stone, words) = (CreatureManager.Instance.get(goal.Item),
            IsAny(goal.Category) ? "" : SummonGood(goal.Category, total), new List<string>());
        if (total != 1) words.Add(Text(total));
        if (creature is not null)
        {
            var type = CreatureManager.Instance.getCreatureType(creature.CreatureType);
            words.Add(Texts.get(type is null ? creature.NameTID : total == 1 ? type.GroupTIDSingular : type.GroupTIDPlural));
            words.Add(CreatureData.getElementName(creature.Element));
        }
        if (!IsAny(goal.Category)) words.Add(stone);
        var kind = creature is null ? "" : IsAny(goal.Category) ? "_1_ELEMENT" : "_UNIQUE";
        return Say($"SUMMON_{(total == 1 ? "1" : "X")}_CREATURE{kind}_USING_{(IsAny(goal.Category) ? "ANY" : "Y")}_STONE", [.. words]);
    }

    /// <summary>The name of a stone, a trunk, a card or a guest's stone.</summary>
    private static string SummonGood(string sku, int total)
    {
        var (goods, plural) = (GatchaManager.Instance, total == 1 ? "" : "_PLURAL");
        if (goods.getChest(sku) is { } chest) return Texts.get(new ChestGood(chest.ChestType).NameTID + plural);
        if (goods.getStone(sku) is { } stone) return Texts.get(new StoneGood(stone.StoneType).NameTID + plural);
        if (goods.getJoker(sku) is { } joker) return Texts.get(new JokerGood(joker.JokerType).NameTID);
        return ExclusiveStonesManager.Instance.get(sku) is { } guest ? Texts.get(guest.TitleIds[total == 1 ? 0 : 1]) : "";
    }

    /// <summary>Names of the conditions that there are, behind the total.</summary>
    private static string Named(string stem, string end, string total, params ReadOnlySpan<string> conditions)
    {
        List<string> words = [];
        foreach (var word in conditions)
            if (word.Length > 0) words.Add(word);
        // Evolving has one id out of the row.
        return Say(stem + (stem == "EVOLVE_" && words.Count == 1 ? "X_CREATURES_2" : Letters(words.Count) + end), [total, .. words]);
    }

    private static string EquipText(MissionGoal goal, int total)
    {
        string[] rune = [.. Words(Rarity(goal.Rarity), RuneType(goal.Category))], creature = [.. Words(Element(goal.Element), Role(goal.Class))];
        var stat = Stats(goal.SubStat);
        if (total == 1 && rune.Length == 1 && creature.Length == 0 && stat.Length == 0) return Say("EQUIP_ONE_GLYPH", rune);
        return Say($"EQUIP_{Letters(rune.Length)}GLYPH_{Letters(creature.Length)}CREATURE{(stat.Length > 0 ? "_STAT" : "")}",
            [Text(total), .. rune, .. Words(stat), .. creature]);
    }

    private static string FindText(int total, string type, string rarity)
    {
        var words = Words(RuneType(type), Rarity(rarity)).ToArray();
        if (words.Length < (IsAny(type) ? 0 : 1) + (IsAny(rarity) ? 0 : 1)) return "";
        var letters = total == 1 ? "XY" : "YZ";
        var of = (IsAny(type), IsAny(rarity)) switch
        {
            (true, true) => "",
            (false, true) => "_OF_TYPE_" + letters[0],
            (true, false) => "_OF_RARITY_" + letters[0],
            _ => $"_OF_TYPE_{letters[0]}_AND_RARITY_{letters[1]}",
        };
        return total == 1 ? Say($"GET_1_RUNE{of}", words) : Say($"GET_X_RUNE{of}", [Text(total), .. words]);
    }

    private static string DropText(MissionGoal goal, int total)
    {
        string[] rune = [.. Words(Rarity(goal.Rarity), Shape(goal.Class), RuneType(goal.Category))];
        var stat = Stats(goal.SubStat);
        var (id, words) = ($"GET_{Letters(rune.Length)}GLYPH{(stat.Length > 0 ? "_STAT" : "")}", (string[])[Text(total), .. rune, .. Words(stat)]);
        if (IsAny(goal.Region)) return rune.Length == 0 && stat.Length == 0 ? "" : Say(id, words);
        if (Place(goal) is not { Region.Length: > 0 } place) return "";
        if (IsAny(goal.Dungeon)) return Say(id + "_REGION", [.. words, place.Region]);
        if (MissionCount.LevelsOf(goal, DefinitionsManager.SharedInstance).Count > 1)
            return Say(id + "_REGION_DIFFICULTY", [.. words, place.Region, place.Difficulty]);
        if (place.Level.Length == 0) return "";
        var end = place.Difficulty.Length == 0 ? "_REGION_LEVEL" : rune.Length == 0 ? "_REGION_DIFFICULTY_LEVEL" : "_REGION_LEVEL_DIFFICULTY";
        return Say(id + end + (goal.HigherDifficulty ? "_HIGHER" : ""), [.. words, place.Level, place.Region, place.Difficulty]);
    }

    private static string RaiseText(MissionGoal goal, int total)
    {
        var rune = Words(Rarity(goal.Rarity), RuneType(goal.Category)).ToArray();
        if (rune.Length == 0)
            return IsAny(goal.Level) ? Say("UPGRADE_A_RUNE_X_" + Times(total), Text(total)) : Say("UPGRADE_RUNE_LEVEL", Text(total), goal.Level);
        return Say($"UPGRADE_{Letters(rune.Length)}RUNE{(IsAny(goal.Level) ? "" : "_LEVEL")}",
            [Text(total), .. rune, .. IsAny(goal.Level) ? [] : new[] { goal.Level }]);
    }

    private static string SetText(MissionGoal goal, int total)
    {
        var (type, role) = (RuneType(goal.Category), Role(goal.Class));
        if (role.Length == 0)
            return type.Length == 0
                ? total == 1 ? Say("COMPLETE_ANY_SET_OF_RUNES") : Say("COMPLETE_X_SETS_OF_RUNES", Text(total))
                : Say("COMPLETE_SET_X_OF_RUNES", type);
        return type.Length == 0 ? Say("COMPLETE_SET_X_CREATURE", Text(total), role) : Say("COMPLETE_SET_X_Y_CREATURE", Text(total), type, role);
    }

    private static string SellText(MissionGoal goal, int total)
    {
        var (type, rarity) = (RuneType(goal.Category), Rarity(goal.Rarity));
        if (rarity.Length > 0) return Say("SELL_X_Y_Z_RUNES", Text(total), rarity, type);
        return type.Length > 0 ? Say("SELL_X_Y_RUNES", Text(total), type) : total == 1 ? Say("SELL_ONE_RUNE") : Say("SELL_X_RUNES", Text(total));
    }

    /// <summary>Creatures that wear enough of some kind.</summary>
    private static string WearText(MissionGoal goal, int total)
    {
        var each = goal.Class == "oneOfEach";
        var rune = Words(Rarity(goal.Rarity), each ? "" : Shape(MissionCount.ShapeSku(goal.Class)), RuneType(goal.Category)).ToArray();
        var (role, stat, level) = (Role(goal.Item), Stats(goal.SubStat), IsAny(goal.Level) ? "" : goal.Level);
        var id = $"TID_HAVE_CREATURES_{(rune.Length == 0 && !each ? "ANY_" : Letters(rune.Length))}GLYPH"
            + (role.Length > 0 ? "_ROLE" : "") + (level.Length > 0 ? "_LEVEL" : "") + (stat.Length > 0 ? "_STAT" : "") + (each ? "_EACH_SHAPE" : "");
        return Texts.get(id, [Text(total), .. Words(role), Text(goal.NumGlyphs), .. rune, .. Words(level, stat)]);
    }

    private static IEnumerable<string> Words(params string[] words) => words.Where(static word => word.Length > 0);
    private static string Rarity(string sku) => RuneManager.Instance.getRarity(sku) is { } rarity ? Texts.get(rarity.Name) : "";
    private static string RuneType(string sku) => RuneManager.Instance.getType(sku) is { } type ? Texts.get(type.Name) : "";
    private static string Shape(string sku) => RuneManager.Instance.getShape(sku) is { } shape ? Texts.get(shape.NameTID) : "";

    private static string Stats(string list) => IsAny(list) ? "" : string.Join(", ", list.Split(';').Select(static stat =>
    {
        var name = StatsManager.Instance.getRuneStatByName(stat) is { } shown ? Texts.get(shown.TID) : stat;
        return stat.Contains('%') && !name.Contains('%') ? name + Texts.get("TID_PERCENT") : name;
    }));
}
