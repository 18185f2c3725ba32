namespace Stonewake.Game.Economy;

internal static class EconomyReminders
{
    /// <summary>Less than this share of the whole is not worth a word.</summary>
    private const double MuchEnergy = 0.3;

    [Reminders]
    private static IEnumerable<Reminder> setEnergyFull()
    {
        if (!GeneralReminders.IsBeginner && CurrenciesManager.Instance.RateOf(Currency.eType.E_ENERGY) is { Max: > 0 } energy
            && energy.Max - PlayerProfile.Instance.getCurrency(Currency.eType.E_ENERGY) is var missing && missing / energy.Max > MuchEnergy)
            yield return new("notif_0005", missing * energy.MaxSeconds);
    }

    [Reminders]
    private static IEnumerable<Reminder> setFreeGatchaStoneAvailableNotification()
    {
        if (!GeneralReminders.IsBeginner) yield return new("notif_0007", FreebiesManager.Instance.getRemainingTime(FreebiesManager.eType.E_GATCHA_STONE));
    }

    [Reminders]
    private static IEnumerable<Reminder> setFreeDualityShopItem()
    {
        if (!GeneralReminders.IsBeginner && ShopManager.Instance.get("freeDuality") is not null)
            yield return new("notif_0026", FreebiesManager.Instance.getRemainingTimeShop("freeDuality"));
    }
}
