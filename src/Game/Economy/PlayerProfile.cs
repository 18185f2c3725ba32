using Stonewake.Rules.Economy;

namespace Stonewake.Game.Economy;

/// <summary>The player's wallet. The server's values replace its own at login and at every time sync.</summary>
public sealed class PlayerProfile
{
    private readonly Currency[] mCurrencies = Array.ConvertAll(Enumerable.Range(0, (int)Currency.eType.E_COUNT).ToArray(),
        type => new Currency((Currency.eType)type));

    public static PlayerProfile Instance => SingletonManager.Get<PlayerProfile>();

    /// <summary>0 for a type without a balance.</summary>
    public double getCurrency(Currency.eType type) => Find(type)?.Amount ?? 0;

    public void setCurrency(Currency.eType type, double amount) => Find(type)?.assign(amount);
    public void incCurrency(Currency.eType type, double amount) => Find(type)?.inc(amount);
    public void decCurrency(Currency.eType type, double amount) => Find(type)?.dec(amount);

    /// <summary>Takes over the balances that the server names and keeps the others.</summary>
    public void setCurrencies(JsonNode? currencies, JsonNode? exclusiveTickets)
    {
        CurrenciesManager.Instance.setFillingBuildings(currencies.At("hcFullAt"), currencies.At("scFullAt"));
        foreach (var good in GoodNames.Balances)
            if (currencies.Has(GoodNames.KeyOf(good))) setCurrency(Currency.nameStrToEnum(good), currencies.Number(GoodNames.KeyOf(good)));
        if (exclusiveTickets.Has("value")) setCurrency(Currency.eType.E_EXCLUSIVE_TICKET, exclusiveTickets.Number("value"));
        Wait(Currency.eType.E_ENERGY, currencies, "energyNextRefillIn");
        Wait(Currency.eType.E_PVP_ENERGY, currencies, "pvpEnergyNextRefillIn");
        if (exclusiveTickets is not null) Wait(Currency.eType.E_EXCLUSIVE_TICKET, exclusiveTickets, "nextRefillIn");
        if (currencies.Members("heroic") is not { } heroic) return;
        for (var type = Currency.eType.E_HEROIC_HP; type <= Currency.eType.E_HEROIC_CRIT_DMG; type++)
            if (heroic.Has(Currency.nameEnumToStr(type))) setCurrency(type, heroic.Number(Currency.nameEnumToStr(type)));
    }

    /// <summary>Milliseconds until the next point of a good that comes back by itself; none while the player has enough.</summary>
    private static void Wait(Currency.eType type, JsonNode? from, string key)
    {
        if (CurrenciesManager.Instance.RateOf(type) is not { } rate) return;
        rate.SecondsLeft = from.Number(key) / 1000;
        rate.Enabled = from.Has(key);
    }

    private Currency? Find(Currency.eType type) => (uint)type < (uint)mCurrencies.Length ? mCurrencies[(int)type] : null;
}
