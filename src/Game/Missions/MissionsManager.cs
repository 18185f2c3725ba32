using Stonewake.Rules.Missions;
using static Stonewake.Game.Missions.IMission.eMissionType;

namespace Stonewake.Game.Missions;

/// <summary>What the player is asked to do, and how far it is done.</summary>
public sealed partial class MissionsManager
{
    private (object? Rows, TMissionHandler Missions) mAchievements = (null, new([])), mDailyMissions = (null, new([]));
    private double mNextDay = double.MaxValue;

    public static MissionsManager Instance => SingletonManager.Get<MissionsManager>();

    public TMissionHandler Achievements => Fresh<Achievement>(ref mAchievements, E_ACHIEVEMENT);
    public TMissionHandler DailyMissions => Fresh<DailyMission>(ref mDailyMissions, E_MISSION);

    /// <summary>Everything that has ever counted, and what has counted today.</summary>
    public JsonObject AchievementsProgress => Achievements.Progress;
    public JsonObject DailyProgress => DailyMissions.Progress;

    /// <summary>Victories in a row: kind of place, region, number; and in the arena.</summary>
    public JsonObject PVEStreakProgress { get; private set; } = [];
    public int PVPStreakProgress { get; set; }

    public void update()
    {
        UpdateBanners();
        if (TimeUtils.NowServerDouble < mNextDay) return;
        AwaitNextDay();
        ManagerGameFlow.getThis().addActionDailyReload(() =>
        {
            AvatarManager.Instance.LevelWhenStartedDailyMissions = AvatarManager.Instance.Level;
            resetMissions(false);
            AskForLetters();
            DailyMissions.Count(new("dailyConnection"));
            foreach (var running in EventsOfNewDay) running.Count(new("dailyConnectionInEvent"));
            if (ScreenManager.Instance.get<ScreenMissions>("Missions").Exists(out var missions)) missions.reload();
            if (PopupManager.Instance.get<PopupMissionDetail>("MissionDetail").Exists(out var detail)) detail.reload();
            if (PopupManager.Instance.get<PopupEventDetail>("EventDetail").Exists(out var ofEvent)) ofEvent.translate();
        });
    }

    public void resetAchievements() => Achievements.reset();

    /// <param name="setPlayed">The player has seen today's list.</param>
    public void resetMissions(bool setPlayed)
    {
        DailyMissions.reset();
        if (!setPlayed) PersistenceManager.Instance.SeenDailyMissions = false;
        // A new day's missions are announced again.
        var today = DailyMissions.All.Select(static mission => mission.Sku).ToHashSet();
        PersistenceManager.Instance.MissionsShown = string.Join(',',
            PersistenceManager.Instance.MissionsShown.Split(',', StringSplitOptions.RemoveEmptyEntries).Where(sku => !today.Contains(sku)));
    }

    /// <param name="state">The player's whole state.</param>
    public void loadPersistence(JsonObject state)
    {
        PVEStreakProgress = (JsonObject?)state.Members("pve").Members("currentWinStreak")?.DeepClone() ?? [];
        DailyMissions.loadPersistence(state.Members("dailyMissions"));
        Achievements.loadPersistence(state.Members("achievements"));
        // Whoever has collected them knows of them, also if that was on another device.
        var collected = DailyMissions.All.Concat(Achievements.All).Select(static mission => mission.Sku)
            .Where(sku => getStatus(sku) == MissionStatus.eStatus.E_COMPLETED);
        PersistenceManager.Instance.MissionsShown =
            string.Join(',', PersistenceManager.Instance.MissionsShown.Split(',', StringSplitOptions.RemoveEmptyEntries).Union(collected));
        if (state.At("dailyMissions").Has("timeLeft")) mNextDay = TimeUtils.NowServerDouble + state.At("dailyMissions").Number("timeLeft") / 1000;
        else if (mNextDay == double.MaxValue) AwaitNextDay();
        checkMissions(true);
    }

    /// <summary>Counts everything again, for what missions ask that nobody counts.</summary>
    public void checkMissions(bool track)
    {
        foreach (var missions in (IEnumerable<TMissionHandler>)
        [
            Achievements, DailyMissions, .. PayingEvents.Select(static entry => entry.Value), .. mQuestMissionsInstance.Values, .. BubblesMissions.Values
        ]) missions.setAllGranted(track);
    }

    /// <summary>Newer content may ask for more: what was ready has to be done again.</summary>
    public void checkNewContent()
    {
        foreach (var missions in (TMissionHandler[])[Achievements, DailyMissions]) missions.CountAnew();
        if (ScreenManager.Instance.get<ScreenMissions>("Missions").Exists(out var open)) open.reload();
        GameNotificationsManager.Instance.forceExecute();
        AskForLetters();
    }

    /// <summary>Prizes that nobody collected in time come that way.</summary>
    private static void AskForLetters() => InboxManager.Instance.Timer.needCallInbox();

    /// <summary>How long today's list stays.</summary>
    public double SecondsOfToday => mNextDay - TimeUtils.NowServerDouble;

    private void AwaitNextDay()
    {
        var left = TimeUtils.getRemainingTimeForNextNaturalDayWithServerTime(1);
        // The server's day may have ended a moment before midnight by this clock. A machine that slept wakes long after the end of its day.
        var hasJustEnded = left < 60 && Math.Abs(TimeUtils.NowServerDouble - mNextDay) < 60;
        mNextDay = TimeUtils.NowServerDouble + (hasJustEnded ? left + TimeUtils.DAY_TO_SECONDS : left);
    }

    /// <summary>All that counts for itself.</summary>
    private IEnumerable<TMissionHandler> Running => [Achievements, DailyMissions, .. RunningEvents];

    private void Count(in Progress progress)
    {
        foreach (var missions in Running) missions.Count(progress);
        CountForQuests(progress);
        CountForTasks(progress);
    }

    /// <summary>Newer content brings new missions; what has been counted stays.</summary>
    private static TMissionHandler Fresh<T>(ref (object? Rows, TMissionHandler Missions) known, IMission.eMissionType type) where T : Mission
    {
        var rows = DefinitionsManager.SharedInstance.Table<T>();
        if (rows != known.Rows) known = (rows, new(rows.Select(row => IMission.Of(type, row))) { Progress = known.Missions.Progress });
        return known.Missions;
    }
}
