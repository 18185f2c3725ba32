using Stonewake.Rules.Economy;

namespace Stonewake.Game.Economy;

public sealed partial class Currency
{
    private sealed record Look(string TextId, string Icon);

    /// <summary>In the order of <see cref="eType"/>.</summary>
    private static readonly Look[] Looks =
    [
        new("TID_SOFT_CURRENCY", "UI/Assets/Currencies/SC"),
        new("TID_HARD_CURRENCY", "UI/Assets/Currencies/HC"),
        new("TID_BUDDY_CURRENCY", "UI/Assets/Currencies/Buddy-points"),
        new("TID_ENERGY_CURRENCY", "UI/Assets/Currencies/Energy"),
        new("TID_ENERGY_CURRENCY", "UI/Assets/Currencies/Energy-pvp"),
        new("TID_TICKETS_CURRENCY", "UI/Assets/Currencies/Ticket"),
        new("TID_SPELL_POINT_CURRENCY", "UI/Assets/Icons/spellPoint"),
        new("TID_PASS_POINT_CURRENCY", "UI/Assets/Currencies/pass-points"),
        new("TID_REPUTATION_POINT_CURRENCY", "UI/Assets/Currencies/reputation-points"),
        new("TID_RANKING_POINT_CURRENCY", "UI/Assets/Currencies/ranking-points"),
        new("TID_CREATURE_PART_1", "UI/Assets/Currencies/creature-parts-r1"),
        new("TID_CREATURE_PART_2", "UI/Assets/Currencies/creature-parts-r2"),
        new("TID_CREATURE_PART_3", "UI/Assets/Currencies/creature-parts-r3"),
        new("TID_CREATURE_PART_4", "UI/Assets/Currencies/creature-parts-r4"),
        new("TID_CREATURE_PART_X", "UI/Assets/Currencies/creature-parts-r5"),
        new("TID_GUILDS_COIN", "UI/Assets/Currencies/guild-currency"),
        new("TID_REROLL_ITEM", "UI/Assets/Currencies/respell-stone"),
        new("TID_HEROIC_ITEM_HP", "UI/Assets/Heroic/heroic-item-hp"),
        new("TID_HEROIC_ITEM_ATK", "UI/Assets/Heroic/heroic-item-atk"),
        new("TID_HEROIC_ITEM_DEF", "UI/Assets/Heroic/heroic-item-def"),
        new("TID_HEROIC_ITEM_SPD", "UI/Assets/Heroic/heroic-item-spd"),
        new("TID_HEROIC_ITEM_ACC", "UI/Assets/Heroic/heroic-item-acc"),
        new("TID_HEROIC_ITEM_RES", "UI/Assets/Heroic/heroic-item-res"),
        new("TID_HEROIC_ITEM_CRIT%", "UI/Assets/Heroic/heroic-item-crit-rate"),
        new("TID_HEROIC_ITEM_CRITDMG", "UI/Assets/Heroic/heroic-item-crit-dmg"),
        new("TID_ESSENCE_CURRENCY", "UI/Assets/Currencies/heroic-materia"),
        new("TID_SKIN_CELL", "UI/Assets/Currencies/skin-cell"),
        new("TID_RED_ENVELOPE_CURRENCY", "UI/Assets/Currencies/event-currency-01"),
        new("TID_EXCLUSIVE_TICKET", "UI/Assets/Currencies/ticket-dungeon"),
        new("TID_AMBER", "UI/Assets/Currencies/amber"),
        new("", ""),
        new("", ""),
        new("TID_BATTLE_TOKEN", "UI/Assets/Currencies/battleToken"),
        new("", "UI/Assets/Currencies/battleToken"),
        new("TID_EXPEDITION_XP", "UI/Assets/Icons/xp-LandExpeditions"),
    ];

    private static readonly Look Nothing = new("", "");

    private static IReadOnlyList<string> Names => GoodNames.Currencies;

    private static Look Of(eType type) => (uint)type < (uint)Looks.Length ? Looks[(int)type] : Nothing;

    public static string nameEnumToStr(eType type) => (uint)type < (uint)Names.Count ? Names[(int)type] : "";

    public static eType nameStrToEnum(string? name)
    {
        if (string.IsNullOrEmpty(name)) return eType.E_NONE;
        for (var type = 0; type < Names.Count; type++)
            if (Names[type] == name) return (eType)type;
        return eType.E_NONE;
    }

    public static string fullTID(eType type, bool plural) => Of(type).TextId is { Length: > 0 } stem ? stem + (plural ? "_PLURAL" : "_SINGULAR") : "";

    /// <summary>The resource path of the icon.</summary>
    public static string getTexture(eType type) => Of(type).Icon;
}
