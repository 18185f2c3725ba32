using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

/// <summary>Says in words what a mission asks for. A goal for which there are no words has an empty text.</summary>
internal static partial class MissionTexts
{
    private static TranslationsManager Texts => TranslationsManager.Instance;

    public static string Of(MissionGoal goal, int total) => goal.Type switch
    {
        "rename" => Say("RENAME"),
        "selectHouse" => Say("SELECT_HOUSE"),
        "joinGuild" => Say("JOIN_GUILD"),
        "dailyConnection" => Say("LOGIN_DAILY", Text(total)),
        "dailyConnectionInEvent" => Say("LOGIN_DAILY_EVENTS", Text(total)),
        "completeAllDaily" => Say("COMPLETE_ALL_MISSIONS"),
        "completeAllInEvent" => Say("COMPLETE_ALL_EVENT_MISSIONS"),
        "completeAllDailyXTimes" => total == 1 ? Say("COMPLETE_ALL_MISSIONS_ONE_TIME") : Say("COMPLETE_ALL_MISSIONS_X_TIMES", Text(total)),
        "reachLevel" => Say($"REACH_{goal.Category.ToUpperInvariant()}_LEVEL_X", Text(total)),
        "upgrade" => goal.Category == "allSpells"
            ? Say("UPGRADE_ALL_THE_SPELLS_OF_X_CREATURE" + (total == 1 ? "" : "S"), Text(total))
            : Say($"UPGRADE_A{(goal.Category == "spell" ? "N_SPELL" : "_RUNE")}_X_{Times(total)}", Text(total)),

        "win" or "fight" => BattleText(goal, total),
        "winWithXCreatures" => TeamText(goal, total),
        "winStreak" => StreakText(goal, total),
        "killCreature" => goal.Category == "pvp" ? ArenaKillText(goal, total) : KillText(goal, total),
        "killCreatureDungeon" => At("KILL_CREATURE_DUNGEON", goal, [Text(total), CreatureTypes(goal, total)], anywhere: true),
        "reachDungeon" => Say(goal.Location == "specialDungeon" ? "REACH_SPECIAL_DUNGEON_X" : "REACH_DUNGEON_X", goal.Level, Region(goal.Region)),
        "completeRegion" => Say("COMPLETE_X_REGION_DIFFICULTY_Y", Region(goal.Region),
            Texts.get(goal.Difficulty == "medium" ? "TID_NORMAL" : "TID_" + goal.Difficulty.ToUpperInvariant())),

        "summonCreature" => SummonText(goal, total),
        "summonCreatureBySku" => StoneText(goal, total),
        "obtainCreature" => Say($"OBTAIN_X_CREATURE{(total == 1 ? "" : "S")}_OF_{(IsAny(goal.Category) ? "ANY_TYPE" : "TYPE_Y")}",
            Text(total), Element(goal.Category)),
        "obtainCreatureDungeon" => CreatureManager.Instance.get(goal.Item) is { } creature
            ? At("OBTAIN_CREATURE", goal, [Text(total), CreatureData.getElementName(creature.Element), Texts.get(creature.NameTID)]) : "",
        "evolveCreature" => total == 1 && IsAny(goal.Category) && IsAny(goal.Class) && IsAny(goal.House)
            ? Say("EVOLVE_A_CREATURE")
            : Named("EVOLVE_", "CREATURES", Text(total), Element(goal.Category), Role(goal.Class), House(goal.House)),
        "rankUpCreature" when goal.Level == "*" => Say(total == 1 ? "NEW_STAR" : "NEW_STARS", Text(total)),
        "rankUpCreature" => Say($"RANK_UP_X_CREATURE{(total == 1 ? "" : "S")}_TO_RANK_Y" + (IsAny(goal.Category) ? "" : "_ELEMENT"),
            IsAny(goal.Category) ? [Text(total), goal.Level] : [Text(total), Element(goal.Category), goal.Level]),
        "rankUpCreatureDistinctElement" => Say($"RANK_UP_X_CREATURE{(total == 1 ? "" : "S")}_OF_ALL_ELEMENTS_TO_RANK_Y", Text(total), goal.Level),
        "reachCreatureLevel" => IsAny(goal.Level)
            ? ""
            : Say($"REACH_CREATURE_LEVEL_X_{(IsAny(goal.Rank) ? "" : "Y_")}CREATURES", goal.Level, Text(total), goal.Rank),
        "upgradeCreatureSpell" => Named("UPGRADE_X_SPELL_", "CREATURE", Text(total), Element(goal.Element), Role(goal.Class), House(goal.House)),
        "useItemInSameCreature" => Enum.TryParse<PotionsManager.eSize>("E_" + goal.Class, ignoreCase: true, out var cup)
            ? Say("USE_X_POTION_SAME_CREATURE", Text(total), Texts.get(PotionsManager.getFullTIDForSize(cup, total != 1)))
            : Say("USE_POTION_SAME_CREATURE", Text(total)),

        "equipRune" => EquipText(goal, total),
        "obtainRune" => FindText(total, goal.Category, goal.Class),
        "get" => goal.Item == "*" ? FindText(total, "", "") : RuneManager.Instance.getRune(goal.Item) is { } rune ? FindText(total, rune.TypeSku, "") : "",
        "obtainRuneDungeon" => DropText(goal, total),
        "upgradeRune" => RaiseText(goal, total),
        "completeRuneSet" => SetText(goal, total),
        "sellGlyph" => SellText(goal, total),
        "creaturesGlyphs" => WearText(goal, total),

        "obtainCurrency" => TSingleReward.createReward(goal.Category, total) is { } good
            ? total == 1 ? Say("OBTAIN_1_X", good.translatedText()) : Say("OBTAIN_X_OF_Y", Text(total), good.translatedText())
            : "",
        "obtainCurrencyDungeon" => Good(goal.Category, total) is { Length: > 0 } loot ? At("OBTAIN_CURRENCY_DUNGEON", goal, [Text(total), loot]) : "",
        "spendCurrency" => SpendText(goal.Category, total),
        "spendCurrencyDungeon" => SpendInBattleText(goal, total),
        "purchaseShop" => IsAny(goal.Item) ? Say("BUY_SHOP_ITEM", Text(total))
            : DefinitionsManager.SharedInstance.GetDefinition(goal.Item) is { } item ? Say("BUY_SHOP_X_ITEM", Text(total), Texts.get(item.Get("tidTitle")))
            : "",
        "purchaseMagicalShopCounter" => ShelfText(total),
        "purchaseMagicalShop" => IsAny(goal.Item) ? ShelfText(total)
            : Good(goal.Item, total) is { Length: > 0 } ware ? Say("BUY_MAGICAL_X_ITEM", Text(total), ware)
            : "",

        "useItem" => goal.Category == "lottery"
            ? Say($"PLAY_{(goal.Class is "free" or "paid" ? goal.Class.ToUpperInvariant() + "_" : "")}LOTTERY_X_{Times(total)}", Text(total))
            : Say($"USE_X_{(goal.Class is "big" or "medium" or "small" ? goal.Class.ToUpperInvariant() + "_" : "")}POTION{(total == 1 ? "" : "S")}",
                Text(total)),
        "useGatcha" => OpenText(goal, total),
        _ => "",
    };

    private static string ShelfText(int total) => total == 1 ? Say("BUY_MAGICAL_ITEM") : Say("BUY_MAGICAL_ITEMS", Text(total));

    private static string Say(string id, params ReadOnlySpan<string> values) => Texts.get("TID_MISSION_" + id, values);

    /// <summary>Ids tell by letters how many words follow the total: "X_", "X_Y_" or "X_Y_Z_".</summary>
    private static string Letters(int words) => string.Concat("XYZ".Take(words).Select(static letter => letter + "_"));

    private static string SpendText(string currency, int total) => currency switch
    {
        "instantTicket" => "INSTANT_TICKETS",
        "reputationPoint" => "REPUTATION_POINT",
        "smallKey" or "mediumKey" or "bigKey" or "darkKey" => currency[..^3].ToUpperInvariant() + "_KEY",
        "hc" or "sc" => currency.ToUpperInvariant(),
        _ => "",
    } is { Length: > 0 } name ? Say($"SPEND_CURRENCY_{(total == 1 ? "ONE" : "X")}_{name}", Text(total)) : "";

    private static string OpenText(MissionGoal goal, int total)
    {
        if (goal.Category is not ("chest" or "stone")) return Say("USE_ANY_GATCHA_X_" + Times(total), Text(total));
        if (IsAny(goal.Item)) return Say($"USE_{goal.Category.ToUpperInvariant()}_GATCHA_X_{Times(total)}", Text(total));
        return SummonGood(goal.Item, total) is { Length: > 0 } name ? Say("USE_GATCHA_ITEM", Text(total), name) : "";
    }

    private static string Times(int total) => total == 1 ? "TIME" : "TIMES";
    private static bool IsAny(string word) => word is "" or "*";
    private static string Text(int number) => UIUtils.formatWhole(number);
    private static string Good(string name, int amount) => TSingleReward.createReward(name, amount) is { } good ? good.translatedText() : "";
    private static string Element(string word) => IsAny(word) ? "" : CreatureData.getElementName(word);
    private static string Role(string word) => IsAny(word) ? "" : CreatureData.getClassName(word);
    private static string House(string sku) => MagicHouseManager.Instance.getMagicHouse(sku) is { } house ? Texts.get(house.TID) : "";
}
