using Stonewake.Rules.Time;

namespace Stonewake.Game.Dungeons;

/// <summary>Dungeons beside the campaign. Each is open on some days or in some months only, and some forget after a while what was won there.</summary>
public sealed class SpecialDungeonManager : DungeonContent
{
    public enum EGroupAvailability { E_NONE, E_SOME, E_ALL }

    private const string TwinTowers = "MapSDDetailTwinTowers";

    public static SpecialDungeonManager Instance => SingletonManager.Get<SpecialDungeonManager>();

    /// <summary>What is won in a place may hold for one of them only.</summary>
    public readonly record struct TSpans(Period Day, Period Week, Period Month);

    /// <summary>How many seconds before midnight the server's days and weeks end.</summary>
    private double dayEndsEarlier, weekEndsEarlier;

    public SpecialDungeonManager() => Today = Current;

    /// <summary>For which it is known what is won.</summary>
    public TSpans Today { get; private set; }

    private TSpans Current => new(Period.DayOf(TimeUtils.NowServer.AddSeconds(dayEndsEarlier)),
        Period.WeekOf(TimeUtils.NowServer.AddSeconds(weekEndsEarlier)), Period.MonthOf(TimeUtils.NowServer));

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

    /// <summary>Between two moments it has forgotten what was won there.</summary>
    public static bool hasBegunAnew(TRegion region, TSpans before, TSpans now) => region.IsDaily && now.Day != before.Day
        || region.IsWeekly && now.Week != before.Week
        || region.PrefabDetail == TwinTowers && now.Month != before.Month;

    /// <summary>The region of a level, while it is open.</summary>
    public TRegion? getUnlockedRegionWithLevel(string levelSku) => getRegionWithLevel(levelSku) is { Enabled: true, IsUnlocked: true } region ? region : null;

    /// <summary>The regions that are shown together, in the order of the table.</summary>
    public IEnumerable<TRegion> getGroupRegions(string group) => InGameRegions.Where(region => region.Enabled && region.Group == group);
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
            : getLevelIsPlayable(level) && !(level.Played && getRegion(level.Region) is { IsWonOnce: true });

    /// <summary>After the level before it.</summary>
    public bool getLevelIsPlayable(TLevel level) => getLevel(level.PrevLevel) is not { } before || before.Played;

    /// <summary>The first that is not won, or the last.</summary>
    public TLevel? getLastUnlocked(TRegion region) => region.Levels.FirstOrDefault(static level => !level.Played) ?? region.Levels.LastOrDefault();

    /// <summary>The difficulty level to offer after a victory: what is won already is not offered.</summary>
    public string getNextLevel(TLevel level) => (getLevel(level.NextLevel) is { Played: false } next ? next : level).DifficultyLevels[0];

    /// <summary>Some places are won anew every day, week or month; what was won there before does not count.</summary>
    /// <param name="state">The player's whole state.</param>
    public void loadPersistence(JsonObject state)
    {
        dayEndsEarlier = EndsEarlier(state.At("dailyMissions"),
            TimeUtils.getRemainingTimeForNextNaturalDayWithServerTime(1), TimeUtils.DAY_TO_SECONDS, dayEndsEarlier);
        weekEndsEarlier = EndsEarlier(state.At("weeklyMissions"),
            TimeUtils.getRemainingTimeForNextMondayWithServerTime(1), TimeUtils.WEEK_TO_SECONDS, weekEndsEarlier);
        Today = new(Period.DayOf(Middle(state.At("dailyMissions"), dayEndsEarlier, TimeUtils.DAY_TO_SECONDS)),
            Period.WeekOf(Middle(state.At("weeklyMissions"), weekEndsEarlier, TimeUtils.WEEK_TO_SECONDS)),
            Period.MonthOf(Middle(state.At("monthlyMissions"), 0, TimeUtils.MONTH_TO_SECONDS)));
        Read((state.At("pve").Items("specialDungeonsLevels") ?? []).Select(static level => level.AsText()),
            static region => region is { IsWonOnce: false, PrefabDetail: not TwinTowers });
        if (state.Has("dailyMissions")) Read(WonIn(state.At("dailyMissions")), static region => region.IsDaily);
        if (state.Has("weeklyMissions")) Read(WonIn(state.At("weeklyMissions")), static region => region.IsWeekly);
    }

    /// <summary>What the server says that is won this month in places that forget it then.</summary>
    public void loadMonthly(JsonNode? missions)
    {
        Lock(static region => region.PrefabDetail == TwinTowers);
        // A month may begin with every level at 0.
        Unlock(WonIn(missions, atLeast: 1), static region => !region.IsWonOnce);
    }

    /// <summary>A new day, week or month begins while the player is there.</summary>
    public void update()
    {
        var (before, now) = (Today, Current);
        // A clock that was set back begins nothing anew.
        now = new(Later(before.Day, now.Day), Later(before.Week, now.Week), Later(before.Month, now.Month));
        if (now == before) return;
        Today = now;
        Lock(region => hasBegunAnew(region, before, now));
        if (now.Day != before.Day) PersistenceManager.Instance.HeroicDailyMissions = false;
        if (now.Week != before.Week) PersistenceManager.Instance.HeroicWeeklyMissions = false;
        if (now.Month != before.Month) RewardsManager.Instance.reset();
    }

    /// <summary>A place has closed under the player: shows what is open now.</summary>
    public void goToMap()
    {
        if (ScreenManager.Instance.getStartsWith("MapSDDetail").Exists(out var open) && open.Get<ScreenMapSDDetail>().Exists(out var detail))
            detail.refreshTimer();
        else if (ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection").Exists(out var selection)) selection.BackCallback!();
        else if (PopupManager.Instance.get("VictoryNavNew").Exists(out var result) || PopupManager.Instance.get("DefeatNavNew").Exists(out result))
            result.Get<PopupVictoryDefeatNavNew>()!.OfferBattles();
    }

    private static double EndsEarlier(JsonNode? missions, double untilMidnight, double length, double before)
    {
        if (!missions.Has("timeLeft")) return before;
        // Less than a minute is what the answer's way has taken.
        var minutes = Math.Round((untilMidnight - missions.Number("timeLeft") / 1000) / TimeUtils.MINUTE_TO_SECONDS);
        return Math.IEEERemainder(minutes * TimeUtils.MINUTE_TO_SECONDS, length);
    }

    /// <summary>Half a day, week or month before the server ends it: it may have begun before the clock was set back.</summary>
    private static DateTime Middle(JsonNode? missions, double endsEarlier, double length) =>
        TimeUtils.NowServer.AddSeconds(endsEarlier + (missions.Has("timeLeft") ? missions.Number("timeLeft") / 1000 - length / 2 : 0));

    private static Period Later(Period one, Period other) => one.Number > other.Number ? one : other;

    private void Read(IEnumerable<string> won, Predicate<TRegion> fits)
    {
        Lock(fits);
        Unlock(won, fits);
    }

    private void Unlock(IEnumerable<string> won, Predicate<TRegion> fits)
    {
        foreach (var level in won)
            if (getRegionWithDifficultyLevel(level) is { } region && fits(region)) unlock(level);
    }

    private void Lock(Predicate<TRegion> fits)
    {
        foreach (var region in Regions.Where(region => fits(region)))
            foreach (var level in region.Levels) LevelManager.Instance.setPlayed(level.DifficultyLevels[0], false);
    }

    private static IEnumerable<string> WonIn(JsonNode? missions, int atLeast = 0) =>
        (missions.At("progress").At("completeDungeon").At("pve").Members("specialDungeon") ?? [])
            .SelectMany(static region => region.Value as JsonObject ?? [])
            .Where(level => level.Value.AsInt() >= atLeast)
            .Select(static level => level.Key);

    private bool IsShownBy(string difficultyLevelSku, string template) => getRegionWithDifficultyLevel(difficultyLevelSku)?.PrefabDetail == template;
}
