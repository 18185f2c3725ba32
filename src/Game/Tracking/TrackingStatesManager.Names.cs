/*
 * Fixes the words in which goods, places, counters and actions are recorded, as enumerations
 * nested in the tracking manager. Send passes an enumeration value on as its member name, so
 * spelling and letter case here are recorded data: renaming a member changes what goes out, while
 * the number behind it is not sent. ePersistedValue has a second role, because its numbers index
 * the counter array and its names are the counters' keys towards the server. setTrackingValues
 * fills that array, incPersistedValue raises it and update reads it.
 */
namespace Stonewake.Game.Tracking;

public sealed partial class TrackingStatesManager
{
    /// <summary>A good as the analytics call it.</summary>
    public enum eCurrency
    {
        /// <summary>
        /// Spellings are deliberately left uneven in use: a value given to Send arrives as the
        /// exact member text, such as heroicCRIT_DMG, so tidying the letter case would split one
        /// good into two in the records.
        /// </summary>
        SC, HC, PvE_NRG, Small_Potion, Medium_Potions, Big_Potion, Book, LightBook, DarkBook, Small_Chest, Medium_Chest, Large_Chest, Dark_Chest,
        Small_Soulstone, Medium_Soulstone, Large_Soulstone, Small_Soulstone_Part, Medium_Soulstone_Part, Large_Soulstone_Part, Instant_Tickets,
        Fire_Small, Water_Small, Air_Small, Earth_Small, Light_Small, Dark_Small, Materia_Small, Chimera_Small, Anima_Small, Fire_Big, Water_Big,
        Air_Big, Earth_Big, Light_Big, Dark_Big, Materia_Big, Chimera_Big, Anima_Big, Small_Key, Medium_Key, Big_Key, Dark_Key, PvP_NRG, Pass_pts,
        Reputation_pts, Creature_Part_1, Creature_Part_2, Creature_Part_3, Creature_Part_4, Creature_Part_Special, Fire_Soulstone_Part,
        Water_Soulstone_Part, Earth_Soulstone_Part, Air_Soulstone_Part, DarkLight_Soulstone_Part, MinorDarkLight_Soulstone_Part, Fire_Soulstone,
        Water_Soulstone, Earth_Soulstone, Air_Soulstone, DarkLight_Soulstone, MinorDarkLight_Soulstone, Jok01_Soulstone, Jok02_Soulstone,
        Jok03_Soulstone, Jok04_Soulstone, Jok05_Soulstone, Jok06_Soulstone, Jok07_Soulstone, Jok08_Soulstone, Jok09_Soulstone, Jok10_Soulstone,
        Jok01_Soulstone_Part, Jok02_Soulstone_Part, Jok03_Soulstone_Part, Jok04_Soulstone_Part, Jok05_Soulstone_Part, Jok06_Soulstone_Part,
        Jok07_Soulstone_Part, Jok08_Soulstone_Part, Jok09_Soulstone_Part, Jok10_Soulstone_Part, Guild_Coin, Guild_Potion_01, Guild_Potion_02,
        Guild_Potion_03, Guild_Potion_04, Guild_Potion_05, Reroll_Item, heroicHP, heroicATK, heroicDEF, heroicSPD, heroicACC, heroicRES,
        heroicCRIT_CHANCE, heroicCRIT_DMG, Essence, skinCell, redEnvelope, exclusiveTicket, Amber, battleToken, battlePass, exclusiveStone,
        exclusiveStonePart, heroOfTheMonthStone, heroOfTheMonthStonePart, allStarStone, allStarStonePart, XP, expeditionXP,
    }

    /// <summary>The place of an earning or a spending.</summary>
    public enum eWhere
    {
        Chests, Soulstones, Fragments, Currencies_Shop, Packs, Special, Level_Up, Rank_Up, Skill_Up, Evolve, Mission, Achievements, Live_Event,
        Rune_Upgrade, Lottery, Retry_Battle, NEC, Dungeon, Rune_Remove, Avatar_Change_House, Gift_Box, Rune_Sell, Daily_Reward, Magical_Shop,
        Special_Offer, Building_Collect, PvP_Battle, Reputation_shop, Dungeon_ToT, Creatures_Shop, Selling_Creatures, Guilds, Quest_Participate,
        Quest_Cancel, Quest_Reward, Guild_Shop, Quest_Refund, PvP_WinStreak, Raids, Expedition, Reroll_Spell, Heroic_Shop, Heroic, Skin,
        CustomerSupport, PvP_Season, House_nodes, Eternity_tower, Bubble, Afk, Battlepass,
    }

    /// <summary>Counters that the server keeps for the analytics.</summary>
    public enum ePersistedValue
    {
        /// <summary>
        /// A name works in both directions: incPersistedValue reports "BattlesPlayed" with its new
        /// count, and setTrackingValues parses the same text back, case included. A renamed member
        /// would no longer find the count kept under its old name.
        /// </summary>
        PStore_Visits, SStore_Visits, Pack_Collection, AFTutorialCompletion, AFAchievementUnlocked_Region1, AFAchievementUnlocked_Region2,
        AFAchievementUnlocked_FirstPVP, totalSSPurchases, totalPSPurchases, totalSessions, totalPVP, Store_Visits, BattlesPlayed, CreaturesSummoned,
        /// <summary>
        /// Count is no counter and must stay last. It sizes mPersistedData and is the exclusive
        /// upper bound for names that come from the server, so a new counter goes in before it.
        /// </summary>
        NineCreatureBoxBought, Count,
    }

    public enum eItemWhenNoSku { Battle_Replay, Lottery, Avatar_Change, Remove_Last_Spell, Refresh_Slots, Purchase_Slot, Guild_XP_Add }

    public enum eNewCreature
    {
        New_Reward, New_Soulstone, New_Fragments, Level_Up, Rank_Up, Skill_Up,
        Evolve, Discard, New_Parts, New_Parts_Special, Sold, Reroll_Spell, Convert, Discard_heroic
    }

    public enum eRuneAction { Install, Remove, Upgrade, Sell, Destroy, Acquire, Upgradex10 }
    public enum eBattleType { E_CLASSIC, E_PVP, E_RAIDS }
    public enum eSkinAction { unlock, purchase, worn }
    public enum eIAPStep { Started, Failure, Abandoned, Done }
    public enum eNECAction { Pop_Up, Yes_button, No_button }
    public enum Special_Offer_Action { Shown, Opened }
    public enum eLotteryAction { Open, Play, Re_Play, Finish }
}
