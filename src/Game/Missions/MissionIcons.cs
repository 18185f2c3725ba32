using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

/// <summary>A picture for each kind of thing that missions ask for.</summary>
internal static class MissionIcons
{
    public static Sprite? Of(MissionGoal goal) => World.Current.Assets.Load<Sprite>("UI/Art/Icons/" + NameOf(goal));

    private static string NameOf(MissionGoal goal) => goal.Type switch
    {
        _ when goal.Category == "pvp" => "Drum",
        "win" or "fight" or "winWithXCreatures" or "winStreak" => "Battle",
        "killCreature" or "killCreatureDungeon" => "Sleep",
        "useItem" or "useItemInSameCreature" => goal.Category == "lottery" ? "Card" : "Potion",
        "useGatcha" => goal.Category == "chest" ? "Chest" : "NapstonePebble@common",
        "summonCreature" or "summonCreatureBySku" => "NapstonePebble@common",
        "obtainCreature" or "obtainCreatureDungeon" => "Paw",
        "evolveCreature" => "Egg",
        "rankUpCreature" or "rankUpCreatureDistinctElement" or "reachCreatureLevel" => "Star",
        "upgradeCreatureSpell" => "Book",
        "upgrade" => goal.Category == "rune" ? "RuneStone" : "Book",
        "upgradeRune" or "equipRune" or "obtainRune" or "obtainRuneDungeon" or "completeRuneSet" or "sellGlyph" or "creaturesGlyphs" or "get" => "RuneStone",
        "reachLevel" => goal.Category switch { "rune" => "RuneStone", "toe" => "Tower", _ => "Person" },
        "purchaseShop" or "purchaseMagicalShop" or "purchaseMagicalShopCounter" => "Shop",
        "spendCurrencyDungeon" => "Energy",
        "obtainCurrency" or "obtainCurrencyDungeon" or "spendCurrency" => "Coin",
        "completeRegion" or "reachDungeon" => "Map",
        "joinGuild" => "Guild",
        "completeAllDaily" or "completeAllInEvent" => "Gift",
        "completeAllDailyXTimes" or "dailyConnection" or "dailyConnectionInEvent" => "Calendar",
        _ => "Quest",
    };
}
