using System.Globalization;

namespace Stonewake.Game.Dungeons;

/// <summary>The Endless Stair. The server describes a few steps around the player's own; they take the places that content has for them.</summary>
public sealed class TowerOfEternityManager
{
    public const string Region = "toe_region_0000";
    private const string Level = "toe_level_000", DifficultyLevel = "toe_difficulty_level_000", Wave = "toe_wave_000";

    /// <summary>Rows of the board.</summary>
    public const int MAX_ELEMENTS = 100;

    /// <summary>Steps behind the player that are described, and seconds after which the board is asked for again.</summary>
    private const int Behind = 2;
    private const double Refresh = 30 * TimeUtils.MINUTE_TO_SECONDS;

    [Table("infiniteTowerMultipliersDefinitions")]
    private sealed record Limits([WhenEmpty(float.MaxValue)] float MaxSpd);

    private List<TPlayer> mLeaderboard = [];
    private ContentData<TSingleTypeEncapsulator<float>> mMultipliers = null!;
    private double mNextUpdate = double.MaxValue;

    public sealed record TLevel(int Level, string Rewards, string Enemies);

    /// <param name="Level">Steps that he has climbed.</param>
    public sealed record TPlayer(int Position, string Name, int Level);

    public static TowerOfEternityManager Instance => SingletonManager.Get<TowerOfEternityManager>();

    /// <summary>The level that the player climbs next.</summary>
    public int Current { get; set; } = 1;

    /// <summary>From below.</summary>
    public IReadOnlyList<TLevel> Levels { get; private set; } = [];
    public IReadOnlyList<TPlayer> Leaderboard => mLeaderboard;

    /// <summary>The player's own place on the board, however far down.</summary>
    public TPlayer? Me { get; private set; }

    /// <summary>Highest speed multiplier of an enemy there.</summary>
    public float MaxCreatureSpeed => mMultipliers.Data.Data;

    /// <summary>The place of the step that the player climbs next.</summary>
    public DungeonContent.TLevel? CurrentLevel => SpecialDungeonManager.Instance.getLevel(At(Level, Math.Min(Current - 1, Behind)));

    public static bool IsStep(string levelSku) => levelSku.StartsWith(Level, StringComparison.Ordinal);

    /// <summary>The number of the step that stands in a place.</summary>
    public int getStep(string levelSku)
    {
        for (var i = 0; i < Levels.Count; i++)
            if (At(Level, i) == levelSku) return Levels[i].Level;
        return Current;
    }

    public DungeonContent.TWave? getWave(int index) => SpecialDungeonManager.Instance.getWave(At(Wave, index));
    public DungeonContent.TLevel? getLevel(int index) => SpecialDungeonManager.Instance.getLevel(At(Level, index));

    public void askForLevels() => ManagerGameFlow.getThis().addActionTheLastOneStatus(__loadLevels);
    public void askForLeaderboard() => ManagerGameFlow.getThis().addActionTheLastOneLeaderboard(__loadLeaderboard);

    /// <summary>The player has won his step.</summary>
    public void incLevel()
    {
        Me = new(Me?.Position ?? 0, AvatarManager.Instance.Name, (Me?.Level ?? 0) + 1);
        Current++;
        askForLevels();
        __setLeaderboard();
    }

    public void addContentCategories()
    {
        mMultipliers = GameContentManager.Instance.addContent<TSingleTypeEncapsulator<float>>(Fill, "Content/infiniteTowerMultipliersDefinitions");
        GameContentManager.Instance.Reloaded += Place;
    }

    public void update()
    {
        if (TimeUtils.NowServerDouble < mNextUpdate) return;
        mNextUpdate = TimeUtils.NowServerDouble + Refresh;
        askForLeaderboard();
    }

    private void __loadLevels(JsonObject? reply)
    {
        if (reply is not null)
            Levels = [.. reply.Where(static step => int.TryParse(step.Key, CultureInfo.InvariantCulture, out _)
                && step.Value.Has("wave") && step.Value.Has("reward"))
                .Select(static step => new TLevel(int.Parse(step.Key, CultureInfo.InvariantCulture), step.Value.Text("reward"), step.Value.Text("wave")))
                .OrderBy(static step => step.Level)];
        Place();
    }

    /// <summary>Content has only the places for the steps.</summary>
    private void Place()
    {
        foreach (var (index, step) in Levels.Index())
        {
            if (SpecialDungeonManager.Instance.getDifficultyLevel(At(DifficultyLevel, index)) is { } difficulty) difficulty.Rewards = step.Rewards;
            if (getWave(index) is { } wave) wave.Enemies = step.Enemies;
        }
    }

    /// <summary>Puts the player where he belongs now, below those who have climbed as high before him. The server's own view comes later.</summary>
    private void __setLeaderboard()
    {
        if (Me is not { } me) return;
        mLeaderboard.RemoveAll(row => row.Position == me.Position);
        var place = mLeaderboard.FindIndex(other => other.Level < me.Level);
        if (place < 0 && mLeaderboard.Count >= MAX_ELEMENTS) return;
        if (place < 0) place = mLeaderboard.Count;
        mLeaderboard.Insert(place, me);
        mLeaderboard = [.. mLeaderboard.Take(MAX_ELEMENTS).Select(static (row, index) => row with { Position = index + 1 })];
        Me = me with { Position = place + 1 };
    }

    private void __loadLeaderboard(JsonObject? reply)
    {
        mLeaderboard = [.. (reply.Items("leaderboard") ?? [])
            .Index()
            .Where(static row => row.Item.Has("name") && row.Item.Has("score"))
            .Select(static row => new TPlayer(row.Index + 1, row.Item.Text("name"), row.Item.Int("score")))];
        if (reply.Has("rank")) Me = new(reply.Int("rank"), AvatarManager.Instance.Name, Current - 1);
        mNextUpdate = TimeUtils.NowServerDouble + Refresh;
    }

    private static string At(string sku, int index) => sku + index.ToString(CultureInfo.InvariantCulture);

    private static void Fill(string category, ref TSingleTypeEncapsulator<float> content) => content =
        new(DefinitionsManager.SharedInstance.Records<Limits>(category).LastOrDefault()?.MaxSpd ?? float.MaxValue);
}
