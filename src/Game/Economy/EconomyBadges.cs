using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Economy;

internal static class EconomyBadges
{
    [Badge(E_FREE_LOTTERY)]
    private static BadgeSign Lottery() => FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY) ? 1 : 0;

    [Badge(E_HAVE_PARCEL)]
    private static BadgeSign Parcel() => DailyRewardsManager.Instance.CanPurchase;

    [Badge(E_HAVE_NEW_INBOX_ITEM)]
    private static BadgeSign Gifts() => Count(static letter => true);

    [Badge(E_HAVE_INBOX_ENERGY)]
    private static BadgeSign Energy() => Count(static letter => letter.IsRewardEnergy);

    [Badge(E_HAVE_INBOX_NOT_ENERGY)]
    private static BadgeSign OtherGifts() => Count(static letter => !letter.IsRewardEnergy);

    private static int Count(Func<InboxTray.Letter, bool> wanted) =>
        InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)?.Letters.Count(letter => !letter.Expired && wanted(letter)) ?? 0;
}
