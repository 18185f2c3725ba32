using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Shops;

/// <param name="PriceType">A good, or "real".</param>
/// <param name="Amount">How often it can be bought before its limit holds.</param>
[Table("shopItemsDefinitions", IsPartial = true)]
public sealed record ShopItem(string Sku, double Price, string PriceType, string Goodies, bool Enabled, string Frequency = "", int Amount = 1)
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
