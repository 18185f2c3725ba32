using Stonewake.Rules.Missions;

namespace Stonewake.Game.Missions;

/// <summary>What the player is asked to do, and how far it is done.</summary>
public sealed partial class MissionsManager
{
    private JsonObject mPveStreakProgress = [];

    public static MissionsManager Instance => SingletonManager.Get<MissionsManager>();

    /// <summary>Everything that has ever counted, and what has counted today.</summary>
    public JsonObject AchievementsProgress { get; private set; } = [];
    public JsonObject DailyProgress { get; private set; } = [];

    /// <summary>Victories in a row in the arena.</summary>
    public int PVPStreakProgress { get; set; }

    public void update() { }

    public void resetMissions(bool login) => DailyProgress = [];
    public void resetAchievements() => AchievementsProgress = [];

    /// <param name="state">The player's whole state.</param>
    public void loadPersistence(JsonObject state)
    {
        AchievementsProgress = Copy(state.Members("achievements").Members("progress"));
        DailyProgress = Copy(state.Members("dailyMissions").Members("progress"));
        mPveStreakProgress = Copy(state.Members("pve").Members("currentWinStreak"));
    }

    private void Count(in Progress progress)
    {
        progress.AddTo(AchievementsProgress);
        progress.AddTo(DailyProgress);
    }

    private static JsonObject Copy(JsonObject? tree) => (JsonObject?)tree?.DeepClone() ?? [];
}
