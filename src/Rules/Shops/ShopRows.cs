using Stonewake.Rules.Creatures;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Prizes;

namespace Stonewake.Rules.Shops;

/// <param name="PriceType">A good, or "real".</param>
/// <param name="Tab">The part of the shelf on which it lies.</param>
/// <param name="Amount">How often it can be bought before its limit holds.</param>
/// <param name="LayoutConfig">Names and values for its card, like "image:basket;paint:leaf".</param>
/// <param name="Currency">In which a price in real money is meant.</param>
[Table("shopItemsDefinitions", "guildsShopItemsDefinitions")]
public sealed record ShopItem(string Sku, bool Enabled, double Price, string PriceType, int Tab,
    [Names("card")] string UiType, string Goodies = "", string TidTitle = "TID_TITLE", string TidDescription = "TID_TITLE",
    string TidDescription2 = "", string TidDescription3 = "", string Frequency = "",
    int Amount = 1, [Names("UI/Assets/Shop Art Resources/{0}", After = "image")] string LayoutConfig = "", string Currency = "", int Discount = 0,
    [Column("showinShop")] bool ShowInShop = false, bool BestOffer = false, int GuildLevel = 1, string ShopType = "")
{
    public TFrequency? Limit { get; } = TFrequency.Parse(Frequency);

    /// <summary>Nobody pays for a mistake: everything that the row promises can be read and given. A sash is worn, and needs no goods.</summary>
    public bool IsSold(DefinitionTables content)
    {
        if (!Enabled || Sashes.TypeOf(Sku) is not null) return Enabled;
        var isReadable = true;
        var goods = PrizeFormulaParser.Parse(Goodies.TrimEnd(';'), _ => isReadable = false);
        return isReadable && goods.All(good => good.CanBeGiven(sku =>
            content.GetDefinition(sku) is not null && content.Table<CreatureRow>()[sku] is not { IsEnabled: false }));
    }
}

/// <param name="Key">Where the town shows it.</param>
/// <param name="Group">What stands side by side.</param>
/// <param name="Days">How long it can be bought from the day on which the player first sees it; 0 for ever.</param>
/// <param name="Limit">How often it can be bought; 0 as often as the player likes.</param>
/// <param name="Level">Of the player, from which on it is offered.</param>
[Table("specialOffersDefinitions")]
public sealed record SpecialOffer(string Sku, [Names(typeof(ShopItem))] string ShopItem, string Key = "", string Group = "",
    int Tier = 1, int Days = 0, int Limit = 1, string Discount = "", string Icon = "", int Level = 1);

/// <summary>A step of the season.</summary>
[Table("battlePassSeasonsRewards")]
public sealed record SeasonStep(string Sku, bool Enabled, string SeasonSku, int BattleTokens, string FreeRewards, string PremiumRewards)
{
    /// <summary>Several seasons can have the same steps. Before anybody knows the season, all of them count.</summary>
    public bool IsIn(string season) => SeasonSku.Contains(season, StringComparison.Ordinal);
}

/// <summary>What the store calls the season's sashes, and what the player has who wears one.</summary>
public static class Sashes
{
    public const string Regular = "com.norvane.stonewake.battlepass1", Premium = "com.norvane.stonewake.battlepass2";

    /// <summary>None for something else.</summary>
    public static string? TypeOf(string product) => product switch { Regular => "regular", Premium => "premium", _ => null };
}

/// <param name="ResetTime">Seconds.</param>
[Table("magicalShopSettingsDefinitions")]
public sealed record StallSettings(string Sku, int ResetTime, int RefillPrice);

[Table("magicalShopSlotsPriceDefinitions")]
public sealed record StallPlace(string Sku, [Column("slots")] int Number, int? PriceSlotSc = null, int? PriceSlotHc = null)
{
    /// <summary>In Clinks, if it says so. A place without a price isn't sold.</summary>
    public (string Good, int Amount)? Price => PriceSlotSc is { } clinks ? ("sc", clinks) : PriceSlotHc is { } marbles ? ("hc", marbles) : null;
}
