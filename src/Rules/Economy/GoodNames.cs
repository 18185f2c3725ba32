/*
 * Lists the goods once, so that the order of display, the words of formulas and the set of
 * balances come from the same rows. Goods with a currency, text or icon are written out, while
 * Named and Kinds make rows that have nothing but a name. Balances is drawn from Rows: a good gets
 * in by having a Currency, unless it is one of the exceptions there. Static initializers run from
 * top to bottom, so Balances must stay below Rows, or it would find null. Balances holds names of
 * goods, and KeyOf turns such a name into the key for the profile.
 */
namespace Stonewake.Rules.Economy;

/// <summary>All goods, and what formulas, prices and requests call them.</summary>
public static class GoodNames
{
    /// <param name="Currency">Of the goods of which a player has a balance: the game's own word for it.</param>
    /// <param name="TextId">The beginning of the ids of its names: "_SINGULAR" and "_PLURAL" follow.</param>
    /// <param name="IsWord">"amber:3" in a prize formula means this good.</param>
    public sealed record Row(string Name, string Currency = "", string TextId = "", string Icon = "", bool IsWord = true);

    /// <summary>In the order in which rewards are shown, the rarest first.</summary>
    public static IReadOnlyList<Row> Rows { get; } =
    [
        new("amber", "E_AMBER", "TID_AMBER", "UI/Assets/Currencies/amber"),
        new("exclusiveTicket", "E_EXCLUSIVE_TICKET", "TID_EXCLUSIVE_TICKET", "UI/Assets/Currencies/ticket-dungeon"),
        new("crimsonStone", "E_CRIMSON_STONE", "TID_REROLL_ITEM", "UI/Assets/Currencies/respell-stone"),
        .. Kinds("creaturePartGeneric"),
        new("creaturePart1", "E_CREATURE_PART_1_STAR", "TID_CREATURE_PART_1", "UI/Assets/Currencies/creature-parts-r1"),
        new("creaturePart2", "E_CREATURE_PART_2_STAR", "TID_CREATURE_PART_2", "UI/Assets/Currencies/creature-parts-r2"),
        new("creaturePart3", "E_CREATURE_PART_3_STAR", "TID_CREATURE_PART_3", "UI/Assets/Currencies/creature-parts-r3"),
        new("creaturePart4", "E_CREATURE_PART_4_STAR", "TID_CREATURE_PART_4", "UI/Assets/Currencies/creature-parts-r4"),
        new("creaturePartX", "E_CREATURE_PART_SPECIAL", "TID_CREATURE_PART_X", "UI/Assets/Currencies/creature-parts-r5"),
        .. Kinds("creature", "rune", "multiRune"),
        new("spellPoint", "E_SPELL_POINTS", "TID_SPELL_POINT_CURRENCY", "UI/Assets/Icons/spellPoint"),
        .. Kinds("evolutionItem"),
        .. Named("book", "lightBook", "darkBook", "bigGatchaStone", "mediumGatchaStone", "smallGatchaStone", "fireGatchaStone", "waterGatchaStone",
            "earthGatchaStone", "airGatchaStone", "darkLightGatchaStone", "minorDarkLightGatchaStone", "exclusiveStone", "heroOfTheMonthStone", "allStarStone",
            "bigGatchaStonePart", "mediumGatchaStonePart", "smallGatchaStonePart", "fireGatchaStonePart", "waterGatchaStonePart", "earthGatchaStonePart",
            "airGatchaStonePart", "darkLightGatchaStonePart", "minorDarkLightGatchaStonePart", "exclusiveStonePart", "heroOfTheMonthStonePart",
            "allStarStonePart", "firstJokerGatcha", "secondJokerGatcha", "thirdJokerGatcha", "fourthJokerGatcha", "fifthJokerGatcha", "sixthJokerGatcha",
            "seventhJokerGatcha", "eighthJokerGatcha", "ninthJokerGatcha", "tenthJokerGatcha", "firstJokerGatchaPart", "secondJokerGatchaPart",
            "thirdJokerGatchaPart", "fourthJokerGatchaPart", "fifthJokerGatchaPart", "sixthJokerGatchaPart", "seventhJokerGatchaPart", "eighthJokerGatchaPart",
            "ninthJokerGatchaPart", "tenthJokerGatchaPart", "darkKey", "bigKey", "mediumKey", "smallKey", "darkGatchaChest", "bigGatchaChest",
            "mediumGatchaChest", "smallGatchaChest"),
        new("heroicACC", "E_HEROIC_ACC", "TID_HEROIC_ITEM_ACC", "UI/Assets/Heroic/heroic-item-acc"),
        new("heroicATK", "E_HEROIC_ATK", "TID_HEROIC_ITEM_ATK", "UI/Assets/Heroic/heroic-item-atk"),
        new("heroicCRIT_CHANCE", "E_HEROIC_CRIT_CHANCE", "TID_HEROIC_ITEM_CRIT%", "UI/Assets/Heroic/heroic-item-crit-rate"),
        new("heroicCRIT_DMG", "E_HEROIC_CRIT_DMG", "TID_HEROIC_ITEM_CRITDMG", "UI/Assets/Heroic/heroic-item-crit-dmg"),
        new("heroicDEF", "E_HEROIC_DEF", "TID_HEROIC_ITEM_DEF", "UI/Assets/Heroic/heroic-item-def"),
        new("heroicHP", "E_HEROIC_HP", "TID_HEROIC_ITEM_HP", "UI/Assets/Heroic/heroic-item-hp"),
        new("heroicRES", "E_HEROIC_RES", "TID_HEROIC_ITEM_RES", "UI/Assets/Heroic/heroic-item-res"),
        new("heroicSPD", "E_HEROIC_SPD", "TID_HEROIC_ITEM_SPD", "UI/Assets/Heroic/heroic-item-spd"),
        .. Named("bigPotion", "mediumPotion", "smallPotion"),
        .. Kinds("guildPotion"),
        new("reputationPoint", "E_REPUTATION_POINT", "TID_REPUTATION_POINT_CURRENCY", "UI/Assets/Currencies/reputation-points"),
        new("guildCoin", "E_GUILD_COIN", "TID_GUILDS_COIN", "UI/Assets/Currencies/guild-currency"),
        new("passPoint", "E_PASS_POINT", "TID_PASS_POINT_CURRENCY", "UI/Assets/Currencies/pass-points"),
        new("hc", "E_HARD", "TID_HARD_CURRENCY", "UI/Assets/Currencies/HC"),
        new("sc", "E_SOFT", "TID_SOFT_CURRENCY", "UI/Assets/Currencies/SC"),
        new("essence", "E_ESSENCE", "TID_ESSENCE_CURRENCY", "UI/Assets/Currencies/heroic-materia"),
        new("energy", "E_ENERGY", "TID_ENERGY_CURRENCY", "UI/Assets/Currencies/Energy"),
        new("pvpEnergy", "E_PVP_ENERGY", "TID_ENERGY_CURRENCY", "UI/Assets/Currencies/Energy-pvp"),
        new("instantTicket", "E_TICKETS", "TID_TICKETS_CURRENCY", "UI/Assets/Currencies/Ticket"),
        new("xpAvatar"),
        .. Kinds("xp"),
        new("xpGuild"),
        new("expeditionXP", "E_EXPEDITION_XP", "TID_EXPEDITION_XP", "UI/Assets/Icons/xp-LandExpeditions"),
        new("battleCommand"),
        new("skinCell", "E_SKIN_CELL", "TID_SKIN_CELL", "UI/Assets/Currencies/skin-cell"),
        new("redEnvelope", "E_RED_ENVELOPE", "TID_RED_ENVELOPE_CURRENCY", "UI/Assets/Currencies/event-currency-01"),
        new("battleToken", "E_BATTLE_TOKEN", "TID_BATTLE_TOKEN", "UI/Assets/Currencies/battleToken"),
        new("battlePass", "E_BATTLE_PASS", "", "UI/Assets/Currencies/battleToken"),
        .. Named("smallFireEvolutionItem", "smallWaterEvolutionItem", "smallAirEvolutionItem", "smallEarthEvolutionItem", "smallMateriaEvolutionItem",
            "smallChimeraEvolutionItem", "smallAnimaEvolutionItem", "bigFireEvolutionItem", "bigWaterEvolutionItem", "bigAirEvolutionItem",
            "bigEarthEvolutionItem", "bigMateriaEvolutionItem", "bigChimeraEvolutionItem", "bigAnimaEvolutionItem", "smallLightEvolutionItem",
            "smallDarkEvolutionItem", "bigLightEvolutionItem", "bigDarkEvolutionItem", "smallGuildXpPotion", "mediumGuildXpPotion", "bigGuildXpPotion",
            "epicGuildXpPotion", "legendaryGuildXpPotion", "scorePoint"),
        new("rankingPoint", "E_RANKING_POINT", "TID_RANKING_POINT_CURRENCY", "UI/Assets/Currencies/ranking-points"),
        new("bp", "E_BUDDY_POINTS", "TID_BUDDY_CURRENCY", "UI/Assets/Currencies/Buddy-points", IsWord: false),
        new("real", "E_REAL", IsWord: false),
        new("", "E_MAP_DETAIL", IsWord: false),
    ];

    /// <summary>Those that the profile of the player's state keeps, each under its own key. Ranking points are kept by the arena.</summary>
    public static IReadOnlyList<string> Balances { get; } =
        [.. Rows.Where(static row => row.Currency != "")
            .Select(static row => row.Name)
            .Where(static good => good is not ("exclusiveTicket" or "rankingPoint" or "real" or "") && !IsHeroic(good))];

    /// <summary>
    /// Goes by the beginning of the name alone, and upper and lower case count: "heroicATK" is one,
    /// but "heroOfTheMonthStone" is not, as it parts from the prefix after "hero". Balances uses
    /// this to leave out the eight heroic goods, although each has a Currency. A new good whose
    /// name begins like this therefore stays out of the balances too, without a change there. The
    /// empty name gives false, which is why Balances has to exclude it separately.
    /// </summary>
    public static bool IsHeroic(string good) => good.StartsWith("heroic", StringComparison.Ordinal);

    /// <summary>The key of a balance in the profile.</summary>
    public static string KeyOf(string good) => good == "guildCoin" ? "guildCoins" : good;

    /// <summary>
    /// These rows keep the default of IsWord, so "book:3" in a prize formula means the good "book";
    /// that is the whole difference from Kinds, whose rows say no to it. Neither gives a Currency,
    /// so such goods don't reach Balances. A good that needs a balance, a text or an icon must have
    /// its row written out in Rows. The names keep the order in which they are passed, and the
    /// spread puts them at that very place in Rows, so moving a name here changes where the reward
    /// is shown.
    /// </summary>
    private static IEnumerable<Row> Named(params string[] names) => names.Select(static name => new Row(name));

    /// <summary>Formulas have a grammar of their own for them.</summary>
    private static IEnumerable<Row> Kinds(params string[] names) => names.Select(static name => new Row(name, IsWord: false));
}
