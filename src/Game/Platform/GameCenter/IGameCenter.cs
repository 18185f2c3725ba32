namespace Stonewake.Game.Platform.GameCenter;

/// <summary>The game service of a device, on systems that have one: it knows the player, what he has achieved and how he ranks. What comes
/// of a request it tells the manager as an event, at any later time.</summary>
public interface IGameCenter
{
    bool IsAvailable { get; }

    /// <param name="achievements">A JSON object: what the service calls each of them, and their steps.</param>
    void Initialise(string achievements);
    void Authenticate();
    void Unauthenticate();
    void GetUserToken();

    // Its own pages.
    void LaunchGameCenterApp();
    void ShowAchievements();
    void ShowLeaderboards();

    void ReportAchievement(string sku, int amount);
    void ReportAchievementTotal(string sku, int total);
    void RequestAchievementsInfo();
    void ResetAchievements();

    /// <param name="id">What the service calls the leaderboard.</param>
    void ReportLeaderboardScore(string id, int score);
    void RequestLeaderboardScoreAndRank(string id);
}

/// <summary>This system has none.</summary>
public sealed class NoGameCenter : IGameCenter
{
    public bool IsAvailable => false;
    public void Initialise(string achievements) { }
    public void Authenticate() { }
    public void Unauthenticate() { }
    public void GetUserToken() { }
    public void LaunchGameCenterApp() { }
    public void ShowAchievements() { }
    public void ShowLeaderboards() { }
    public void ReportAchievement(string sku, int amount) { }
    public void ReportAchievementTotal(string sku, int total) { }
    public void RequestAchievementsInfo() { }
    public void ResetAchievements() { }
    public void ReportLeaderboardScore(string id, int score) { }
    public void RequestLeaderboardScoreAndRank(string id) { }
}
