using Stonewake.Game.Modes;

namespace Stonewake.Game.Guilds;

/// <summary>The great beasts that a whole guild fights.</summary>
public sealed class RaidsManager : DungeonContent
{
    public static RaidsManager Instance => SingletonManager.Get<RaidsManager>();

    public void addContentCategories() => addContentCategories(
        "raidsDungeonRegionsDefinitions", "raidsDungeonLevelsDefinitions", "raidsDungeonDifficultyLevelsDefinitions", "raidsDungeonWavesDefinitions");

    public void update() { }
}
