using System.Globalization;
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
        Array.Find<DungeonContent>([LevelManager.Instance, SpecialDungeonManager.Instance, RaidsManager.Instance], content => content.existsDifficultyLevel(difficultyLevelSku));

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
    public TRegion? getRegionWithLevel(string levelSku) => getLevel(levelSku) is { } level && getRegion(level.Region) is { InGame: true } region ? region : null;

    public TRegion? getRegionWithDifficultyLevel(string difficultyLevelSku) =>
        getLevelWithDifficultyLevel(difficultyLevelSku) is { } level ? getRegionWithLevel(level.Sku) : null;

    public TLevel? getLevelWithDifficultyLevel(string difficultyLevelSku)
    {
        // Newer content brings new records.
        if (levelsByDifficulty.Of != mLevels.Data)
            levelsByDifficulty = (mLevels.Data, Levels.SelectMany(static level => level.DifficultyLevels.Select(difficulty => (difficulty, level))).ToLookup(static entry => entry.difficulty, static entry => entry.level));
        return levelsByDifficulty.Levels![difficultyLevelSku].FirstOrDefault();
    }

    /// <summary>The difficulty levels that are won, of these places only.</summary>
    public IReadOnlyList<string> DifficultyLevelsCompleted => [.. LevelManager.Instance.Played.Where(existsDifficultyLevel)];

    public bool checkRestrictionsAvatar(string levelSku) => FilterOf(levelSku)?.isAvatarValid() != false;
    public bool hasRestrictionsCreatures(string levelSku) => FilterOf(levelSku)?.hasCreatureFilters() == true;

    /// <summary>Whether the player has anybody who may go there.</summary>
    public bool checkRestrictionsCreatures(string levelSku) => FilterOf(levelSku) is not { } filter || CreatureManager.Instance.Obtained.items().Any(filter.isValid);

    /// <summary>How many levels come before it on its way.</summary>
    public int playedLevelNumber(string levelSku)
    {
        var number = 0;
        for (var level = getLevel(levelSku); level is not null && getLevel(level.PrevLevel) is { } before && number < mLevels.Data.Count; level = before) number++;
        return number;
    }

    /// <summary>In the order of the table.</summary>
    public virtual IEnumerable<TWave> getWaves(string difficultyLevelSku)
    {
        // Newer content brings new records.
        if (wavesByDifficulty.Of != mWaves.Data) wavesByDifficulty = (mWaves.Data, mWaves.Data.Values.ToLookup(static wave => wave.DifficultyLevel));
        return wavesByDifficulty.Waves![difficultyLevelSku];
    }

    protected void addContentCategories(string regions, string levels, string difficultyLevels, params string[] waves)
    {
        mRegions = Register(row => new TRegion(row, this), [regions], "name", "prefabButton", "inGame", "path");
        mWaves = Register(static row => new TWave(row), waves, "incLifeAfterFinish", "numEnemies", "enemies", "difficultyLevel");
        mDifficultyLevels = Register(static row => new TDifficultyLevel(row), [difficultyLevels], "allies");
        mLevels = Register(static row => new TLevel(row), [levels], "path", "file", "region", "camera");
    }

    /// <summary>A fight that no table knows, with one wave, in place of an older one of the same name.</summary>
    protected void Add(DefinitionNode fight)
    {
        mDifficultyLevels.Data[fight.sku] = new TDifficultyLevel(fight);
        mWaves.Data[fight.sku] = new TWave(fight);
        wavesByDifficulty = default;
    }

    private TLevelFilter? FilterOf(string levelSku) => getRegionWithLevel(levelSku)?.Filter;

    /// <summary>Rows that lack a needed attribute are left out.</summary>
    private static ContentData<OrderedDictionary<string, T>> Register<T>(Func<DefinitionNode, T> make, string[] tables, params string[] needed) =>
        GameContentManager.Instance.addContent((string category, ref OrderedDictionary<string, T> content) =>
        {
            content = [];
            foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category))
                if (Array.TrueForAll(needed, row.Has)) content[row.sku] = make(row);
        }, Array.ConvertAll(tables, static table => "Content/" + table));

    // Numbers and flags are read with the row, so that a damaged one is left out there and never met on the map.

    public sealed class TRegion(DefinitionNode row, DungeonContent content)
    {
        private TLevelFilter? filter;

        public string Sku => row.sku;
        public string Name => row.Get("name");
        public string Path => row.Get("path");
        public bool InGame { get; } = row.GetAsBool("inGame");
        public bool Enabled { get; } = row.GetAsBool("enabled");

        public IEnumerable<TLevel> Levels => content.Levels.Where(level => level.Region == Sku);

        /// <summary>The region that comes before, in the campaign.</summary>
        public string PrevSku => row.Get("prev");

        /// <summary>"easy", "medium" or "hard" where a region as a whole is so.</summary>
        public string Difficulty => row.Get("difficulty");

        /// <summary>Who may fight here; none if everybody may.</summary>
        public TLevelFilter? Filter => row.Get("restrictions") is not ("" or "none") ? filter ??= new TLevelFilter(row.Get("restrictions")) : null;

        /// <summary>Regions that are shown together, and the name of the region among them.</summary>
        public string Group => row.Get("group");
        public string InGameTag => row.Get("inGameTag");
        public string[] Icons => row.Get("icons").Split(',', StringSplitOptions.RemoveEmptyEntries);

        /// <summary>Won once a day, or once a week.</summary>
        public bool IsDaily { get; } = row.GetAsBool("dailyCompletion");
        public bool IsWeekly { get; } = row.GetAsBool("weeklyCompletion");
        public bool IsWonOnce => IsDaily || IsWeekly;

        /// <summary>When it is open.</summary>
        public OpeningHours Hours { get; } = new(row.Get("unlock"));
        public bool IsUnlocked => Hours.IsOpen(TimeUtils.NowServer);

        /// <summary>Seconds until it closes or opens, or begins anew. Below 0 if that never happens.</summary>
        public double Time
        {
            get
            {
                var now = TimeUtils.NowServer;
                var change = IsWeekly ? Period.WeekOf(now).End : IsDaily ? Period.DayOf(now).End : SpecialDungeonManager.isRenewed(this) ? Period.MonthOf(now).End : Hours.NextChange(now);
                return change is { } moment ? (moment - now).TotalSeconds : -1;
            }
        }

        /// <summary>The template that shows the region. It tells the kinds of special dungeons apart.</summary>
        public string PrefabDetail => row.GetAsString("prefabDetail", "MapSDDetail");

        public bool ShowLeaderboard => row.Get("leaderboard") is not ("" or "none");

        /// <summary>Lost battles may be fought again. The campaign says where not, dungeons say where.</summary>
        public bool? Retry { get; } = row.Has("retry") ? row.GetAsBool("retry") : null;

        /// <summary>Chance, in percent, to flee from a raid.</summary>
        public float EscapeSuccessRate { get; } = row.GetAsFloat("escape");
    }

    public sealed class TLevel(DefinitionNode row)
    {
        public enum eDifficultyLevel { E_EASY, E_MEDIUM, E_HARD }

        public string Sku => row.sku;
        public string Name => row.Get("name");
        public string Region => row.Get("region");

        /// <summary>Folder, scene and camera of the place.</summary>
        public string Path => row.Get("path");
        public string File => row.Get("file");
        public string Cam => row.Get("camera");

        /// <summary>A word or two about the place.</summary>
        public string LoreTID => row.Get("lore");

        public bool ShowLeaderboard => row.Get("leaderboard") is not ("" or "none");

        public string NextLevel => row.Get("next");
        public string PrevLevel => row.Get("prev");

        /// <summary>Easy, medium and hard in the campaign, a single one elsewhere.</summary>
        public string[] DifficultyLevels { get; } =
            row.Has("level") ? [row.Get("level")] : [row.Get("easyLevel"), row.Get("mediumLevel"), row.Get("hardLevel")];
    }

    /// <param name="easier">What the lessons put in its place.</param>
    public sealed class TDifficultyLevel(DefinitionNode row, TutorialFight? easier = null)
    {
        public string Sku => row.sku;
        public int Allies { get; } = easier?.Allies ?? row.GetAsInt("allies");
        public string Rewards { get; set; } = easier?.Rewards ?? row.Get("rewards");
        public string RewardsInstant => row.Get("rewardsInstant");
        public string Price => easier?.Price ?? row.Get("price");
        public bool UseEnemyAvatar { get; } = row.GetAsBool("enemyAvatar");

        /// <summary>Groups of scripted events, ";" between them.</summary>
        public string EventsGroup => row.Get("eventsGroup");

        public TDifficultyLevel With(TutorialFight replacement) => new(row, replacement);
    }

    public sealed class TWave(DefinitionNode row)
    {
        private const int MostInvocations = 98;

        public string Sku => row.sku;
        public string DifficultyLevel => row.Get("difficultyLevel");

        /// <summary>Percent of its life that each ally gets back when the wave is over.</summary>
        public int IncLife { get; } = row.GetAsInt("incLifeAfterFinish");
        public int NumEnemies { get; } = row.GetAsInt("numEnemies");
        public string Enemies { get; set; } = row.Get("enemies");
        public string AnchorBossName => row.Get("anchorBoss");
        public string AnchorAlliesSuffix => row.Get("anchorAlliesSuffix");
        public string AutofocusID => row.Get("autofocusID");

        /// <summary>Creatures that a boss may call, ";" between them.</summary>
        public string getInvocationAt(int index)
        {
            if (index is < 0 or >= MostInvocations) return "";
            for (var i = 1; i <= index + 1; i++)
                if (!row.Has(Invocation(i))) return "";
            return row.Get(Invocation(index + 1));
        }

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

        private static string Invocation(int number) => "invocation" + number.ToString(CultureInfo.InvariantCulture);
    }
}
