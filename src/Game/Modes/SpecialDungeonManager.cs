namespace Stonewake.Game.Modes;

/// <summary>Dungeons beside the campaign.</summary>
public sealed class SpecialDungeonManager : DungeonContent
{
    public static SpecialDungeonManager Instance => SingletonManager.Get<SpecialDungeonManager>();

    public void addContentCategories() => addContentCategories(
        "specialDungeonRegionsDefinitions", "specialDungeonLevelsDefinitions", "specialDungeonDifficultyLevelsDefinitions",
        "specialDungeonWavesDefinitions", "specialDungeonWavesDefinitions1", "specialDungeonWavesDefinitions2", "specialDungeonWavesDefinitions3", "specialDungeonWavesDefinitions4");

    /// <summary>The twin towers.</summary>
    public bool isToT(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailTwinTowers");

    /// <summary>The Endless Stair.</summary>
    public bool isToE(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailInfiniteTower");
    public bool isAmber(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailAmberDungeon");
    public bool isHeroic(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailEventSingleDungeon");
    public bool isExclusive(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailExclusiveDungeon");

    /// <summary>The region of a level, while it is open.</summary>
    public TRegion? getUnlockedRegionWithLevel(string levelSku) => getRegionWithLevel(levelSku) is { IsUnlocked: true } region ? region : null;

    /// <summary>The regions of a group that are open now, in the order of the table.</summary>
    public List<string> getGroupAvailableRegionSkus(string group) => [.. Regions.Where(region => region is { InGame: true, IsUnlocked: true } && region.Group == group).Select(static region => region.Sku)];

    /// <summary>The difficulty levels that are won.</summary>
    public List<string> DifficultyLevelsCompleted { get; private set; } = [];

    public void unlock(string difficultyLevelSku)
    {
        if (!DifficultyLevelsCompleted.Contains(difficultyLevelSku)) DifficultyLevelsCompleted.Add(difficultyLevelSku);
    }

    /// <param name="state">The player's whole state.</param>
    public void loadPersistence(JsonObject state) =>
        DifficultyLevelsCompleted = [.. (state.At("pve").Items("specialDungeonsLevels") ?? []).Select(static level => level.AsText())];

    public void update() { }

    private bool IsShownBy(string difficultyLevelSku, string template) => getRegionWithDifficultyLevel(difficultyLevelSku)?.PrefabDetail == template;
}
