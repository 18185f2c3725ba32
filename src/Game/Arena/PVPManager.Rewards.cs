using Stonewake.Rules.Arena;
using static Stonewake.Rules.Arena.TPVPLeague;

namespace Stonewake.Game.Arena;

/// <summary>What the tables say about the player's place and his victories.</summary>
public sealed partial class PVPManager
{
    private static readonly RewardsParser.Option_All Everything = new();

    public static Table<TPVPLeague> Leagues => Table<TPVPLeague>();

    public static int PVPBattleEnergyPrice => Settings?.PVPBattleEnergyPrice ?? 0;
    public static int MaxPassPoint => Settings?.MaxPassPoint ?? 0;
    public static int HCRefillPassPoint => Settings?.HCRefillPassPoint ?? 0;

    public static TPVPLeague? getLeague(string sku) => Leagues[sku];
    public static TPVPLeague? getLeagueByGroup(int group) => Leagues.FirstOrDefault(league => league.Group == group);
    public static string getLeagueIconBySku(string sku) => getLeague(sku)?.Icon ?? "";
    public static string getLeagueTIDBySku(string sku) => getLeague(sku)?.LeagueNameTID ?? "";

    /// <summary>The formula of a league's reward; empty for an unknown sku.</summary>
    public static string getRewardBySku(string sku) => Table<TPVPLeagueReward>()[sku]?.Rewards ?? "";
    public static TRewardPack getVisualRewardBySku(string sku) => Read(getRewardBySku(sku), Everything);

    /// <summary>The player's own; before his first contest the one in which that will be.</summary>
    public string LeagueToBegin => CurrentLeague.Length > 0 ? CurrentLeague : Lowest;

    public string CurrentLeagueIcon => getLeagueIconBySku(CurrentLeague);
    public string CurrentLeagueName => getLeague(CurrentLeague) is { } league ? TranslationsManager.Instance.get(league.LeagueNameTID) : "";

    /// <param name="scoreDifference">The opponent's skill without the player's.</param>
    public static TPVPRewards? getRewardsByScoreDifference(int scoreDifference) => TPVPRewards.Of(Table<TPVPRewards>(), scoreDifference);

    /// <summary>Where a place in a league leads at the end of the season.</summary>
    public static eAction getAction(string league, int position, int total) =>
        Settings is { } settings && getLeague(league) is { } found ? found.getAction(Leagues, settings, position, total) : eAction.E_NONE;

    /// <summary>Gives the player what a contest has brought, as soon as the server has heard of it.</summary>
    /// <param name="scoreDifference">How much stronger the opponent was.</param>
    public TContestLoot collectContest(bool victory, int scoreDifference)
    {
        var row = getRewardsByScoreDifference(scoreDifference);
        var (points, rewards) = (Read(victory ? row?.VictoryPoints : row?.DefeatPoints, Everything),
            Read(victory ? row?.VictoryRewards : row?.DefeatRewards, Everything));
        rewards.join(getRealBonusRewardByCurrentWinStreak());
        var streak = getRealRewardByCurrentWinStreakAndCurrentLeague();
        Grant(new TRewardPack([.. points.Rewards, .. rewards.Rewards]),
            victory ? TrackingStatesManager.eWhere.PvP_Season : TrackingStatesManager.eWhere.PvP_Battle, InboxTray.Letter.eSource.btl);
        Grant(streak, TrackingStatesManager.eWhere.PvP_WinStreak, InboxTray.Letter.eSource.wst);
        var change = points.Rewards.Sum(static reward => reward.Amount);
        // The table that the player knows is from before the contest.
        return new(change, MeInCurrentLeaderboard?.RankingPoints, rewards, streak);
    }

    // The run of victories.

    public static string __getBonusRewardByWinStreak(int winStreak) => Table<TPVPWinStreakBonus>().LastOrDefault()?.getBonusRewardByWinStreak(winStreak) ?? "";
    public TRewardPack getRealBonusRewardByCurrentWinStreak() => Read(__getBonusRewardByWinStreak(SeasonWinStreak));
    public TRewardPack getVisualNextBonusRewardByWinStreak() => Read(__getBonusRewardByWinStreak(SeasonWinStreak + 1));

    public TRewardPack getRealRewardByCurrentWinStreakAndCurrentLeague() => Read(getLeague(CurrentLeague)?.rewardByWinStreak(SeasonWinStreak));

    public static TRewardPack getVisualRewardsByWinStreakAndLeague(int winStreak, string league) =>
        Read(getLeague(league)?.rewardByWinStreak(winStreak), Everything);

    public TRewardPack getVisualRewardByWinStreakAndCurrentLeague(int winStreak) => getVisualRewardsByWinStreakAndLeague(winStreak, CurrentLeague);

    /// <summary>The next one above the run that brings a prize.</summary>
    public int getNextWinStreak() => TPVPLeague.MULTIPLE_OF * (SeasonWinStreak / TPVPLeague.MULTIPLE_OF + 1);

    /// <summary>None without a league.</summary>
    public IReadOnlyList<int> getWinStreaks() => getLeague(CurrentLeague)?.WinStreaks ?? [];

    public static TPVPWinStreakColors? getWinStreakColor(int winStreak) => Table<TPVPWinStreakColors>().LastOrDefault(colour => colour.MinValue <= winStreak);

    // The end of the season.

    /// <summary>The tier of a place in the player's league; empty when there is none.</summary>
    public string getTierRewardInCurrentLeague(int position) =>
        TPVPTopRewards.Of(Table<TPVPTopRewards>(), position, CurrentLeaderboard?.Count ?? 0)?.Reference ?? "";

    public string getRewardByTierInCurrentLeague(string tier) => getLeague(CurrentLeague)?.rewardByTier(tier) ?? "";
    public IReadOnlyList<string> getTiersOfCurrentLeague() => getLeague(CurrentLeague)?.Tiers ?? [];

    public static string getTIDByTier(string tier) => Table<TPVPTopRewards>().FirstOrDefault(row => row.Reference == tier)?.TID ?? "";

    /// <summary>The player was away, and nothing has come of it.</summary>
    public bool IsDirectDemote => PendingRewards.Values.SelectMany(static results => results)
        .All(static result => result is { ValidType: TPVPPendingReward.eValidType.E_VALID_INACTIVE, Action: eAction.E_NONE });

    private static void Grant(TRewardPack rewards, TrackingStatesManager.eWhere where, InboxTray.Letter.eSource source)
    {
        if (rewards.Count == 0) return;
        rewards.trackRewards(source, where, null);
        rewards.collectRewards(where, source, false);
        rewards.noteOutcome("pvp/battle/end", source);
    }

    /// <summary>Many streaks bring nothing.</summary>
    private static TRewardPack Read(string? formula, RewardsParser.IOption? option = null) =>
        string.IsNullOrEmpty(formula) ? new TRewardPack() : RewardsParser.getRewards(formula, option);

    private static TPVPSettings? Settings => Table<TPVPSettings>().FirstOrDefault();
    private static Table<T> Table<T>() where T : class => DefinitionsManager.SharedInstance.Table<T>();
}

/// <param name="Points">Applause, below 0 after a defeat.</param>
/// <param name="Score">All applause of the season before that; none without a place in it.</param>
/// <param name="Streak">For victories in a row.</param>
public readonly record struct TContestLoot(int Points, long? Score, TRewardPack Rewards, TRewardPack Streak);
