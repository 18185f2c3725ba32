namespace Stonewake.Game.Dungeons;

/// <summary>Dungeons beside the campaign.</summary>
public sealed class SpecialDungeonManager : DungeonContent
{
    private const string TwinTowers = "MapSDDetailTwinTowers";

    public static SpecialDungeonManager Instance => SingletonManager.Get<SpecialDungeonManager>();

    public void addContentCategories() => addContentCategories(
        "specialDungeonRegionsDefinitions", "specialDungeonLevelsDefinitions", "specialDungeonDifficultyLevelsDefinitions",
        "specialDungeonWavesDefinitions", "specialDungeonWavesDefinitions1", "specialDungeonWavesDefinitions2", "specialDungeonWavesDefinitions3", "specialDungeonWavesDefinitions4");

    /// <summary>The twin towers.</summary>
    public bool isToT(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, TwinTowers);

    /// <summary>The Endless Stair.</summary>
    public bool isToE(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailInfiniteTower");
    public bool isAmber(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailAmberDungeon");
    public bool isHeroic(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailEventSingleDungeon");
    public bool isExclusive(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailExclusiveDungeon");

    /// <summary>The region of a level, while it is open.</summary>
    public TRegion? getUnlockedRegionWithLevel(string levelSku) => getRegionWithLevel(levelSku) is { IsUnlocked: true } region ? region : null;

    /// <summary>The regions of a group that are open now, in the order of the table.</summary>
    public List<string> getGroupAvailableRegionSkus(string group) => [.. Regions.Where(region => region is { InGame: true, IsUnlocked: true } && region.Group == group).Select(static region => region.Sku)];

    /// <summary>After the level before it.</summary>
    public bool isOpen(TLevel level) => getLevel(level.PrevLevel) is not { } before || DifficultyLevelsCompleted.Contains(before.DifficultyLevels[0]);

    /// <summary>The first that is not won, or the last.</summary>
    public TLevel? NextLevel(TRegion region)
    {
        var levels = Levels.Where(level => level.Region == region.Sku).ToArray();
        return Array.Find(levels, level => !DifficultyLevelsCompleted.Contains(level.DifficultyLevels[0])) ?? levels.LastOrDefault();
    }

    /// <summary>The difficulty levels that are won.</summary>
    public List<string> DifficultyLevelsCompleted { get; private set; } = [];

    public void unlock(string difficultyLevelSku)
    {
        if (!DifficultyLevelsCompleted.Contains(difficultyLevelSku)) DifficultyLevelsCompleted.Add(difficultyLevelSku);
    }

    /// <summary>Some places are won anew every day, week or month; what was won there before does not count.</summary>
    /// <param name="state">The player's whole state.</param>
    public void loadPersistence(JsonObject state)
    {
        DifficultyLevelsCompleted = [];
        Add((state.At("pve").Items("specialDungeonsLevels") ?? []).Select(static level => level.AsText()), region => region is { IsDaily: false, IsWeekly: false, PrefabDetail: not TwinTowers });
        Add(WonIn(state.At("dailyMissions")), static region => region.IsDaily);
        Add(WonIn(state.At("weeklyMissions")), static region => region.IsWeekly);
        Add(WonIn(state.At("monthlyMissions")), static region => region is { IsDaily: false, IsWeekly: false });

        void Add(IEnumerable<string> levels, Predicate<TRegion> fits)
        {
            foreach (var level in levels)
                if (getRegionWithDifficultyLevel(level) is { } region && fits(region)) unlock(level);
        }
    }

    public void update() { }

    private static IEnumerable<string> WonIn(JsonNode? missions) =>
        (missions.At("progress").At("completeDungeon").At("pve").Members("specialDungeon") ?? []).SelectMany(static region => region.Value as JsonObject ?? []).Select(static level => level.Key);

    private bool IsShownBy(string difficultyLevelSku, string template) => getRegionWithDifficultyLevel(difficultyLevelSku)?.PrefabDetail == template;
}
