using static Stonewake.Game.Shop.ShopManager.TItem.eType;

namespace Stonewake.Game.Shop;

public static class ShopLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>Everything that a shop sells, up to a part of its shelf.</summary>
        public static UIScrollListFilterClass idShopAll(int maxTab, ShopManager.EShopType shopType) => new(new UIScrollListFilterTypeShopAll(maxTab, shopType));

        /// <summary>What can be spent there.</summary>
        public static UIScrollListFilterClass idShopCurrencies() => new(new UIScrollListFilterTypeShopCurrencies());
    }
}

/// <summary>The goods of a shop, part by part, with a line before each part.</summary>
public sealed class UIScrollListFilterTypeShopAll(int maxTab, ShopManager.EShopType shopType) : IUIScrollListFilterType
{
    private const string Items = "UI/Screens/ScreenShop Items/";

    private static readonly Dictionary<ShopManager.TItem.eType, string> Cards = new()
    {
        [E_HC_PACK] = "ScreenShopItemHCPack", [E_SC_PACK] = "ScreenShopItemSCPack",
        [E_LIMITED_OFFER] = "ScreenShopItemLimitedOffer", [E_LIMITED_OFFER_GUILD] = "ScreenGuildShopItemLimitedOffer",
        [E_SPECIAL_OFFER] = "ScreenShopItemSpecialOffer", [E_SPECIAL_PACK] = "ScreenShopItemSpecialPack", [E_TICKET_PACK] = "ScreenShopItemTicketPack",
        [E_CREATURE] = "ScreenShopItemCreature", [E_CREATURE_EVENT] = "ScreenShopItemCreatureEvent",
        [E_HEROIC] = "ScreenShopItemHeroic", [E_AMOUNT_PACK] = "ScreenShopItemHeroic",
    };

    private IEnumerable<ShopManager.TItem> Sold => Enumerable.Range(1, maxTab).SelectMany(group => ShopManager.Instance.getItemsForGroup(group, shopType))
        .Where(static item => Cards.ContainsKey(item.Type)
            && (PVPManager.Instance.IsEnabled || RewardsParser.maxAmountByRewardType(item.Rewards, TSingleReward.eRewardType.rune) == 0));

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var group = -1;
        foreach (var item in Sold)
        {
            if (item.Group != group)
            {
                Divide(box, item.Group, isFirst: group < 0);
                group = item.Group;
            }
            var card = box.Content.Make<IScreenShopItem>(Items
                + (item.CurrencyType == Currency.eType.E_REPUTATION_POINT ? "ScreenShopItemReputation" : Cards[item.Type]));
            card.configure(item);
            TrackingStatesManager.Instance.addSkuShownOnShop(item.Sku);
            box.add(card.Owner);
            yield return null;
        }
    }

    private static void Divide(ScrollBox box, int group, bool isFirst)
    {
        var divider = box.Content.Make<ShopScrollBoxDivider>(Items + (isFirst ? "ScreenShopGroupEmptyDivider" : "ScreenShopGroupDivider"));
        divider.configure(group, box);
        box.add(divider.Owner);
        box.addDivider(divider);
        (divider.CheckDisable, divider.CheckEnable) = (!isFirst, isFirst);
    }
}

public sealed class UIScrollListFilterTypeShopCurrencies : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        foreach (var counter in (string[])
        [
            "SC", "HC", "Tickets", "Energy", "ReputationPoints", .. PVPManager.Instance.IsEnabled ? (string[])["PVPEnergy"] : []
        ])
            box.add(box.Content.Make("UI/Prefabs/Currencies/ScrollList/" + counter));
        yield break;
    }
}
