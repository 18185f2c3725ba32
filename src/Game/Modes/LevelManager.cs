namespace Stonewake.Game.Modes;

/// <summary>The campaign.</summary>
public sealed class LevelManager : DungeonContent
{
    public static LevelManager Instance => SingletonManager.Get<LevelManager>();

    public void addContentCategories() =>
        addContentCategories("regionsDefinitions", "levelsDefinitions", "difficultyLevelsDefinitions", "wavesDefinitions");
}
