namespace Stonewake.Game.Economy;

public sealed partial class Currency
{
    private sealed record Names(string Name, string TextId, string Icon);

    /// <summary>In the order of <see cref="eType"/>.</summary>
    private static readonly Names[] Table =
    [
        new("sc", "TID_SOFT_CURRENCY", "UI/Assets/Currencies/SC"),
        new("hc", "TID_HARD_CURRENCY", "UI/Assets/Currencies/HC"),
        new("bp", "TID_BUDDY_CURRENCY", "UI/Assets/Currencies/Buddy-points"),
        new("energy", "TID_ENERGY_CURRENCY", "UI/Assets/Currencies/Energy"),
        new("pvpEnergy", "TID_ENERGY_CURRENCY", "UI/Assets/Currencies/Energy-pvp"),
        new("instantTicket", "TID_TICKETS_CURRENCY", "UI/Assets/Currencies/Ticket"),
        new("spellPoint", "TID_SPELL_POINT_CURRENCY", "UI/Assets/Icons/spellPoint"),
        new("passPoint", "TID_PASS_POINT_CURRENCY", "UI/Assets/Currencies/pass-points"),
        new("reputationPoint", "TID_REPUTATION_POINT_CURRENCY", "UI/Assets/Currencies/reputation-points"),
        new("rankingPoint", "TID_RANKING_POINT_CURRENCY", "UI/Assets/Currencies/ranking-points"),
        new("creaturePart1", "TID_CREATURE_PART_1", "UI/Assets/Currencies/creature-parts-r1"),
        new("creaturePart2", "TID_CREATURE_PART_2", "UI/Assets/Currencies/creature-parts-r2"),
        new("creaturePart3", "TID_CREATURE_PART_3", "UI/Assets/Currencies/creature-parts-r3"),
        new("creaturePart4", "TID_CREATURE_PART_4", "UI/Assets/Currencies/creature-parts-r4"),
        new("creaturePartX", "TID_CREATURE_PART_X", "UI/Assets/Currencies/creature-parts-r5"),
        new("guildCoin", "TID_GUILDS_COIN", "UI/Assets/Currencies/guild-currency"),
        new("crimsonStone", "TID_REROLL_ITEM", "UI/Assets/Currencies/respell-stone"),
        new("heroicHP", "TID_HEROIC_ITEM_HP", "UI/Assets/Heroic/heroic-item-hp"),
        new("heroicATK", "TID_HEROIC_ITEM_ATK", "UI/Assets/Heroic/heroic-item-atk"),
        new("heroicDEF", "TID_HEROIC_ITEM_DEF", "UI/Assets/Heroic/heroic-item-def"),
        new("heroicSPD", "TID_HEROIC_ITEM_SPD", "UI/Assets/Heroic/heroic-item-spd"),
        new("heroicACC", "TID_HEROIC_ITEM_ACC", "UI/Assets/Heroic/heroic-item-acc"),
        new("heroicRES", "TID_HEROIC_ITEM_RES", "UI/Assets/Heroic/heroic-item-res"),
        new("heroicCRIT_CHANCE", "TID_HEROIC_ITEM_CRIT%", "UI/Assets/Heroic/heroic-item-crit-rate"),
        new("heroicCRIT_DMG", "TID_HEROIC_ITEM_CRITDMG", "UI/Assets/Heroic/heroic-item-crit-dmg"),
        new("essence", "TID_ESSENCE_CURRENCY", "UI/Assets/Currencies/heroic-materia"),
        new("skinCell", "TID_SKIN_CELL", "UI/Assets/Currencies/skin-cell"),
        new("redEnvelope", "TID_RED_ENVELOPE_CURRENCY", "UI/Assets/Currencies/event-currency-01"),
        new("exclusiveTicket", "TID_EXCLUSIVE_TICKET", "UI/Assets/Currencies/ticket-dungeon"),
        new("amber", "TID_AMBER", "UI/Assets/Currencies/amber"),
        new("real", "", ""),
        new("", "", ""),
        new("battleToken", "TID_BATTLE_TOKEN", "UI/Assets/Currencies/battleToken"),
        new("battlePass", "", "UI/Assets/Currencies/battleToken"),
        new("expeditionXP", "TID_EXPEDITION_XP", "UI/Assets/Icons/xp-LandExpeditions"),
    ];

    private static readonly Names Nothing = new("", "", "");

    private static Names Of(eType type) => (uint)type < (uint)Table.Length ? Table[(int)type] : Nothing;

    public static string nameEnumToStr(eType type) => Of(type).Name;

    public static eType nameStrToEnum(string? name)
    {
        var found = string.IsNullOrEmpty(name) ? -1 : Array.FindIndex(Table, entry => entry.Name == name);
        return found < 0 ? eType.E_NONE : (eType)found;
    }

    public static string fullTID(eType type, bool plural) => Of(type).TextId is { Length: > 0 } stem ? stem + (plural ? "_PLURAL" : "_SINGULAR") : "";

    /// <summary>The resource path of the icon.</summary>
    public static string getTexture(eType type) => Of(type).Icon;
}
