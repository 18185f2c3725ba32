using Stonewake.Rules.Platform;

namespace Stonewake.Game.Platform.GameCenter;

/// <summary>What the game wants of the device's game service.</summary>
public static class GameManager
{
    private static GameCenterManager Center => GameCenterManager.SharedInstance;

    /// <summary>A service that is there also offers its sign-in.</summary>
    public static void initializeGameCenterManager()
    {
        var content = DefinitionsManager.SharedInstance;
        if (content.Table<PlatformAchievement>() is not { Count: > 0 } achievements || content.Table<PlatformLeaderboard>() is not { Count: > 0 } leaderboards)
            return;
        // It may know the player, and say so at once.
        if (Center.Service.IsAvailable) GameCenterDelegate.Register();
        Center.Initialise(achievements, leaderboards);
    }

    public static void achievementFinished(string sku) => Center.ReportAchievement(sku, 1);

    /// <summary>Only who was signed in when he last played is signed in without being asked.</summary>
    public static void LaunchSocialPlatformLogin()
    {
        if (!GlobalConfiguration.GAMECENTER_AVOID_AUTOLOGIN || PersistenceManager.Instance.GPlayAutologinLogged != 0)
            GameSessionManager.SharedInstance.LogInToSocialPlatform(atStart: true);
    }

    public static void Remember(bool isSignedIn)
    {
        if (GlobalConfiguration.GAMECENTER_AVOID_AUTOLOGIN) PersistenceManager.Instance.GPlayAutologinLogged = isSignedIn ? 1 : 0;
    }
}
