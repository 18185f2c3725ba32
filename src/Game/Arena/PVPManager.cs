namespace Stonewake.Game.Arena;

/// <summary>The arena.</summary>
public sealed class PVPManager
{
    public const string LEVEL_SKU = "level_pvp";
    public const string DIFFICULTY_LEVEL_SKU = "difficulty_level_pvp";

    public static PVPManager Instance => SingletonManager.Get<PVPManager>();

    /// <summary>Until the server says otherwise.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>The ids of the creatures that defend the player.</summary>
    public List<string> DefenseCreatures { get; } = [];

    /// <summary>Saved teams for attacks, each as its ids with "," between them.</summary>
    public Dictionary<int, string> AttackTeams { get; } = [];

    /// <summary>The league; empty until the server has named one.</summary>
    public string CurrentLeague { get; set; } = "";

    /// <summary>Victories in a row in this season.</summary>
    public int SeasonWinStreak { get; set; }
    public int DaysWithoutPlaying { get; private set; }
    public IReadOnlyList<string> PlayedLeagues { get; private set; } = [];

    public void update() { }

    /// <summary>Takes the arena's part of the whole state.</summary>
    public void loadPersistence(JsonObject whole)
    {
        if (whole.Members("pvpData") is { } arena)
        {
            if (arena.Items("defenders") is { } defenders) setDefenseData(defenders);
            CurrentLeague = arena.Text("currentLeague");
            if (arena.Has("score")) PlayerProfile.Instance.setCurrency(Currency.eType.E_RANKING_POINT, arena.Number("score"));
            if (arena.Has("currentWinStreak")) MissionsManager.Instance.PVPStreakProgress = arena.Int("currentWinStreak");
            SeasonWinStreak = arena.Int("seasonWinStreak", SeasonWinStreak);
        }
        DaysWithoutPlaying = whole.At("stats").Int("daysWithoutPvP", DaysWithoutPlaying);
        if (whole.At("stats").Items("playedLeagues") is { } leagues) PlayedLeagues = [.. leagues.Select(static league => league.AsText())];
    }

    public void setDefenseData(JsonArray ids)
    {
        DefenseCreatures.Clear();
        DefenseCreatures.AddRange(ids.Select(static id => id.AsText()));
    }

    /// <summary>The creature belongs to one of the arena teams.</summary>
    public static bool IsPVPCreature(string id) =>
        Instance.DefenseCreatures.Contains(id) || Instance.AttackTeams.Values.Any(team => team.Split(',').Contains(id));

    /// <summary>The opponent of the next fight; none until one was found.</summary>
    public TPVPEnemyInfo? EnemyInfo { get; set; }

    /// <param name="Nodes">What he has bought in the tree of his house.</param>
    public sealed record TPVPEnemyInfo(IReadOnlyDictionary<string, CreatureData> Enemies, TAvatarData Avatar, IReadOnlyCollection<string> Nodes);
}
