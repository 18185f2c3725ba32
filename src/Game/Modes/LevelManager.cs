namespace Stonewake.Game.Modes;

/// <summary>The campaign.</summary>
public sealed class LevelManager : DungeonContent
{
    private static readonly string[] Difficulties = ["easy", "medium", "hard"];

    public static LevelManager Instance => SingletonManager.Get<LevelManager>();

    /// <summary>The difficulty levels that are won.</summary>
    public List<string> DifficultyLevelsCompleted { get; private set; } = [];

    public void loadPersistence(JsonNode? completed) => DifficultyLevelsCompleted = [.. (completed as JsonArray ?? []).Select(static level => level.AsText())];

    public void unlock(string difficultyLevelSku)
    {
        if (!DifficultyLevelsCompleted.Contains(difficultyLevelSku)) DifficultyLevelsCompleted.Add(difficultyLevelSku);
    }

    /// <summary>"easy", "medium" or "hard"; empty for a level of another kind.</summary>
    public string getDifficultyStrForDifficultyLevelSku(string sku) =>
        getLevelWithDifficultyLevel(sku) is { DifficultyLevels.Length: 3 } level ? Difficulties[Array.IndexOf(level.DifficultyLevels, sku)] : "";

    public void addContentCategories() =>
        addContentCategories("regionsDefinitions", "levelsDefinitions", "difficultyLevelsDefinitions", "wavesDefinitions");
}
