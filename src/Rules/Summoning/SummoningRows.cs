using System.Globalization;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Summoning;

/// <summary>Something that holds goods which the server rolls before anybody opens it.</summary>
public abstract record Sealed(string Sku);

/// <summary>Something that holds a creature.</summary>
/// <param name="ChanceRank">For each of the five ranks.</param>
public abstract record CreatureHolder(string Sku, IReadOnlyList<double> ChanceRank) : Sealed(Sku);

[Table("gatchaCreatureDefinitions")]
public sealed record Napstone(
    string Sku, bool Enabled, string StoneType, [Numbered(1, 5)] IReadOnlyList<double> ChanceRank, string Prefab,
    [Names("UI/Assets/Currencies/{0}")] string Icon, string TrackingName = "",
    int PriceBP = 0, int PriceSC = 0, int PriceHC = 0) : CreatureHolder(Sku, ChanceRank);

/// <param name="Amount">How many chips make a stone.</param>
[Table("gatchaCreaturePartDefinitions")]
public sealed record NapstoneChip(string Sku, bool Enabled, string StonePartType, string Prefab, [Names("UI/Assets/Currencies/{0}")] string Icon, int Amount,
    string TrackingPartName = "");

/// <param name="PriceJokerGatchaPart">How many corners make a card.</param>
[Table("jokerGatchaDefinitions")]
public sealed record CallingCard(
    string Sku, bool Enabled, string Currency, [Numbered(1, 5)] IReadOnlyList<double> ChanceRank,
    string GatchaPrefab, string GatchaPartPrefab, [Names("UI/Assets/Currencies/{0}")] string Icon, [Names("UI/Assets/Currencies/{0}")] string IconPart,
    string TrackingName = "", string TrackingPartName = "", string Creatures = "", int PriceJokerGatchaPart = 0,
    string Price = "") : CreatureHolder(Sku, ChanceRank);

/// <summary>A stone whose creature changes with the week or the month.</summary>
[Table("exclusiveStoneDefinitions")]
public sealed record TExclusiveStone(
    string Sku, bool Enabled, string Currency, string CurrencyPart, int PricePart, [Numbered(1, 5)] IReadOnlyList<double> ChanceRank,
    string TidSingularStone, string TidPluralStone, string TidSingularFragment, string TidPluralFragment, string Prefab, string PrefabParts,
    string TrackingName = "", string TrackingPartName = "")
    : CreatureHolder(Sku, ChanceRank);

/// <param name="Week">0 for a drop of a month.</param>
[Table("exclusiveDropDefinitions")]
public sealed record IDrop(string Sku, [Names(typeof(TExclusiveStone))] string Stone, [Separated(';')] IReadOnlyList<string> Content, int Week = 0,
    int Month = 0)
{
    public enum eDropType { E_WEEKLY, E_MONTHLY, E_UNKNOWN }

    public eDropType DropType => Week > 0 ? eDropType.E_WEEKLY : eDropType.E_MONTHLY;

    /// <summary>Who sleeps in a stone at a moment.</summary>
    public static IDrop? At(Table<IDrop> drops, string stone, DateTime moment) =>
        Of(drops, stone, ISOWeek.GetWeekOfYear(moment), moment.Month);

    /// <summary>The same by the week and the month of a year, from 1 on. After the last drop the first one comes again.</summary>
    public static IDrop? Of(Table<IDrop> drops, string stone, int week, int month)
    {
        var own = drops.Where(drop => drop.Stone == stone).DistinctBy(static drop => drop.Number).ToArray();
        if (own.Length == 0) return null;
        var now = own[0].Week > 0 ? week : month;
        return now > 0 ? Array.Find(own, drop => drop.Number == (now - 1) % own.Length + 1) : null;
    }

    private int Number => Week > 0 ? Week : Month;
}

/// <summary>The days of a month on which its guest is announced.</summary>
/// <param name="Reset">A day may have a label before it, like "first:1".</param>
[Table("exclusiveCOTMPopUpDefinitions")]
public sealed record GuestAnnouncementDays(string Sku, [Separated(',')] IReadOnlyList<string> Reset)
{
    public IReadOnlyList<int> Days { get; } =
        [.. Reset.Select(static day => int.Parse(day.Split(':') is [_, var labelled, ..] ? labelled : day, CultureInfo.InvariantCulture)).Order()];
}

[Table("gatchaItemDefinitions")]
public sealed record Trunk(string Sku, string ChestType, string Prefab, [Names("UI/Assets/Currencies/{0}")] string Icon) : Sealed(Sku);

[Table("gatchaChestPricesDefinitions")]
public sealed record TItemPrice(string Sku, string Size, string KeyPrice);

/// <summary>What may lie in each place of a trunk.</summary>
public abstract record TChestReward(IReadOnlyList<string> Reward, IReadOnlyList<double> Proba);

[Table("smallChestRewardsDefinitions")]
public sealed record SmallTrunk(string Sku, [Numbered(1, 5)] IReadOnlyList<string> Reward, [Numbered(1, 5)] IReadOnlyList<double> Proba)
    : TChestReward(Reward, Proba);

[Table("mediumChestRewardsDefinitions")]
public sealed record MediumTrunk(string Sku, [Numbered(1, 5)] IReadOnlyList<string> Reward, [Numbered(1, 5)] IReadOnlyList<double> Proba)
    : TChestReward(Reward, Proba);

[Table("bigChestRewardsDefinitions")]
public sealed record BigTrunk(string Sku, [Numbered(1, 5)] IReadOnlyList<string> Reward, [Numbered(1, 5)] IReadOnlyList<double> Proba)
    : TChestReward(Reward, Proba);

/// <summary>More luck after a rank has not come for so long.</summary>
[Table("gatchaCreaturesDynamicProbDefinitions")]
public sealed record TProbabilityModifier(string Sku, string StoneType, int Rank, int NumNotOpened, [Numbered(1, 5)] IReadOnlyList<double> ChanceRank)
{
    /// <summary>So many in a row bring at least one creature of that rank, whatever happens. None where luck alone decides.</summary>
    /// <param name="chances">Of the stone itself, from rank 1 on.</param>
    public static (int InARow, int Rank)? Certain(IEnumerable<TProbabilityModifier> all, string stoneType, IReadOnlyList<double> chances)
    {
        const double none = 1e-9;
        var rows = all.Where(row => row.StoneType == stoneType).OrderBy(static row => row.NumNotOpened).ToArray();
        foreach (var (_, _, rank, number, _) in rows)
            if (Enumerable.Range(0, rank - 1).All(lower =>
                chances[lower] + rows.Where(row => row.Rank == rank && row.NumNotOpened <= number).Sum(row => row.ChanceRank[lower]) < none))
                return (number + 1, rank);
        return null;
    }
}

/// <param name="Size">So many creatures don't come again at once.</param>
[Table("gatchaBufferDefinitions")]
public sealed record SummonMemory(string Sku, int Size);

/// <summary>What small and medium stones may hold of the ranks that are listed.</summary>
/// <param name="FirstCreature">Everybody wakes this one first.</param>
/// <param name="DarkChest">What the trunk of the raids holds, as a formula.</param>
[Table("gatchaLimitationDefinitions")]
public sealed record TGatcha(string Sku, [Separated(',')] IReadOnlyList<string> SmallStoneCreatures,
    [Separated(',')] IReadOnlyList<string> MediumStoneCreatures, string FirstCreature = "", string DarkChest = "");
