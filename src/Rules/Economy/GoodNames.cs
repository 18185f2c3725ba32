namespace Stonewake.Rules.Economy;

/// <summary>What formulas, prices and requests call the goods of which a player has a number.</summary>
public static class GoodNames
{
    /// <summary>In the order in which the game numbers its currencies. An empty name is a number that is no good.</summary>
    public static IReadOnlyList<string> Currencies { get; } =
    [
        "sc", "hc", "bp", "energy", "pvpEnergy", "instantTicket", "spellPoint", "passPoint", "reputationPoint", "rankingPoint",
        "creaturePart1", "creaturePart2", "creaturePart3", "creaturePart4", "creaturePartX", "guildCoin",
        "crimsonStone", "heroicHP", "heroicATK", "heroicDEF", "heroicSPD", "heroicACC", "heroicRES", "heroicCRIT_CHANCE", "heroicCRIT_DMG",
        "essence", "skinCell", "redEnvelope", "exclusiveTicket", "amber", "real", "", "battleToken", "battlePass", "expeditionXP",
    ];

    /// <summary>Those that the profile of the player's state keeps, each under its own key. Ranking points are kept by the arena.</summary>
    public static IReadOnlyList<string> Balances { get; } = [.. Currencies.Where(static good => good is not ("exclusiveTicket" or "rankingPoint" or "real" or "") && !IsHeroic(good))];

    public static bool IsHeroic(string good) => good.StartsWith("heroic", StringComparison.Ordinal);

    /// <summary>The key of a balance in the profile.</summary>
    public static string KeyOf(string good) => good == "guildCoin" ? "guildCoins" : good;
}
