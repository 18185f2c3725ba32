namespace Stonewake.Game.Campaign;

/// <summary>The campaign.</summary>
public sealed class LevelManager : DungeonContent
{
    /// <summary>By their place in <see cref="DungeonContent.TLevel.eDifficultyLevel"/>.</summary>
    internal static readonly string[] Difficulties = ["easy", "medium", "hard"];

    public static LevelManager Instance => SingletonManager.Get<LevelManager>();

    /// <summary>The difficulty levels that are won.</summary>
    public List<string> DifficultyLevelsCompleted { get; private set; } = [];

    public void loadPersistence(JsonNode? completed) => DifficultyLevelsCompleted = [.. (completed as JsonArray ?? []).Select(static level => level.AsText())];

    public void unlock(string difficultyLevelSku)
    {
        if (!DifficultyLevelsCompleted.Contains(difficultyLevelSku)) DifficultyLevelsCompleted.Add(difficultyLevelSku);
    }

    /// <summary>The first region always; the others when the one before is won on easy.</summary>
    public bool CanBePlayed(TRegion region) => region == Regions.First(static first => first.InGame)
        || getRegion(region.PrevSku) is { } before && Levels.Where(level => level.Region == before.Sku).All(level => DifficultyLevelsCompleted.Contains(level.DifficultyLevels[0]));

    /// <summary>After the level before it on the same difficulty; a region begins on a higher one when all its levels are won on the one below.</summary>
    public bool isOpen(TLevel level, string difficultyLevelSku)
    {
        var difficulty = Array.IndexOf(level.DifficultyLevels, difficultyLevelSku);
        if (getLevel(level.PrevLevel) is { } before) return DifficultyLevelsCompleted.Contains(before.DifficultyLevels[difficulty]);
        return difficulty == 0 || Levels.Where(other => other.Region == level.Region).All(other => DifficultyLevelsCompleted.Contains(other.DifficultyLevels[difficulty - 1]));
    }

    /// <summary>"easy", "medium" or "hard"; empty for a level of another kind.</summary>
    public string getDifficultyStrForDifficultyLevelSku(string sku) =>
        getLevelWithDifficultyLevel(sku) is { DifficultyLevels.Length: 3 } level ? Difficulties[Array.IndexOf(level.DifficultyLevels, sku)] : "";

    /// <summary>Another text counts as easy.</summary>
    public static TLevel.eDifficultyLevel getDifficultyEnumForDifficultyLevelStr(string difficulty) => (TLevel.eDifficultyLevel)Math.Max(0, Array.IndexOf(Difficulties, difficulty));

    public void addContentCategories() =>
        addContentCategories("regionsDefinitions", "levelsDefinitions", "difficultyLevelsDefinitions", "wavesDefinitions");
}
