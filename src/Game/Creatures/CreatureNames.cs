/*
 * Translates between enum values, names, list positions and text ids by position in four fixed
 * arrays, so the order of the entries is the mapping itself. Searches by name give -1 or unknown
 * on a miss, and lookups by an index outside the array give "". Text ids are then handed to
 * TranslationsManager for the words to show.
 */
using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Creatures;

/// <summary>The fixed names of stats, elements and classes, with their texts and places in filters.</summary>
public static class CreatureNames
{
    /// <summary>
    /// GetNames sorts by value and the last name is dropped, so that one is read as unknown.
    /// Positions are cast to and from eStatType, which only works while the enum counts up from 0
    /// without gaps.
    /// </summary>
    private static readonly string[] Stats = [.. Enum.GetNames<eStatType>().SkipLast(1)];
    private static readonly string[] Elements = ["fire", "water", "air", "earth", "light", "dark"];
    private static readonly string[] Classes = ["attacker", "defender", "support", "saboteur"];
    /// <summary>
    /// Runs parallel to Classes. "support" pairs with an id ending in SUPPORTER, so these can't be
    /// built from the name as the element ids are.
    /// </summary>
    private static readonly string[] ClassTIDs = ["TID_CLASS_ATTACKER", "TID_CLASS_DEFENDER", "TID_CLASS_SUPPORTER", "TID_CLASS_SABOTEUR"];

    extension(CreatureData creature)
    {
        /// <summary>The school of magic to which the creature belongs.</summary>
        public MagicHouseManager.TMagicHouse? House => MagicHouseManager.Instance.getMagicHouse(creature.MagicHouseSku);
    }

    extension(CreatureData)
    {
        public static eStatType strToStatType(string? type) => Array.IndexOf(Stats, type) is >= 0 and var index ? (eStatType)index : eStatType.unknown;
        public static string enumToStrType(eStatType type) => Stats.ElementAtOrDefault((int)type) ?? "";

        public static int getElementIdxFromName(string name) => Array.IndexOf(Elements, name);
        public static string getElementNameFromInt(int index) => Elements.ElementAtOrDefault(index) ?? "";
        public static string getTIDElementName(string element) => Elements.Contains(element) ? "TID_ELEMENT_" + element.ToUpperInvariant() : "";
        public static string getElementName(string element) => TranslationsManager.Instance.get(getTIDElementName(element));
        public static string getElementNameCreature(string element) => TranslationsManager.Instance.get(getTIDElementName(element) + "_CREATURE");

        public static int getClassIdxFromName(string name) => Array.IndexOf(Classes, name);
        public static string getClassNameFromInt(int index) => Classes.ElementAtOrDefault(index) ?? "";
        // An unknown class has index -1, which ElementAtOrDefault turns into null and so into "".
        public static string getTIDClassName(string name) => ClassTIDs.ElementAtOrDefault(getClassIdxFromName(name)) ?? "";
        public static string getClassName(string name) => TranslationsManager.Instance.get(getTIDClassName(name));
    }
}
