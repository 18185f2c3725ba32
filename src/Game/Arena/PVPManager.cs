using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>The arena: the player's season there, his opponent and his teams. The server decides; this keeps what it says.</summary>
public sealed partial class PVPManager
{
    public const string LEVEL_SKU = "level_pvp";
    public const string DIFFICULTY_LEVEL_SKU = "difficulty_level_pvp";

    private static readonly string[] Screens = ["PVPMain", "PVPManageTeam", "CharacterSelectionPVP"], Results = ["VictoryLootPVP", "DefeatLootPVP"];

    private DateTime? seasonEnd;

    /// <summary>The program ended during his last contest, and he doesn't know yet what that means.</summary>
    private bool gaveUp;

    /// <summary>The first news of the season since the login.</summary>
    private bool knowsNothing = true;

    public static PVPManager Instance => SingletonManager.Get<PVPManager>();

    /// <summary>Until the server says otherwise.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>The league; empty until the server has named one.</summary>
    public string CurrentLeague { get; set; } = "";

    /// <summary>Empty before the server has told.</summary>
    public string CurrentSeason { get; private set; } = "";

    /// <summary>Victories in a row in this season.</summary>
    public int SeasonWinStreak { get; set; }
    public int DaysWithoutPlaying { get; private set; }
    public IReadOnlyList<string> PlayedLeagues { get; private set; } = [];

    /// <summary>What earlier seasons have left to collect, by the season, the oldest first.</summary>
    public OrderedDictionary<string, List<TPVPPendingReward>> PendingRewards { get; } = [];

    /// <summary>The opponent of the next fight; none until one was found.</summary>
    public TPVPEnemyInfo? EnemyInfo { get; set; }

    /// <summary>The player's league, once he has taken part in the season.</summary>
    public TPVPLeaderboard? CurrentLeaderboard { get; private set; }

    /// <summary>The best players of the highest leagues, by their leagues.</summary>
    public OrderedDictionary<string, TPVPLeaderboard> TopLeaderboard { get; } = [];
    public int TopLeaderboardRank { get; private set; }
    public int TopLeaderboardSize => TopLeaderboard.Values.Sum(static board => board.Count);

    public TPVPLeaderboardEntry? MeInCurrentLeaderboard => CurrentLeaderboard?.Me;
    public int MyPositionInCurrentLeaderboard => Math.Max(0, CurrentLeaderboard?.MyPosition ?? 0);

    /// <summary>Who came to play against the home team; none before the server has told.</summary>
    public IReadOnlyList<TPVPBattleLogEntry>? BattleLog { get; private set; }

    /// <summary>The log has changed since it was last shown.</summary>
    public bool BattleLogDirty { get; set; } = true;

    /// <summary>How far the player has turned it, from 0 to 1.</summary>
    public float PlaceInLog { get; set; }

    public string seasonExpirationTime() => seasonEnd is null ? "" : TimeUtils.getShortTime(seasonExpirationTimeSeconds());
    public long seasonExpirationTimeSeconds() => seasonEnd is { } end ? (long)(end - TimeUtils.NowUTC).TotalSeconds : -1;

    public void update()
    {
        if (ServerManager.SharedInstance.GetServerAuthBConfig().Members("config") is { } config) IsEnabled = config.Flag("enablePvP", true);
        if (seasonEnd < TimeUtils.NowUTC) expireSession();
        PassPointsTimer.Instance.update();
        if (gaveUp) TellThatHeGaveUp();
    }

    /// <summary>As soon as he is in the town, and nothing else is said there.</summary>
    private void TellThatHeGaveUp()
    {
        var flow = ManagerGameFlow.getThis();
        if (flow.CurrentState != ManagerGameFlow.eGameState.E_CITY_BUILDING || !flow.CanChangeState
            || PopupManager.Instance.PopupsOpen || ScreenManager.Instance.exists("Splash")) return;
        gaveUp = false;
        PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_CONTEST_GIVEN_UP, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }

    /// <summary>Takes the arena's part of the whole state.</summary>
    public void loadPersistence(JsonObject whole)
    {
        if (whole.Members("pvpData") is { } arena)
        {
            (knowsNothing, CurrentLeaderboard) = (true, null);
            if (arena.Items("defenders") is { } defenders) setDefenseData(defenders);
            CurrentLeague = arena.Text("currentLeague");
            if (arena.Has("score")) PlayerProfile.Instance.setCurrency(Currency.eType.E_RANKING_POINT, arena.Number("score"));
            if (arena.Has("currentWinStreak")) MissionsManager.Instance.PVPStreakProgress = arena.Int("currentWinStreak");
            SeasonWinStreak = arena.Int("seasonWinStreak", SeasonWinStreak);
            gaveUp |= arena.Flag("gaveUp");
        }
        DaysWithoutPlaying = whole.At("stats").Int("daysWithoutPvP", DaysWithoutPlaying);
        if (whole.At("stats").Items("playedLeagues") is { } leagues) PlayedLeagues = [.. leagues.Select(static league => league.AsText())];
        LoadTeams();
    }

    /// <summary>Whoever has played this season has a place in its table.</summary>
    public void setSeasonInfo(JsonObject data)
    {
        if (!data.Has("currentSeason")) return;
        CurrentSeason = data.Text("currentSeason");
        PendingRewards.Clear();
        foreach (var (season, results) in data.Members("pendingSeasonRewards") ?? [])
            foreach (var result in results as JsonArray ?? [])
                if (TPVPPendingReward.Read(season, result) is { } pending)
                {
                    if (!PendingRewards.TryGetValue(season, out var list)) PendingRewards[season] = list = [];
                    list.Add(pending);
                }
        var asks = knowsNothing && data.Text("lastPlayedSeason") == data.Text("currentSeason");
        knowsNothing = false;
        if (asks) ManagerGameFlow.getThis().addActionPVPLeaderboardCurrent(static () => TrackingStatesManager.Instance.TrackPVPRankingAway());
    }

    public void setLeaderboardCurrent(JsonObject data)
    {
        if (!data.Has("validFor") || data.Items("leaderboard") is not { } rows) return;
        if (rows.Count > 0) CurrentLeaderboard = new(rows, data.Long("score", TPVPLeaderboard.FirstScore));
        // The board knows more than the player's own number: defeats and visitors take points away.
        if (MeInCurrentLeaderboard is { } me) PlayerProfile.Instance.setCurrency(Currency.eType.E_RANKING_POINT, me.RankingPoints);
        // The season has ended during his first contest in it, and nobody has told him how.
        if (rows.Count == 0 && seasonEnd is null) ManagerGameFlow.getThis().addActionPVPInfo(null, blocking: true);
        seasonEnd = TimeUtils.NowUTC.AddMilliseconds(data.Number("validFor"));
    }

    public void setLeaderboardTop(JsonObject data)
    {
        if (data.Members("leaderboard") is not { } leagues) return;
        TopLeaderboardRank = data.Int("rank", TopLeaderboardRank);
        TopLeaderboard.Clear();
        foreach (var (league, rows) in leagues.OrderBy(static league => league.Key, StringComparer.Ordinal))
            if (rows is JsonArray board) TopLeaderboard[league] = new(board, data.Long("score", TPVPLeaderboard.FirstScore));
    }

    /// <summary>An opponent who cannot be read changes nothing.</summary>
    public void setEnemyData(JsonObject enemy)
    {
        if (TPVPEnemyInfo.Read(enemy.Members("currentEnemy")) is not { } found) return;
        EnemyInfo = found;
        if (!enemy.Has("passPoint") || !enemy.Has("time")) return;
        PlayerProfile.Instance.setCurrency(Currency.eType.E_PASS_POINT, enemy.Number("passPoint"));
        PassPointsTimer.Instance.setUp(enemy.Number("time") / 1000);
    }

    public void setBattleLog(JsonObject data)
    {
        var known = BattleLog;
        BattleLog = [.. (data.Items("battleLog") ?? []).Select(TPVPBattleLogEntry.Read).OfType<TPVPBattleLogEntry>()];
        BattleLogDirty = true;
        // What somebody has won from the home team is missing in the league.
        if (CurrentLeaderboard is not null && known is not null && BattleLog.Any(entry => known.All(old => old.Time < entry.Time)))
            ManagerGameFlow.getThis().addActionPVPLeaderboardCurrent(null);
    }

    /// <summary>The next revenge against this player has to wait.</summary>
    public void revenged(string id)
    {
        foreach (var entry in BattleLog ?? [])
            if (entry.EnemyId == id) entry.addTime();
        BattleLogDirty = true;
    }

    /// <summary>Whoever is somewhere else need not know.</summary>
    public static void TellClosed()
    {
        if (IsHere) PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_PVP_DISABLED, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }

    /// <summary>Every place of the arena is left for the town, because the arena has closed.</summary>
    public static void goToCityBuilding()
    {
        if (!IsHere) return;
        ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, static () =>
        {
            Steps.ClosePopups();
            foreach (var screen in Screens) ScreenManager.Instance.close(screen);
        });
    }

    private static bool IsHere =>
        ManagerGameFlow.getThis().CurrentState is >= E_ARENA and <= E_ARENA_MILESTONES_LEAGUES || Array.Exists(Results, PopupManager.Instance.exists);

    /// <summary>The season is over. What it has brought, and when the next one ends, the server knows.</summary>
    private void expireSession()
    {
        (seasonEnd, CurrentLeaderboard, SeasonWinStreak) = (null, null, 0);
        PlayerProfile.Instance.setCurrency(Currency.eType.E_RANKING_POINT, 0);
        ManagerGameFlow.getThis().addActionPVPInfo(null, blocking: true);
    }
}
