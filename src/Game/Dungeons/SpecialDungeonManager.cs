using Stonewake.Rules.Time;

namespace Stonewake.Game.Dungeons;

/// <summary>Dungeons beside the campaign. Each is open on some days or in some months only, and some forget after a while what was won there.</summary>
public sealed class SpecialDungeonManager : DungeonContent
{
    public enum EGroupAvailability { E_NONE, E_SOME, E_ALL }

    private const string TwinTowers = "MapSDDetailTwinTowers";

    public static SpecialDungeonManager Instance => SingletonManager.Get<SpecialDungeonManager>();

    /// <summary>For which it is known what is won.</summary>
    public DateTime Today { get; private set; } = TimeUtils.NowServer.Date;

    public void addContentCategories() => addContentCategories(
        "specialDungeonRegionsDefinitions", "specialDungeonLevelsDefinitions", "specialDungeonDifficultyLevelsDefinitions",
        "specialDungeonWavesDefinitions", "specialDungeonWavesDefinitions1", "specialDungeonWavesDefinitions2",
        "specialDungeonWavesDefinitions3", "specialDungeonWavesDefinitions4");

    /// <summary>The twin towers.</summary>
    public bool isToT(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, TwinTowers);

    /// <summary>The Endless Stair.</summary>
    public bool isToE(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailInfiniteTower");
    public bool isAmber(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailAmberDungeon");
    public bool isHeroic(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailEventSingleDungeon");
    public bool isExclusive(string difficultyLevelSku) => IsShownBy(difficultyLevelSku, "MapSDDetailExclusiveDungeon");

    /// <summary>What is won there is forgotten after a while.</summary>
    public static bool isRenewed(TRegion region) => region is { IsWonOnce: true } or { PrefabDetail: TwinTowers };

    /// <summary>Between two days it has forgotten what was won there.</summary>
    public static bool hasBegunAnew(TRegion region, DateTime before, DateTime now) => region.IsDaily
        || region.IsWeekly && Period.WeekOf(now) != Period.WeekOf(before)
        || region.PrefabDetail == TwinTowers && Period.MonthOf(now) != Period.MonthOf(before);

    /// <summary>The region of a level, while it is open.</summary>
    public TRegion? getUnlockedRegionWithLevel(string levelSku) => getRegionWithLevel(levelSku) is { IsUnlocked: true } region ? region : null;

    /// <summary>The regions that are shown together, in the order of the table.</summary>
    public IEnumerable<TRegion> getGroupRegions(string group) => InGameRegions.Where(region => region.Group == group);
    public IEnumerable<TRegion> getGroupAvailableRegions(string group) => getGroupRegions(group).Where(static region => region.IsUnlocked);
    public List<string> getGroupAvailableRegionSkus(string group) => [.. getGroupAvailableRegions(group).Select(static region => region.Sku)];

    public EGroupAvailability getGroupAvailability(string group) =>
        !getGroupAvailableRegions(group).Any() ? EGroupAvailability.E_NONE
            : getGroupRegions(group).All(static region => region.IsUnlocked) ? EGroupAvailability.E_ALL
            : EGroupAvailability.E_SOME;

    /// <summary>The template that shows a group: that of its first open region.</summary>
    public string getGroupDetailPrefab(string group) => getGroupAvailableRegions(group).FirstOrDefault()?.PrefabDetail ?? "";

    /// <summary>Whether the player may go there: after the level before it, and only once where what is won is gone for the day or the week.</summary>
    public bool levelIsEnabled(TLevel level) =>
        TowerOfEternityManager.IsStep(level.Sku)
            ? level == TowerOfEternityManager.Instance.CurrentLevel
            : isOpen(level) && !(level.Played && getRegion(level.Region) is { IsWonOnce: true });

    /// <summary>After the level before it.</summary>
    public bool isOpen(TLevel level) => getLevel(level.PrevLevel) is not { } before || before.Played;

    /// <summary>The first that is not won, or the last.</summary>
    public TLevel? NextLevel(TRegion region) => region.Levels.FirstOrDefault(static level => !level.Played) ?? region.Levels.LastOrDefault();

    /// <summary>The difficulty level to offer after a victory: what is won already is not offered.</summary>
    public string getNextLevel(TLevel level) => (getLevel(level.NextLevel) is { Played: false } next ? next : level).DifficultyLevels[0];

    /// <summary>Some places are won anew every day, week or month; what was won there before does not count.</summary>
    /// <param name="state">The player's whole state.</param>
    public void loadPersistence(JsonObject state)
    {
        Today = TimeUtils.NowServer.Date;
        RewardsManager.Instance.loadPersistence(state.At("monthlyMissions"));
        Lock(static _ => true);
        Add((state.At("pve").Items("specialDungeonsLevels") ?? []).Select(static level => level.AsText()),
            region => region is { IsWonOnce: false, PrefabDetail: not TwinTowers });
        Add(WonIn(state.At("dailyMissions")), static region => region.IsDaily);
        Add(WonIn(state.At("weeklyMissions")), static region => region.IsWeekly);
        Add(WonIn(state.At("monthlyMissions")), static region => !region.IsWonOnce);

        void Add(IEnumerable<string> levels, Predicate<TRegion> fits)
        {
            foreach (var level in levels)
                if (getRegionWithDifficultyLevel(level) is { } region && fits(region)) unlock(level);
        }
    }

    /// <summary>A new day, week or month begins while the player is there.</summary>
    public void update()
    {
        var (before, now) = (Today, TimeUtils.NowServer.Date);
        if (now == before) return;
        Today = now;
        Lock(region => hasBegunAnew(region, before, now));
        PersistenceManager.Instance.HeroicDailyMissions = false;
        if (Period.WeekOf(now) != Period.WeekOf(before)) PersistenceManager.Instance.HeroicWeeklyMissions = false;
        if (Period.MonthOf(now) != Period.MonthOf(before)) RewardsManager.Instance.reset();
    }

    /// <summary>A place has closed under the player: shows what is open now.</summary>
    public void goToMap()
    {
        if (ScreenManager.Instance.getStartsWith("MapSDDetail").Exists(out var open) && open.Get<ScreenMapSDDetail>().Exists(out var detail))
            detail.refreshTimer();
        else if (ScreenManager.Instance.get("CharacterSelection").Exists(out var selection)) selection.Get<ScreenCharacterSelection>()!.BackCallback!();
        else if (PopupManager.Instance.get("VictoryNavNew").Exists(out var result) || PopupManager.Instance.get("DefeatNavNew").Exists(out result))
            result.Get<PopupVictoryDefeatNavNew>()!.OfferBattles();
    }

    private void Lock(Predicate<TRegion> fits)
    {
        foreach (var region in Regions.Where(region => fits(region)))
            foreach (var level in region.Levels) LevelManager.Instance.setPlayed(level.DifficultyLevels[0], false);
    }

    private static IEnumerable<string> WonIn(JsonNode? missions) =>
        (missions.At("progress").At("completeDungeon").At("pve").Members("specialDungeon") ?? [])
            .SelectMany(static region => region.Value as JsonObject ?? [])
            .Select(static level => level.Key);

    private bool IsShownBy(string difficultyLevelSku, string template) => getRegionWithDifficultyLevel(difficultyLevelSku)?.PrefabDetail == template;
}
