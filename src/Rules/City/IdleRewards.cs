using System.Globalization;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.City;

/// <summary>What the town gathers while nobody plays, from a level of the player on.</summary>
public interface IIdleRange
{
    int AvatarLevel { get; }
}

/// <param name="CurrenciesPerSecond">Like "sc:0.02".</param>
[Table("afkConstantRewards")]
public sealed record IdleIncome(string Sku, int AvatarLevel, [Separated(';')] IReadOnlyList<string>? CurrenciesPerSecond = null) : IIdleRange
{
    /// <summary>Seconds after which nothing more fits in.</summary>
    public const int MostSeconds = 12 * 3600;

    /// <summary>After so many somebody has found something.</summary>
    public const int SecondsToFind = 10 * 3600;

    public IReadOnlyDictionary<string, double> Rates { get; } = (CurrenciesPerSecond ?? []).Select(static rate => rate.Split(':'))
        .Where(static rate => rate.Length == 2)
        .ToDictionary(static rate => rate[0], static rate => double.Parse(rate[1], CultureInfo.InvariantCulture));

    /// <summary>The last range that has begun; before all of them, the first.</summary>
    public static T? Of<T>(IReadOnlyList<T> ranges, int level) where T : class, IIdleRange =>
        ranges.LastOrDefault(range => range.AvatarLevel <= level) ?? ranges.FirstOrDefault();
}

/// <summary>What somebody has found besides: one prize at a time.</summary>
[Table("afkExceptionalRewards")]
public sealed record IdleSurprise(string Sku, int AvatarLevel, string CurrenciesProbability = "") : IIdleRange;
