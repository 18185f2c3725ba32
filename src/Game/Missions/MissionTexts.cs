/*
 * Turns a mission goal and its total into one translated sentence. Of picks an arm by the goal's
 * type, sometimes also by another field, and either names a translation id itself or hands the
 * goal to a method for that kind. Those methods turn skus and names into words with the small
 * helpers at the end, and choose an id by what the goal leaves open and by whether the total is 1.
 * An empty string runs through all of this as the mark for something unset or unknown. Nothing is
 * kept between calls.
 */
using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

/// <summary>Says in words what a mission asks for. A goal for which there are no words has an empty text.</summary>
internal static partial class MissionTexts
{
    /// <summary>
    /// Arms are tried from the top, so one with a condition must stand above the bare one of its
    /// type: "reachLevel" for "avatar" comes before the general "reachLevel". Evolving and spell
    /// goals pass their words through Words first, because EvolveText and TeachText go by the
    /// number of words. For "get" with a named rune only the rune's type is said, and an empty
    /// rarity tells FindText that any will do.
    /// </summary>
    public static string Of(MissionGoal goal, int total) => goal.Type switch
    {
        "rename" => Say("TID_MISSION_RENAME"),
        "selectHouse" => Say("TID_MISSION_SELECT_HOUSE"),
        "joinGuild" => Say("TID_MISSION_JOIN_GUILD"),
        "dailyConnection" => Say("TID_MISSION_LOGIN_DAILY", Text(total)),
        "dailyConnectionInEvent" => Say("TID_MISSION_LOGIN_DAILY_EVENTS", Text(total)),
        "completeAllDaily" => Say("TID_MISSION_COMPLETE_ALL_MISSIONS"),
        "completeAllInEvent" => Say("TID_MISSION_COMPLETE_ALL_EVENT_MISSIONS"),
        "completeAllDailyXTimes" when total == 1 => Say("TID_MISSION_COMPLETE_ALL_MISSIONS_ONE_TIME"),
        "completeAllDailyXTimes" => Say("TID_MISSION_COMPLETE_ALL_MISSIONS_X_TIMES", Text(total)),
        "reachLevel" when goal.Category == "avatar" => Say("TID_MISSION_REACH_AVATAR_LEVEL_X", Text(total)),
        "reachLevel" when goal.Category == "rune" => Say("TID_MISSION_REACH_RUNE_LEVEL_X", Text(total)),
        "reachLevel" => Say("TID_MISSION_REACH_TOE_LEVEL_X", Text(total)),
        "upgrade" when goal.Category == "allSpells" => Counted("TID_MISSION_UPGRADE_ALL_THE_SPELLS_OF_X_CREATURE", total),
        "upgrade" when goal.Category == "spell" => Counted("TID_MISSION_UPGRADE_AN_SPELL_X_TIME", total),
        "upgrade" => Counted("TID_MISSION_UPGRADE_A_RUNE_X_TIME", total),

        "win" or "fight" => BattleText(goal, total),
        "winWithXCreatures" => TeamText(goal, total),
        "winStreak" => StreakText(goal, total),
        "killCreature" => goal.Category == "pvp" ? ArenaKillText(goal, total) : KillText(goal, total),
        "killCreatureDungeon" => At("TID_MISSION_KILL_CREATURE_DUNGEON", goal, [Text(total), CreatureTypes(goal, total)], anywhere: true),
        "reachDungeon" when goal.Location == "specialDungeon" => Say("TID_MISSION_REACH_SPECIAL_DUNGEON_X", goal.Level, Region(goal.Region)),
        "reachDungeon" => Say("TID_MISSION_REACH_DUNGEON_X", goal.Level, Region(goal.Region)),
        "completeRegion" => Say("TID_MISSION_COMPLETE_X_REGION_DIFFICULTY_Y", Region(goal.Region),
            Say(goal.Difficulty switch { "easy" => "TID_EASY", "medium" => "TID_NORMAL", _ => "TID_HARD" })),

        "summonCreature" => SummonText(goal, total),
        "summonCreatureBySku" => StoneText(goal, total),
        "obtainCreature" => ObtainText(TranslateElement(goal.Category), total),
        "obtainCreatureDungeon" => CreatureManager.Instance.get(goal.Item) is { } creature
            ? At("TID_MISSION_OBTAIN_CREATURE", goal, [Text(total), CreatureData.getElementName(creature.Element), Say(creature.NameTID)])
            : "",
        "evolveCreature" => EvolveText([.. Words(TranslateElement(goal.Category), Role(goal.Class), House(goal.House))], total),
        "rankUpCreature" => StarText(goal, TranslateElement(goal.Category), total),
        "rankUpCreatureDistinctElement" when total == 1 => Say("TID_MISSION_RANK_UP_X_CREATURE_OF_ALL_ELEMENTS_TO_RANK_Y", Text(total), goal.Level),
        "rankUpCreatureDistinctElement" => Say("TID_MISSION_RANK_UP_X_CREATURES_OF_ALL_ELEMENTS_TO_RANK_Y", Text(total), goal.Level),
        "reachCreatureLevel" when IsAny(goal.Level) => "",
        "reachCreatureLevel" when IsAny(goal.Rank) => Say("TID_MISSION_REACH_CREATURE_LEVEL_X_CREATURES", goal.Level, Text(total)),
        "reachCreatureLevel" => Say("TID_MISSION_REACH_CREATURE_LEVEL_X_Y_CREATURES", goal.Level, Text(total), goal.Rank),
        "upgradeCreatureSpell" => TeachText([.. Words(TranslateElement(goal.Element), Role(goal.Class), House(goal.House))], total),
        "useItemInSameCreature" => Enum.TryParse<PotionsManager.eSize>("E_" + goal.Class, ignoreCase: true, out var cup)
            ? Say("TID_MISSION_USE_X_POTION_SAME_CREATURE", Text(total), Say(PotionsManager.getFullTIDForSize(cup, total != 1)))
            : Say("TID_MISSION_USE_POTION_SAME_CREATURE", Text(total)),

        "equipRune" => EquipText(goal, total),
        "obtainRune" => FindText(total, goal.Category, goal.Class),
        "get" => goal.Item == "*" ? FindText(total, "", "") : RuneManager.Instance.getRune(goal.Item) is { } rune ? FindText(total, rune.TypeSku, "") : "",
        "obtainRuneDungeon" => DropText(goal, total),
        "upgradeRune" => RaiseText(goal, total),
        "completeRuneSet" => SetText(goal, total),
        "sellGlyph" => SellText(goal, total),
        "creaturesGlyphs" => WearText(goal, total),

        "obtainCurrency" or "obtainCurrencyDungeon" => EarnText(goal, total),
        "spendCurrency" => SpendText(goal.Category, total),
        "spendCurrencyDungeon" => SpendInBattleText(goal, total),
        "purchaseShop" or "purchaseMagicalShop" or "purchaseMagicalShopCounter" => BuyText(goal, total),
        "useItem" => UseText(goal, total),
        "useGatcha" => OpenText(goal, total),
        _ => "",
    };

    /// <summary>
    /// The values go on in the order given, and they are strings, so numbers pass through Text
    /// first.
    /// </summary>
    private static string Say(string id, params ReadOnlySpan<string> values) => TranslationsManager.Instance.get(id, values);

    /// <summary>For one, and with an S behind the id for more.</summary>
    private static string Counted(string id, int total) => Say(total == 1 ? id : id + "S", Text(total));

    /// <summary>Ids tell by letters how many words follow the total: "X_", "X_Y_" or "X_Y_Z_".</summary>
    private static string Letters(int words) => string.Concat("XYZ".Take(words).Select(static letter => letter + "_"));

    private static string EarnText(MissionGoal goal, int total)
    {
        // The good is looked up before the goal's type is tested, so an unknown currency leaves a
        // dungeon goal without text as well.
        if (Good(goal.Category, total) is not { Length: > 0 } good) return "";
        if (goal.Type == "obtainCurrencyDungeon") return At("TID_MISSION_OBTAIN_CURRENCY_DUNGEON", goal, [Text(total), good]);
        // The id for one has the 1 in it and takes the good as its only value.
        return total == 1 ? Say("TID_MISSION_OBTAIN_1_X", good) : Say("TID_MISSION_OBTAIN_X_OF_Y", Text(total), good);
    }

    /// <summary>
    /// The switch gives the end of the id, and the pattern behind it tests that there is one, so a
    /// currency that is not listed gets no text. "hc" with total 1 becomes
    /// TID_MISSION_SPEND_CURRENCY_ONE_HC, "smallKey" with 5 becomes
    /// TID_MISSION_SPEND_CURRENCY_X_SMALL_KEY. A new currency needs an arm here and translations
    /// for both forms.
    /// </summary>
    private static string SpendText(string currency, int total) => currency switch
    {
        "hc" => "HC",
        "sc" => "SC",
        "instantTicket" => "INSTANT_TICKETS",
        "reputationPoint" => "REPUTATION_POINT",
        "smallKey" => "SMALL_KEY",
        "mediumKey" => "MEDIUM_KEY",
        "bigKey" => "BIG_KEY",
        "darkKey" => "DARK_KEY",
        _ => "",
    } is { Length: > 0 } name ? Say((total == 1 ? "TID_MISSION_SPEND_CURRENCY_ONE_" : "TID_MISSION_SPEND_CURRENCY_X_") + name, Text(total)) : "";

    /// <summary>
    /// An item of the shop is named by the title in its definition, one of the magical shop by the
    /// text of a reward. In both cases a named item that cannot be found gives no text.
    /// </summary>
    private static string BuyText(MissionGoal goal, int total)
    {
        if (goal.Type == "purchaseShop")
            return IsAny(goal.Item) ? Say("TID_MISSION_BUY_SHOP_ITEM", Text(total))
                : DefinitionsManager.SharedInstance.GetDefinition(goal.Item) is { } item
                    ? Say("TID_MISSION_BUY_SHOP_X_ITEM", Text(total), Say(item.Get("tidTitle")))
                    : "";
        // The counter type ignores Item even if it is set. Below this line only a magical shop
        // goal with a named item is left.
        if (goal.Type == "purchaseMagicalShopCounter" || IsAny(goal.Item)) return Counted("TID_MISSION_BUY_MAGICAL_ITEM", total);
        return Good(goal.Item, total) is { Length: > 0 } ware ? Say("TID_MISSION_BUY_MAGICAL_X_ITEM", Text(total), ware) : "";
    }

    /// <summary>
    /// The lottery arms stand first and end in one for any Class, so a lottery goal cannot reach
    /// the potion arms; any other Category is read as a potion. Each id needs a second translation
    /// with an S: ("lottery", "paid") with total 3 asks for TID_MISSION_PLAY_PAID_LOTTERY_X_TIMES.
    /// </summary>
    private static string UseText(MissionGoal goal, int total) => Counted((goal.Category, goal.Class) switch
    {
        ("lottery", "free") => "TID_MISSION_PLAY_FREE_LOTTERY_X_TIME",
        ("lottery", "paid") => "TID_MISSION_PLAY_PAID_LOTTERY_X_TIME",
        ("lottery", _) => "TID_MISSION_PLAY_LOTTERY_X_TIME",
        (_, "big") => "TID_MISSION_USE_X_BIG_POTION",
        (_, "medium") => "TID_MISSION_USE_X_MEDIUM_POTION",
        (_, "small") => "TID_MISSION_USE_X_SMALL_POTION",
        _ => "TID_MISSION_USE_X_POTION",
    }, total);

    private static string OpenText(MissionGoal goal, int total)
    {
        // Any other Category stands for all kinds, and Item is not looked at then.
        if (goal.Category is not ("chest" or "stone")) return Counted("TID_MISSION_USE_ANY_GATCHA_X_TIME", total);
        if (IsAny(goal.Item)) return Counted(goal.Category == "chest" ? "TID_MISSION_USE_CHEST_GATCHA_X_TIME" : "TID_MISSION_USE_STONE_GATCHA_X_TIME", total);
        // SummonGood already picks the name's form by the total, so one id serves all counts.
        return SummonGood(goal.Item, total) is { Length: > 0 } name ? Say("TID_MISSION_USE_GATCHA_ITEM", Text(total), name) : "";
    }

    /// <summary>
    /// Both spellings leave a field open. Null is neither and counts as a named value.
    /// </summary>
    private static bool IsAny(string word) => word is "" or "*";
    private static string Text(int number) => UIUtils.formatWhole(number);
    /// <summary>
    /// The reward is made only to read its text. If none can be made, the empty string tells the
    /// caller to give no text.
    /// </summary>
    private static string Good(string name, int amount) => TSingleReward.createReward(name, amount) is { } good ? good.translatedText() : "";
    /// <summary>
    /// An open field skips the lookup and gives the empty string, which Words drops and the
    /// callers' length tests look for.
    /// </summary>
    private static string TranslateElement(string word) => IsAny(word) ? "" : CreatureData.getElementName(word);
    private static string Role(string word) => IsAny(word) ? "" : CreatureData.getClassName(word);
    /// <summary>
    /// Has no test for an open field: a sku for which no house is found gives the empty string.
    /// </summary>
    private static string House(string sku) => MagicHouseManager.Instance.getMagicHouse(sku) is { } house ? Say(house.TID) : "";
}
