namespace Stonewake.Game.Economy;

/// <summary>The player's wallet. The server's values replace its own at login and at every time sync.</summary>
public sealed class PlayerProfile
{
    private readonly Currency[] mCurrencies = Array.ConvertAll(Enumerable.Range(0, (int)Currency.eType.E_COUNT).ToArray(), type => new Currency((Currency.eType)type));

    private static readonly (string Key, Currency.eType Type)[] Keys =
    [
        ("hc", Currency.eType.E_HARD), ("sc", Currency.eType.E_SOFT), ("energy", Currency.eType.E_ENERGY), ("pvpEnergy", Currency.eType.E_PVP_ENERGY),
        ("bp", Currency.eType.E_BUDDY_POINTS), ("instantTicket", Currency.eType.E_TICKETS), ("spellPoint", Currency.eType.E_SPELL_POINTS),
        ("passPoint", Currency.eType.E_PASS_POINT), ("reputationPoint", Currency.eType.E_REPUTATION_POINT),
        ("creaturePart1", Currency.eType.E_CREATURE_PART_1_STAR), ("creaturePart2", Currency.eType.E_CREATURE_PART_2_STAR),
        ("creaturePart3", Currency.eType.E_CREATURE_PART_3_STAR), ("creaturePart4", Currency.eType.E_CREATURE_PART_4_STAR),
        ("creaturePartX", Currency.eType.E_CREATURE_PART_SPECIAL), ("guildCoins", Currency.eType.E_GUILD_COIN),
        ("crimsonStone", Currency.eType.E_CRIMSON_STONE), ("essence", Currency.eType.E_ESSENCE), ("skinCell", Currency.eType.E_SKIN_CELL),
        ("redEnvelope", Currency.eType.E_RED_ENVELOPE), ("amber", Currency.eType.E_AMBER), ("battleToken", Currency.eType.E_BATTLE_TOKEN),
        ("battlePass", Currency.eType.E_BATTLE_PASS), ("expeditionXP", Currency.eType.E_EXPEDITION_XP),
    ];

    public static PlayerProfile Instance => SingletonManager.Get<PlayerProfile>();

    /// <summary>0 for a type without a balance.</summary>
    public double getCurrency(Currency.eType type) => Find(type)?.Amount ?? 0;

    public void setCurrency(Currency.eType type, double amount) => Find(type)?.assign(amount);
    public void incCurrency(Currency.eType type, double amount) => Find(type)?.inc(amount);
    public void decCurrency(Currency.eType type, double amount) => Find(type)?.dec(amount);

    /// <summary>Takes over the balances that the server names and keeps the others.</summary>
    public void setCurrencies(JsonNode? currencies, JsonNode? exclusiveTickets)
    {
        foreach (var (key, type) in Keys)
            if (currencies.Has(key)) setCurrency(type, currencies.Number(key));
        if (exclusiveTickets.Has("value")) setCurrency(Currency.eType.E_EXCLUSIVE_TICKET, exclusiveTickets.Number("value"));
        Wait(Currency.eType.E_ENERGY, currencies, "energyNextRefillIn");
        Wait(Currency.eType.E_PVP_ENERGY, currencies, "pvpEnergyNextRefillIn");
        Wait(Currency.eType.E_EXCLUSIVE_TICKET, exclusiveTickets, "nextRefillIn");
        if (currencies.Members("heroic") is not { } heroic) return;
        for (var type = Currency.eType.E_HEROIC_HP; type <= Currency.eType.E_HEROIC_CRIT_DMG; type++)
            if (heroic.Has(Currency.nameEnumToStr(type))) setCurrency(type, heroic.Number(Currency.nameEnumToStr(type)));
    }

    /// <summary>Milliseconds until the next point of a good that comes back by itself.</summary>
    private static void Wait(Currency.eType type, JsonNode? from, string key)
    {
        if (from.Has(key) && CurrenciesManager.Instance.RateOf(type) is { } rate) rate.SecondsLeft = from.Number(key) / 1000;
    }

    private Currency? Find(Currency.eType type) => (uint)type < (uint)mCurrencies.Length ? mCurrencies[(int)type] : null;
}
