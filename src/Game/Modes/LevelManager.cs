namespace Stonewake.Game.Modes;

/// <summary>The campaign.</summary>
public sealed class LevelManager : DungeonContent
{
    public static LevelManager Instance => SingletonManager.Get<LevelManager>();

    /// <summary>The difficulty levels that are won.</summary>
    public List<string> DifficultyLevelsCompleted { get; private set; } = [];

    public void loadPersistence(JsonNode? completed) => DifficultyLevelsCompleted = [.. (completed as JsonArray ?? []).Select(static level => level.AsText())];

    public void addContentCategories() =>
        addContentCategories("regionsDefinitions", "levelsDefinitions", "difficultyLevelsDefinitions", "wavesDefinitions");
}
