using Stonewake.Rules.Campaign;
using Stonewake.Rules.Time;

namespace Stonewake.Game.Battle.Modes;

/// <summary>The places to fight in one kind of game: regions hold levels, a level has difficulties, a difficulty has waves of enemies.
/// Campaign, special dungeons and raids each have tables of their own.</summary>
public abstract class DungeonContent
{
    private ContentData<OrderedDictionary<string, TRegion>> mRegions = null!;
    private ContentData<OrderedDictionary<string, TLevel>> mLevels = null!;
    private ContentData<OrderedDictionary<string, TDifficultyLevel>> mDifficultyLevels = null!;
    private ContentData<OrderedDictionary<string, TWave>> mWaves = null!;
    private (object? Of, ILookup<string, TWave>? Waves) wavesByDifficulty;
    private (object? Of, ILookup<string, TLevel>? Levels) levelsByDifficulty;

    /// <summary>The content that knows a difficulty; none for an unknown one.</summary>
    public static DungeonContent? Of(string difficultyLevelSku) =>
        Array.Find<DungeonContent>([LevelManager.Instance, SpecialDungeonManager.Instance, RaidsManager.Instance],
            content => content.existsDifficultyLevel(difficultyLevelSku));

    public IEnumerable<TRegion> Regions => mRegions.Data.Values;
    public IEnumerable<TRegion> InGameRegions => Regions.Where(static region => region.InGame);
    public IEnumerable<TLevel> Levels => mLevels.Data.Values;

    public TLevel? getLevel(string? sku) => sku is null ? null : mLevels.Data.GetValueOrDefault(sku);
    public virtual TDifficultyLevel? getDifficultyLevel(string? sku) => sku is null ? null : mDifficultyLevels.Data.GetValueOrDefault(sku);
    public TWave? getWave(string? sku) => sku is null ? null : mWaves.Data.GetValueOrDefault(sku);
    public bool existsLevel(string? sku) => getLevel(sku) is not null;
    public bool existsDifficultyLevel(string? sku) => getDifficultyLevel(sku) is not null;

    public TRegion? getRegion(string sku) => mRegions.Data.GetValueOrDefault(sku);

    /// <summary>Regions that are offered to nobody are not searched.</summary>
    public TRegion? getRegionWithLevel(string levelSku) =>
        getLevel(levelSku) is { } level && getRegion(level.Region) is { InGame: true } region ? region : null;

    public TRegion? getRegionWithDifficultyLevel(string difficultyLevelSku) =>
        getLevelWithDifficultyLevel(difficultyLevelSku) is { } level ? getRegionWithLevel(level.Sku) : null;

    public TLevel? getLevelWithDifficultyLevel(string difficultyLevelSku)
    {
        // After a change of content there are new records.
        if (levelsByDifficulty.Of != mLevels.Data)
            levelsByDifficulty = (mLevels.Data,
                Levels.SelectMany(static level => level.DifficultyLevels.Select(difficulty => (difficulty, level)))
                    .Where(static entry => entry.difficulty.Length > 0).ToLookup(static entry => entry.difficulty, static entry => entry.level));
        return levelsByDifficulty.Levels![difficultyLevelSku].FirstOrDefault();
    }

    /// <summary>The difficulty levels that are won, of these places only.</summary>
    public IReadOnlyList<string> DifficultyLevelsCompleted => [.. LevelManager.Instance.Played.Where(existsDifficultyLevel)];

    public bool checkRestrictionsAvatar(string levelSku) => FilterOf(levelSku)?.isAvatarValid() != false;
    public bool hasRestrictionsCreatures(string levelSku) => FilterOf(levelSku)?.hasCreatureFilters() == true;

    /// <summary>Whether the player has anybody who may go there.</summary>
    public bool checkRestrictionsCreatures(string levelSku) =>
        FilterOf(levelSku) is not { } filter || CreatureManager.Instance.Obtained.items().Any(filter.isValid);

    /// <summary>The player has won it, and so everything before it in its region.</summary>
    public virtual void unlock(string difficultyLevelSku)
    {
        if (getRegionWithDifficultyLevel(difficultyLevelSku) is not { } region) return;
        var before = DungeonLevel.Way(region.Levels.Select(static level => level.DifficultyLevels)).TakeWhile(sku => sku != difficultyLevelSku);
        foreach (var sku in before.Append(difficultyLevelSku)) LevelManager.Instance.setPlayed(sku, true);
    }

    /// <summary>How many levels come before it on its way.</summary>
    public int playedLevelNumber(string levelSku)
    {
        var number = 0;
        for (var level = getLevel(levelSku); level is not null && getLevel(level.PrevLevel) is { } before && number < mLevels.Data.Count; level = before)
            number++;
        return number;
    }

    /// <summary>In the order of the table.</summary>
    public virtual IEnumerable<TWave> getWaves(string difficultyLevelSku)
    {
        // After a change of content there are new records.
        if (wavesByDifficulty.Of != mWaves.Data) wavesByDifficulty = (mWaves.Data, mWaves.Data.Values.ToLookup(static wave => wave.DifficultyLevel));
        return wavesByDifficulty.Waves![difficultyLevelSku];
    }

    protected void addContentCategories(string regions, string levels, string difficultyLevels, params string[] waves)
    {
        mRegions = Register<Region, TRegion>(row => new TRegion(row, this), static region => region.Sku, regions);
        mWaves = Register<Wave, TWave>(static row => new TWave(row), static wave => wave.Sku, waves);
        mDifficultyLevels = Register<Fight, TDifficultyLevel>(static row => new TDifficultyLevel(row), static level => level.Sku, difficultyLevels);
        mLevels = Register<DungeonLevel, TLevel>(static row => new TLevel(row), static level => level.Sku, levels);
    }

    /// <summary>A fight that no table knows, with one wave, in place of an older one of the same name.</summary>
    protected void Add(Fight fight, Wave wave)
    {
        mDifficultyLevels.Data[fight.Sku] = new TDifficultyLevel(fight);
        mWaves.Data[wave.Sku] = new TWave(wave);
        wavesByDifficulty = default;
    }

    private TLevelFilter? FilterOf(string levelSku) => getRegionWithLevel(levelSku)?.Filter;

    private static ContentData<OrderedDictionary<string, T>> Register<TRow, T>(Func<TRow, T> make, Func<T, string> sku, params string[] tables)
        where TRow : class =>
        GameContentManager.Instance.addContent((string category, ref OrderedDictionary<string, T> content) =>
        {
            content = [];
            foreach (var made in DefinitionsManager.SharedInstance.Records<TRow>(category).Select(make)) content[sku(made)] = made;
        }, Array.ConvertAll(tables, static table => "Content/" + table));

    public sealed class TRegion(Region row, DungeonContent content)
    {
        private TLevelFilter? filter;

        public string Sku => row.Sku;
        public string Name => row.Name;

        /// <summary>Its name among others, in what a mission asks for.</summary>
        public string AchievementName => row.NameAchievements;
        public string Path => row.Path;
        public bool InGame => row.InGame;
        public bool Enabled => row.Enabled;

        public IEnumerable<TLevel> Levels => content.Levels.Where(level => level.Region == Sku);

        /// <summary>The region that comes before, in the campaign.</summary>
        public string PrevSku => row.Prev;

        /// <summary>"easy", "medium" or "hard" where a region as a whole is so.</summary>
        public string Difficulty => row.Difficulty;

        /// <summary>Who may fight here; none if everybody may.</summary>
        public TLevelFilter? Filter => row.Restrictions is "" or "none" ? null : filter ??= new TLevelFilter(row.Restrictions);

        /// <summary>Regions that are shown together, and the name of the region among them.</summary>
        public string Group => row.Group;
        public string InGameTag => row.InGameTag;
        public string[] Icons => row.Icons ?? [];

        /// <summary>Won once a day, or once a week.</summary>
        public bool IsDaily => row.DailyCompletion;
        public bool IsWeekly => row.WeeklyCompletion;
        public bool IsWonOnce => row.IsWonOnce;

        /// <summary>When it is open.</summary>
        public OpeningHours Hours => row.Hours;
        public bool IsUnlocked => Hours.IsOpen(TimeUtils.NowServer);

        /// <summary>Seconds until it closes or opens, or begins anew. Below 0 if that never happens.</summary>
        public double Time
        {
            get
            {
                var now = TimeUtils.NowServer;
                var change = IsWeekly ? Period.WeekOf(now).End
                    : IsDaily ? Period.DayOf(now).End
                    : SpecialDungeonManager.isRenewed(this) ? Period.MonthOf(now).End
                    : Hours.NextChange(now);
                return change is { } moment ? (moment - now).TotalSeconds : -1;
            }
        }

        /// <summary>The template that shows the region. It tells the kinds of special dungeons apart.</summary>
        public string PrefabDetail => row.PrefabDetail;

        public bool ShowLeaderboard => row.Leaderboard is not ("" or "none");

        /// <summary>Lost battles may be fought again. The campaign says where not, dungeons say where.</summary>
        public bool? Retry => row.Retry;

        /// <summary>Chance, in percent, to flee from a raid.</summary>
        public float EscapeSuccessRate => row.Escape;
    }

    public sealed class TLevel(DungeonLevel row)
    {
        public enum eDifficultyLevel { E_EASY, E_MEDIUM, E_HARD }

        public string Sku => row.Sku;
        public string Name => row.Name;
        public string Region => row.Region;

        /// <summary>Folder, scene and camera of the place.</summary>
        public string Path => row.Path;
        public string File => row.File;
        public string Cam => row.Camera;

        /// <summary>A word or two about the place.</summary>
        public string LoreTID => row.Lore;

        public bool ShowLeaderboard => row.Leaderboard is not ("" or "none");

        public string NextLevel => row.Next;
        public string PrevLevel => row.Prev;

        /// <summary>Easy, medium and hard in the campaign, a single one elsewhere.</summary>
        public string[] DifficultyLevels { get; } = [.. row.Difficulties];
    }

    /// <param name="easier">What the lessons put in its place.</param>
    public sealed class TDifficultyLevel(Fight row, TTutorialDifficultyLevel? easier = null)
    {
        public string Sku => row.Sku;
        public int Allies { get; } = easier?.Allies ?? row.Allies;
        public string Rewards { get; set; } = easier?.Rewards ?? row.Rewards;
        public string RewardsInstant => row.RewardsInstant;
        public string Price => easier?.Price ?? row.Price;
        public bool UseEnemyAvatar => row.EnemyAvatar;

        /// <summary>Groups of scripted events, ";" between them.</summary>
        public string EventsGroup => row.EventsGroup;

        public TDifficultyLevel With(TTutorialDifficultyLevel replacement) => new(row, replacement);
    }

    public sealed class TWave(Wave row)
    {
        public string Sku => row.Sku;
        public string DifficultyLevel => row.DifficultyLevel;

        /// <summary>Percent of its life that each ally gets back when the wave is over.</summary>
        public int IncLife => row.IncLifeAfterFinish;
        public int NumEnemies => row.NumEnemies;
        public string Enemies { get; set; } = row.Enemies;
        public string AnchorBossName => row.AnchorBoss;
        public string AnchorAlliesSuffix => row.AnchorAlliesSuffix;
        public string AutofocusID => row.AutofocusID;

        /// <summary>Creatures that a boss may call, ";" between them.</summary>
        public string getInvocationAt(int index) => row.Invocation.ElementAtOrDefault(index) ?? "";

        /// <summary>What the enemies are, in the order of the text.</summary>
        public List<string> EnemiesSkus
        {
            get
            {
                var skus = new List<string>();
                foreach (var entry in Enemies.Split(';'))
                {
                    var pieces = entry.Split(',');
                    var sku = "";
                    foreach (var piece in pieces)
                        if (piece.Split(':') is ["sku", var found]) sku = found;
                    if (pieces.Length > 1 && sku != "") skus.Add(sku);
                }
                return skus;
            }
        }
    }
}
