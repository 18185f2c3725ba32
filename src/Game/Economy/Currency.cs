namespace Stonewake.Game.Economy;

/// <summary>One balance of the player.</summary>
public sealed partial class Currency(Currency.eType type)
{
    public enum eType
    {
        E_SOFT, E_HARD, E_BUDDY_POINTS, E_ENERGY, E_PVP_ENERGY, E_TICKETS, E_SPELL_POINTS, E_PASS_POINT, E_REPUTATION_POINT, E_RANKING_POINT,
        E_CREATURE_PART_1_STAR, E_CREATURE_PART_2_STAR, E_CREATURE_PART_3_STAR, E_CREATURE_PART_4_STAR, E_CREATURE_PART_SPECIAL, E_GUILD_COIN,
        E_CRIMSON_STONE, E_HEROIC_HP, E_HEROIC_ATK, E_HEROIC_DEF, E_HEROIC_SPD, E_HEROIC_ACC, E_HEROIC_RES, E_HEROIC_CRIT_CHANCE, E_HEROIC_CRIT_DMG,
        E_ESSENCE, E_SKIN_CELL, E_RED_ENVELOPE, E_EXCLUSIVE_TICKET, E_AMBER, E_REAL, E_MAP_DETAIL, E_BATTLE_TOKEN, E_BATTLE_PASS, E_EXPEDITION_XP,
        E_COUNT, E_NONE,
    }

    private double mAmount;

    public eType Type => type;
    public double Amount => mAmount;

    /// <summary>False, and nothing changes, for a negative amount.</summary>
    public bool inc(double amount)
    {
        if (!(amount >= 0)) return false;
        mAmount += amount;
        return true;
    }

    /// <summary>False, and nothing changes, for a negative amount or one that the balance does not cover.</summary>
    public bool dec(double amount)
    {
        if (!(amount >= 0) || !(mAmount - amount >= 0)) return false;
        mAmount -= amount;
        return true;
    }

    public bool assign(double amount)
    {
        mAmount = amount;
        return true;
    }

    public void reset() => mAmount = 0;
    public bool canDec(int amount) => amount >= 0 && mAmount - amount >= 0;

    /// <summary>An amount of one currency, such as a price.</summary>
    public readonly record struct TCurrency(eType Type, double Amount);
}
