namespace Stonewake.Game.Platform.GameCenter;

/// <summary>The game service of a device, on systems that have one: it knows the player, what he has achieved and how he ranks. What comes
/// of a request it tells the manager as an event, at any later time.</summary>
public interface IGameCenter
{
    bool IsAvailable { get; }

    /// <param name="achievements">A JSON object: what the service calls each of them, and their steps.</param>
    void GameCenter_Initialise(string achievements);
    void GameCenter_Authenticate();
    void GameCenter_Unauthenticate();
    void GameCenter_GetUserToken();

    // Its own pages.
    void GameCenter_LaunchGameCenterApp();
    void GameCenter_ShowAchievements();
    void GameCenter_ShowLeaderboards();

    void GameCenter_ReportAchievement(string sku, int amount);
    void GameCenter_ReportAchievementTotal(string sku, int total);
    void GameCenter_RequestAchievementsInfo();
    void GameCenter_ResetAchievements();

    /// <param name="id">What the service calls the leaderboard.</param>
    void GameCenter_ReportLeaderboardScore(string id, int score);
    void GameCenter_RequestLeaderboardScoreAndRank(string id);
}

/// <summary>This system has none.</summary>
public sealed class NoGameCenter : IGameCenter
{
    public bool IsAvailable => false;
    public void GameCenter_Initialise(string achievements) { }
    public void GameCenter_Authenticate() { }
    public void GameCenter_Unauthenticate() { }
    public void GameCenter_GetUserToken() { }
    public void GameCenter_LaunchGameCenterApp() { }
    public void GameCenter_ShowAchievements() { }
    public void GameCenter_ShowLeaderboards() { }
    public void GameCenter_ReportAchievement(string sku, int amount) { }
    public void GameCenter_ReportAchievementTotal(string sku, int total) { }
    public void GameCenter_RequestAchievementsInfo() { }
    public void GameCenter_ResetAchievements() { }
    public void GameCenter_ReportLeaderboardScore(string id, int score) { }
    public void GameCenter_RequestLeaderboardScoreAndRank(string id) { }
}
