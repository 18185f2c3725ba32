using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Arena;

/// <param name="Sort">Rises by one from each league to the next.</param>
/// <param name="Group">Leagues of one group share their prizes and their name.</param>
/// <param name="InitialRankingPoint">With which everybody begins a season.</param>
/// <param name="Promoted">The share of the table, from its top, that moves up at the end of a season.</param>
/// <param name="Demoted">The share, from its end, that moves down.</param>
/// <param name="TierRewards">What a tier brings, by its number.</param>
/// <param name="WinRewards">What so many victories in a row bring.</param>
/// <param name="PlusRewards">What they bring from there on.</param>
[Table("pvpLeagueDefinitions")]
public sealed record TPVPLeague(string Sku, int Sort, int Group, long InitialRankingPoint, double Promoted, double Demoted,
    [Column("leagueName")] string LeagueNameTID, [Column("groupName")] string LeagueGroupNameTID,
    [Column("icon"), Names("UI/Assets/PVP Leagues/{0}")] string IconName,
    [Column("top#Reward"), Numbered(0, 98)] IReadOnlyList<string> TierRewards, [Column("rewardWin"), Numbered(0, 199)] IReadOnlyList<string> WinRewards,
    [Column("rewardWin#Plus"), Numbered(0, 199)] IReadOnlyList<string> PlusRewards)
{
    public enum eAction { E_PROMOTE, E_DEMOTE, E_NONE }

    /// <summary>From here nobody moves down, and nobody comes back to it.</summary>
    public const string Lowest = "pvp_league_0000";

    /// <summary>Streaks beyond the last milestone are honoured each time that they reach a multiple of it.</summary>
    public const int MULTIPLE_OF = 5;

    public string Icon => "UI/Assets/PVP Leagues/" + IconName;

    /// <summary>As the table of tiers calls them.</summary>
    public IReadOnlyList<string> Tiers { get; } = [.. TierRewards.Index()
        .Where(static tier => tier.Item.Length > 0)
        .Select(static tier => $"top{tier.Index}Reward")];

    /// <summary>The streaks that bring something, and the one from which on every fifth does.</summary>
    public IReadOnlyList<int> WinStreaks { get; } =
    [
        .. WinRewards.Index().Where(static win => win.Item.Length > 0).Select(static win => win.Index),
        .. Plus(WinRewards, PlusRewards) is >= 0 and var plus ? [plus] : Array.Empty<int>()
    ];

    /// <summary>The sku of a reward; empty for a tier that the league does not have.</summary>
    public string rewardByTier(string tier) => Tiers.Contains(tier) ? TierRewards.Index().First(row => $"top{row.Index}Reward" == tier).Item : "";

    /// <summary>The formula for so many victories in a row; empty if they are no milestone.</summary>
    public string rewardByWinStreak(int streak)
    {
        if ((uint)streak < (uint)WinRewards.Count && WinRewards[streak].Length > 0) return WinRewards[streak];
        var plus = Plus(WinRewards, PlusRewards);
        return plus >= 0 && streak >= plus && streak % MULTIPLE_OF == 0 && streak > WinRewards.Index().LastOrDefault(static win => win.Item.Length > 0).Index
            ? PlusRewards[plus]
            : "";
    }

    /// <summary>Where the season leaves somebody.</summary>
    /// <param name="position">From 1.</param>
    public eAction getAction(Table<TPVPLeague> leagues, TPVPSettings settings, int position, int total)
    {
        if (total < settings.MinimumUserToPromote) return eAction.E_NONE;
        if ((double)position / total <= Promoted) return eAction.E_PROMOTE;
        return (double)(total - position + 1) / total <= Demoted && Previous(leagues)?.Sku != Lowest ? eAction.E_DEMOTE : eAction.E_NONE;
    }

    public TPVPLeague? Next(Table<TPVPLeague> leagues) => leagues.FirstOrDefault(league => league.Sort == Sort + 1);
    public TPVPLeague? Previous(Table<TPVPLeague> leagues) => leagues.FirstOrDefault(league => league.Sort == Sort - 1);

    /// <summary>Whoever has stayed away for a season moves down, but never to the lowest league.</summary>
    public bool FallsWhenAway(Table<TPVPLeague> leagues) => Previous(leagues) is { Sku: not Lowest };

    private static int Plus(IReadOnlyList<string> wins, IReadOnlyList<string> plus) =>
        plus.Index().Where(row => row.Item.Length > 0 && wins[row.Index].Length == 0).Select(static row => row.Index).DefaultIfEmpty(-1).First();
}

/// <summary>What a place at the end of a season brings.</summary>
[Table("pvpLeagueRewardDefinitions")]
public sealed record TPVPLeagueReward(string Sku, string Rewards);

/// <param name="TopNumber">The share as it is called.</param>
/// <param name="TopPercentage">The share of the table, from its top, that this tier and those before it hold.</param>
/// <param name="Reference">How leagues call the tier.</param>
[Table("pvpLeagueTopDefinitions")]
public sealed record TPVPTopRewards(string Sku, string TopNumber, [WhenEmpty(1)] double TopPercentage, string Reference, [Column("tid")] string TextId = "")
{
    public string TID => TextId.Length > 0 ? TextId : Reference;

    /// <summary>None when the table is empty.</summary>
    /// <param name="position">From 1.</param>
    public static TPVPTopRewards? Of(Table<TPVPTopRewards> tiers, int position, int total) =>
        total < 1 ? null : tiers.FirstOrDefault(tier => tier.TopPercentage >= (double)position / total);
}
