using System.Globalization;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Economy;

/// <summary>Growing tea.</summary>
[Table("xpPotionsDefinitions")]
public sealed record Potion(string Sku, string Type, [Column("sc")] int Clinks, [WhenEmpty(1)] float Xp);

[Table("guildsXpPotionsDefinitions")]
public sealed record GuildPotion(string Sku, string Name, string TidSingular, string TidPlural, [Names("UI/Assets/Currencies/{0}")] string Icon,
    string TrackingName, int Xp);

[Table("evolveItemsDefinitions")]
public sealed record EvolutionItem(string Sku, string Name, string Size, string Type);

/// <summary>A scratch card.</summary>
/// <param name="HcToRetry">What one costs that is not free.</param>
/// <param name="Pattern">Entries like "image:3,hc,5": three cells with five each.</param>
[Table("dailyLotteryDefinitions")]
public sealed record TLotteryReward(string Sku, int HcToRetry, string Pattern)
{
    public const int Needed = 3;

    public IReadOnlyList<(string Good, int Amount)> Cells { get; } = [.. Pattern.Split(';').SelectMany(ReadCells)];

    /// <summary>What three cells of it say.</summary>
    public bool CanWin(string good, int amount) => Cells.Count(cell => cell == (good, amount)) >= Needed;

    private static IEnumerable<(string, int)> ReadCells(string entry) =>
        entry.Split(':') is ["image", var cells] && cells.Split(',') is [var count, var good, var amount]
        && int.TryParse(count, CultureInfo.InvariantCulture, out var times) && int.TryParse(amount, CultureInfo.InvariantCulture, out var each)
            ? Enumerable.Repeat((good, each), Math.Max(0, times))
            : [];
}

[Table("pricesDefinitions")]
public sealed record Prices(string Sku, int HcLevelRetry, string GuildCreation);

/// <summary>Goods that come by themselves.</summary>
/// <param name="Max">Up to so many, if nobody else says it.</param>
public record Source(string Sku, [WhenEmpty(1)] double CurrencyPerSecond, double Max = 0);

/// <summary>Which of them a player has, how much room for creatures, and what he begins with until a server says it.</summary>
[Table("defaultPlayerProfileDefinitions")]
public sealed record TProfile([Names(typeof(ClinkMill))] string ScRate, [Names(typeof(StarCellar))] string HcRate,
    [Names("slotsUpgradesDefinitions.sku")] string SlotUpgradeSku,
    int BuddyPoint, int Energy, int PvpEnergy, int Soft, int Hard, int InstantTicket, [Names(typeof(EnergySource))] string EnergyRate = "");

[Table("softCurrencyRateDefinitions")]
public sealed record ClinkMill(Source Row) : Source(Row);

[Table("hardCurrencyRateDefinitions")]
public sealed record StarCellar(Source Row) : Source(Row);

[Table("energyCurrencyRateDefinitions")]
public sealed record EnergySource(Source Row) : Source(Row);

[Table("pvpEnergyCurrencyRateDefinitions")]
public sealed record ArenaEnergySource(Source Row) : Source(Row);

[Table("exclusiveTicketRateDefinitions")]
public sealed record TicketSource(Source Row) : Source(Row);

[Table("pvpEnergyDefinitions")]
public sealed record TPVPEnergy(string Sku, int Max, [Names(typeof(ArenaEnergySource))] string PvpEnergyRate)
{
    /// <summary>How much of it a player holds, and up to which amount it comes by itself. The source may say so.</summary>
    public static int CapOf(TPVPEnergy? row, ArenaEnergySource? source) => source is { Max: > 0 and var max } ? (int)max : row?.Max ?? 0;
}

/// <summary>A level of the ferry.</summary>
[Table("expeditionsProgressionDefinitions")]
public sealed record ExpeditionsLevel(string Sku, int Level, int ExpRequired, int RerollPerSlot,
    int SlotAmount, int Common = 0, int Uncommon = 0, int Rare = 0, int Epic = 0, int Legendary = 0, int Dark = 0);
