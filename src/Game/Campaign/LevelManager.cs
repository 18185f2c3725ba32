using Stonewake.Rules.Campaign;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Game.Campaign;

/// <summary>The campaign, and how far the player has come in it.</summary>
public sealed class LevelManager : DungeonContent
{
    /// <summary>By their place in <see cref="eDifficultyLevel"/>.</summary>
    internal static readonly string[] Difficulties = ["easy", "medium", "hard"];

    private readonly HashSet<string> mPlayed = [];

    public static LevelManager Instance => SingletonManager.Get<LevelManager>();

    /// <summary>The difficulty level that the map shows first.</summary>
    public string LastPlayed { get; private set; } = "";

    public TRegion? getInGameRegion(string sku) => getRegion(sku) is { InGame: true } region ? region : null;

    /// <summary>Whether a difficulty level is won. Dungeons and raids keep theirs here too.</summary>
    public bool getPlayed(string difficultyLevelSku) => mPlayed.Contains(difficultyLevelSku);

    public void setPlayed(string difficultyLevelSku, bool played)
    {
        if (played) mPlayed.Add(difficultyLevelSku);
        else mPlayed.Remove(difficultyLevelSku);
    }

    public void setLastPlayed(string difficultyLevelSku) => LastPlayed = difficultyLevelSku;

    public bool PlayedAllLevels => InGameRegions.SelectMany(static region => region.Levels).All(static level => level.Played);

    /// <summary>The last one of the campaign's order that is won; empty before the first victory.</summary>
    public string HighestPlayedLevel => Levels.LastOrDefault(static level => level.Played)?.Sku ?? "";

    /// <summary>All that are won, wherever they are.</summary>
    public IReadOnlyCollection<string> Played => mPlayed;

    /// <summary>What the server says that is won.</summary>
    public void loadPersistence(JsonNode? completed)
    {
        // Other places have theirs here too, and read them themselves.
        mPlayed.RemoveWhere(sku => getRegionWithDifficultyLevel(sku) is not null);
        LastPlayed = "";
        foreach (var level in completed as JsonArray ?? []) base.unlock(level.AsText());
        __checkAchievements();
    }

    public override void unlock(string difficultyLevelSku)
    {
        if (getPlayed(difficultyLevelSku)) return;
        base.unlock(difficultyLevelSku);
        __checkAchievements();
    }

    /// <summary>
    /// What to offer after a victory. After the last level of all the way begins again, one difficulty higher. What is won already is not offered.
    /// </summary>
    public string getNextLevel(string levelSku, string difficultyLevelSku)
    {
        var difficulty = DifficultyOf(difficultyLevelSku);
        var next = getLevel(getLevel(levelSku)?.NextLevel);
        if (next is null)
        {
            if (difficulty == eDifficultyLevel.E_HARD) return difficultyLevelSku;
            (next, difficulty) = (Levels.First(), difficulty + 1);
        }
        return next.difficultyPlayed(difficulty) ? difficultyLevelSku : next.difficultyLevel(difficulty);
    }

    /// <summary>After the level before it on the same difficulty; a region begins on a higher one when all its levels are won on the one below.</summary>
    public bool levelIsEnabled(TLevel level, eDifficultyLevel difficulty)
    {
        // A level of no region can never be won.
        if (getLevel(level.PrevLevel) is { } before && getRegionWithLevel(before.Sku) is not null) return before.difficultyPlayed(difficulty);
        return difficulty == eDifficultyLevel.E_EASY || getRegionWithLevel(level.Sku) is not { } region
            || region.hasPlayedAllLevelsOnDifficulty(difficulty - 1);
    }

    /// <summary>Every level of its region is won on that difficulty: there is nothing new to fight for.</summary>
    public bool difficultyLevelUnlocked(string difficultyLevelSku, eDifficultyLevel difficulty) =>
        getRegionWithDifficultyLevel(difficultyLevelSku)?.hasPlayedAllLevelsOnDifficulty(difficulty) == true;

    /// <summary>"easy", "medium" or "hard"; empty for a level of another kind.</summary>
    public string getDifficultyStrForDifficultyLevelSku(string sku) =>
        getLevelWithDifficultyLevel(sku) is { DifficultyLevels.Length: 3 } level ? Difficulties[Array.IndexOf(level.DifficultyLevels, sku)] : "";

    public string getDifficultyTIDForDifficultyLevelSku(string sku) => DifficultyOf(sku) switch
    {
        eDifficultyLevel.E_EASY => "TID_EASY",
        eDifficultyLevel.E_MEDIUM => "TID_NORMAL",
        _ => "TID_HARD",
    };

    /// <summary>Another text counts as easy.</summary>
    public static eDifficultyLevel getDifficultyEnumForDifficultyLevelStr(string difficulty) =>
        (eDifficultyLevel)Math.Max(0, Array.IndexOf(Difficulties, difficulty));

    public eDifficultyLevel DifficultyOf(string difficultyLevelSku) =>
        getDifficultyEnumForDifficultyLevelStr(getDifficultyStrForDifficultyLevelSku(difficultyLevelSku));

    /// <summary>The lessons have put an easier one in its place.</summary>
    public static bool HasValidTutorial(string difficultyLevelSku) => EasierThan(difficultyLevelSku) is not null;

    public override TDifficultyLevel? getDifficultyLevel(string? sku)
    {
        var level = base.getDifficultyLevel(sku);
        return level is not null && EasierThan(level.Sku) is { } easier ? level.With(easier) : level;
    }

    public override IEnumerable<TWave> getWaves(string difficultyLevelSku) => base.getWaves(EasierThan(difficultyLevelSku)?.Sku ?? difficultyLevelSku);

    /// <summary>A fight for the simulator. Answers the sku of its difficulty level.</summary>
    /// <param name="creatures">Skus, or ids of creatures, with ";" between them.</param>
    public string addFakeDifficultyLevelForSimulation(bool avatars, string creatures)
    {
        var sku = "___SIMULATION_DIFFICULTY_LEVEL___" + creatures;
        var enemies = creatures.Split(';');
        Add(new Fight(sku, enemies.Length, EnemyAvatar: avatars),
            new Wave(sku, sku, 0, enemies.Length, string.Join(';', enemies.Select(static enemy => "sku:" + enemy)), []));
        return sku;
    }

    private static TTutorialDifficultyLevel? EasierThan(string difficultyLevelSku) =>
        Tutorial.TutorialManager.Instance.AreTutorialDungeonsEnabled
            ? DefinitionsManager.SharedInstance.Table<TTutorialDifficultyLevel>().FirstOrDefault(easier => easier.DifficultyLevel == difficultyLevelSku)
            : null;

    /// <summary>The device's game service has an achievement for each region, with the region's number.</summary>
    private void __checkAchievements()
    {
        foreach (var region in InGameRegions)
            if (region.hasPlayedAllLevelsOnDifficulty(eDifficultyLevel.E_EASY)) GameManager.achievementFinished(region.Sku.Replace("region", "achievement"));
    }

    public void addContentCategories() =>
        addContentCategories("regionsDefinitions", "levelsDefinitions", "difficultyLevelsDefinitions", "wavesDefinitions");
}
