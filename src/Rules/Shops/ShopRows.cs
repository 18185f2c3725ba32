using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Shops;

/// <param name="PriceType">A good, or "real".</param>
/// <param name="Tab">The part of the shelf on which it lies.</param>
/// <param name="Amount">How often it can be bought before its limit holds.</param>
/// <param name="LayoutConfig">Names and values for its card, like "image:basket;paint:leaf".</param>
/// <param name="Currency">In which a price in real money is meant.</param>
[Table("shopItemsDefinitions", "guildsShopItemsDefinitions")]
public sealed record ShopItem(string Sku, bool Enabled, double Price, string PriceType, int Tab, string UiType, string Goodies = "", string TidTitle = "TID_TITLE", string TidDescription = "TID_TITLE",
    string TidDescription2 = "", string TidDescription3 = "", string Frequency = "", int Amount = 1, string LayoutConfig = "", string Currency = "", int Discount = 0,
    [Column("showinShop")] bool ShowInShop = false, bool BestOffer = false, int GuildLevel = 1, string ShopType = "")
{
    public TFrequency? Limit { get; } = TFrequency.Parse(Frequency);
}

[Table("specialOffersDefinitions")]
public sealed record SpecialOffer(string Sku, string ShopItem);

/// <summary>A step of the season.</summary>
[Table("battlePassSeasonsRewards")]
public sealed record SeasonStep(string Sku, bool Enabled, string SeasonSku, int BattleTokens, string FreeRewards, string PremiumRewards);

/// <param name="ResetTime">Seconds.</param>
[Table("magicalShopSettingsDefinitions")]
public sealed record StallSettings(string Sku, int ResetTime, int RefillPrice);

[Table("magicalShopSlotsPriceDefinitions")]
public sealed record StallPlace(string Sku, [Column("slots")] int Number, int PriceSlotSc = 0, int PriceSlotHc = 0);
